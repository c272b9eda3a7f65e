// Labels whose glyphs are parts of a picture.
#pragma once
#include "engine/CCTextNode.h"

struct BitmapFont {
    Ref<CCTexture> picture;
    float lineHeight = 0;
    std::unordered_map<char32_t, Glyph> glyphs;

    // Reads the text format that font generators write, and the picture, which lies in the same folder. Offsets are
    // measured from the pen to the right, and from the top of the line down. `xadvance` moves the pen on.
    //     common lineHeight=20
    //     page id=0 file="arial16.png"
    //     char id=48 x=1 y=1 width=8 height=12 xoffset=0 yoffset=3 xadvance=9
    static const BitmapFont* load(const std::string& descriptor);  // null if the font can't be used; the log says why
    // Reads a picture with one row of equal cells. The first cell shows the character `first`, and the next cells show
    // the characters that follow it.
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

// Shows digits from a picture with equal cells.
class CCLabelAtlas : public CCLabelBMFont {
public:
    CCLabelAtlas(std::string text, const std::string& picture, int cellWidth, int cellHeight, char first)
        : CCLabelBMFont(std::move(text), BitmapFont::strip(picture, cellWidth, cellHeight, first)) {
        setAnchorPoint({0, 0});
    }
};
