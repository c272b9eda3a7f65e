// Runs the data-loading script of the package, which describes the main tables and the texts to CallCppInterface. One
// thread at a time may use it: the game thread before the login, the loading thread after.
#pragma once
#include "config/XML_NAME.h"
#include "engine/LuaEngine.h"

class XmlLuaManager {
public:
    static constexpr char script[] = "XmlManager.lua";

    static XmlLuaManager& sharedHD();

    // Each call runs the whole script again, and then the function. Errors go to the log. What the script has described
    // by then is published.
    void callLuaFunction(const std::string& file, const std::string& function,
                         const std::vector<std::string>& arguments = {});
    // The same for a function that describes one table.
    void callLuaCreateXmlData(const std::string& file, const std::string& function, XML_NAME table,
                              const std::string& argument);

    // Global values of a script; nothing where it cannot be run or has none.
    std::optional<std::string> getLuaVarString(const std::string& file, const std::string& name);
    std::optional<std::string> getLuaVarTable(const std::string& file, const std::string& name);  // "key:value\t" …
    std::optional<std::string> getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                   const std::string& key);
    // Runs a script that may call "cppFunction", which answers the number after the one it is given. 0 is success.
    int callCppFunction(const std::string& file);

private:
    XmlLuaManager();
    int executeScript(const std::string& file);

    LuaEngine m_engine;
};
