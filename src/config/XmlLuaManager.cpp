/*
 * Runs scripts from the package in one Lua engine and passes the table elements they add on to the
 * game. The usual path is executeScript(), then the named function, then publish() on
 * CallCppInterface. The getLuaVar functions run the script too, but then read a global variable
 * from the engine and publish nothing. A script runs anew on each call, so the effects of its
 * top-level code are repeated.
 */
#include "config/XmlLuaManager.h"

#include <lua.hpp>

#include "config/CallCppInterface.h"
#include "engine/Files.h"
#include "engine/Log.h"

XmlLuaManager& XmlLuaManager::sharedHD() {
    static XmlLuaManager manager;
    return manager;
}

// The first call of sharedHD() runs this, so `initTableData` has been tried before the caller gets
// the manager. Code reached from here must not call sharedHD(), because its static object isn't
// complete yet.
XmlLuaManager::XmlLuaManager() : m_engine(CallCppInterface::bind) {
    callLuaFunction(script, "initTableData",
                    {std::string(xmlPath) + "xmlTable", std::string(staticDataPath) + "xmlTable"});
}

int XmlLuaManager::executeScript(const std::string& file) {
    const auto text = Files::read(file, Files::Order::PackageOnly);  // never run a downloaded script
    if (text) return m_engine.run(*text, file);
    logLine("script %s is missing", file.c_str());
    // This code isn't 0, so callers treat a missing script like one that failed.
    return LUA_ERRFILE;
}

void XmlLuaManager::callLuaFunction(const std::string& file, const std::string& function,
                                    const std::vector<std::string>& arguments) {
    if (executeScript(file) == 0) m_engine.call(function, arguments);
    CallCppInterface::getInterface().publish();
}
void XmlLuaManager::callLuaCreateXmlData(const std::string& file, const std::string& function, XML_NAME table,
                                         const std::string& argument) {
    // This must be set before the script starts, because the elements are added while it runs.
    CallCppInterface::getInterface().currentXmlName = table;
    callLuaFunction(file, function, {argument});
}

std::optional<std::string> XmlLuaManager::getLuaVarString(const std::string& file, const std::string& name) {
    return executeScript(file) == 0 ? m_engine.text(name) : std::nullopt;
}
std::optional<std::string> XmlLuaManager::getLuaVarTable(const std::string& file, const std::string& name) {
    const auto table = executeScript(file) == 0 ? m_engine.table(name) : std::nullopt;
    if (!table) return std::nullopt;
    std::string text;
    for (const auto& [key, value] : *table) text += key + ':' + value + '\t';
    return text;
}
std::optional<std::string> XmlLuaManager::getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                              const std::string& key) {
    const auto rows = executeScript(file) == 0 ? m_engine.table(table) : std::nullopt;
    if (rows)
        for (const auto& [name, value] : *rows)
            if (name == key) return value;
    return std::nullopt;
}

static int cppFunction(lua_State* state) {
    const int number = int(lua_tointeger(state, 1));
    logLine("%d", number);
    // Lua receives the value pushed here; the 1 returned below tells it that there is one result.
    lua_pushnumber(state, CallCppInterface::getNum(number));
    return 1;
}
int XmlLuaManager::callCppFunction(const std::string& file) {
    // The function must be known before the script runs, because the script's top-level code may
    // call it.
    m_engine.add("cppFunction", cppFunction);
    return executeScript(file);
}
