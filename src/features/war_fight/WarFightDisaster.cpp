/*
 * Runs the searches for scourges and the fights against them. The tab shows a button for each
 * scourge with a known event, and a click on it opens a card where the player fights with orders
 * alone or also with gold. Searches and gold fights can run in series, where the answer to one
 * request sends the next. Two lasting handlers, `found` and `fought`, keep the buttons and numbers
 * in step with the server's answers, whichever method asked.
 */
#include "features/war_fight/WarFightDisaster.h"

#include "config/lookups/battleMaps.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/war_fight.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"
#include "ui/Tips.h"

using namespace Protocol;
using namespace WarFight;

static const DialogTab<WarFightDisaster> NAMELESS{Tab::WarDisasters};

namespace {

enum ScourgeButton { SearchAll = 1, SearchOnce, FightAll };
constexpr int32_t ScourgeGold = 20;

// The paid searches that the VIP level adds: level 4 gives 2, level 6 gives 5, and below level 3
// there are none.
int64_t vipSearches() {
    const int vip = G::charInfo.vipLevel;
    return vip >= 8 ? 10 : vip >= 5 ? 5 : vip >= 3 ? 2 : 0;
}
// Stays at 0 if more than 3 searches are counted as used, so the sums in `OnClick` can't turn
// negative.
int64_t freeSearchesLeft() { return std::max<int64_t>(0, int64_t(3) - G::s_worldCityScourgeInfo.freeSearches); }
int64_t vipSearchesLeft() { return std::max<int64_t>(0, vipSearches() - G::s_worldCityScourgeInfo.vipSearches); }
// True means that the player has already been told why, so a caller just returns.
// `refusesWithoutGold` works alike.
bool refusesWithoutOrders(int64_t count) {
    if (G::s_worldCityBattleOrderBuy.orderCount < count) refuse("worldfight.label.text380");
    return G::s_worldCityBattleOrderBuy.orderCount < count;
}
bool refusesWithoutGold(int64_t price) {
    if (gold() < price) refuse("dialog.ancientCity.text67");
    return gold() < price;
}

class WarFightDisasterNotice : public Dialog {
public:
    WarFightDisasterNotice(WarFightDisaster* owner, const CCXMLData& event, uint32_t cityId)
        : m_owner(owner), m_cityId(cityId) {
        const std::string name = event.text("armyName");
        CCSprite* card = addSized(this, "UI/a/a205.png", {388, 253}, {400, 240});
        auto* menu = add(card, make<MyMenuNotPass>());
        addTextBtn(menu, {1, "c52", "", {363, 228}}, {this, &Dialog::menuCloseCallback});
        addTextBtn(menu, {2, "c47", "worldfight.label.text293", {120, 40}, {255, 204, 176}}, [this, name] {
            // While a battle report is awaited, the button does nothing, so a second fight can't
            // start from this card.
            if (!isAsking(S_2_C_BATTLE_RES))
                ask({this, &WarFightDisasterNotice::fight})
                    ->setStr1(game_str("worldfight.label.text294", name, ScourgeOrders));
        });
        addTextBtn(menu, {3, "c235", "worldfight.label.text292", {260, 40}, Yellow}, [this, name] {
            if (!isAsking(S_2_C_BATTLE_RES))
                ask({this, &WarFightDisasterNotice::fightWithGold})
                    ->setStr1(game_str("worldfight.label.text404", ScourgeGold, ScourgeOrders, name));
        });
        addLabel(card, name, {194, 223}, Yellow, 18);
        addLabel(card, cityName(cityId), {194, 243}, Sand);
        CCSprite* frame = addSized(card, "UI/a/a602.png", {116, 116}, {80, 140});
        if (const CCXMLData type = CCDataTools::getScourgeTypeInfoById(event.number("scourgeType")))
            addPicture(frame, "Image/Soldier/" + type.text("icon"), Fit{.placeholder = ""});
        addMultiLineLabel(card,
                          game_str("worldfight.label.text398", rewardsOf(event), rewardsOf(event.child("GoldReward"))),
                          {200, 140}, {245, 140}, {233, 231, 207}, AlignLeft);
    }

private:
    static std::string rewardsOf(const CCXMLData& parent) {
        std::string line;
        for (const Reward& reward : CCDataTools::scourgeRewards(parent))
            line += (line.empty() ? "" : game_str("worldfight.label.text389")) +
                    CCDataTools::counted(reward.count, reward.name);
        return line;
    }
    void fight() {
        if (refusesWithoutOrders(ScourgeOrders)) return;
        // `order` covers this card with the wait indicator. Otherwise the player could close the card and miss the
        // replay of his battle.
        order(*this, Packet_C2S_WorldCityBattleScourge{m_cityId, 0},
              {S_2_C_BATTLE_RES, S_2_C_WORLD_CITY_BATTLE_SCOURGE}, {this, &WarFightDisasterNotice::answered});
    }
    // Either of two messages can lead here. The report is looked for first, because with it the
    // replay can start at once. The other answer means a longer wait, but only if it names this
    // city and a fight without gold.
    void answered() {
        if (takeMark(S_2_C_BATTLE_RES)) return watch();
        if (!takeMark(S_2_C_WORLD_CITY_BATTLE_SCOURGE)) return;
        const auto& fight = G::s_worldCityBattleScourge;
        const bool isRefused = fight.cityId != m_cityId || fight.withGold;
        if (!isRefused) await({S_2_C_BATTLE_RES}, &WarFightDisasterNotice::watch);  // the battle report follows
    }
    void watch() {
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        G::s_worldCityBattleOrderBuy.orderCount -= ScourgeOrders;
        removeFromParent();
    }
    void fightWithGold() {
        if (refusesWithoutOrders(ScourgeOrders) || refusesWithoutGold(ScourgeGold)) return;
        // The tab sends the request, not this card, because the card closes at once and the tab
        // shows the reward. If the tab is gone, nothing is sent.
        if (m_owner) m_owner->fightWithGold(m_cityId);
        removeFromParent();
    }

