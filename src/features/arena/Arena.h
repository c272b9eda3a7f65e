// What the dialogs of the arena share.
#pragma once
#include <json/forwards.h>

#include "app/CCDataUitls.h"
#include "config/Reward.h"
#include "net/messages/arena.h"
#include "ui/Widgets.h"

namespace Arena {

// Requests go to the arena that is open, on the own server or across servers.
template <class Request>
void send(const Request& message) {
    if (CCDataUitls::isLocalArena())
        Protocol::send(message);
    else
        Protocol::send(Protocol::CrossServer<Request>{message});
}
template <class Request, class Done>
void request(Widgets* screen, const Request& message, uint32_t reply, Done done) {
    if (CCDataUitls::isLocalArena())
        screen->request(message, {reply}, done);
    else
        screen->request(Protocol::CrossServer<Request>{message}, {reply}, done);
}

int32_t now();                              // by the clock of the arena's server
std::string timeSince(int32_t battleTime);  // "5 minutes ago"
int32_t powerOf(uint32_t generalId);        // of one of the player's generals

Reward reward(int type, int value, bool perLevel);  // for each level of the main building
// The server's settings for the arena: points, and the rewards of each band of ranks.
Json::Value config();
std::vector<Reward> rewardsOf(uint32_t rank);

// "[s12] " before a player of another server, if the key has it so.
std::string serverOf(const Protocol::AthleticsPlayer& player, const char* key);

// Plays the fight of the two generals and, once the player has closed it, the battle of their armies. The screen that
// shows it has to stay open until then.
void replay(CCNode* screen, uint64_t duelReportId, uint64_t battleReportId, const std::string& result = "");
void replay(CCNode* screen, const std::string& host, const std::string& duel, const std::string& battle,
            const std::string& result);
void replayDuel(uint64_t reportId);
void replayBattle(uint64_t reportId);

}  // namespace Arena
