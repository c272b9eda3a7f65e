/*
 * Takes a replay from the lords' strategies through the steps to the result, and lets the player
 * look at generals or watch again. The background's callback starts the loading, which ends in
 * startReplay(). playStrategies() either shows the strategies, the last of which calls
 * startPlayAction(), or returns false, and then its caller starts the steps. Timers link these
 * stages, so whoever interrupts the replay must also cancel the pending ones. rePlay() resets the
 * troops and takes the same path without loading again.
 */
#include "scenes/battle/CCPersonerBattleLayer.h"

#include <algorithm>

#include "net/BattleRecords.h"
#include "net/Until.h"
#include "scenes/battle/BattleBackground.h"
#include "scenes/battle/BattleGeneralPanel.h"
#include "scenes/battle/BattleResultDialog.h"
#include "scenes/battle/BattleUILayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/MasterStrategAction.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/web.h"
#include "ui/BackKey.h"
#include "ui/CCOKDialog.h"

static constexpr int StrategyTag = 1;
static const Until NAMELESS(AnotherRole, G::isOpenTX);

static void askToLeave() {
    constexpr int tag = 19891004;
    // The tag marks the open question, so pressing the back key again doesn't stack a second box
    // on it.
    if (CCDirector::shared().getRunningScene()->getChildByTag(tag)) return;
    auto* box = make<CCOKDialog>(&CCPersonerBattleScene::leave, false)->setStr(game_str("notice.fighting.text9"));
    addToScene(box, 160)->setTag(tag);
}

// Copies the player's choices from `G`, where onExit() stores them again. A `timeCoff` of 0 there
// means that no speed is set yet, and Fast is used.
CCPersonerBattleLayer::CCPersonerBattleLayer(std::shared_ptr<PersonalBattleData> record, CCScene* scene)
    : battleData(std::move(record)), isOpenTX(G::isOpenTX), timeCoff(G::timeCoff ? G::timeCoff : Fast) {
    scaleToScreen(this);
    add(this, make<BackKey>(askToLeave));
    initShiQiInfo();
    for (const char* name : {"SkillName", "TX023", "TX024", "TX026"})
        art.loadSheet(std::string("Image/SkillEffect/") + name + ".plist");
    background = add(this, make<BattleBackground>(*battleData, scene,
                                                  [this] { schedule(&CCPersonerBattleLayer::actionPreLoading); }));
}
// Keeps the player's choices for the next replay.
void CCPersonerBattleLayer::onExit() {
    G::isOpenTX = isOpenTX;
    G::timeCoff = timeCoff;
    CCLayer::onExit();
}

// All troops begin with a morale of 75 if each morale entry of the first step is 75, or if that step has none.
// Otherwise they begin with 0.
void CCPersonerBattleLayer::initShiQiInfo() {
    const auto isHigh = [](const BattleSingleRound::MoraleEntry& entry) { return entry.morale == 75; };
    const auto& rounds = battleData->rounds;
    // all_of() is true for an empty list, which gives 75 to a first step without entries. Entries
    // of 75, 75 and 60 give 0. A record without steps also gives 0, and the check for it must come
    // first because rounds[0] wouldn't exist.
    const int morale = !rounds.empty() && std::ranges::all_of(rounds[0].moraleEntries, isHigh) ? 75 : 0;
    for (auto* side : {&attackers, &defenders})
        for (BattleTroop& troop : *side) troop.morale = morale;
}

void CCPersonerBattleLayer::startReplay() {
    if (!playStrategies()) startPlayAction();
}
void CCPersonerBattleLayer::startPlayAction() {
    scheduleOnce(&CCPersonerBattleLayer::actionPerform, 0.2f);
    scheduleOnce(&CCPersonerBattleLayer::touchAble, 0.5f);
}
void CCPersonerBattleLayer::touchAble(float) { setTouchEnabled(true); }

void CCPersonerBattleLayer::ccTouchesBegan(const CCSet& touches) {
    // The card appears on the side of the touched troop, at the height of its row. Position 5 of
    // the attackers is in row (5 - 1) / 3 = 1, so its card is at {200, 200}.
    constexpr CCPoint places[2][3] = {{{200, 290}, {200, 200}, {200, 110}}, {{600, 300}, {600, 200}, {600, 100}}};
    if (infoPanel || touches.empty()) return;
    for (const bool isAttacker : {true, false}) {
        for (int pos = 1; pos <= 9; ++pos) {
            const BattleTroop& touched = troop(isAttacker, pos);
            // placeTroops() has already scaled `touchArea` to the screen, so the location is
            // compared without converting it to this layer's coordinates.
            if (!touched.touchArea.contains(touches.front()->getLocation())) continue;
            infoPanel = BattleGeneralPanel::of(touched);
            if (infoPanel) add(this, infoPanel, places[isAttacker ? 0 : 1][(pos - 1) / 3], 10000);
            return;
        }
    }
}
void CCPersonerBattleLayer::closeInfoPanel() { discard(infoPanel); }

