/*
 * Searches a node and its descendants for a menu that is being touched.
 */
#include "ui/eachChange.h"

#include <algorithm>

bool isPressed(const CCNode* node) {
    const auto* menu = dynamic_cast<const CCMenu*>(node);
    return (menu && menu->isTouched()) || std::ranges::any_of(node->getChildren(), isPressed);
}
