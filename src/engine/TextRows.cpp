/*
 * Breaks text greedily by glyph advance, and stacks node rows from the bottom up. The two
 * functions share no state.
 */
#include "engine/TextRows.h"

#include <algorithm>

#include "engine/Font.h"

std::vector<std::string_view> breakText(std::string_view text, float fontSize, float& x, float width, float indent) {
    const Font& font = Font::ofSize(fontSize);
    std::vector<std::string_view> pieces;
    const char* begin = text.data();
    const auto close = [&] { pieces.emplace_back(begin, size_t(text.data() - begin)); };
    while (!text.empty()) {
        std::string_view rest = text;
        const char32_t character = nextCharacter(rest);
        const float advance = font.glyph(character).advance;
        // Without `x > 0`, a glyph wider than the row would leave an empty piece before it. Spaces
        // may run past the edge, so no row starts with one because of the width.
        if (x > 0 && x + advance > width && character != ' ') {
            close();
            begin = text.data();
            x = indent;
        }
        x += advance;
        text = rest;
    }
    close();
    return pieces;
}

CCSize layRows(const std::vector<std::vector<CCNode*>>& rows, float gap, float indent) {
    CCSize size;
    // Starts with the last row, since y grows upwards. Heights 20 and 30 with gap 5 give centres
    // at 45 and 15, and a total of 60.
    for (size_t row = rows.size(); row-- > 0;) {
        if (rows[row].empty()) continue;
        float x = row > 0 ? indent : 0, height = 0;
        for (const CCNode* node : rows[row]) height = std::max(height, node->getContentSize().height);
        for (CCNode* node : rows[row]) {
            node->setAnchorPoint({0, 0.5f});
            node->setPosition(x, size.height + height / 2);
            x += std::floor(node->getContentSize().width);
        }
        size = {std::max(size.width, x), size.height + height + gap};
    }
    return size;
}
