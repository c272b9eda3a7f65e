#include "features/city_battle/CityBattleMenuLayer.h"

#include <algorithm>

#include "features/chat/CCChatDialog.h"
#include "features/city_battle/CityBattleEqShopDialog.h"
#include "features/city_battle/CityBattleFightLayer.h"
#include "features/city_battle/CityBattleReportDialog.h"
#include "features/city_battle/CitybattleSoldierLvlUpDialog.h"
#include "features/tile_war/CCBattleHangUpLayer.h"
#include "features/tile_war/WarWidgets.h"
#include "net/messages/character.h"
#include "state/city_battle.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/flashRed.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;
using CityBattle::Cyan;

CityBattleMenuLayer::CityBattleMenuLayer(CityBattleFightLayer* fightLayer)
    : m_fightLayer(fightLayer), m_shownSoldiers(G::charInfo.soldiers) {
    scaleToScreen(this);
    addSprite(this, "UI/a/a497.png", {400, 30});
    addButtons();
    addValues();
    m_itemMenu = add(this, make<MyMenuNotPass>());
    CityBattle::addQuitKey(this);

    reloadItemMenu();
    showDraftButton();
    showInspireLevels();
    updateTimer();
    schedule(&CityBattleMenuLayer::updateTimer, 0.1f);
    await({S_2_C_CITY_DEFENSE_BATTLE_WINNING_STREAK}, &CityBattleMenuLayer::tellStreak, EachTime);
    await({S_2_C_CITY_DEFENSE_BATTLE_END_WINNING_STREAK}, &CityBattleMenuLayer::tellEndOfStreak, EachTime);
}

void CityBattleMenuLayer::addButtons() {
    auto* menu = add(this, make<MyMenuNotPass>());
    static constexpr Button buttons[] = {{Exit, "c47", "cities.battle.text7", {740, 27}},
                                         {Chat, "c47", "cities.battle.text16", {60, 27}},
                                         {Market, "c47", "cities.battle.text17", {170, 27}},
                                         {Situation, "c47", "cities.battle.text18", {280, 27}},
                                         {Generals, "c47", "cities.battle.text26", {390, 27}},
                                         {Automatic, "c47", "citybattle.hangup.text19", {390, 105}},
                                         {Soldiers, "c48", "cities.battle.text27", {500, 27}},
                                         {Reports, "c48", "cities.battle.text124", {610, 27}}};
    addTextBtns(menu, buttons);
    addInspireButtons(*this, menu, CoinInspire, GoldInspire);
    m_draftButton = addTextBtn(menu, {Draft, {"c65", 3}, "dialog.pvp.text10", {45, 395}});
}

void CityBattleMenuLayer::addValues() {
    const auto behind = [](const CCNode* node) {
        return node->getPosition() + CCPoint{node->getContentSize().width, 0};
    };
    const auto addCounter = [&](const char* key, CCPoint at, ccColor3B color, float gap = 0) {
        return addNumber(this, behind(addLabel(this, game_str(key), at, Straw, AlignLeft, 18)) + CCPoint{gap, 0},
                         LeftMiddle, color);
    };
    m_coinLabel = addCounter("cities.battle.text63", {10, 270}, Yellow);
    m_moveCooldownLabel = addCounter("cities.battle.text65", {10, 290}, Cyan);
    m_moveReadyLabel =
        addLabel(this, game_str("cities.battle.text66"), m_moveCooldownLabel->getPosition(), Straw, AlignLeft, 18);
    m_battleTimeLabel = addCounter("cities.battle.text67", {200, 70}, Cyan);
    m_soldierLabel = addCounter("cities.battle.text68", {90, 395}, Cyan, 10);

    const auto addBonus = [&](const char* icon, float x) {
        return addLabel(this, "", behind(addSpriteFrame(this, icon, {x, 435}, LeftMiddle)), Straw, AlignLeft);
    };
    m_coinInspireLabel = addBonus("d391.png", 10);
    m_goldInspireLabel = addBonus("d392.png", 90);
    m_gateBonusLabel = addBonus("d877.png", 170);
    addSpriteFrame(this, "d868.png", {100, 462});
    addLabel(this, game_str("cities.battle.text72"), {60, 462}, Straw, 18);
    m_sideCreditLabel = addLabel(this, "", {145, 462}, White, 18);
}

