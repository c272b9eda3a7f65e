/*
 * Lays out a read-only page from the event's times, fixed rewards and boxes, which it takes from
 * the globals that `SpecialBattle::readDescription` fills. That function must therefore have run
 * before the page opens. Nothing here is refreshed later, and a click on the button just closes
 * the dialog.
 */
#include "features/battle_activities/special_battle/CCSpecialBattleExplainDialog.h"

#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "state/CCDataUitls.h"
#include "state/lucky_draws.h"

void CCSpecialBattleExplainDialog::OnInit() {
    using SpecialBattle::Pale;
    CCSprite* back = addSprite(this, "UI/a/a413.png", {400, 240});
    const auto addText = [&](const std::string& text, CCPoint at, ccColor3B color, float size) {
        addMultiLineLabel(back, text, {600, 0}, at, color, AlignLeft, size, TopLeft);
    };
    addLabel(back, game_str("dialog.specialBattle.text21"), {middle(back).x, 420}, Pale, 20);
    const std::string from = CCDataUitls::getTimeYearStr(int32_t(G::spinStartTime)),
                      until = CCDataUitls::getTimeYearStr(int32_t(G::spinEndTime));
    addLabel(back, game_str("dialog.specialBattle.text16", from, until), {400, 380}, Green, AlignLeft);
    addText(game_str("dialog.specialBattle.text17"), {50, 370}, White, 16);
    addLabel(back, game_str("dialog.specialBattle.text18", SpecialBattle::fixedRewards()), {400, 235}, Pale, AlignLeft,
             20);
    float y = 225;
    for (const auto& box : G::spinExpendNum) {
        // A group without exactly two parts gets no text but still takes up its 22 units, so a box
        // keeps the row of its index: 225, 203, 181 and so on.
        if (box.size() == 2)
            addText(game_str("dialog.specialBattle.text19", box[1], atoi(box[0].c_str())), {160, y}, Yellow, 18);
        y -= 22;
    }
    addText(game_str("dialog.specialBattle.text20"), {50, 100}, Red, 16);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 1000),
               {1, "c292", "dialog.newEveryStep.text7", {400, 60}, Pale, 16});
}
