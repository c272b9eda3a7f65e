#include "peer/Peer.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <lua.hpp>
#include <unordered_map>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Files.h"
#include "engine/Rows.h"
#include "net/CCCmdS_2_CProcess.h"
#include "state/Reward.h"

namespace {

struct Kind {
    const char* name;
    size_t size;
    void (*write)(double value, char* to);
    double (*read)(const char* from);
};
template <class T>
constexpr Kind kind(const char* name) {
    return {name, sizeof(T),
            [](double value, char* to) {
                T number;
                if constexpr (std::is_floating_point_v<T>)
                    number = T(value);
                else
                    number = value < 0 ? T(int64_t(value)) : T(uint64_t(value));
                std::memcpy(to, &number, sizeof number);
            },
            [](const char* from) {
                T number;
                std::memcpy(&number, from, sizeof number);
                return double(number);
            }};
}
constexpr Kind kinds[] = {kind<int8_t>("i8"),   kind<uint8_t>("u8"),   kind<int16_t>("i16"), kind<uint16_t>("u16"),
                          kind<int32_t>("i32"), kind<uint32_t>("u32"), kind<int64_t>("i64"), kind<uint64_t>("u64"),
                          kind<float>("f32"),   kind<double>("f64")};
const Kind& kindAt(lua_State* lua, int index) {
    const std::string_view name = luaL_checkstring(lua, index);
    return *std::ranges::find_if(kinds, [&](const Kind& one) { return one.name == name; });
}

int number(lua_State* lua) {
    const Kind& kind = kindAt(lua, 1);
    char bytes[8];
    kind.write(luaL_checknumber(lua, 2), bytes);
    lua_pushlstring(lua, bytes, kind.size);
    return 1;
}
// Fields beyond the end of the message are read as zero.
int numberAt(lua_State* lua) {
    const Kind& kind = kindAt(lua, 1);
    size_t length;
    const char* bytes = luaL_checklstring(lua, 2, &length);
    const auto at = size_t(luaL_checkinteger(lua, 3)) - 1;
    lua_pushnumber(lua, at + kind.size <= length ? kind.read(bytes + at) : 0);
    lua_pushinteger(lua, lua_Integer(at + kind.size + 1));
    return 2;
}

std::string textAt(lua_State* lua, int index) {
    size_t length;
    const char* bytes = luaL_checklstring(lua, index, &length);
    return {bytes, length};
}
int answer(lua_State* lua, const std::string& text) {
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}
int unfolded(lua_State* lua) { return answer(lua, ::unfolded(textAt(lua, 1))); }
int setting(lua_State* lua) { return answer(lua, Settings::get(textAt(lua, 1))); }
int md5(lua_State* lua) { return answer(lua, CCGameSysTools::getMD5String(textAt(lua, 1))); }
int hmac(lua_State* lua) {
    const std::string key = textAt(lua, 1), text = textAt(lua, 2);
    uint8_t digest[20];
    HMAC(EVP_sha1(), key.data(), int(key.size()), reinterpret_cast<const uint8_t*>(text.data()), text.size(), digest,
         nullptr);
    return answer(lua, {reinterpret_cast<const char*>(digest), sizeof digest});
}

// The names of all messages, like C_2_S_LOGIN, with their ids.
const std::unordered_map<std::string_view, int> commands{
#define COMMAND(id, name) {#name, id},
#include "net/commands.inc"
#undef COMMAND
};
// The names of all events, like SignIn, with their numbers.
const std::unordered_map<std::string_view, int> events{
#define ACTIVITY(id, name) {#name, id},
#include "state/Activity.inc"
#undef ACTIVITY
};
bool isInWord(char letter) { return letter == '_' || std::isalnum(uint8_t(letter)); }
// False if this place is in a comment or in a text.
bool isCode(std::string_view script, size_t place) {
    for (size_t at = 0, end; at <= place; at = end) {
        const std::string_view rest = script.substr(at);
        end = at + 1;
        if (rest.starts_with("--[[") || rest.starts_with("[["))
            end = script.find("]]", at);
        else if (rest.starts_with("--"))
            end = script.find('\n', at);
        else if (script[at] == '"' || script[at] == '\'')
            while (end < script.size() && script[end++] != script[at]) end += script[end - 1] == '\\';
        else
            continue;
        if (end > place) return false;
    }
    return true;
}
// Returns the reason if the script names a message or an event that doesn't exist, or an empty text.
std::string misspelt(std::string_view script, const std::string& file) {
    const auto wordAt = [&](size_t at) {
        return std::string_view{script.begin() + at, std::find_if_not(script.begin() + at, script.end(), isInWord)};
    };
    const auto isName = [&](size_t at) { return (at == 0 || !isInWord(script[at - 1])) && isCode(script, at); };
    const auto reason = [&](size_t at, const char* kind) {
        const auto line = 1 + std::count(script.begin(), script.begin() + at, '\n');
        return file + ":" + std::to_string(line) + ": there is no " + kind + " " + std::string(wordAt(at));
    };
    for (size_t at = 1; (at = script.find("_2_", at)) != script.npos; at += 3) {
        const std::string_view name = wordAt(at - 1);
        const bool isMessage = name.starts_with("C_2_S") || name.starts_with("S_2_C");
        if (isMessage && !commands.contains(name) && isName(at - 1)) return reason(at - 1, "message");
    }
    constexpr std::string_view table = "Activity.";
    for (size_t at = 0; (at = script.find(table, at)) != script.npos; at += table.size()) {
        const size_t event = at + table.size();
        if (!events.contains(wordAt(event)) && isName(at)) return reason(event, "event");
    }
    return "";
}

Peer& peerOf(lua_State* lua) { return *static_cast<Peer*>(lua_touserdata(lua, lua_upvalueindex(1))); }

}  // namespace

