/*
 * Shows a knockout cup, either the arena ring or the throne, and lets the player join, challenge
 * others, stake and claim. `build` creates the controls and asks to enter. The reply runs
 * `entered`, which loads the fights, shows a bracket and starts `updateTimer`. That method runs
 * each second, repeats requests whose data is still missing and redraws clocks and buttons from
 * `s_cupInfo` and `m_cup`. `updateField` swaps the bracket of 64 for the one of 8 as the status
 * advances. Taps reach methods that check the state before they ask the server.
 */
#include "features/challenge_cup/CCChallengeCupDialog.h"

#include "engine/Sound.h"
#include "features/challenge_cup/CupDialogs.h"
#include "features/challenge_cup/CupViews.h"
#include "features/chat/CCChatDialog.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/CCSeaCityScene.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/CCDataUitls.h"
#include "state/challenge_cup.h"
#include "ui/CCProgress.h"
#include "ui/CheckBox.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCChallengeCupDialog> NAMELESS{
    [] { addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring)); }};

namespace {

using CupInfo = Packet_S2C_EnterChallengeCup;
constexpr ccColor3B CupHint{255, 255, 51};
constexpr uint32_t StakeInSilver = 5000;
CupInfo& s_cupInfo = G::challengeCupInfo;

void cupToast(const char* key, ccColor3B color) { toast(game_str(key), color, {400, 320}); }
void playCupMusic(const char* file) { Sound::playMusic(G::game_resource_root_path + file); }
bool isRegistering() { return s_cupInfo.applyTime.left() > 0; }

// Also accepts classes derived from the listed ones. A null scene gives false.
template <class... Scenes>
bool isOneOf(const CCScene* scene) {
    return (dynamic_cast<const Scenes*>(scene) || ...);
}

// Replaces the picture of a sprite. If `picture` is null, only removes the sprite.
void replacePicture(CCSprite*& sprite, CCNode* parent, const char* picture, CCPoint at) {
    // `updateTimer` calls this each second, so an unchanged picture is kept instead of being
    // created again.
    if (sprite && picture && sprite->pictureName() == picture) return;
    discard(sprite);
    sprite = picture ? addSpriteFrame(parent, picture, at) : nullptr;
}

// The status is the index into `rounds`, except for a closed cup and an open registration, which
// are handled first. A registration whose time has run out falls through to the table. A status
// beyond the table gives null, which makes `replacePicture` remove the sprite.
const char* statusPicture() {
    static constexpr const char* rounds[] = {"d720.png", "d721.png", "d688.png", "d719.png", "d723.png", "d722.png"};
    if (s_cupInfo.status == CupInfo::Closed) return "d689.png";
    if (s_cupInfo.status == CupInfo::Registration && isRegistering()) return "d687.png";
    return s_cupInfo.status < std::size(rounds) ? rounds[s_cupInfo.status] : nullptr;
}

std::string cupStageName(size_t stage) {
    static constexpr const char* keys[] = {
        "dialog.challenge.text11", "dialog.challenge.text10", "dialog.challenge.text9", "dialog.challenge.text8",
        "dialog.challenge.text5",  "dialog.challenge.text7",  "dialog.challenge.text6"};
    return stage < std::size(keys) ? game_str(keys[stage]) : "-";
}

// The round counts from LastEight, so one status later gives the second text. An earlier status
// makes the difference negative, which turns into a huge `size_t` and fails the range check. The
// round is then left out.
std::string stakeResult() {
    static constexpr const char* rounds[] = {"dialog.challenge.text35", "dialog.challenge.text34",
                                             "dialog.challenge.text36"};
    const size_t round = size_t(G::challengeChipStat - CupInfo::LastEight);
    return game_str("dialog.challenge.text32") + (round < std::size(rounds) ? game_str(rounds[round]) : "") +
           game_str("dialog.challenge.text33");
}

}  // namespace

