// Runs the package's data-loading script, which describes the main tables and the texts to CallCppInterface. Only one
// thread at a time may use it: the game thread at the start, and then the loading thread, which the first connection
// starts.
#pragma once
#include "config/XML_NAME.h"
#include "engine/LuaEngine.h"

class XmlLuaManager {
public:
    static constexpr char script[] = "XmlManager.lua";

    static XmlLuaManager& sharedHD();

    // Runs the whole script, and then one of its functions. Errors are written to the log. Even after an error, the
    // game gets the table entries that the script has created before.
    void callLuaFunction(const std::string& file, const std::string& function,
                         const std::vector<std::string>& arguments = {});
    // Like callLuaFunction(), but for a function that describes one table.
    void callLuaCreateXmlData(const std::string& file, const std::string& function, XML_NAME table,
                              const std::string& argument);

    // The getLuaVar functions run a script and return a global variable, or one entry of a global table. They return
    // nothing if the script fails or lacks the value.
    std::optional<std::string> getLuaVarString(const std::string& file, const std::string& name);
    // Returns "key:value" and a tab for each entry of a Lua table.
    std::optional<std::string> getLuaVarTable(const std::string& file, const std::string& name);
    std::optional<std::string> getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                   const std::string& key);
    // Runs a script that can call `cppFunction(n)`, which returns n + 1. No script of the game uses this function. The
    // result is 0 if the script succeeds.
    int callCppFunction(const std::string& file);

private:
    XmlLuaManager();
    int executeScript(const std::string& file);

    LuaEngine m_engine;
};