int Peer::now(lua_State* lua) {
    lua_pushnumber(lua, double(int64_t(peerOf(lua).m_now())));
    return 1;
}
int Peer::transmit(lua_State* lua) {
    Peer& peer = peerOf(lua);
    const int link = int(luaL_checkinteger(lua, 1));
    std::string payload = textAt(lua, 2);
    if (peer.distance.most == 0 && !peer.isAnyOnItsWay()) {
        peer.deliver(link, std::move(payload));
        return 0;
    }
    const double due =
        peer.m_now() + std::uniform_real_distribution(peer.distance.least, peer.distance.most)(peer.m_chance);
    peer.m_onTheirWay.push_back({due, link, std::move(payload)});
    return 0;
}
int Peer::complain(lua_State* lua) {
    peerOf(lua).m_complain(textAt(lua, 1));
    return 0;
}
void Peer::deliver(int link, std::string payload) {
    if (const auto found = m_links.find(link); found != m_links.end()) found->second(std::move(payload));
}

Peer::Peer(std::function<double()> clock, std::function<void(const std::string&)> complain)
    : m_now(std::move(clock)), m_complain(std::move(complain)), m_lua(luaL_newstate()) {
    luaL_openlibs(m_lua);
    lua_register(m_lua, "number", number);
    lua_register(m_lua, "numberAt", numberAt);
    lua_register(m_lua, "unfolded", unfolded);
    lua_register(m_lua, "setting", setting);
    lua_register(m_lua, "md5", md5);
    lua_register(m_lua, "hmac", hmac);
    const std::pair<const char*, lua_CFunction> own[] = {
        {"now", now}, {"transmit", transmit}, {"complain", Peer::complain}};
    for (const auto& [name, function] : own) {
        lua_pushlightuserdata(m_lua, this);
        lua_pushcclosure(m_lua, function, 1);
        lua_setglobal(m_lua, name);
    }
    for (const auto& [name, id] : commands) {
        lua_pushinteger(m_lua, id);
        lua_setglobal(m_lua, name.data());
    }
    lua_newtable(m_lua);
    for (const Reward::Kind& kind : Reward::kinds) {
        lua_pushboolean(m_lua, kind.content == Reward::Thing);
        lua_rawseti(m_lua, -2, kind.type);
        lua_pushinteger(m_lua, kind.type);
        lua_setglobal(m_lua, kind.name);
    }
    lua_setglobal(m_lua, "isThing");
    lua_newtable(m_lua);
    for (const auto& [name, id] : events) {
        lua_pushinteger(m_lua, id);
        lua_setfield(m_lua, -2, name.data());
    }
    lua_setglobal(m_lua, "Activity");
    std::vector<std::string> files = scriptsIn(PEER_FOLDER "/answers");
    files.insert(files.begin(), {PEER_FOLDER "/core.lua", PEER_FOLDER "/tables.lua", PEER_FOLDER "/books.lua",
                                 PEER_FOLDER "/force.lua", PEER_FOLDER "/contests.lua"});
    lua_pushstring(m_lua, PEER_FOLDER "/../content");
    lua_setglobal(m_lua, "contentFolder");
    for (const std::string& file : files)
        if (!run(Files::readAt(file).value(), file)) isSound = false;
}
Peer::~Peer() { lua_close(m_lua); }

