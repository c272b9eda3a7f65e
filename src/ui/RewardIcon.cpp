/*
 * Scales a picture by its width alone, so its height differs from `side` unless it is square.
 */
#include "ui/RewardIcon.h"

#include "web/CCReourceManager.h"

CCSprite* addRewardIcon(CCNode* parent, const std::string& picture, CCPoint at, float side) {
    CCSprite* icon = add(parent, CCReourceManager::spriteWithFile(picture), at);
    const CCSize size = icon->getContentSize();
    // Dividing by a width of zero would give no usable scale.
    if (size.width > 0 && size.height > 0)
        icon->setScale(side / size.width);
    else
        icon->setContentSize({side, side});
    return icon;
}
