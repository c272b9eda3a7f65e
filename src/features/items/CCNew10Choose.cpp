#include "features/items/CCNew10Choose.h"

#include "engine/CCAction.h"
#include "features/items/CCNewSellSetting.h"
#include "features/items/ItemDetails.h"
#include "state/equipment_draw.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"

CCNew10Choose::CCNew10Choose(CCNewAppointDialog* dialog, bool isGold)
    : m_dialog(dialog), m_offer{isGold, true}, m_notices(add(this, make<CCNoticeLayer>(), {}, 50)) {
    dimScreen();
    addSprite(this, "UI/a/a644.png", {0, 24}, BottomLeft);
    m_glow = addSpriteFrame(this, isGold ? "d929.png" : "d928.png", {410, 375});
    m_glow->setVisible(false);
    m_cards = add(this, make<CCNode>());
    addSpriteFrame(this, isGold ? "d927.png" : "d926.png", {isGold ? 480.f : 240.f, 300})
        ->runAction(
            Do::sequence({Do::moveTo(0.2f, {360, 375}), Do::call(this, &CCNew10Choose::animCallback), Do::remove()}));
    auto* menu = add(this, make<MyMenuNotPass>());
    m_buttons = {addTextBtn(menu, {Settings, "c48", "dialog.appoint.text11", {80, 70}, Cream, 16}),
                 addTextBtn(menu, {Again, "c48", "dialog.appoint.text12", {580, 70}, Cream, 16}),
                 addTextBtn(menu, {Leave, "c47", "dialog.appoint.ok", {720, 70}, Cream, 16})};
    for (CCMenuItem* button : m_buttons) button->setEnabled(false);
    m_skipBox = addCheckBox(*this, menu, {Skip, "c206", "", {300, 70}});
    addLabel(this, game_str("politics.skipAnimal"), {360, 50}, Cream);
}
void CCNew10Choose::animCallback() {
    m_glow->setVisible(true);
    addAnimation(m_glow, "Image/Anim/QT127.plist", "QT127_", 10, {70, 60});
    reveal();
}

void CCNew10Choose::reveal() {
    const auto& rewards = G::appointItemsInfo.rewards;
    m_rewards = std::vector<DrawnReward>(rewards.begin(), rewards.end());
    m_nextCard = 0;
    m_cards->removeAllChildren();
    animItemMoveToCallback();
}
void CCNew10Choose::animItemMoveToCallback() {
    if (m_nextCard >= std::min<size_t>(10, m_rewards.size())) {
        for (CCMenuItem* button : m_buttons) button->setEnabled(true);
        return;
    }
    const DrawnReward& reward = m_rewards[m_nextCard];
    const CCPoint place{113 + 144 * float(m_nextCard % 5), m_nextCard < 5 ? 300.f : 180.f};
    ++m_nextCard;
    CCSprite* card = addSprite(m_cards, m_offer.isGold ? "UI/a/a554.png" : "UI/a/a643.png", place);
    const float side = card->getContentSize().width - 6;
    if (!reward.icon.empty()) addPicture(card, reward.icon, {.size = {side, side}, .at = CCPoint{42, 42}});
    addRow(card, {{reward.name, CCDataTools::getColorCCC3(reward.color)}, {"*" + to_str(reward.amount), White}},
           {43, -15}, 18);
    if (isTicked(m_skipBox)) return animItemMoveToCallback();
    card->setPosition(432, 390);
    card->runAction(Do::sequence({Do::moveTo(0.3f, place), Do::call(this, &CCNew10Choose::animItemMoveToCallback)}));
}

void CCNew10Choose::OnClick(int tag) {
    const auto openSettings = [] { addToScene(make<CCNewSellSetting>(), 60); };
    switch (tag) {
        case Settings: return openSettings();
        case Again: return m_offer.confirm(*this, {this, &CCNew10Choose::drawAgain});
        case Skip: return tick(m_skipBox, !isTicked(m_skipBox));
        case Leave:
            if (CCNewSellSetting::level() != 0) return leave();
            ask(openSettings, 500)
                ->setStr(game_str("dialog.appoint.text16"))
                ->setOnCancel({this, &CCNew10Choose::leave});
    }
}
void CCNew10Choose::drawAgain() {
    if (!m_offer.pay(m_notices)) return;
    autoSell(m_notices);
    request(m_offer.message(), {S_2_C_APPOINT_ITEM}, [this] {
        for (CCMenuItem* button : m_buttons) button->setEnabled(false);
        withDrawnItems(this, {this, &CCNew10Choose::reveal});
    });
}
void CCNew10Choose::leave() {
    if (m_dialog) autoSell(m_dialog->shareNoticeLayer());
    removeFromParent();
}
void CCNew10Choose::autoSell(CCNoticeLayer* notices) {
    for (const DrawnReward& reward : std::exchange(m_rewards, {})) {
        reward.announce(notices, {400, 40});
        if (m_dialog && reward.isSoldAtOnce()) m_dialog->sell(reward, notices, {400, 40});
    }
}
