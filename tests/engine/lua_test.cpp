/*
 * Runs short scripts and reads their global variables back as text to check the exchange of
 * values, the loading of modules and the handling of errors. `run` and `call` return 0 on success.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <lua.hpp>

#include "engine/Files.h"
#include "engine/LuaEngine.h"

namespace {

int twice(lua_State* state) {
    lua_pushnumber(state, lua_tonumber(state, 1) * 2);
    return 1;
}

TEST(LuaEngine, ScriptsAndTheGameCanCallEachOther) {
    LuaEngine lua([](lua_State* state) {
        lua_register(state, "twice", twice);
        return 0;
    });
    // The "4" arrives as text, `twice` reads it as a number and returns 8, and joining it with "b"
    // gives "8b".
    EXPECT_EQ(lua.run("total = 0; list = {a = 1}; function add(x, y) total = twice(x) .. y end", "test"), 0);
    EXPECT_EQ(lua.call("add", {"4", "b"}), 0);
    EXPECT_EQ(lua.text("total"), "8b");
    EXPECT_EQ(lua.text("list"), std::nullopt);
    ASSERT_TRUE(lua.table("list"));
    EXPECT_EQ(lua.table("list")->at(0), (std::pair<std::string, std::string>("a", "1")));
}

TEST(LuaEngine, ScriptsCannotLoadDownloadedScripts) {
    const std::string before = Files::storage();
    Files::setStorage(testing::TempDir());
    // The file must really exist; otherwise `require` would fail even if scripts could load from
    // this folder.
    ASSERT_TRUE(Files::write(Files::storage() + "fetched.lua", "return {}"));
    LuaEngine lua;
    EXPECT_NE(lua.run("require 'fetched'", "test"), 0);
    Files::setStorage(before);
}

TEST(LuaEngine, ScriptsMayBeginWithAByteOrderMark) {
    const std::string before = Files::package(), mark = "\xef\xbb\xbf";
    Files::setPackage(testing::TempDir());
    std::filesystem::create_directory(Files::package() + "assets");
    // The mark stands before the module here and before the script below, since the two are loaded
    // in different ways.
    ASSERT_TRUE(Files::write(Files::package() + "assets/texts.lua", mark + "return { city = 'Luoyang' }"));
    LuaEngine lua;
    EXPECT_EQ(lua.run(mark + "city = require('texts').city", "test"), 0);
    EXPECT_EQ(lua.text("city"), "Luoyang");
    Files::setPackage(before);
}

TEST(LuaEngine, AScriptWithAnErrorDoesNotStopLaterScripts) {
    LuaEngine lua;
    EXPECT_NE(lua.run("x = = 1", "test"), 0);
    // The error value is a table, so there is no message text to report.
    EXPECT_NE(lua.run("error({})", "test"), 0);
    EXPECT_NE(lua.call("missing", {"1"}), 0);
    EXPECT_EQ(lua.run("x = 1", "test"), 0);
    EXPECT_EQ(lua.text("x"), "1");
}

}  // namespace
