// True if a point of the screen lies on the node, however the node and its parents are moved or scaled.
#pragma once
#include "engine/CCNode.h"

inline bool liesOn(const CCNode* node, CCPoint onScreen) {
    return CCRect{CCPointZero, node->getContentSize()}.contains(node->convertToNodeSpace(onScreen));
}
