#include "state/Identity.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Json.h"
#include "state/GlobelValue.h"

using User = GameUserData;
using Identity::Role, Identity::Roles;

// A role that was played on this device. Until the account service has bound it to an account, only its login name
// leads to it.
struct KnownRole {
    std::string account;   // to which the role belongs, or "" if it is a guest's
    bool isBound = false;  // true if the account service knows this
    Role info;             // as it was when the role was played last
};
// What the device remembers about its players.
struct Memory {
    std::vector<KnownRole> roles;   // the role that was played last comes first
    std::string account, password;  // used last on this device
    // The last login name that the game has stored. Without a value, an older version of the game has played last.
    std::optional<std::string> loginName;
    // The game has begun to register these accounts. Their players may have made the guests' roles.
    std::set<std::string> newAccounts;
    std::string oldAccount;  // registered by an older version, which also did this for guests
    // The last new login name of each account. If the game ends after the server has created a role, but before the
    // player enters the city, only this name leads to the role.
    std::map<std::string, std::string> newNames;
};

// The Java application stores texts only with this pair of functions, which also keep times.
static constexpr const char *Key = "identity", *Getter = "getDayOnelieTime", *Setter = "setDayOnelieTime";

static const std::string& loginNameOf(const Role& role) { return role[Role::LoginName]; }
static std::string passwordOf(const std::string& name) { return name + Settings::get("channel_password_suffix"); }
static bool isChannels(const std::string& account, const std::string& password) {
    return !account.empty() && password == passwordOf(account);
}
static std::string stored(const char* key) { return CCGameSysTools::getInfo(key); }

static Memory recall() {
    const Json::Value all = readJson(CCGameSysTools::jniGetValueByClassNameKey(Getter, Key));
    const auto text = [&](const char* name) { return jsonText(jsonField(all, name)); };
    Memory memory;
    memory.oldAccount = text("oldAccount");
    // Older versions stored the account's name apart.
    memory.account = jsonField(all, "account").isNull() ? stored("getVornId") : text("account");
    memory.password = stored("getVornPw");
    // Older versions could also store an empty password for the channel's account.
    const bool isChannels = jsonNumber(jsonField(all, "isChannels")) == 1 || memory.password.empty();
    if (isChannels && !memory.account.empty()) memory.password = passwordOf(memory.account);
    if (const Json::Value& name = jsonField(all, "loginName"); !name.isNull()) memory.loginName = jsonText(name);
    const Json::Value& newNames = jsonField(all, "newNames");
    for (const std::string& owner : newNames.getMemberNames()) memory.newNames[owner] = jsonText(newNames[owner]);
    for (const Json::Value& name : jsonField(all, "newAccounts")) memory.newAccounts.insert(jsonText(name));
    for (const Json::Value& row : jsonField(all, "roles")) {
        memory.roles.push_back({jsonText(jsonField(row, "account")), jsonNumber(jsonField(row, "isBound")) == 1, {}});
        for (const Json::Value& field : jsonField(row, "info"))
            memory.roles.back().info.fields.push_back(jsonText(field));
    }
    return memory;
}
// Stores the changed memory at the end of its life. Nearly all of it is one text, so it stays consistent even if the
// game is killed. Only the password is stored apart, because the Java application can encrypt it. Store it first: if
// the game is killed before it has stored the text, the channel's account still works, because its password follows
// from its name.
struct Change : Memory {
    Change() : Memory(recall()) {}
    ~Change() {
        Json::Value all(Json::objectValue);
        if (loginName) all["loginName"] = *loginName;
        all["account"] = account;
        all["isChannels"] = int(::isChannels(account, password));
        for (const std::string& name : newAccounts) all["newAccounts"].append(name);
        all["oldAccount"] = oldAccount;
        for (const auto& [owner, name] : newNames) all["newNames"][owner] = name;
        for (const auto& [owner, isBound, info] : roles) {
            Json::Value& row = all["roles"].append(Json::Value());
            row["account"] = owner;
            row["isBound"] = int(isBound);
            for (const std::string& field : info.fields) row["info"].append(field);
        }
        CCGameSysTools::setInfo("setVornPw", password);
        CCGameSysTools::jniSetValueByClassNameKeyValue(Setter, Key, writeJson(all));
        CCGameSysTools::setInfo("setVornId", account);  // a copy for the Java application
    }
    void keepAccount() { account = User::s_vornId, password = User::s_vornPw; }
    void forgetAccount() { account.clear(), password.clear(); }
};

