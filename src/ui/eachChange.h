// Keeps an open screen up to date: calls `changed` when `facts` returns another value than before:
//     eachChange(this, countFights, [this] { showFights(); });
// If a finger is on a button of the screen, the call waits until the finger lifts. Otherwise `changed` could replace
// the button, and the tap would be lost.
#pragma once
#include "engine/CCAction.h"
#include "engine/CCMenu.h"

// True while a menu in this node follows a touch that began on one of its buttons.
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
