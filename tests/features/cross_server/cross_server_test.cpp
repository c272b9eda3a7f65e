#include "state/cross_server.h"

#include "features/cross_server/CSBattle.h"
#include "features/cross_server/CSBattleEnterScene.h"
#include "net/messages/city_life.h"
#include "state/chat.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/CCLayerPanZoom.h"

using namespace Protocol;
namespace G = GlobelValue;

// The armies are numbered from 1. The army of "Foe" belongs to another country.
enum Army { Own = 1, Foe };
// The first three maps are the countries' homes.
enum Map : uint8_t { Shu = 1, Wu, Wei, Wan, Xia, Yong, Fan };
constexpr const char* MapNames[] = {"", "Shu", "Wu", "Wei", "Wan", "Xia", "Yong", "Fan"};

// The city on a map has this life left. `by` has damaged, repaired or conquered it.
static std::string sendsCity(Map map, uint32_t life, const char* by, uint8_t owner) {
    const Packet_S2C_CrossServerBattleUpdateCity city{
        .mapId = map, .defenseVolumn = life, .updaterName = by, .updaterCountryId = owner};
    return sends(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, city);
}

struct Fighter {
    const char* server;
    Text<36> name;
};
static Fighter player() { return {"s1", G::accinfo.roleName}; }
static std::string sendsFight(const Fighter& attacker, const Fighter& defender, uint64_t report = 0,
                              uint8_t result = Packet_S2C_CrossServerBattleFightNotice::AttackerWon) {
    const Packet_S2C_CrossServerBattleFightNotice fight{attacker.server, attacker.name, defender.server,
                                                        defender.name,   result,        report};
    return sends(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, fight);
}

// All armies begin on tile 3,4: the player's on the map of Shu, and the others on the map of Fan.
struct CrossBattle : VeteranTest {
    static constexpr CCPoint Ram{486, 93}, Fire{556, 93}, Dash{626, 93}, Ambush{696, 93}, Repair{766, 93};
    static constexpr CCPoint InspireForPrestige{45, 335}, InspireForGold{130, 335}, Draft{45, 395}, Ranking{629, 457};

    CrossBattle() {
        G::cs_battleMoveCDTimes = {};
        G::s_isStartCSBattleHangUp = false;
        G::s_csMyBattlesReport.clear();
        std::ranges::fill(G::s_selectBuySkill, false);
        open("CSBattleEnterScene", "player.country, player.generals[1].leaderLearnt = 1, 9000");
        G::charInfo.country = 1;
        stage.server(
            "battle = player.crossBattle battle.standStill = true battle.armies[2].name = 'Foe' "
            "for seat = 2, 19 do placeInCrossBattle(seat, 7, 3, 4) end");
        stage.run(1);
    }
    // Returns a script that puts an army on this tile.
    static std::string places(Army army, Map map, Tile tile) {
        return "placeInCrossBattle(" + to_str(int(army)) + "," + to_str(int(map)) + "," + tile.key() + ") ";
    }
    void place(Army army, Map map, Tile tile) {
        arrives(places(army, map, tile));
        stage.run(1);
    }
    void press(CCPoint at) {
        stage.tap(at);
        stage.run(0.7f);
    }
    CCNode* map() const {
        for (CCNode* child : stage.scene()->getChildren()[0]->getChildren())
            if (dynamic_cast<CCLayerPanZoom*>(child)) return child;
        return nullptr;
    }
    // Moves the map first, so that no menu covers the tile.
    void tapTile(Tile tile) {
        const CCPoint at = CSBattle::Grid.positionOf(tile);
        map()->setPosition(CCPoint{400, 240} - at * map()->getScale());
        press(map()->convertToScreen(at));
    }
    // From now on, the game plays for the player, and buys this skill.
    static void playAutomatically(int skill) {
        G::s_selectBuySkill[skill - 1] = true;
        G::s_isStartCSBattleHangUp = true;
    }
    void buyAndChoose(CCPoint skill) {
        dontAskAgain(CostNotice::BattleSkill);
        stage.run(5);
        press(skill);
        press(skill);
    }
    // The skill that the player has used last, and its target: "fire 4;5;5" is tile 5,5 on the fourth map, Wan.
    std::string lastSkill() {
        constexpr const char* names[] = {"", "ram", "fire", "dash", "ambush", "repair"};
        const auto use = stage.lastSent<Packet_C2S_CrossServerBattleUseSkill>();
        return std::string(names[use.skillId]) + " " + use.skillParam.str();
    }
    // The player's position: "Shu 3,4"
    static std::string where() {
        const auto& position = G::s_csUpdatePlayerResponse;
        return std::string(MapNames[position.toMapId]) + " " + Tile{position.toX, position.toY}.key();
    }
};

