// Frames that are named by a prefix and two digits, from 01 on. The last one stays.
#pragma once
#include "engine/CCAction.h"
#include "ui/CDialogButtonWidget.h"

inline CCAnimation* numberedFrames(const std::string& prefix, int count) {
    CCAnimation* frames = CDialogButtonWidget::createAnimal(count, prefix);
    frames->restoresFirst = false;
    return frames;
}
inline CCAction* playFrames(const std::string& prefix, int count, float seconds) {
    return Do::animate(numberedFrames(prefix, count), seconds);
}
inline void showFrame(CCNode* sprite, const std::string& name) {
    if (CCSpriteFrame* frame = SpriteFrameCache::shared().find(name))
        static_cast<CCSprite*>(sprite)->setDisplayFrame(frame);
}
