// The bosom friend of another player, as a link in the chat shows her.
#pragma once
#include <string>

#include "engine/CCLayer.h"

class FriendInfoLayer : public CCLayer {
public:
    FriendInfoLayer(const std::string& text, int girlId, int value1, int value2);
};