TEST_F(CrossBattle, AnArmyMovesOneTileAndThenMustRest) {
    tapTile({5, 4});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({4, 4});
    EXPECT_EQ(where(), "Shu 4,4");
    stage.sent.clear();
    tapTile({5, 4});
    expect({"Your army must rest first"});
    stage.run(2);
    tapTile({3, 4});  // an army can't walk back to the tile on which it began
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());

    place(Own, Shu, {11, 6});
    tapTile({12, 6});  // the gate to Yong
    EXPECT_EQ(where(), "Yong 1,5");
    expect({"[Yong]", "GZ012_1_1.png"});  // the player's army
    place(Own, Yong, {7, 2});
    place(Foe, Yong, {8, 2});
    expect({"GZ026.png"});  // the foe's army
}

TEST_F(CrossBattle, AWonFightBringsSoulsAndAReport) {
    const uint32_t souls = G::charInfo.souls;
    place(Foe, Shu, {4, 4});
    tapTile({4, 4});
    expect({"You attacked Foe and won", "Souls +5", "Feats +2", "Silver +1000"});
    EXPECT_EQ(G::charInfo.souls, souls + 5);
    EXPECT_GE(CSBattle::moveCoolDownLeft(), 4);

    G::gameServerAddress["s1"] = "own.host";
    arrives(sendsFight({"s9", "A"}, {"s8", "B"}, 1));
    arrives(sendsFight(player(), {"s8", "B"}, 7));
    EXPECT_EQ(G::s_csMyBattlesReport.size(), 2u);  // only the player's own fights
    tap("Reports");
    stage.tap("Watch");
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://own.host:"));
}

// A defeated army begins again on its home map. The report of the fight must still appear there.
TEST_F(CrossBattle, ADefeatIsReportedEvenIfTheArmyReturnsToItsHomeMap) {
    place(Own, Wan, {4, 5});
    const CrossServerBattleGains gains{.soul = 5, .politicalAchievement = 2, .bonus = 1000};
    arrives(sendsFight({"s9", "Foe"}, player()) + places(Own, Shu, {3, 4}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_REWARD, Packet_S2C_CrossServerBattleReward{gains}));
    stage.run(1);
    EXPECT_EQ(where(), "Shu 3,4");
    expect({"Foe attacked you and won", "Souls +5"});
    stage.run(4);
    EXPECT_FALSE(stage.shows("Foe attacked you and won"));
}

TEST_F(CrossBattle, ADamagedCityShowsItsRemainingLife) {
    stage.server("battle.armies[1].credit = 54321");
    press(Ranking);
    expect({"54321"});
    press({620, 456});  // closes the ranking
    arrives(sendsCity(Wan, 180, "Ma", 0));
    expect({"[Shu]", "200/200"});
    press({684, 402});  // Wan on the small map
    expect({"[Wan]", "180/200"});
}

TEST_F(CrossBattle, AnOldChatMessageIsNotShownWhenTheBattleOpens) {
    tap("Leave");
    tap("OK");
    G::s_csMsgContent = "Long ago", G::s_csChatTip = 1;
    open("CSBattleEnterScene");
    stage.run(1);
    EXPECT_FALSE(stage.shows("Long ago"));
}

TEST_F(CrossBattle, TheOpenListOfReportsShowsNewFights) {
    tap("Reports");
    EXPECT_FALSE(stage.shows("Watch"));
    arrives(sendsFight({"s9", "Foe"}, player(), 7, Packet_S2C_CrossServerBattleFightNotice::DefenderWon));
    stage.run(0.3f);
    expect({"Watch"});
}