void CityBattleMenuLayer::updateTimer(float) {
    const auto& field = G::s_cityBattleField;
    m_coinLabel->setString(to_str(CityBattle::currentBattleCoins()));
    const int rest = CityBattle::moveCoolDownLeft();
    m_moveReadyLabel->setVisible(rest == 0);
    m_moveCooldownLabel->setVisible(rest > 0);
    m_moveCooldownLabel->setString("00:0" + to_str(rest));
    m_battleTimeLabel->setString(CCDataUitls::getTimeHourStr(int32_t(field.end.left())));

    m_soldierLabel->setString(outOf(G::charInfo.soldiers, soldierLimit()));
    if (std::exchange(m_shownSoldiers, G::charInfo.soldiers) != G::charInfo.soldiers) flashRed(m_soldierLabel, Cyan);

    const Player* own = CityBattle::own();
    if (!own) return;
    const bool isFirst = own->side == 1;
    const auto isTaken = [&](const auto& gate) { return gate.health == 0 && (gate.id > 6) == isFirst; };
    m_sideCreditLabel->setString(to_str(field.allianceCredit[isFirst ? 0 : 1]));
    m_gateBonusLabel->setString(game_str("cities.battle.text71", 2 * std::ranges::count_if(field.gates, isTaken)));
}
void CityBattleMenuLayer::showInspireLevels() {
    m_coinInspireLabel->setString(game_str("cities.battle.text69", G::s_cityBattleField.coinInspireLevel));
    m_goldInspireLabel->setString(game_str("cities.battle.text70", G::s_cityBattleField.goldInspireLevel));
}

void CityBattleMenuLayer::OnClick(int tag) {
    switch (tag) {
        case Exit: return leave();
        case Chat: addToScene(make<CCChatDialog>(true)); return;
        case Market: return CCDialogBase1::openTab(Tab::Market, CCDialogBase1::rowWithout(Tab::Smelting));
        case Situation:
            return request(Packet_C2S_CityDefenseBattleLoadSituation(), {S_2_C_CITY_DEFENSE_BATTLE_SITUATION},
                           [] { CCDialogBase1::openTab(Tab::CityBattleLeft); });
        case Generals: return CCDialogBase1::openTab(Tab::Generals, CCDialogBase1::rowWithout(Tab::GeneralRewards));
        case Soldiers: return openSoldiers();
        case CoinInspire:
        case GoldInspire: return inspire(tag == GoldInspire);
        case Draft: return CCDialogBase1::openTab(Tab::Draft);
        case Reports: addToScene(make<CityBattleReportDialog>()); return;
        case Automatic:
            addToScene(
                make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CityBattle, [map = Weak(m_fightLayer)](bool isOn) {
                    if (map && !isOn) map->allowRequests();
                }));
    }
}

static bool refusesAwayFromBase(const char* key) {
    if (CityBattle::isOnOwnHomeTile() || CityBattle::isOnOwnRebornTile()) return false;
    toast(game_str(key), Yellow);
    return true;
}
void CityBattleMenuLayer::openSoldiers() {
    const Player* own = CityBattle::own();
    if (own && own->soldierLevel >= CityBattle::TopSoldierLevel) return refuse("cities.battle.text82");
    if (!refusesAwayFromBase("cities.battle.text51"))
        addToScene(make<CitybattleSoldierLvlUpDialog>(Callback<>(m_fightLayer, &CityBattleFightLayer::upLvlSoilder)));
}

