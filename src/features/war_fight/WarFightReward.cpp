#include "features/war_fight/WarFightReward.h"

#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightResScene.h"
#include "state/war_fight.h"
#include "ui/keepText.h"
#include "web/CCReourceManager.h"

using namespace WarFight;

static const Opens<WarFightReward> NAMELESS;

// Returns the rank from the reward message. Without this message, returns the rank from the ranking, which may be out
// of date.
static std::string finalRank() {
    int32_t rank = G::s_zozuDariRankList.myRank;
    for (const auto& reward : {G::s_worldCityLHReward, G::s_worldCityTYReward})
        if (reward.kind != -1) rank = int32_t(reward.rank);
    return rank ? to_str(rank) : "--";
}

WarFightReward::WarFightReward() {
    static Weak<WarFightReward> open;  // the next war may end before the player has closed this dialog
    discard(open);
    open = this;
    add(this, CCReourceManager::spriteWithFile("UI/a/a495.png"), {400, 240})->setScaleX(1.3f);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "worldfight.label.text323", {400, 140}},
               {this, &WarFightReward::menuCloseCallback});
    if (G::s_worldCityOver.winnerLord) {
        addBanner(this, {200, 340});
        addSpriteFrame(this, G::s_worldCityOver.winnerLord == ownLord() ? "d778_1.png" : "d778_3.png", {300, 385});
    } else {
        addLabel(this, game_str("worldfight.label.text329"), {400, 370}, Green, 26);
    }
    const uint32_t reward = G::s_worldCityOver.rewardValue;
    const std::pair<const char*, Piece> rows[] = {
        {"worldfight.label.text342", {"112", Amber}},
        {"worldfight.label.text343", {"", Amber}},
        {"worldfight.label.text344", {reward ? to_str(reward) : "--", {255, 153, 204}}},
        {"worldfight.label.text345", {to_str(G::s_worldCityPlayerInfo.food), {104, 204, 255}}},
        {"worldfight.label.text346", {to_str(G::s_worldCityPlayerInfo.contribution), {104, 204, 153}}}};
    CCPoint at{350, 330};
    for (const auto& [key, value] : rows) {
        addLabel(this, game_str(key), at, Cream, 18);
        auto* digits = addDigits(this, value.first, MoneyFont, at + CCPoint{100, 0}, 0.4f, LeftMiddle);
        digits->setColor(value.second);
        if (value.first.empty()) keepText(digits, finalRank);
        at = at - CCPoint{20, 30};
    }
}

void WarFightReward::menuCloseCallback(CCObject*) {
    CCScene* scene = CCDirector::shared().getRunningScene();
    if (WarFightScene::isRunningScene()) return backToMainCity();
    removeFromParent();
    if (!dynamic_cast<WarFightResScene*>(scene) && !dynamic_cast<WarFightBattleFieldScene*>(scene)) return;
    CCDirector::shared().popScene();
    s_isClosed = true;
}
