// Passes messages to a screen as soon as they have been handled. Use it if several messages of one kind can arrive in a
// frame. `await` with `EachTime` reacts only once per frame, so the screen would miss the earlier ones.
//
//     auto* reader = add(this, make<PromptReader>());
//     reader->hear(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, {this, &CityBattleFightLayer::playerMoveListener});
#pragma once
#include <deque>

#include "engine/Callback.h"
#include "engine/CCNode.h"

class PromptReader : public CCNode {
public:
    PromptReader();
    // If messages have arrived before this call, or while another scene covered the screen, `then` runs once for all of
    // them.
    void hear(uint32_t id, Callback<> then);
    // Ignores all further messages, so that the next screen can read them.
    void stop() { m_isStopped = true; }

private:
    void read(float = 0);

    std::deque<std::pair<uint32_t, Callback<>>> m_listeners;
    bool m_isStopped = false;
};