void CityBattleMenuLayer::inspire(bool isByGold) {
    const auto& field = G::s_cityBattleField;
    if (field.coinInspireLevel >= 5 && field.goldInspireLevel >= 5) return refuse("cities.battle.text73");
    if (!isByGold && CityBattle::currentBattleCoins() < 70) return refuse("cities.battle.text74");
    if (isByGold && G::charInfo.gold < 2) return refuse("cities.battle.text75");
    request(Packet_C2S_CityDefenseBattleInspire{isByGold}, {S_2_C_CITY_DEFENSE_BATTLE_INSPIRE_RESPONSE},
            [this, isByGold] {
                showInspireLevels();
                if (cityBattleInspired.result == 0)
                    toast(game_str(isByGold ? "cities.battle.text77" : "cities.battle.text76"), Yellow);
            });
}

// Shows the slots of the player's items. The last slot is a button that returns the army to its camp.
void CityBattleMenuLayer::reloadItemMenu() {
    m_itemMenu->removeAllChildren();
    const auto& held = G::s_cityBattleField.items;
    for (size_t slot = 0; slot <= CityBattle::ItemSlots; ++slot) {
        const bool isForItem = slot < CityBattle::ItemSlots;
        const int itemId = isForItem && slot < held.size() ? held[slot] : 0;
        CCNode* button = withIcon(addTextBtn(m_itemMenu, {0, "c265", "", {float(480 + 70 * slot), 95}},
                                             [this, slot, itemId] { slotPressed(slot, itemId); }),
                                  isForItem ? "d869.png" : "d877_1.png");
        if (itemId) CityBattle::addItemIcon(button, itemId, {.scale = 0.6f});
    }
}
void CityBattleMenuLayer::slotPressed(size_t slot, int itemId) {
    if (slot == CityBattle::ItemSlots) {
        if (!G::s_isStartCityBattleHangUp) m_fightLayer->moveBackHome();
    } else if (!refusesAwayFromBase("cities.battle.text46")) {
        addToScene(make<CityBattleEqShopDialog>(itemId, this));
    }
}
void CityBattleMenuLayer::toldAnew() {
    reloadItemMenu();
    showDraftButton();
    showInspireLevels();
}
void CityBattleMenuLayer::tradeItems(int soldId, int boughtId) {
    if (soldId)
        request(Packet_C2S_CityDefenseBattleSellEquip{uint8_t(soldId)}, {S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES},
                &CityBattleMenuLayer::reloadItemMenu);
    if (boughtId)
        request(Packet_C2S_CityDefenseBattleBuyEquip{uint8_t(boughtId)}, {S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES},
                &CityBattleMenuLayer::reloadItemMenu);
}
void CityBattleMenuLayer::upgradeItem(int heldId) {
    request(Packet_C2S_CityDefenseBattleUpgradeEquip{uint8_t(heldId)}, {S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES},
            &CityBattleMenuLayer::reloadItemMenu);
}

// Returns to the city without a message to the server, so the army stays on the field.
void CityBattleMenuLayer::leave() {
    const auto goHome = [] {
        G::s_isStartCityBattleHangUp = false;
        CityBattle::returnToCity();
    };
    if (!G::s_isStartCityBattleHangUp) return goHome();
    ask(goHome, 50)->setStr1(game_str("cities.battle.text144"));
}

static std::string gradeOfStreak(int wins) {
    const bool isRound = wins % 5 == 0 && wins >= 5 && wins <= 20;
    return game_str(CityBattle::numberedKey(isRound ? 110 + wins / 5 : 115));
}
void CityBattleMenuLayer::tellStreak() {
    const auto& streak = G::s_winningStreak;
    toast(game_str("cities.battle.text110", G::s_cityBattleFormation.nameOf(streak.playerId, streak.serverId.str()),
                   gradeOfStreak(streak.wins), streak.wins),
          Yellow);
}
void CityBattleMenuLayer::tellEndOfStreak() {
    const auto& streak = G::s_endWinningStreak;
    toast(game_str("cities.battle.text116", G::s_cityBattleFormation.nameOf(streak.enderId, streak.enderServerId.str()),
                   G::s_cityBattleFormation.nameOf(streak.playerId, streak.serverId.str()), gradeOfStreak(streak.wins)),
          Yellow);
}
