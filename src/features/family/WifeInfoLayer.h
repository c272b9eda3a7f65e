// The wife of another player, as a link in the chat shows her.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class WifeInfoLayer : public CCLayer {
public:
    WifeInfoLayer(const std::string& text, int girlId, int value);
};
