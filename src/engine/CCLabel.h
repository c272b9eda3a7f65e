// A text in the game's font. Its size is right as soon as the text is set.
#pragma once
#include <string>
#include <vector>

#include "engine/CCNode.h"
#include "engine/Font.h"
#include "engine/Renderer.h"

enum CCTextAlignment { AlignLeft = 0, AlignCentre = 1, AlignRight = 2 };

class CCLabel : public CCNode {
public:
    // Without a box the label is as large as its text. A box wraps at its width and centres the lines in its height;
    // with height 0 it is as high as the wrapped text.
    explicit CCLabel(std::string text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre);

    virtual void setString(const std::string& text);
    const std::string& getString() const { return m_text; }
    void setFontSize(float size);
    float getFontSize() const { return m_fontSize; }
    void setDimensions(CCSize box);

    // Only what lies inside this part of the label is drawn; an empty size draws all.
    void setWindow(CCRect part) { m_window = part; }

    void draw() override;
    std::string shownText() const override { return m_text; }

private:
    struct Placed {
        const Glyph* glyph;
        CCPoint pen;
    };
    void layOut();

    std::string m_text;
    float m_fontSize;
    CCSize m_box;
    int m_alignment;
    CCRect m_window;
    std::vector<Placed> m_glyphs;
};
