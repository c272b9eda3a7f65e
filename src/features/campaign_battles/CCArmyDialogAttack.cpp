// The part of CCArmyDialog that prepares and requests battles.
#include <algorithm>

#include "app/DebugLog.h"
#include "config/CCGameEntityManager.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "features/campaign_battles/npc_team/CCArmyGroupFightDialog.h"
#include "features/city/BeforeBattle.h"
#include "features/walkthroughs/CCStrategyDialog.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/disableUntilAnswered.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr CCPoint CostToldAt{400, 200};

void CCArmyDialog::startAttack(Attack attack) {
    if (!CCReourceManager::getIsCanBattle()) return;
    m_attack = attack;
    if (attack == Ordinary && G::army.number("type") == GameCampaginMapInfo::Gate) {
        addToScene(make<CCArmyGroupFightDialog>(m_campaignId));
        return removeFromParent();
    }
    BeforeBattle::endCoolDown(this, {this, &CCArmyDialog::checkOrders}, {.toldAt = CostToldAt});
}

void CCArmyDialog::checkOrders() {
    const bool isHard = m_mode == Hard;
    const int orders = int32_t(G::charInfo.orders), needed = isHard && m_attack != Paid ? 3 : 1;
    if (orders >= needed) return checkSoldiers();
    const bool isEnough = orders + 1 >= needed;
    // If more than one military order is missing, running automatic attacks ask the player before they buy one, even if
    // he has switched the question off.
    const bool alwaysAsks = m_isSweeping && !isEnough,
               isAsked = alwaysAsks || !G::isHasCostNotice[CostNotice::MilitaryOrder];
    stopAutoBattle();
    // `buyOrder` buys one military order. In a hard campaign, the player must then start the attack again if the game
    // has asked him before the purchase, or if one order isn't enough.
    const auto goOn = [this, decidesAnew = isHard && (isAsked || !isEnough)] {
        if (!decidesAnew) checkSoldiers();
    };
    BeforeBattle::buyOrder(
        this, alwaysAsks, goOn,
        {.toldAt = CostToldAt, .hurriesUnasked = isEnough, .boughtKey = isHard ? "playerinfo.order.text5" : nullptr});
}

void CCArmyDialog::checkSoldiers() {
    if (BeforeBattle::lacksSoldiers() && m_attack == Sweep) {
        stopAutoBattle();
        m_attack = Ordinary;  // if the player ignores the warning, he fights only once
    }
    BeforeBattle::checkSoldiers(this, true, {this, &CCArmyDialog::checkEquipment}, {.draftZ = 50});
}

void CCArmyDialog::checkEquipment() {
    if (m_attack == Sweep || !BeforeBattle::lacksEquipment()) return checkPrice();
    askOnce(CostNotice::BareGenerals, {this, &CCArmyDialog::openEquipment}, {.z = 150})
        ->setOnCancel({this, &CCArmyDialog::checkPrice})
        ->setStr(game_str("dialog.af.error8"));
}
void CCArmyDialog::openEquipment() {
    CCDialogBase1::openTab(Tab::Equipment);
    removeFromParent();
}

int CCArmyDialog::priceOfAttack() const { return (G::npcInfo.resetCount + 3) * 2; }
void CCArmyDialog::checkPrice() {
    if (m_attack != Paid) return fight();
    const auto price = [this] { return priceOfAttack(); };
    BeforeBattle::pay(this, CostNotice::ExtraAttack, price, "lk.attack.error3", "sysset.notice.text21",
                      {this, &CCArmyDialog::fight}, {150, 60}, CostToldAt)
        ->buyNotice("lk.armydialog.text2", price())
        ->whilePriced(price, {this, &CCArmyDialog::checkPrice});
}

