// Hears the back key for as long as it is on stage:
//
//     add(this, make<BackKey>());                                // asks whether to quit the game
//     add(this, make<BackKey>([this] { menuCloseCallback(); }));
#pragma once
#include <string>

#include "engine/Callback.h"
#include "engine/CCDirector.h"

// At most one box with this tag is open.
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
