/*
 * Builds the page of the player's armies: a scrolling list with a march countdown in each row, and
 * a line of buttons below it. The rows are made from G::s_worldCityArmyInfo. Later callbacks hold
 * only an army id and look the army up again, because the shared state can change between a click
 * and its answer. Sending an army passes through march, onChooseToMove and dispatch, with a choice
 * of city and a question in between. Row buttons carry their own callbacks, while the bottom
 * buttons reach OnClick by tag.
 */
#include "features/war_fight/WarFightArmyInfo.h"

#include "engine/Clock.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "features/war_fight/WarFightCreateArmy.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightMaxComfirm.h"
#include "features/war_fight/WarFightOperationDialog.h"
#include "features/war_fight/WarFightReportInfoPanel.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "ui/Countdown.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

using namespace Protocol;
using namespace WarFight;

static const DialogTab<WarFightArmyInfo> NAMELESS{Tab::WarArmies};

namespace {
// These values are the tags of the bottom buttons. OnClick switches on them and switchReports
// finds the buttons by them, so they must stay distinct.
enum ArmiesButton { RaiseArmy = 1, DismissArmy, ArmyReports, WinsForArmies, BoostsForArmies };
// The list and the button menus inside its rows both take this rectangle, so a change here reaches
// both.
constexpr CCRect ArmiesView{0, 84, 800, 300};

// Gives one row per army in the order of the shared vector, which lets addArmies pair row i with
// army i. The last cell is the text numbered 194 plus the state, so state 2 shows text 196.
std::vector<std::vector<std::string>> rowsOfArmies() {
    std::vector<std::vector<std::string>> rows;
    for (const WorldCityArmyInfo& one : G::s_worldCityArmyInfo.armies)
        rows.push_back({one.armyName.str(), cityName(one.cityId), to_str(one.attributes[0]), to_str(one.attributes[1]),
                        to_str(one.attributes[2]), cityName(one.targetCityId), numberedText(194 + int64_t(one.state))});
    return rows;
}
}  // namespace

WarFightArmyInfo::WarFightArmyInfo() {
    CCSprite* bar = addSized(this, "UI/a/a547.png", {640, 53}, {470, 406});
    addLabel(bar, game_str("worldfight.label.text68"), {320, 43}, White, 15);
    // Nine titles for seven text cells, the countdown at 451 and the buttons from 524 on. The
    // first seven positions step by 58, like the cells in addArmy: 40 + 6 * 58 = 388.
    addTitles(bar, 69, {40, 98, 156, 214, 272, 330, 388, 451, 524}, 13, 15);
    addSized(this, "UI/a/a547_4.png", {148, 315}, {72, 240});
    m_list = ScrollList::addTo(this, ArmiesView, [this](ScrollList& list, CCNode* top) {
                 return addArmies(list, top);
             })->follow(rowsOfArmies);
    m_menu = add(this, make<MyMenuNotPass>());
    addTextBtn(m_menu, {RaiseArmy, "c48", "worldfight.label.text89", {200, 40}});
    addTextBtn(m_menu, {DismissArmy, "c47", "worldfight.label.text99", {310, 40}});
    addTextBtn(m_menu, {ArmyReports, "c47", "worldfight.label.text100", {420, 40}});
    addTextBtn(m_menu, {WinsForArmies, "c47", "worldfight.label.text101", {630, 40}});
    addTextBtn(m_menu, {BoostsForArmies, "c47", "worldfight.label.text102", {740, 40}});
    m_hint = addLabel(this, game_str("worldfight.label.text107"), {525, 40}, Straw, 18);
    schedule(&WarFightArmyInfo::timerSchedule, 1);
    s_open = this;
    // Cleared before the request goes out, so that reports from an earlier visit don't mix with
    // the new answer.
    G::s_worldCityBattleReports.clear();
    send(Packet_C2S_WorldCityBattleReportList{});

    // A player who already has armies goes straight to the later part of the guide. Otherwise the
    // first part points at the RaiseArmy button, so its coordinates must move together with that
    // button.
    if (!G::s_worldCityArmyInfo.armies.empty()) {
        createArmyCallback();
    } else if (CCNewBieGuide::takeFirstVisit("77", 7)) {
        auto* guide = make<CCNewBieGuide>(false);
        guide->loadStep("77", 0, 7);
        guide->showRect({200, 40}, 1.2f, 0.6f, true);
        guide->showJT({200, 60}, 0);
        add(this, guide, {}, 10001)->beginShow();
    }
}
void WarFightArmyInfo::updateArmyStatus() {
    if (s_open) s_open->m_list->refill();
}