TEST_F(CrossBattle, AttackingACityNeeds20000Soldiers) {
    place(Own, Wan, {4, 5});
    G::charInfo.soldiers = 19999;
    tapTile({5, 5});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    G::charInfo.soldiers = 20000;
    tapTile({5, 5});
    expect({"You have damaged the city of Wan", "180/200"});
    arrives(sendsCity(Xia, 200, "Ma", Shu));
    expect({"Ma has taken Xia for Shu", "2%"});
}

TEST_F(CrossBattle, ASecondTapDoesNotBuyTheSkillAgain) {
    const uint32_t gold = std::exchange(G::charInfo.gold, 19);
    press(Fire);
    tap("OK");
    expect({"A skill costs 20 gold"});
    G::charInfo.gold = gold;
    press(Fire);
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    expect({"d876_4.png"});  // the picture of a skill that the player owns

    dontAskAgain(CostNotice::BattleSkill);
    stage.server("bought = 0 on(C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL, function() bought = bought + 1 end)");
    press(Dash);
    press(Dash);
    const Packet_S2C_CrossServerBattlePurchaseSkillResponse refusal{.ret = 1, .skillId = CSBattle::QuickWalk};
    arrives("assert(bought == 1) " + sends(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, refusal));
    expect({"The skill could not be bought", "d876_3_b.png"});  // the picture of a skill that the player lacks
}

TEST_F(CrossBattle, ADoubleTapOnASkillsTargetDoesNotMoveTheArmy) {
    place(Own, Wan, {4, 5});
    place(Foe, Wan, {4, 4});
    buyAndChoose(Ambush);
    const CCPoint at = CSBattle::Grid.positionOf({4, 4});
    map()->setPosition(CCPoint{400, 240} - at * map()->getScale());
    stage.tap(map()->convertToScreen(at));
    press(map()->convertToScreen(at));
    EXPECT_EQ(lastSkill(), "ambush 4;4;4");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
}

TEST_F(CrossBattle, ALateReplyToOneSkillDoesNotDeselectTheNext) {
    place(Own, Wan, {4, 5});
    place(Foe, Wan, {9, 9});
    buyAndChoose(Fire);
    buyAndChoose(Ambush);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile({9, 9});
    press(Fire);
    const Packet_S2C_CrossServerBattleUseSkillResponse refusal{.ret = 1, .skillId = CSBattle::SuddenAttack};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, refusal));
    stage.run(0.3f);
    tapTile({5, 5});
    EXPECT_EQ(lastSkill(), "fire 4;5;5");
}

TEST_F(CrossBattle, ADoubleTapOnASkillLeavesItSelected) {
    place(Own, Wan, {4, 5});
    buyAndChoose(Fire);
    press(Fire);
    stage.tap(Fire);
    press(Fire);
    tapTile({5, 5});
    EXPECT_EQ(lastSkill(), "fire 4;5;5");
}

TEST_F(CrossBattle, TappingAnInvalidTargetDoesNotUseTheSkill) {
    place(Own, Wan, {2, 2});
    place(Foe, Wan, {9, 9});
    buyAndChoose(Dash);
    tapTile({2, 2});  // the player's own tile
    tapTile({5, 5});  // the city
    tapTile({9, 9});  // the foe's tile
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
    tapTile({4, 6});
    EXPECT_EQ(lastSkill(), "dash 4;4;6");
    EXPECT_EQ(where(), "Wan 4,6");

    buyAndChoose(Fire);  // only burns a city
    tapTile({9, 9});
    tapTile({4, 7});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({6, 5});
    EXPECT_EQ(lastSkill(), "fire 4;6;5");
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));

    buyAndChoose(Ambush);
    tapTile({9, 9});
    EXPECT_EQ(lastSkill(), "ambush 4;9;9");
    stage.run(5);
    press(Ram);
    const uint32_t soldiers = std::exchange(G::charInfo.soldiers, 19999);
    press(Ram);
    expect({"It takes 20000 soldiers to attack a camp"});
    G::charInfo.soldiers = soldiers;
    press(Ram);
    EXPECT_EQ(lastSkill(), "ram 4");
    expect({"Your ram batters the city of Wan"});

    place(Own, Shu, {5, 5});
    buyAndChoose(Repair);
    expect({"The city is undamaged"});
    arrives("battle.lives[1] = 199 " + sendsCity(Shu, 199, "Foe", Shu));
    press(Repair);
    expect({"You have repaired the city of Shu", "200/200"});
    EXPECT_EQ(G::cs_curSkills, std::vector<bool>(5));
}

