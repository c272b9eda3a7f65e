#pragma once
#include "app/CCGameSysTools.h"
#include "engine/Clock.h"
#include "features/war_fight/WarFight.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "state/war_fight.h"
#include "state/WorldWar.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

// In the war for the world, lords conquer cities. The player serves one of them: he founds bases in cities, raises
// armies there, and uses plots.
struct WarFightTest : VeteranTest {
    // Bei owns Jinzu and Heli, and Dong owns Linzi. Yilin belongs to nobody.
    enum Lord : uint32_t { Bei = 1, Xi, Dong, Nan, Jiang };
    enum City : uint32_t { Jinzu = 1, Heli, Linzi, Yilin, Anxi, Tian, Fuli = 11 };

    // The places for bases in a city. New bases share the camp. Each of the other places is a resource point, which one
    // player can hold.
    enum Point : uint32_t { Camp = 1, Farm, Mine, SecondFarm };

    static constexpr uint32_t Tribute = 16;   // a plot, which brings fame
    static constexpr int InitialFood = 3000;  // each player begins the war with this much

    // Enters the war. The player serves Bei. `state` is a script that changes the war first. An army has the id of the
    // general who leads it.
    void enterWar(const std::string& state = "") {
        GlobelValue::s_isHasBattle = false;         // there is no new battle report
        GlobelValue::s_worldCityIsShowMsg = false;  // the player has read about his lord's bonus
        const std::string names =
            "Bei, Xi, Dong, Nan, Jiang = 1, 2, 3, 4, 5 "
            "Jinzu, Heli, Linzi, Yilin, Anxi, Tian, Fuli = 1, 2, 3, 4, 5, 6, 11 Camp, Farm = 1, 2 ";
        const std::string quietWar =  // no lord attacks another, and the war ends in one hour and two minutes
            "war = player.worldWar war.lord = Bei war.nextAttack = now() + 9999 war.ends = now() + 3725 ";
        open("WarFightScene", names + quietWar + state);
        stage.run(1.5f);
    }
    // Scripts for `enterWar`
    static inline const std::string BaseInJinzu = "war.bases = {{city = Jinzu, point = Camp}} ";
    static inline const std::string BaseOnFarmInJinzu =  // another player held the farm before
        "war.bases = {{city = Jinzu, point = Farm}} war.cities[Jinzu].holders[Farm] = nil ";
    static inline const std::string Army1InJinzu = "war.armies = {worldWar.newArmy(1, Jinzu)} ";
    static inline const std::string Reserve3InJinzu = "war.reserves = {worldWar.newArmy(3, Jinzu)} ";
    static std::string hasGold(int amount) { return "player.gold = " + to_str(amount) + " sendStocks() "; }
    static std::string army1MarchesToHeli(int seconds) {
        return "worldWar.march(war.armies[1], Heli, 1) war.armies[1].arrives = now() + " + to_str(seconds) + " ";
    }

    void turnGuidesOn() { CCGameSysTools::jniSetValue("WorldCityFirstPlay", 0); }
    void turnGuidesOff() { CCGameSysTools::jniSetValue("WorldCityFirstPlay", 1); }
    // The player has an army in Jinzu. Its general is strong enough to win his fights.
    void enterWithArmy() { enterWar(BaseInJinzu + Army1InJinzu + "player.generals[1].leaderLearnt = 9000"); }
    // The player has bases in Jinzu and Heli. His armies 1 and 2 are in Jinzu.
    void enterWithTwoArmies(const std::string& state = "") {
        enterWar(
            "war.bases = {{city = Jinzu, point = Camp}, {city = Heli, point = Camp}} "
            "war.armies = {worldWar.newArmy(1, Jinzu), worldWar.newArmy(2, Jinzu)} " +
            state);
    }
    void tapCity(uint32_t id) {
        WarFightMapLayer::sharedFightMapLayer()->centerCityById(id);
        stage.run(0.6f);
        stage.tap(CCPoint{400, 240});
        stage.run(0.3f);
    }
    // Opens the map with the resource points of a city.
    void openFields(City city) {
        tapCity(city);
        tap("Fields");
        stage.run(0.5f);
    }
    void tapAt(CCPoint at) {
        stage.tap(at);
        stage.run(0.3f);
    }
    void agree() { tap("OK"); }
    // The player's fame in this war. Scripts of the server call it `contribution`.
    static int fame() { return GlobelValue::s_worldCityPlayerInfo.contribution; }
    // Some screens of the war only update once per second.
    void waitForUpdate() { stage.run(1.1f); }
    // Returns true as soon as this has happened, or false after so many seconds.
    bool happensWithin(float seconds, const std::function<bool()>& hasHappened) {
        for (float waited = 0; waited < seconds && !hasHappened(); waited += 0.5f) stage.run(0.5f);
        return hasHappened();
    }
    bool appears(const char* name) {
        return happensWithin(5, [&] { return stage.shows(name); });
    }

    // Buttons whose captions are too short for a test
    static constexpr const char *DeclareBattle = "Declare", *RaiseArmy = "Raise", *WriteMessage = "Write";
    // Buttons without a text, or whose text appears twice on the screen
    static constexpr const char *Close = "c52_1.png", *Hurry = "c09_1.png";
    static constexpr CCPoint PlayerPanel{40, 448}, ArmyList{280, 35}, ChooseAll{680, 55}, NoteButton{760, 300};
    static constexpr CCPoint FirstGeneral{400, 310};  // when the player raises an army

    // Messages of the server
    static constexpr const char* OwnServer = "s1";
    const std::string refuses = "send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) ";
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
    static std::string sendsBaseMove(const Text<36>& player, Point from, Point to) {
        const Protocol::Packet_S2C_WorldCityOccupyBaseNotify occupation{.lordId = Bei,
                                                                        .cityId = Jinzu,
                                                                        .pointId = to,
                                                                        .fromPointId = from,
                                                                        .holderName = player,
                                                                        .holderServer = OwnServer};
        return sends(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, occupation);
    }
    // A note that a player has left on a city
    static Protocol::WorldCityMsgInfo note(City city, const char* sender, const char* text) {
        return {city, 0, sender, OwnServer, text};
    }
    static std::string sendsNotes(std::initializer_list<Protocol::WorldCityMsgInfo> notes) {
        return sends(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, Protocol::Packet_S2C_WorldCityLeaveMsgInfo{Bei, notes});
    }
};
