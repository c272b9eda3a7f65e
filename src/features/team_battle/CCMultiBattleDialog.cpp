/*
 * Keeps the lobby in step with the server. `load` forgets the stage and requests the data again.
 * The replies reach `OnCmdIdObserver`, which updates `m_lobby` and rebuilds the screen where
 * needed. Until the stage is known, nothing is redrawn, so the old buttons can stay on the screen
 * during a reload. `OnTick` runs the countdown, switches to the match and loads again when the
 * time is up. Texts that belong to a rebuild go through `AddTrigger`, and `OnTrigger` shows them
 * afterwards.
 */
#include "features/team_battle/CCMultiBattleDialog.h"

#include "app/DebugLog.h"
#include "features/team_battle/CCMultiBattleCreateTeamDialog.h"
#include "features/team_battle/CCMultiBattleInstructionDialog.h"
#include "features/team_battle/CCMultiBattleRankDialog.h"
#include "features/team_battle/CCMultiBattleTeamInfoDialog.h"
#include "hud/openers/Entries.h"
#include "net/messages/activities.h"
#include "net/messages/server.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/isPlayer.h"
#include "state/team_battle.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CheckBox.h"
#include "ui/TextFieldTTFDefaultTest.h"

using namespace Protocol;

static const Opens<CCMultiBattleDialog> NAMELESS{[] { CCMultiBattleDialog::addDialogToScene(); }};

// Gives false for an empty id and for the player's own server, so only the id of another server
// counts.
bool CCMultiBattleDialog::isNeedShowServerId(const std::string& serverId) {
    return !serverId.empty() && !isOwnServer(serverId);
}

void CCMultiBattleDialog::notice(const std::string& text, const char* color) {
    m_notices->showMsgCont(text, color, {400, 240});
}

void CCMultiBattleDialog::load() {
    // An empty stage also stops `OnTick`, so a finished countdown can't start a second load before
    // the replies arrive.
    m_lobby.stage.reset();
    m_lobby.countdownTimestamp = m_lobby.countdownTimestampReal = 0;
    G::s_crossServerAllCorpsInfo.clear();
    G::s_crossServerCorpsMatchList.clear();
    request(
        Packet_C2S_CrossServerAllCorpsInfo{},  // after any of the replies below, the lobby knows the stage
        oneOf({S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, S_2_C_BATTLE_FAILED}));
    // If no answer arrives, a visible lobby asks again. An empty lobby closes, because it takes all touches and has no
    // close button.
    whenLost(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, [this] { m_countdownLabel ? load() : Close(); });
}
void CCMultiBattleDialog::rebuild() {
    // `Refresh` replaces the search field, so save its text first. `addTeamList` puts it into the
    // new field.
    if (m_searchField) m_typed = m_searchField->getText();
    if (m_lobby.stage) Refresh();
}

// A case that ends in `break` leads to the rebuild at the end. A case that returns skips it, for
// example because it only shows a text.
bool CCMultiBattleDialog::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_CORPS_RECORD:
            if (G::s_crossServerCorpsRecord.result != 0)
                notice(game_str("multibattle.text31"), "0x00ff00");
            else
                notice(game_str("multibattle.text32"), "0xff0000");
            return true;
        case S_2_C_CROSS_SERVER_CORPS_CD_INFO: showCoolDown(); return true;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK:
            // No rebuild is needed, because the list is read only when the player clicks Ranking.
            m_lobby.rankList = G::s_crossServerCorpsBattleRank.teams;
            return true;
        case S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE:
            debugLog("S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE.......,refreshing all....");
            // Until the stage is known, the list of teams may still be arriving. `load` would delete the parts that
            // have arrived, without requesting them again.
            if (m_lobby.stage) load();
            return true;

        case S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE:
            if (!m_lobby.updatePlayerState()) return false;
            break;
        case S_2_C_CROSS_SERVER_ALL_CORPS_INFO: m_lobby.updateTeams(); break;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME: m_lobby.updateCountdown(); break;
        case S_2_C_CROSS_SERVER_CORPS_INFO:
            // While the lobby is loading, ignore this team until the first part of the team list has arrived. The list
            // will contain newer data.
            if (!m_lobby.stage && G::s_crossServerAllCorpsInfo.empty()) return true;
            m_lobby.mergeTeam(G::s_crossServerCorpsInfo.team);
            break;
        case S_2_C_CROSS_SERVER_CORPS_MATCH_LIST: m_lobby.updateSchedule(); break;
        case S_2_C_CROSS_SERVER_CORPS_OTHER:
            m_lobby.updateOtherPage();
            // Each page that arrives requests the next one until `totalCount` is reached. For
            // example, a reply with `firstIndex` 0 asks for page 0 + 2 = 2, which begins at index
            // `TeamsPerPage`. With `ownListOnly` this chain stays off, and `turnPage` requests
            // single pages instead.
            if (const auto& other = G::s_crossServerCorpsOther;
                !m_lobby.ownListOnly && other.firstIndex + LobbyModel::TeamsPerPage < other.totalCount)
                askForPage(other.firstIndex / LobbyModel::TeamsPerPage + 2);
            break;
        case S_2_C_CROSS_SERVER_CORPS_DISS:
            if (m_lobby.dissolve(G::s_crossServerCorpsDiss.teamId)) AddTrigger(Dissolved, true);
            break;
        case S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO:
            // Only a player without a team has just joined one. The id is stored below, so a
            // repeated message doesn't announce the team again.
            if (G::s_crossServerCorpsPlayerState.teamId != 0) break;
            AddTrigger(Joined, true);
            G::s_crossServerCorpsPlayerState.teamId = G::s_crossServerCorpsPlayerInfo.playerInfo.teamId;
            m_lobby.updatePlayerState();
            break;
        case S_2_C_BATTLE_FAILED: failed();
    }
    rebuild();
    return true;
}

