#include "features/war_fight/WarFightReward.h"

#include "app/GlobelValue.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "features/war_fight/WarFightResScene.h"
#include "state/income_finder.h"
#include "state/world_war.h"
#include "ui/Openable.h"
#include "web/CCReourceManager.h"

using namespace WarFight;
namespace G = GlobelValue;

static const Opens<WarFightReward> NAMELESS;

WarFightReward::WarFightReward() {
    static Weak<WarFightReward> open;  // the end may be told again
    if (open) open->removeFromParent();
    open = this;
    add(this, CCReourceManager::spriteWithFile("UI/a/a495.png"), {400, 240})->setScaleX(1.3f);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "worldfight.label.text323", {400, 140}},
               {this, &WarFightReward::menuCloseCallback});
    if (G::s_worldCityOver.winnerLord) {
        addBanner(this, {200, 340});
        addSpriteFrame(this, "d778_1.png", {300, 385});
    } else {
        addLabel(this, game_str("worldfight.label.text329"), {400, 370}, Green, 26);
    }
    const auto orNone = [](int32_t value) { return value ? to_str(value) : "--"; };
    const std::pair<const char*, Piece> rows[] = {
        {"worldfight.label.text342", {"112", Amber}},
        {"worldfight.label.text343", {orNone(G::s_zozuDariRankList.myRank), Amber}},
        {"worldfight.label.text344", {orNone(int32_t(G::s_worldCityOver.rewardValue)), {255, 153, 204}}},
        {"worldfight.label.text345", {to_str(G::s_worldCityPlayerInfo.food), {104, 204, 255}}},
        {"worldfight.label.text346", {to_str(G::s_worldCityPlayerInfo.contribution), {104, 204, 153}}}};
    CCPoint at{350, 330};
    for (const auto& [key, value] : rows) {
        addLabel(this, game_str(key), at, Cream, 18);
        addDigits(this, value.first, MoneyFont, at + CCPoint{100, 0}, 0.4f, LeftMiddle)->setColor(value.second);
        at = at - CCPoint{20, 30};
    }
}

void WarFightReward::menuCloseCallback(CCObject*) {
    CCScene* scene = CCDirector::shared().getRunningScene();
    if (WarFightScene::isRunningScene()) return backToMainCity();
    removeFromParent();
    if (!dynamic_cast<WarFightResScene*>(scene) && !dynamic_cast<WarFightBattleFieldScene*>(scene)) return;
    CCDirector::shared().popScene();
    s_isClosed = G::s2c_msg[S_2_C_WORLD_CITY_OVER] = true;
}
