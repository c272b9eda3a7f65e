// A text in the game's font. Its size is right as soon as the text is set.
#pragma once
#include "engine/CCTextNode.h"

enum CCTextAlignment { AlignLeft = 0, AlignCentre = 1, AlignRight = 2 };

class CCLabel : public CCTextNode {
public:
    // Without a box the label is as large as its text. A box wraps at its width and centres the lines in its height;
    // with height 0 it is as high as the wrapped text.
    explicit CCLabel(std::string text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre);

    void setFontSize(float size);
    float getFontSize() const { return m_fontSize; }
    void setDimensions(CCSize box);

protected:
    void layOut() override;

private:
    float m_fontSize;
    CCSize m_box;
    int m_alignment;
};
