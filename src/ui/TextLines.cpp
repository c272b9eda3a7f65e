#include "ui/TextLines.h"

#include "config/lookups/types.h"

Widgets::Piece nameInBrackets(const CCXMLData& entry) {
    const std::string color = CCDataTools::getQualityColor(entry.number("qualityType"));
    return {"[" + entry.text("name") + "]", CCDataTools::getColorCCC3(color)};
}

static CCNode* layTexts(const Widgets::Pieces& pieces, float width, float size) {
    auto* lines = make<CCNode>();
    float x = 0, y = 0, height = 0;
    int number = 0;
    for (const auto& [text, color] : pieces) {
        if (width > 0 && x >= width) x = 0, y += size + 5;
        auto* label = make<CCLabel>(text, size);
        label->setColor(color);
        label->setAnchorPoint(LeftMiddle);
        label->setTag(++number);
        add(lines, label, {x, -y});
        x += label->getContentSize().width;
        if (height == 0) height = label->getContentSize().height;
    }
    lines->setContentSize({x, width > 0 ? y : height});
    return lines;
}

CCNode* labelWithString(const Widgets::Pieces& pieces, float size) { return layTexts(pieces, 0, size); }
CCNode* addLabelLine(CCNode* parent, CCPoint at, float size, CCPoint anchor, const Widgets::Pieces& pieces) {
    CCNode* line = labelWithString(pieces, size);
    line->setAnchorPoint(anchor);
    return add(parent, line, at);
}
CCNode* addLabels(CCNode* parent, const Widgets::Pieces& pieces, CCPoint at, float width, float size) {
    return add(parent, layTexts(pieces, width, size), at);
}
