// A copy of what the game knows about the player, like his generals and items. To check whether the game updates its
// data correctly, make a copy, let the server send all data again, and make a second copy. The copies must be equal.
#pragma once
#include <map>
#include <string>
#include <vector>

class Knowledge {
public:
    Knowledge();  // copies the present state
    // Returns a line for each record that differs, like "general 3, number 2: 41 became 1". The values of a record are
    // numbered from 0.
    std::string changesTo(const Knowledge& later) const;

private:
    std::map<std::string, std::vector<std::string>> m_records;
};
