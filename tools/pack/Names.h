// What the code and the tables ask the package for: every name in their texts.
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
    std::map<std::string, std::string> files;     // of pictures, sheets, fonts and sounds, with where they are named
    std::map<std::string, std::string> frames;    // of sheets
    std::map<std::string, std::string> patterns;  // with %d or %s, put together when the game runs
    std::map<std::string, std::string> textKeys;
    std::map<std::string, std::set<std::string>> attributes;  // "Soldier@file": all its values in the tables

    std::vector<std::string> faults;

    void readSource(const fs::path& file, const std::string& shownName);
    void readTable(const fs::path& file, const std::string& shownName);
    void add(const std::string& name, const std::string& from);
};

std::string readWhole(const fs::path& file);
// All files below a folder, in order.
std::vector<fs::path> filesBelow(const fs::path& folder);
// Whether a name follows a pattern with * or, as printf takes it, %d and %s.
bool follows(std::string_view name, std::string_view pattern);