TEST_F(CrossBattle, TheArmyCanPassAGateAfterASkillCouldNotBeUsed) {
    place(Own, Shu, {11, 6});
    buyAndChoose(Repair);
    expect({"Repairs are made from a camp"});
    buyAndChoose(Ram);
    expect({"The ram needs an enemy camp beside you"});
    tapTile({12, 6});
    EXPECT_EQ(where(), "Yong 1,5");
    const Packet_S2C_CrossServerBattleUseSkillResponse refusal{
        .ret = 1, .skillId = CSBattle::RushCar, .skillParam = "6"};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, refusal));
    expect({"The skill has failed", "d876_5.png"});  // he still owns the ram
}

TEST_F(CrossBattle, TheRewardOfTheSpyTaskCanBeClaimedAfterTheReturnHome) {
    place(Own, Wu, {4, 8});  // the tile on which a spy picks up goods. On this map, they are those of country 3
    EXPECT_EQ(G::s_csCurInfoTaskAniCountryId, 3);
    place(Own, Shu, {5, 5});  // the camp at home, where he delivers them
    EXPECT_EQ(G::s_csCurInfoTaskAniCountryId, 0);
    const uint32_t souls = G::charInfo.souls;
    tap("Tasks");
    stage.tap("Claim");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.souls, souls + 200);
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(CrossBattle, AnUnclaimedRewardArrivesByLetterAfterTheBattle) {
    arrives("battle.done = { 1, 3, 0, 0 }");  // completes the first two tasks
    tap("Tasks");
    stage.tap({620, 374});  // claims the first reward
    stage.run(0.5f);
    arrives("battle.endsAt = now()");
    stage.run(2);
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "You have not claimed what you won as Victor.");
    EXPECT_EQ(stage.atServer("json(player.mails[1].goods)"), R"({"12":120,"2":5})");
    EXPECT_NE(stage.atServer("player.mails[2].title"), "Realms");
}

