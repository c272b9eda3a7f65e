/*
 * Shows the player's league standing and leads him from the search for an opponent to the
 * formation dialog. The server's answers are stored in G::s_tournamentLoad and its sibling
 * globals, and updateInfo redraws the labels from there. A search runs from toggleMatch through
 * enterMatch and the server's answer to startMatching. When an opponent is announced, two
 * animations play in turn, and enterBattleWait then opens the formation dialog. Until then
 * m_isMatch stays true, which keeps the player in this dialog and decides who handles a battle
 * result that arrives early.
 */
#include "features/city_battle_league/NewCityBattle.h"

#include "config/lookups/contests.h"
#include "engine/CCLabelBMFont.h"
#include "features/city_battle_league/League.h"
#include "features/city_battle_league/NewCityBattleFormation.h"
#include "features/city_battle_league/NewCityBattleHelp.h"
#include "features/city_battle_league/NewCityBattleListView.h"
#include "features/city_battle_league/NewCityBattleRank.h"
#include "features/formations/CCFormationDialog.h"
#include "net/messages/generals.h"
#include "scenes/battle/ReportLink.h"
#include "state/bosom_formations.h"
#include "state/CCDataUitls.h"
#include "state/city_battle_league.h"
#include "state/Reward.h"
#include "ui/CCDialogBase1.h"
#include "ui/eachChange.h"
#include "ui/FrameAnimation.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<NewCityBattle> NAMELESS{[] { NewCityBattle::addDialogToScene(); }};

namespace {

enum LeagueButton { LeagueRanks = 321, LeaveLeague, Match, LeagueRules, Formations, SaveForLeague, Exchange, Strategy };
constexpr ccColor3B LeagueLemon{245, 245, 0}, LeagueMaize{255, 241, 83}, LeaguePale{255, 255, 97};
constexpr const char* MatchAtRest = "QT182_2_0039.png";

// Returns for how many seconds the player can still begin a search: until half a minute before the league stops making
// matches.
int secondsToSearch() { return int(std::max<int64_t>(G::s_tournamentLoad.secondsLeft.left() - 30, 0)); }

// The log's answer comes back to OnCmdIdObserver, which refreshes the list. This dialog doesn't
// observe an answer for the ranks.
void askForRanksAndLog() {
    send(Packet_C2S_TournamentLoadRank());
    send(Packet_C2S_TournamentLoadLog());
}

}  // namespace

