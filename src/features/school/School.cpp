/*
 * Gives the school's screens a common way to read a child's record, turn its numbers into texts
 * and draw it. `find` and `child` look up the record by its position in the list from the server,
 * and the text functions resolve its ids in the configuration tables. The drawing functions build
 * on these, so portraits and tables look the same on each screen that uses them.
 */
#include "features/school/School.h"

#include <cmath>

#include "config/lookups/generals.h"
#include "config/lookups/types.h"
#include "state/family.h"
#include "state/generals.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"
#include "ui/FetchedPictures.h"
#include "ui/FrameAnimation.h"

namespace School {

// The index is a position, so it may mean a different child once the list changes. An index past
// the end gives null.
Child* find(uint32_t index) {
    auto& children = G::generalSchoolChildren.children;
    return index < children.size() ? &children[index] : nullptr;
}
const Child& child(uint32_t index) {
    // Static, so the returned reference stays valid after the call. All failed lookups share this
    // one record.
    static const Child nobody;
    const Child* known = find(index);
    return known ? *known : nobody;
}

std::string titleOf(const Child& child) {
    return game_str(numberedKey(child.sex == 1 ? "wifeandson.son%d" : "wifeandson.daughter%d", child.childNo));
}
std::string portraitOf(const Child& child) {
    // A child with a general's id has that general's picture. Before that, it gets one of two
    // standard pictures according to its sex.
    if (child.generalId) return "Image/" + CCDataTools::getGeneralIconById(int(child.generalId));
    return child.sex ? "Image/General/SJ003.jpg" : "Image/General/SJ004.jpg";
}
std::string sexOf(const Child& child) { return game_str(child.sex ? "wifeandson.boy" : "wifeandson.girl"); }
std::string hobbyOf(const Child& child) { return CCDataTools::getHobbyById(int(child.hobbyId)).text("name"); }
std::string temperOf(const Child& child) { return CCDataTools::getTemperaById(int(child.temperamentId)); }
std::string occupationName(uint32_t type) { return CCDataTools::getOccupationInfo(int(type)).text("name"); }
std::string skillName(uint32_t skillId) { return CCDataTools::getSkillInfo(int(skillId)).text("name"); }
ccColor3B colorOfGeneral(uint32_t generalId) {
    const CCXMLData general = CCDataTools::getGeneralInfo(int(generalId));
    return general ? colorOfQuality(general) : White;
}

// Converting NaN or a number too large for int is undefined, so NaN becomes 0 and the rest is
// limited to 2e9 either way, which fits. The cast cuts towards zero: 7.9 gives 7, -1.7 gives -1.
int whole(double value) { return std::isnan(value) ? 0 : int(std::clamp(value, -2e9, 2e9)); }
// 3.78 becomes 37.8, then 37, then 3.7. Because of the limit in `whole`, results end at 2e8 either
// way.
float tenths(double value) { return float(whole(value * 10)) / 10; }

void reloadGenerals() {
    // Marks the generals as not loaded before asking for them again.
    G::isloadRecruitGenerals = false;
    send(Protocol::Packet_C2S_AllGeneralInfo());
}

CCSprite* addPortrait(CCNode* parent, const std::string& file, CCPoint at, float scale, int z) {
    // Brings any picture to 96 by 96 first, so `scale` has the same effect on all of them: 0.65
    // gives about 62.
    CCSprite* portrait = addSized(parent, file, {96, 96}, at, Middle, z);
    portrait->setScale(scale);
    return portrait;
}
CCSprite* addFramedPortrait(CCNode* parent, const Child& child, CCPoint at, bool showsQuality) {
    CCSprite* frame = addSpriteFrame(parent, "d745.png", at, Middle, 2);
    CCSprite* portrait = addPortrait(frame, portraitOf(child), middle(frame), 0.65f);
    if (showsQuality)
        CDialogButtonWidget::addGeneralTag(portrait, CCDataTools::getGeneralQualityByGeneralId(int(child.generalId)));
    return frame;
}

void addTalentTable(Widgets& screen, CCNode* parent, const Child& child, CCPoint origin) {
    const auto put = [&](const std::string& text, float x, float y) {
        screen.addLabel(parent, text, origin + CCPoint{x, y});
    };
    const std::pair<const char*, std::string> facts[] = {{"wifeandson.name", child.name.str()},
                                                         {"wifeandson.sexy", sexOf(child)},
                                                         {"wifeandson.skill", hobbyOf(child)},
                                                         {"wifeandson.job", temperOf(child)}};
    // The four facts stand at y = 107, 75, 43 and 11.
    float y = 107;
    for (const auto& [key, value] : facts) {
        put(game_str(key), 25, y);
        put(value, 97, y);
        y -= 32;
    }
    put(game_str("wifeandson.shuxing"), 192, 203);
    put(game_str("wifeandson.shuxingbase"), 272, 203);
    put(game_str("dialog.epiphqny.text5"), 347, 203);
    // One height for each talent. A further entry in `talentsOf` needs another height here, or the
    // loop reads past the end.
    constexpr float heights[] = {163, 125, 88};
    const auto talents = talentsOf(child);
    for (size_t i = 0; i < talents.size(); ++i) {
        put(game_str(talents[i].key), 192, heights[i]);
        put(to_str(whole(talents[i].value)), 272, heights[i]);
        put(to_str(tenths(talents[i].growth)), 347, heights[i]);
    }
    put(game_str("general.info.label6"), 192, 51);
    put(occupationName(child.occupationType), 307, 51);
    put(game_str("general.info.label7"), 192, 14);
}

CCSprite* play(CCNode* parent, const char* sheet, const std::string& prefix, int frames, CCPoint at, Callback<> then) {
    // The sheet must be loaded first, because the sprite's first frame comes from it.
    SpriteFrameCache::shared().addSheet(sheet);
    CCSprite* sprite = addSpriteFrame(parent, prefix + "01.png", at, Middle, 4096);
    CCAnimation* animation = numberedFrames(prefix, frames);
    // The duration grows with the number of frames, 0.05 seconds for each: 12 frames take 0.6
    // seconds. `then` runs after the last one, and nothing here removes the sprite, so a caller
    // that wants it gone must do so.
    sprite->runAction(Do::sequence({Do::animate(animation, 0.05f * float(frames)), Do::call([then] { then(); })}));
    return sprite;
}

}  // namespace School
