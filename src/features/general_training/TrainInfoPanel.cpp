/*
 * Adds experience, and for players from VIP level 2 a switch for automatic reincarnation, to the
 * training controls of the base class, here set up for land. updateInfo() lets the base class
 * store the general's id and refresh its part, then fills in its own. The base class calls back
 * through noFreeSlot() and showError() when a training can't start.
 */
#include "features/general_training/TrainInfoPanel.h"

#include "net/messages/character.h"
#include "net/messages/general_training.h"
#include "state/CCDataUitls.h"
#include "state/ownGeneral.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/FadingText.h"
#include "ui/keepText.h"

TrainInfoPanel::TrainInfoPanel(Callback<> addSlot)
    : TrainingPanel(Protocol::LandTraining, {.time = {60, 190},
                                             .timeCost = {355, 190},
                                             .intensity = {60, 145},
                                             .intensityCost = {355, 145},
                                             .timeLeft = {355, 100},
                                             .start = {375, 60},
                                             .oneKey = {375, 17}}),
      m_addSlot(std::move(addSlot)) {
    // The base class has already added its controls, so the background needs a lower order to lie
    // behind them.
    const CCSprite* back = addSprite(this, "UI/a/a224.png", {}, BottomLeft, -1);
    addLabel(this, game_str("train.titlelabel"), {middle(back).x, back->getContentSize().height - 10}, Straw, 14);
    m_expLabel = addNumber("train.curexp", {125, 100}, White);
    m_neededExpLabel = addNumber("train.needexp", {125, 60}, White);
    // Leaves m_reincarnationBox null, which updateInfo() checks. Controls meant for all players
    // must be added above this line.
    if (G::charInfo.vipLevel < 2) return;
    m_reincarnationBox = addCheckBox(*this, add(this, make<MyMenu>()), {AutoReincarnation, "c206", "", {50, 25}});
    const CCLabel* caption = addLabel(this, game_str("train.text.text1"), {75, 25}, Cream, AlignLeft, 18);
    // Starts where the caption ends, whatever its length in the current language. The text is
    // empty while the general is unknown.
    keepText(addLabel(this, "", {75 + caption->getContentSize().width, 25}, White, AlignLeft, 18), [this] {
        const auto* general = ownGeneral(m_generalId);
        return general ? "(" + game_str("train.text.text2") + ":" + to_str(general->reincarnationLevel) + ")" : "";
    });
}

void TrainInfoPanel::updateInfo(uint32_t generalId) {
    TrainingPanel::updateInfo(generalId);
    updateExp(generalId);
    auto* general = ownGeneral(generalId);
    if (!m_reincarnationBox || !general) return;
    tick(m_reincarnationBox, general->reincarnatesByItself);
}
// Changes just the two numbers. updateInfo() would also reset the training time and intensity to
// the stored ones and so drop a choice that the player hasn't started yet.
void TrainInfoPanel::updateExp(uint32_t generalId) {
    auto* general = ownGeneral(generalId);
    if (!general) return;
    m_expLabel->setString(to_str(general->exp));
    m_neededExpLabel->setString(to_str(CCDataUitls::getGeneralLvlUpExp(general->level)));
}

void TrainInfoPanel::OnClick(int tag) { tag == AutoReincarnation ? menuSelectCallback() : TrainingPanel::OnClick(tag); }
void TrainInfoPanel::menuSelectCallback() {
    auto* general = ownGeneral(m_generalId);
    if (!general) return;
    // The box doesn't change its tick by itself, so the new state is the opposite of the shown
    // one. It is stored at once, without waiting for an answer.
    const bool isOn = !isTicked(m_reincarnationBox);
    tick(m_reincarnationBox, isOn);
    general->reincarnatesByItself = isOn;
    send(Protocol::Packet_C2S_AutoReincarnation{m_generalId, isOn});
}
void TrainInfoPanel::noFreeSlot() {
    constexpr int mostSlots = 30;
    // With 30 slots there is nothing more to add, so the player just gets a message. With 29 he is
    // still asked.
    if (G::charInfo.trainSlots >= mostSlots) return toast(game_str("train.addslot.error1.text4"), Red, {550, 410});
    ask(m_addSlot, 111)->setStr(game_str("error.train.error9"));
}
void TrainInfoPanel::showError(const char* key) { add(this, makeFadingText(game_str(key), Red), {250, 100}); }
