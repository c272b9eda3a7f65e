// Decides who is playing, and which roles are his. `web/CCGameHttp.h` explains accounts, login names and roles.
//
// Who is playing?
//     1. The account that he has typed since the start.
//     2. The channel's account, if the channel has logged somebody in since the game was played last.
//     3. The account that was used last on this device.
//     4. Otherwise he is a guest, who has no account.
//
// Whose is a role?
//     - A new role belongs to the player who makes it: to his account, or to the guests of this device.
//     - If the account service lists a role for an account, the role belongs to this account.
//     - Everybody on the device sees the guests' roles, and may play them. They still belong to the guests.
//     - If a new account is registered and its player then chooses a guest's role, all guests' roles become his. But if
//       he makes a new role beside a guest's one, he is somebody else.
//
// Change `GameUserData::s_vornId`, `s_vornPw` and `s_isLogined` only with these functions.
#pragma once
#include "state/GameUserData.h"

namespace Identity {
using Role = GameBindPlayerInfo;
using Roles = std::vector<Role>;

// Finds out who is playing, and makes his account the current one. Call it again before each login, because the channel
// may have logged him in meanwhile.
void recognise();
// True if an older version of the game has played last. It stored only the server and the login name of the last role.
// Then load the player's roles on this server, and pass them to `learnLastRole`.
bool needsLastRole();
void learnLastRole(const Roles& roles);
// Makes this the current account until the next start. A guest has no name.
void use(const std::string& account, const std::string& password);
void store();  // stores the current account and its password for the next start
// Call it when the account service has accepted an account that the player has typed. Like `store`, but also forgets
// which role was played last.
void keep();
// Call it before the current account is registered. If the player then chooses a guest's role, he is this guest.
void markNew();
// True if the current account is the channel's. The game registers such accounts by itself.
bool isChannels();
// Call it if the name of the channel's account belongs to somebody else at the account service. The player gets the
// account back that he has typed last, or is a guest.
void loseChannelsName();
// Forgets who has played. Call it when the player has left his account, or has changed it in the channel's menu.
void forget();

// Returns the roles that the player can see on a server. Pass the roles that the account service has listed, and false
// if it may have left some out.
Roles rolesOn(const std::string& serverId, Roles listed, bool isComplete);
bool owns(const Role& role);  // false if another player has made this role
// The server on which the player has played last, or "" if this device doesn't know it. If he has just registered his
// account, this is the server of the last guest.
std::string lastServer();
// Returns the login name with which the player makes a role on this server. Stores the name on the device, so that it
// stays the same until he has the role. Also calls `recognise`, which may change the current account.
std::string reserveLoginName(const std::string& serverId);
// The name under which he pays: a guest's login name, or else his account.
const std::string& payer();

// Call it when the player has entered the city with this role. Also stores his account and the role for the next start.
void plays(const Role& role);
// Call it when the account service has listed this role for an account.
void belongs(const Role& role, const std::string& account);
void takeGuestsRoles();  // gives all guests' roles to the current account
Roles unbound();         // the roles of the current account that the account service doesn't know yet
void remove(const std::string& loginName, const std::string& serverId);
void removeOwn();  // removes all roles of the current account
}  // namespace Identity
