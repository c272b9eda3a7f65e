#pragma once
#include "engine/CCNode.h"

// True if this point of the screen lies within the content size of the node.
inline bool liesOn(const CCNode* node, CCPoint onScreen) {
    return CCRect{CCPointZero, node->getContentSize()}.contains(node->convertToNodeSpace(onScreen));
}
