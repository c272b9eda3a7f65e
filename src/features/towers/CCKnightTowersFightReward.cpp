/*
 * Shows how a tower fight ended and what it brought, and leaves the prison when the player
 * confirms. The constructor hands the background picture and `build` to `buildWith`. `build` reads
 * the result from `G::knightTowerRes`, so that must be filled before the dialog is made.
 */
#include "features/towers/CCKnightTowersFightScene.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/towers_prison.h"

CCKnightTowersFightReward::CCKnightTowersFightReward() : Dialog(0, 0, -128) {
    buildWith({"UI/a/a463.png"}, {this, &CCKnightTowersFightReward::build});
}

void CCKnightTowersFightReward::build() {
    const auto& end = G::knightTowerRes;
    CCNode* back = addSprite(this, "UI/a/a463.png", {400, 240});
    addSpriteFrame(this, end.isWon() ? "d778_1.png" : "d778_3.png", {400, 410});
    static constexpr ccColor3B colors[] = {{194, 107, 117}, {32, 239, 76}, {51, 255, 255}, {0, 149, 254},
                                           {203, 0, 254},   {203, 0, 254}, {255, 50, 55}};
    static constexpr const char* nothing[] = {"milleniumprison.initbossreward0", "milleniumprison.initbossreward1",
                                              "milleniumprison.initbossreward2", "milleniumprison.initbossreward3",
                                              "milleniumprison.initbossreward4", "milleniumprison.initbossreward5",
                                              "milleniumprison.initbossreward6"};
    // Each row starts with its text for "nothing", and a reward then replaces it. The number of
    // rows comes from `colors`, so `nothing` needs as many entries.
    CCLabel* rows[std::size(colors)];
    for (size_t i = 0; i < std::size(rows); ++i) {
        const float y = 290 - 35 * float(i);
        addLabel(back, game_str("milleniumprison.bossreward" + to_str(i)), {300, y}, Cream, AlignRight, 20);
        rows[i] = addLabel(back, game_str(nothing[i]), {330, y}, colors[i], AlignLeft, 20);
    }
    // Sorts the rewards into the rows by type. Both kinds of jade share row 3. If two rewards
    // belong to the same row, the later one replaces the text of the earlier one. A type that
    // isn't handled here leaves the rows as they are.
    for (const Protocol::KnightTowerReward& reward : end.rewards) {
        const int type = int(reward.type), value = int(reward.value);
        const auto text = [type](int kind, int of) { return CCDataTools::getKnightTowerRewardString(type, kind, of); };
        if (type == Reward::Silver) rows[0]->setString(text(0, value));
        if (type == Reward::Prestige) rows[1]->setString(text(0, value));
        // Merit is the one reward whose value is converted before it is shown.
        if (type == Reward::Merit) rows[2]->setString(text(0, CCDataTools::getBuildRewardValue(type, value)));
        if (type == Reward::PurpleJade || type == Reward::OrangeJade) rows[3]->setString(text(0, value));
        if (Reward::isEtching(type)) rows[4]->setString(text(2, value) + " * 1");
        if (type == Reward::Item) rows[5]->setString(text(1, value));
        if (type == Reward::TowerOrders) rows[6]->setString(text(0, value));
    }
    addTextBtn(add(this, make<MyMenuHighProperty>()), {0, "c47", "milleniumprison.ok", {400, 100}, Straw, 17});
}

// The dialog has a single button, so the tag doesn't matter. `removeFromParent` comes last,
// because it can destroy the dialog.
void CCKnightTowersFightReward::OnClick(int) {
    G::knightTowerTeamVec.clear();
    Towers::leavePrison();
    removeFromParent();
}