    const Weak<WarFightDisaster> m_owner;
    const uint32_t m_cityId;
};

}  // namespace

WarFightDisaster::WarFightDisaster() {
    CCSprite* panel = addSized(this, "UI/a/a547_5.png", {640, 349}, {467, 235});
    addSized(this, "UI/a/a547_4.png", {148, 315}, {82, 266});
    addSized(panel, "UI/a/a601.png", {634, 103}, {318, 293});
    m_freeSearches = addLabel(panel, "", {300, 100}, Green, 18);
    m_vipSearches = addLabel(panel, "", {300, 80}, Yellow, 18);
    m_menu = add(this, make<MyMenuNotPass>());
    addTextBtn(m_menu, {SearchAll, "c48", "worldfight.label.text285", {320, 100}, Amber, 24});
    addTextBtn(m_menu, {SearchOnce, "c47", "worldfight.label.text286", {460, 100}, Straw, 24});
    addTextBtn(m_menu, {FightAll, "c48", "worldfight.label.text287", {600, 100}, Amber, 24});
    updateNums();
    refreshItems();
    // These two handlers run for each such message, whoever asked. So the searches and fights
    // below needn't update the buttons or show the reward themselves.
    await({S_2_C_WORLD_CITY_BATTLE_SCOURGE}, &WarFightDisaster::fought, EachTime);
    await({S_2_C_WORLD_CITY_SCOURGE_INFO}, &WarFightDisaster::found, EachTime);
}

void WarFightDisaster::updateNums() {
    m_freeSearches->setString(game_str("worldfight.label.text289", outOf(freeSearchesLeft(), 3)));
    m_vipSearches->setString(game_str("worldfight.label.text290", outOf(vipSearchesLeft(), vipSearches())));
    m_vipSearches->setVisible(vipSearches() > 0);
}
void WarFightDisaster::refreshItems() {
    // The map is emptied before the nodes go, so no pointer to a removed button stays in it.
    for (const auto& [cityId, item] : std::exchange(m_items, {})) item->removeFromParent();
    float x = 235;
    for (const WorldCityScourgeInfo& one : G::s_worldCityScourgeInfo.scourges) {
        if (const CCXMLData event = CCDataTools::getScourgeEventInfoById(int(one.eventId))) {
            CCMenuItem* item =
                addTextBtn(m_menu, {int(one.eventId), "c303", "", {x, 250}}, [this, event, id = one.cityId] {
                    if (id) addToScene(make<WarFightDisasterNotice>(this, event, id), 100);
                });
            if (CCSprite* icon = addCityIcon(item, one.cityId, middle(item))) icon->setScale(0.8f);
            addLabel(item, event.text("armyName"), {middle(item).x, -15}, White, 18);
            m_items.emplace(one.cityId, item);
        }
        // This also moves on when the event is unknown, which leaves that slot empty. The second
        // scourge stands at 355 either way.
        x += 120;
    }
}

