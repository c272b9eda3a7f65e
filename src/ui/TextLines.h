// Texts in several colours.
#pragma once
#include "ui/Widgets.h"

// The name of an item or a general in brackets, in the colour of its quality.
Widgets::Piece nameInBrackets(const CCXMLData& entry);

// One line, as one node: its texts lie side by side on the lower edge of the node.
CCNode* labelWithString(const Widgets::Pieces& pieces, float size);
CCNode* addLabelLine(CCNode* parent, CCPoint at, float size, CCPoint anchor, const Widgets::Pieces& pieces);
// Several lines from the point downwards. A text that begins beyond `width` goes to the next one; none is broken.
CCNode* addLabels(CCNode* parent, const Widgets::Pieces& pieces, CCPoint at, float width, float size);
