// The game's font in one size. Each glyph is rasterised once, into pages that all labels share.
#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/CCTexture.h"
#include "engine/geometry.h"

struct Glyph {
    CCTexture* page = nullptr;  // null for a blank
    CCRect box;                 // from the pen on the base line
    TextureCorners part;        // of the page
    float advance = 0;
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
    float lineHeight() const { return m_lineHeight; }
    float baseLine() const { return m_baseLine; }  // above the lower edge of the line

private:
    explicit Font(int size);
    const Glyph& load(char32_t character) const;

    static CCPoint s_pixelsPerPoint;
    int m_size;
    float m_lineHeight, m_baseLine;
    mutable std::array<Glyph, 128> m_common;
    mutable std::unordered_map<char32_t, Glyph> m_others;
};

// Takes the next character off the front of a UTF-8 text. A byte that begins none counts as one.
char32_t nextWideCharacter(std::string_view& text);
inline char32_t nextCharacter(std::string_view& text) {
    if (uint8_t(text[0]) >= 0x80) return nextWideCharacter(text);
    const char character = text[0];
    text.remove_prefix(1);
    return char32_t(character);
}
