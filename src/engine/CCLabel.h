// A text in the game's font. Its size is right as soon as the text is set.
#pragma once
#include <functional>

#include "engine/CCTextNode.h"

enum CCTextAlignment { AlignLeft = 0, AlignCentre = 1, AlignRight = 2 };

class CCLabel : public CCTextNode {
public:
    // Without a box the label is as large as its text. With a box, lines wrap at its width and are centred in its
    // height. A box of height 0 becomes as high as the wrapped text.
    explicit CCLabel(std::string text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre);

    void setFontSize(float size);
    float getFontSize() const { return m_fontSize; }
    void setDimensions(CCSize box);
    // In left-aligned labels, moves wrapped lines to the right, but not the first line of a paragraph.
    void setIndent(float indent);

protected:
    void layOut() override;
    template <class Next>
    void flow(const Font& tallest, Next next);

private:
    float m_fontSize, m_indent = 0;
    CCSize m_box;
    int m_alignment;
};

// A label for the chat. It shows the colours and sizes of mark-up (LabelMarkup.h), and leaves gaps for emoticons.
// Ordinary labels don't interpret mark-up, because they may show what another player has written.
class CCMarkupLabel : public CCLabel {
public:
    explicit CCMarkupLabel(const std::string& text, float fontSize = 16, CCSize box = {}, int alignment = AlignCentre)
        : CCLabel("", fontSize, box, alignment) {
        setString(text);
    }

    // The places of the emoticons, as "id,x,y" joined by "|". x is the left edge of the picture, y the distance from
    // the top of the label down to the picture's lower edge. The label only leaves gaps, as wide as `emoticonWidth`
    // says. The game adds the pictures.
    const std::string& getTagText() const { return m_tagText; }
    static inline std::function<float(int emoticon)> emoticonWidth;

    std::string shownText() const override;

protected:
    void layOut() override;

private:
    std::string m_tagText;
};

// Places nodes side by side, without gaps. The row begins at the point if `from` is 0, and is centred on it if `from`
// is 0.5.
void layRow(const std::vector<CCNode*>& row, CCPoint at, float from = 0.5f);
