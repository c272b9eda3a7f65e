#include "engine/CCLabel.h"

#include <algorithm>

#include "engine/LabelMarkup.h"

CCLabel::CCLabel(std::string text, float fontSize, CCSize box, int alignment)
    : CCTextNode(std::move(text)), m_fontSize(fontSize), m_box(box), m_alignment(alignment) {
    layOut();
}

void CCLabel::setFontSize(float size) {
    m_fontSize = size;
    layOut();
}
void CCLabel::setDimensions(CCSize box) {
    m_box = box;
    layOut();
}
void CCLabel::setIndent(float indent) {
    m_indent = indent;
    layOut();
}

// Places the glyphs that `next` returns, until it returns null. Lines break at blanks and beside Chinese, Japanese and
// Korean characters. A word that is longer than a line continues on the next line.
template <class Next>
void CCLabel::flow(const Font& tallest, Next next) {
    m_glyphs.clear();
    m_glyphs.reserve(m_text.size());
    struct Line {
        size_t end;
        float width;
    };
    static thread_local std::vector<Line> lines;
    lines.clear();
    float x = 0, widest = 0;
    size_t breakAfter = 0;  // the line can break after this many glyphs of the text
    float breakX = 0;
    auto close = [&](size_t end, float width) {
        lines.push_back({end, width});
        widest = std::max(widest, width);
        breakAfter = 0;
    };
    char32_t character;
    while (const Glyph* glyph = next(character)) {
        if (character == '\n') {
            close(m_glyphs.size(), x);
            x = 0;
            continue;
        }
        if (m_box.width > 0 && x + glyph->advance > m_box.width && x > 0 && character != ' ') {
            const size_t start = lines.empty() ? 0 : lines.back().end;
            const bool wide = character >= 0x2e80;
            if (!wide && breakAfter > start) {  // moves the last word to the next line
                const float moved = breakX - m_indent;
                close(breakAfter, breakX);
                for (size_t i = lines.back().end; i < m_glyphs.size(); ++i) m_glyphs[i].pen.x -= moved;
                x -= moved;
            } else {
                close(m_glyphs.size(), x);
                x = m_indent;
            }
        }
        m_glyphs.push_back({glyph, {x, 0}});
        x += glyph->advance;
        if (character == ' ' || character >= 0x2e80) breakAfter = m_glyphs.size(), breakX = x;
    }
    close(m_glyphs.size(), x);

    const float height = tallest.lineHeight() * float(lines.size());
    const CCSize size{m_box.width > 0 ? m_box.width : widest, m_box.height > 0 ? m_box.height : height};
    setContentSize(size);
    float y = size.height - (size.height - height) / 2 - tallest.lineHeight() + tallest.baseLine();
    size_t glyph = 0;
    for (const Line& line : lines) {
        const float space = size.width - line.width;
        const float left = m_alignment == AlignLeft ? 0 : m_alignment == AlignCentre ? std::floor(space / 2) : space;
        for (; glyph < line.end; ++glyph) m_glyphs[glyph].pen = {m_glyphs[glyph].pen.x + left, y};
        y -= tallest.lineHeight();
    }
}

void CCLabel::layOut() {
    const Font& font = Font::ofSize(m_fontSize);
    std::string_view rest = m_text;
    flow(font, [&](char32_t& character) -> const Glyph* {
        if (rest.empty()) return nullptr;
        character = nextCharacter(rest);
        return &font.glyph(character);
    });
}

std::string CCMarkupLabel::shownText() const { return withoutMarkup(m_text); }
void CCMarkupLabel::layOut() {
    m_colors.clear();
    m_tagText.clear();
    const StyledText text = readMarkup(m_text, getFontSize());
    std::vector<std::pair<size_t, int>> emoticons;
    auto next = text.glyphs.begin();
    flow(*text.tallest, [&](char32_t& character) -> const Glyph* {
        if (next == text.glyphs.end()) return nullptr;
        const StyledGlyph& styled = *next++;
        character = styled.character;
        if (styled.emoticon) emoticons.emplace_back(m_glyphs.size(), styled.emoticon);
        if (character != '\n') m_colors.push_back(styled.color);
        return styled.glyph;
    });
    for (const auto& [glyph, id] : emoticons) {
        const CCPoint pen = m_glyphs[glyph].pen;
        const float down = getContentSize().height - pen.y + text.tallest->baseLine();
        if (!m_tagText.empty()) m_tagText += '|';
        m_tagText += std::to_string(id) + ',' + std::to_string(int(pen.x)) + ',' + std::to_string(int(down));
    }
}

void layRow(const std::vector<CCNode*>& row, CCPoint at, float from) {
    float width = 0;
    for (CCNode* node : row) width += node->getContentSize().width;
    float x = at.x - float(int(width * from));
    for (CCNode* node : row) {
        node->setAnchorPoint({0, 0.5f});
        node->setPosition(x, at.y);
        x += node->getContentSize().width;
    }
}