void NewCityBattle::OnInit() {
    CCSprite* back = addSprite(this, "UI/a/a864.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    CCSprite* bar = addSprite(back, "UI/a/a864_1.png", {width / 2, height - 30});
    addSpriteFrame(bar, "d1056.png", middle(bar));
    addRewardPanel(addSprite(back, "UI/a/a864_2.png", {107, height / 2 - 3}));
    addLabel(back, game_str("new.city.battle.text21"), {150, 460}, LeagueMaize);
    m_windowTimeLabel = addLabel(back, "00:00", {200, 460}, LeagueMaize);
    addCentre(back);
    addLabel(back, game_str("new.city.battle.text12"), {width - 152, height - 65}, League::Ivory);
    m_gainLabel = addLabel(back, "0/9999", {width - 45, height - 64}, LeagueLemon);
    CCSprite* history = addSprite(back, "UI/a/a864_3.png", {width - 105, height / 2 + 15});
    addLabel(history, game_str("new.city.battle.text14"), {middle(history).x, history->getContentSize().height - 12},
             LeagueLemon);
    addButtons(back->getContentSize());

    // These messages go to OnCmdIdObserver. The answer to a search request is awaited separately
    // below, for every search and not just the first.
    AddCmdIdObserver({S_2_C_TOURNAMENT_LOAD, S_2_C_TOURNAMENT_BATTLE_RESULT, S_2_C_TOURNAMENT_MATCH_NOTIFY,
                      S_2_C_TOURNAMENT_CANCEL_MATCH, S_2_C_TOURNAMENT_LOAD_LOG, S_2_C_TOURNAMENT_SAVE_FORMATION,
                      S_2_C_TOURNAMENT_MY_FORMATION});
    await({S_2_C_TOURNAMENT_ENTER_MATCH}, &NewCityBattle::searchBegun, EachTime);
    askForRanksAndLog();
    // The search needs the formation id from this answer, because enterMatch refuses to start
    // while the id is 0.
    request(Packet_C2S_TournamentMyFormation(), {S_2_C_TOURNAMENT_MY_FORMATION});
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    if (!G::isloadBosomFormationInfo) send(Packet_C2S_LoadAllBosomFriendBattle());
    // Shows the stored data without waiting for the server. This has to follow the construction
    // above, because it writes to the labels and may start the search animation, which uses the
    // match button and the central sprite.
    updateInfo();
    schedule(&NewCityBattle::updateCountTime, 1);
    // A new season begins on Sunday. Load its data five seconds late, because the server's clock may be a little
    // behind.
    eachChange(
        this, [] { return CCDataUitls::localDate(League::now() - 5).tm_wday; },
        [this] { request(Packet_C2S_TournamentLoad(), {S_2_C_TOURNAMENT_LOAD}); });
}
void NewCityBattle::OnInitScrollView(std::vector<InitViewStu>& views) {
    // This view has the index 0, which OnCmdIdObserver refreshes when a new log arrives.
    views.push_back({make<NewCityBattleListView>(this), {590, 140}, {200, 240}});
}
// Reloads the data, because a battle may have changed the points and the log.
void NewCityBattle::onEnter() {
    CCDialogUiExt::onEnter();
    send(Packet_C2S_TournamentLoad());
    askForRanksAndLog();
}

// Creates the labels with provisional texts and keeps pointers to those that change. The
// updateInfo method fills in the standing and the rewards, updateCountTime the two countdowns.
void NewCityBattle::addRewardPanel(CCNode* panel) {
    addLabel(panel, game_str("new.city.battle.text02"), {60, 310}, Cream);
    m_bandNameLabel = addLabel(panel, "", {140, 310}, LeagueLemon);
    addLabel(panel, game_str("new.city.battle.text03"), {60, 285}, LeaguePale);
    // The atlas starts at the character 0 with glyphs of 22 by 26, so this label can't show
    // characters that come before the digits.
    m_pointsLabel = add(panel, make<CCLabelAtlas>("0", "UI/atlas_d873.png", 22, 26, '0'), {105, 285});
    m_pointsLabel->setAnchorPoint(LeftMiddle);
    m_pointsLabel->setScale(0.7f);
    addLabel(panel, game_str("new.city.battle.text04"), {60, 260}, LeagueMaize);
    m_nextBandLabel = addLabel(panel, "0", {120, 260}, LeagueMaize);
    m_bandRewards = addRewardRow(panel, "new.city.battle.text05", 195);
    m_rankRewards = addRewardRow(panel, "new.city.battle.text07", 70);
}
// The title stands 45 above the slots and the countdown 55 below them. For y = 195 that gives 240
// and 140. The returned row merely points to nodes that belong to the panel.
NewCityBattle::RewardRow NewCityBattle::addRewardRow(CCNode* panel, const char* title, float y) {
    RewardRow row;
    addLabel(panel, game_str(title), {60, y + 45}, Cream);
    float x = 0;
    for (CCSprite*& slot : row.slots) {
        // The step is added before the position is used, so the three slots stand at 60, 120 and
        // 180. They stay hidden until showRewards has something to put into them.
        slot = addSpriteFrame(panel, "d1052.png", {x += 60, y});
        slot->setVisible(false);
    }
    addLabel(panel, game_str("new.city.battle.text06"), {60, y - 55}, Cream);
    row.timeLabel = addLabel(panel, "99:99:99", {160, y - 55}, League::Bright);
    return row;
}

void NewCityBattle::addCentre(CCNode* back) {
    CCSprite* note = addSprite(back, "UI/a/a864_4.png", middle(back) - CCPoint{0, 85});
    addMultiLineLabel(note, game_str("new.city.battle.text11"), {300, 40}, {40, middle(note).y - 10}, {177, 221, 205},
                      AlignCentre, 16, TopLeft);
    addLabel(back, game_str("new.city.battle.text08"), middle(back) + CCPoint{-85, -8}, League::Ivory, 14);
    addLabel(back, game_str("new.city.battle.text09"), middle(back) + CCPoint{55, -8}, League::Bright, 14);
    // This sprite plays the search and the first part of the announcement. The two sprites added
    // to it below run their own endless actions, which go on when the actions of this one are
    // stopped.
    m_matchAnimSprite = addSpriteFrame(back, MatchAtRest, {400, 320});
    const auto [width, height] = m_matchAnimSprite->getContentSize();
    addSpriteFrame(m_matchAnimSprite, "QT182_5_0000.png", {width / 2, height - 50})
        ->runAction(Do::forever(playFrames4("QT182_5_", 23, 1)));
    addSpriteFrame(m_matchAnimSprite, "QT182_6_0000.png", {width / 2, 16})
        ->runAction(Do::forever(playFrames4("QT182_6_", 23, 1)));
}

void NewCityBattle::addButtons(CCSize back) {
    CCMenu* menu = add(this, make<MyMenu>());
    const auto addCorner = [&](int tag, float fromRight, const char* icon) {
        withIcon(addTextBtn(menu, {tag, "c210", "", {back.width - fromRight, 50}}), icon);
    };
    // The icon is a child of the button and placed in its unscaled coordinates, so it shrinks to
    // 0.8 together with the button.
    const auto addBottom = [&](int tag, const char* frames, float fromMiddle, const char* icon) {
        CCNode* button = addTextBtn(menu, {tag, frames, "", {back.width / 2 + fromMiddle, 45}});
        button->setScale(0.8f);
        addSpriteFrame(button, icon, {middle(button).x, 20});
    };
    addTextBtn(menu, {LeagueRanks, "c350", "new.city.battle.text01", {65, 415}, LeaguePale, 16});
    addCorner(LeaveLeague, 70, "d667.png");
    addCorner(LeagueRules, 140, "d668_1.png");
    addBottom(Formations, "c286", -130, "d900.png");
    addBottom(SaveForLeague, "c290", -40, "d904.png");
    addBottom(Exchange, "c315", 50, "d932.png");
    addBottom(Strategy, "c380", 140, "d1075.png");
    // The button is kept because setIsMatch switches its caption between starting and cancelling
    // the search.
    m_matchButton = addTextBtn(
        menu, {Match, "c281", "new.city.battle.text10", {back.width / 2, back.height / 2 - 60}, League::Ivory, 16});
}

// Runs when the dialog is built, after each load answer, and once more later if a match was found
// before the dialog was on the scene. Besides drawing the standing, it resumes a search or a match
// that the server reports, so a reopened dialog continues where the player was.
void NewCityBattle::updateInfo(float) {
    const auto& load = G::s_tournamentLoad;
    m_bandNameLabel->setString(CCDataTools::getNameByIntegralRwardTournament(load.bandPoints));
    m_pointsLabel->setString(to_str(load.points));
    // The limit is the last value that still belongs to the present band, so the next band begins
    // one above it: a limit of 1499 shows 1500. Without a matching band the label shows two
    // dashes.
    const CCXMLData band = CCDataTools::gettegralRwardTournament(load.points);
    m_nextBandLabel->setString(band ? to_str(int64_t(band.number("integralLimit")) + 1) : "--");
    showRewards(m_bandRewards, CCDataTools::getRwardByIntegralRwardTournament(load.bandPoints), true);
    showRewards(m_rankRewards, CCDataTools::getRwardByRankRwardTornament(load.rank), false);
    // The limit grows with each main level above 40. With a limit of 50 per level, a player of
    // level 60 can gain 50 * 20 = 1000.
    const int64_t limit = CCDataTools::gettoplimitByByIntegralRwardTournament(load.bandPoints);
    m_gainLabel->setString(outOf(load.gained, limit * (int(G::mainLevel()) - 40)));

    if (load.state == load.Matching) startMatching();
    // A match whose waiting time is over no longer opens the formation dialog.
    if (load.state != load.Matched || load.waitLeft <= 0) return;
    if (getParent())
        enterBattleWait();
    else
        // Wait until this dialog is on the scene. Otherwise the formation dialog would lie below it.
        scheduleOnce(&NewCityBattle::updateInfo);
}

// Clears each slot first, because this runs again on every load. Slots without a reward are
// hidden, and rewards beyond the number of slots aren't shown.
void NewCityBattle::showRewards(const RewardRow& row, const std::vector<CCXMLData>& rewards, bool ofBand) {
    for (size_t i = 0; i < row.slots.size(); ++i) {
        row.slots[i]->removeAllChildren();
        row.slots[i]->setVisible(i < rewards.size());
        if (i >= rewards.size()) continue;
        const Reward reward = Reward::of(rewards[i]);
        // The placeholder gives the picture a size, so that the name lies below its middle even if the picture is late.
        CCSprite* icon = addPicture(row.slots[i], reward.icon, {.scale = 0.5f});
        addLabel(icon, reward.name, {ofBand ? 48 : middle(icon).x, -20}, League::Ivory, 26);
        addLabel(icon, to_str(reward.count), {-255, 10}, ofBand ? Cream : White, AlignRight, 26);
    }
}

// Updates the countdowns. The season ends when Sunday begins.
void NewCityBattle::updateCountTime(float) {
    constexpr int Day = 86400, Noon = 12 * 3600, Evening = 21 * 3600 + 1800;
    const tm date = CCDataUitls::localDate(League::now());
    const int time = date.tm_hour * 3600 + date.tm_min * 60 + date.tm_sec;
    // In tm_wday Sunday is 0, so the countdown stays at zero all Sunday. On Wednesday at 18:00 it
    // is (7 - 3) * 86400 - 64800 = 280800 seconds, or 78 hours.
    const std::string season = CCDataUitls::getTimeDayStr(date.tm_wday ? (7 - date.tm_wday) * Day - time : 0);
    m_bandRewards.timeLabel->setString(season);
    m_rankRewards.timeLabel->setString(season);
    // The league begins to match players at noon and at half past nine in the evening. Only the server knows when the
    // matching ends, so ask it as soon as the matching begins. Repeat the request for ten seconds, because the server's
    // clock may be a little behind.
    constexpr int Behind = 10;
    // While a search is possible, the label shows how long it still is. Otherwise it counts down
    // to the next start. Noon remains the target until 12:00:10, so that the difference can become
    // negative and trigger the request: at 12:00:04 it is -4, the data is requested, and the label
    // shows zero. From 21:30:10 on there is no further start that day, and the label shows dashes.
    const int toSearch = secondsToSearch(), start = time < Noon + Behind ? Noon : Evening;
    const int left = toSearch ? toSearch : start - time;
    const bool isDue = left <= 0 && left > -Behind;
    if (isDue) request(Packet_C2S_TournamentLoad(), {S_2_C_TOURNAMENT_LOAD});
    m_windowTimeLabel->setString(left > 0 || isDue ? CCDataUitls::getTimeMiniteStr(std::max(left, 0)) : "--:--");
}

// Counts an unanswered search request as a search. Otherwise the player could leave between the
// tap and the server's answer.
bool NewCityBattle::getIsMatch() const { return m_isMatch || isAsking(S_2_C_TOURNAMENT_ENTER_MATCH); }
void NewCityBattle::OnClick(int tag) {
    // During a search only the match button, which cancels it, and the rules are available. Even
    // leaving is refused, because this dialog has to receive the announcement of the opponent.
    if (getIsMatch() && tag != Match && tag != LeagueRules) return refuse("new.city.battle.text20");
    switch (tag) {
        case LeagueRanks: NewCityBattleRank::addDialogToScene(); return;
        case LeaveLeague: return Close();
        case Match:
            // Ignore the second tap of a double tap. Otherwise it could cancel the search that the first tap has
            // started.
            if (!m_taps.noteHastyTap(Match)) toggleMatch();
            return;
        case LeagueRules: NewCityBattleHelp::addDialogToScene(); return;
        case Formations: return CCDialogBase1::openTab(Tab::Formations, 60);
        case SaveForLeague:
            // The answer arrives in OnCmdIdObserver, which then reloads the league's formation.
            return request(Packet_C2S_TournamentSaveFormation{CCFormationDialog::lastChosenFormation()},
                           {S_2_C_TOURNAMENT_SAVE_FORMATION});
        case Exchange: return CCDialogBase1::openTab(Tab::ExchangeEquipment, 60);
        case Strategy: return CCDialogBase1::openTab(Tab::LordStrategy);
    }
}
// Cancels a running search or prepares a new one. Cancelling changes nothing here until the server
// answers. Where stored data is missing or outdated, enterMatch runs after the reload and repeats
// the checks, so a second failure ends in a message and not in another request.
void NewCityBattle::toggleMatch() {
    if (m_isMatch) return request(Packet_C2S_TournamentCancelMatch(), {S_2_C_TOURNAMENT_CANCEL_MATCH});
    // If the stored data forbids the search, it may be outdated. So reload it before refusing the search.
    if (!secondsToSearch())
        return request(Packet_C2S_TournamentLoad(), {S_2_C_TOURNAMENT_LOAD}, &NewCityBattle::enterMatch);
    if (!G::s_tournamentMyFormation.formationId)
        return request(Packet_C2S_TournamentMyFormation(), {S_2_C_TOURNAMENT_MY_FORMATION}, &NewCityBattle::enterMatch);
    enterMatch();
}
void NewCityBattle::enterMatch() {
    // A reload may have come just before this call, and updateInfo may already have resumed a
    // search from it. A second request would then be wrong.
    if (m_isMatch || G::s_tournamentLoad.state == Packet_S2C_TournamentLoad::Matching) return;
    if (!secondsToSearch()) return refuse("new.city.battle.error.text02");
    if (!G::s_tournamentMyFormation.formationId) return refuse("new.city.battle.text19");
    request(Packet_C2S_TournamentEnterMatch{CCFormationDialog::lastChosenFormation()}, {S_2_C_TOURNAMENT_ENTER_MATCH});
}

// Returns true to ignore the result of a battle, because the formation dialog normally handles it. If the result
// arrives before that dialog opens, this dialog handles it.
bool NewCityBattle::OnCmdIdObserverImmediately(int id) { return id == S_2_C_TOURNAMENT_BATTLE_RESULT && !m_isMatch; }
// Each case ends with break, even those that do nothing, so that the message's flag is always
// cleared below.
bool NewCityBattle::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_TOURNAMENT_LOAD: updateInfo(); break;
        case S_2_C_TOURNAMENT_MATCH_NOTIFY:
            if (NewCityBattleFormation::pThis) break;  // the formation dialog shows the new opponent itself
            // The sheet must be loaded before playEffect uses its frames, and playEffect must
            // choose its prefix by the same flag: 182_4 if the opponent is hidden, otherwise
            // 182_3.
            m_effectSheet.emplace(G::s_tournamentMatchNotify.hidden ? "Image/Anim/182_4.plist"
                                                                    : "Image/Anim/182_3.plist");
            m_matchAnimSprite->stopAllActions();
            // The second animation starts from the end of this sequence. Stopping the sprite's
            // actions therefore also prevents playEffect.
            m_matchAnimSprite->runAction(
                Do::sequence({playFrames4("QT182_2_", 41, 3), Do::call(this, &NewCityBattle::playEffect)}));
            break;
        case S_2_C_TOURNAMENT_BATTLE_RESULT:
            // The result can arrive during either animation. Stopping the sprite ends the first
            // one, and discarding the effect ends the second together with its call to
            // effectPlayed. Otherwise the formation dialog would still open for a battle that is
            // over.
            stopMatching();
            discard(m_effect);
            replayBattle(G::s_tournamentBattleResult.reportId, G::s_tournamentBattleResult.reportHost.str());
            break;
        case S_2_C_TOURNAMENT_CANCEL_MATCH:
            // A result of 0 means that the search was cancelled. Otherwise the server's present
            // state decides whether it goes on here.
            if (!G::s_tournamentCancelMatch.result)
                stopMatching();
            else
                request(Packet_C2S_TournamentLoad(), {S_2_C_TOURNAMENT_LOAD}, &NewCityBattle::searchGoesOn, Quietly);
            break;
        case S_2_C_TOURNAMENT_SAVE_FORMATION:
            if (G::s_tournamentSaveFormation.result) break;
            toast(game_str("new.city.battle.text17"), Leaf);
            // Brings the stored formation in line with what was just saved, since enterMatch looks
            // at the stored one.
            request(Packet_C2S_TournamentMyFormation(), {S_2_C_TOURNAMENT_MY_FORMATION});
            break;
        case S_2_C_TOURNAMENT_LOAD_LOG: RefreshView(0); break;
    }
    G::s2c_msg[uint32_t(id)] = false;
    return true;
}

