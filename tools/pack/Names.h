// Finds all names of pictures, sounds and texts that the sources and the tables mention.
#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/Files.h"

namespace fs = std::filesystem;
using Files::expanded;

struct Names {
    // The names of pictures, sheets, fonts and sounds, each with the source that mentions it.
    std::map<std::string, std::string> files;
    std::map<std::string, std::string> frames;    // frames of sheets
    std::map<std::string, std::string> patterns;  // names with %d or %s, which the game completes
    std::map<std::string, std::string> textKeys;
    // All values of an attribute in the tables. A key like "Soldier@file" names the element and the attribute.
    std::map<std::string, std::set<std::string>> attributes;

    std::vector<std::string> faults;

    void readSource(const fs::path& file, const std::string& shownName);
    void readTable(const fs::path& file, const std::string& shownName);
    void add(const std::string& name, const std::string& from);
};

std::string readWhole(const fs::path& file);
// All files in a folder and its subfolders, sorted by name.
std::vector<fs::path> filesBelow(const fs::path& folder);
// True if the name fits a pattern with * or with printf's %d and %s.
bool follows(std::string_view name, std::string_view pattern);
