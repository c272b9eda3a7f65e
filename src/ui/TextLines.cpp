/*
 * Builds rows of coloured text by placing one label per piece, each starting where the last one
 * ended. The public functions differ only in whether the row may wrap and how the finished node is
 * anchored and added.
 */
#include "ui/TextLines.h"

#include "ui/colorOfQuality.h"

Widgets::Piece nameInBrackets(const CCXMLData& entry) {
    return {"[" + entry.text("name") + "]", colorOfQuality(entry)};
}

static CCNode* layTexts(const Widgets::Pieces& pieces, float width, float size) {
    auto* lines = make<CCNode>();
    float x = 0, y = 0, height = 0;
    int number = 0;
    for (const auto& [text, color] : pieces) {
        // Lines break only between pieces, once the width is used up. With a width of 200, pieces
        // of 120, 90 and 50 put the second at x 120, where it runs on to 210, and the third on a
        // new line.
        if (width > 0 && x >= width) x = 0, y += size + 5;
        CCLabel* label = makeLabel(text, size, color);
        label->setAnchorPoint(LeftMiddle);
        // The tags count from 1 in the order of the pieces, so a single label can be found again.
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
