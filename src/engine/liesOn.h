// True if this point of the screen lies within the content size of the node.
#pragma once
#include "engine/CCNode.h"

inline bool liesOn(const CCNode* node, CCPoint onScreen) {
    return CCRect{CCPointZero, node->getContentSize()}.contains(node->convertToNodeSpace(onScreen));
}
