/*
 * Looks up legion records and names in global maps, turns levels and posts into pictures, names
 * and colours, and builds the widgets that the legion pages share. A lookup of an id that isn't in
 * its map gives null or an empty string, and the badge then hides itself. The page waits for the
 * exit message, tells the player what happened, and then gives way to the legion tab.
 */
#include "features/legion/Legion.h"

#include "app/CCGameSysTools.h"
#include "config/CCDataTools.h"
#include "config/lookups/types.h"
#include "net/messages/character.h"
#include "ui/withIcon.h"

using namespace Protocol;

namespace Legion {

// The pointer leads into the map's own entry, so a change made through it changes the record that
// all pages see.
CropsInfo* record(uint32_t legionId) {
    const auto known = G::cropsInfos.find(legionId);
    return known == G::cropsInfos.end() ? nullptr : &known->second;
}
// The cast turns ids from 2^31 upwards negative, so they count as no legion, just like 0.
CropsInfo* ownRecord() { return int32_t(G::charInfo.legionId) > 0 ? record(G::charInfo.legionId) : nullptr; }
std::string nameOf(uint32_t legionId) {
    const auto known = G::cropsIdNamesMap.find(legionId);
    return known == G::cropsIdNamesMap.end() ? "" : known->second.name.str();
}
bool isOfficer() { return isInLegion() && G::loadCropsPersonInfo.post <= 1; }
std::string postName(int post) { return CCDataTools::getPositionTypeXml(post).text("name"); }
ccColor3B postColor(int post) {
    return CCDataTools::getColorCCC3(CCDataTools::getPositionTypeXml(post).text("color"), White);
}

// Each bound belongs to the higher badge: level 40 gives TH003.png, level 39 TH005.png. The lowest
// badge is TH004.png, so the numbers don't follow the levels.
std::string badgeOf(uint32_t level) {
    return level >= 80   ? "TH001.png"
           : level >= 60 ? "TH002.png"
           : level >= 40 ? "TH003.png"
           : level >= 20 ? "TH005.png"
                         : "TH004.png";
}
std::string letterOf(uint32_t legionId) { return CCGameSysTools::subStr(nameOf(legionId), 0, 1); }

std::string fitted(std::string text, size_t bytes) {
    // Here text[bytes] is the first byte to be cut off. If it continues a UTF-8 character, the cut
    // moves back to that character's start. With two characters of three bytes and a limit of 4,
    // it moves to 3 and one character remains.
    if (text.size() <= bytes) return text;
    while (bytes > 0 && (text[bytes] & 0xc0) == 0x80) --bytes;
    return text.erase(bytes);
}

CCSprite* addTitled(Widgets* screen, CCNode* panel, const char* picture, const char* key, float below) {
    CCSprite* back = addSprite(panel, picture, {}, BottomLeft);
    screen->addLabel(back, game_str(key), {middle(back).x, back->getContentSize().height - below}, Straw, 14);
    return back;
}
CCLabel* addStrip(Widgets* screen, CCNode* panel, const std::string& key, CCPoint at) {
    CCSprite* strip = addSprite(panel, "UI/a/a223.png", at);
    screen->addLabel(strip, game_str(key), {38, middle(strip).y}, Leek, 14);
    return screen->addLabel(strip, "", {135, middle(strip).y}, White, 14);
}
std::array<CCMenuItem*, 2> addArrows(Widgets* screen, CCMenu* menu, CCPoint back, CCPoint on, Callback<int> turn) {
    const auto addArrow = [&](const char* frame, CCPoint at, int step) -> CCMenuItem* {
        return withIcon(screen->addTextBtn(menu, {0, "c56", "", at}, [turn, step] { turn(step); }), frame);
    };
    return {addArrow("d358_1.png", back, -1), addArrow("d359_1.png", on, 1)};
}

}  // namespace Legion

LegionBadge::LegionBadge() {
    CCSprite* frame = addSprite(this, "UI/a/a178.png", {});
    m_badge = addSpriteFrame(frame, "TH001.png", middle(frame));
    m_badge->setScale(0.8f);
    m_badge->setVisible(false);
    // The letter is a child of the badge, so it shrinks and disappears together with it.
    m_letter = addLabel(m_badge, "", middle(m_badge), White, 28);
}
void LegionBadge::showLegion(uint32_t legionId) {
    const CropsInfo* legion = Legion::record(legionId);
    m_badge->setVisible(legion);
    if (!legion) return;
    m_badge->setDisplayFrame(SpriteFrameCache::shared().find(Legion::badgeOf(legion->level)));
    m_letter->setString(Legion::letterOf(legionId));
}

LegionPage::LegionPage() { await({S_2_C_EXIT_CROPS}, &LegionPage::membershipEnded, EachTime); }
void LegionPage::say(const char* key, Callback<> read) { tell(game_str(key), OneLine, 60, std::move(read)); }
void LegionPage::membershipEnded() {
    if (isInLegion() || G::exitCrops.kind > 1) return;  // the server refused, or there is no text for this kind
    say(G::exitCrops.kind == 0 ? "dialog.cg.text9" : "dialog.cg.text10", {this, &LegionPage::reopenWorld});
}
void LegionPage::openBox(Dialog* box) { m_box = addToScene(box, 60); }
void LegionPage::reopenWorld() {
    // Close the box first: removing the page may destroy it, and `m_box` with it.
    discard(m_box);
    removeFromParent();
    openTab(Tab::Legions, rowWithout(Tab::LegionWar));
}
