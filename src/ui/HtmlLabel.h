// A text with line breaks and tags like <font color='0xff0000' size='20'>. Its links can't be tapped. For links that
// can, use `getChatSprite` (ui/ChatSprite.h).
#pragma once
#include <string>

#include "engine/CCSprite.h"

class HtmlLabel : public CCSprite {
public:
    explicit HtmlLabel(const std::string& text, float fontSize = 16, float width = 800);
};
