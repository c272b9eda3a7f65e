// The roles that were made or played on this device. Without this list, a role could get lost: until the account
// service has bound it to an account, only its login name leads to it. `web/CCGameHttp.h` explains these words.
#pragma once
#include "app/GameUserData.h"

struct DeviceRole {
    std::string account;      // the account that has made the role, or "" for a guest's role
    bool isBound = false;     // true if the account service has confirmed that the role belongs to an account
    GameBindPlayerInfo info;  // as it was when the role was played last
};

namespace DeviceRoles {
std::vector<DeviceRole> all();  // the role that was played last comes first

// Returns the owner of the roles that the current account makes: its name, or "" for a guest. An account that the game
// has registered for a guest by itself counts as a guest, too. He doesn't know its password, so his roles must stay
// available if he chooses another account.
std::string owner();
// True if the current account can play this role without the account service.
bool isOpen(const DeviceRole& role);

// Call `make` before the server creates a role, and `play` when the player has entered the city with it. `play` returns
// false if the role must still be bound to the player's account.
void make(const GameBindPlayerInfo& info);
bool play(const GameBindPlayerInfo& info);
void setBound(const std::string& loginName, const std::string& serverId);
void remove(const std::string& loginName, const std::string& serverId);
void removeOwn();  // removes all roles of the current account
}  // namespace DeviceRoles
