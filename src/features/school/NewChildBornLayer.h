// Announces a child that has just been born, on the right of a page of the harem.
#pragma once
#include "engine/CCLayer.h"

class NewChildBornLayer : public CCLayer {
public:
    explicit NewChildBornLayer(CCLayer* parent);
};
