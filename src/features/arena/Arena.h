// Functions that the dialogs of the arena share.
#pragma once
#include <json/forwards.h>

#include "net/messages/arena.h"
#include "state/CCDataUitls.h"
#include "state/Reward.h"
#include "ui/Widgets.h"

namespace Arena {

// Sends the message to the arena of the player's own server. If only the arena across servers is open, sends it there.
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

int32_t now();                              // the server's time; the device's until the first visit to the arena
std::string timeSince(int32_t battleTime);  // a text like "5 min ago"
// Returns the power of a general in the arena, or 0 if the player doesn't have this general.
int32_t powerOf(uint32_t generalId);

// `perLevel` multiplies the value by the level of the player's main building.
Reward reward(int type, int value, bool perLevel);
// The server's settings for the arena: points, and the rewards of each band of ranks.
Json::Value config();
std::vector<Reward> rewardsOf(uint32_t rank);

// If `player` is from another server, returns a text with the name of his server, like "[Red Cliffs] ". Otherwise
// returns "". `key` is the key of the text.
std::string serverOf(const Protocol::AthleticsPlayer& player, const char* key);

// Replays a duel. When the player closes it, replays the battle that followed, if `screen` is still open.
void replay(CCNode* screen, uint64_t duelReportId, uint64_t battleReportId, const std::string& result = "");
void replay(CCNode* screen, const std::string& host, const std::string& duel, const std::string& battle,
            const std::string& result);
void replayDuel(uint64_t reportId);
void replayBattle(uint64_t reportId);

}  // namespace Arena
