// Pictures that may have to be downloaded first.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Widgets.h"
#include "web/CCReourceManager.h"

// Creates the picture of a table row. The row's attribute "icon" is the path of the file in the folder Image. Until the
// file has been downloaded, a placeholder is shown.
inline CCSprite* makeIcon(const CCXMLData& entry) {
    return CCReourceManager::spriteWithFile("Image/" + entry.text("icon"), "d756.png");
}

// Gives the node this size even before the picture has been downloaded, so that other widgets can be placed on it. The
// picture itself is drawn in its own size.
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
