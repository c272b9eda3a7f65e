// The functions with which the data-loading script describes tables, generals and texts. Texts are available at once,
// tables and generals after the script has returned.
#pragma once
#include <map>
#include <string>

#include "config/Table.h"
#include "config/TableDraft.h"
#include "config/XML_NAME.h"

struct lua_State;

class CallCppInterface {
public:
    static CallCppInterface& getInterface();
    static int bind(lua_State* state);  // makes these functions available to scripts

    // Adds an element inside the last element with the depth `depth - 1`. Depth 0 begins a new table.
    void createXmlData(const std::string& name, int depth);
    // Sets an attribute of the last element with this depth.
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
    TableDraft* m_open[Table::deepest] = {};
    std::map<int, std::map<std::string, std::string>> m_generals;
    bool m_areGeneralsNew = false;
};
