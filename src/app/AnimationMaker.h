// Animations from numbered pictures. If there already is an animation with this prefix, the functions return it, and
// ignore `count` and `delay`.
//
//     SpriteFrameCache::shared().addSheet("Image/ChildTrain/xlcg.plist");
//     sprite->runAction(Do::animate(AnimationMaker::getAnimationByFrame("xlcg_", "", 12, 0.1f)));
#pragma once
#include <string>

class CCAnimation;

class AnimationMaker {
public:
    // The frames are named `prefix` and a number: from 01 on for getAnimationByFrame(), from 0001 on for the other
    // functions. Load their sheet first, because the argument `sheet` is ignored.
    static CCAnimation* getAnimationByFrame(const std::string& prefix, const std::string& sheet, int count,
                                            float delay);
    static CCAnimation* getAnimationByFrame4(const std::string& prefix, const std::string& sheet, int count,
                                             float delay);
    // Like getAnimationByFrame4(), but each frame is a picture file of its own.
    static CCAnimation* getAnimationByFrame4ByFile(const std::string& prefix, const std::string& sheet, int count,
                                                   float delay);
};