TEST_F(CrossBattle, InspiringTheArmyNeedsPrestigeOrGold) {
    press(InspireForPrestige);
    expect({"That takes 800000 prestige"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 0);
    press(InspireForGold);
    expect({"You do not have enough gold."});
    G::charInfo.gold = gold;
    press(InspireForGold);
    expect({"+1", "Your army takes heart."});
    press(Draft);
    expect({"You can only draft in a camp of your country"});
    press(Ranking);
    expect({"CSBattleKillPanel", "veteran"});
    press({777, 464});  // hides the ranking and the small map
    EXPECT_FALSE(stage.shows("CSBattleKillPanel") || stage.shows("[Shu]"));
    tap("Leave");
    stage.tap("OK");
    // The news of the player's last move arrives after he has left the battle.
    arrives("player.watches.crossBattle = true " + places(Own, Wan, {2, 2}));
    stage.run(0.5f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleLeave>());
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, AutomaticPlayDraftsSoldiersAndConquersTheSelectedCity) {
    arrives("charge(Soldiers, player.soldiers - 100)");
    G::s_selectCountry = Wu, G::s_selectMidCountry = Yong - Wan;  // the army marches through Yong to the capital of Wu
    playAutomatically(CSBattle::RushCar);
    for (int second = 0; second < 60 && !CSBattle::isOwnMap(Yong); ++second) stage.run(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Draft>());
    EXPECT_EQ(lastSkill(), "ram 6");
    EXPECT_TRUE(CSBattle::isOwnMap(Yong));

    stage.server("battle.endsAt = now()");
    stage.run(2);
    expect({VictoryTitle, "50000"});  // the silver
    EXPECT_FALSE(G::s_isStartCSBattleHangUp);
    tap("OK");
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, ACountryWithALowerScoreThanAnotherLoses) {
    stage.server(R"(
        for _, army in ipairs(battle.armies) do army.credit = army.country == player.country and 5 or 0 end
        battle.armies[2].country, battle.armies[2].credit = player.country % 3 + 1, 500
        battle.endsAt = now())");
    stage.run(2);
    expect({DefeatTitle});
}

TEST_F(CrossBattle, TheResultCanBeClosedEvenIfTheSettingsOfAutomaticPlayWereOpen) {
    tap("Auto");
    expect({"CCBattleHangUpLayer"});
    stage.server("battle.endsAt = now()");
    stage.run(2);
    tap("OK");
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, AutomaticPlayUsesABoughtSkillOnlyOnceEvenIfTheServerIsSlow) {
    place(Own, Fan, {3, 5});
    stage.moveServer(1.5);
    playAutomatically(CSBattle::FireBurn);
    for (int second = 0; second < 20; ++second) {
        stage.run(1);
        ASSERT_FALSE(stage.shows("The skill has failed")) << second;
    }
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
}

TEST_F(CrossBattle, ManyMessagesAreHandledWithinThreeFramesEvenIfTheMapChanges) {
    stage.moveServer(0);
    const std::string moved =
        sends(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE, Packet_S2C_CrossServerBattleMoveResponse{});
    for (int frame = 1; frame <= 120; ++frame) {
        const std::string map = to_str(1 + frame / 50);
        const Packet_S2C_CrossServerBattleCountryCredit credit{.countryId = 1, .credit = uint32_t(frame)};
        stage.server("for i = 1, 4 do placeInCrossBattle(1, " + map + ", 2 + i, 7) " + moved + " end " +
                     sends(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT, credit));
        stage.frame();
        ASSERT_GE(G::s_csSelfCountryCredit, frame - 3);
    }
    EXPECT_EQ(G::s_csSelfCountryCredit, 120);
    expect({"[Wei]"});
}

TEST_F(CrossBattle, InvalidPositionsFromTheServerDoNotMoveTheArmy) {
    using Position = Packet_S2C_CrossServerBattleUpdatePlayerResponse;
    using UsedSkill = Packet_S2C_CrossServerBattleUseSkillResponse;
    const Packet_S2C_CrossServerBattleFieldCell cells{
        {{.mapId = 8, .countryId = 1, .armyCount = 1}, {.mapId = 1, .x = 200, .countryId = 9, .armyCount = 1}}};
    const Packet_S2C_CrossServerBattleRankResponse twelveOfTenPlaces{.creditRank = {.count = 12}};
    const Packet_S2C_CrossServerBattleResult withoutCountries{.isFinal = 1};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, Position{.toMapId = 9, .toX = 1, .toY = 1}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, Position{.toMapId = 1, .toX = 12, .toY = 1}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL, cells) +
            sends(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, Packet_S2C_CrossServerBattleSkillReward{.skillId = 0}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE,
                  Packet_S2C_CrossServerBattlePurchaseSkillResponse{.skillId = 6}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, UsedSkill{.skillId = 2}) +  // without its target
            sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, UsedSkill{.skillId = 77}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE, twelveOfTenPlaces) +
            sends(S_2_C_CROSS_SERVER_BATTLE_RESULT, withoutCountries));
    press(Ranking);
    EXPECT_EQ(where(), "Shu 3,4");
    EXPECT_FALSE(stage.shows("CSBattleResultLayer"));
}

TEST_F(CrossBattle, AnEmptyFinalRewardOpensNoResultAtTheNextVisit) {
    tap("Leave");
    tap("OK");
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD, Packet_S2C_CrossServerBattleFinalReward{}));
    open("CSBattleEnterScene");
    stage.run(1);
    expect({"[Shu]"});
    EXPECT_FALSE(stage.shows("CSBattleResultLayer"));
}

TEST_F(CrossBattle, AReturningPlayerFindsHisArmyWhereTheServerHasPutIt) {
    tap("Leave");
    tap("OK");
    G::s_isStartCSBattleHangUp = true;  // as if the connection had broken during automatic play
    // The news of the player's last move arrives after he has left the battle.
    arrives("player.watches.crossBattle = true " + places(Own, Shu, {5, 5}));
    open("CSBattleEnterScene",
         "battle.armies[1].x, battle.armies[1].y = 3, 4 "
         "on(C_2_S_CROSS_SERVER_BATTLE_RANK, function() end)");
    stage.run(6);
    EXPECT_FALSE(G::s_isStartCSBattleHangUp);
    tapTile({4, 4});
    EXPECT_EQ(where(), "Shu 4,4");
}