void WarFightDisaster::OnClick(int tag) {
    if (tag != SearchOnce && G::charInfo.vipLevel < 6) return CCDataTools::showVipLvlRequire(6);
    if (tag == FightAll) return fightAll();
    const auto& info = G::s_worldCityScourgeInfo;
    // A scourge takes up a base: with 5 bases and 3 scourges, 2 more can be found.
    const int64_t freeBases = std::ssize(G::s_worldCityBaseInfo.bases) - std::ssize(info.scourges);
    const int64_t searchesLeft = freeSearchesLeft() + vipSearchesLeft();
    if (searchesLeft == 0) return refuse("worldfight.label.text378");
    if (freeBases <= 0) return refuse("worldfight.label.text297");
    const int64_t times = tag == SearchAll ? std::min(freeBases, searchesLeft) : 1;
    int64_t price = 0;
    // Only searches beyond the free ones cost gold, and each costs 10 more than the one before.
    // For 4 searches with 1 free one left and 2 VIP searches used, the sum is 30 + 40 + 50 = 120.
    for (int64_t k = 1; k <= times - freeSearchesLeft(); ++k) price += 10 * (info.vipSearches + k);
    // A single free search starts at once. `SearchAll` is confirmed even at price 0, with a text
    // of its own.
    if (tag == SearchOnce && freeSearchesLeft() > 0) return search(1);
    confirm(tag == SearchOnce ? game_str("worldfight.label.text299", price)
            : price           ? game_str("worldfight.label.text377", times, price)
                              : game_str("worldfight.label.text381", times),
            price, [this, times] { search(times); });
}
// The gold is checked after the player agrees, because it can change while the question is open.
void WarFightDisaster::confirm(const std::string& question, int64_t price, Callback<> then) {
    ask([price, then] {
        if (!refusesWithoutGold(price)) then();
    })->setStr1(question);
}
// Sends the searches one by one: the answer to `search(3)` starts `search(2)`, and the chain ends
// with `search(1)`.
void WarFightDisaster::search(int64_t times) {
    // The wait indicator covers the search buttons. Otherwise another search could replace this callback, and the
    // remaining searches might not follow.
    request(Packet_C2S_WorldCitySearchScourge{}, {S_2_C_WORLD_CITY_SCOURGE_INFO}, [this, times] {
        if (times > 1) search(times - 1);
    });
}
void WarFightDisaster::found() {
    refreshItems();
    updateNums();
}

void WarFightDisaster::fightAll() {
    const int64_t count = std::ssize(G::s_worldCityScourgeInfo.scourges);
    if (count == 0) return refuse("worldfight.label.text379");
    confirm(game_str("worldfight.label.text405", ScourgeGold * count, ScourgeOrders * count), ScourgeGold * count,
            [this, count] {
                // The ids are copied out of the shared list, which can change while the fights
                // run.
                std::vector<uint32_t> cityIds;
                for (const WorldCityScourgeInfo& one : G::s_worldCityScourgeInfo.scourges)
                    cityIds.push_back(one.cityId);
                // The orders must cover the whole run, or not even the first fight is sent.
                if (!refusesWithoutOrders(ScourgeOrders * count)) fightNext(cityIds, 0);
            });
}
// `beaten` counts the fights that are done and is also the index of the next city. An answer
// carries the run on if its city is among those asked so far: with `beaten` 1, the first two ids
// count. The callback holds its own copy of the ids, since the reference may be dead when the
// answer comes.
void WarFightDisaster::fightNext(const std::vector<uint32_t>& cityIds, size_t beaten) {
    if (beaten == cityIds.size()) return;
    const auto answered = [this, cityIds, beaten] {
        const std::span asked(cityIds.data(), beaten + 1);
        if (std::ranges::count(asked, G::s_worldCityBattleScourge.cityId)) fightNext(cityIds, beaten + 1);
    };
    request(Packet_C2S_WorldCityBattleScourge{cityIds[beaten], 1}, {S_2_C_WORLD_CITY_BATTLE_SCOURGE}, answered);
}
void WarFightDisaster::fightWithGold(uint32_t cityId) {
    request(Packet_C2S_WorldCityBattleScourge{cityId, 1}, {S_2_C_WORLD_CITY_BATTLE_SCOURGE});
}
void WarFightDisaster::fought() {
    const Packet_S2C_WorldCityBattleScourge& fight = G::s_worldCityBattleScourge;
    // `extract` takes a single entry, so a second scourge with the same city id keeps its button.
    // An answer for a city without a button ends here.
    const auto beaten = m_items.extract(fight.cityId);
    if (!beaten) return;
    // The button's tag is the event id, which `refreshItems` has set. It leads to the rewards.
    const std::vector<std::string> rewards = CCDataTools::getScourgeRewardInfoById(beaten.mapped()->getTag());
    beaten.mapped()->removeFromParent();
    // Entry 0 is the reward of a plain fight and entry 1 that of a fight with gold, so a list that
    // isn't empty must hold both.
    if (!rewards.empty()) toast(game_str("worldfight.label.text298", rewards[fight.withGold ? 1 : 0]));
}
