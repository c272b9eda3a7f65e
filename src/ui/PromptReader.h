// Takes a screen's messages the moment they are opened. `await` takes one of a kind in a frame: of more, the earlier
// are lost or, with an `inTurn` row, the later queue up.
//
//     add(this, make<PromptReader>())->hear(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, {this, &Field::playerMoved});
#pragma once
#include <deque>

#include "engine/Callback.h"
#include "engine/CCNode.h"

class PromptReader : public CCNode {
public:
    PromptReader();
    // The last one that came before, or while the screen was off stage, is taken in its next frame.
    void hear(uint32_t id, Callback<> then);
    // Leaves all that follow to the next screen.
    void stop() { m_isStopped = true; }

private:
    void read(float = 0);

    std::deque<std::pair<uint32_t, Callback<>>> m_listeners;
    bool m_isStopped = false;
};
