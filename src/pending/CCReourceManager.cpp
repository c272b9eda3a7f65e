/*
 * Loads a sprite from a file, with the placeholder as second choice and a blank sprite if no
 * placeholder is named.
 */
#include "web/CCReourceManager.h"

#include "ui/Widgets.h"

CCSprite* CCReourceManager::spriteWithFile(const std::string& file, const std::string& placeholder) {
    if (CCSprite* sprite = CCSprite::fromFile(file)) return sprite;
    return placeholder.empty() ? make<CCSprite>() : makeSprite(placeholder);
}
