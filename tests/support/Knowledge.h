// Copies what the game knows about the player: his possessions and settings. The game loads them at the login, and
// later only updates them. To find mistakes in these updates, compare with a copy that is made after the next login.
#pragma once
#include <map>
#include <string>
#include <vector>

class Knowledge {
public:
    Knowledge();  // copies the present state
    // Returns a line for each record that differs, like "general 3, number 2: 41 became 1". The values of a record are
    // numbered from 0. Countdowns are ignored.
    std::string changesTo(const Knowledge& later) const;

private:
    std::map<std::string, std::vector<std::string>> m_records;
};
