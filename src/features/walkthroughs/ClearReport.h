// A victory that a player has shared in the forum. The forum's data can have any value, so check it before use.
#pragma once
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

struct ClearReport {
    using General = std::map<std::string, int32_t>;

    std::string text(const std::string& key) const {
        const auto found = fields.find(key);
        return found == fields.end() ? "" : found->second;
    }
    int number(const std::string& key) const { return std::atoi(text(key).c_str()); }

    std::map<std::string, std::string> fields;
    std::vector<General> generals;
};
