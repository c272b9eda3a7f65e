/*
 * Builds the buttons of the item card and handles their clicks. The constructor creates every
 * button once, and later code only shows or hides them. Each button carries a tag, from which
 * OnClick works out the action and, for etchings and attribute locks, the index as well. Etchings,
 * casting and sharing each open a view of their own for the item or etching shown.
 */
#include "features/items/ItemInfoPanel.h"

#include "config/CCXMLData.h"
#include "config/lookups/equipment.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "features/items/CCEtchInfoPanel.h"
#include "features/items/CCItemCastDialog.h"
#include "features/items/CCItemShowArea.h"
#include "state/campaign.h"
#include "ui/CCDialogBase1.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CheckBox.h"
#include "ui/Dialog.h"
#include "ui/FrameAnimation.h"
#include "ui/Overlay.h"

static const Opens<ItemInfoPanel> NAMELESS{[] {
    auto* panel = add(addToScene(make<Dialog>()), make<ItemInfoPanel>(), {320, 50});
    if (!G::itemList.empty()) panel->updateInfos(G::itemList.front()->uniqueId);
}};

ItemInfoPanel::ItemInfoPanel(bool floats) {
    // The middle of the upper edge. The upper menu has its origin here, so its buttons count from
    // this point, while those of the lower menu count from the card's lower left corner.
    const CCPoint top{m_size.width / 2, m_size.height};
    auto* upper = add(this, make<MyMenuNotPass>(), top, 100);
    m_lockButton = addTextBtn(upper, {LockButton, "c53", "eq.unlock", {0, -13}, colorOf("eq.unlock"), 15});
    m_shareButton = addTextBtn(upper, {Share, "c223", "eq9", {0, -114}, Yellow, 16});
    auto* lower = add(this, make<MyMenuNotPass>(), {}, 9);
    // `top.x` is added twice, which gives the full width: on a card 200 wide, the button lies at x
    // = 182.
    m_castButton = addTextBtn(lower, {Cast, "c244", "", top + CCPoint{top.x - 18, -100}});
    constexpr float etchingX[] = {35, 79, 124};
    for (int i = 0; i < 3; ++i) {
        m_etchingButtons[size_t(i)] =
            addTextBtn(lower, {FirstEtching + i, {"d787.png", "d787.png"}, "", {etchingX[i], 21}});
        // The boxes lie at y = 106, 79 and 52, with the same distance of 27 as the rows of
        // InfoCard.
        auto* box = addCheckBox(*this, lower, {FirstAttributeLock + i, "c206", "", {130, 106 - 27 * float(i)}});
        box->setScale(0.65f);
        m_attributeLocks[size_t(i)] = box;
    }
    show(m_castButton, false);
    for (CCMenuItem* button : m_etchingButtons) show(button, false);
    for (CCMenuItem* box : m_attributeLocks) show(box, false);

    const CCPoint lock = middle(m_lockButton);
    // The icon and the countdown are children of the button, so they disappear together with it.
    m_lockIcon = addSpriteFrame(m_lockButton, "d362.png", {20, lock.y});
    m_lockIcon->setVisible(false);
    getTextBtnLabel(m_lockButton)->setPosition(55, lock.y);
    m_lockCountdown = add(m_lockButton, make<CCLabelBMFont>("", "fonts/Arial_Money.fnt"), lock - CCPoint{0, 20});
    m_lockCountdown->setScale(0.3f);
    m_showArea = add(this, make<CCItemShowArea>(), {17, 25}, 10);
    fillEquipment({}, nullptr, nullptr);
    if (!floats) return;
    // A floating card starts without the buttons for locking, sharing and casting.
    setIsShopUse(true);
    scaleToScreen(this);
}

ItemInfoPanel* ItemInfoPanel::sharedItemInfoPanel() { return openOverlay<ItemInfoPanel>(19891007, 200, nullptr, true); }

void ItemInfoPanel::onExit() {
    CCLayer::onExit();
    // The etching's card is a shared panel and not a child of this one, so it would otherwise stay
    // open.
    CCEtchInfoPanel::closeShared();
}

// Switching back to false shows the share button again, and the cast button if instance 17 is
// passed. The lock button is left as it is.
void ItemInfoPanel::setIsShopUse(bool isShopUse) {
    m_isShopUse = isShopUse;
    show(m_shareButton, !isShopUse);
    if (isShopUse)
        for (CCMenuItem* button : {m_lockButton, m_castButton}) show(button, false);
    else if (G::isPassInstance(17))
        show(m_castButton, true);
}

void ItemInfoPanel::OnClick(int tag) {
    // Any tag from FirstAttributeLock up counts as an attribute lock, so the other tags must be
    // lower. Whatever passes all the tests is taken for an etching.
    if (tag >= FirstAttributeLock) return toggleAttributeLock(size_t(tag - FirstAttributeLock));
    if (tag == LockButton) return lockEquip();
    // A second click hides the area again.
    if (tag == Share) return m_showArea->isVisible() ? m_showArea->setVisible(false) : m_showArea->showItem(m_uniqueId);
    if (tag == Cast) {
        m_beforeCasting();
        // The cast gives null if the card's parent isn't a CCDialogBase1.
        addToScene(make<CCItemCastDialog>(m_uniqueId, dynamic_cast<CCDialogBase1*>(getParent())));
        return;
    }
    const int place = tag - FirstEtching;
    // An id of 0 means an empty notch, and the click does nothing. The place also selects the
    // kind: the third button has place 2 and shows kind First + 2.
    if (const uint32_t etchId = m_etchIds[size_t(place)])
        CCEtchInfoPanel::sharedEtchInfoPanel(true)->showEtchInfo(EtchingKind::First + place, int(etchId), {400, 60});
}

// Call this only while the smithy is open, because the smithy loads the frames of this animation.
void ItemInfoPanel::runRebuildAction() {
    CCAnimation* animation = numberedFrames("CZ", 10);
    // The sprite has no picture of its own, because the animation supplies the frames. The last
    // step removes it, so repeated calls don't pile up sprites.
    add(this, make<CCSprite>(), {m_size.width / 2 + 15, 60})
        ->runAction(Do::sequence({Do::animate(animation, 1), Do::remove()}));
}
