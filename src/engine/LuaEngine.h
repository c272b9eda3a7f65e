// A Lua 5.1 state. One thread at a time may use it. `require "folder/name"` loads "folder/name.lua" from the package.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct lua_State;

class LuaEngine {
public:
    using Function = int (*)(lua_State*);

    // `binding` registers the game's functions that scripts may call.
    explicit LuaEngine(Function binding = nullptr);
    ~LuaEngine();
    LuaEngine(const LuaEngine&) = delete;

    // `run` and `call` return 0 for success. Errors are logged.
    int run(std::string_view script, const std::string& name);
    int call(const std::string& function, const std::vector<std::string>& arguments = {});
    void add(const std::string& name, Function function);

    // Return the value of a global variable. `text` also accepts a number. The rows of `table` are in no particular
    // order.
    std::optional<std::string> text(const std::string& global) const;
    std::optional<std::vector<std::pair<std::string, std::string>>> table(const std::string& global) const;

private:
    int finish(int status, const std::string& what);

    lua_State* m_state;
};
