// Adds tables, texts, sounds and other files to the package.
#pragma once
#include "Package.h"

struct Text {
    std::string key, words, colour;
};
// Reads the texts in content/texts. A line is "key: words", or "key 0xff6600: words" if the text has its own colour.
std::vector<Text> readTexts(const fs::path& folder);

void addTables(Package& package, const fs::path& content, const std::vector<Text>& texts);
void addSound(Package& package, const std::string& name);
