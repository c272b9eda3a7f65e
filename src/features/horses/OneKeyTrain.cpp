/*
 * Asks for a number of rushes and, after the player confirms the cost, hands it to the stable that
 * setPre() named. The dialog runs no rushes itself: it closes as soon as the number is passed on.
 */
#include "features/horses/OneKeyTrain.h"

#include <algorithm>

#include "features/horses/HorseDialog.h"
#include "features/horses/Horses.h"
#include "ui/AmountInput.h"
#include "ui/eachChange.h"

static const Opens<OneKeyTrain> NAMELESS{[] { OneKeyTrain::addDialogToScene(); }};

static constexpr int BeginRunTag = 520, NoRunTag = 521;

void OneKeyTrain::setPre(HorseDialog* stable) { m_pre = stable; }

void OneKeyTrain::OnInit() {
    // Watches the rushes left, because the label and the upper limit of the input below are worked
    // out from them just once.
    eachChange(this, Horses::rushesLeft, [this] { Refresh(); });
    // rushesLeft() can be negative, which would make no sense as a limit for the input.
    const int left = std::max(Horses::rushesLeft(), 0);
    CCSprite* panel = addSprite(this, "UI/a/a331.png", {400, 240});
    const auto [x, y] = middle(panel);
    addLabel(panel, game_str("horse.onekey.text00"), {x, 2 * y - 13});
    addLabel(panel, game_str("horse.onekey.text01"), {x - 60, y + 60});
    addLabel(panel, game_str("horse.onekey.text02", Horses::rushesText(left)), {x + 80, y + 60}, {106, 255, 49});
    addLabel(panel, game_str("horse.onekey.text03"), {x, y - 20});
    CCSprite* box = addSprite(panel, "UI/a/a222.png", {x, y + 20});
    box->setScaleX(2);
    box->setScaleY(1.2f);
    m_count = addAmountInput(this, {.most = left, .check = AmountInput::AfterTyping});
    m_count->addField(panel,
                      {.at = {x, y + 20},
                       .touchArea = {x - 100, y - 10, 250, 70},
                       .placeholder = game_str("area.input.prompt"),
                       .size = 24,
                       .most = 10},
                      Khaki, 2);
    CCMenu* menu = add(this, make<MyMenu>());
    addTextBtn(menu, {BeginRunTag, "c47", "wifeandson.onekeysendgift.text4", {300, 150}, Straw, 16});
    addTextBtn(menu, {NoRunTag, "c47", "wifeandson.onekeysendgift.text5", {500, 150}, Straw, 16});
}

void OneKeyTrain::OnClick(int tag) {
    const int count = m_count->value();
    // The other button, an empty amount or 0 closes the dialog without a question.
    if (tag != BeginRunTag || count <= 0) return Close();
    const auto begin = [this, count] {
        // The stable is held weakly and may be gone by the time the player agrees. Then the number
        // is dropped and the dialog just closes.
        if (m_pre) m_pre->beginOneKeyTrain(count);
        Close();
    };
    askOnce(CostNotice::HorseRun, begin, {.z = 50})->setStr(game_str("horse.info.text58"));
}
