// The game's font in one size. Its glyphs are kept in textures, the pages. If there is no room left, the page that was
// used longest ago is cleared. The glyphs of the cleared page are drawn again when they are needed.
#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/CCTexture.h"
#include "engine/geometry.h"

class Font;

struct Glyph {
    CCTexture* page = nullptr;  // null for a blank, and after the page was cleared
    CCRect box;                 // relative to the pen, the point at which a label places the glyph
    TextureCorners part;        // where the glyph lies on the page
    float advance = 0;
    const Font* font = nullptr;  // if not null, draws the glyph again after its page was cleared
    char32_t character = 0;
};

class Font {
public:
    static const Font& ofSize(float size);
    // Sets how many pixels of the screen a point of the layout covers. Glyphs are drawn at this resolution. Call it
    // before labels are made.
    static void setPixelsPerPoint(CCPoint pixels);
    static CCPoint pixelsPerPoint() { return s_pixelsPerPoint; }

    const Glyph& glyph(char32_t character) const {
        return character < m_common.size() && m_common[character].advance > 0 ? m_common[character] : load(character);
    }
    // True if the glyph has something to draw. If its page was cleared, the glyph is put on a page again.
    static bool isThere(const Glyph& glyph) { return glyph.page || (glyph.font && glyph.font->putBack(glyph)); }
    static size_t pageCount();

    float lineHeight() const { return m_lineHeight; }
    float baseLine() const { return m_baseLine; }  // distance from the lower edge of the line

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

// True for ordinary, no-break and wide blanks, and for control characters below U+0020.
inline bool isBlank(char32_t character) { return character <= ' ' || character == 0xa0 || character == 0x3000; }

// Removes the first character from a UTF-8 text and returns it. An invalid byte counts as one character.
char32_t nextWideCharacter(std::string_view& text);
inline char32_t nextCharacter(std::string_view& text) {
    if (uint8_t(text[0]) >= 0x80) return nextWideCharacter(text);
    const char character = text[0];
    text.remove_prefix(1);
    return char32_t(character);
}