// Runs after `S_2_C_BATTLE_FAILED`. This message lacks the stage, so compute it from the time since the event began.
void CCMultiBattleDialog::failed() {
    constexpr int Day = 24 * 3600;
    const int32_t elapsed = int32_t(CCDataUitls::serverTime() - G::s_crossServerCorpsInfoStu.startTime);
    // The limits belong to the later stage: 172799 seconds still give `SignUp`, 172800 (two days)
    // give `BeforeMatch`, and 1036800 (twelve days) give `Over`.
    m_lobby.stage = elapsed < 2 * Day    ? LobbyModel::SignUp
                    : elapsed < 12 * Day ? LobbyModel::BeforeMatch
                                         : LobbyModel::Over;
    AddTrigger(Failed, true);
}
// Runs when the player answers the dialog that the `Failed` trigger has opened. For other reasons
// the lobby stays open, in the stage that `failed` has computed.
void CCMultiBattleDialog::OnConfirmDialog(int) {
    if (G::battleFailed.reason == 7) Close();
}

// Shows why the server has refused to create a team, to join one or to fetch the record. For
// example, 3725 seconds leave 125 after the full hour, so the text gets 2 minutes and 5 seconds. A
// kind other than 0, 1 or 2 shows nothing.
void CCMultiBattleDialog::showCoolDown() {
    const auto& told = G::s_crossServerCorpsCdInfo;
    // Use `refuse` instead of `notice`. Otherwise the team's dialog, which lies above this one, would hide the text.
    if (told.kind == 0) refuse("multibattle.text35");
    // The hours are dropped on purpose: both texts have only minutes and seconds.
    if (told.kind == 1 || told.kind == 2)
        refuse(told.kind == 1 ? "multibattle.text33" : "multibattle.text40", told.leftSeconds % 3600 / 60,
               told.leftSeconds % 60);
}

void CCMultiBattleDialog::OnTrigger(int id, const Json::Value&) {
    switch (id) {
        case Joined: return notice(game_str("multibattle.text34"), "0x00ff00");
        case Dissolved: return notice(game_str("multibattle.text37"), "0x00ff00");
        case Left: return notice(game_str("multibattle.text39"), "0x00ff00");
        case Failed: addConfirmDialogToScene(1, game_str("multibattle.text43")); return;
        // The new list can have a different length, so add the saved distance to its own minimum
        // offset.
        case Scrolled: m_list->setContentOffset({0, m_list->minOffset().y + m_scrolled});
    }
}

void CCMultiBattleDialog::OnTick() {
    if (!m_countdownLabel || !m_lobby.stage) return;

    const LobbyModel::Stage stage = *m_lobby.stage;
    const int64_t now = CCDataUitls::serverTime();
    int64_t left = m_lobby.countdownTimestamp - now;
    if (stage == LobbyModel::BeforeMatch && left < 0) {
        // Once the announced time has passed, count down to 22:00 of the same day. At 21:30:15
        // this gives 3600 - 1800 - 15 = 1785 seconds. After 22:00 the result is negative, and the
        // label keeps its last text.
        const tm today = CCDataUitls::localDate(now);
        left = (22 - today.tm_hour) * 3600 - today.tm_min * 60 - today.tm_sec;
    }
    if (left >= 0 && stage != LobbyModel::Match)
        m_countdownLabel->setString(CCDataUitls::getTimeHourStr(int32_t(left)));
    int32_t& state = G::s_crossServerCorpsPlayerState.state;
    // In the last hour of the sign-up, change the shared player state here, without waiting for a
    // message from the server. With 3600 seconds left it is still `CorpsSignUp`, with 3599 it
    // becomes `CorpsLastHour`.
    if (stage == LobbyModel::SignUp && left >= 0 && left < 3600 && state == CorpsSignUp) state = CorpsLastHour;

    // `load` sets this time to 0, which means that no end is known yet.
    if (m_lobby.countdownTimestampReal <= 0 || stage == LobbyModel::Over) return;
    if (m_lobby.countdownTimestampReal <= now) {
        debugLog("time countdown end,refreshing all....");
        load();
    } else if (stage == LobbyModel::BeforeMatch && m_lobby.countdownTimestampReal - now <= LobbyModel::MatchSeconds) {
        // The new stage makes the condition above false, so the rebuild for the match happens once
        // and not at each tick.
        m_lobby.stage = LobbyModel::Match;
        rebuild();
    }
}

