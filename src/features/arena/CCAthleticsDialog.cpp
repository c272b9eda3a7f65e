/*
 * Runs the arena's main screen: it loads the rank, points and opponents, displays them and opens
 * the other dialogs of the arena. Each load sends four requests and leads to `showAll`, which
 * refreshes the display and, the first time only, also sets the defender and starts the timer and
 * the subscriptions. The timer then updates the countdowns and the defender's power twice a
 * second. The shared `s_info` holds what the server sent, while the members hold what is
 * displayed, such as a defender who isn't saved yet.
 */
#include "features/arena/CCAthleticsDialog.h"

#include "config/lookups/contests.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Json.h"
#include "engine/liesOn.h"
#include "features/arena/CCAthleticsChooseDialog.h"
#include "features/arena/CCAthleticsExchangeDialog.h"
#include "features/arena/CCAthleticsHistoryDialog.h"
#include "features/arena/CCAthleticsInstructionDialog.h"
#include "features/arena/CCAthleticsRankDialog.h"
#include "features/arena/CCAthleticsTipsDialog.h"
#include "hud/openers/Entries.h"
#include "state/CCDataUitls.h"
#include "state/EffectType.h"
#include "state/generals.h"
#include "state/newDay.h"
#include "state/ownGeneral.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"
#include "ui/keepText.h"

using namespace Protocol;

static const Opens<CCAthleticsDialog> NAMELESS;

// The widgets come first, because `showAll` writes into them.
CCAthleticsDialog::CCAthleticsDialog() : Dialog(300) {
    loadRes();
    enterFirstRequest();
}

void CCAthleticsDialog::enterFirstRequest() { load(WithIndicator); }
void CCAthleticsDialog::load(Waiting how) {
    // The waiting is set up before the requests go out, so that no reply can be missed.
    await({S_2_C_GET_ATHLETICS_CONFIG, S_2_C_ENTER_ATHLETICS, S_2_C_ATHLETICS_GET_SERVER_TIME,
           S_2_C_ATHLETICS_GET_INTEGRAL},
          &CCAthleticsDialog::showAll, how);
    // If this reply is lost, the whole load starts again, not just the one request.
    whenLost(S_2_C_ENTER_ATHLETICS, [this] { load(Quietly); });
    Arena::send(Packet_C2S_AthleticsGetConfig());
    Arena::send(Packet_C2S_EnterAthletics());
    Arena::send(Packet_C2S_AthleticsGetServerTime());
    // Unlike the three requests above, this one goes to the player's own server even when the
    // arena across servers is open.
    Protocol::send(Packet_C2S_AthleticsGetIntegral());
}
void CCAthleticsDialog::showAll() {
    // If the data brings no bonus, it is worked out from the equipment. This has to happen before
    // the calls of `Arena::powerOf` below, which add it to the power.
    if (s_info.powerBonus <= 0) s_info.powerBonus = int(CCDataTools::getGeneralEquipAddition(EffectType::DuelStrength));
    m_strength = -1;  // makes `tickPower` update the label, because the new data may contain another bonus
    showThreeChallangers();
    refreshRemainChallengeTimes();
    refreshMyRankInfo();
    // Later loads end here. Otherwise they would replace a defender whom the player has picked but
    // not saved, and would register the timer and the subscriptions again.
    if (std::exchange(m_isLoaded, true)) return;
    setFightGeneralId(s_info.defenceGeneralId, Arena::powerOf(uint32_t(s_info.defenceGeneralId)));
    keepText(m_pointsLabel, [] { return to_str(s_info.points); });  // also follows purchases in the arena's shop
    viewReward();
    // Load the rank, points and opponents again after each of the player's battles.
    await({S_2_C_ATHLETICS_BATTLE_DATA}, &CCAthleticsDialog::enterFirstRequest, EachTime);
    eachChange(this, countedDay, [this] { enterFirstRequest(); });
    schedule(&CCAthleticsDialog::tickTime, 0.5f);
    // Fills the countdowns at once instead of after the first half second.
    tickTime(0);
}

// Counts down from 5: with 2 challenges used, the label shows 3.
void CCAthleticsDialog::refreshRemainChallengeTimes() { m_remainTimesLabel->setString(to_str(5 - s_info.usedTimes)); }
// The rank is first mapped to its band. The band, as text, is then the key under which the
// settings list the points.
void CCAthleticsDialog::refreshMyRankInfo() {
    const std::string band = to_str(CCDataTools::getArenaRewardRank(int(s_info.rank)));
    const Json::Value config = Arena::config();
    const int32_t points = jsonNumber(jsonField(jsonField(config, "integral"), band.c_str()));
    m_rankLabel->setString(to_str(s_info.rank));
    m_accumulateLabel->setString(game_str("athletics.res.text4", points));
}

