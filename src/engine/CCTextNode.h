// Base of `CCLabel` and `CCLabelBMFont`: a text, and the glyphs that show it. Subclasses choose and place the glyphs.
#pragma once
#include <string>
#include <vector>

#include "engine/CCNode.h"
#include "engine/Font.h"

class CCTextNode : public CCNode {
public:
    virtual void setString(const std::string& text);
    virtual const std::string& getString() const { return m_text; }

    // Shows only this part of the label, or all of it if the width is 0.
    void setWindow(CCRect part) { m_window = part; }

    void draw() override;
    std::string shownText() const override { return m_text; }

protected:
    explicit CCTextNode(std::string text) : m_text(std::move(text)) { setAnchorPoint({0.5f, 0.5f}); }
    // Places the glyphs of `m_text` and sets the content size.
    virtual void layOut() = 0;

    struct Placed {
        const Glyph* glyph;
        CCPoint pen;
    };
    std::string m_text;
    std::vector<Placed> m_glyphs;
    std::vector<ccColor4B> m_colors;  // colours of single glyphs; alpha 0 stands for the label's colour

private:
    CCRect m_window;
};
