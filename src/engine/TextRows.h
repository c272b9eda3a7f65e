// Breaks texts into rows, and arranges nodes in rows.
#pragma once
#include <string_view>
#include <vector>

#include "engine/CCNode.h"

// Breaks a text into pieces, one for each row. The first piece continues a row that ends at `x`, and may be empty. The
// other pieces begin at `indent`. Afterwards `x` is the end of the last row.
std::vector<std::string_view> breakText(std::string_view text, float fontSize, float& x, float width, float indent = 0);

// Places rows of nodes, from the top down to y = 0. Each row has a gap above it. Empty rows take no room. All rows but
// the first begin at `indent`. Returns the size of the whole.
CCSize layRows(const std::vector<std::vector<CCNode*>>& rows, float gap = 0, float indent = 0);
