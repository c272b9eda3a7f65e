// What the game has learnt about the player at his login and reckons itself since: what he owns, and what he has set.
#pragma once
#include <map>
#include <string>
#include <vector>

class Knowledge {
public:
    Knowledge();  // now
    // One line for each record that is another one now: "general 3, number 2: 41 became 1". Cool-downs are left out.
    std::string changesTo(const Knowledge& later) const;

private:
    std::map<std::string, std::vector<std::string>> m_records;
};