void CCMultiBattleDialog::OnClick(int tag) {
    switch (tag) {
        case Rules:
        case RulesBelow: CCMultiBattleInstructionDialog::addDialogToScene(this); return;
        case CloseButton: return Close();
        case OwnTeam:
            // The button stays on the screen during a reload, when the stage is empty, so check
            // both values before using them.
            if (m_lobby.signedInfo && m_lobby.stage)
                make<CCMultiBattleTeamInfoDialog>(*m_lobby.signedInfo, *m_lobby.stage)->open(this);
            return;
        case OwnCountry:
            m_lobby.ownCountryOnly = !m_lobby.ownCountryOnly;
            if (!m_lobby.ownListOnly) askForPage(1);
            return filterChanged();
        case OwnList:
            m_lobby.ownListOnly = !m_lobby.ownListOnly;
            tick(m_ownListBox, m_lobby.ownListOnly);
            askForPage(1);  // the server sends the teams of other servers page by page
            // When the box is switched on, the list waits for the server's page, whose arrival
            // rebuilds the lobby. When it is switched off, show the teams already known at once,
            // while the pages arrive one after another.
            if (!m_lobby.ownListOnly) filterChanged();
            return;
        case Search:
            // Don't search an empty list. But if an earlier search has emptied it, the player must be able to search
            // again.
            if (m_lobby.page.empty() && m_lobby.searchName.empty()) return;
            m_lobby.searchName = m_searchField->getText();
            // Empty the field before the rebuild, which would otherwise copy the text into the new
            // field. The filter itself stays in `searchName`.
            m_searchField->setText("");
            return filterChanged();
        case Create: CCMultiBattleCreateTeamDialog::addDialogToScene(this); return;
        case PreviousPage: return turnPage(-1);
        case NextPage: return turnPage(1);
        case Ranking: make<CCMultiBattleRankDialog>(m_lobby.rankList)->open(this); return;
        case Record:
            return request(Packet_C2S_CrossServerCorpsRecord{},
                           oneOf({S_2_C_CROSS_SERVER_CORPS_RECORD, S_2_C_CROSS_SERVER_CORPS_CD_INFO}));
        default: openShortcut(tag);
    }
}

// Sends one request at a time, because a player can be in only one team.
void CCMultiBattleDialog::join(int32_t teamId) {
    if (!isAsking(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO))
        request(Packet_C2S_CrossServerCorpsPlayerJion{teamId},
                oneOf({S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, S_2_C_CROSS_SERVER_CORPS_CD_INFO, S_2_C_BATTLE_FAILED}));
}

// A new filter can change the number of pages, so start again at the first page and at the top of
// the list.
void CCMultiBattleDialog::filterChanged() {
    m_list = nullptr;
    m_lobby.setCorpsInfoByPage(1);
    rebuild();
}
void CCMultiBattleDialog::turnPage(int step) {
    // The server has these pages, so only request one here. The page changes when the reply
    // arrives. On page 1, a step back asks for page 1 again.
    if (m_lobby.ownListOnly) return askForPage(std::max(1, m_lobby.pageOrder + step));
    m_list = nullptr;
    m_lobby.setCorpsInfoByPage(m_lobby.pageOrder + step);
    // Turning a page changes only the list and the page number, so a full rebuild isn't needed.
    // The label reads `pageOrder`, which must be set before.
    RefreshView(0);
    refreshPageOrderInfo();
}
// Pages count from 1, but the server expects the index of the first team: page 1 becomes index 0,
// and page 3 becomes twice `TeamsPerPage`.
void CCMultiBattleDialog::askForPage(int page) {
    send(Packet_C2S_CrossServerCorpsOther{m_lobby.ownCountryOnly, (page - 1) * LobbyModel::TeamsPerPage});
}

void CCMultiBattleDialog::openShortcut(int tag) {
    switch (tag) {
        case Formation: return CCDialogBase1::openTab(Tab::Formations, 60);
        case Strengthen: return Openers::openSmithy();
        case Soul: return Openers::openSouls();
        case Etch: return Openers::openEtching(*this);
    }
}