// `m_mode` becomes 1 for Throne and 0 for any other argument. The cup is looked up by that value,
// and the result is dereferenced at once, so it must exist for both.
CCChallengeCupDialog::CCChallengeCupDialog(int mode) : m_mode(mode == Throne), m_cup(*ChallengeCup::of(m_mode)) {
    // Marks the fights as not yet loaded. `updateTimer` keeps calling `loadFights` until that
    // method finds nothing missing and clears the flag.
    G::isFirstInKingReport = true;
    buildWith({"UI/a/a366.png", "UI/a/a394.png", "UI/a/a365.png", "UI/a/a373.png", "UI/a/a649.png"},
              {this, &CCChallengeCupDialog::build}, [this] { giveUp(100); });
}

void CCChallengeCupDialog::build() {
    addSprite(this, m_mode == Ring ? "UI/a/a366.png" : "UI/a/a394.png", {400, 240});
    add(this, make<CCSoloGeneral>(), {80, 400}, 111);
    m_titlePanel = addSpriteFrame(this, "d691.png", {425, 440}, Middle, 4);
    const float y = middle(m_titlePanel).y;
    addSpriteFrame(m_titlePanel, m_mode == Ring ? "d686.png" : "d729.png", {60, y + 5});
    addLabel(m_titlePanel, game_str("dialog.challenge.text1"), {245, y + 10}, White, 15);
    m_cupTimer = addNumber(m_titlePanel, {258, y - 10});
    m_cupTimer->setScale(1.2f);
    m_dareTimer = addNumber(add(this, make<CCNode>(), {}, 10), {580, 102});
    addSpriteFrame(this, "d695.png", {400, 23});

    m_menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(m_menu, {0, "c52", "", {769, 449}}, [this] { menuCloseCallback(); });
    addAction(Chat, "d702.png", 85);
    addAction(Reports, "d703.png", 200);
    m_joinButton = addTextBtn(m_menu, {Join, "c224", "", {605, 70}});
    // Stays disabled until `updatePlayerStatus` knows whether the player may join.
    m_joinButton->setEnabled(false);
    replacePicture(m_joinPicture, m_joinButton, "d704.png", middle(m_joinButton));
    // Takes the same position as the join button. `updatePlayerStatus` shows only one of the two.
    show(m_dareButton = addAction(Dare, "d744.png", 605), false);
    if (m_mode == Ring) addRingParts();

    m_cup.players.clear();
    G::s2c_msg[S_2_C_CHALLENGE_NAME_BEGIN] = G::s2c_msg[S_2_C_CHALLENGE_NAME_END] = false;
    await({S_2_C_DARE_CHALLENGER}, &CCChallengeCupDialog::dared, EachTime);
    // Looks twice a second for a report that has arrived through the shared state.
    schedule(&CCChallengeCupDialog::waitPersonBattle, 0.5f);
    CCProgress::openProgress();
    // Shows an error if no reply has come after 15 seconds, but still accepts a later one.
    scheduleOnce(&CCChallengeCupDialog::giveUpEntering, 15);
    request(Packet_C2S_EnterChallengeCup{m_mode}, {S_2_C_ENTER_CHALLENGE_CUP}, &CCChallengeCupDialog::entered,
            EachTime);
    playCupMusic("Sound/38-Arena.mp3");
}

CCMenuItem* CCChallengeCupDialog::addAction(Tag tag, const char* caption, float x) {
    return withIcon(addTextBtn(m_menu, {tag, "c224", "", {x, 70}}), caption);
}

