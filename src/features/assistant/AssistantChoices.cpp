/*
 * Lets the player pick one value and hands it to a callback; nothing is saved here.
 * `AssistantChoice` supplies the frame, the buttons and the grid of entries, while its subclasses
 * fill the grid and set `m_chosen` when an entry is pressed. The sure button passes that value on
 * and closes the box. The ship dialog doesn't use this base: it wraps an `AmountBox`, which gets
 * the callback directly.
 */
#include "features/assistant/AssistantChoices.h"

#include "config/lookups/sea_trade.h"
#include "features/assistant/Assistant.h"
#include "net/messages/character.h"
#include "state/rewards.h"
#include "ui/AmountBox.h"

AssistantChoice::AssistantChoice(float buttonsY, Callback<int> confirmed) : m_confirmed(std::move(confirmed)) {
    addSprite(this, "UI/a/a145.png", {400, 240}, Middle, 101);
    m_menu = add(this, make<MyMenu>(), {}, 102);
    // Shared by the corner button and the refusal, so both leave without calling `m_confirmed`.
    const auto close = [this] { removeFromParent(); };
    addTextBtn(m_menu, {0, "c52", "", {650, 360}}, close);
    const auto confirm = [this] { makeSure(); };
    placeCaption(addTextBtn(m_menu, {0, "c47", "seatrade.sure", {300, buttonsY}, White}, confirm), {60, 27});
    placeCaption(addTextBtn(m_menu, {0, "c47", "seatrade.nosure", {500, buttonsY}, White}, close), {60, 27});
}
CCMenuItem* AssistantChoice::addEntry(int place, const Frames& frames, const std::string& name,
                                      Callback<CCObject*> pressed) {
    CCMenuItem* entry = makeButton(frames, name, White, 18, {}, std::move(pressed));
    const CCSize size = entry->getContentSize();
    // Place 5 is in column 1 of row 1, both counted from 0. The steps depend on the entry's own
    // size, so the columns line up only if all entries of a box are equally large.
    return add(m_menu, entry, {223 + (size.width + 10) * float(place % 4), 312 - (size.height + 5) * float(place / 4)});
}
void AssistantChoice::makeSure() {
    // The callback must run before the removal, which may destroy this box and `m_confirmed` with
    // it.
    if (m_chosen) m_confirmed(*m_chosen);
    removeFromParent();
}

CCAssistantShipDialog::CCAssistantShipDialog(int amount, int most, Callback<int> confirmed) {
    // The label must exist before the box, because `show` writes to it, but it can join the panel
    // only once the box has been made.
    auto* label = make<CCLabel>("", 16);
    const auto show = [label](int now) { label->setString(to_str(now)); };
    AmountBox* box = addAmountBox(*this, {.most = most, .repeats = true}, show, std::move(confirmed));
    box->inOldStyle(180, AmountBox::NoField);
    add(box->panel, label, {150, 170});
    box->set(amount);
}

CCGoodsChoice::CCGoodsChoice(int goods, Callback<int> confirmed)
    : AssistantChoice(135, std::move(confirmed)), m_price(add(this, makeLabel("", 18, Straw), {400, 178}, 102)) {
    int place = 0;
    for (const CCXMLData& offer : CCDataTools::getSeaTradeInfo(G::buildingLevel(Building::TradingHouse))) {
        // `offer` is captured by copy, because the button is pressed long after the loop and its
        // list are gone.
        CCMenuItem* entry = addEntry(place++, "c53", offer.text("name"),
                                     [this, offer](CCObject* sender) { choose(static_cast<CCNode*>(sender), offer); });
        entry->reorderChild(getTextBtnLabel(entry), 1);  // draws the caption above the mark
        // Selects the current goods in advance, so confirming at once returns the same number. If
        // they aren't on offer, nothing is chosen and the callback isn't called.
        if (Assistant::goodsNumber(offer) == goods) choose(entry, offer);
    }
}
void CCGoodsChoice::choose(CCNode* entry, const CCXMLData& goods) {
    // Only one entry carries the mark, so the old one goes first. At the first choice `m_mark` is
    // still null.
    discard(m_mark);
    m_mark = addSpriteFrame(entry, "c53_2.png", middle(entry));
    m_chosen = Assistant::goodsNumber(goods);
    m_price->setString(game_str("seatrade.cost") + CCDataTools::getRewardInfoName(goods.number("costType")) + "*" +
                       goods.text("costValue") + game_str("seatrade.buy"));
}

CCChoiceItem::CCChoiceItem(Kind kind, Callback<int> confirmed) : AssistantChoice(180, std::move(confirmed)) {
    // The order matters, because the index of a key is the value that the callback gets. For
    // `Strength`, 0 means silver and 1 means gold.
    const auto keys = kind == Type ? std::vector{"world.dev.business", "world.dev.produce", "world.dev.military"}
                                   : std::vector{"world.dev.developtype1", "world.dev.developtype2"};
    for (int value = 0; value < int(keys.size()); ++value)
        addEntry(value, {"c53_1.png", "c53_2.png", "c53_2.png"}, game_str(keys[value]), [=, this](CCObject* sender) {
            const bool mayPayGold = G::mainLevel() >= 181 && G::charInfo.vipLevel >= 8;
            // Gold needs both conditions: level 181 with VIP level 7 is refused. The return comes
            // before any change, so an earlier choice stays selected.
            if (kind == Strength && value == 1 && !mayPayGold) return refuse("world.dev.error1");
            if (m_selected) m_selected->setEnabled(true);
            m_selected = static_cast<CCMenuItem*>(sender);
            // The chosen entry stays disabled until another is pressed, so it can't be pressed
            // twice. No entry is selected at the start.
            m_selected->setEnabled(false);
            m_chosen = value;
        });
}
