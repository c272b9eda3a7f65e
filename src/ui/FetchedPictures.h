// Pictures that may still have to be fetched, where `addPicture` does not serve.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

// That of a general, an item or any other row with an "icon", with the usual placeholder.
inline CCSprite* makeIcon(const CCXMLData& entry) {
    return CCReourceManager::spriteWithFile("Image/" + entry.text("icon"), "d756.png");
}

// It has this size before it is there, so that things can be placed on it. It is not stretched.
inline CCSprite* makeSized(const std::string& file, CCSize size) {
    CCSprite* picture = CCReourceManager::spriteWithFile(file);
    picture->setContentSize(size);
    return picture;
}
inline CCSprite* addSized(CCNode* parent, const std::string& file, CCSize size, CCPoint at, CCPoint anchor = Middle,
                          int z = 0) {
    CCSprite* picture = makeSized(file, size);
    picture->setAnchorPoint(anchor);
    return add(parent, picture, at, z);
}
