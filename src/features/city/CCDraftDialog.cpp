/*
 * Lets the player choose an amount of soldiers and draft them for food, or take a free draft when
 * its wait is over. The amount input reports to `showAmount`, which stores the amount in
 * `G::draftNum` and redraws what depends on it. `draft` sends the amount to the server, and
 * `drafted` resets it when the reply arrives. Two schedules keep the dialog current: one redraws
 * the wait for the free draft each second, the other looks for changed stocks ten times a second.
 */
#include "features/city/CCDraftDialog.h"

#include "app/DebugLog.h"
#include "engine/CCLabelBMFont.h"
#include "features/city/Draft.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/city_life.h"
#include "ui/AmountInput.h"
#include "ui/CCNoticeLayer.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const DialogTab<CCDraftDialog> NAMELESS{Tab::Draft};
static constexpr ccColor3B DraftLemon{255, 255, 99};
// The values continue after the last tag of the amount input, so one `OnClick` can tell the draft
// buttons from the input's own buttons.
enum DraftAction { DraftNow = AmountInput::Most + 1, DraftFree };

// The selected amount of soldiers, and its maximum.
static int32_t& s_amount = G::draftNum;
// Both names refer to globals, so the amount and the maximum outlive the dialog. A new dialog
// starts with the amount that was left there.
static int32_t& s_most = G::maxDraftNum;

// The order matters: `updateMaximum` writes to the labels, the input and the button that
// `buildDraft` creates, and the input gets its maximum before it gets the stored amount.
CCDraftDialog::CCDraftDialog() : m_battleId(G::s_cityBattleIsIn ? G::s_cityBattleFormation.battleId : 0) {
    buildDraft();
    buildFreeDraft();
    m_noticeLayer = add(this, make<CCNoticeLayer>());
    updateMaximum();
    m_amount->set(s_amount);
    updateTimer();
    schedule(&CCDraftDialog::updateTimer, 1);
    schedule(&CCDraftDialog::followStocks, 0.1f);
}

// If the dialog closes before the server answers a draft, `drafted` doesn't run any more. So reset the amount here.
CCDraftDialog::~CCDraftDialog() {
    if (isAsking(S_2_C_DRAFT_RES)) s_amount = 0;
}

// Returns the row so that the caller can place a number or an input field in the row's own
// coordinates.
CCSprite* CCDraftDialog::addRow(CCNode* panel, CCPoint at, const char* key) {
    CCSprite* row = addSprite(panel, "UI/a/a142.png", at, BottomLeft);
    addLabel(row, game_str(key), {39, 13}, White, 18);
    return row;
}
static CCLabelBMFont* addNumber(CCNode* row, const std::string& text = "") {
    return add(row, make<CCLabelBMFont>(text, "fonts/arial16.fnt"), {155, 13});
}
void CCDraftDialog::buildDraft() {
    CCSprite* panel = addSprite(this, "UI/a/a172.png", {12, 170}, BottomLeft);
    const CCSize size = panel->getContentSize();
    addLabel(panel, game_str("draft1"), {size.width / 2 - 30, size.height - 20}, DraftLemon, 14)
        ->setAnchorPoint(BottomLeft);

    m_amount = addAmountInput(this, {.step = 10000}, {this, &CCDraftDialog::showAmount});
    m_amount->addField(addRow(panel, {66, 150}, "draftnum"),
                       {.at = {90, 4}, .touchArea = {95, 5, 150, 30}, .anchor = BottomLeft, .size = 18, .most = 10});
    m_soldierLabel = addNumber(addRow(panel, {66, 50}, "soldiery"));
    m_foodLabel = addNumber(addRow(panel, {333, 50}, "foodnum"));
    m_foodLabel->setColor(Green);

    auto* menu = add(panel, make<MyMenu>());
    const auto addStep = [&](int tag, float x, const char* sign) {
        withIcon(addTextBtn(menu, {tag, {"c63_1.png", "c63_2.png", "c62_3.png"}, "", {x, 165}}), sign);
    };
    addStep(AmountInput::Minus, 375, "d386.png");
    addStep(AmountInput::Plus, 515, "d388.png");
    addTextBtn(menu, {AmountInput::Most, "c48", "max", {675, 165}, DraftLemon});
    m_draftButton = addTextBtn(menu, {DraftNow, {"c47", 3}, "draft1", {675, 65}, DraftLemon});
}
void CCDraftDialog::buildFreeDraft() {
    CCSprite* panel = addSprite(this, "UI/a/a215.png", {12, 10}, BottomLeft);
    const CCSize size = panel->getContentSize();
    addLabel(panel, game_str("draft2"), {size.width / 2 - 25, size.height - 18}, DraftLemon, 14)
        ->setAnchorPoint(BottomLeft);
    addNumber(addRow(panel, {66, 58}, "draftnum1"), to_str(Draft::freeAmount()));
    m_freeStatusLabel = addLabel(addRow(panel, {333, 58}, "draftcd"), "", {155, 13}, {62, 168, 187}, 16);
    m_freeButton = addTextBtn(add(panel, make<MyMenu>()), {DraftFree, {"c47", 3}, "draft2", {680, 70}, DraftLemon});
}

