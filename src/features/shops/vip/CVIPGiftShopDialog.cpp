/*
 * Draws one level's gift with its prices and sells it after a confirmation. A press goes through
 * menuCallBack and its box to buy, which sends the request, and the reply leads to updateaState.
 * The bought state is read from G each time, and the owner has to call showState once the layer
 * exists.
 */
#include "features/shops/vip/CVIPGiftShopDialog.h"

#include "config/lookups/activities.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/presentation.h"
#include "state/recharge.h"
#include "ui/CCOKDialog.h"

CVIPGiftShopDialog::CVIPGiftShopDialog(int level)
    : m_level(level), m_gift(CCDataTools::getVipShopGiftByVipLevelConf(level)) {
    // A level without a configured gift leaves the layer empty and both pointers null, which is
    // why showState makes the same check.
    if (!m_gift) return;
    CCSprite* frame = addSprite(this, "UI/a/a554.png", {20, 0});
    frame->setScale(0.9f);
    const CCXMLData box = CCDataTools::getItemInfo(m_gift.child("Reward").number("value"));
    if (box) addPicture(frame, "Image/" + box.text("icon"), {.scale = 0.8f, .placeholder = ""});
    int line = 0;
    for (const CCXMLData& content : box.children("Reward")) {
        const CCPoint at{float(200 + 170 * (line / 4)), float(20 - 20 * (line % 4))};
        addMultiLineLabel(this, Reward::of(content).caption(), {200, 0}, at, {255, 255, 233}, AlignLeft);
        ++line;
    }
    m_boughtMark = addSpriteFrame(this, "d1060.png", {520, 0});
    m_boughtMark->setScale(0.8f);
    addBuyButton();
    addLabel(this, game_str("vippay.text01"), {185, 60}, {0, 255, 54}, 18);
}

void CVIPGiftShopDialog::addBuyButton() {
    m_buy = addTextBtn(add(this, make<MyMenu>()), {520 + m_level, {"c281", 3}, "vippay.text05", {520, 0}, White},
                       [this] { menuCallBack(); });
    const std::string oldPrice = m_gift.text("originalCost");
    for (const float x : {-10.f, 105.f}) addSpriteFrame(m_buy, "d906.png", {x, -5});
    addMultiLineLabel(m_buy, oldPrice, {100, 0}, {55, -5}, Sand, AlignLeft, 20);
    addSprite(m_buy, "UI/a/oneline.png", {5, -5}, LeftMiddle)->setScaleX(float(oldPrice.size()));
    addSpriteFrame(m_buy, "d1071.png", {85, -5});
    addMultiLineLabel(m_buy, m_gift.text("nowCost"), {100, 0}, {170, -5}, Yellow, AlignLeft, 20);
}

// The shift binds tighter than the &, so this tests bit m_level: a value of 5 (binary 101) means
// that the gifts of levels 0 and 2 are bought.
bool CVIPGiftShopDialog::isBought() const { return G::s_buyVipRewardGift.bought >> m_level & 1; }
void CVIPGiftShopDialog::showState() {
    if (!m_gift) return;
    m_boughtMark->setVisible(isBought());
    m_buy->setVisible(!isBought());
    m_buy->setEnabled(!isBought() && G::accinfo.vipLevel >= m_level);
}

void CVIPGiftShopDialog::menuCallBack() {
    constexpr int boxTag = 744355998;
    const CCOKDialog::Agreed agreed(this, &CVIPGiftShopDialog::buy);
    CCOKDialog* box = make<CCOKDialog>(agreed, "", game_str("comfirm"), game_str("cancel"));
    addToScene(box->setStr(game_str("vippay.text07", m_gift.number("nowCost"))), 55)->setTag(boxTag);
}
void CVIPGiftShopDialog::buy() {
    // Checks again, because the shared state can have changed while the box was open.
    if (isBought()) return;
    if (G::charInfo.gold < uint32_t(m_gift.number("nowCost"))) return toast(game_str("vippay.text04"));
    request(Protocol::Packet_C2S_BuyVipRewardGift{uint32_t(m_level)}, {S_2_C_BUY_VIP_REWARD_GIFT},
            &CVIPGiftShopDialog::updateaState, Quietly);
}
// The reply only tells which gifts the player has bought. If this gift is among them, the purchase has worked.
void CVIPGiftShopDialog::updateaState() {
    showState();
    if (!isBought()) return;
    toast(game_str("vippay.text02"), Leaf);
    std::string opening = game_str("vippay.text03");
    // The exchange empties the opening after its first use, so only the first reward's toast
    // starts with it.
    for (const CCXMLData& reward : m_gift.children("Reward"))
        toast(std::exchange(opening, "") + Reward::of(reward).caption(), Leaf);
}
