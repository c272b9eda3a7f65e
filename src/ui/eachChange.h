// Keeps an open screen up to date: calls `changed` whenever `facts` returns another value than before.
//     eachChange(this, countFights, [this] { showFights(); });
// While a finger is on a button of the screen, the call is delayed. Otherwise the rebuilt button would lose the tap.
#pragma once
#include "engine/CCAction.h"
#include "engine/CCMenu.h"

// True if a finger is on one of the node's buttons.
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
// Enables a button while `can` returns true, and disables it otherwise.
template <class Can>
void keepEnabled(CCMenuItem* button, Can can) {
    const auto enable = [button, can] { button->setEnabled(can()); };
    enable();
    eachChange(button, can, enable);
}
