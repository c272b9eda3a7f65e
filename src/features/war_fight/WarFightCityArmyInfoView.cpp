/*
 * Shows the player's armies as a horizontal strip of slots, followed by buttons that create an
 * army where a base has none. Each slot keeps a copy of its army's record and renews it ten times
 * a second, while the strip is rebuilt when the bases or the armies change. Ticks live in the
 * slots: the view collects them in chosenArmies and keeps the box for choosing all in step with
 * them. Hurrying a march runs from a slot's button through askToHurry and hurry to arrived, which
 * refreshes the map and the slot.
 */
#include "features/war_fight/WarFightCityArmyInfoView.h"

#include "config/lookups/entries.h"
#include "features/war_fight/WarFightCreateArmy.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightSingleArmyOperation.h"
#include "state/CCDataUitls.h"
#include "state/war_fight.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace WarFight;

// One slot of the strip. It finds its army again by id at each refresh, and drops its own tick
// once the army can't be sent.
class WarFightCityArmyNode : public CCNode, public Widgets {
public:
    WarFightCityArmyNode(const WorldCityArmyInfo& record, float x, WarFightCityArmyInfoView& view)
        : m_army(record), m_view(view) {
        addPicture(this, "Image/" + CCDataTools::getGeneralInfo(int(record.armyId)).text("icon"),
                   {.scale = 0.75f, .at = CCPoint{x, 100}});
        addSpriteFrame(this, "d391.png", {25, 50});
        m_firstBoost = addLabel(this, "", {43, 50}, Green);
        addSpriteFrame(this, "d392.png", {63, 50});
        m_secondBoost = addLabel(this, "", {80, 50}, Green);
        m_city = addLabel(this, "", {x, 27}, White, 18);
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
        m_wins =
            getTextBtnLabel(addTextBtn(menu, {0, {"UI/a/a194.png", "UI/a/a194.png"}, "", {80, 75}, {0, 207, 207}, 16},
                                       {this, &WarFightCityArmyNode::buyWins}));
        // The handler turns the tick over itself, then lets the view work out the box for choosing
        // all.
        m_toggle = addCheckBox(*this, menu, {0, "c206", "", {x, -13}}, [this] {
            choose(!isChosen());
            m_view.choiceChanged();
        });
        m_hurry = addTextBtn(menu, {0, "c09", "", {x + 25, -13}}, [this] { m_view.askToHurry(m_army.armyId); });
        m_countdown = addNumber(this, {x - 20, -13}, Middle, {0, 255, 255});
        // Has to come after the labels and buttons are created, because infoUpdate writes to them.
        infoUpdate();
        schedule(&WarFightCityArmyNode::infoUpdate, 0.1f);
    }
    bool isIdle() const { return m_army.state == WorldCityArmyInfo::Idle; }
    bool isChosen() const { return isTicked(m_toggle); }
    void choose(bool chosen) { tick(m_toggle, chosen); }
    void infoUpdate(float = 0) {
        const WorldCityArmyInfo* current = army(m_army.armyId);
        // If the army is gone from the records, the slot keeps its last texts until the strip is
        // rebuilt.
        if (!current) return;
        m_army = *current;
        m_firstBoost->setString(to_str(m_army.statusLevel1));
        m_secondBoost->setString(to_str(m_army.statusLevel2));
        m_wins->setString(to_str(m_army.winLevel) + (m_army.winBonus > 0 ? "(+" + to_str(m_army.winBonus) + ")" : ""));
        // An army whose target is its own city gets an empty `to`, so the label shows the one city
        // without an arrow.
        const std::string from = cityName(m_army.cityId),
                          to = m_army.targetCityId == m_army.cityId ? "" : cityName(m_army.targetCityId);
        m_city->setString(from.empty() || to.empty() ? from : from + "->" + to);

        // After its countdown has ended, an army still counts as on the way until `welcomeArmies` handles its arrival.
        const bool isOnTheWay = m_army.isOnTheWay() && m_army.march.value > 0,
                   marches = isOnTheWay && m_army.march.left() > 0,
                   fights = m_army.state == WorldCityArmyInfo::Fighting;
        // The tick box and the hurry button never show together. An army that waits for its
        // arrival to be handled, with the countdown at its end, shows neither.
        show(m_toggle, !isOnTheWay && !fights);
        show(m_hurry, marches);
        m_countdown->setVisible(marches);
        if (marches) m_countdown->setString(CCDataUitls::getTimeMiniteStr(int32_t(m_army.march.left())));
        // Without this, an army that set out while ticked would still be returned by chosenArmies,
        // which looks at the tick and not at the state.
        if ((isOnTheWay || fights) && isChosen()) {
            choose(false);
            tick(m_view.m_chooseAllBox, false);
        }
    }

private:
    void buyWins() {
        const int64_t level = m_army.winLevel;
        if (level >= 5) return refuse("worldfight.label.text212");
        // Refuses only if both the food and the gold fall short. At level 2, for example, either
        // 300 food or 6 gold is enough to go on.
        if (G::s_worldCityPlayerInfo.food < 150 * level && gold() < 3 * level)
            return toast(game_str("worldfight.label.text315"), Yellow);
        WarFightSingleArmyOperation::open(m_army, WinLevel);
    }

    WorldCityArmyInfo m_army;
    WarFightCityArmyInfoView& m_view;
    CCLabel *m_firstBoost, *m_secondBoost, *m_wins, *m_city;
    CCMenuItem *m_toggle, *m_hurry;
    CCLabelBMFont* m_countdown;
};

