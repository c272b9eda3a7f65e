// What is on the screen, in drawing order: for tests, and for whoever drives the game from outside. Points are on the
// screen, from its lower left corner.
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
    bool visible;  // with all its ancestors
    CCPoint anchor;
    CCSize size;  // as large as it is drawn
    CCPoint middle;
};
std::vector<Item> items();

// The topmost visible node that shows this text. Its `node` is null where there is none.
Item findText(const std::string& text);
// The same for a node with this class, picture or text.
Item find(const std::string& name);

// The layers of the scene and the topmost texts, for whoever misses something there.
std::string summary();

std::string className(const std::type_info& type);
// A JSON object for each node, one a line. Lengths are divided by `scale`.
std::string tree(CCPoint scale = {1, 1});
}  // namespace Screen
