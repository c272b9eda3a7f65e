// Lists the nodes of the running scene and of the director's overlay in drawing order, and finds nodes by their text,
// picture or class. Positions are in pixels, from the lower left corner of the window.
#pragma once
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/geometry.h"

class CCNode;

namespace Screen {
struct Item {
    CCNode* node;
    int depth;
    bool visible;  // false if the node or one of its ancestors is hidden
    CCPoint anchor;
    CCSize size;  // size on the screen, with the scale of the node and of all its ancestors
    CCPoint middle;
};
std::vector<Item> items();

// The topmost visible node that shows this text. If there is none, `node` is null.
Item findText(const std::string& text);
// The topmost visible node whose class, picture or text has this name. `find` and `findText` skip nodes whose middle
// lies outside the window.
Item find(const std::string& name);

// For error messages: the visible layers, and the topmost texts inside and outside the window.
std::string summary();

std::string className(const std::type_info& type);
// A JSON object for each node, one per line. Positions and sizes are divided by `scale`.
std::string tree(CCPoint scale = {1, 1});
}  // namespace Screen
