#pragma once

class CCMarkupLabel;

namespace GlobelValue {
void createChatEmoji(CCMarkupLabel* label);  // adds the animated emojis to a chat line
}
