// While it lies on a scene, the back key asks whether to quit the game: add(this, make<QuitKey>()).
#pragma once
#include <string>

#include "engine/CCDirector.h"

// At most one box with this tag is open.
void askToQuit(const std::string& key = "notice.end.game", int tag = 19891005, int z = 160);

class QuitKey : public CCNode, public CCKeyHandler {
public:
    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override { askToQuit(); }
};
