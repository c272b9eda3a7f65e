// The part of CCArmyDialog that handles the server's replies.
#include "config/CCGameEntityManager.h"
#include "engine/CCDirector.h"
#include "features/area/CCBattleFailedGuide.h"
#include "features/campaign_battles/BattleGains.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "features/city/BeforeBattle.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/elite_campaign.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/disableUntilAnswered.h"
#include "web/CCMyCurlTools.h"

using namespace Protocol;

static constexpr int Won = 3;

void CCArmyDialog::onEnter() {
    CCDialogBase2::onEnter();
    showStage();
}

// Updates the buttons. If the attacks on this army are counted, also requests how many are left.
void CCArmyDialog::showStage() {
    // An army counts as limited if it is open or already passed and its type is at least 2, or if
    // the campaign is hard. The numbers in `G::npcInfo` may belong to another army, so they are
    // requested anew.
    const int status = G::army.number("passStatus"), type = G::army.number("type");
    const bool isCounted = (status == Open || status == Passed) && (type >= 2 || m_mode == Hard);
    const bool canSkipBattle =
        m_mode != Hard &&
        (status == Passed ? type >= 1 : status == Open && type < 2 && G::s_eliteInstanceInfo.unlocked != 0);
    show(m_seeReportToggle, canSkipBattle);
    m_seeReportLabel->setVisible(canSkipBattle);
    // For a counted army, the button stays disabled until `loadStep` knows whether an attack is
    // allowed. An army with the status Next can't be attacked yet.
    m_attackButton->setEnabled(status != Next && !isCounted);
    if (m_strategyButton && status == Next) m_strategyButton->setEnabled(false);
    if (!isCounted) return;
    askForNumbers();
    for (CCMenuItem* button : {m_attackButton, m_paidButton}) disableUntilAnswered(button, S_2_C_INSTANCE_NPCINFO);
}
void CCArmyDialog::askForNumbers() {
    const uint32_t campaign = m_campaignId ? uint32_t(m_campaignId) : G::charInfo.campaignId;
    request(Packet_C2S_LookUpInstanceNpcInfo{campaign, uint32_t(G::army.number("ident"))}, {S_2_C_INSTANCE_NPCINFO},
            &CCArmyDialog::loadStep, Quietly);
}

void CCArmyDialog::loadStep() {
    const int left = G::npcInfo.attacksLeft;
    const bool isLimited = G::npcInfo.limitFlag != 0;
    m_attacksLabel->setString(to_str(left) + "/" + to_str(G::army.number("qtyLimit")));
    // A gate can be attacked with the ordinary button even if the limit flag is set. For other
    // armies, the flag disables it, and outside hard campaigns the paid button appears instead.
    const bool isFree = !isLimited || G::army.number("type") == GameCampaginMapInfo::Gate;
    m_attackButton->setEnabled(isFree);
    if (m_mode != Hard) return show(m_paidButton, !isFree);

    // This must be read before `stopAutoBattle`, which clears `m_isSweeping`.
    const bool goesOn = m_isSweeping && left > 0;
    if (!goesOn) stopAutoBattle();
    show(m_sweepButton, !isLimited);
    show(m_attackButton, left > 0);
    show(m_resetButton, left == 0);
    // `startSweep` does nothing while the attack button is disabled, so the button must have its
    // new state by now.
    if (goesOn) startSweep();
}

void CCArmyDialog::refused() {
    BeforeBattle::tellRefusal(this);
    // This enables the buttons again only if automatic attacks were running. The button of a
    // single attack is therefore enabled separately.
    stopAutoBattle();
    (m_attack == Paid ? m_paidButton : m_attackButton)->setEnabled(true);
}

void CCArmyDialog::fought() {
    // Without the report option, the record is still fetched, but only to tell the outcome. The
    // player sees the replay after a defeat, if he agrees to it.
    if (!G::isSeeReport) {
        CCProgress::openProgress();
        return CCMyCurlTools::getPersonalBattleData({this, &CCArmyDialog::reported});
    }
    // The player can skip the replay only if he has beaten this army before.
    G::s_isHasResItem = !m_isFirstBattle;
    CCBattleFailedGuide::prepare();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
}
void CCArmyDialog::replay() {
    CCBattleFailedGuide::prepare();
    removeFromParent();
    CCDirector::shared().pushScene(make<CCPersonerBattleScene>(G::data, true));
}

void CCArmyDialog::reported(std::shared_ptr<PersonalBattleData> record) {
    CCProgress::closeProgress();
    if (!record) {
        toast(game_str("notice.fighting.text4"), Red, {400, 320});
        return showStage();
    }
    if (record->result != Won) {
        ask({this, &CCArmyDialog::replay}, 60)
            ->setOnCancel({this, &CCArmyDialog::showStage})
            ->setStr(game_str("notice.fighting.text3") + "[" + record->defender.name + "]" +
                     game_str("notice.fighting.text6"));
        return;
    }
    // The gains stay readable after the dialog is removed, because `record` is a shared pointer
    // held by this call.
    removeFromParent();
    const auto& gains = record->materials;
    BattleGains::show(int(record->rewardValue), gains.empty() ? 0 : gains.front().materialKind,
                      gains.empty() ? 0 : int(gains.front().materialId));
}

// Shows the results in `G::battleDropedInfo`, the oldest first.
void CCArmyDialog::dropped() {
    // The exchange empties the global list first, so whatever `autoBattle` finds there later is a
    // new result.
    for (const Packet_S2C_BattleDropedInfo& drop : std::exchange(G::battleDropedInfo, {})) {
        const bool isWon = drop.outcome == drop.Won;
        if (isWon)
            BattleGains::show(drop, m_mode == Hard);
        else
            toast(game_str("notice.fighting.text10", G::army.text("name")), Yellow);
        // A defeat ends the automatic attacks, and so the next line closes the dialog, as it does
        // after a single attack. After a victory in a sweep, the dialog stays open.
        if (!isWon) stopAutoBattle();
        if (!m_isSweeping) removeFromParent();
    }
    if (!m_isSweeping) return;
    // The buttons rest during the pause of 1.5 seconds, so that the player can't start another
    // attack between two automatic ones.
    enableAll(false);
    scheduleOnce(&CCArmyDialog::autoBattle, 1.5f);
}
