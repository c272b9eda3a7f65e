/*
 * Receives the calls of the data-loading script and builds tables from them. Elements are
 * collected as a tree of drafts, and publish() turns the finished tree into a table under
 * `currentXmlName`, which must be set before. Generals are collected separately and become a table
 * of their own, while texts and colours are passed on at once. bind() makes the functions known to
 * Lua and converts their arguments.
 */
#include "config/CallCppInterface.h"

#include <tolua++.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <utility>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/Table.h"

CallCppInterface& CallCppInterface::getInterface() {
    static CallCppInterface bridge;
    return bridge;
}

void CallCppInterface::createXmlData(const std::string& name, int depth) {
    // An element without an open parent is ignored, and so is one that is nested too deeply.
    if (depth < 0 || depth >= Table::deepest || (depth > 0 && !m_open[depth - 1])) return;
    auto element = std::make_unique<TableDraft>();
    element->name = name;
    // A new element closes the former one at its depth and all deeper ones. After elements at the
    // depths 0, 1 and 2, another one at depth 1 clears the entry for 2, so addXmlData() can't
    // write into the finished branch.
    std::fill(m_open + depth, std::end(m_open), nullptr);
    // The pointer stays valid when `element` is moved into the tree, because only the ownership
    // moves, not the draft.
    m_open[depth] = element.get();
    if (depth)
        m_open[depth - 1]->children.push_back(std::move(element));
    else
        m_root = std::move(element);
}
void CallCppInterface::addXmlData(const std::string& attribute, const std::string& value, int depth) {
    if (depth >= 0 && depth < Table::deepest && m_open[depth]) m_open[depth]->attributes[attribute] = value;
}
void CallCppInterface::setGeneralConfig(int generalId, const std::string& attribute, const std::string& value) {
    m_generals[generalId][attribute] = value;
    m_areGeneralsNew = true;
}
void CallCppInterface::setGameString(const std::string& key, const std::string& text) {
    CCDataTools::setGameString(key, text);
}
void CallCppInterface::setGameStringColor(const std::string& key, const std::string& color) {
    CCDataTools::setGameStringColor(key, color);
}
void CallCppInterface::game_log(const std::string& text) { debugLog("%s", text.c_str()); }

void CallCppInterface::publish() {
    if (m_root) CCGameXmlConfig::publish(currentXmlName, m_root->finish());
    // These pointers refer to drafts that `m_root` owns, so they must not outlive it.
    std::fill(std::begin(m_open), std::end(m_open), nullptr);
    m_root.reset();
    // Without new data, the generals' table isn't built again.
    if (!std::exchange(m_areGeneralsNew, false)) return;
    TableDraft generals{"Generals", {}, {}};
    // `m_generals` isn't cleared after publishing. The new table replaces the former one entirely,
    // so it must also contain the generals from earlier calls.
    for (const auto& [id, attributes] : m_generals) {
        auto& general = generals.children.emplace_back(std::make_unique<TableDraft>());
        general->name = "General";
        general->attributes = attributes;
        // emplace() doesn't replace an "ident" that the script has set itself.
        general->attributes.emplace("ident", std::to_string(id));
    }
    CCGameXmlConfig::publish(XML_NAME::General, generals.finish());
}

// Read the arguments of a call from a script. A missing argument becomes "" or 0.
static std::string textAt(lua_State* state, int place) {
    // Lua returns a null pointer for values that are neither strings nor numbers, such as tables.
    const char* text = tolua_tostring(state, place, "");
    return text ? text : "";
}
static int numberAt(lua_State* state, int place) {
    // NaN must be caught first, since clamp() would let it through, and converting it to int is
    // undefined.
    const double number = tolua_tonumber(state, place, 0);
    return std::isnan(number) ? 0 : int(std::clamp<double>(number, INT_MIN, INT_MAX));
}

int CallCppInterface::bind(lua_State* state) {
    static constexpr struct {
        const char* name;
        lua_CFunction function;
    } functions[] = {
        {"getNum",
         [](lua_State* s) {
             // Scripts call these functions with a colon, so place 1 is the object and the
             // arguments begin at place 2.
             tolua_pushnumber(s, getNum(numberAt(s, 2)));
             return 1;
         }},
        {"game_log", [](lua_State* s) { return game_log(textAt(s, 2)), 0; }},
        {"setGameString", [](lua_State* s) { return setGameString(textAt(s, 2), textAt(s, 3)), 0; }},
        {"setGameStringColor", [](lua_State* s) { return setGameStringColor(textAt(s, 2), textAt(s, 3)), 0; }},
        {"setGameDebugString", [](lua_State*) { return 0; }},
        {"setGeneralConfig",
         [](lua_State* s) { return getInterface().setGeneralConfig(numberAt(s, 2), textAt(s, 3), textAt(s, 4)), 0; }},
        {"getInterface",
         [](lua_State* s) {
             tolua_pushusertype(s, &getInterface(), "CallCppInterface");
             return 1;
         }},
        {"initCallCreateXmlData", [](lua_State*) { return 0; }},
        {"createXmlData", [](lua_State* s) { return getInterface().createXmlData(textAt(s, 2), numberAt(s, 3)), 0; }},
        {"addXmlData",
         [](lua_State* s) { return getInterface().addXmlData(textAt(s, 2), textAt(s, 3), numberAt(s, 4)), 0; }},
    };
    tolua_open(state);
    tolua_usertype(state, "CallCppInterface");
    tolua_module(state, nullptr, 0);
    tolua_beginmodule(state, nullptr);
    // The last argument would be the function that deletes an object. There is none, because the
    // only instance belongs to C++.
    tolua_cclass(state, "CallCppInterface", "CallCppInterface", "", nullptr);
    tolua_beginmodule(state, "CallCppInterface");
    for (const auto& [name, function] : functions) tolua_function(state, name, function);
    tolua_endmodule(state);
    tolua_endmodule(state);
    return 0;
}