// Shows the strategies of the lords, and then starts the replay. If there are none, returns false, and the caller must
// start the replay.
bool CCPersonerBattleLayer::playStrategies() {
    const int attacker = battleData->attacker.strategyId, defender = battleData->defender.strategyId;
    const Callback<> start(this, &CCPersonerBattleLayer::startPlayAction);
    // If both lords have a strategy, the attacker's gets no callback. The defender's follows it
    // and starts the battle, which would otherwise begin twice.
    if (attacker) add(this, make<MasterStrategAction>(attacker, true, defender ? nullptr : start))->setTag(StrategyTag);
    // The attacker's card is on its way for 0.2 + 1.2 + 0.2 = 1.6 seconds, so a delay of 2 seconds
    // lets it finish first if its pictures are there. Without an attacker's strategy there is
    // nothing to wait for.
    if (defender) scheduleOnce(&CCPersonerBattleLayer::nextPlayMastartStrateg, attacker ? 2 : 0);
    return attacker || defender;
}
void CCPersonerBattleLayer::nextPlayMastartStrateg(float) {
    const Callback<> start(this, &CCPersonerBattleLayer::startPlayAction);
    add(this, make<MasterStrategAction>(battleData->defender.strategyId, false, start))->setTag(StrategyTag);
}

void CCPersonerBattleLayer::rePlay() {
    // Stop the steps first, so that they don't change the troops during the reset.
    m_steps.stop();
    initShiQiInfo();
    for (auto* side : {&attackers, &defenders})
        for (BattleTroop& troop : *side) {
            // Slots without a general, among them the spare one at index 0, have no block that
            // could be shown.
            if (!troop.general) continue;
            troop.soldiers = int(troop.general->soldiers);
            troop.block->setVisible(true);
            // The markers are only hidden, because placeTroops() creates them once for all replays
            // of this layer.
            for (const auto& [type, marker] : troop.buffs) marker->setVisible(false);
            troop.updateFigures();
        }
    // This also sets `m_curRound` back to -1. Otherwise a replay stopped in round 1 wouldn't show
    // the banner for round 1 again.
    showReportRound(-1);
    setTouchEnabled(true);
    battleUILayer->showResult(false);
    if (!playStrategies()) scheduleOnce(&CCPersonerBattleLayer::actionPerform);
}

void CCPersonerBattleLayer::showReportRound(int round) {
    // Round 0 leaves the current banner as it is, and a repeated number doesn't build the same
    // banner again.
    if (round == 0 || round == m_curRound || !battleData->hasRounds) return;
    discard(m_roundBanner);
    m_curRound = round;
    if (round < 0) return;
    m_roundBanner = addSpriteFrame(this, "d916_1.png", {310, 380}, Middle, 10);
    float x = 70;
    const auto append = [&](const std::string& frame) {
        addSpriteFrame(m_roundBanner, frame, {x, middle(m_roundBanner).y});
        x += 60;
    };
    // Places one picture per digit, 60 units apart. Round 10 puts d871_01.png at 70 and
    // d871_10.png at 130, and the two closing pictures follow at 190 and 250.
    for (const char digit : std::to_string(round))
        append(digit == '0' ? "d871_10.png" : std::string("d871_0") + digit + ".png");
    append("d916_2.png");
    append("d916_3.png");
}

void CCPersonerBattleLayer::openResultDialog() {
    // Touches are turned off below, so the card is closed here instead of waiting for the finger
    // to lift.
    closeInfoPanel();
    // If the player watches the battle again, he can skip to the result while the strategies are still shown. Cancel
    // the start of the battle then. Otherwise it would begin behind the result.
    for (const auto timer : {&CCPersonerBattleLayer::nextPlayMastartStrateg, &CCPersonerBattleLayer::actionPerform,
                             &CCPersonerBattleLayer::touchAble})
        unschedule(timer);
    while (CCNode* strategy = getChildByTag(StrategyTag)) strategy->removeFromParent();
    setTouchEnabled(false);
    battleUILayer->showResult(true);
    // The cast relies on CCPersonerBattleScene::build(), which adds this layer directly to the
    // scene.
    const auto* scene = static_cast<CCPersonerBattleScene*>(getParent());
    addToScene(make<BattleResultDialog>(this, !scene->fromSharedList.empty()), 45);
}