void NewCityBattle::setIsMatch(bool isMatch) {
    m_isMatch = isMatch;
    getTextBtnLabel(m_matchButton)->setString(game_str(isMatch ? "new.city.battle.text16" : "new.city.battle.text10"));
    // Reset the stored state, too. Otherwise the dialog could resume the search when it opens again.
    if (!isMatch) G::s_tournamentLoad.state = Packet_S2C_TournamentLoad::Idle;
}
// A refused search never began its animation here, so resetting the flag and the caption is
// enough.
void NewCityBattle::searchBegun() {
    if (G::s_tournamentEnterMatch.result)
        setIsMatch(false);
    else
        startMatching();
}
void NewCityBattle::startMatching() {
    setIsMatch(true);
    // Every load answer during a search leads here again. Without the stop, a further endless
    // animation would be added to the sprite each time.
    m_matchAnimSprite->stopAllActions();
    m_matchAnimSprite->runAction(Do::forever(playFrames4("QT182_1_", 24, 1)));
}
void NewCityBattle::stopMatching() {
    setIsMatch(false);
    m_matchAnimSprite->stopAllActions();
    // Stopping leaves the sprite on whichever frame it had reached, so the resting frame has to be
    // set explicitly.
    showFrame(m_matchAnimSprite, MatchAtRest);
}