// Returns the number of bases, then the ids of the armies. When any of these values changes, the view builds its slots
// again.
static std::vector<uint32_t> placesNow() {
    std::vector<uint32_t> places{uint32_t(G::s_worldCityBaseInfo.bases.size())};
    for (const WorldCityArmyInfo& one : G::s_worldCityArmyInfo.armies) places.push_back(one.armyId);
    return places;
}
WarFightCityArmyInfoView::WarFightCityArmyInfoView(uint32_t cityId, CCMenuItem* chooseAllBox)
    : m_cityId(cityId), m_chooseAllBox(chooseAllBox) {
    const auto fill = [this](ScrollList& list, CCNode* top) { return addSlots(list, top); };
    ScrollList::addTo(this, {40, 30, 600, 190}, fill, CCScrollView::Horizontal)->follow(placesNow);
}
CCSize WarFightCityArmyInfoView::addSlots(ScrollList& list, CCNode* top) {
    // The ticks have to be read before the map is cleared, because chosenArmies asks the old
    // nodes. So the old nodes must still exist at this point.
    const std::vector<uint32_t> chosen = chosenArmies();
    m_nodes.clear();
    CCNode* strip = add(top, make<CCNode>(), {0, -190});
    auto* menu = add(strip, make<MyMenu>());
    const auto& armies = G::s_worldCityArmyInfo.armies;
    // Runs to the larger of the two counts. With 3 armies and 5 bases, slots 0 to 2 show armies
    // and slots 3 and 4 offer to create one. If there are more armies than bases, each army still
    // gets a slot.
    for (size_t i = 0; i < std::max(armies.size(), G::s_worldCityBaseInfo.bases.size()); ++i) {
        const float x = 55 + 100 * float(i);
        if (i < armies.size()) {
            CCSprite* frame = addSpriteFrame(strip, "d856_1.png", {x, 115});
            auto* node = add(frame, make<WarFightCityArmyNode>(armies[i], middle(frame).x, *this));
            m_nodes[armies[i].armyId] = node;
            node->choose(std::ranges::count(chosen, armies[i].armyId) > 0);
        } else {
            CCMenuItem* button =
                addTextBtn(menu, {0, "c53", "worldfight.label.text89", {x, 22}, Green},
                           list.inView([this] { WarFightCreateArmy::open(m_cityId, false, nullptr); }));
            addSpriteFrame(button, "d856_1.png", {middle(button).x, 35}, BottomMiddle);
        }
    }
    // Setting ticks with `choose` doesn't touch the box for choosing all, so it is worked out
    // once, after the slots are complete.
    choiceChanged();
    return {600, 190};
}
void WarFightCityArmyInfoView::chooseAll(bool chosen) {
    tick(m_chooseAllBox, chosen);
    // Passing true leaves armies that aren't idle unticked. Passing false clears the tick of each
    // slot.
    for (const auto& [id, node] : m_nodes) node->choose(chosen && node->isIdle());
}
void WarFightCityArmyInfoView::choiceChanged() {
    const bool isOneLeft =
        std::ranges::any_of(m_nodes, [](const auto& one) { return one.second->isIdle() && !one.second->isChosen(); });
    // Ticked when no idle army is left out and at least one army is chosen. The second condition
    // keeps the box empty when there is no army, or when all of them are away.
    tick(m_chooseAllBox, !isOneLeft && !chosenArmies().empty());
}

// The functions that hurry an army refer to it by its id, not by its node. The list may rebuild the nodes before the
// player or the server answers.
static int64_t getCostCoin(uint32_t armyId) {
    const WorldCityArmyInfo* one = army(armyId);
    const int64_t left = one ? one->march.left() : 0;
    // The division rounds down before 1 is added: 599 left costs 1, 600 costs 2 and 1500 costs 3.
    // A result of 0 means that there is no march to hurry, and `hurry` relies on that.
    return left > 0 ? left / 600 + 1 : 0;
}
void WarFightCityArmyInfoView::askToHurry(uint32_t armyId) {
    askOnce(CostNotice::MarchHurrying, [this, armyId] { hurry(armyId); }, {.checkBox = ""})
        ->setStr1(game_str("worldfight.label.text140", "", getCostCoin(armyId)));
}
void WarFightCityArmyInfoView::hurry(uint32_t armyId) {
    if (getCostCoin(armyId) == 0) return;  // the march ended while the question was open
    if (gold() < getCostCoin(armyId)) return toast(game_str("worldfight.label.error2"), Yellow);
    order(*this, Packet_C2S_WorldCityDispatchKillCD{armyId}, {S_2_C_WORLD_CITY_DISPATCH_KILL_CD},
          {this, &WarFightCityArmyInfoView::arrived});
}
void WarFightCityArmyInfoView::arrived() {
    if (!takeMark(S_2_C_WORLD_CITY_DISPATCH_KILL_CD)) return;  // the server refused
    // The id comes from the reply, because the callback carries none.
    const uint32_t armyId = G::s_worldCityDispatchKillCD.armyId;
    if (const WorldCityArmyInfo* come = army(armyId))
        toast(game_str("worldfight.label.text179", come->armyName.str(), cityName(come->cityId)));
    if (WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer()) map->updateArmyInfo();
    // The strip may have been rebuilt since the order was sent, so the node is looked up again. It
    // is refreshed right away instead of at its next tick.
    if (const auto place = m_nodes.find(armyId); place != m_nodes.end()) {
        place->second->choose(false);
        place->second->infoUpdate();
    }
}

// Leaves out ids without a record, so a caller may use army(id) for the results directly, as long
// as it does so at once.
std::vector<uint32_t> WarFightCityArmyInfoView::chosenArmies() const {
    std::vector<uint32_t> chosen;
    for (const auto& [id, node] : m_nodes)
        if (node->isChosen() && army(id)) chosen.push_back(id);
    return chosen;
}
