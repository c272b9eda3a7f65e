// Tables, texts and whatever else the package holds besides pictures.
#pragma once
#include "Package.h"

struct Text {
    std::string key, words, colour;
};
// The captions below content/texts: "key: words", or "key 0xff6600: words" for one with a colour of its own.
std::vector<Text> readTexts(const fs::path& folder);

void addTables(Package& package, const fs::path& content, const std::vector<Text>& texts);
void addSound(Package& package, const std::string& name);
