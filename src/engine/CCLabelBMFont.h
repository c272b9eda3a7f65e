// Labels whose glyphs are parts of a picture.
#pragma once
#include "engine/CCTextNode.h"

struct BitmapFont {
    Ref<CCTexture> picture;
    float lineHeight = 0;
    std::unordered_map<char32_t, Glyph> glyphs;

    // The descriptor is a text. Its first line has the height of a line and the name of the picture beside it; each
    // line after it a glyph: character code, x, y, width and height in the picture from its top left, how far the glyph
    // stands right of the pen and below the top of the line, and how far the pen goes on.
    //     20 arial16.png
    //     48 1 1 8 12 0 3 9
    static const BitmapFont* load(const std::string& descriptor);  // null where it is missing or damaged
    // A picture that is one row of equal cells, the first for the character `first`.
    static const BitmapFont* strip(const std::string& picture, int cellWidth, int cellHeight, char first);
};

class CCLabelBMFont : public CCTextNode {
public:
    CCLabelBMFont(std::string text, const std::string& descriptor);

protected:
    CCLabelBMFont(std::string text, const BitmapFont* font);
    void layOut() override;

private:
    const BitmapFont* m_font;
};

// Digits from a strip of equal cells.
class CCLabelAtlas : public CCLabelBMFont {
public:
    CCLabelAtlas(std::string text, const std::string& picture, int cellWidth, int cellHeight, char first)
        : CCLabelBMFont(std::move(text), BitmapFont::strip(picture, cellWidth, cellHeight, first)) {
        setAnchorPoint({0, 0});
    }
};
