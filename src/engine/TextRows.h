// Arranges texts of different sizes and colours in rows, with a label for each piece.
#pragma once
#include <string_view>
#include <vector>

#include "engine/CCNode.h"

// Breaks a text into pieces for the rows. It can break before any character except a space. The first piece continues
// the row that ends at `x`, and is empty if nothing more fits there. Each other piece begins a new row at `indent`.
// Afterwards `x` is the end of the last row.
std::vector<std::string_view> breakText(std::string_view text, float fontSize, float& x, float width, float indent = 0);

// Places rows of nodes from the top down to 0. Each row is as high as its highest node, with a gap above it. Empty rows
// take no room. All rows but the first begin at `indent`. Returns the size of the whole.
CCSize layRows(const std::vector<std::vector<CCNode*>>& rows, float gap = 0, float indent = 0);
