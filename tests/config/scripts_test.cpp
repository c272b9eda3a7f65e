#include <gtest/gtest.h>

#include <filesystem>

#include "config/CallCppInterface.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/lookups/entries.h"
#include "config/Table.h"
#include "config/XmlLuaManager.h"
#include "engine/Files.h"
#include "support/Stage.h"

namespace {
constexpr XML_NAME floor244 = XML_NAME(328);

TEST(CallCppInterface, ALuaScriptCanBuildATable) {
    LuaEngine lua(CallCppInterface::bind);
    CallCppInterface& bridge = CallCppInterface::getInterface();
    bridge.currentXmlName = floor244;
    EXPECT_EQ(lua.run(R"(
        local bridge = CallCppInterface:getInterface()
        bridge:initCallCreateXmlData()
        bridge:addXmlData("too", "early", 0)
        bridge:createXmlData("Floor", 0)
        bridge:createXmlData("Troop", 1)
        bridge:addXmlData("ident", 7.0, 1)
        bridge:addXmlData("name", "Guard", 1)
        bridge:createXmlData("Reward", 2)
        bridge:addXmlData("TextValue", "gold", 2)
        bridge:createXmlData("Troop", 1)
        bridge:addXmlData("name", nil, 1)
        bridge:addXmlData("late", "yes", 0)
        bridge:createXmlData("Lost", 3)
        bridge:createXmlData("Deep", 10)
        bridge:addXmlData("deep", "x", -1)
    )",
                      "test"),
              0);
    EXPECT_FALSE(CCGameXmlConfig::getRootData(floor244));
    bridge.publish();
    const CCXMLData root = CCGameXmlConfig::getRootData(floor244);
    EXPECT_EQ(root.text("late"), "yes");
    ASSERT_EQ(root.children().size(), 2u);
    EXPECT_EQ(root.child("Troop", "ident", 7).text("name"), "Guard");
    EXPECT_EQ(root.child("Troop").child("Reward").text("TextValue"), "gold");
    EXPECT_TRUE(root.children()[1].children().empty());
}

TEST(CallCppInterface, ALuaScriptCanChangeGeneralsAndTexts) {
    LuaEngine lua(CallCppInterface::bind);
    EXPECT_EQ(lua.run(R"(
        CallCppInterface:setGeneralConfig(90001, "name", "Old")
        CallCppInterface:setGeneralConfig(90001, "name", "New")
        CallCppInterface:setGameString("test.text", "first")
        CallCppInterface:setGameString("test.text", 12)
        CallCppInterface:setGameStringColor("test.text", "0xff6600")
        CallCppInterface:setGameString("test.empty")
        numbers = CallCppInterface:getNum(41) .. CallCppInterface:getNum(2.9) .. CallCppInterface:getNum()
    )",
                      "test"),
              0);
    CallCppInterface::getInterface().publish();
    EXPECT_EQ(CCDataTools::getGeneralInfo(90001).text("name"), "New");
    EXPECT_EQ(CCDataTools::getGameString("test.text"), "12");
    EXPECT_EQ(CCDataTools::getGameStringColor("test.text"), "0xff6600");
    EXPECT_EQ(CCDataTools::getGameStringColor("test.empty"), "0xffffff");
    EXPECT_EQ(lua.text("numbers"), "4231");
}

TEST(XmlLuaManager, LoadsTheMainTablesAndTexts) {
    Stage stage;
    EXPECT_GE(CCGameXmlConfig::loadSteps, 88);
    for (int table = 0; table <= 7; ++table) EXPECT_TRUE(CCGameXmlConfig::getRootData(XML_NAME(table))) << table;
    EXPECT_EQ(CCDataTools::getItemInfo(1).name(), "Item");
    EXPECT_FALSE(CCDataTools::getGameString("notice").empty());
}

TEST(XmlLuaManager, ReadsGlobalVariablesOfAScript) {
    Stage stage;
    XmlLuaManager& manager = XmlLuaManager::sharedHD();
    const std::string script = std::filesystem::temp_directory_path() / "globals.lua";
    Files::write(script, "word = 'a'; list = {a = 1}; empty = {}; next = cppFunction and cppFunction(5)");
    EXPECT_EQ(manager.getLuaVarString(script, "word"), "a");
    EXPECT_EQ(manager.getLuaVarString(script, "list"), std::nullopt);
    EXPECT_EQ(manager.getLuaVarTable(script, "list"), "a:1\t");
    EXPECT_EQ(manager.getLuaVarTable(script, "empty"), "");
    EXPECT_EQ(manager.getLuaVarTable(script, "word"), std::nullopt);
    EXPECT_EQ(manager.getLuaVarOneOfTable(script, "list", "a"), "1");
    EXPECT_EQ(manager.getLuaVarOneOfTable(script, "list", "b"), std::nullopt);
    EXPECT_EQ(manager.callCppFunction(script), 0);
    EXPECT_EQ(manager.getLuaVarString(script, "next"), "6");
    std::filesystem::remove(script);
    EXPECT_EQ(manager.getLuaVarString(script, "word"), std::nullopt);
    EXPECT_NE(manager.callCppFunction(script), 0);
}
}  // namespace