// Adds what only the arena ring has: the controls for stakes, rewards and rules, and the two bars at the bottom.
void CCChallengeCupDialog::addRingParts() {
    addAction(Rules, "d707.png", 490);
    m_stakeButton = addAction(Stake, "d706.png", 720);
    // Shares its position with the stake button, and `updateTimer` swaps them.
    show(m_rewardButton = addAction(Reward, "d705.png", 720), false);
    m_autoStakeBox = addCheckBox(*this, m_menu, {AutoStake, {"c206_1.png", "c206_1.png"}, "", {280, 90}});
    m_autoStakeBox->setScale(0.6f);
    CCNode* notes = add(this, make<CCNode>(), {}, 9999);
    addLabel(notes, game_str("dialog.challenge.text45"), {300, 90}, White, AlignLeft);
    addLabel(notes, game_str("dialog.challenge.text46"), {260, 65}, Red, AlignLeft);

    // Returns the two empty labels of the bar, at x 190 and 290, so that the caller can fill them.
    // The player's own name is set just once, so only the label for his stage is kept from the
    // second bar.
    const auto addBar = [this](float x, const char* icon, const char* key, ccColor3B color) {
        CCSprite* bar = addSpriteFrame(this, "d692.png", {x, 25});
        const float y = middle(bar).y;
        addSpriteFrame(bar, icon, {25, y});
        addLabel(bar, game_str(key), {75, y}, CupHint);
        return std::pair{addLabel(bar, "", {190, y}, color), addLabel(bar, "", {290, y}, color)};
    };
    std::tie(m_headlineNameLabel, m_headlineCountLabel) = addBar(220, "d693.png", "dialog.challenge.text2", CupHint);
    const auto [name, stage] = addBar(580, "d694.png", "dialog.challenge.text3", Straw);
    name->setString(G::accinfo.roleName.str());
    m_stageLabel = stage;

    await(
        {S_2_C_AUTO_CHIP_MONEY_STATE}, [this] { tick(m_autoStakeBox, G::g_autoChipMoneyState.state == 1); }, EachTime);
    await(
        {S_2_C_CHIP_IN_STAT}, [this] { showOutcome(stakeResult(), Yellow, 16); }, EachTime);
    await({S_2_C_GET_CHALLENGECUP_REWARD}, &CCChallengeCupDialog::showReward, EachTime);
}

void CCChallengeCupDialog::onEnter() {
    Dialog::onEnter();
    // Before `build` has run there is no menu, and `build` starts the music itself. This line
    // restarts it when the player comes back to the dialog.
    if (m_menu) playCupMusic("Sound/38-Arena.mp3");
}
void CCChallengeCupDialog::onExit() {
    Dialog::onExit();
    // Gives the scene below its own music back. A scene in neither group gets no change of music
    // here.
    const CCScene* scene = CCDirector::shared().getRunningScene();
    if (isOneOf<CCMainCtiyScene, CResourceScene, CCSeaCityScene>(scene)) playCupMusic("Sound/zhucheng.mp3");
    if (isOneOf<CCGameCampainSence, CWorldScene, CAreaScene>(scene)) playCupMusic("Sound/fuben.mp3");
}
void CCChallengeCupDialog::menuCloseCallback(CCObject* sender) {
    send(Packet_C2S_CloseChallenge{m_mode});
    Dialog::menuCloseCallback(sender);
}

void CCChallengeCupDialog::giveUpEntering(float) {
    CCProgress::closeProgress();
    toast(game_str("notice.socket.error4"), Yellow, {400, 300});
}

void CCChallengeCupDialog::entered() {
    unschedule(&CCChallengeCupDialog::giveUpEntering);
    CCProgress::closeProgress();
    // Must come before `loadFights`, which sets the flag to true at once if no round is missing.
    G::s2c_msg[S_2_C_CUP_BATTLE_INFO_END] = false;
    loadFights();
    await({S_2_C_CHALLENGE_CUP_RESULT}, &CCChallengeCupDialog::updateField, EachTime);
    schedule(&CCChallengeCupDialog::updateTimer, 1);
    // The reply has cleared the cup's players. The dialog requests them again only for a new `m_bracket64`, so discard
    // the old one.
    discard(m_bracket64);
    updateField();
}

void CCChallengeCupDialog::loadFights() {
    // Each round has one bit, and the rounds before the current status are due. Status 2 gives
    // binary 11. If only the first round is loaded, `missing` is binary 10, so just the second is
    // requested. The cap keeps a higher status from asking for rounds after the final.
    const int due = (1 << std::min<int>(s_cupInfo.status, ChallengeCup::Final + 1)) - 1;
    if (const uint8_t missing = uint8_t(due & ~m_cup.loadedRounds))
        return request(Packet_C2S_LoadCupBattle{m_mode, missing}, {S_2_C_CUP_BATTLE_INFO_END});
    // Nothing is missing, so no request is sent and the load is marked as finished here. Clearing
    // `isFirstInKingReport` stops the repeated calls from `updateTimer`.
    G::s2c_msg[S_2_C_CUP_BATTLE_INFO_END] = true;
    G::isFirstInKingReport = false;
}

