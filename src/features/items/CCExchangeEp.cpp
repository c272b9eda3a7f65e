/*
 * Shows two columns of generals, each with the items of its selected general beside it, and swaps
 * the equipment of the two selected ones with a single request. The columns are filled once
 * generals and items are loaded, and again after each item change that the server reports.
 * exchange checks the selection and sends it; showResult tells the outcome, informs the opener and
 * closes the dialog.
 */
#include "features/items/CCExchangeEp.h"

#include "engine/Sound.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/items/MenuLayer.h"
#include "net/messages/generals.h"
#include "state/equipment.h"
#include "ui/disableUntilAnswered.h"
#include "ui/tellForceChange.h"

static const Opens<CCExchangeEp> NAMELESS{[] { addToScene(make<CCExchangeEp>(nullptr), 55); }};
static constexpr CCPoint ToastPlace{400, 300};

CCExchangeEp::CCExchangeEp(Callback<int> exchanged) : m_exchanged(std::move(exchanged)) {
    addSprite(this, "UI/a/a148.png", {400, 240})->setScale(1.1f);
    const auto addColumn = [&](CCPoint at, CCPoint slotsAt) {
        auto* generals = add(this, make<CCGeneralsPanel>(at, false), at);
        // Each column drives its own MenuLayer, so a selection on one side leaves the items on the
        // other side alone.
        generals->follow({add(this, make<MenuLayer>(), slotsAt), &MenuLayer::updateGeneralItems});
        return generals;
    };
    m_left = addColumn({35, 27}, {175, 75});
    m_right = addColumn({638, 27}, {420, 75});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c47", "eq.text2", {530, 48}}, {this, &CCExchangeEp::menuCloseCallback});
    m_exchangeButton = addTextBtn(menu, {1, {"c48_1.png", "c48_2.png", "c47_3.png"}, "eq.eqexchange", {270, 48}},
                                  {this, &CCExchangeEp::exchange});
    when([] { return G::isloadGenerals && G::isLoadItems; }, &CCExchangeEp::loadDatas, Quietly);
    // The player may have changed the equipment just before he opened this dialog. Update the lists when the answer
    // arrives.
    await({S_2_C_ITEM_CHAGE_RES}, &CCExchangeEp::loadDatas, EachTime);
}
void CCExchangeEp::loadDatas() {
    for (CCGeneralsPanel* column : {m_left, m_right}) {
        column->updateGenerals(G::generalList);
    }
}

void CCExchangeEp::exchange() {
    const uint32_t left = m_left->getSelected(), right = m_right->getSelected();
    if (left == right) return toast(game_str("eq.text3"), Red, ToastPlace);
    if (Replies::isUnderWay(S_2_C_EXCHANGE_ITEM)) return toast(game_str("eq.text4"), Red, ToastPlace);
    // Both ids are stored before the request goes out, so they are in place when the answer is
    // handled.
    G::epGeneralLeft = int32_t(left);
    G::epGeneralRight = int32_t(right);
    // The packet has 16 bits for each id, so a larger one would be cut off: 65536 would become 0.
    request(Protocol::Packet_C2S_ExchangeItem{uint16_t(left), uint16_t(right)}, {S_2_C_EXCHANGE_ITEM},
            &CCExchangeEp::showResult, Quietly);
    disableUntilAnswered(m_exchangeButton, S_2_C_EXCHANGE_ITEM);
    tellForceChange();
}
// Success needs both the result code 0 and the flag. The sound, the callback and the closing
// happen after a failure too. The callback must run before the dialog closes, because it reads the
// selection of the left column.
void CCExchangeEp::showResult() {
    const bool isWhole = G::exchangeResult == 0 && G::isExchangeSucess;
    toast(game_str(isWhole ? "eq.text5" : "eq.text6"), Red, ToastPlace);
    Sound::playEffect("Sound/26-Adorn.mp3");
    m_exchanged(m_left->getSelectedIndex());
    menuCloseCallback();
}
