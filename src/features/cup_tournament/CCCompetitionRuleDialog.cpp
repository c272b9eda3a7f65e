/*
 * Draws the rule texts and, below them, a table of rewards with one row per round and one column
 * per reward type. The columns come from the configuration, so the types are collected before a
 * row is drawn.
 */
#include "features/cup_tournament/CCCompetitionRuleDialog.h"

#include <set>

#include "config/numberedKey.h"
#include "state/rewards.h"
#include "ui/CCDialogViewUiExt.h"

namespace {

class CCCompetitionRuleView : public CCDialogViewUiExt {
    static std::string rule(int number) { return game_str(numberedKey("dialog.competition.rule%d", number)); }

    CCSize OnInit() override {
        for (int line = 0; line < 14; ++line) {
            CCSprite* bullet = addSpriteFrame(m_content, "d899.png", {45, 15 - 40 * float(line)});
            // The second line takes text 27 in place of text 2. The texts 15 to 24 belong to the
            // table below.
            addMultiLineLabel(bullet, rule(line == 1 ? 27 : line + 1), {630, 0}, {50, 20}, White, AlignLeft, 16,
                              TopLeft);
        }
        CCSprite* header = addSprite(m_content, "UI/a/a570_1.png", {-5, -550}, TopLeft);
        addRewards(header);
        // The header starts at 550 and the nine rows take 9 * 31.5 = 283.5, which leaves 40 of the
        // 873.5 to spare.
        return {0, 873.5f + header->getContentSize().height};
    }

    void addRewards(CCNode* header) {
        auto rewards = Competition::roundRewards();
        // The set drops duplicates and sorts, so a type has the same column in every row.
        std::set<int> types;
        for (const auto& [order, amounts] : rewards)
            for (const auto& amount : amounts) types.insert(amount.type);
        addLabel(header, rule(24), {50, 22}, Green);
        std::map<int, float> columns;
        for (int type : types) {
            // The columns run from x = 130 to 690. Further types get none, and the rows below skip
            // their amounts.
            if (columns.size() == 8) break;
            const float x = 130 + 80 * float(columns.size());
            columns[type] = x;
            addLabel(header, CCDataTools::getRewardInfo(type).text("name"), {x, 22}, Green);
        }
        for (int row = 0; row < 9; ++row) {
            const float top = -31.5f * float(row);
            addSprite(header, row % 2 ? "UI/a/a570_3.png" : "UI/a/a570_2.png", {0, top}, TopLeft)->setScale(1, 0.5f);
            addLabel(header, rule(15 + row), {50, top - 15});
            // The winner's rewards come first: row 0 shows round 8, row 8 the qualifying rounds. A
            // round without rewards leaves its row empty.
            for (const auto& amount : rewards[8 - row])
                if (columns.contains(amount.type))
                    addLabel(header, to_str(amount.perLevel == 1 ? amount.total() : amount.value),
                             {columns[amount.type], top - 15}, Yellow);
        }
    }
};

}  // namespace

CCCompetitionRuleDialog::CCCompetitionRuleDialog() {
    addFrame(game_str("dialog.competition.text6"));
    addSprite(this, "UI/a/a568.png", {400, 240});
    addList(make<CCCompetitionRuleView>(), {9, 73}, {781, 360}, 50);
}
