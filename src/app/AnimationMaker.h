// Animations from numbered pictures. Each prefix is built once and stays for the whole run.
//
//     SpriteFrameCache::shared().addSheet("xlcg.plist");
//     sprite->runAction(Do::animate(AnimationMaker::getAnimationByFrame("xlcg_", "xlcg.plist", 12, 0.1f)));
#pragma once
#include <string>

class CCAnimation;

class AnimationMaker {
public:
    // Pictures count from 1, with at least two digits or at least four. The caller loads their sheet; it is named here
    // for the reader.
    static CCAnimation* getAnimationByFrame(const std::string& prefix, const std::string& sheet, int count,
                                            float delay);
    static CCAnimation* getAnimationByFrame4(const std::string& prefix, const std::string& sheet, int count,
                                             float delay);
    // The same from single picture files.
    static CCAnimation* getAnimationByFrame4ByFile(const std::string& prefix, const std::string& sheet, int count,
                                                   float delay);
};
