/*
 * Builds the picture of a troop as one sprite with nine figures, tagged 0 to 8. The soldier's
 * `fillType` decides whether they stand in rows or share a single place, where just the middle one
 * can be seen. The side decides the direction they face and to which side they are shifted.
 */
#include "config/lookups/entries.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "ui/Widgets.h"

// The position of one of nine small soldiers, who stand in three rows.
static CCPoint placeInRows(int pattern, int figure, bool isAttacker) {
    static constexpr float slanted[] = {0, 6, 12}, staggered[] = {0, 12, 6};
    const int row = figure / 3;
    const float shift = (pattern == 2 ? staggered : slanted)[row];
    // For example, figure 5 of an attacker with pattern 2 is in row 1 with a shift of 12, so it
    // stands at x = 68 - 12 = 56 and y = 42 - 21 = 21.
    return {34 * float(figure % 3) + (isAttacker ? -shift : shift), 42 - 21 * float(row)};
}
static CCPoint placeAlone(int pattern, int soldierType, const std::string& file, bool isAttacker) {
    const auto facing = [&](float x, float y) { return CCPoint{isAttacker ? -x : x, y}; };
    const bool isLow = soldierType == 172 || soldierType == 103, isWide = soldierType == 315 || soldierType == 179;
    // Pattern 5 must come before the test for low soldiers, which would otherwise give them
    // another x.
    if (pattern == 5) return facing(-20, isLow ? 21 : 40);
    if (isLow) return {isAttacker ? 28.f : 40.f, 21};
    if (pattern == 4) return isWide ? CCPoint{isAttacker ? 180.f : -160.f, 110} : facing(-80, 110);
    return file == "ZC001" ? facing(10, 80) : file == "ZC002" ? facing(5, 85) : facing(0, 90);
}

CCSprite* CCPersonerBattleLayer::getFZ(int soldierType, bool isAttacker) {
    constexpr int middleOne = 4;
    const CCXMLData soldier = CCDataTools::getSoldierInfo(soldierType);
    const std::string file = soldier.text("file");
    const int pattern = soldier.number("fillType");
    const bool isAlone = pattern >= 3 && pattern <= 5;
    auto* block = make<CCSprite>();
    for (int i = 0; i < 9; ++i) {
        const CCPoint at =
            isAlone ? placeAlone(pattern, soldierType, file, isAttacker) : placeInRows(pattern, i, isAttacker);
        CCSprite* figure = addSpriteFrame(block, file + "_1_01.png", at, TopLeft);
        figure->setTag(i);
        figure->setFlipX(isAttacker);
        // Hidden figures still exist, so each tag from 0 to 8 finds a sprite.
        if (isAlone && i != middleOne) figure->setOpacity(0);
    }
    return block;
}
