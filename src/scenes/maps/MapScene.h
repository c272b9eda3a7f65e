// What lies over the map on every scene of it: the overlay, the way back from a lost connection, and the newest line of
// the chat.
#pragma once
#include "engine/CCLayer.h"

class MapScene : public CCScene {
protected:
    void addOverlay();
};
