#include "features/patrol/PatrolCombinationPanel.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "state/patrol.h"
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"

class PatrolCombieInfoList : public CCDialogViewUiExt {
public:
    static constexpr CCSize View{510, 256};
    PatrolCombieInfoList() : CCDialogViewUiExt(0, 0) {}
    CCSize OnInit() override;
};

// A list that is shorter than the view is aligned to the bottom of the view.
CCSize PatrolCombieInfoList::OnInit() {
    auto& combinations = G::g_patrolCombInfos;
    if (combinations.empty()) combinations = CCDataTools::getPatrolCombInfos();
    const float height = 30 * float(combinations.size());
    auto* rows = add(m_content, make<CCNode>(), {95, 40 - std::max(height, View.height)});
    float y = height - 20;
    for (const PatrolCombie& one : combinations) {
        addLabel(rows, one.area, {0, y}, Cream, AlignLeft);
        addLabel(rows, game_str("dialog.patrol.combination.text6"), {80, y}, Cream);
        addLabel(rows, one.location, {130, y}, Cream, AlignLeft);
        addLabel(rows, game_str("dialog.patrol.combination.text6"), {220, y}, Cream);
        addLabel(rows, one.person, {260, y}, Cream, AlignLeft);
        addLabel(rows, game_str("dialog.patrol.combination.text7"), {345, y}, Cream);
        if (one.costType == Reward::Silver)
            addLabel(rows, one.reward + one.detail, {390, y}, White, AlignLeft);
        else
            addLabel(rows, one.reward, {390, y}, CCDataTools::getColorCCC3(one.detail), AlignLeft);
        y -= 30;
    }
    return {0, height};
}

PatrolCombinationPanel::PatrolCombinationPanel() {
    static constexpr Caption captions[] = {{"dialog.patrol.combination", {400, 418}, Straw},
                                           {"dialog.patrol.combination.text1", {400, 385}, Cream},
                                           {"dialog.patrol.combination.text2", {115, 350}, Straw, AlignLeft},
                                           {"dialog.patrol.combination.text3", {245, 350}, Straw, AlignLeft},
                                           {"dialog.patrol.combination.text4", {375, 350}, Straw, AlignLeft},
                                           {"dialog.patrol.combination.text5", {505, 350}, Straw, AlignLeft}};
    dimScreen(180);
    const CCPoint half = middle(addSprite(this, "UI/a/a151.png", {400, 240}));
    addSprite(this, "UI/a/a368.png", {400, 240});
    addCaptions(this, captions);
    const auto addMarker = [&](float y, float degrees) {
        CCSprite* marker = addSpriteFrame(this, "c56_1.png", {666, y});
        addSpriteFrame(marker, "d724.png", middle(marker))->setRotation(degrees);
    };
    addMarker(271, 90);
    addMarker(143, -90);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c52", "", {400 + half.x, 240 + half.y}},
               {this, &PatrolCombinationPanel::menuCloseCallback});
    addList(make<PatrolCombieInfoList>(), {115, 80}, PatrolCombieInfoList::View);
}
