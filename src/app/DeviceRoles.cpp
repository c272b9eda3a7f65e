/*
 * Keeps the list of this device's roles as a JSON text in the Java application's storage. No copy
 * stays in memory: each change reads the list with all(), alters it and writes it back whole with
 * store(). A login name together with a server id identifies a role. make() and play() share
 * keep(), which also decides whose role it is and whether it counts as bound.
 */
#include "app/DeviceRoles.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Json.h"

using Info = GameBindPlayerInfo;
using User = GameUserData;
using Roles = std::vector<DeviceRole>;

// The Java application stores texts only with this pair of functions, which also keep times.
static constexpr const char *Key = "deviceRoles", *Getter = "getDayOnelieTime", *Setter = "setDayOnelieTime";

// Older versions of the game stored marks instead of the list. They can only be read for the last role.
static Roles readMarks() {
    const std::string loginName = CCGameSysTools::getInfo("getAccountInfo"),
                      serverId = CCGameSysTools::getInfo("getServerId"), account = CCGameSysTools::getInfo("getVornId");
    // This must come before isMarked(), because it selects the player and server whose numbers are
    // read.
    CCGameSysTools::jniInitValue(loginName, serverId);
    const auto isMarked = [](const std::string& mark) { return CCGameSysTools::jniGetValue(mark) == 1; };
    const bool isMadeHere = isMarked("ownedBy/" + (account.empty() ? loginName : account));
    if (!isMadeHere && !isMarked("playedBy/" + account)) return {};
    // A role that was only played here, not made here, counts as bound.
    return {{account, account.empty(), !isMadeHere, {{serverId, loginName, loginName}}}};
}

Roles DeviceRoles::all() {
    const Json::Value list = readJson(CCGameSysTools::jniGetValueByClassNameKey(Getter, Key));
    // A stored empty list is an array too, so the marks are no longer consulted once store() has
    // written a list, even after the last role is removed.
    if (!list.isArray()) return readMarks();
    Roles roles;
    for (const Json::Value& row : list) {
        DeviceRole& role = roles.emplace_back();
        role.account = jsonText(jsonField(row, "account"));
        // A role without an account is a guest's, whatever the stored flag says.
        role.isGuests = role.account.empty() || jsonNumber(jsonField(row, "isGuests"));
        role.isBound = jsonNumber(jsonField(row, "isBound"));
        for (const Json::Value& field : jsonField(row, "info")) role.info.fields.push_back(jsonText(field));
    }
    return roles;
}
static void store(const Roles& roles) {
    // Starting as an array makes an empty list come out as [] and not as null, which all() would
    // answer with the old marks.
    Json::Value list(Json::arrayValue);
    for (const auto& [account, isGuests, isBound, info] : roles) {
        Json::Value& row = list.append(Json::Value());
        row["account"] = account;
        row["isGuests"] = int(isGuests);
        row["isBound"] = int(isBound);
        for (const std::string& field : info.fields) row["info"].append(field);
    }
    CCGameSysTools::jniSetValueByClassNameKeyValue(Setter, Key, writeJson(list));
}

static auto find(Roles& roles, const std::string& loginName, const std::string& serverId) {
    return std::ranges::find_if(roles, [&](const DeviceRole& role) {
        return role.info[Info::LoginName] == loginName && role.info[Info::ServerId] == serverId;
    });
}

std::string DeviceRoles::channelPassword(const std::string& account) {
    return account + Settings::get("channel_password_suffix");
}
bool DeviceRoles::isChannelAccount(const std::string& account, const std::string& password) {
    return password == channelPassword(account);
}

// If the login name occurs on several servers, the role nearest the top decides, which is the one
// played last.
std::string DeviceRoles::accountOf(const std::string& loginName) {
    for (const DeviceRole& role : all())
        if (role.info[Info::LoginName] == loginName) return role.account;
    return loginName;
}
std::string DeviceRoles::owner() {
    return accountOf(User::s_vornId.empty() ? CCGameSysTools::getInfo("getAccountInfo") : User::s_vornId);
}
bool DeviceRoles::isOpen(const DeviceRole& role) {
    const std::string player = owner();
    const bool isByHand = !User::s_vornId.empty() && !isChannelAccount(User::s_vornId, User::s_vornPw);
    // Suppose a guest's role belongs to "g1" and the player is now "p2". It is open if p2 typed a
    // password of his own, but closed if his password is the one that channelPassword() makes.
    return role.account.empty() || role.account == player || (role.isGuests && (player.empty() || isByHand));
}

// Puts the role at the top of the list.
static bool keep(const Info& info, bool isNew) {
    Roles roles = DeviceRoles::all();
    const std::string owner = DeviceRoles::owner();
    const bool isGuests = User::s_vornId.empty() || owner.empty();
    // This applies to a role that isn't in the list yet. With a registered player, play() stores
    // it as bound and make() as not bound. For a guest it is never bound.
    DeviceRole role{owner, isGuests, !isNew && !isGuests, info};
    if (const auto known = find(roles, info[Info::LoginName], info[Info::ServerId]); known != roles.end()) {
        // A guest's role keeps its old account even if the player has another one now. A role that
        // isn't a guest's passes to the current owner.
        role.isGuests = known->isGuests;
        if (known->isGuests) role.account = known->account;
        role.isBound = known->isBound && !isNew;
        // Removing the old entry before the insertion keeps the role from appearing twice. `known`
        // is invalid from here on, so its flags are copied first.
        roles.erase(known);
    }
    roles.insert(roles.begin(), role);
    store(roles);
    return role.isBound;
}
void DeviceRoles::make(const Info& info) { keep(info, true); }
bool DeviceRoles::play(const Info& info) { return keep(info, false); }

void DeviceRoles::setBound(const std::string& loginName, const std::string& serverId) {
    Roles roles = all();
    const auto role = find(roles, loginName, serverId);
    if (role == roles.end() || role->isBound) return;
    role->isBound = true;
    store(roles);
}
void DeviceRoles::removeOwn() {
    Roles roles = all();
    // The capture calls owner() once, before any role is erased. If the owner is empty, the roles
    // without an account are removed.
    std::erase_if(roles, [owner = owner()](const DeviceRole& role) { return role.account == owner; });
    store(roles);
}
void DeviceRoles::remove(const std::string& loginName, const std::string& serverId) {
    Roles roles = all();
    const auto role = find(roles, loginName, serverId);
    if (role == roles.end()) return;
    roles.erase(role);
    store(roles);
}