// Updates the maximum when the player's soldiers or food have changed. The server can change them at any time.
void CCDraftDialog::followStocks(float) {
    // Compares with the stocks of the last calculation, so a poll without a change costs no more
    // than two comparisons.
    if (m_stocks != std::pair{G::charInfo.soldiers, G::charInfo.food}) updateMaximum();
}
void CCDraftDialog::updateMaximum() {
    // Store the stocks together with the calculation. Otherwise the next poll would see the same
    // difference again and recalculate each time.
    m_stocks = {G::charInfo.soldiers, G::charInfo.food};
    s_most = CCDataUitls::getMaxDraft(m_stocks.first, m_stocks.second);
    showMaximum();
}
// Redraws with the stored maximum and doesn't recalculate it. The amount is shown again too,
// because its label contains both numbers, like "10000/50000".
void CCDraftDialog::showMaximum() {
    m_amount->setMost(s_most);
    showAmount(s_amount);
}
void CCDraftDialog::showAmount(int amount) {
    s_amount = amount;
    debugLog("draft num:%d", s_amount);
    m_soldierLabel->setString(to_str(s_amount) + "/" + to_str(s_most));
    // Four soldiers cost one food, and the integer division rounds down: 10000 soldiers show 2500,
    // 3 soldiers show 0.
    m_foodLabel->setString(to_str(s_amount / 4));
    m_draftButton->setEnabled(s_amount > 0);
}
void CCDraftDialog::updateTimer(float) {
    // While seconds are left, the label is a countdown; at 0 it shows the number of free drafts
    // instead. The button depends on `isFreeReady`, not on the countdown alone.
    const int64_t left = Draft::secondsLeft();
    m_freeStatusLabel->setString(left > 0 ? CCDataUitls::getTimeHourStr(int32_t(left))
                                          : game_str("Dialog.draft.freedraft1") + to_str(G::freeDraftTimes) +
                                                game_str("Dialog.draft.freedraft2"));
    if (left > 0) m_freeStatusLabel->setColor({51, 204, 255});
    m_freeButton->setEnabled(Draft::isFreeReady());
}

void CCDraftDialog::OnClick(int tag) {
    // Handled before the test of the maximum, because a free draft must stay possible when the
    // player can't draft for food. If it changes the soldiers or the food, `followStocks`
    // recalculates the maximum at its next poll.
    if (tag == DraftFree)
        return Draft::draftFree(this, m_noticeLayer, {700, 100}, [this] {
            m_sound.play();
            showMaximum();
            updateTimer();
        });
    // A maximum of 0 blocks the draft button and the amount buttons alike. The message depends on
    // the food: `text1` if there is none, `text2` if something else sets the maximum to 0.
    if (s_most == 0) return tell(game_str(G::charInfo.food ? "Dialog.draft.text2" : "Dialog.draft.text1"), OneLine, 60);
    if (tag == DraftNow) return draft();
    // The two draft tags have returned by now, so what remains is a tag of the amount input and
    // the cast is valid.
    m_amount->press(AmountInput::Action(tag));
}
void CCDraftDialog::draft() {
    const int32_t amount = m_amount->value();
    if (amount > 0 && !Draft::refusesInBattle(this))
        request(Packet_C2S_Draft{0, uint32_t(amount), m_battleId}, {S_2_C_DRAFT_RES}, &CCDraftDialog::drafted, Quietly);
}
// The handler of the reply has already updated the maximum.
void CCDraftDialog::drafted() {
    m_amount->set(0);
    showMaximum();
    m_sound.play();
}
