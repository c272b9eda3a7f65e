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

// A span for a label of several colours: colored("Gold ", white) + colored("50", yellow).
std::string colored(const std::string& text, ccColor3B color);
bool hasMarkup(std::string_view text);
std::string withoutMarkup(std::string text);
StyledText readMarkup(std::string_view text, float fontSize);
