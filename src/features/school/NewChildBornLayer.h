// Announces a child that has just been born: its picture on the right of a page of the harem, and above all a card
// whose button leads to the school.
#pragma once
#include "engine/CCLayer.h"

class NewChildBornLayer : public CCLayer {
public:
    NewChildBornLayer();
};
