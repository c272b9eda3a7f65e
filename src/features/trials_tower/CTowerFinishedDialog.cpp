/*
 * Shows how a fight for a floor ended and lets the player leave or, after a defeat, fight on.
 * itemCon decides whether continuing is free or needs a confirmed payment, and sendContinue asks
 * the server. Only a successful answer closes the dialog. Both ways out call m_gone first, because
 * the dialog may not exist after the next call.
 */
#include "features/trials_tower/CTowerFinishedDialog.h"

#include "engine/CCDirector.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/rewards.h"
#include "state/trials_tower_entry.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"

CTowerFinishedDialog::CTowerFinishedDialog(bool passed, int failures, Callback<> gone)
    : m_failures(failures), m_gone(std::move(gone)) {
    addSpriteFrame(this, "a90.png", {400, 215});
    addSpriteFrame(this, passed ? "d344_1.png" : "d344_3.png", {400, 368});
    CCMenu* menu = add(this, make<CCMenu>(), {}, 20);
    // Only a defeat shows the button to continue, while the button to leave is there in both
    // cases.
    show(addTextBtn(menu, {0, {"c47", 3}, "tower.enter.notice27", {340, 70}, Straw, 21},
                    {this, &CTowerFinishedDialog::itemCon}),
         !passed);
    addTextBtn(menu, {0, {"c47", 3}, "tower.enter.notice16", {460, 70}, Straw, 21},
               {this, &CTowerFinishedDialog::exitScene});
    if (passed) {
        // Don't use `await` here. The rewards mostly arrive with the last battle, before this dialog opens, and `await`
        // would ignore them.
        when([] { return takeMark(S_2_C_PASS_TRIALS_TOWER_LAYER); }, &CTowerFinishedDialog::showRewards, Quietly);
    } else {
        // After a defeat no rewards are awaited, so both rows show 0.
        addReward(0, game_str("tower.enter.notice30"), 0);
        addReward(1, game_str("tower.enter.notice31"), 0);
    }
}

// Row 0 is at height 310 and row 1 above it at 340. The plate becomes a child of the dialog, which
// keeps it when `property` goes out of scope.
void CTowerFinishedDialog::addReward(int row, const std::string& name, uint32_t amount) {
    CDialogProPertyWidget property;
    property.setSpriteFrame("a91.png");
    CCSprite* plate = add(this, property.getSprite(), {295, 310 + 30 * float(row)}, 10 + row);
    property.getPropertyName()->setPosition(middle(plate) - CCPoint{60, 0});
    property.getPropertyName()->setColor(Cream);
    property.setPropertyName(name);
    property.setPropertyValue(to_str(amount));
}
void CTowerFinishedDialog::showRewards() {
    const auto& rewards = G::passTrialsTowerLayer.rewards;
    // There is room for two rows; further rewards are not shown.
    for (size_t row = 0; row < rewards.size() && row < 2; ++row)
        addReward(int(row), CCDataTools::getRewardInfoName(rewards[row].type), rewards[row].amount);
}

void CTowerFinishedDialog::itemCon() {
    constexpr int freeTries = 3, price = 20, z = 301;
    // A second tap during the request must not send, and perhaps pay, again.
    if (isAsking(S_2_C_CONTINUE_RUSH_TOWER)) return;
    // With 0 to 2 earlier defeats continuing is free; from the third on it costs 20 gold.
    if (m_failures < freeTries) return sendContinue();
    const auto pay = [this] {
        // Checked after the player has agreed, so it uses the gold that he has at that moment.
        if (G::charInfo.gold < price) return tell(game_str("dialog.general.error15"), OneLine, z);
        sendContinue();
    };
    askOnce(CostNotice::TowerRush, pay, {.z = z})->buyNotice("dialog.general.error14", price);
}
void CTowerFinishedDialog::sendContinue() {
    request(Protocol::Packet_C2S_ContinueRushTower(), {S_2_C_CONTINUE_RUSH_TOWER}, &CTowerFinishedDialog::continued,
            Quietly);
}
void CTowerFinishedDialog::continued() {
    // After a refusal the dialog stays open, so the player can try again or leave.
    if (G::continueRushTower.result != 0) return;
    m_gone();
    removeFromParent();
}
void CTowerFinishedDialog::exitScene() {
    m_gone();
    CCDirector::shared().popScene();
}
