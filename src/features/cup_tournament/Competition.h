// What the screens of the cup tournament share: which edition is in force, its calendar, its rounds and its costs.
#pragma once
#include <ctime>
#include <map>

#include "net/messages/cup_tournament.h"
#include "net/messages/events.h"
#include "ui/Widgets.h"

namespace Competition {

// Posted when a stage has ended: whatever lies over the tournament closes.
inline constexpr char StageEnded[] = "CCCompetitionDialog::InitFirst";
inline constexpr ccColor3B Ash{193, 188, 172};

// The server's own tournament comes first while it goes on.
bool isAcrossServers();
Protocol::Packet_S2C_CompetitionStatus& status();
int64_t now();  // by the tournament's clock
template <class Message>
void send(const Message& message) {
    if (isAcrossServers())
        Protocol::send(Protocol::CrossServerCompetition<Message>{message});
    else
        Protocol::send(message);
}
// The same for whatever costs something.
template <class Message>
void request(Widgets& screen, const Message& message, uint32_t reply, const Callback<>& done) {
    if (isAcrossServers())
        screen.request(Protocol::CrossServerCompetition<Message>{message}, {reply}, done);
    else
        screen.request(message, {reply}, done);
}

// The game works the calendar out by itself. Its hours are those of the device.
struct Stage {
    // 0 sign-up, 1 and 2 the qualifying rounds, 4 the round of 128; from 5 on each round is awaited and then played.
    enum { SignUp, Qualifying = 2, Of32 = 7, Over = 17 };
    int number = SignUp;
    int match = 0;  // that the countdown runs to
    int round = 0;  // which of the qualifying rounds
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
// By the order of their rounds: 0 is every qualifying round, 7 the final and 8 its winner.
std::map<int, std::vector<Amount>> roundRewards();
std::vector<Amount> getCheerCost(int round, int roundCount);
std::string cheerCostText(int round, int roundCount);

void askForRecords(uint8_t lvlRangeType);
// 0 where there is no such record. Games count from 1.
uint64_t getReportIdBy(const std::string& serverId, const std::string& name, int round, int game);
void replay(uint64_t reportId);

// A title of small pictures: 1 to 10 are digits, 11 to 19 words, and any other is a gap.
CCNode* JoinSpriteFrame(const std::vector<int>& codes);

}  // namespace Competition