CCSize WarFightArmyInfo::addArmies(ScrollList& list, CCNode* top) {
    if (WarFightMapLayer* map = WarFightMapLayer::sharedFightMapLayer()) map->updateArmyInfo();
    // The labels in this map belong to the previous rows. They have to be forgotten before the new
    // rows add theirs, or the timer would write to old labels.
    m_countdowns.clear();
    auto* menu = add(top, make<MyMenu>());
    const auto choose = list.inView([this](CCObject* row) { m_choice.choose(static_cast<CCMenuItem*>(row)); });
    const auto texts = rowsOfArmies();
    std::vector<CCMenuItem*> rows;
    for (size_t i = 0; i < texts.size(); ++i) {
        rows.push_back(make<CCMenuItemSprite>(makeStripe(i, false), makeStripe(i, true), makeStripe(i, true), choose));
        // Rows are 59 apart, with the first centred at -32 and the third at -32 - 118 = -150.
        // Three rows make the content 177 high.
        addArmy(G::s_worldCityArmyInfo.armies[i], texts[i], add(menu, rows[i], {470, -32 - 59 * float(i)}));
    }
    m_choice.chooseAgain(rows);
    // Fills in the new countdowns at once. Without this call they would wait for the next tick, up
    // to a second later.
    timerSchedule();
    return {800, 59 * float(rows.size())};
}
void WarFightArmyInfo::addArmy(const WorldCityArmyInfo& one, const std::vector<std::string>& cells, CCMenuItem* row) {
    const uint32_t id = one.armyId;
    // The tag ties the row to its army: after a row is chosen, dismiss gets the army id back from
    // m_choice.
    row->setTag(int(id));
    addCells(row, cells, 40, 58);
    m_countdowns[id] = addNumber(row, {451, 29.5f}, Middle, {0, 153, 255});

    auto* menu = add(row, make<ListMenu>(ArmiesView));
    const auto addButton = [&](const char* key, float x, Callback<> pressed) {
        CCMenuItemSprite* button = addTextBtn(
            menu, {int(id), {"c65_1.png", "c65_2.png", "c65_1.png"}, key, {x, 29.5f}, Cream, 16}, [this, row, pressed] {
                // A button in a row also chooses that row, so the highlighted army is the one the
                // button acts on.
                m_choice.choose(row);
                pressed();
            });
        static_cast<CCSprite*>(button->getLook(CCMenuItemSprite::Disabled))->setOpacity(100);
        return button;
    };
    // The state decides what the first button does. A marching army can be recalled, a returning
    // or fighting one gets a disabled button that needs no callback, and an army in another state
    // can be sent out.
    switch (one.state) {
        case WorldCityArmyInfo::Marching: addButton("worldfight.label.text79", 524, [this, id] { recall(id); }); break;
        case WorldCityArmyInfo::Returning:
            addButton("worldfight.label.text185", 524, nullptr)->setEnabled(false);
            break;
        case WorldCityArmyInfo::Fighting: addButton("worldfight.label.text186", 524, nullptr)->setEnabled(false); break;
        default: addButton("worldfight.label.text78", 524, [this, id] { march(id); });
    }
    addButton("worldfight.label.text80", 602, [id] { WarFightOperationDialog::open(id, false); });
}
void WarFightArmyInfo::timerSchedule(float) {
    // An army can vanish from the shared state before the list is rebuilt. Its label then shows
    // zero instead of reading through a null pointer.
    for (const auto& [id, label] : m_countdowns) showCountdown(label, army(id) ? army(id)->march.left() : 0);
}

void WarFightArmyInfo::OnClick(int tag) {
    switch (tag) {
        case RaiseArmy: return WarFightCreateArmy::open(0, false, {this, &WarFightArmyInfo::createArmyCallback});
        case DismissArmy: return dismiss();
        case ArmyReports: return switchReports();
        case WinsForArmies: return buyForAll(false);
        case BoostsForArmies: return buyForAll(true);
    }
}
// Runs when the page opens with armies present, and is also handed to WarFightCreateArmy as its
// callback. The first-visit check keeps the guide from being repeated.
void WarFightArmyInfo::createArmyCallback() {
    if (!CCNewBieGuide::takeFirstVisit("77", 11)) return;
    auto* guide = make<CCNewBieGuide>(true);
    for (int step : {11, 12, 14}) guide->loadStep("77", 0, step);
    // The highlighted spots at {630, 40} and {740, 40} are the WinsForArmies and BoostsForArmies
    // buttons, so they have to follow if those buttons are moved.
    guide->showRect({630, 40}, 1.2f, 0.5f, true);
    guide->showJT({630, 65}, 0);
    guide->loadStep("77", 0, 15, {400, 60});
    guide->showRect({300, 175}, 1.3f, 0.6f, true);
    guide->showJT({300, 200}, 0);
    guide->loadStep("77", 0, 16, {350, 240});
    guide->showRect({740, 40}, 1.2f, 0.5f, false);
    guide->showCircle({720, 360}, 2, false);
    for (int step : {17, 18}) guide->loadStep("77", 0, step);
    guide->showRect({375, 455}, 1.2f, 0.5f, true);
    guide->showJT({375, 430}, 180);
    addToScene(guide, 10001)->beginShow();
}

