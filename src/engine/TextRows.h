// Texts of several looks, one label each, in rows: where they break, and where the labels go.
#pragma once
#include <string_view>
#include <vector>

#include "engine/CCNode.h"

// Breaks a text between any two characters; only a blank may stand beyond the width. Its first piece goes on with the
// row that ends at `x`, and is empty where nothing more fits in there; each other piece has a row of its own, which
// begins at `indent`. `x` is then where the last one ends.
std::vector<std::string_view> breakText(std::string_view text, float fontSize, float& x, float width, float indent = 0);

// Lays rows of nodes from the top down to 0, each as high as its highest node, with a gap above it. Empty rows take
// no room. All but the first begin at `indent`. Answers the size of all.
CCSize layRows(const std::vector<std::vector<CCNode*>>& rows, float gap = 0, float indent = 0);
