#pragma once
#include "app/CCGameSysTools.h"
#include "features/war_fight/WarFight.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "state/newbie_guides.h"
#include "state/war_fight.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

struct WarFightTest : VeteranTest {
    WarFightTest() { GlobelValue::s_isZozuDariFirstPlay = false; }
    // Enters the war. The player serves the first lord, who owns the cities Jinzu (1) and Heli (2).
    void enterWar(const std::string& state = "") {
        GlobelValue::s_worldCityIsShowMsg = GlobelValue::s_isHasBattle = false;
        CCGameSysTools::jniSetValue("WorldCityFirstPlay", 1);
        open("WarFightScene",
             "war = player.worldWar war.lord, war.ends, war.nextAttack = 1, now() + 3725, now() + 9999 " + state);
        stage.run(1.5f);
    }
    void enterWithArmy() {
        enterWar(
            "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} player.generals[1].leaderLearnt "
            "= 9000");
    }
    void tapCity(uint32_t id) {
        WarFightMapLayer::sharedFightMapLayer()->centerCityById(id);
        stage.run(0.6f);
        stage.tap(CCPoint{400, 240});
        stage.run(0.3f);
    }
    void tapAt(CCPoint at) {
        stage.tap(at);
        stage.run(0.3f);
    }
    void press(int text) { tap(game_str("worldfight.label.text" + to_str(text)).c_str()); }
    void agree() { tap(game_str("comfirm").c_str()); }
    bool says(int text, const auto&... values) {
        return stage.shows(game_str("worldfight.label.text" + to_str(text), values...));
    }
    bool comes(const std::function<bool()>& isSo, int seconds) {
        for (int i = 0; i < seconds * 2 && !isSo(); ++i) stage.run(0.5f);
        return isSo();
    }
};
