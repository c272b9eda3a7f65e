// The window of the chat.
#pragma once
#include "engine/CCLayer.h"

class CCChatDialog : public CCLayer {
public:
    explicit CCChatDialog(bool isBattlefield);
};
