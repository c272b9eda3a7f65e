/*
 * Turns text with tags and emoticon codes into a flat list of styled glyphs. `readMarkup` consumes
 * the text from its front and keeps a stack of styles, whose top applies to the next character. An
 * opening tag pushes a copy of the top with its own size or colour, and a closing tag pops it. The
 * two functions on strings look for the same tag marks, but need no fonts.
 */
#include "engine/LabelMarkup.h"

#include <algorithm>
#include <charconv>

#include "engine/CCLabel.h"

static constexpr std::string_view opening = "begin@", closing = "@end";

std::string withoutMarkup(std::string text) {
    for (size_t at = 0; (at = text.find(opening, at)) != text.npos;) {
        const size_t end = text.find(closing, at);
        if (end == text.npos) break;
        // `at` stays where it is, because the text behind the tag has moved there and may begin
        // with the next tag.
        text.erase(at, end + closing.size() - at);
    }
    return text;
}
std::string plainWords(std::string text) {
    for (size_t at = 0; (at = text.find(opening, at)) != text.npos;) text.insert(at += opening.size() - 1, " ");
    return text;
}

namespace {
struct Style {
    const Font* font;
    ccColor4B color;
};
}  // namespace

// Returns the value of the attribute with this name as a number, or -1 if there is none.
static int number(std::string_view attributes, std::string_view name, int base) {
    const size_t at = attributes.find(name);
    int value = -1;
    if (at == attributes.npos) return value;
    attributes.remove_prefix(at + name.size());
    attributes.remove_prefix(std::min(attributes.find_first_not_of(" =\"'#"), attributes.size()));
    // Leaves -1 in `value` if there are no digits or the number doesn't fit into an int.
    std::from_chars(attributes.data(), attributes.data() + attributes.size(), value, base);
    return value;
}

static Style inside(Style outer, std::string_view attributes) {
    if (const int size = number(attributes, "size", 10); size > 0) outer.font = &Font::ofSize(float(size));
    // For "#ffcc00" this gives 255, 204 and 0. Alpha 255 marks the colour as the span's own.
    if (const int color = number(attributes, "color", 16); color >= 0)
        outer.color = {uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), 255};
    return outer;
}

// The emoticon that the text begins with, or 0. Codes go from "&10" to "&29".
static int emoticon(std::string_view text) {
    const bool isCode =
        text.size() > 2 && text[0] == '&' && (text[1] == '1' || text[1] == '2') && text[2] >= '0' && text[2] <= '9';
    // "&17" gives 1 * 10 + 7 = 17. No code gives 0, so 0 can stand for none, and 29 is the last
    // index of `gaps`.
    return isCode ? (text[1] - '0') * 10 + text[2] - '0' : 0;
}
static const Glyph* gap(int emoticon) {
    // Static, because `readMarkup` hands out pointers to these glyphs in its result.
    static Glyph gaps[30];
    gaps[emoticon].advance = CCMarkupLabel::emoticonWidth ? CCMarkupLabel::emoticonWidth(emoticon) : 24;
    return &gaps[emoticon];
}

StyledText readMarkup(std::string_view text, float fontSize) {
    // The bottom entry is the label's own style and is not popped, so `open.back()` exists even
    // after surplus closing tags.
    std::vector<Style> open{{&Font::ofSize(fontSize), {}}};
    StyledText all{{}, open[0].font};
    bool hasTags = true;  // false after a tag without an end: this one and all later ones are shown as text
    while (!text.empty()) {
        const size_t end = hasTags && text.starts_with(opening) ? text.find(closing) : text.npos;
        if (text.starts_with(opening)) hasTags = end != text.npos;
        if (end != text.npos) {
            const std::string_view tag = text.substr(opening.size(), end - opening.size());
            text.remove_prefix(end + closing.size());
            if (!tag.starts_with('/'))
                open.push_back(inside(open.back(), tag));
            else if (open.size() > 1)
                open.pop_back();
            continue;
        }
        const Style& style = open.back();
        if (const int id = emoticon(text)) {
            all.glyphs.push_back({0xfffc, gap(id), {}, id});
            text.remove_prefix(3);
            continue;
        }
        const char32_t character = nextCharacter(text);
        all.glyphs.push_back({character, &style.font->glyph(character), style.color});
        if (style.font->lineHeight() > all.tallest->lineHeight()) all.tallest = style.font;
    }
    return all;
}