void Identity::use(const std::string& account, const std::string& password) {
    if (account != User::s_vornId) User::s_bindServerInfo.clear(), User::s_lastLoginData.clear();
    User::s_vornId = account;
    User::s_vornPw = password;
    User::s_isLogined = !account.empty() || !stored("getServerId").empty();  // true if he has played before
}
bool Identity::isChannels() { return ::isChannels(User::s_vornId, User::s_vornPw); }

// True if the game has stored this login name. Otherwise it comes from the channel.
static bool isStoredByGame(const Memory& memory, const std::string& loginName) {
    // Older versions have stored a server together with the login name.
    if (!memory.loginName) return !stored("getServerId").empty();
    if (loginName == memory.loginName) return true;
    for (const auto& [owner, name] : memory.newNames)
        if (loginName == name && loginName != owner) return true;
    // If the game was killed while it stored a role, this can be the login name of another role of the last player.
    return std::ranges::any_of(memory.roles, [&](const KnownRole& role) {
        return role.account == memory.roles.front().account && loginNameOf(role.info) == loginName &&
               loginName != role.account;
    });
}
void Identity::recognise() {
    if (!User::s_vornId.empty() && !isChannels()) return;
    const std::string loginName = stored("getAccountInfo");
    const Memory memory = recall();
    if (!memory.loginName && ::isChannels(memory.account, memory.password)) Change().oldAccount = memory.account;
    if (loginName.empty() || loginName == memory.account || isStoredByGame(memory, loginName))
        use(memory.account, memory.password);
    else
        use(loginName, passwordOf(loginName));
}
bool Identity::needsLastRole() {
    return !recall().loginName && !stored("getServerId").empty() && !stored("getAccountInfo").empty();
}
void Identity::learnLastRole(const Roles& roles) {
    const auto last = std::ranges::find(roles, stored("getAccountInfo"), loginNameOf);
    // If the player has no role with this login name, the channel has just logged somebody else in.
    Change().loginName = last == roles.end() ? "" : loginNameOf(*last);
    if (last != roles.end() && User::s_vornId.empty()) Change().roles.push_back({"", false, *last});
    recognise();
}
void Identity::store() { Change().keepAccount(); }
void Identity::keep() {
    store();
    Change().loginName = User::s_vornId;
    // Replace the last player's login name and server. Otherwise the game would take his login name for a new login by
    // the channel, and the new player would begin on the last one's server.
    CCGameSysTools::setInfo("setAccountInfo", User::s_vornId);
    CCGameSysTools::setInfo("setServerId", "");
}
void Identity::markNew() {
    Change memory;
    if (std::ranges::count(memory.roles, User::s_vornId, &KnownRole::account)) return;  // it was registered earlier
    memory.newAccounts.insert(User::s_vornId);
    // He may be a guest for whom an older version has registered an account. But if the channel has logged him in, it
    // has probably logged the old account's player in, too.
    for (KnownRole& role : memory.roles)
        if (role.account == memory.oldAccount && !isChannels()) role = {"", false, role.info};
}
void Identity::loseChannelsName() {
    Change memory;
    // If the account service has ever listed a role for this account, the name is his. Then the service has a fault.
    for (const KnownRole& role : memory.roles)
        if (role.account == User::s_vornId && role.isBound) return;
    memory.loginName = stored("getAccountInfo");
    // If the channel's login was late, a new role belongs to this account, which the player will never get. Otherwise
    // he could not see the role any more.
    for (KnownRole& role : memory.roles)
        if (role.account == User::s_vornId) role.account.clear();
    // Don't use another player's account, which the channel has logged in, too.
    if (::isChannels(memory.account, memory.password)) memory.forgetAccount();
    use(memory.account, memory.password);
}
void Identity::forget() {
    Change memory;
    memory.loginName = "";
    memory.forgetAccount();
    use("", "");
}

static auto find(std::vector<KnownRole>& roles, const std::string& loginName, const std::string& serverId) {
    return std::ranges::find_if(roles, [&](const auto& one) {
        return one.info[Role::LoginName] == loginName && one.info[Role::ServerId] == serverId;
    });
}

