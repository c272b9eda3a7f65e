// Captions and names, made ready to be shown.
#pragma once
#include <string>

#include "config/CCDataTools.h"

// The colour that a caption has in the table of texts.
ccColor3B colorOfText(const std::string& key);
// Of a text of more than `mostBytes` only so many characters stay, before three dots.
std::string shortened(const std::string& text, size_t mostBytes, int characters);
