/*
 * Turns the server's data in the G:: globals into what the lobby displays. Changes to the own
 * server's teams are written into the globals first, then pass through updateTeams and
 * setCorpsInfoByPage to the shown page. Teams of other servers are collected in m_otherTeams and
 * mixed in only while ownListOnly is false. The id of the player's team ties the parts together,
 * as both signedInfo and the schedule are derived from it.
 */
#include "features/team_battle/LobbyModel.h"

#include <cstdio>

#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/CCDataUitls.h"
#include "state/fightForce.h"
#include "state/isPlayer.h"
#include "state/team_battle.h"
#include "ui/Numbers.h"

using namespace Protocol;

static auto isTeam(int32_t id) {
    return [id](const CorpsInfo& team) { return team.teamId == id; };
}

// A state that isn't listed here leaves the stage unchanged.
void LobbyModel::updateStage() {
    switch (G::s_crossServerCorpsPlayerState.state) {
        case CorpsSignUp:
        case CorpsLastHour: stage = SignUp; break;
        case CorpsMatches: stage = BeforeMatch; break;
        case CorpsBattleOver: stage = Over;
    }
}

bool LobbyModel::updatePlayerState() {
    updateStage();
    updateSchedule();  // the schedule depends on the id of the player's team
    const int32_t ownId = G::s_crossServerCorpsPlayerState.teamId;
    std::optional<CorpsInfo> own;
    if (ownId != 0) {
        for (const auto& part : G::s_crossServerAllCorpsInfo)
            if (const auto team = std::ranges::find(part.teams, ownId, &CorpsInfo::teamId); team != part.teams.end())
                own = *team;
        // The stage is already updated here, while signedInfo keeps its old value until the list
        // contains the team.
        if (!own) return false;
    }
    signedInfo = own;
    return true;
}

void LobbyModel::updateCountdown() {
    const auto [state, remainSeconds] = G::s_crossServerCorpsBattleDownTime;
    countdownTimestampReal = CCDataUitls::serverTime() + remainSeconds;
    // During the matches the displayed countdown ends MatchSeconds before the real one: with 3000
    // seconds left, it ends in 600. A state outside this range leaves the displayed countdown as
    // it was.
    if (state >= CorpsSignUp && state <= CorpsBattleOver)
        countdownTimestamp = countdownTimestampReal - (state == CorpsMatches ? MatchSeconds : 0);
    // updateStage reads this state, so it must be stored first.
    G::s_crossServerCorpsPlayerState.state = state;
    updateStage();
}

void LobbyModel::updateTeams() {
    if (!isComplete(G::s_crossServerAllCorpsInfo)) return;
    m_allCorpsInfo.clear();
    // A team that has changed while the list was arriving may be in it twice. Keep the later entry.
    for (const auto& part : G::s_crossServerAllCorpsInfo)
        for (const CorpsInfo& team : part.teams) {
            std::erase_if(m_allCorpsInfo, isTeam(team.teamId));
            m_allCorpsInfo.push_back(team);
        }
    setCorpsInfoByPage(pageOrder);
}

// Rebuilds the shown page from the lists. The search name may match anywhere in the leader's name,
// and case matters.
void LobbyModel::setCorpsInfoByPage(int wanted) {
    const auto passes = [&](const CorpsInfo& team) {
        return team.leaderName.str().find(searchName) != std::string::npos &&
               (!ownCountryOnly || team.country == G::charInfo.country);
    };
    Teams teams;
    std::ranges::copy_if(m_allCorpsInfo, std::back_inserter(teams), passes);
    if (!ownListOnly)
        for (const CorpsInfo& team : m_otherTeams)
            if (passes(team) && std::ranges::none_of(m_allCorpsInfo, isTeam(team.teamId))) teams.push_back(team);
    totalPage = pageCount(teams.size(), TeamsPerPage);
    // std::clamp needs totalPage to be at least 1, even if no team passes. If a filter leaves 3
    // pages, page 7 becomes page 3.
    pageOrder = std::clamp(wanted, 1, totalPage);
    const auto shown = pageOf(teams, pageOrder, TeamsPerPage);
    page.assign(shown.begin(), shown.end());
}