void WarFightArmyInfo::march(uint32_t armyId) {
    const Callback<uint32_t, uint32_t> chosen(this, &WarFightArmyInfo::onChooseToMove);
    if (const WorldCityArmyInfo* one = army(armyId))
        chooseCity(CCDataTools::getCanMovetoCities(int(one->cityId)),
                   [chosen, armyId](int cityId) { chosen(armyId, uint32_t(cityId)); });
}
void WarFightArmyInfo::onChooseToMove(uint32_t armyId, uint32_t cityId) {
    endChoice();
    const std::string name = cityName(cityId);
    // An empty name means that no usable city was chosen. The page was hidden for the choice, so
    // it must be shown again here.
    if (name.empty()) return setVisible(true);
    ask(
        game_str("worldfight.label.text183", name), [this, armyId, cityId] { dispatch(armyId, cityId); }, 50);
}
void WarFightArmyInfo::dispatch(uint32_t id, uint32_t cityId) {
    // The army may have moved or disappeared since the question was asked, so the route is worked
    // out from its present city. No army and no route end in the same refusal.
    const auto route = army(id) ? routeBetween(army(id)->cityId, cityId) : std::nullopt;
    if (!route) {
        setVisible(true);
        return refuse("worldfight.label.text330");
    }
    // The time of the request is stored in the callback, which compares it with SecondsUntilLost
    // when the order ends. The toast appears only if the army is really on its way by then.
    order(*this, Packet_C2S_WorldCityDispatchArmy{0, id, *route}, {S_2_C_WORLD_CITY_ARMY_MOVE},
          [this, id, asked = Clock::steady()] {
              if (army(id) && army(id)->isOnTheWay()) toast(game_str("worldfight.label.text184"));
              // The wait indicator only blocks the map until the request counts as lost. After that the player may be
              // busy there, so close this hidden page instead of showing it again.
              if (!isVisible() && Clock::steady() - asked > SecondsUntilLost) return removeFromParent();
              setVisible(true);
          });
}
void WarFightArmyInfo::recall(uint32_t armyId) {
    const WorldCityArmyInfo* one = army(armyId);
    // An army with no march time left has nothing to recall, so the question isn't even asked.
    if (!one || one->march.left() == 0) return;
    const auto callBack = [this, armyId] {
        if (!army(armyId) || army(armyId)->march.left() == 0) return;  // the march ended while the question was open
        order(*this, Packet_C2S_WorldCityDispatchCancel{0, armyId}, {S_2_C_WORLD_CITY_ARMY_MOVE}, [] {});
    };
    ask(game_str("worldfight.label.text187", one->armyName.str(), one->march.left()), callBack, 50);
}
void WarFightArmyInfo::dismiss() {
    // An id of 0 means that no row is chosen. The id is copied now, so choosing another row while
    // the question is open doesn't change which army is dismissed.
    const uint32_t id = m_choice.id();
    if (!id) return;
    if (army(id) && army(id)->state == WorldCityArmyInfo::Fighting)
        return tell(game_str("worldfight.label.text352"), Wrapped, 50);
    const auto sendAway = [this, id] {
        order(*this, Packet_C2S_WorldCityArmyDismiss{id}, {S_2_C_WORLD_CITY_ARMY_DISMISS}, [] {});
    };
    // The question names half of the army's worth: a worth of 1000 is shown as 500.
    ask(game_str("worldfight.label.text103", generalName(id), worthOf(army(id)) / 2), sendAway, 50);
}
void WarFightArmyInfo::buyForAll(bool boosts) {
    if (G::s_worldCityArmyInfo.armies.empty()) return toast(game_str("worldfight.label.text312"), Yellow);
    WarFightMaxComfirm::offerForArmies(boosts);
}
void WarFightArmyInfo::switchReports() {
    // m_reports is also the flag for which view is open. The lines below read it after the switch,
    // so they rely on discard leaving it null.
    if (m_reports)
        discard(m_reports);
    else
        m_reports = add(this, make<WarFightReportInfoPanel>(CCPoint{150, 83}));
    // The ArmyReports button is missing from this list because it stays visible as the way back.
    // Only its label changes.
    for (int tag : {RaiseArmy, DismissArmy, WinsForArmies, BoostsForArmies})
        show(static_cast<CCMenuItem*>(m_menu->getChildByTag(tag)), !m_reports);
    m_hint->setVisible(!m_reports);
    m_list->setVisible(!m_reports);
    getTextBtnLabel(m_menu->getChildByTag(ArmyReports))
        ->setString(game_str(m_reports ? "worldfight.label.text68" : "worldfight.label.text100"));
}
