// A text in the game's font. Its size is right as soon as the text is set. A text with the mark-up of chat lines
// (LabelMarkup.h) shows its spans.
#pragma once
#include <functional>

#include "engine/CCTextNode.h"
#include "engine/LabelMarkup.h"

enum CCTextAlignment { AlignLeft = 0, AlignCentre = 1, AlignRight = 2 };

class CCLabel : public CCTextNode {
public:
    // Without a box the label is as large as its text. A box wraps at its width and centres the lines in its height;
    // with height 0 it is as high as the wrapped text.
    explicit CCLabel(std::string text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre);

    void setFontSize(float size);
    float getFontSize() const { return m_fontSize; }
    void setDimensions(CCSize box);
    void setLineGap(float gap);  // between the lines

    // Where the gaps for emoticons are: "id,x,y" joined by "|", x to the left edge of the gap, y from the top of the
    // label down to its lower edge. The game puts the pictures there and knows their widths.
    const std::string& getTagText() const { return m_tagText; }
    static inline std::function<float(int emoticon)> emoticonWidth;

    std::string shownText() const override { return withoutMarkup(m_text); }

protected:
    void layOut() override;

private:
    template <class Next>
    void flow(const Font& tallest, Next next);
    void layOutMarkup();

    std::string m_tagText;
    float m_fontSize, m_lineGap = 0;
    CCSize m_box;
    int m_alignment;
};

// Lines nodes up without gaps. With `from` 0 the row starts at the point, with 0.5 it is centred on it.
void layRow(const std::vector<CCNode*>& row, CCPoint at, float from = 0.5f);
