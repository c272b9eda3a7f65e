// Functions for the screens of the cup tournament.
#pragma once
#include <ctime>
#include <map>

#include "net/messages/cup_tournament.h"
#include "net/messages/events.h"
#include "ui/Widgets.h"

namespace Competition {

// Notification that closes every open `CompetitionPopup`. The main dialog posts it when its countdown ends, or when
// it switches between the tournament on the player's own server and the one between servers.
inline constexpr char StageEnded[] = "CCCompetitionDialog::InitFirst";
inline constexpr ccColor3B Ash{193, 188, 172};

// True if the screens show the tournament between servers. If the player's own server has one at the same time, they
// show that one instead.
bool isAcrossServers();
Protocol::Packet_S2C_CompetitionStatus& status();
int64_t now();  // the server's time, in seconds since 1970
template <class Message>
void send(const Message& message) {
    if (isAcrossServers())
        Protocol::send(Protocol::CrossServerCompetition<Message>{message});
    else
        Protocol::send(message);
}
// Use this instead of `send` for messages that cost something. Otherwise a double tap could pay twice.
template <class Message>
void request(Widgets& screen, const Message& message, uint32_t reply, const Callback<>& done) {
    if (isAcrossServers())
        screen.request(Protocol::CrossServerCompetition<Message>{message}, {reply}, done);
    else
        screen.request(message, {reply}, done);
}

// A stage of the tournament. The client computes the calendar itself, in the device's time zone.
struct Stage {
    // Stage 0 is the sign-up, 1 the wait after it, 2 the qualifying rounds, and 4 the round of 128 with the wait for
    // it. Stage 3 doesn't exist. From 5 to 16, an odd stage is the wait for a round, and the next stage is the round.
    enum { SignUp, Qualifying = 2, Of32 = 7, Over = 17 };
    int number = SignUp;
    int match = 0;  // number of the match that begins when the countdown ends; 0 during the sign-up
    int round = 0;  // number of the qualifying round, in the stages 1 and 2
    int64_t refreshTime = -1;
    std::array<tm, 7> days{};

    static Stage at(int64_t time, int64_t startTime, uint32_t signupNum, bool isLocal);
    int roundInProgress(int roundCount) const;
};

uint8_t getProperLvlRangeType();
std::string getCurrrentRoundName(int round, int roundCount);
bool isNeedShowServerId(const std::string& serverId);
std::string nameWithServer(const std::string& name, const std::string& serverId);

struct Amount {
    int type, value, perLevel;
    int64_t total() const;
};
// The keys are the rounds: 0 for all qualifying rounds, 7 for the final and 8 for its winner.
std::map<int, std::vector<Amount>> roundRewards();
std::vector<Amount> getCheerCost(int round, int roundCount);
std::string cheerCostText(int round, int roundCount);

void askForRecords(uint8_t lvlRangeType);
// Returns 0 if there is no such record. `game` counts from 1.
uint64_t getReportIdBy(const std::string& serverId, const std::string& name, int round, int game);
void replay(uint64_t reportId);

// Joins small pictures into a title. Codes 1 to 9 stand for the digits 1 to 9, 10 for the digit 0, 11 to 19 for the
// pictures d898_1.png to d898_9.png, and any other code for a gap.
CCNode* JoinSpriteFrame(const std::vector<int>& codes);

}  // namespace Competition
