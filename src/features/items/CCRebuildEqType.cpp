#include "features/items/CCRebuildEqType.h"

#include "features/items/CCRebuildEqPanel.h"
#include "net/messages/character.h"

CCRebuildEqType::CCRebuildEqType(int kind, Callback<int> chosen) : m_chosen(std::move(chosen)) {
    m_back = addSprite(this, "UI/a/a171.png", {}, BottomLeft);
    auto* menu = add(this, make<CCMenu>());
    for (int i = 0; i < count(); ++i) {
        const bool isBest = i == 3, isChosen = i == kind;
        auto* row = addTextBtn(
            menu,
            {i, {isChosen ? "c77_2.png" : "c77_1.png", "c77_2.png"}, "", {middle(m_back).x, 250 - 55 * float(i)}});
        addLabel(row, CCRebuildEqPanel::textOf(i), {30, middle(row).y}, isBest ? Yellow : Cream, AlignLeft);
        if (isChosen) addSpriteFrame(row, "d725.png", {15, middle(row).y});
    }
    setTouchEnabled(true);
}
int CCRebuildEqType::count() { return G::charInfo.vipLevel > 4 ? 4 : 3; }
void CCRebuildEqType::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, -1, true); }
bool CCRebuildEqType::ccTouchBegan(CCTouch* touch) {
    return isShown() && m_back->boundingBox().contains(convertToNodeSpace(touch->getLocation()));
}
