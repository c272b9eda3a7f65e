// The data of the team battle's lobby. The `update…` functions read the server's data in `GlobelValue`.
#pragma once
#include <optional>

#include "net/messages/team_battle.h"

// A row of the lobby's schedule, for one match of the player's team.
struct ScheduleSlot {
    enum Stage { Unknown, Planned, Decided };  // a match without an opponent is decided, and has no report

    Stage stage = Unknown;
    std::string opponent;   // "[server]leader"
    std::string beginTime;  // "3-7 09:05"; times and index are set only for matches that haven't been fought
    int32_t beginTimestamp = 0, matchIndex = 0;
    int32_t winner = 0;
    bool isWin = false;
    uint64_t reportId = 0;
};

struct LobbyModel {
    using Teams = std::vector<Protocol::CorpsInfo>;
    enum Stage { SignUp, BeforeMatch, Match, Over };
    static constexpr int TeamsPerPage = 10, ScheduleSlots = 10;
    static constexpr int MatchSeconds = 2400;

    std::optional<Stage> stage;                     // empty while the lobby is loading
    std::optional<Protocol::CorpsInfo> signedInfo;  // the player's team
    int64_t countdownTimestamp = 0;                 // server time at which the displayed countdown ends; 0 if unknown
    int64_t countdownTimestampReal = 0;             // server time at which the sign-up or match ends; unused in `Over`
    std::vector<ScheduleSlot> schedule;             // empty until the matches are known
    Teams rankList;

    std::string searchName;  // a part of the leader's name
    bool ownCountryOnly = false;
    bool ownListOnly = true;  // false if the list also contains teams of other servers
    int pageOrder = 0, totalPage = 0;
    Teams page;

    // Updates the stage, the schedule and the player's team. False if the list of teams doesn't contain his team yet.
    bool updatePlayerState();
    void updateCountdown();
    // `updateTeams` and `updateSchedule` do nothing until the last part of their list has arrived.
    void updateTeams();
    void updateSchedule();
    void updateOtherPage();
    void mergeTeam(const Protocol::CorpsInfo& team);
    // Removes a team. True if it was the player's own.
    bool dissolve(int32_t teamId);
    void setCorpsInfoByPage(int wanted);
    bool mayJoin(const Protocol::CorpsInfo& team) const;

private:
    void updateStage();

    Teams m_allCorpsInfo, m_otherTeams;
};
