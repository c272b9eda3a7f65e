// A short message that doesn't move, and fades out in three seconds.
#pragma once
#include "engine/CCAction.h"
#include "ui/Widgets.h"

inline CCLabel* makeFadingText(const std::string& text, ccColor3B color, float size = 24) {
    CCLabel* label = makeLabel(text, size, color);
    label->runAction(Do::sequence({Do::fadeOut(3), Do::remove()}));
    return label;
}
// Shows the text on the scene, above most dialogs.
inline void showFadingText(const std::string& text, ccColor3B color, float size = 24) {
    CCLabel* label = addToScene(makeFadingText(text, color, size), 100);
    label->setPosition(400 * G::scaleX, 400 * G::scaleY);
    label->setScale(G::scaleX, G::scaleY);
}
