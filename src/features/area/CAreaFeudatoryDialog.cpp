/*
 * Adds one button for each vassal in `G::areaZoneInfo`, and each opens that player's card.
 */
#include "features/area/CAreaFeudatoryDialog.h"

#include "features/city/CFeudatoryInfoDialog.h"
#include "state/area.h"

static const Opens<CAreaFeudatoryDialog> NAMELESS;

CAreaFeudatoryDialog::CAreaFeudatoryDialog() {
    addSprite(this, "UI/a/a171.png", {233, 290}, TopLeft, 1);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    float y = 280;
    for (const auto& vassal : G::areaZoneInfo.vassals) {
        // Skips empty entries without lowering `y`, so the list has no gaps: the buttons are at
        // 280, 230, 180 and so on.
        if (vassal.length == 0) continue;
        CCMenuItemSprite* button = makeButton("c70", vassal.str(), White, 18);
        button->setAnchorPoint(TopLeft);
        button->setCallback([name = vassal](CCObject*) { addToScene(make<CFeudatoryInfoDialog>(name), 100); });
        add(menu, button, {285, y});
        y -= 50;
    }
}
bool CAreaFeudatoryDialog::ccTouchBegan(CCTouch*) {
    removeFromParent();
    return true;
}
