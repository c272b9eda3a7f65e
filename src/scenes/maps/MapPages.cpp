/*
 * Turns taps into calls of two virtual methods. The subclass decides whether the page may change,
 * and it must call `showPage` itself, or the label keeps the old number.
 */
#include "scenes/maps/MapPages.h"

#include "net/messages/character.h"

enum Action { Previous = 1, Next, OtherMap };

MapPages::MapPages(const char* otherMap, int page) {
    scaleToScreen(this);
    auto* menu = add(this, make<MyMenuNotPass>());
    for (const auto& [tag, arrow, at] :
         {std::tuple{Previous, "d360.png", CCPoint{43, 250}}, {Next, "d361.png", {43, 130}}}) {
        CCNode* button = addTextBtn(menu, {tag, "c73", "", at});
        addSpriteFrame(button, arrow, middle(button), Middle, 4);
    }
    CCMenuItem* other = addTextBtn(menu, {OtherMap, "c220", otherMap, {110, 130}, Straw, 24});
    // The button is shown only while the player looks at a city other than his own.
    show(other, G::charInfo.worldId != G::currWorldId);
    m_pageLabel = addPlate(this, "UI/a/a179.png", {43, 190}, std::to_string(page), White, 15);
}
void MapPages::showPage(int page) { m_pageLabel->setString(std::to_string(page)); }

void MapPages::OnClick(int button) {
    if (button == OtherMap) return openOtherMap();
    turnPage(button == Next ? 1 : -1);
}
