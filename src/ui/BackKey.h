// A node that calls a function when the player presses the phone's back key, unless he is editing a text:
//
//     add(this, make<BackKey>());                                // asks whether to quit the game
//     add(this, make<BackKey>([this] { menuCloseCallback(); }));
#pragma once
#include <string>

#include "engine/Callback.h"
#include "engine/CCDirector.h"

// Opens a box that asks whether to quit the game. Does nothing if a box with this tag is already open.
void askToQuit(const std::string& key = "notice.end.game", int tag = 19891005, int z = 160);

class BackKey : public CCNode, CCKeyHandler {
public:
    explicit BackKey(Callback<> pressed = [] { askToQuit(); }) : m_pressed(std::move(pressed)) {}

private:
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override { m_pressed(); }

    const Callback<> m_pressed;
};
