// A text with <font color='0xff0000' size='20'> and line ends, as rows of labels. Its links are text like any other;
// `getChatSprite` (ui/ChatSprite.h) has those that can be tapped.
#pragma once
#include <string>

#include "engine/CCSprite.h"

class HtmlLabel : public CCSprite {
public:
    explicit HtmlLabel(const std::string& text, float fontSize = 16, float width = 800);
};
