// Announces the birth of a child, with a picture on the right side of the harem or the school, and with a card. When
// the player closes the card, the school opens.
#pragma once
#include "engine/CCLayer.h"

class NewChildBornLayer : public CCLayer {
public:
    NewChildBornLayer();
};
