/*
 * Turns a troop's number of soldiers into visible figures.
 */
#include "scenes/battle/BattleTroop.h"

#include "engine/CCSprite.h"

bool BattleTroop::showsBuff(int type) const {
    const auto buff = buffs.find(type);
    return buff != buffs.end() && buff->second->isVisible();
}

void BattleTroop::updateFigures() const {
    // The order in which the figures are shown; the last ones disappear first.
    constexpr int order[] = {4, 3, 1, 7, 5, 6, 0, 8, 2};
    // Rounds up, so the last few soldiers still show a figure. With a full strength of 9000, each
    // figure stands for 1000, and 2500 soldiers show three.
    int shown = 0;
    while (shown < 9 && shown * (mostSoldiers / 9) < soldiers) ++shown;
    for (int i = 0; i < 9; ++i)
        if (CCNode* figure = block->getChildByTag(order[i])) figure->setVisible(i < shown);
    if (shown) return;
    for (const auto& [type, marker] : buffs) marker->setVisible(false);
    block->setVisible(false);
}