TEST_F(CrossBattle, TwoSkillsCanBeBoughtBeforeTheFirstReply) {
    dontAskAgain(CostNotice::BattleSkill);
    stage.moveServer(1);
    press(Ram);
    press(Fire);
    stage.run(2);
    EXPECT_EQ(G::cs_curSkills, std::vector<bool>({true, true, false, false, false}));
}

TEST_F(CrossBattle, TheSelectedRepairSkillDoesNotBlockTheWayThroughAGate) {
    place(Own, Wan, {5, 5});
    buyAndChoose(Repair);
    const Tile gateToFan{6, 12};
    place(Own, Wan, {6, 11});
    tapTile(gateToFan);
    EXPECT_EQ(where(), "Fan 5,1");
}

TEST_F(CrossBattle, TheEffectOfInspiringIsShownEvenIfTheMapChangesBeforeTheReply) {
    stage.moveServer(1);
    stage.server(places(Own, Wu, {4, 8}));
    stage.run(0.5f);
    stage.tap(InspireForGold);
    stage.run(2);
    expect({"[Wu]", "+1"});
}

TEST_F(CrossBattle, EachConqueredCityMakesTheArmyStrongerBy2Percent) {
    Packet_S2C_CrossServerBattleFieldBegin fourOwnCities{.battleLeftTime = {300}};
    for (uint8_t id = 1; id <= 7; ++id) fourOwnCities.maps[id - 1u] = {id, uint8_t(id <= 4 ? Shu : 0), 200};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN, fourOwnCities));
    expect({"6%"});  // one of the four cities is his home
}

TEST_F(CrossBattle, ACityConqueredDuringAReplayIsAnnouncedAfterwards) {
    const uint64_t report = std::stoull(stage.atServer("battleReport(me(), lords[2], true)"));
    arrives(sendsFight(player(), {"s8", "B"}, report));
    tap("Reports");
    stage.tap("Watch");
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleLayer"); }));
    stage.run(40);  // until the replay shows its result
    arrives(sendsCity(Xia, 200, "Ma", Shu) + sendsCity(Fan, 180, "Mb", 0));
    stage.run(1);
    tap("Leave");
    stage.run(0.5f);
    expect({"Ma has taken Xia for Shu"});
}

TEST_F(CrossBattle, FireDamageIsNotAnnouncedAsAnAttackEvenIfTheReplyArrivesFirst) {
    place(Own, Wan, {4, 5});
    buyAndChoose(Fire);
    const Packet_S2C_CrossServerBattleUseSkillResponse used{.skillId = CSBattle::FireBurn, .skillParam = "4;5;5"};
    stage.server(on(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL,
                    sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, used) +
                        "local map = 4 send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(map), "
                        "u32(battle.lives[map] - 20), u8(0), text(36, player.name), u8(battle.owners[map]))"));
    tapTile({5, 5});
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));
}

TEST_F(CrossBattle, AnAttackIsAnnouncedEvenIfTheReplyToAnEarlierSkillWasLost) {
    place(Own, Wan, {4, 5});
    buyAndChoose(Fire);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile({5, 5});
    stage.run(Timeout);
    tapTile({5, 5});
    expect({"You have damaged the city of Wan"});
}

TEST_F(CrossBattle, TheRankingDoesNotCoverADialogOpenedAfterIt) {
    place(Own, Shu, {5, 5});
    constexpr CCPoint Generals{515, 23};
    for (const CCPoint button : {Draft, Generals}) {
        press(Ranking);
        expect({"CSBattleKillPanel"});
        press(button);
        EXPECT_FALSE(stage.shows("CSBattleKillPanel"));
        press({769, 449});  // closes the dialog
    }
    press(Ranking);
    G::s_csRankResponse.beatNumber = 98765;
    press({60, 40});    // opens the chat
    press({520, 451});  // this tab of the chat covers a tab of the ranking
    EXPECT_FALSE(stage.shows("98765"));
}
