#include "engine/Sound.h"

#include <gtest/gtest.h>
#include <SDL2/SDL_mixer.h>

#include "support/Stage.h"

namespace {

// When an effect has ended, another one may play on its channel. Stopping the first one must not stop the other one.
TEST(Sound, StoppingAnEffectTwiceDoesNotStopTheNextOne) {
    Stage stage;
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(Sound::open());
    const int first = Sound::playEffect("Sound/click.mp3");
    Sound::stopEffect(first);
    EXPECT_EQ(Mix_Playing(-1), 0);
    const int second = Sound::playEffect("Sound/click.mp3");
    Sound::stopEffect(first);
    EXPECT_EQ(Mix_Playing(-1), 1);
    Sound::stopEffect(second);
    EXPECT_EQ(Mix_Playing(-1), 0);
    EXPECT_EQ(Sound::playEffect("Sound/none.mp3"), -1);
    Sound::close();
    EXPECT_EQ(Sound::playEffect("Sound/click.mp3"), -1);
}

}  // namespace