// Adds a page of teams from other servers, for example page 3. If `ownListOnly` is true, the lobby doesn't show these
// teams, but turns to page 3 of its own server's teams.
void LobbyModel::updateOtherPage() {
    for (const CorpsInfo& team : G::s_crossServerCorpsOther.teams) {
        const auto known = std::ranges::find_if(m_otherTeams, isTeam(team.teamId));
        if (known == m_otherTeams.end())
            m_otherTeams.push_back(team);
        else
            *known = team;
    }
    // A firstIndex of 20 gives 20 / 10 + 1 = 3. With mixed lists the player stays on the current
    // page instead.
    setCorpsInfoByPage(ownListOnly ? G::s_crossServerCorpsOther.firstIndex / TeamsPerPage + 1 : pageOrder);
}

void LobbyModel::mergeTeam(const CorpsInfo& team) {
    auto& parts = G::s_crossServerAllCorpsInfo;
    if (parts.empty()) parts.push_back({-1, {}});
    bool isKnown = false;
    // The search goes on after a match, since updateTeams keeps the last copy of a team and an
    // outdated one there would win.
    for (auto& part : parts)
        if (const auto old = std::ranges::find(part.teams, team.teamId, &CorpsInfo::teamId); old != part.teams.end()) {
            *old = team;
            isKnown = true;
        }
    if (!isKnown) parts.back().teams.push_back(team);
    // The id must be set before updatePlayerState, which looks the team up by it to fill
    // signedInfo.
    if (isPlayer(team.leaderName, team.serverId)) G::s_crossServerCorpsPlayerState.teamId = team.teamId;
    updateTeams();
    updatePlayerState();
}

bool LobbyModel::dissolve(int32_t teamId) {
    const bool isOwn = teamId != 0 && teamId == G::s_crossServerCorpsPlayerState.teamId;
    if (isOwn) {
        // With the id at 0, updatePlayerState empties signedInfo without searching the list, which
        // may still contain the team at this point.
        G::s_crossServerCorpsPlayerState.teamId = 0;
        updatePlayerState();
    }
    bool wasListed = std::erase_if(m_otherTeams, isTeam(teamId)) > 0;
    for (auto& part : G::s_crossServerAllCorpsInfo)
        if (const auto team = std::ranges::find(part.teams, teamId, &CorpsInfo::teamId); team != part.teams.end()) {
            part.teams.erase(team);
            wasListed = true;
        }
    if (wasListed) updateTeams();
    return isOwn;
}

bool LobbyModel::mayJoin(const CorpsInfo& team) const {
    return !signedInfo && team.country == G::charInfo.country && team.needLevel <= G::mainLevel() &&
           team.needPower <= CCDataTools::resetFormationPower() && team.memberCount < CorpsInfo::MostMembers;
}

static std::string dayAndTimeOf(int64_t time) {
    const tm local = CCDataUitls::localDate(time);
    char text[48];
    snprintf(text, sizeof text, "%d-%d %02d:%02d", local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min);
    return text;
}

static ScheduleSlot slotOf(const CorpsMatchInfo& match) {
    const int32_t own = G::s_crossServerCorpsPlayerState.teamId;
    ScheduleSlot slot;
    if (match.firstTeam == own && match.secondTeam != 0)
        slot.opponent = "[" + match.secondServer.str() + "]" + match.secondLeader.str();
    else if (match.secondTeam == own && match.firstTeam != 0)
        slot.opponent = "[" + match.firstServer.str() + "]" + match.firstLeader.str();
    slot.reportId = match.reportId;
    const bool isFought = match.reportId != 0;
    if (!isFought) {
        slot.beginTime = dayAndTimeOf(match.beginTime);
        slot.beginTimestamp = match.beginTime;
        slot.matchIndex = match.matchIndex;
    }
    // A match with an opponent but no report is planned. Without an opponent it is decided at
    // once, and isWin becomes true because there is no report.
    slot.stage = isFought || slot.opponent.empty() ? ScheduleSlot::Decided : ScheduleSlot::Planned;
    if (slot.stage == ScheduleSlot::Decided) {
        slot.winner = match.winner;
        slot.isWin = !isFought || match.winner == own;
    }
    return slot;
}

void LobbyModel::updateSchedule() {
    if (!isComplete(G::s_crossServerCorpsMatchList)) return;
    schedule.clear();
    for (const auto& part : G::s_crossServerCorpsMatchList)
        std::ranges::transform(part.matches, std::back_inserter(schedule), slotOf);
    // Fills the schedule up with Unknown slots, so 3 matches are followed by 7 of them; matches
    // after the tenth are cut off.
    schedule.resize(ScheduleSlots);
}