void CCArmyDialog::fight() {
    const auto army = uint32_t(G::army.number("ident")), campaign = uint32_t(m_campaignId);
    m_isFirstBattle = G::army.number("passStatus") == Open;
    const bool showsBattle = m_isFirstBattle || G::isSeeReport;
    CCReourceManager::s_waitBattleTime = m_attack == Sweep ? 1 : 0;
    m_isSweeping = m_attack == Sweep;

    G::battleDropedInfo.clear();  // otherwise old results could appear as those of this battle
    const auto attack = [&](const auto& message) {
        const bool bringsReport = !m_isSweeping && (showsBattle || m_mode == Hard);
        const uint32_t outcome = bringsReport ? S_2_C_BATTLE_RES : S_2_C_BATTLE_DROPED_INFO;
        const auto answered = [this, outcome] {
            if (takeMark(S_2_C_BATTLE_FAILED))
                refused();
            else if (takeMark(outcome))
                outcome == S_2_C_BATTLE_RES ? fought() : dropped();
        };
        request(message, oneOf({outcome, S_2_C_BATTLE_FAILED}), answered, Quietly);
        if (m_isSweeping) return restAll(outcome);
        disableUntilAnswered(m_attack == Paid ? m_paidButton : m_attackButton, outcome);
    };

    if (m_mode == Elite) {
        debugLog("eliteAttak.ident=%d, eliteAttak.bShow=%d", m_campaignId, showsBattle);
        return attack(Packet_C2S_EliteInstanceAttack{campaign, showsBattle});
    }
    if (m_mode == Hard) return attack(Packet_C2S_RequestBattleHard_PVE{campaign, army, m_isSweeping});
    const uint32_t here = campaign ? campaign : G::charInfo.campaignId;
    debugLog("BatlleInstanceId=%d,NpcId=%d", int(here), int(army));
    attack(Packet_C2S_RequestBattle_PVE{uint8_t(m_mode), here, army, m_attack != Paid, showsBattle});
}

// Sells more attacks on this army. The VIP level limits how often the player can buy them.
void CCArmyDialog::resetAttacks() {
    if (!m_resetButton->isEnabled()) return;  // the player has already requested more attacks
    constexpr int price = 20;
    const auto agreed = [this, wasUnasked = bool(G::isHasCostNotice[CostNotice::AttackReset])] {
        const int vipLevel = G::charInfo.vipLevel;
        if (G::npcInfo.resetCount > vipLevel) {
            G::isHasCostNotice[CostNotice::AttackReset] = wasUnasked;
            return refuse("lk.attack.error7", vipLevel + 1);
        }
        if (G::charInfo.gold < price) return tell(game_str("lk.attack.error6"), OneLine, 60);
        sendReset();
    };
    askOnce(CostNotice::AttackReset, agreed, {.z = 150})->buyNotice("lk.armydialog.text3", price);
}
void CCArmyDialog::sendReset() {
    const auto resets = [] { return G::npcInfo.resetCount; };
    const auto answered = [=, this, before = resets()] {
        // The reply may still contain the old numbers. So keep the button disabled until they change, but for at most a
        // second.
        m_resetButton->setEnabled(false);
        whenChanged(resets, before, {this, &CCArmyDialog::loadStep});
    };
    request(Packet_C2S_LookUpInstanceNpcReset{uint32_t(m_campaignId), uint32_t(G::army.number("ident"))},
            {S_2_C_INSTANCE_NPCINFO}, answered, Quietly);
    disableUntilAnswered(m_resetButton, S_2_C_INSTANCE_NPCINFO);
}

void CCArmyDialog::openStrategy() {
    addToScene(
        make<CCStrategyDialog>(m_campaignId, 1, m_mode == Elite ? CCStrategyDialog::Elite : CCStrategyDialog::Army));
    removeFromParent();
}

void CCArmyDialog::startSweep() {
    if (G::npcInfo.attacksLeft == 0) return m_isSweeping ? stopAutoBattle() : resetAttacks();
    const bool isFighting = !m_attackButton->isEnabled();
    if (isFighting || G::army.number("type") == GameCampaginMapInfo::Gate) return;
    m_attack = Sweep;
    checkOrders();
}
// Requests the number of remaining attacks. Then `loadStep` continues or stops the automatic attacks.
void CCArmyDialog::autoBattle(float) {
    if (!G::battleDropedInfo.empty()) return dropped();  // further results have arrived
    askForNumbers();
    restAll(S_2_C_INSTANCE_NPCINFO);
}
void CCArmyDialog::stopAutoBattle() {
    if (std::exchange(m_isSweeping, false)) enableAll(true);
}
void CCArmyDialog::enableAll(bool on) {
    for (CCMenuItem* button : {m_attackButton, m_resetButton, m_sweepButton, m_strategyButton})
        if (button) button->setEnabled(on);
}
void CCArmyDialog::restAll(uint32_t reply) {
    for (CCMenuItem* button : {m_attackButton, m_resetButton, m_sweepButton, m_strategyButton})
        if (button) disableUntilAnswered(button, reply);
}