void CCChallengeCupDialog::updateField() {
    if (s_cupInfo.status == CupInfo::Registration) discard(m_outcome);  // the outcome belongs to the previous cup
    // At most one of the two brackets exists. One that is already shown is kept, so an update
    // doesn't build it anew.
    if (s_cupInfo.status < CupInfo::LastEight) {
        discard(m_bracket8);
        if (!m_bracket64) m_bracket64 = add(this, make<Challenge64Layer>(m_cup), {}, 3);
    } else {
        discard(m_bracket64);
        if (!m_bracket8) m_bracket8 = add(this, make<Challenge8Layer>(m_cup), {}, 3);
        m_bracket8->m_isStaking = [this] { return isAsking(S_2_C_CHIP_MONEY); };
    }
    updateStatus();
    // Brings the clocks and buttons up to date without waiting for the next second. It comes after
    // the brackets, because the list of 64 places is requested only if `m_bracket64` exists.
    updateTimer(0);
}

void CCChallengeCupDialog::updateStatus() {
    // The labels below are created in `addRingParts`, so they exist only for the ring.
    if (m_mode != Ring) return;
    m_headlineNameLabel->setString(s_cupInfo.headlineName.str());
    m_headlineCountLabel->setString(to_str(s_cupInfo.headlineCount) + game_str("dialog.challenge.text4"));
}

void CCChallengeCupDialog::updateTimer(float) {
    const CupInfo& info = s_cupInfo;
    // Requests the fights again if the reply was lost. Also requests the list of the 64 places until it has arrived.
    if (G::isFirstInKingReport && !isAsking(S_2_C_CUP_BATTLE_INFO_END)) loadFights();
    if (m_bracket64 && !G::s2c_msg[S_2_C_REQUEST_TOP64])
        request(Packet_C2S_RequestTop64{m_mode}, {S_2_C_REQUEST_TOP64});
    replacePicture(m_statusPicture, m_titlePanel, statusPicture(), {160, middle(m_titlePanel).y - 5});
    const auto wait = int32_t(m_cup.dareTime.left());
    m_dareTimer->setString(wait ? CCDataUitls::getTimeMiniteStr(wait) : "");
    // Counts down to the end of the phase that is running: the closed time, the registration or
    // the current round. At 0 the label is left empty.
    const CoolDown& next = info.status == CupInfo::Closed ? info.closedTime
                           : isRegistering()              ? info.applyTime
                                                          : info.roundTime;
    const auto left = int32_t(next.left());
    m_cupTimer->setString(left ? CCDataUitls::getTimeHourStr(left) : "");
    updatePlayerStatus();
    if (m_mode != Ring) return;
    m_stageLabel->setString(cupStageName(info.myStage));
    const bool isLate = info.status == CupInfo::LastFour || info.status == CupInfo::LastTwo;
    const bool takesPart = info.joined || info.staked || isTicked(m_autoStakeBox);
    // A reward can be claimed only in the last two rounds, by a player who has joined, staked or
    // ticked automatic stakes, and only until the stake is settled. For example, a player who
    // staked sees the reward button from LastFour on, and the stake button again after the
    // settlement.
    const bool mayClaim = isLate && takesPart && !info.stakeSettled;
    show(m_stakeButton, !mayClaim);
    show(m_rewardButton, mayClaim);
}

