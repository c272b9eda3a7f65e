// Shows the reward for the player's rank in the fight against the world boss. Nothing in the game opens this dialog.
#include <map>

#include "config/lookups/contests.h"
#include "state/presentation.h"
#include "state/world_boss.h"
#include "ui/CCDialogUiExt.h"
#include "ui/TextLines.h"

class WorldBossRwardLayer : public CCDialogUiExt<WorldBossRwardLayer> {
    void OnInit() override;
    void OnClick(int) override { Close(); }
    void addResult(CCNode* back);
    void addRewards(CCNode* back, const std::vector<CCXMLData>& rewards);
};

static const Opens<WorldBossRwardLayer> NAMELESS{[] { WorldBossRwardLayer::addDialogToScene(); }};

void WorldBossRwardLayer::OnInit() {
    const auto rewards = CCDataTools::getWorldBossRewardByIdent(G::s_crossServerWorldBossRankInfo.myRank);
    CCSprite* back = addSprite(this, "UI/a/a498.png", {400, 240});
    const auto [width, height] = back->getContentSize();
    addSpriteFrame(back, rewards.empty() ? "d778_3.png" : "d778_1.png", {width / 2, height});
    addTextBtn(add(back, make<MyMenu>()), {0, "c68", "world.boss.battle.text22", {width / 2, 60}, White, 20});
    addLabel(back, game_str("world.boss.battle.text23"), {width / 2, 20}, {32, 239, 76}, 14);
    if (rewards.empty()) return;
    addResult(back);
    addRewards(back, rewards);
}

void WorldBossRwardLayer::addResult(CCNode* back) {
    constexpr ccColor3B Pale{241, 242, 162};
    const auto& ranks = G::s_crossServerWorldBossRankInfo;
    const auto [x, y] = middle(back);
    addLabelLine(back, {x, y + 120}, 18, BottomMiddle,
                 {{game_str("world.boss.battle.text31"), Pale},
                  {CCDataTools::getWorldBossNameByIdent(1), Red},
                  {game_str("world.boss.battle.text32"), Pale},
                  {to_str(ranks.myDamage), {205, 140, 77}},
                  {game_str("world.boss.battle.text33"), Pale}});
    addLabelLine(back, {x, y + 90}, 18, BottomMiddle,
                 {{game_str("world.boss.battle.text34"), Pale},
                  {game_str("world.boss.battle.text36") + to_str(ranks.myRank), {156, 159, 42}}});
    addMultiLineLabel(back, game_str("world.boss.battle.text35"), {400, 200}, {x, y + 60}, Pale, AlignCentre, 18);
}

// Shows equal rewards in one frame, with their number.
void WorldBossRwardLayer::addRewards(CCNode* back, const std::vector<CCXMLData>& rewards) {
    std::map<std::pair<int, int>, int> groups;
    for (const CCXMLData& reward : rewards) ++groups[{reward.number("costType"), reward.number("value")}];
    float x = 290 - 45 * float(groups.size());
    for (const auto& [kind, count] : groups) {
        const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(kind.first, kind.second, count);
        CCSprite* frame = addSprite(back, "UI/a/a554.png", {std::exchange(x, x + 90), 170});
        frame->setScale(0.8f);
        addPicture(frame, reward.icon, {.scale = 0.8f, .placeholder = ""});
        addLabel(frame, reward.caption(), {middle(frame).x, -10}, {255, 250, 207});
    }
}
