#include "app/DeviceRoles.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "engine/Json.h"

using Info = GameBindPlayerInfo;
using Roles = std::vector<DeviceRole>;

// The Java application stores texts only with this pair of functions, which also keep times.
static constexpr const char *Key = "deviceRoles", *Getter = "getDayOnelieTime", *Setter = "setDayOnelieTime";

// Older versions of the game stored marks instead of the list. They can only be read for the last role.
static Roles readMarks() {
    const std::string loginName = CCGameSysTools::getInfo("getAccountInfo"),
                      serverId = CCGameSysTools::getInfo("getServerId"), account = CCGameSysTools::getInfo("getVornId");
    CCGameSysTools::jniInitValue(loginName, serverId);
    const auto isMarked = [](const std::string& mark) { return CCGameSysTools::jniGetValue(mark) == 1; };
    const bool isMadeHere = isMarked("ownedBy/" + (account.empty() ? loginName : account));
    if (!isMadeHere && !isMarked("playedBy/" + account)) return {};
    return {{account, !isMadeHere, {{serverId, loginName, loginName}}}};
}

Roles DeviceRoles::all() {
    const Json::Value list = readJson(CCGameSysTools::jniGetValueByClassNameKey(Getter, Key));
    if (!list.isArray()) return readMarks();
    Roles roles;
    for (const Json::Value& row : list) {
        DeviceRole& role = roles.emplace_back();
        role.account = jsonText(jsonField(row, "account"));
        role.isBound = jsonNumber(jsonField(row, "isBound"));
        for (const Json::Value& field : jsonField(row, "info")) role.info.fields.push_back(jsonText(field));
    }
    return roles;
}
static void store(const Roles& roles) {
    Json::Value list(Json::arrayValue);
    for (const auto& [account, isBound, info] : roles) {
        Json::Value& row = list.append(Json::Value());
        row["account"] = account;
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

std::string DeviceRoles::owner() {
    const std::string& account = GameUserData::s_vornId;
    const auto isGuests = [&](const DeviceRole& role) {
        return role.account.empty() && role.info[Info::LoginName] == account;
    };
    return std::ranges::any_of(all(), isGuests) ? "" : account;
}
bool DeviceRoles::isOpen(const DeviceRole& role) { return role.account.empty() || role.account == owner(); }

// Puts the role at the top of the list.
static bool keep(const Info& info, bool isNew) {
    Roles roles = DeviceRoles::all();
    const std::string owner = DeviceRoles::owner();
    DeviceRole role{owner, !isNew && !owner.empty(), info};
    if (const auto known = find(roles, info[Info::LoginName], info[Info::ServerId]); known != roles.end()) {
        if (known->account.empty()) role.account.clear();
        role.isBound = known->isBound && !isNew;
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
