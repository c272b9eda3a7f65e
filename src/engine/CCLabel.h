// A text in the game's font. Its size is right as soon as the text is set.
#pragma once
#include <functional>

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
    void setIndent(float indent);  // of the lines that a longer one is broken into, but for the first

protected:
    void layOut() override;
    template <class Next>
    void flow(const Font& tallest, Next next);

private:
    float m_fontSize, m_indent = 0;
    CCSize m_box;
    int m_alignment;
};

// A line of the chat, which shows its mark-up (LabelMarkup.h). No other label does: they may show what anybody has
// written.
class CCMarkupLabel : public CCLabel {
public:
    explicit CCMarkupLabel(const std::string& text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre)
        : CCLabel("", fontSize, box, alignment) {
        setString(text);
    }

    // Where the gaps for emoticons are: "id,x,y" joined by "|", x to the left edge of the gap, y from the top of the
    // label down to its lower edge. The game puts the pictures there and knows their widths.
    const std::string& getTagText() const { return m_tagText; }
    static inline std::function<float(int emoticon)> emoticonWidth;

    std::string shownText() const override;

protected:
    void layOut() override;

private:
    std::string m_tagText;
};

// Lines nodes up without gaps. With `from` 0 the row starts at the point, with 0.5 it is centred on it.
void layRow(const std::vector<CCNode*>& row, CCPoint at, float from = 0.5f);
