/*
 * Builds one panel for trading food against silver and keeps the chosen amount, its texts and the
 * slider in step. Taps arrive in `OnClick`, slider moves in a callback; amounts that may grow pass
 * through `choose`, which caps them and stores them in `m_amount`. An order checks the amount once
 * more and sends the message that fits `m_trade`. A watcher adjusts buttons and amount when
 * silver, food, price or a pending order changes.
 */
#include "features/market/CMarketPanel.h"

#include <algorithm>
#include <cstdio>
#include <limits>
#include <tuple>

#include "features/city/CCMainCtiyDialog.h"
#include "net/messages/character.h"
#include "state/market.h"
#include "state/PlayerQueries.h"
#include "ui/eachChange.h"
#include "ui/NumberTexts.h"
#include "ui/Slider.h"

using namespace Protocol;

// `Thumb` has no case in `OnClick`: the slider uses that button as its knob and reports through
// its own callback.
enum Action { Least, Most, Less, More, Thumb, Order };
static constexpr float TrackX = 162, ThumbX = 229;

int32_t CMarketPanel::tradeLimit() { return CCMainCtiyDialog::getTradeFoodNum(G::buildingLevel(Building::Market)); }

CMarketPanel::CMarketPanel(Trade trade) : m_trade(trade), m_menu(make<MyMenu>()) {
    setTag(trade);
    setContentSize(addSprite(this, "UI/a/a146.png", {}, BottomLeft)->getContentSize());
    constexpr const char* titles[] = {"market.title.buy", "market.title.sale", "market.title.illeBuy"};
    addMultiLineLabel(this, game_str(titles[trade - 1]), {18, 0}, {10, trade == BlackMarket ? 107.f : 75.f},
                      {204, 255, 153}, AlignLeft, 18, TopLeft);
    buildSlider();
    buildRows();
    buildButtons();
    // `isOrdering()` is among the watched values so that the end of an order also runs `follow`,
    // which leaves the amount alone while one is pending.
    const auto means = [this] {
        const auto& owned = G::charInfo;
        return std::tuple(owned.silver, owned.food, G::currFoodNums, G::loadMarketInfo.price, isOrdering());
    };
    const auto follow = [this] {
        for (CCNode* button : m_menu->getChildren()) static_cast<CCMenuItem*>(button)->setEnabled(isOpen());
        if (m_amount <= 0 || isOrdering()) return;
        // A failed `choose` has set `m_amount` to 0 but left the old texts, so they are reset
        // here.
        if (!choose(m_amount)) showAmount(0);
        moveThumbToAmount();
    };
    follow();
    eachChange(this, means, follow);
}
void CMarketPanel::buildSlider() {
    addSpriteFrame(this, "b09.png", {TrackX, 92}, TopLeft);
    // `buildButtons` hands this sprite to the slider, so it must exist by then.
    m_fill = addSpriteFrame(this, "b10.png", {TrackX, 92}, TopLeft);
}
void CMarketPanel::buildRows() {
    const auto addRow = [this](CDialogProPertyWidget& row, const char* key, float x) {
        row.setSprite("UI/a/a147.png", 16);
        row.setPropertyName(game_str(key));
        add(this, row.getSprite(), {x, 39});
    };
    addRow(m_amountRow, "market.tradeNums", 41);
    addRow(m_limitRow, "market.currLimit", 236);
    addRow(m_costRow, m_trade == Sale ? "market.currGain" : "market.currCost", 431);
    m_amountRow.getPropertyValue()->setColor(Lime);
    // The black market has no limit. Its row is hidden rather than left out, so `showLimit` can
    // write to it for each trade.
    m_limitRow.getSprite()->setVisible(m_trade != BlackMarket);
}
void CMarketPanel::buildButtons() {
    add(this, m_menu);
    const auto addButton = [this](Action action, const Frames& frames, const char* key, CCPoint at) {
        auto* button = addTextBtn(m_menu, {action, frames, key, at});
        button->setAnchorPoint(TopLeft);
        return button;
    };
    const auto addSign = [&](Action action, const char* sign, float x) {
        auto* button = addButton(action, {"c65", 3}, "", {x, 110});
        addSpriteFrame(button, sign, middle(button));
        return button;
    };
    const Frames ends{"c58_1.png", "c58_2.png", "c47_3.png"};
    addButton(Least, ends, "market.min", {41, 111});
    addButton(Most, ends, "market.max", {631, 111});
    addButton(Order, {"c48_1.png", "c48_2.png", "c47_3.png"}, m_trade == Sale ? "market.sale" : "market.buy",
              {631, 55});
    addSign(Less, "d386.png", 157);
    addSign(More, "d388.png", 539);
    // The share is taken of the whole trade limit: half the track with a limit of 20000 asks for
    // 10000, which `choose` may lower.
    m_slider = addSlider(
        this, {.knob = addSign(Thumb, "d387.png", ThumbX), .fill = m_fill, .from = ThumbX, .to = 467, .cutOff = 371},
        [this](float share) { choose(int64_t(float(tradeLimit()) * share)); });
}

