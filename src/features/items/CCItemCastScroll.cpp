#include "features/items/CCItemCastScroll.h"

CCItemCastScroll::CCItemCastScroll(CCPoint at)
    : ItemGridPanel("UI/a/a402.png", {.panel = at, .view = {{12, 10}, {235, 385}}, .columns = 3, .cell = {78, 90}},
                    NoChoice) {
    const CCSize back = getChildren().front()->getContentSize();
    addLabel(this, game_str("etched.zhuzao.text1"), {back.width / 2, back.height - 10}, Straw, 14);
}
void CCItemCastScroll::updateItemList(const std::vector<ItemData*>& items) {
    forgetChoice();
    ItemGridPanel::updateItemList(items);
}
