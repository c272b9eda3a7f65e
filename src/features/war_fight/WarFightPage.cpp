/*
 * Implements the common parts of the war's tabs and dialogs: hiding a page during a choice on the
 * map, table rows, prices, purchases and the yield of resource points. A page that hides itself is
 * remembered in the shared `s_hidden`, where the next page to be built finds and closes it.
 * Prices, levels and purchases use the same `kind`, so what a dialog announces and what it sends
 * stay in step. `Purchase` looks its army up by id, and so sees the levels that were loaded last.
 */
#include "features/war_fight/WarFightPage.h"

#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "net/Mark.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "ui/CheckBox.h"
#include "ui/FetchedPictures.h"

namespace WarFight {
using namespace Protocol;

Page::Page(bool asksForGenerals) : CCDialogBase1(asksForGenerals) {
    // A page hides while the player chooses a city on the map, and stays hidden if he cancels. Close such a page now.
    if (Page* forsaken = hidden()) forsaken->removeFromParent();
}
void Page::chooseCity(const std::vector<int>& cityIds, Callback<int> chosen) {
    WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer();
    // Without a map the page stays visible and `chosen` is not called.
    if (!map) return;
    s_hidden = this;
    // Nothing in this method shows the page again. That is left to whoever handles the choice.
    setVisible(false);
    map->chooseToCity(cityIds, std::move(chosen));
}
void Page::endChoice() {
    if (WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer()) map->resetMap();
}
void Page::addTitles(CCNode* bar, int firstKey, const std::vector<float>& xs, float y, float size) {
    for (const float x : xs) addLabel(bar, numberedText(firstKey++), {x, y}, Straw, size);
}
void Page::addCells(CCNode* row, const std::vector<std::string>& texts, float x, float step, float size) {
    for (size_t i = 0; i < texts.size(); ++i)
        if (!texts[i].empty()) addLabel(row, texts[i], {x + step * float(i), middle(row).y}, White, size);
}

std::string numberedText(int64_t number) { return game_str(numberedKey("worldfight.label.text%d", int(number))); }
// Error code 3 reads text 360. The code lies in shared state, so `order` calls this before `done`
// can start another request.
void tellRefusal() { toast(numberedText(357 + int64_t(G::s_worldCityErrInfo.errorCode)), Yellow); }
std::string generalName(uint32_t generalId) { return CCDataTools::getGeneralInfo(int(generalId)).text("name"); }
std::string injuryName(uint32_t injury) { return CCDataTools::getWorldHealthType(int(injury)).text("name"); }

// Rounds down twice, before and after the player's bonus. With rations of 100 and 5000 and half of
// the full defence, the inner value is 50 * 0.5 = 25, and a `Power().yield` of 1.5 makes it 37.
int32_t yieldOf(const CCXMLData& city, const CCXMLData& point, int32_t defence) {
    const auto full = float(city.decimal("defend"));
    // Avoids a division by zero.
    if (full <= 0) return 0;
    const float rate = float(city.decimal("ration")) * float(point.decimal("ration"));
    // The limit lies below the largest int32_t, because converting a larger value would be
    // undefined.
    const auto whole = [](double value) { return int32_t(std::clamp(value, 0., 2e9)); };
    return whole(whole(rate * 0.0001 * (float(defence) / full)) * Power().yield);
}
std::optional<WorldCityRoute> routeBetween(uint32_t fromCity, uint32_t toCity) {
    const std::vector<int> cities = CCDataTools::getWorldBattlePath(int(fromCity), int(toCity));
    if (cities.empty() || cities.size() > WorldCityRoute().cities.size()) return {};
    return WorldCityRoute::through(cities);
}
CCSprite* addCityIcon(CCNode* parent, uint32_t cityId, CCPoint at) {
    const std::string stem = frameStemOf(CCDataTools::getWorldMapCityItem(int(cityId)));
    return stem.empty() ? nullptr : addSpriteFrame(parent, stem + "_1.png", at);
}

CCSprite* makeStripe(size_t index, bool hasBar) {
    CCSprite* stripe = makeSized(index % 2 ? "UI/a/a547_1.png" : "UI/a/a547_2.png", {640, 59});
    // The scale narrows the bar from 761 to about 639, so that it fits the stripe of 640.
    if (hasBar) addSized(stripe, "UI/a/a544_4.png", {761, 56}, middle(stripe))->setScale(0.84f, 1);
    return stripe;
}
void RowChoice::choose(CCMenuItem* row) {
    // Enable the old row first. If the same row is chosen again, it must end up disabled.
    if (m_row) m_row->setEnabled(true);
    m_row = row;
    if (row) row->setEnabled(false);
}
void RowChoice::chooseAgain(const std::vector<CCMenuItem*>& rows) {
    // Without a remembered row `id` is 0, which normally matches no tag, so the first row is
    // taken. An empty table leaves nothing chosen.
    const auto same = std::ranges::find(rows, int(id()), &CCMenuItem::getTag);
    choose(same != rows.end() ? *same : rows.empty() ? nullptr : rows.front());
}
bool ListMenu::ccTouchBegan(CCTouch* touch) {
    return m_view.contains(inDesignPoints(touch->getLocation())) && MyMenuNotPass::ccTouchBegan(touch);
}

// A boost has a flat price, but a win level costs its current level times 150 food or 3 gold.
// Three levels from 2 cost (2 + 3 + 4) * 150 = 1350 food or 27 gold.
int64_t priceOf(int kind, int64_t fromLevel, int64_t count, bool withGold) {
    // `worthOf` passes a count of -1 for win level 0 and relies on getting 0.
    if (count <= 0) return 0;
    if (kind != WinLevel) return count * (withGold ? 2 : 100);
    int64_t levels = 0;
    for (int64_t i = 0; i < std::min<int64_t>(count, 1000); ++i) levels += fromLevel + i;
    return levels * (withGold ? 3 : 150);
}
int32_t Purchase::level() const {
    // An army that the player no longer has counts as level 0.
    const auto of = [this](const auto* record) { return record ? levelOf(*record, kind) : 0; };
    return isReserve ? of(reserve(armyId)) : of(army(armyId));
}
void Purchase::send(Widgets& screen, Callback<> done) const {
    const auto payment = uint32_t(withGold ? PayType::Gold : PayType::Food);
    // Either reply ends the wait, whichever kind of army was improved.
    const std::vector<uint32_t> replies{S_2_C_WORLD_CITY_BUY_ARMY_STATUS, S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS};
    if (isReserve)
        order(screen, Packet_C2S_WorldCityBuyReserveArmyStatus{uint8_t(kind), payment, armyId, uint32_t(count)},
              replies, done);
    else
        order(screen, Packet_C2S_WorldCityBuyArmyStatus{uint8_t(kind), payment, armyId, uint32_t(count)}, replies,
              done);
}
CCMenuItem* addGoldToggle(Dialog& dialog, CCMenu* menu, CCPoint at, Callback<CCObject*> pressed) {
    CCMenuItem* toggle = addCheckBox(dialog, menu, {0, "c206", "", at}, std::move(pressed));
    // Half the width of the box is added, so that the caption starts at its right edge.
    dialog.addLabel(&dialog, game_str("worldfight.label.text201"), {at.x + middle(toggle).x, at.y}, Yellow, AlignLeft);
    return toggle;
}

}  // namespace WarFight
