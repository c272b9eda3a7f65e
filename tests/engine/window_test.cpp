// Tests the events of SDL: the Escape key on a desktop computer, and a lost OpenGL context on a phone.
#include "engine/Window.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>
#include <SDL2/SDL.h>

#include "engine/Keyboard.h"
#include "support/Stage.h"
#include "ui/BackKey.h"
#include "ui/Openable.h"

static void pressKey(Stage& stage, SDL_Keycode key) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = key;
    SDL_PushEvent(&event);
    Window::poll();
    stage.frame();
}

TEST(DesktopWindow, TheFirstPressOfEscapeOnlyEndsTheTyping) {
    Stage stage;
    stage.picture();  // opens the window
    stage.scene()->addChild(make<BackKey>());
    Openable::open("CCChatDialog");
    stage.tap(CCPoint{400, 35});
    stage.type("Hello");

    pressKey(stage, SDLK_ESCAPE);
    EXPECT_EQ(Keyboard::shared().field(), nullptr);
    EXPECT_TRUE(stage.shows("Hello"));
    EXPECT_FALSE(stage.shows("Do you want to leave the game?"));
    pressKey(stage, SDLK_ESCAPE);
    EXPECT_TRUE(stage.shows("Do you want to leave the game?"));
}

TEST(PhoneWindow, AllPicturesAndTextsReturnAfterTheContextWasLost) {
    Stage stage;
    Openable::open("CCChatDialog");
    stage.run(1);
    const Pixels before = stage.picture().pixels;
    for (GLuint texture = 1; texture < 1000; ++texture) glDeleteTextures(1, &texture);
    EXPECT_NE(stage.picture().pixels, before);

    SDL_Event event{};
    event.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&event);
    Window::poll();
    EXPECT_EQ(stage.picture().pixels, before);
}