void CCChallengeCupDialog::updatePlayerStatus() {
    const CupInfo& info = s_cupInfo;
    const bool isFirst = info.status == CupInfo::Registration, isOpen = isFirst && isRegistering();
    // The number of taken places comes with the list of 64. Until it arrives during registration,
    // the buttons stay as they are.
    if (isFirst && !G::s2c_msg[S_2_C_REQUEST_TOP64]) return;
    // The button is also enabled after the last round. `join` then answers with a message unless
    // the registration time is running.
    const bool mayJoin = info.status > CupInfo::LastTwo || (isOpen && !info.joined);
    // When all places are taken, a player who hasn't joined can get in only by challenging
    // someone, so the dare button replaces the join button.
    const bool mustDare = isOpen && !info.joined && m_cup.top64.coolDowns.count >= ChallengeCup::Places;
    // The first condition that holds decides. The player's elimination counts only after the
    // registration phase, so `isOut` doesn't affect the picture before that.
    const char* picture = mayJoin                   ? "d704.png"
                          : isOpen                  ? "d741.png"
                          : !info.joined            ? "d743.png"
                          : m_cup.isOut && !isFirst ? "d742.png"
                                                    : "d718.png";
    replacePicture(m_joinPicture, m_joinButton, picture, middle(m_joinButton));
    m_joinButton->setVisible(!mustDare);
    m_joinButton->setEnabled(mayJoin && !mustDare);
    show(m_dareButton, mustDare);
}

void CCChallengeCupDialog::OnClick(int tag) {
    switch (tag) {
        case Chat: addToScene(make<CCChatDialog>(false), 55); return;
        case Reports: addToScene(make<CCChallengeBattleDialog>(m_mode), 55); return;
        case Rules: addToScene(make<CCChallengeIntroDialog>(), 55); return;
        case Join: return join();
        case Dare: return dare();
        case Stake: return offerStake();
        case Reward: return offerReward();
        // Ticks the box at once for a quick response. The server's state, awaited in
        // `addRingParts`, then sets it to the real value.
        case AutoStake: tick(m_autoStakeBox, !isTicked(m_autoStakeBox)); return send(Packet_C2S_AUTOCHIPMONEY());
    }
}

void CCChallengeCupDialog::join() {
    if (G::allGeneralInfo.mainGeneralId == 0) return cupToast("dialog.challenge.error6", CupHint);
    if (!isRegistering()) return cupToast("dialog.challenge.error1", CupHint);
    if (s_cupInfo.joined) return;
    const auto answered = [] {
        // A result other than 0 is a refusal, as in `stake`.
        if (G::challengeJoin.result) return cupToast("dialog.challenge.text13", Red);
        cupToast("dialog.challenge.text12", Leaf);
    };
    request(Packet_C2S_JoinChallengeCup{m_mode}, {S_2_C_JOIN_CHALLENGE_CUP}, answered, Quietly);
}

void CCChallengeCupDialog::dare() {
    // Challenges are only for a player without a place, and only while the bracket of 64 is shown.
    if (!m_bracket64 || m_cup.top64.myPos != NoCupPlace) return;
    if (m_cup.dareTime.left()) return cupToast("dialog.challenge.error2", CupHint);
    // A negative position means that no place is chosen. It must be caught before the cast below,
    // which would turn -1 into 255.
    if (m_bracket64->getDarePos() < 0) return;
    // The reply doesn't name the challenged place. So wait for the reply before the next challenge.
    if (isAsking(S_2_C_DARE_CHALLENGER)) return cupToast("notice.socket.error2", Red);
    m_cup.darePos = uint8_t(m_bracket64->getDarePos());
    // No handler is given here, because `build` has registered `dared` for each reply.
    request(Packet_C2S_DareChallenger{m_mode, m_cup.darePos}, {S_2_C_DARE_CHALLENGER});
}

void CCChallengeCupDialog::dared() {
    const Packet_S2C_DareChallenger& dare = m_cup.dare;
    CCChallengeBattleDialog::replay(m_mode, dare.reportId);
    // `side` selects the pair of messages, and the result selects one from the pair. With a side
    // other than 0 or 1, only the replay is shown.
    if (dare.side == 0) cupToast(dare.result == 0 ? "dialog.challenge.text20" : "dialog.challenge.text24", CupHint);
    if (dare.side == 1) cupToast(dare.result == 1 ? "dialog.challenge.text22" : "dialog.challenge.text21", CupHint);
}

void CCChallengeCupDialog::waitPersonBattle(float) {
    // The cup is compared first, so a report for the other cup keeps its flag. The exchange makes
    // sure that a report is replayed only once.
    if (G::kingReportCup == m_mode && std::exchange(G::hasKingReport, false))
        CCChallengeBattleDialog::replay(m_mode, uint64_t(G::kingreportId));
}

