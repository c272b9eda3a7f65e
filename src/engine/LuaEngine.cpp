/*
 * Owns a Lua state and passes scripts, calls and values between it and C++. The constructor opens
 * the libraries, limits `require` to one loader and then registers the game's functions. `run`,
 * `call` and the binding end in `finish`, which logs an error and empties the stack. `text` and
 * `table` pop what they pushed, so the stack has the same height after them as before.
 */
#include "engine/LuaEngine.h"

#include <lua.hpp>

#include "engine/Files.h"
#include "engine/Log.h"

// Skips a byte order mark, which some editors write. Lua would take it for a syntax error.
static int load(lua_State* state, std::string_view script, const char* name) {
    constexpr std::string_view mark = "\xef\xbb\xbf";
    if (script.starts_with(mark)) script.remove_prefix(mark.size());
    return luaL_loadbuffer(state, script.data(), script.size(), name);
}

static int loadModule(lua_State* state) {
    const char* name = luaL_checkstring(state, 1);
    // `lua_error` leaves the function with a jump that may skip destructors. The inner block ends
    // the life of the strings before that.
    int status = 0;
    {
        const auto text = Files::read(name + std::string(".lua"), Files::Order::PackageOnly);
        if (text)
            status = load(state, *text, name);
        else
            lua_pushfstring(state, "\n\tno file %s.lua", name);
    }
    // With status 0, the top of the stack is the loaded chunk or the text about the missing file.
    // `require` runs a function, but adds a text to its own error message.
    return status ? lua_error(state) : 1;
}

LuaEngine::LuaEngine(Function binding) : m_state(luaL_newstate()) {
    luaL_openlibs(m_state);
    // `require` may only load the game's own files, so `loadModule` replaces all standard loaders.
    lua_getglobal(m_state, "package");
    lua_createtable(m_state, 1, 0);
    lua_pushcfunction(m_state, loadModule);
    lua_rawseti(m_state, -2, 1);
    lua_setfield(m_state, -2, "loaders");
    lua_pop(m_state, 1);
    // A protected call, so an error in the binding reaches `finish` and is logged instead of
    // ending the program.
    if (binding) finish(lua_cpcall(m_state, binding, nullptr), "binding");
}
LuaEngine::~LuaEngine() { lua_close(m_state); }

int LuaEngine::finish(int status, const std::string& what) {
    if (status) {
        const char* error = lua_tostring(m_state, -1);
        logLine("script %s: %s", what.c_str(), error ? error : "error");
    }
    lua_settop(m_state, 0);
    return status;
}

int LuaEngine::run(std::string_view script, const std::string& name) {
    // The "=" tells Lua to show the name unchanged in messages, not as a quoted piece of script.
    int status = load(m_state, script, ("=" + name).c_str());
    if (!status) status = lua_pcall(m_state, 0, 0, 0);
    return finish(status, name);
}

int LuaEngine::call(const std::string& function, const std::vector<std::string>& arguments) {
    luaL_checkstack(m_state, int(arguments.size()) + 1, "arguments");
    lua_getglobal(m_state, function.c_str());
    for (const std::string& argument : arguments) lua_pushlstring(m_state, argument.data(), argument.size());
    return finish(lua_pcall(m_state, int(arguments.size()), 0, 0), function);
}

void LuaEngine::add(const std::string& name, Function function) { lua_register(m_state, name.c_str(), function); }

// Reads a copy of the value, because `lua_tolstring` changes a number on the stack into a text. That would confuse a
// loop over a table.
static std::optional<std::string> textAt(lua_State* state, int index) {
    lua_pushvalue(state, index);
    size_t length;
    const char* bytes = lua_tolstring(state, -1, &length);
    std::optional<std::string> text;
    if (bytes) text.emplace(bytes, length);
    lua_pop(state, 1);
    return text;
}

std::optional<std::string> LuaEngine::text(const std::string& global) const {
    lua_getglobal(m_state, global.c_str());
    auto text = textAt(m_state, -1);
    lua_pop(m_state, 1);
    return text;
}

std::optional<std::vector<std::pair<std::string, std::string>>> LuaEngine::table(const std::string& global) const {
    lua_getglobal(m_state, global.c_str());
    std::optional<std::vector<std::pair<std::string, std::string>>> rows;
    if (lua_istable(m_state, -1)) {
        rows.emplace();
        // `lua_next` takes the key from the top and pushes the next key and its value. Popping one
        // entry leaves the key for the next round.
        for (lua_pushnil(m_state); lua_next(m_state, -2); lua_pop(m_state, 1))
            rows->emplace_back(textAt(m_state, -2).value_or(""), textAt(m_state, -1).value_or(""));
    }
    lua_pop(m_state, 1);
    return rows;
}
