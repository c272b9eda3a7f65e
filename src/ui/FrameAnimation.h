// Animations of numbered frames: `loopFrames("LOADING_", 8, 0.8f)` shows LOADING_01.png to LOADING_08.png. After
// `playFrames`, the last frame stays visible.
#pragma once
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "ui/CDialogButtonWidget.h"

inline CCAnimation* numberedFrames(const std::string& prefix, int count, const char* digits = "%02d") {
    auto* frames = make<CCAnimation>();
    for (int frame = 1; frame <= count; ++frame)
        frames->add(SpriteFrameCache::shared().find(prefix + numberedKey(digits, frame) + ".png"));
    frames->restoresFirst = false;
    return frames;
}
inline CCAction* playFrames(const std::string& prefix, int count, float seconds) {
    return Do::animate(numberedFrames(prefix, count), seconds);
}
inline CCAction* loopFrames(const std::string& prefix, int count, float secondsARound) {
    return Do::forever(Do::animate(CDialogButtonWidget::createAnimal(count, prefix), secondsARound));
}
// Like `playFrames`, but for names with four digits.
inline CCAction* playFrames4(const std::string& prefix, int count, float seconds) {
    return Do::animate(numberedFrames(prefix, count, "%04d"), seconds);
}
inline void showFrame(CCNode* sprite, const std::string& name) {
    if (CCSpriteFrame* frame = SpriteFrameCache::shared().find(name))
        static_cast<CCSprite*>(sprite)->setDisplayFrame(frame);
}