std::vector<std::string> Peer::scriptsIn(const std::string& folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string name = entry.path().filename();
        if (name.ends_with(".lua") && !name.starts_with('.')) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    return files;
}

// If a function of core.lua fails, names the line that called it, because this line may have passed a wrong argument.
static int atAnswer(lua_State* lua) {
    const std::string text = lua_isstring(lua, 1) ? lua_tostring(lua, 1) : "an error without a text";
    std::string reason = text;
    lua_Debug level;
    for (int i = 1; lua_getstack(lua, i, &level); ++i) {
        luaL_where(lua, i);
        const std::string place = lua_tostring(lua, -1);
        if (reason.starts_with(place)) reason.erase(0, place.size());
        if (!place.empty() && place.find("core.lua:") == place.npos) return answer(lua, place + reason);
    }
    return answer(lua, text);
}
bool Peer::call(int arguments, int results, const std::string& during) {
    const int function = lua_gettop(m_lua) - arguments;
    lua_pushcfunction(m_lua, atAnswer);
    lua_insert(m_lua, function);
    const bool succeeded = !lua_pcall(m_lua, arguments, results, function);
    lua_remove(m_lua, function);
    if (succeeded) return true;
    m_complain(during + lua_tostring(m_lua, -1));
    lua_settop(m_lua, 0);
    return false;
}

void Peer::disconnect(int link) {
    m_links.erase(link);
    lua_getglobal(m_lua, "disconnected");
    lua_pushinteger(m_lua, link);
    call(1, 0);
}

bool Peer::run(std::string_view script, const std::string& name) {
    if (const std::string reason = misspelt(script, name); !reason.empty()) return m_complain(reason), false;
    if (!luaL_loadbuffer(m_lua, script.data(), script.size(), ("@" + name).c_str())) return call(0, 0);
    m_complain(lua_tostring(m_lua, -1));
    lua_settop(m_lua, 0);
    return false;
}

std::string Peer::value(const std::string& expression) {
    if (!run("result = tostring(" + expression + ")", expression)) return "";
    lua_getglobal(m_lua, "result");
    std::string text = textAt(m_lua, -1);
    lua_settop(m_lua, 0);
    return text;
}

size_t Peer::bytesInUse() {
    lua_gc(m_lua, LUA_GCCOLLECT, 0);
    return size_t(lua_gc(m_lua, LUA_GCCOUNT, 0)) * 1024 + size_t(lua_gc(m_lua, LUA_GCCOUNTB, 0));
}

void Peer::receive(int link, std::string_view payload) {
    lua_getglobal(m_lua, "received");
    lua_pushinteger(m_lua, link);
    lua_pushlstring(m_lua, payload.data(), payload.size());
    uint32_t id = 0;
    std::memcpy(&id, payload.data(), std::min(payload.size(), sizeof id));
    const std::string known = CCCmdS_2_CProcess::cmdName(id), name = known.empty() ? std::to_string(id) : known;
    if (!call(2, 1, "answering " + name + ": ")) return;
    if (!lua_toboolean(m_lua, -1))
        m_complain("nothing answers " + name + ": add on(" + name + ", ...) in peer/answers/");
    lua_settop(m_lua, 0);
}

void Peer::tick() {
    lua_getglobal(m_lua, "tick");
    call(0, 0);
    if (m_onTheirWay.empty() || m_onTheirWay.front().due > m_now()) return;
    OnItsWay next = std::move(m_onTheirWay.front());
    m_onTheirWay.pop_front();
    deliver(next.link, std::move(next.payload));
}

Peer::Page Peer::browse(const std::string& method, const std::string& target, const std::string& headers,
                        const std::string& body) {
    lua_getglobal(m_lua, "browse");
    for (const std::string* argument : {&method, &target, &headers, &body})
        lua_pushlstring(m_lua, argument->data(), argument->size());
    if (!call(4, 3)) return {500, "", ""};
    Page page;
    if (lua_isstring(m_lua, -3)) {
        size_t length;
        const char* bytes = lua_tolstring(m_lua, -3, &length);
        page = {int(lua_tointeger(m_lua, -1)), lua_tostring(m_lua, -2), {bytes, length}};
    }
    lua_settop(m_lua, 0);
    return page.status ? page : file(target.substr(0, target.find('?')));
}

Peer::Page Peer::file(const std::string& path) const {
    const std::string tables = "/android/XmlConfig/1210/", host = path.starts_with(tables) ? tables : "/android/";
    if (!folder.empty() && path.starts_with(host) && path.find("..") == path.npos)
        if (auto bytes = Files::read(folder + path.substr(host.size()))) return {200, "", std::move(*bytes)};
    return {};
}