void CCAthleticsDialog::tickTime(float) {
    tickCoolDown();
    tickRewardTime();
    tickPower();
}
void CCAthleticsDialog::tickCoolDown() {
    // The hours are dropped on purpose: neither text has a place for them.
    const int32_t left = int32_t(s_info.coolDownEnd) - Arena::now(), minutes = left % 3600 / 60, seconds = left % 60;
    // With 125 seconds left, the text gets 2 minutes and 5 seconds. With 45 left, the minutes are
    // 0 and the shorter text gets 45. Exactly 0 still counts as cooling down.
    m_coolDownLabel->setString(left < 0  ? ""
                               : minutes ? game_str("athletics.res.text20", minutes, seconds)
                                         : game_str("athletics.res.text24", seconds));
    // Uses the same limit as `isCooling`, so the button is visible exactly as long as the cooldown
    // counts.
    show(m_clearCoolDownButton, left >= 0);
}
// Updates the displayed general's power when his strength changes.
void CCAthleticsDialog::tickPower() {
    // Compares just the general's own strength, so that `Arena::powerOf` doesn't run at every
    // tick. Code that changes another part of the power has to set `m_strength` to -1, as
    // `showAll` does, to get the label updated. Without a defender the strength is 0.
    const auto* general = ownGeneral(uint32_t(m_defenceGeneralId));
    const int strength = general ? general->strength + general->addStrength : 0;
    if (strength == m_strength) return;
    m_strength = strength;
    m_powerLabel->setString(to_str(Arena::powerOf(uint32_t(m_defenceGeneralId))));
}
void CCAthleticsDialog::tickRewardTime() {
    const int32_t left = G::s_rewardEndTimestamp - Arena::now();
    if (left >= 0) return m_rewardTimeLabel->setString(CCDataUitls::getTimeHourStr(left));
    // The end has passed, so it moves to the same hour and minute of the next day. Each tick moves
    // it by one day: an end that lies 50 hours back needs three ticks until it is in the future
    // again.
    const tm date = CCDataUitls::localDate(G::s_rewardEndTimestamp);
    G::s_rewardEndTimestamp =
        CCDataUitls::getTimeStampByDay(date.tm_year, date.tm_mon, date.tm_mday + 1, date.tm_hour, date.tm_min, 0);
    viewReward();
    loadPoints();  // the server may have added the points of an unclaimed reward
}

void CCAthleticsDialog::OnClick(int tag) {
    const auto open = [](CCNode* dialog) { addToScene(dialog, 58); };
    const auto leave = [this] { removeFromParent(); };
    switch (tag) {
        case Rewards:
        case Rules: return open(make<CCAthleticsInstructionDialog>());
        case Claim: return askToClaim();
        case Ranking: return open(make<CCAthleticsRankDialog>());
        case Defence:
            return open(make<CCAthleticsChooseDialog>(CCAthleticsChooseDialog::Defence,
                                                      Callback<int, int>(this, &CCAthleticsDialog::setFightGeneralId)));
        case Change: return changeChallengers();
        case ClearCoolDown: return askToClearCoolDown(nullptr);
        // The three tags follow each other, so the difference is the index: `Challenge2` gives 1.
        // The opponent comes from the displayed list, so the player fights the one he sees.
        case Challenge1:
        case Challenge2:
        case Challenge3: return checkChallenge(1, m_challengers[size_t(tag - Challenge1)].player);
        case Close:
            // Asks only if the displayed defender differs from the one the server has. Before the
            // first load there is nothing to save, and the dialog closes at once.
            if (!m_isLoaded || m_defenceGeneralId == s_info.defenceGeneralId) return leave();
            ask(leave)->setStr(game_str("athletics.res.text37"));
            return;
        case History: showHistoryExpandBtn(false, false); return open(make<CCAthleticsHistoryDialog>(this));
        case Formation: return CCDialogBase1::openTab(Tab::Formations, 60);
        case Strengthen: return Openers::openSmithy();
        case Save:
            if (!m_isLoaded) return;  // no defender is displayed yet. Saving would remove the one that the server has.
            ask({this, &CCAthleticsDialog::saveDefence})->setStr(game_str("athletics.res.text35"));
            return;
        case Shop: return open(make<CCAthleticsExchangeDialog>());
        case Strategy: return CCDialogBase1::openTab(Tab::LordStrategy);
    }
}

// If the player touches a portrait, shows details until he lifts his finger.
bool CCAthleticsDialog::ccTouchBegan(CCTouch* touch) {
    const auto isOn = [&](const CCNode* node) { return liesOn(node, touch->getLocation()); };
    removeTipsDlg();
    // An opponent whose details haven't arrived yet shows nothing when touched.
    for (const Challenger& one : m_challengers)
        if (one.details && isOn(one.frame)) m_tips = addToScene(make<CCAthleticsTipsDialog>(*one.details, false), 58);
    // The bonus needs a displayed defender. The touch is converted to this dialog's coordinates
    // before the display is placed there.
    if (s_info.powerBonus > 0 && m_defenceGeneralId > 0 && isOn(m_defenceFrame))
        showPowerBonus(convertToNodeSpace(touch->getLocation()));
    // The touch is claimed even if it hit no portrait. Only then do `ccTouchEnded` and
    // `ccTouchCancelled` follow, which remove the details.
    return true;
}
// The details of an opponent belong to the scene. So they wouldn't close with this dialog.
void CCAthleticsDialog::onExit() {
    removeTipsDlg();
    Dialog::onExit();
}
void CCAthleticsDialog::removeTipsDlg() { discard(m_tips); }
