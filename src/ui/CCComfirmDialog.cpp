/*
 * Fills a message box that has a single button. Both public constructors lead to the private one,
 * which adds the button, and the other functions add texts and return the box.
 */
#include "ui/CCComfirmDialog.h"

#include "config/lookups/entries.h"
#include "net/BattleRecords.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "ui/GroupReward.h"
#include "ui/TextLines.h"

static const Opens<CCComfirmDialog> NAMELESS{
    [] { addToScene(make<CCComfirmDialog>()->setStr2(game_str("notice.delcdtime2")), 100); }};

CCComfirmDialog::CCComfirmDialog(const Read& read, const std::string& title, int priority, int buttonPriority)
    : BoxLayer(title, priority, buttonPriority) {
    addAnswer(1, game_str("comfirm"), {400, 170}, read);
}
// Lower numbers get touches first, so the button at -256 comes before the box's own layer at -131,
// which swallows every touch.
CCComfirmDialog::CCComfirmDialog(const Read& read) : CCComfirmDialog(read, game_str("notice"), -131, -256) {}
CCComfirmDialog::CCComfirmDialog(const Read& read, const std::string& title)
    : CCComfirmDialog(read, title, -128, -128) {}

// Adds a label and replaces none. `setStr1` and `setStr3` use the same place, so call just one of
// them for each box.
CCComfirmDialog* CCComfirmDialog::setStr(const std::string& text) {
    addLabel(this, text, {400, 270}, Straw, 20);
    return this;
}
CCComfirmDialog* CCComfirmDialog::setStr1(const std::string& text) {
    addMultiLineLabel(this, text, {445, 100}, {400, 270}, Straw, AlignCentre, 20);
    return this;
}
CCComfirmDialog* CCComfirmDialog::setStr3(const std::string& text, float fontSize) {
    addMultiLineLabel(this, text, {445, 0}, {400, 270}, Straw, AlignCentre, fontSize);
    return this;
}

// Without battle data or an own reward, the box stays as it is. The last row appears only if the
// item is found.
CCComfirmDialog* CCComfirmDialog::showGroupBattleReward() {
    const BattleReward* reward = G::groupBattleData ? ownReward(*G::groupBattleData) : nullptr;
    if (!reward) return this;
    addRow(this, {{game_str("dialog.af.text10") + "[", Straw}, {G::army.text("name"), Leaf}, {"]", Straw}}, {400, 285});
    addLabel(this, rewardLine(*reward), {400, 260}, Straw, 20);
    if (const CCXMLData item = CCDataTools::getItemInfo(reward->itemId))
        addRow(this, {{game_str("battle.group.text13"), Straw}, nameInBrackets(item)}, {400, 235});
    return this;
}
