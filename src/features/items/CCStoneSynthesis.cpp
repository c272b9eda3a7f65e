#include "features/items/CCStoneSynthesis.h"

#include <algorithm>

#include "config/lookups/skills.h"
#include "features/items/CCAttStoneSynthesisDialog.h"
#include "net/messages/smithy.h"
#include "ui/AmountBox.h"
#include "ui/keepText.h"

static std::string nameOf(int stoneId) { return CCDataTools::getAttStoneInfoById(stoneId).text("name"); }

CCStoneSynthesis::CCStoneSynthesis(int stoneId, Callback<> made)
    : m_stoneId(stoneId),
      m_made(std::move(made)),
      m_stonesPerPiece(std::max(1, CCDataTools::getAttStoneInfoById(stoneId).number("compNum"))) {
    m_description = addLabel(this, "", {190, 218}, {0, 128, 0}, 18);
    m_description->setAnchorPoint(BottomLeft);
    AmountBox* box =
        addAmountBox(*this, {.most = held() / m_stonesPerPiece, .check = AmountInput::AfterTyping, .repeats = true},
                     {this, &CCStoneSynthesis::describe});
    const CCSize size = box->panel->getContentSize();
    keepText(addLabel(box->panel, "", {size.width / 2, size.height - 10}, Sand, 18),
             [this] { return game_str("dialog.attStone.text4", nameOf(m_stoneId) + " " + to_str(held())); });
    m_amount = box->inOldStyle(180);
    m_amount->set(1);
    await({S_2_C_BUY_BUSSINESS_MAN}, &CCStoneSynthesis::listed, EachTime);
}

// An answer that is still missing when the dialog closes may have been lost. So request the player's stones, which the
// server sends in reply to `BuyBussinessMan`.
void CCStoneSynthesis::onExit() {
    if (m_betterBefore) send(Protocol::Packet_C2S_BuyBussinessMan());
    Dialog::onExit();
}

void CCStoneSynthesis::describe(int count) {
    m_description->setString(
        game_str("dialog.attStone.text5", count * m_stonesPerPiece, nameOf(m_stoneId), count, nameOf(m_stoneId + 1)));
}
int CCStoneSynthesis::held() const { return CCAttStoneSynthesisDialog::getAttStoneNumById(m_stoneId); }
int CCStoneSynthesis::heldBetter() const { return CCAttStoneSynthesisDialog::getAttStoneNumById(m_stoneId + 1); }

void CCStoneSynthesis::OnClick(int) {
    const int count = m_amount->value();
    if (count == 0) return menuCloseCallback();
    if (isAsking(S_2_C_BUY_BUSSINESS_MAN)) return;
    // The previous request is unanswered, but the server may have combined the stones. So don't combine more, but load
    // the player's stones.
    if (m_betterBefore) return request(Protocol::Packet_C2S_BuyBussinessMan(), {S_2_C_BUY_BUSSINESS_MAN});
    m_betterBefore = heldBetter();
    request(Protocol::Packet_C2S_AttStone{uint32_t(m_stoneId), uint32_t(count)}, {S_2_C_BUY_BUSSINESS_MAN});
}
// The server answers with the player's stones, not with a result. If he now has more stones of the better kind, the
// request has succeeded.
void CCStoneSynthesis::listed() {
    const auto before = std::exchange(m_betterBefore, std::nullopt);
    m_amount->setMost(held() / m_stonesPerPiece);
    if (!before) return;
    if (heldBetter() <= *before) {
        if (m_amount->most() == 0) refuse("dialog.attStone.text9", m_stonesPerPiece);
        return;
    }
    m_made();
    toast(game_str("dialog.attStone.text6"));
    menuCloseCallback();
}
