// Announces the birth of a child with a picture and a card. The card's close button leads to the school.
#pragma once
#include "engine/CCLayer.h"

class NewChildBornLayer : public CCLayer {
public:
    NewChildBornLayer();
};
