#include "features/items/CCItemCastScroll.h"

CCItemCastScroll::CCItemCastScroll(CCPoint at)
    : ItemGridPanel(nullptr, itemGridAt(at, {{0, 10}, {235, 385}}, 3, 78, {5, 12}), NoChoice) {
    CCSprite* picture = addPicture(this, "UI/a/a402.png", {.at = CCPointZero, .placeholder = ""});
    picture->setAnchorPoint(BottomLeft);
    const CCSize back = picture->getContentSize();
    addLabel(this, game_str("etched.zhuzao.text1"), {back.width / 2, back.height - 10}, Straw, 14);
}
void CCItemCastScroll::updateItemList(const std::vector<ItemData*>& items) {
    forgetChoice();
    ItemGridPanel::updateItemList(items);
}
