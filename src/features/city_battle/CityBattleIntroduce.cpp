#include "features/city_battle/CityBattleIntroduce.h"

#include "features/city_battle/CityBattle.h"

CityBattleIntroduce::CityBattleIntroduce() {
    buildWith({"UI/a/a{399,494,495}.png"}, {this, &CityBattleIntroduce::build});
}

void CityBattleIntroduce::build() {
    addSprite(this, "UI/a/a495.png", {400, 240})->setScaleX(1.5f);
    addPlate(this, "UI/a/a494.png", {400, 400}, game_str("cities.battle.text130"), Cream);
    float y = 375;
    for (int rule : {131, 155, 134, 135, 136, 137, 138})
        addLabel(this, game_str(CityBattle::numberedKey(rule)), {70, y -= 25}, Straw, AlignLeft, 20);
    addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "cities.battle.text139", {400, 130}, White},
               {this, &CityBattleIntroduce::menuCloseCallback});
}
