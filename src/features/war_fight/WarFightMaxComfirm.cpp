/*
 * Plans a purchase of levels for many armies at once, sends it as a chain of single requests, and
 * reports whether it worked. `updateNotice` builds `m_queue` from the current levels, the chosen
 * currency and the purse, and runs again when the currency is toggled. The confirm button derives
 * `m_goals` from the queue and starts `sendMsg`, which passes itself on as the callback until the
 * queue is empty. Then the armies are loaded again, and `finish` compares them with the goals.
 */
#include "features/war_fight/WarFightMaxComfirm.h"

#include "state/war_fight.h"
#include "ui/CheckBox.h"

using namespace Protocol;
using namespace WarFight;

void WarFightMaxComfirm::open(bool isReserve, int kind) { addToScene(make<WarFightMaxComfirm>(isReserve, kind)); }
void WarFightMaxComfirm::offerForArmies(bool boosts) {
    int64_t lacking = 0, free = 0;
    for (const WorldCityArmyInfo& one : G::s_worldCityArmyInfo.armies) {
        if (one.state == WorldCityArmyInfo::Fighting) continue;
        ++free;
        lacking += levelsLacking(one, boosts);
    }
    // Test this first: with no free army `lacking` is 0 too, and the player would get the other
    // message.
    if (free == 0) return refuse(boosts ? "worldfight.label.text262" : "worldfight.label.text263");
    if (lacking <= 0) return refuse(boosts ? "worldfight.label.text252" : "worldfight.label.text253");
    // FirstBoost stands for both boosts here, because the constructor only asks whether `kind` is
    // WinLevel.
    open(false, boosts ? FirstBoost : WinLevel);
}
WarFightMaxComfirm::WarFightMaxComfirm(bool isReserve, int kind)
    : m_isReserve(isReserve), m_isBoosts(kind != WinLevel) {
    CCSprite* back = addSprite(this, "UI/a/a141.png", {400, 240});
    addLabel(back, game_str(m_isBoosts ? "worldfight.label.text102" : "worldfight.label.text101"),
             {middle(back).x, back->getContentSize().height - 20}, Straw, 20);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {0, "c57", "cancel", {500, 170}}, {this, &Dialog::menuCloseCallback});
    addTextBtn(menu, {1, "c57", "comfirm", {300, 170}}, [this] {
        if (m_queue.empty()) return removeFromParent();
        // Fix the goals before the first request, while `level` still returns the old levels. An
        // army at level 2 with a count of 3 gets the goal 5.
        for (const Purchase& one : m_queue) m_goals.emplace_back(one, one.level() + one.count);
        sendMsg();
    });
    m_goldToggle = addGoldToggle(*this, menu, {350, 230}, [this] {
        tick(m_goldToggle, !isTicked(m_goldToggle));
        updateNotice();
    });
    m_notice = addLabel(this, "", {400, 300}, Straw, 18);
    m_warning = addLabel(this, "", {400, 270}, Red, 18);
    // Must come last, because it reads the toggle and writes to both labels.
    updateNotice();
}

void WarFightMaxComfirm::updateNotice() {
    const bool withGold = isTicked(m_goldToggle);
    int64_t total = 0, affordable = 0;
    m_queue.clear();
    m_goals.clear();
    const auto plan = [&](const auto& one) {
        for (const int kind : m_isBoosts ? std::vector<int>{FirstBoost, SecondBoost} : std::vector<int>{WinLevel}) {
            int32_t count = 0;
            // Walks through the missing levels one by one. With 1000 food, an army at win level 3
            // adds 450 and then 600: the total becomes 1050, but only the first level is
            // affordable and counted.
            for (int32_t level = std::max(0, levelOf(one, kind)); level < mostLevel(kind); ++level) {
                total += priceOf(kind, level, 1, withGold);
                // Goes on instead of stopping, so that `total` ends as the price of everything. It
                // never falls, so nothing after the first unaffordable level gets into the queue.
                if (total > purse(withGold)) continue;
                affordable = total;
                ++count;
            }
            if (count > 0) m_queue.push_back({m_isReserve, one.armyId, kind, withGold, count});
        }
    };
    if (m_isReserve)
        std::ranges::for_each(G::s_worldCityReserveArmyInfo.armies, plan);
    else
        for (const WorldCityArmyInfo& one : G::s_worldCityArmyInfo.armies)
            if (one.state != WorldCityArmyInfo::Fighting) plan(one);

    constexpr struct {
        const char *all, *part, *nothing;
    } keys[2][2] = {{{"worldfight.label.text213", "worldfight.label.text217", "worldfight.label.text256"},
                     {"worldfight.label.text214", "worldfight.label.text218", "worldfight.label.text257"}},
                    {{"worldfight.label.text215", "worldfight.label.text259", "worldfight.label.text254"},
                     {"worldfight.label.text216", "worldfight.label.text260", "worldfight.label.text255"}}};
    const auto& key = keys[m_isBoosts][withGold];
    const bool isShort = total > purse(withGold);
    m_notice->setString(isShort && affordable == 0 ? game_str(key.nothing) : game_str(key.all, total));
    m_warning->setString(isShort && affordable > 0 ? game_str(key.part, affordable) : "");
}

void WarFightMaxComfirm::sendMsg() {
    if (!m_queue.empty()) {
        // A copy, because `pop_front` destroys the element.
        const Purchase next = m_queue.front();
        m_queue.pop_front();
        // `order` also calls back after a refusal, so one refused purchase doesn't stop the rest.
        return next.send(*this, {this, &WarFightMaxComfirm::sendMsg});
    }
    // The server may have refused some purchases. Load the armies again, so that `finish` can compare their levels with
    // the goals.
    if (m_isReserve)
        request(Packet_C2S_WorldCityReserveArmyList{}, {S_2_C_WORLD_CITY_RESERVE_ARMY_LIST},
                &WarFightMaxComfirm::finish);
    else
        request(Packet_C2S_WorldCityArmyInfo{}, {S_2_C_WORLD_CITY_ARMY_INFO}, &WarFightMaxComfirm::finish);
}
void WarFightMaxComfirm::finish() {
    constexpr const char* done[2][2] = {{"worldfight.label.text220", "worldfight.label.text219"},
                                        {"worldfight.label.text222", "worldfight.label.text221"}};
    // An army that has disappeared counts as level 0, and so misses its goal.
    if (std::ranges::any_of(m_goals, [](const auto& goal) { return goal.first.level() < goal.second; }))
        refuse(isTicked(m_goldToggle) ? "worldfight.label.text144" : "worldfight.label.text145");
    else
        toast(game_str(done[m_isReserve][m_isBoosts]));
    removeFromParent();
}
