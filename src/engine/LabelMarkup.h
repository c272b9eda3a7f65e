// The mark-up that `CCMarkupLabel` shows. "begin@font color=#ffcc00 size=18@end" opens a span, "begin@/font@end" closes
// it, and "&10" to "&29" are emoticons.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/Font.h"

struct StyledGlyph {
    char32_t character;
    const Glyph* glyph;
    ccColor4B color;   // alpha 0 stands for the label's colour
    int emoticon = 0;  // if not 0, the glyph is only a gap for the picture of this emoticon
};

struct StyledText {
    std::vector<StyledGlyph> glyphs;
    const Font* tallest;  // gives the height of the lines
};

std::string withoutMarkup(std::string text);  // removes the tags, but keeps the emoticons
// Makes a player's words safe to insert between tags: a blank breaks up each "begin@". Emoticons stay.
std::string plainWords(std::string text);
StyledText readMarkup(std::string_view text, float fontSize);
