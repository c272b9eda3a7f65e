// The game's font in one size. Glyphs are rasterised into pages that all labels share. There is a limit to these: the
// one that was drawn longest ago makes room, and whatever stood there is rasterised anew when it is next drawn.
#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/CCTexture.h"
#include "engine/geometry.h"

class Font;

struct Glyph {
    CCTexture* page = nullptr;  // null for a blank, and after the page was given up
    CCRect box;                 // from the pen on the base line
    TextureCorners part;        // of the page
    float advance = 0;
    const Font* font = nullptr;  // null for what is never rasterised
    char32_t character = 0;
};

class Font {
public:
    static const Font& ofSize(float size);
    // How many pixels of the screen a point of the game's design covers. Glyphs are rasterised for that, so that they
    // are as sharp on a large screen. Set before the first label is made.
    static void setPixelsPerPoint(CCPoint pixels);
    static CCPoint pixelsPerPoint() { return s_pixelsPerPoint; }

    const Glyph& glyph(char32_t character) const {
        return character < m_common.size() && m_common[character].advance > 0 ? m_common[character] : load(character);
    }
    // Whether there is anything to draw, which is on its page then.
    static bool isThere(const Glyph& glyph) { return glyph.page || (glyph.font && glyph.font->putBack(glyph)); }
    static size_t pageCount();

    float lineHeight() const { return m_lineHeight; }
    float baseLine() const { return m_baseLine; }  // above the lower edge of the line

private:
    explicit Font(int size);
    Glyph& slot(char32_t character) const;
    const Glyph& load(char32_t character) const;
    void putOnPage(Glyph& glyph) const;
    bool putBack(const Glyph& glyph) const;

    static CCPoint s_pixelsPerPoint;
    int m_size;
    float m_lineHeight, m_baseLine;
    mutable std::array<Glyph, 128> m_common;
    mutable std::unordered_map<char32_t, Glyph> m_others;
};

// Shown as room between others: plain, no-break and wide blanks, and control signs.
inline bool isBlank(char32_t character) { return character <= ' ' || character == 0xa0 || character == 0x3000; }

// Takes the next character off the front of a UTF-8 text. A byte that begins none counts as one.
char32_t nextWideCharacter(std::string_view& text);
inline char32_t nextCharacter(std::string_view& text) {
    if (uint8_t(text[0]) >= 0x80) return nextWideCharacter(text);
    const char character = text[0];
    text.remove_prefix(1);
    return char32_t(character);
}
