// Does the daily chores that the player has left to his assistant.
#pragma once
#include "engine/CCLayer.h"

class CAssistantListennerLayer : public CCLayer {
public:
    CAssistantListennerLayer();
};
