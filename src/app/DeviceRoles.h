// The roles that were made or played on this device. Without this list, a role could get lost: until the account
// service has bound it to an account, only its login name leads to it. `web/CCGameHttp.h` explains these words.
#pragma once
#include "app/GameUserData.h"

struct DeviceRole {
    std::string account;      // the account that has made the role, or "" if the player had none
    bool isGuests = false;    // true if this account was not registered then
    bool isBound = false;     // true if the account service has confirmed that the role belongs to an account
    GameBindPlayerInfo info;  // as it was when the role was played last
};

namespace DeviceRoles {
std::vector<DeviceRole> all();  // the role that was played last comes first

// The game registers a channel's account by itself, with this password.
std::string channelPassword(const std::string& account);
bool isChannelAccount(const std::string& account, const std::string& password);

// Returns the `account` of the role with this login name. If there is no such role, the channel has just logged the
// player in, and the login name is the name of his account.
std::string accountOf(const std::string& loginName);
// Returns the `account` of the roles that the player makes now.
std::string owner();
// True if the player can play this role without the account service. A guest who registers an account by hand keeps his
// roles. But another player, whom the channel logs in on the same device, doesn't get them.
bool isOpen(const DeviceRole& role);

// Call `make` before the server creates a role, and `play` when the player has entered the city with it. `play` returns
// false if the role must still be bound to the player's account.
void make(const GameBindPlayerInfo& info);
bool play(const GameBindPlayerInfo& info);
void setBound(const std::string& loginName, const std::string& serverId);
void remove(const std::string& loginName, const std::string& serverId);
void removeOwn();  // removes all roles of the current account
}  // namespace DeviceRoles
