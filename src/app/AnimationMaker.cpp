/*
 * Builds animations from numbered pictures and keeps them by prefix for the rest of the program.
 * The public functions differ in the number of digits and in where a picture comes from, a loaded
 * sheet or a file, and pass both to animation(), which does the work.
 */
#include "app/AnimationMaker.h"

#include <map>

#include "engine/CCSprite.h"

// Never destroyed, so that no texture is freed while the program ends.
static auto& animateDict = *new std::map<std::string, Ref<CCAnimation>>;

template <class Find>
static CCAnimation* animation(const std::string& prefix, size_t digits, int count, float delay, Find find) {
    // The prefix alone is the key. If getAnimationByFrame() has made "xlcg_",
    // getAnimationByFrame4() returns that same animation, with the two-digit pictures.
    if (const auto made = animateDict.find(prefix); made != animateDict.end()) return made->second;
    auto* animation = make<CCAnimation>(std::vector<CCSpriteFrame*>(), delay);
    for (int frame = 1; frame <= count; ++frame) {
        std::string number = std::to_string(frame);
        // Only fills up short numbers: with 2 digits, 7 becomes "07" and 100 stays "100".
        if (number.size() < digits) number.insert(0, digits - number.size(), '0');
        animation->add(find(prefix + number + ".png"));
    }
    // Don't keep an animation without pictures. Its sheet may be loaded later.
    if (!animation->frames.empty()) animateDict[prefix] = animation;
    return animation;
}
static CCSpriteFrame* ofSheet(const std::string& name) { return SpriteFrameCache::shared().find(name); }
static CCSpriteFrame* ofFile(const std::string& name) {
    // The sprite is made just to get the picture's frame, and is null if it can't be made.
    const CCSprite* sprite = CCSprite::fromFile(name);
    return sprite ? sprite->displayFrame() : nullptr;
}

CCAnimation* AnimationMaker::getAnimationByFrame(const std::string& prefix, const std::string&, int count,
                                                 float delay) {
    return animation(prefix, 2, count, delay, ofSheet);
}
CCAnimation* AnimationMaker::getAnimationByFrame4(const std::string& prefix, const std::string&, int count,
                                                  float delay) {
    return animation(prefix, 4, count, delay, ofSheet);
}
CCAnimation* AnimationMaker::getAnimationByFrame4ByFile(const std::string& prefix, const std::string&, int count,
                                                        float delay) {
    return animation(prefix, 4, count, delay, ofFile);
}
