// Animations from numbered pictures. Each one is created once and kept until the game closes.
//
//     SpriteFrameCache::shared().addSheet("xlcg.plist");
//     sprite->runAction(Do::animate(AnimationMaker::getAnimationByFrame("xlcg_", "xlcg.plist", 12, 0.1f)));
#pragma once
#include <string>

class CCAnimation;

class AnimationMaker {
public:
    // The pictures are named `prefix` and a number from 1, with at least two or four digits. Load their sheet before.
    // `sheet` is not used.
    static CCAnimation* getAnimationByFrame(const std::string& prefix, const std::string& sheet, int count,
                                            float delay);
    static CCAnimation* getAnimationByFrame4(const std::string& prefix, const std::string& sheet, int count,
                                             float delay);
    // The same for single picture files.
    static CCAnimation* getAnimationByFrame4ByFile(const std::string& prefix, const std::string& sheet, int count,
                                                   float delay);
};
