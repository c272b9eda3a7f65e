#pragma once
#include "app/CCGameSysTools.h"
#include "engine/Clock.h"
#include "features/war_fight/WarFight.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

struct WarFightTest : VeteranTest {
    // Bei owns Jinzu and Heli, and Dong owns Linzi. Yilin belongs to nobody.
    enum Lord : uint32_t { Bei = 1, Xi, Dong, Nan, Jiang };
    enum City : uint32_t { Jinzu = 1, Heli, Linzi, Yilin, Anxi, Tian, Fuli = 11 };

    enum Point : uint32_t { Camp = 1, Farm, Mine, SecondFarm };  // resource points of a city

    static constexpr uint32_t Tribute = 16;  // a plot

    // Enters the war. The player serves Bei.
    void enterWar(const std::string& state = "") {
        GlobelValue::s_worldCityIsShowMsg = GlobelValue::s_isHasBattle = false;
        open("WarFightScene",
             "war = player.worldWar war.lord, war.ends, war.nextAttack = 1, now() + 3725, now() + 9999 " + state);
        stage.run(1.5f);
    }
    // Turns the war's guides on, or off again.
    void explainTheWar(bool on = true) { CCGameSysTools::jniSetValue("WorldCityFirstPlay", on ? 0 : 1); }
    // The player has an army in Jinzu. Its general is strong enough to win his fights.
    void enterWithArmy() {
        enterWar(
            "war.bases = {{city = 1, point = 1}} war.armies = {worldWar.newArmy(1, 1)} "
            "player.generals[1].leaderLearnt = 9000");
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
    void agree() { tap("OK"); }
    bool comes(const std::function<bool()>& isSo, int seconds) {
        for (int i = 0; i < seconds * 2 && !isSo(); ++i) stage.run(0.5f);
        return isSo();
    }

    // Buttons without a text, or whose text appears twice on the screen
    static constexpr const char *Close = "c52_1.png", *Hurry = "c09_1.png", *Ranking = "c65_1.png";
    static constexpr CCPoint PlayerPanel{40, 448}, PlotPanel{45, 370}, PlotList{210, 35}, ArmyList{280, 35};
    static constexpr CCPoint BattleTimes{700, 205}, ChooseAll{680, 55}, FirstArmyOfCity{95, 59}, NoteButton{760, 300};
    static constexpr CCPoint FirstArmysDetails{752, 352}, GiveUpFirstBase{718, 357}, FirstScourge{235, 250};
    static constexpr CCPoint FirstGeneral{400, 310}, SecondGeneral{400, 250};  // when the player raises an army
    static constexpr CCPoint OneMore{460, 260}, BuyButton{320, 160};  // in the dialogs that sell several at once

    // Messages of the server
    static constexpr const char* OwnServer = "s1";
    const std::string refuses = "send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) ";
    // A lord has lost his last city.
    static std::string sendsFall(Lord lost, Lord winner) {
        return sends(S_2_C_WORLD_CITY_MASTER_LOST, Protocol::Packet_S2C_WorldCityMasterLost{winner, lost});
    }
    static std::string sendsEndOfWar(Lord winner) {
        return sends(S_2_C_WORLD_CITY_OVER, Protocol::Packet_S2C_WorldCityOver{.winnerLord = winner});
    }
    // Bei is weak, and has 7 followers.
    const std::string sendsWeakness =
        sends(S_2_C_WORLD_CITY_UPDATE_MASTER_POWER,
              Protocol::Packet_S2C_WorldCityUpdateMasterPower{{{.deviation = -0.5, .count = 7}}});
    // The player has left his lord Bei.
    static std::string sendsDesertion() {
        const Protocol::Packet_S2C_WorldCityBetrayalMaster desertion{
            .leftLord = Bei, .name = GlobelValue::accinfo.roleName, .serverId = OwnServer};
        return sends(S_2_C_WORLD_CITY_BETRAYAL_MASTER, desertion);
    }
    // The state of the player's army has changed. A march takes this number of seconds.
    static std::string sendsArmy(uint32_t army, Protocol::WorldCityArmyInfo::State state, uint32_t city,
                                 uint32_t target = 0, int seconds = 0) {
        const Protocol::Packet_S2C_WorldCityArmyMove move{1, state, army, city, target, {seconds}};
        return sends(S_2_C_WORLD_CITY_ARMY_MOVE, move);
    }
    // One of the player's armies is dismissed. A reserve army may take its place.
    static std::string sendsDismissal(const Protocol::WorldCityArmyInfo& army,
                                      const Protocol::WorldCityReserveArmyInfo* reserve = nullptr) {
        Protocol::Packet_S2C_WorldCityArmyDismiss dismissal{
            .playerId = 1, .generalName = army.armyName, .injury = -1, .promotes = reserve != nullptr};
        if (reserve) dismissal.reserve = *reserve;
        return sends(S_2_C_WORLD_CITY_ARMY_DISMISS, dismissal);
    }
    // Another player has used a plot on a city.
    static std::string sendsPlot(WorldWar::Plot::Id plot, City city) {
        return sends(S_2_C_WORLD_CITY_USE_PLOT_SYNC,
                     Protocol::Packet_S2C_WorldCityUsePlotSync{.plotId = plot, .cityId = city});
    }
    // A player has moved his base in Jinzu to another resource point.
    static std::string sendsOccupation(const Text<36>& player, Point from, Point to, int guard = 60) {
        const Protocol::Packet_S2C_WorldCityOccupyBaseNotify occupation{.lordId = Bei,
                                                                        .cityId = Jinzu,
                                                                        .pointId = to,
                                                                        .guard = {guard},
                                                                        .fromPointId = from,
                                                                        .holderName = player,
                                                                        .holderServer = OwnServer};
        return sends(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, occupation);
    }
    // Notes that players have left on cities
    static std::string sendsNotes(std::initializer_list<Protocol::WorldCityMsgInfo> notes) {
        return sends(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, Protocol::Packet_S2C_WorldCityLeaveMsgInfo{Bei, notes});
    }
    static std::string sendsBattle(City city, Lord attacker, uint16_t armies) {
        const Protocol::Packet_S2C_WorldCityBattleFieldInfo battles{{{uint16_t(city), uint16_t(attacker), armies}}};
        return sends(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, battles);
    }
    // The battle in a city begins.
    static std::string sendsBeginning(City city) {
        const Protocol::Packet_S2C_WorldCityBattleStart beginning{.startTime = uint32_t(Clock::now()),
                                                                  .cities = {{.cityId = uint16_t(city), .state = 1}}};
        return sends(S_2_C_WORLD_CITY_BATTLE_START, beginning);
    }
};
