// Finds the names of pictures and sounds in the sources and tables, and the keys of texts and the names of attributes
// in the sources.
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
    // Names of files, mostly with a folder. Each name is mapped to the place that mentions it first.
    std::map<std::string, std::string> files;
    std::map<std::string, std::string> frames;    // pictures without a folder, mostly frames of sheets
    std::map<std::string, std::string> patterns;  // names with %d or %s, which the game completes
    std::map<std::string, std::string> textKeys;
    std::map<std::string, std::string> readAttributes;  // those that the sources read from tables
    // All values of an attribute in the tables. A key like "Soldier@file" names the element and the attribute.
    std::map<std::string, std::set<std::string>> attributes;

    std::vector<std::string> faults;

    void readSource(const fs::path& file, const std::string& shownName);
    void readTable(const fs::path& file, const std::string& shownName);
    void add(const std::string& name, const std::string& from);
};

std::string readWhole(const fs::path& file);
// All files in a folder and its subfolders, sorted by path.
std::vector<fs::path> filesBelow(const fs::path& folder);
// True if the name fits a pattern with * or with printf's %d and %s.
bool follows(std::string_view name, std::string_view pattern);