void CCChallengeCupDialog::offerStake() {
    // Stakes are taken only during LastEight. Earlier and later statuses get different messages.
    if (s_cupInfo.status < CupInfo::LastEight) return cupToast("dialog.challenge.text16", Red);
    if (s_cupInfo.status > CupInfo::LastEight) return cupToast("dialog.challenge.text17", Red);
    if (s_cupInfo.staked) return cupToast("dialog.challenge.text37", Red);
    if (isAsking(S_2_C_CHIP_MONEY)) return cupToast("notice.socket.error2", Red);
    // Does nothing if no player is chosen in the bracket or automatic stakes are on.
    if (m_bracket8 && m_bracket8->getChosenName().length && !isTicked(m_autoStakeBox))
        ask(game_str("dialog.challenge.text42"), {this, &CCChallengeCupDialog::stake}, 55);
}

void CCChallengeCupDialog::stake() {
    // The player may have confirmed after some delay, so the silver and the chosen name are
    // checked only now. Exactly 5000 silver is enough.
    if (G::charInfo.silver < StakeInSilver) return tell(game_str("dialog.challenge.text19"), OneLine, 55);
    const CupName name = m_bracket8 ? m_bracket8->getChosenName() : CupName();
    if (name.length == 0) return;
    s_cupInfo.stakedName = name;
    const auto answered = [this] {
        if (G::chipMoney.result) return cupToast("dialog.challenge.text15", Red);
        cupToast("dialog.challenge.text14", Leaf);
    };
    request(Packet_C2S_ChipMoney{m_mode, name}, {S_2_C_CHIP_MONEY}, answered, Quietly);
}

void CCChallengeCupDialog::offerReward() {
    // A settled stake can't be claimed again, so only its result is shown.
    if (s_cupInfo.stakeSettled) return toast(stakeResult(), {255, 51, 0}, {400, 320});
    if (s_cupInfo.status != CupInfo::LastFour && s_cupInfo.status != CupInfo::LastTwo) return;
    const auto claim = [this] { request(Packet_C2S_GetChallengeCupReward{m_mode}, {S_2_C_GET_CHALLENGECUP_REWARD}); };
    ask(game_str(s_cupInfo.status == CupInfo::LastFour ? "dialog.challenge.text43" : "dialog.challenge.text44"), claim,
        55);
}

void CCChallengeCupDialog::showReward() {
    constexpr int Champion = 6;
    const Packet_S2C_GetChallengeCupReward& reward = m_cup.reward;
    const auto amount = [](int32_t number, const char* key) { return to_str(number) + game_str(key); };
    const std::string basic =
        amount(reward.silver, "dialog.challenge.text30") + amount(reward.merit, "dialog.challenge.text31");
    // Gold is left out if it is 0, while prestige is part of this text even then. That's why the
    // last line of this method adds `more` only for a prestige other than 0.
    const std::string more = (reward.gold ? amount(reward.gold, "dialog.challenge.text29") : "") +
                             amount(reward.prestige, "dialog.challenge.text41");
    if (reward.result == 0) showOutcome(game_str("dialog.challenge.text40") + basic + more, Leaf, 16);
    // Result 0 was handled above with a plain list of the reward. Result 1 also names the rank,
    // and other results show nothing.
    if (reward.result != 1) return;
    // Stages below 6 get the name of the stage, and 6 gets the champion's text. For a higher stage
    // the rank stays empty.
    const std::string rank = reward.stage < Champion ? game_str("dialog.challenge.text25") + cupStageName(reward.stage)
                             : reward.stage == Champion ? game_str("dialog.challenge.text28")
                                                        : "";
    showOutcome(rank + "," + game_str("dialog.challenge.text26") + basic + (reward.prestige ? more : ""), Leaf, 14);
}

void CCChallengeCupDialog::showOutcome(const std::string& text, ccColor3B color, float size) {
    // Removes the previous text first, because both would be drawn at the same position.
    discard(m_outcome);
    m_outcome = add(this, make<CCNode>(), {}, 10);
    addMultiLineLabel(m_outcome, text, {180, 100}, {630, 425}, color, AlignLeft, size);
}
