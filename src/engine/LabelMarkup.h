// The mark-up of chat lines: "begin@font color=#ffcc00 size=18@end" … "begin@/font@end" around a span, and emoticons as
// "&10" to "&29".
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/Font.h"

struct StyledGlyph {
    char32_t character;
    const Glyph* glyph;
    ccColor4B color;   // alpha 0: the label's own
    int emoticon = 0;  // the glyph is the gap for its picture
};

struct StyledText {
    std::vector<StyledGlyph> glyphs;
    const Font* tallest;  // gives the height of the lines
};

std::string withoutMarkup(std::string text);  // what the reader sees
// Somebody else's words, to be put among mark-up: they open no span, and a blank shows where they tried. Emoticons
// stay.
std::string plainWords(std::string text);
StyledText readMarkup(std::string_view text, float fontSize);
