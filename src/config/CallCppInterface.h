// What the data-loading script calls to describe tables, generals and texts. Tables and generals are published when the
// script returns, texts at once.
#pragma once
#include <map>
#include <string>

#include "config/TableDraft.h"
#include "config/XML_NAME.h"

struct lua_State;

class CallCppInterface {
public:
    static CallCppInterface& getInterface();
    static int bind(lua_State* state);  // makes the class known to a script engine

    // An element at a depth of 0 to 9, below the last one of the depth above. The root begins the table anew.
    void createXmlData(const std::string& name, int depth);
    // Sets an attribute of the last element of that depth.
    void addXmlData(const std::string& attribute, const std::string& value, int depth);
    void setGeneralConfig(int generalId, const std::string& attribute, const std::string& value);
    static void setGameString(const std::string& key, const std::string& text);
    static void setGameStringColor(const std::string& key, const std::string& color);
    static void game_log(const std::string& text);
    static int getNum(int number) { return number + 1; }

    XML_NAME currentXmlName{};
    void publish();

private:
    std::unique_ptr<TableDraft> m_root;
    TableDraft* m_open[10] = {};
    std::map<int, std::map<std::string, std::string>> m_generals;
    bool m_areGeneralsNew = false;
};
