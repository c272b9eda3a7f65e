// What the lobby of the team battle knows. Each update reads the message that `GlobelValue` keeps.
#pragma once
#include <optional>

#include "net/messages/team_battle.h"

// One of the ten rows of the own team's schedule.
struct ScheduleSlot {
    enum Stage { Unknown, Planned, Decided };  // a match without an opponent is decided, and has no report

    Stage stage = Unknown;
    std::string opponent;   // "[server]leader"
    std::string beginTime;  // "3-7 09:05"; the times and the index are only known of matches that were not fought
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

    std::optional<Stage> stage;                     // none until the server has told
    std::optional<Protocol::CorpsInfo> signedInfo;  // the player's team
    int64_t countdownTimestamp = 0;                 // what the lobby counts down to, by the server's clock
    int64_t countdownTimestampReal = 0;             // the end of the server's state
    std::vector<ScheduleSlot> schedule;             // empty until the matches are known
    Teams rankList;

    std::string searchName;  // a part of the leader's name
    bool ownCountryOnly = false;
    bool ownListOnly = true;  // else the teams of other servers follow the list
    int pageOrder = 0, totalPage = 0;
    Teams page;

    // False while the player's team is in no part of the list.
    bool updatePlayerState();
    void updateCountdown();
    // These two wait for the last part of their list.
    void updateTeams();
    void updateSchedule();
    void updateOtherPage();
    void mergeTeam(const Protocol::CorpsInfo& team);
    // True where it was the player's.
    bool dissolve(int32_t teamId);
    void setCorpsInfoByPage(int wanted);
    bool mayJoin(const Protocol::CorpsInfo& team) const;

private:
    void updateStage();

    Teams m_allCorpsInfo, m_otherTeams;
};
