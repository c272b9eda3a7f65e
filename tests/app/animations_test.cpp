/*
 * Checks how animations are assembled from numbered frames in the shared frame cache, and when a
 * finished animation is reused. The frames are registered by name with one small texture, and
 * `namesOf` makes their order comparable.
 */
#include <gtest/gtest.h>

#include "app/AnimationMaker.h"
#include "engine/CCSprite.h"
#include "support/Stage.h"

namespace {

void addFrames(std::initializer_list<const char*> names) {
    auto* texture = make<CCTexture>(8, 8);
    for (const char* name : names)
        SpriteFrameCache::shared().add(make<CCSpriteFrame>(texture, CCRect(0, 0, 8, 8)), name);
}
std::string namesOf(const CCAnimation* animation) {
    std::string all;
    for (const auto& frame : animation->frames) all += frame->name + " ";
    return all;
}

TEST(Animations, MissingFramesAreSkipped) {
    Stage stage;
    addFrames({"walk_01.png", "walk_03.png", "walk_100.png", "run_0001.png", "run_0002.png"});
    const CCAnimation* walk = AnimationMaker::getAnimationByFrame("walk_", "walk.plist", 100, 0.2f);
    EXPECT_EQ(namesOf(walk), "walk_01.png walk_03.png walk_100.png ");
    // Skipped frames take no time: three frames of 0.2 seconds last 0.6, not the 20 seconds of 100
    // frames.
    EXPECT_FLOAT_EQ(walk->seconds(), 0.6f);
    EXPECT_EQ(AnimationMaker::getAnimationByFrame4("run_", "run.plist", 2, 0.1f)->frames.size(), 2u);
}

TEST(Animations, AnAnimationIsKeptForReuseOnceItsFramesHaveLoaded) {
    Stage stage;
    EXPECT_TRUE(AnimationMaker::getAnimationByFrame("late_", "late.plist", 2, 0.1f)->frames.empty());
    addFrames({"late_01.png", "late_02.png"});
    const CCAnimation* late = AnimationMaker::getAnimationByFrame("late_", "late.plist", 2, 0.1f);
    EXPECT_EQ(late->frames.size(), 2u);
    stage.run(0.1f);
    // The different count and time show that the animation was kept and isn't built again.
    EXPECT_EQ(AnimationMaker::getAnimationByFrame("late_", "late.plist", 9, 5), late);
}

}  // namespace
