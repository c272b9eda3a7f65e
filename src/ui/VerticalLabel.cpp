/*
 * Stacks one label per string under a plain node, and cuts a text into characters for vertical
 * writing.
 */
#include "ui/VerticalLabel.h"

CCNode* verticalLabelWithStrings(const std::vector<std::string>& lines, float spacing, float size, ccColor3B color) {
    auto* column = make<CCNode>();
    float top = 0;
    for (const std::string& line : lines) {
        CCLabel* label = add(column, makeLabel(line, size, color), {0, top});
        label->setAnchorPoint(TopMiddle);
        top -= label->getContentSize().height + spacing;
    }
    return column;
}

std::vector<std::string> charactersOf(const std::string& text) {
    std::vector<std::string> characters;
    for (const char byte : text) {
        // UTF-8 continuation bytes have the form 10xxxxxx and join the character before them, so a
        // three-byte character stays one string.
        const bool continues = (byte & 0xC0) == 0x80 && !characters.empty();
        (continues ? characters.back() : characters.emplace_back()) += byte;
    }
    return characters;
}
