/*
 * Provides the building blocks of the war screens: names from the tables, factors derived from the
 * power of the lords, sprites and buttons, and base classes for lists and popups. The free
 * functions keep no state; they read the configuration tables and the globals in `G` when they are
 * called. So a screen has to call them again to show a change, which a ScrollList can do by itself
 * through follow and refill.
 */
#include "features/war_fight/WarFight.h"

#include <cmath>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "engine/liesOn.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/CCDataUitls.h"
#include "state/war_fight.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCDialogBase1.h"
#include "ui/FrameAnimation.h"
#include "ui/Numbers.h"
#include "ui/NumberTexts.h"
#include "ui/withIcon.h"
#include "web/CCResourceDownload.h"

namespace WarFight {

std::string lordName(uint32_t lordId) { return CCDataTools::getWorldFightType(int(lordId)).text("name"); }
std::string cityName(uint32_t cityId) { return CCDataTools::getWorldMapCityItem(int(cityId)).text("name"); }
std::vector<int> neighboursOf(uint32_t cityId) {
    // The "path" column holds the ids separated by commas, so "3,7" gives 3 and 7.
    return CCDataTools::splitNumbers(CCDataTools::getWorldMapCityItem(int(cityId)).text("path"), ',');
}
// This is a reference into the global container. A caller that needs the list to stay as it is
// must copy it.
const std::vector<Protocol::WorldCityMsgInfo>& ownMessages() { return G::s_worldCityLeaveMsg[int32_t(ownLord())]; }
// Steps through the time in half hours of 1800 seconds and stops after the first slot at 22:00 or
// later. A start at 18:30 gives 18:30, 19:00, 19:30 and 20:00, but a start at 21:00 gives only
// 21:00, 21:30 and 22:00.
std::vector<std::string> battleSlots(int64_t startTime) {
    std::vector<std::string> slots;
    for (int i = 0; i < 4; ++i) {
        const tm time = CCDataUitls::localDate(startTime + 1800 * i);
        slots.push_back(twoDigits(time.tm_hour) + ":" + twoDigits(time.tm_min));
        if (time.tm_hour > 21) break;
    }
    return slots;
}
int64_t gold() { return G::charInfo.gold; }

Power::Power(uint32_t lordId) {
    const auto& lords = G::s_worldCityUpdateMasterPower.lords;
    // Ids start at 1, so lord 1 is at index 0. An id outside the list keeps the neutral defaults:
    // both factors 1 and no followers.
    if (lordId < 1 || lordId > lords.size()) return;
    followers = lords[lordId - 1].count;
    const double x = lords[lordId - 1].deviation;
    // Keeps both factors at 1 if the deviation is not a number. Without this, std::max would turn
    // the result into 0. The followers are already set at this point.
    if (std::isnan(x)) return;
    // The weight only matters if the deviation is negative.
    const auto factor = [x](double weight) {
        // A deviation of 0.2 gives 0.8 for both factors, and one above 1 is held at 0. For -0.33,
        // the yield is 1.17, because -16.5 is rounded down to -17, and the strength is 1.10,
        // because -9.9 becomes -10.
        return std::max(0., x >= 0 ? 1 - x : 1 - std::floor(x * weight * 100) / 100);
    };
    yield = factor(0.5);
    strength = factor(0.3);
}
std::string Power::percent(double factor) {
    // Cuts off the decimals instead of rounding. So a factor of 0.8 gives -19%, because 0.8 - 1 is a little more than
    // -0.2 in floating point.
    const auto change = int32_t(std::min((factor - 1) * 100, 2e9));
    return (change > 0 ? "+" : "") + to_str(change) + "%";
}
// The comparison with exactly 1 works because a deviation of 0 and missing data both leave exactly
// that value.
std::string Power::standing() const {
    return yield == 1 ? "" : game_str(yield < 1 ? "worldfight.label.text236" : "worldfight.label.text237");
}
std::string Power::ration(const CCXMLData& city) const { return to_str(city.decimal("ration") * yield); }

// Without a full value the part counts as 1, which avoids a division by zero and shows green. The
// limits themselves belong to the lower colour: 70 of 100 is yellow, and 35 of 100 is red.
Widgets::Piece defenceOf(int32_t defence, int32_t full) {
    const double part = full > 0 ? float(defence) / float(full) : 1;
    return {outOf(defence, full), part > 0.7 ? Green : part > 0.35 ? Yellow : Red};
}
// War comes first and hides whether the lord is weak or strong. Power without an id describes the
// player's own lord.
Widgets::Piece stateOf(bool isAtWar) {
    const double yield = Power().yield;
    if (isAtWar) return {game_str("worldfight.label.text251"), Red};
    if (yield < 1) return {game_str("worldfight.label.text357"), Red};
    if (yield > 1) return {game_str("worldfight.label.text356"), Green};
    return {game_str("worldfight.label.text250"), Straw};
}

void backToMainCity() { enterScene(make<CCMainCtiyScene>()); }
void tellLordFallen() {
    const auto& fall = G::s_worldCityMasterLost;
    toast(game_str("worldfight.label.text337", lordName(fall.lostLord), lordName(fall.winnerLord)), Yellow);
}

CCSprite* addLoop(CCNode* parent, const std::string& prefix, int frames, float seconds, CCPoint at, int z) {
    CCSprite* sprite = addSpriteFrame(parent, prefix + "01.png", at, Middle, z);
    sprite->runAction(loopFrames(prefix, frames, seconds));
    return sprite;
}
std::string frameStemOf(const CCXMLData& city) {
    // Cuts 23 characters off the front of the icon's path and 4 off its end, so a path of 30
    // characters leaves 3. The length check also keeps the unsigned subtraction from wrapping
    // around.
    constexpr size_t folder = 23, extension = 4;
    const std::string icon = city.text("icon");
    return icon.size() > folder + extension ? icon.substr(folder, icon.size() - folder - extension) : "";
}
CCMenuItemSprite* makeCityButton(const CCXMLData& city, Callback<CCObject*> pressed) {
    const std::string stem = frameStemOf(city);
    const auto look = [&](const char* number) {
        // Without a stem the button gets empty sprites, so callers still receive a button.
        return stem.empty() ? make<CCSprite>() : makeSprite(stem + number + ".png");
    };
    // Needs a sprite of its own although the picture is the same, because the opacity would
    // otherwise dim the normal look, too.
    CCSprite* dimmed = look("_1");
    dimmed->setOpacity(150);
    return make<CCMenuItemSprite>(look("_1"), look("_2"), dimmed, std::move(pressed));
}
CCSprite* addFlag(CCNode* city, uint32_t lordId) {
    auto* waving = make<CCAnimation>();
    for (int i = 1; i <= 3; ++i)
        waving->add(SpriteFrameCache::shared().find("qz_0" + to_str(lordId) + "_" + to_str(i) + ".png"));
    // If the animation has no frames, an empty sprite carries the letter instead, and frames[0] is
    // not touched.
    auto* flag = waving->frames.empty() ? make<CCSprite>() : make<CCSprite>(&*waving->frames[0]);
    flag->setAnchorPoint(BottomLeft);
    flag->runAction(Do::forever(Do::animate(waving, 0.4f)));
    add(flag, make<CCLabel>(CCDataTools::substr(lordName(lordId), 0, 1), 16.f), {20, 27})->setColor(Cream);
    // The lord's id is passed as the tag of the flag.
    city->addChild(flag, 0, int(lordId));
    flag->setPosition(10, middle(flag).y + 17);
    return flag;
}
// Changes the part of the texture that is shown instead of scaling the plate, so its pattern isn't
// stretched. A name of 60 by 20 gets a plate of 64 by 24.
void fitPlate(CCSprite* plate, const CCLabel* name) {
    plate->setTextureRect(
        {plate->getTextureRect().origin, {name->getContentSize().width + 4, name->getContentSize().height + 4}});
}
void needPictures(const std::vector<const char*>& names, CCScene* scene, Callback<> build) {
    const auto answer = [scene, build](bool areThere) {
        if (areThere) return build();
        scene->addChild(
            make<CCComfirmDialog>([] { CCDirector::shared().popScene(); })->setStr(game_str("worldfight.label.text31")),
            50);
    };
    CCResourceDownload::need(names, answer, scene);
}
void addBanner(CCNode* parent, CCPoint at) {
    constexpr const char* banners[] = {"d889_6.png", "d889_1.png", "d889_2.png",
                                       "d889_3.png", "d889_4.png", "d889_5.png"};
    // Lord 1 gets the first banner. For lord 0 the subtraction gives a huge number in this
    // unsigned comparison, so no banner is added, just as for an id above 6.
    if (ownLord() - 1 < std::size(banners)) addSpriteFrame(parent, banners[ownLord() - 1], at);
}
CCLabelBMFont* addDigits(CCNode* parent, const std::string& text, const char* font, CCPoint at, float scale,
                         CCPoint anchor) {
    auto* label = add(parent, make<CCLabelBMFont>(text, font), at);
    label->setScale(scale);
    label->setAnchorPoint(anchor);
    return label;
}
CCMenuItem* addChatButton(Widgets& screen, CCMenu* menu) {
    return withIcon(
        screen.addTextBtn(menu, {0, "c210", "", {45, 45}}, [] { addToScene(make<CCChatDialog>(false), 55); }),
        "d668.png");
}

ScrollList* ScrollList::addTo(CCNode* parent, CCRect view, Fill fill, Direction direction, bool fromTop) {
    auto* list = make<ScrollList>(view.origin, std::move(fill));
    // Has to come before InitUi, which calls `fill` through OnInit and so builds the content
    // before the list has a parent.
    list->setInitInfo(fromTop, {}, view.origin, view.size, direction);
    list->InitUi();
    parent->addChild(list);
    return list;
}
// The node `top` lies 20 to the left of the corner and 40 below it: a corner of {100, 300} puts it
// at {80, 260}.
CCSize ScrollList::OnInit() { return m_fill(*this, add(m_content, make<CCNode>(), m_corner - CCPoint{20, 40})); }
void ScrollList::refill() {
    const CCPoint before = getContentOffset();
    // Remembers the distance from the smallest offset, because that offset changes with the height
    // of the content. If it was -500 and the list stood at -450, the distance is 50; when new rows
    // move the smallest offset to -700, the list is set to -650.
    const float passed = before.y - minOffset().y;
    m_content->removeFromParent();
    InitUi();
    setContentOffset({before.x, minOffset().y + passed});
}
Callback<CCObject*> ScrollList::inView(Callback<CCObject*> pressed) {
    return [this, pressed](CCObject* sender) {
        if (isTouchInView()) pressed(sender);
    };
}

// A touch on the panel is claimed by returning true. One beside it returns false and can reach
// what lies below, even if it also closes the popup. Derived classes have to set m_panel, which
// starts as null.
bool Popup::ccTouchBegan(CCTouch* touch) {
    if (liesOn(m_panel, touch->getLocation())) return true;
    if (m_closesOutside) removeFromParent();
    return false;
}

}  // namespace WarFight
