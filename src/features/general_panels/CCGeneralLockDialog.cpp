/*
 * Lets the player type a limit for a general's soldiers and sends it after a confirmation.
 * `OnInit` builds the input from the model, `OnClick` asks, and `sendLimit` sends. The dialog
 * stays open until the server's answer arrives, which refreshes the generals' panel and closes it.
 */
#include "features/general_panels/CCGeneralLockDialog.h"

#include <json/value.h>

#include <algorithm>

#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/generals.h"
#include "ui/AmountInput.h"

void CCGeneralLockDialog::OnInit() {
    const auto changed = [this] {
        // The panel of generals may not be open, as this dialog can also be reached from
        // elsewhere.
        if (CCGeneralsPanel::pThis) CCGeneralsPanel::pThis->updateGeneralInfo();
        Close();
    };
    await({S_2_C_GENERAL_LIMIT_SOLDIER_NUM}, changed, EachTime);
    CCSprite* plate = addSprite(this, "UI/a/a141.png", {400, 240});
    const CCPoint centre = middle(plate);
    addLabel(plate, game_str("dialog.general.soldierLock1"), {centre.x, 2 * centre.y - 20});
    addLabel(
        plate,
        game_str("dialog.general.soldierLock2", m_json["current_soldiers"].asInt(), m_json["max_soldiers"].asInt()),
        centre + CCPoint{0, 55});
    addLabel(plate, game_str("dialog.general.soldierLock3"), centre + CCPoint{-45, 0});
    CCSprite* frame = addSpriteFrame(plate, "d938.png", centre + CCPoint{45, 0});
    // The upper bound is at least 1, so the range stays valid even for a maximum of 0. The
    // callback is empty because `sendLimit` reads the value later.
    m_soldierNum = addAmountInput(
        this, {.least = 1, .most = std::max(1, m_json["max_soldiers"].asInt()), .check = AmountInput::AfterTyping},
        [](int) {});
    m_soldierNum->set(m_json["limit_soldier_num"].asInt());
    m_soldierNum->addField(frame, {.at = {43, 15}, .touchArea = {0, 0, 108, 35}});
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(menu, {Confirm, "c232", "dialog.general.soldierLock4", {300, 140}, Sand, 16});
    addTextBtn(menu, {Cancel, "c232", "dialog.general.soldierLock5", {500, 140}, Sand, 16});
}

void CCGeneralLockDialog::OnClick(int tag) {
    if (tag == Cancel) return Close();
    askOnce(CostNotice::SoldierLimit, {this, &CCGeneralLockDialog::sendLimit})
        ->setStr2(game_str("dialog.general.soldierLock6"));
}
void CCGeneralLockDialog::sendLimit() {
    const int most = m_soldierNum->value();
    // Choosing the maximum removes the limit, which is sent as 0. With a maximum of 900, an input
    // of 900 sends 0, and 500 sends 500.
    const bool isNoLimit = most == m_json["max_soldiers"].asInt();
    Protocol::send(Protocol::Packet_C2S_GeneralLimitSoldierNum{m_json["general_id"].asUInt(), isNoLimit ? 0 : most});
}
