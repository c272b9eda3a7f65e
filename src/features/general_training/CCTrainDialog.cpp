/*
 * Connects a column of generals with the panels for details, training and sudden fights, and sells
 * training slots. Choosing a general updates the details and the training panel. Once the generals
 * are loaded, a timer recounts every second who is training and refreshes marks, numbers and
 * times. A purchase runs from `addSlot`, which checks the limits and asks, to `buySlot`, which
 * checks the gold and sends the request.
 */
#include "features/general_training/CCTrainDialog.h"

#include <algorithm>

#include "features/general_panels/CCGeneralInfoPanelNew.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/general_training/SuddenFightPanel.h"
#include "features/general_training/TrainInfoPanel.h"
#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/FadingText.h"

using namespace Protocol;

static const DialogTab<CCTrainDialog> NAMELESS{Tab::Training};

CCTrainDialog::CCTrainDialog() {
    m_generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
    m_generals->updateTrainNums();
    auto* details = add(this, make<CCGeneralInfoPanelNew>(this), {143, 59}, 5);
    m_training = add(this, make<TrainInfoPanel>(Callback<>(this, &CCTrainDialog::addSlot)), {301, 195});
    add(this, make<SuddenFightPanel>(m_generals), {301, 11});
    // Both followers must be registered before `loadGenerals`, or they could miss the first
    // selection.
    m_generals->follow([this, details](uint32_t id) { details->updateGeneralInfo(id, true, m_generals); });
    m_generals->follow({m_training, &TrainInfoPanel::updateInfo});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c47", "train.addslot", {220, 35}, White});
    m_generals->loadGenerals({this, &CCTrainDialog::loadGenerals});
}
void CCTrainDialog::loadGenerals() {
    // Run it once directly, because the scheduler waits a second before its first call.
    trainTimer(0);
    schedule(&CCTrainDialog::trainTimer, 1);
}
void CCTrainDialog::trainTimer(float) {
    // Counts anew from the remaining times, so a general whose time has run out loses his mark
    // without a message from the server. This also restores the marks after a refill of the
    // column.
    G::charInfo.landTrainCount = 0;
    for (SGeneralInfo* general : G::generalList) {
        const bool isTraining = trainingOf(*general, LandTraining).timeLeft.left() > 0;
        G::charInfo.landTrainCount += isTraining;
        m_generals->setGeneralStatus(general->generalId, isTraining);
    }
    m_generals->updateTrainNums();
    m_training->updateTrainTime();
    m_training->updateExp(m_generals->getSelected());
}

void CCTrainDialog::addSlot() {
    // For each VIP level, the highest number of slots, and the next VIP level that allows more (0 if there is none).
    static constexpr struct {
        int slots, nextLevel;
    } limits[] = {{5, 1}, {8, 3}, {8, 3}, {10, 5}, {10, 5}, {12, 7}, {12, 7}, {15, 8}, {20, 9}, {25, 10}, {30, 0}};
    // The price rises by 50 with each slot: 150 gold at 5 slots, 200 at 6.
    const int slots = G::charInfo.trainSlots, price = 50 * slots - 100;
    // VIP levels above 10 use the last row. At VIP 1 the limit is 8 slots, and a player who has
    // them is referred to VIP 3.
    const auto [most, nextLevel] = limits[std::min<size_t>(G::charInfo.vipLevel, std::size(limits) - 1)];
    // Check the overall maximum first. In the last row `nextLevel` is 0, and the message below
    // would name VIP 0.
    if (slots >= 30) return toast(game_str("train.addslot.error1.text4"), Red, {550, 410});
    if (slots >= most)
        return showFadingText(game_str("train.addslot.error1.text1") + " VIP" + to_str(nextLevel) + " " +
                                  game_str("train.addslot.error1.text2") + " " + to_str(most) + " " +
                                  game_str("train.addslot.error1.text3"),
                              Yellow);
    // The price depends on the number of slots. If that changes while the question is open,
    // `addSlot` runs again and calculates a new price.
    askOnce(CostNotice::TrainingSlot, [this, price] { buySlot(price); },
            {.z = 150, .spent = {"sysset.notice.text18", price, {550, 240}}})
        ->buyNotice("train.addslot.add.text", price)
        ->whilePriced([] { return G::charInfo.trainSlots; }, {this, &CCTrainDialog::addSlot});
}
void CCTrainDialog::buySlot(int price) {
    if (int64_t(G::charInfo.gold) < price) return tell(game_str("train.addslot.error2"), OneLine, 150);
    // `before` is copied before the request goes out, so that the answer can be compared with it.
    const auto bought = [this, before = G::charInfo.trainSlots] {
        if (G::charInfo.trainSlots <= before) return;  // the server has refused
        showFadingText(game_str("train.addslot.success"), Green, 20);
        m_generals->updateTrainNums();
    };
    request(Packet_C2S_AddTrainSolt{}, {S_2_C_ADD_TRAINSOLT_RES}, bought, Quietly);
}
