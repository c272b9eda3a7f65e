// Texts in several colours.
#pragma once
#include "ui/Widgets.h"

// The name of an item or a general in brackets, in the colour of its quality.
Widgets::Piece nameInBrackets(const CCXMLData& entry);

// Puts texts side by side into one node. The node's lower edge runs through the middle of the texts.
CCNode* labelWithString(const Widgets::Pieces& pieces, float size);
CCNode* addLabelLine(CCNode* parent, CCPoint at, float size, CCPoint anchor, const Widgets::Pieces& pieces);
// Several lines, from `at` downwards. A text that would begin beyond `width` begins a new line. Long texts aren't
// wrapped.
CCNode* addLabels(CCNode* parent, const Widgets::Pieces& pieces, CCPoint at, float width, float size);