void CMarketPanel::showLimit() { m_limitRow.setPropertyValue(to_str(G::currFoodNums) + "/" + to_str(tradeLimit())); }
// With a price of 0.5, buying needs 1000 * 0.5 + 100 = 600 silver, and 1100 on the black market,
// where `price` doubles.
bool CMarketPanel::isOpen() const {
    if (m_trade != BlackMarket && G::currFoodNums == tradeLimit()) return false;
    if (m_trade == Sale) return silverRoom() > 0;
    // The player must be able to buy 1000 food and keep 100 silver.
    return foodRoom() > 0 && G::charInfo.silver >= 1000 * price() + 100;
}

double CMarketPanel::price() const { return G::loadMarketInfo.price * (m_trade == BlackMarket ? 2 : 1); }

// Sets the amount to trade, and lowers it if it is too high. False if the limit is reached or the storage is full.
bool CMarketPanel::choose(int64_t amount) {
    const auto& owned = G::charInfo;
    const int64_t unlimited = std::numeric_limits<int32_t>::max();
    // Signed 64-bit arithmetic keeps the result negative if more was traded than the limit allows,
    // and the check below then refuses.
    const int64_t left = m_trade == BlackMarket ? unlimited : tradeLimit() - int64_t(G::currFoodNums);
    const int64_t room = m_trade == Sale ? silverRoom() : foodRoom();
    m_amount = 0;
    if (left <= 0 || room <= 0) return false;
    m_amount = int32_t(std::min({amount, left, m_trade == Sale ? int64_t(owned.food) : room}));
    // The cast rounds down, so the cost stays within the silver: 900 silver at 0.5 caps 5000 at
    // 1800. The price check avoids a division by zero.
    if (m_trade != Sale && price() > 0) m_amount = int32_t(std::min(double(m_amount), owned.silver / price()));
    showAmount(m_amount);
    return true;
}
void CMarketPanel::showAmount(int32_t amount) {
    m_amountRow.setPropertyValue(to_str(amount));
    m_costRow.setPropertyValue(withDecimals(amount * price(), 0));
}

void CMarketPanel::moveThumbToAmount() {
    const int32_t limit = tradeLimit();
    m_slider->setShare(limit > 0 ? float(m_amount) / float(limit) : 0);
}

void CMarketPanel::OnClick(int tag) {
    constexpr int step = 1000;
    switch (tag) {
        case Least:
        case Less:
            // Going down needs no `choose`, just a floor: 1500 becomes 500, then 0.
            m_amount = tag == Least ? 0 : std::max(0, m_amount - step);
            showAmount(m_amount);
            return moveThumbToAmount();
        case More:
            // The 64-bit sum cannot overflow near the largest int32_t, and `choose` cuts it: with
            // 20000 left, 19500 becomes 20000 and not 20500.
            if (choose(int64_t(m_amount) + step)) moveThumbToAmount();
            return;
        case Most:
            if (choose(std::numeric_limits<int32_t>::max())) m_slider->setShare(1);
            return;
        case Order: return order();
    }
}
bool CMarketPanel::isOrdering() const { return isAsking(S_2_C_BUY_FOOD, S_2_C_SALE_FOOD, S_2_C_BUY_ILLEGALMARK_FOOD); }
void CMarketPanel::order() {
    switch (m_trade) {
        case Buy: return order<Packet_C2S_BuyFood>(S_2_C_BUY_FOOD);
        case Sale: return order<Packet_C2S_SaleFood>(S_2_C_SALE_FOOD);
        case BlackMarket: return order<Packet_C2S_BuyIllegalMarketFood>(S_2_C_BUY_ILLEGALMARK_FOOD);
    }
}
template <class Message>
void CMarketPanel::order(uint32_t reply) {
    // A repeated tap for the same amount is dropped while an answer is pending; a changed amount
    // goes out even then.
    const bool isSecondTap = isOrdering() && m_amount == m_ordered;
    // Call `choose` again: after the last trade, less may be possible.
    if (isSecondTap || !choose(m_amount) || m_amount == 0) return;
    m_ordered = m_amount;
    request(Message{m_amount}, {reply});
}
