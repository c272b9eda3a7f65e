// Runs Lua scripts from the game's package. The script XmlManager.lua passes the main tables and the texts to the game
// through CallCppInterface. Only one thread at a time may use this class.
#pragma once
#include "config/XML_NAME.h"
#include "engine/LuaEngine.h"

class XmlLuaManager {
public:
    static constexpr char script[] = "XmlManager.lua";

    static XmlLuaManager& sharedHD();

    // Runs a script, and then calls one of its functions. If this fails, the game still gets the table elements that
    // were added before the error.
    void callLuaFunction(const std::string& file, const std::string& function,
                         const std::vector<std::string>& arguments = {});
    // Like callLuaFunction(), but the elements that the script adds become the content of `table`.
    void callLuaCreateXmlData(const std::string& file, const std::string& function, XML_NAME table,
                              const std::string& argument);

    // The getLuaVar functions run a script and then read a global variable. They return nothing if the script fails or
    // the value doesn't exist.
    std::optional<std::string> getLuaVarString(const std::string& file, const std::string& name);
    // Returns "key:value" and a tab for each entry of a Lua table.
    std::optional<std::string> getLuaVarTable(const std::string& file, const std::string& name);
    std::optional<std::string> getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                   const std::string& key);
    // Runs a script that can call `cppFunction(n)`, which returns n + 1. Returns 0 if the script succeeds.
    int callCppFunction(const std::string& file);

private:
    XmlLuaManager();
    int executeScript(const std::string& file);

    LuaEngine m_engine;
};