Roles Identity::rolesOn(const std::string& serverId, Roles listed, bool isComplete) {
    std::erase_if(listed, [](const Role& role) { return !owns(role); });
    for (const auto& [account, isBound, role] : recall().roles) {
        const bool isMissing = account == User::s_vornId && !(isBound && isComplete);
        if (role[Role::ServerId] == serverId && (isMissing || account.empty()) &&
            !std::ranges::count(listed, loginNameOf(role), loginNameOf))
            listed.push_back(role);
    }
    return listed;
}
bool Identity::owns(const Role& role) {
    Memory memory = recall();
    const auto known = find(memory.roles, role[Role::LoginName], role[Role::ServerId]);
    return known == memory.roles.end() || known->account == User::s_vornId;
}
std::string Identity::lastServer() {
    const Memory memory = recall();
    for (const KnownRole& role : memory.roles)
        if (role.account == User::s_vornId || (role.account.empty() && memory.newAccounts.contains(User::s_vornId)))
            return role.info[Role::ServerId];
    return memory.account == User::s_vornId ? stored("getServerId") : "";
}
std::string Identity::reserveLoginName(const std::string& serverId) {
    recognise();  // The channel may have logged him in since the list of servers opened.
    Change memory;
    const auto isFree = [&](const std::string& name) {
        return !name.empty() && find(memory.roles, name, serverId) == memory.roles.end();
    };
    std::string &name = memory.newNames[User::s_vornId], &guests = memory.newNames[""];
    // The last new name comes first, because the game may have ended before it knew the role. A new account's player
    // may be the guest who has made this role.
    if (name.empty() && memory.newAccounts.contains(User::s_vornId) && isFree(guests)) name.swap(guests);
    if (isFree(name)) return name;
    // If the player has typed his account, the stored login name may be the channel's. But an older version of the game
    // has stored the login name of his role. In "kepvinq", players can have several roles on a server.
    const bool isOwn =
        (User::s_vornId.empty() || isChannels() || !memory.loginName) && G::current_chanel_flag != "kepvinq";
    const std::string last = isOwn ? stored("getAccountInfo") : "";
    return name = isFree(last) ? last : stored("getNewAccountInfo");
}

const std::string& Identity::payer() { return User::s_vornId.empty() ? User::s_loginname : User::s_vornId; }

void Identity::takeGuestsRoles() {
    Change memory;
    for (KnownRole& role : memory.roles)
        if (role.account.empty()) role.account = User::s_vornId;
    if (std::string& guests = memory.newNames[""]; !guests.empty()) memory.newNames[User::s_vornId].swap(guests);
    memory.newAccounts.clear();
}
void Identity::plays(const Role& info) {
    // The channel may have logged the player in while he made this role. But if he plays an older role, keep the
    // account with which he has chosen it. Otherwise the role's owner could get the wrong account at the next start.
    if (Memory memory = recall(); find(memory.roles, info[Role::LoginName], info[Role::ServerId]) == memory.roles.end())
        recognise();
    if (!owns(info) && recall().newAccounts.contains(User::s_vornId)) takeGuestsRoles();
    {
        Change memory;
        memory.keepAccount();
        memory.loginName = info[Role::LoginName];
        KnownRole role{User::s_vornId, false, info};
        const auto known = find(memory.roles, info[Role::LoginName], info[Role::ServerId]);
        if (known != memory.roles.end()) {
            role = {known->account, known->isBound, info};
            memory.roles.erase(known);
        } else if (!rolesOn(info[Role::ServerId], {}, true).empty()) {
            memory.newAccounts.erase(User::s_vornId);  // He could have chosen the guest's role, so it isn't his.
        }
        memory.roles.insert(memory.roles.begin(), role);
    }
    CCGameSysTools::setInfo("setAccountInfo", info[Role::LoginName]);
    CCGameSysTools::setInfo("setServerId", info[Role::ServerId]);
}
void Identity::belongs(const Role& info, const std::string& account) {
    Change memory;
    const auto role = find(memory.roles, info[Role::LoginName], info[Role::ServerId]);
    (role == memory.roles.end() ? memory.roles.emplace_back() : *role) = {account, true, info};
}
Roles Identity::unbound() {
    Roles roles;
    for (const auto& [account, isBound, role] : recall().roles)
        if (!isBound && !account.empty() && account == User::s_vornId) roles.push_back(role);
    return roles;
}

void Identity::remove(const std::string& loginName, const std::string& serverId) {
    Change memory;
    const auto role = find(memory.roles, loginName, serverId);
    if (role != memory.roles.end()) memory.roles.erase(role);
    // Otherwise his next role would be the deleted one.
    std::erase_if(memory.newNames, [&](const auto& name) { return name.second == loginName; });
}
void Identity::removeOwn() {
    Change memory;
    std::erase_if(memory.roles, [](const KnownRole& role) { return role.account == User::s_vornId; });
}