// If the server isn't searching any more, end the search here, too. Otherwise the player couldn't leave the dialog.
void NewCityBattle::searchGoesOn() {
    // Matched doesn't end the search here, because updateInfo has already dealt with that state
    // when the answer arrived.
    if (G::s_tournamentLoad.state == Packet_S2C_TournamentLoad::Idle) stopMatching();
}

// Darkens the whole screen and plays the announcement above it. The animation and the wait of the
// shade both take 2.5 seconds and must be changed together.
void NewCityBattle::playEffect() {
    const bool isHidden = G::s_tournamentMatchNotify.hidden;
    const std::string prefix = isHidden ? "QT182_4_" : "QT182_3_";
    CCNode* shade = add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 125}, 800.f, 480.f), {}, 1001);
    m_effect = shade;
    addSpriteFrame(shade, prefix + "0001.png", {400, 310}, Middle, 1001)
        ->runAction(playFrames4(prefix, isHidden ? 53 : 51, 2.5f));
    // Removal comes last, because a removed node no longer runs its actions and effectPlayed would
    // be lost.
    shade->runAction(Do::sequence({Do::wait(2.5f), Do::call(this, &NewCityBattle::effectPlayed), Do::remove()}));
}
void NewCityBattle::effectPlayed() {
    // The countdown begins after the animations, which took about 5 seconds.
    constexpr int shown = 5;
    // Moves the arrival forward before the formation dialog reads the countdown. A countdown of 60
    // seconds that arrived at 100 then counts from 105. The direct way from updateInfo plays no
    // animation and skips this.
    G::s_tournamentMatchNotify.countdown.arrived.at += shown;
    enterBattleWait();
}
void NewCityBattle::enterBattleWait() {
    // Must come first. It sets the stored state to Idle, so that redrawing the same data doesn't
    // open the formation dialog again, and clears m_isMatch, so that the battle's result is left
    // to that dialog.
    stopMatching();
    NewCityBattleFormation::addDialogToScene();
}
