// Tests the Escape key on a desktop computer.
#include "engine/Window.h"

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
