// Lets an open screen follow what the game knows: calls `changed` whenever `facts` answers something else than before.
//     eachChange(this, rowsOfBases, [this] { showBases(); });
// What a finger rests on stays until it has left, or the press would be lost.
#pragma once
#include "engine/CCAction.h"
#include "engine/CCMenu.h"

// Whether a finger is on one of its buttons.
bool isPressed(const CCNode* node);

template <class Facts, class Changed>
void eachChange(CCNode* screen, Facts facts, Changed changed) {
    const auto look = [screen, facts, changed, seen = facts()]() mutable {
        auto now = facts();
        if (now == seen || isPressed(screen)) return;
        seen = std::move(now);
        changed();
    };
    screen->runAction(Do::forever(Do::sequence({Do::wait(0.1f), Do::call(look)})));
}
// A button that can be pressed while `can` answers true.
template <class Can>
void keepEnabled(CCMenuItem* button, Can can) {
    const auto enable = [button, can] { button->setEnabled(can()); };
    enable();
    eachChange(button, can, enable);
}
