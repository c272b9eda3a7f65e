// Labels whose glyphs are parts of a picture.
#pragma once
#include "engine/CCTextNode.h"

struct BitmapFont {
    Ref<CCTexture> picture;
    float lineHeight = 0;
    std::unordered_map<char32_t, Glyph> glyphs;

    // The descriptor is a text file. Its first line has the height of a line and the name of the picture, which lies in
    // the same folder. Each further line describes a glyph by 8 numbers: character code, x and y in the picture from
    // its top left, width, height, distance to the right of the pen, distance below the top of the line, and how far
    // the pen moves on.
    //     20 arial16.png
    //     48 1 1 8 12 0 3 9
    static const BitmapFont* load(const std::string& descriptor);  // null if a file is missing or damaged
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
