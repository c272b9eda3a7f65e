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
    static constexpr Tile Start{3, 4};
    // Each map has a city on the tiles 5,5 and 6,5.
    static constexpr Tile City{5, 5}, BesideCity{4, 5};
    // Buttons of the skills. `CSBattle::Skill` calls them RushCar, FireBurn, QuickWalk, SuddenAttack and RepairCity.
    static constexpr CCPoint Ram{486, 93}, Fire{556, 93}, Dash{626, 93}, Ambush{696, 93}, Repair{766, 93};
    static constexpr CCPoint InspireForPrestige{45, 335}, InspireForGold{130, 335}, Draft{45, 395}, Ranking{629, 457};

    CrossBattle() {
        G::cs_battleMoveCDTimes = {};
        G::s_isStartCSBattleHangUp = false;
        G::s_csMyBattlesReport.clear();
        std::ranges::fill(G::s_selectBuySkill, false);
        // The player belongs to Shu. His general is so strong that he wins each fight.
        open("CSBattleEnterScene", "local Shu = 1 player.country, player.generals[1].leaderLearnt = Shu, 9000");
        G::charInfo.country = Shu;
        stage.server(
            "battle = player.crossBattle battle.standStill = true battle.armies[2].name = 'Foe' "
            "local Fan = 7 for army = 2, 19 do placeInCrossBattle(army, Fan, 3, 4) end");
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
    // Unlike `tap`, this doesn't wait until all replies have arrived. So the army may still rest afterwards.
    void tapBriefly(CCPoint at) {
        stage.tap(at);
        stage.run(0.7f);
    }
    CCNode* map() const {
        for (CCNode* child : stage.scene()->getChildren()[0]->getChildren())
            if (dynamic_cast<CCLayerPanZoom*>(child)) return child;
        return nullptr;
    }
    // Moves the map so that no menu covers the tile. Returns the tile's new position on the screen.
    CCPoint uncover(Tile tile) {
        const CCPoint at = CSBattle::Grid.positionOf(tile);
        const CCSize screen = map()->getParent()->getContentSize();
        map()->setPosition(CCPoint{screen.width / 2, screen.height / 2} - at * map()->getScale());
        return Stage::toPoints(map()->convertToScreen(at));
    }
    void tapTile(Tile tile) { tapBriefly(uncover(tile)); }
    const std::string endsBattle = "battle.endsAt = now() ";
    void leaveBattle() {
        tap("Leave");
        tap("OK");
    }
    // The server sends news of the battle again, as if it hadn't noticed yet that the player has left.
    const std::string continuesNews = "player.watches.crossBattle = true ";
    // From now on, the game plays for the player, and buys this skill.
    static void playAutomatically(int skill) {
        G::s_selectBuySkill[skill - 1] = true;
        G::s_isStartCSBattleHangUp = true;
    }
    // The game uses the ram and the repair as soon as they are chosen. Other skills wait for a tap on their target.
    void buyAndChoose(CCPoint skill) {
        dontAskAgain(CostNotice::BattleSkill);
        stage.run(5);       // until the army has rested
        tapBriefly(skill);  // buys it
        tapBriefly(skill);  // chooses it
    }
    // The skill that the player has used last, and its target, like `"fire " + target(Wan, City)`.
    std::string lastSkill() {
        constexpr const char* names[] = {"", "ram", "fire", "dash", "ambush", "repair"};
        const auto use = stage.lastSent<Packet_C2S_CrossServerBattleUseSkill>();
        return std::string(names[use.skillId]) + " " + use.skillParam.str();
    }
    static std::string target(Map map) { return to_str(int(map)); }
    static std::string target(Map map, Tile tile) { return target(map) + ";" + to_str(tile.x) + ";" + to_str(tile.y); }
    // The player's position: "Shu 3,4"
    static std::string where() {
        const auto& position = G::s_csUpdatePlayerResponse;
        return std::string(MapNames[position.toMapId]) + " " + Tile{position.toX, position.toY}.key();
    }
};

TEST_F(CrossBattle, AnArmyMovesOnlyToNeighbouringTiles) {
    tapTile({5, 4});  // two tiles away
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({4, 5});  // a diagonal neighbour
    EXPECT_EQ(where(), "Shu 4,5");
}

TEST_F(CrossBattle, AnArmyMustRestAfterAMove) {
    tapTile({4, 4});
    tapTile({5, 4});
    expect({"Your army must rest first", "00:01"});  // the rest takes 2 seconds
    EXPECT_FALSE(stage.shows("ready"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerBattleMove>(), 1);
    stage.run(2);
    expect({"ready"});
    tapTile({5, 4});
    EXPECT_EQ(where(), "Shu 5,4");
}

TEST_F(CrossBattle, ADoubleTapRequestsOnlyOneMove) {
    const CCPoint next = uncover({4, 4});
    stage.moveServer(0.5);  // the army doesn't rest before the reply
    stage.tapTwice(next);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerBattleMove>(), 1);
}

TEST_F(CrossBattle, AnArmyCannotReturnToTheTileOnWhichItBegan) {
    place(Own, Shu, {4, 4});
    tapTile(Start);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
}

TEST_F(CrossBattle, AGateLeadsToAnotherMap) {
    const Tile gateToYong{12, 6};
    place(Own, Shu, {11, 6});
    tapTile(gateToYong);
    EXPECT_EQ(where(), "Yong 1,5");  // the tile behind the gate
    expect({"[Yong]"});
}

TEST_F(CrossBattle, TheArmiesOfThePlayerAndOfFoesHaveDifferentPictures) {
    const char *ownPicture = "GZ012_1_1.png", *foesPicture = "GZ026.png";
    place(Own, Yong, {7, 2});
    expect({ownPicture});
    EXPECT_FALSE(stage.shows(foesPicture));
    place(Foe, Yong, {8, 2});
    expect({ownPicture, foesPicture});
}

TEST_F(CrossBattle, ATileShowsHowManyArmiesStandOnIt) {
    place(Own, Fan, {3, 5});
    expect({"18"});  // all other armies begin on the tile 3,4 of this map
}

TEST_F(CrossBattle, AWonFightBringsSoulsAndCredit) {
    const uint32_t souls = G::charInfo.souls;
    place(Foe, Shu, {4, 4});
    stage.server("battle.armies[1].credit = 500");
    tapTile({4, 4});
    expect({"You attacked Foe and won", "Souls +5", "Feats +2", "Silver +1000"});  // the sample server's reward
    EXPECT_EQ(G::charInfo.souls, souls + 5);
    expect({"510"});                             // the credit of his country, to which he has added 10
    EXPECT_GE(CSBattle::moveCoolDownLeft(), 4);  // the army rests for 5 seconds
}

TEST_F(CrossBattle, TheReportsContainOnlyThePlayersOwnFights) {
    arrives(sendsFight({"s9", "A"}, {"s8", "B"}));
    EXPECT_EQ(G::s_csMyBattlesReport.size(), 0u);
    arrives(sendsFight(player(), {"s8", "B"}));
    EXPECT_EQ(G::s_csMyBattlesReport.size(), 1u);
}

TEST_F(CrossBattle, AReplayComesFromTheServerOfTheAttacker) {
    const uint64_t report = 7;
    G::gameServerAddress["s1"] = "own.host";  // the player comes from this server
    arrives(sendsFight(player(), {"s8", "B"}, report));
    tap("Reports");
    stage.tap("Watch");
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://own.host:"));
}

// A defeated army begins again on its home map. The report of the fight must still appear there.
TEST_F(CrossBattle, ADefeatIsReportedEvenIfTheArmyReturnsToItsHomeMap) {
    place(Own, Wan, BesideCity);
    const CrossServerBattleGains gains{.soul = 5};
    arrives(sendsFight({"s9", "Foe"}, player()) + places(Own, Shu, {3, 4}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_REWARD, Packet_S2C_CrossServerBattleReward{gains}));
    stage.run(1);
    EXPECT_EQ(where(), "Shu 3,4");
    expect({"Foe attacked you and won", "Souls +5"});
    stage.run(4);
    EXPECT_FALSE(stage.shows("Foe attacked you and won"));  // the report fades out on the new map, too
}

TEST_F(CrossBattle, ADamagedCityShowsItsRemainingLife) {
    const uint8_t nobody = 0;
    arrives(sendsCity(Fan, 180, "Ma", nobody));
    expect({"[Shu]", "200/200"});  // the map on the screen
    const CCPoint fanOnTheSmallMap{727, 386};
    tapBriefly(fanOnTheSmallMap);
    expect({"[Fan]", "180/200"});
}

TEST_F(CrossBattle, TheRankingShowsThePlayersCreditAndKills) {
    stage.server("battle.armies[1].credit, battle.armies[1].wins = 54321, 777");
    tapBriefly(Ranking);
    expect({"CSBattleKillPanel", "veteran", "54321"});
    stage.tap("Kills");
    stage.run(0.3f);
    expect({"veteran", "777"});
    EXPECT_FALSE(stage.shows("54321"));
}

TEST_F(CrossBattle, AnOldChatMessageIsNotShownWhenTheBattleOpens) {
    leaveBattle();
    G::s_csMsgContent = "Long ago", G::s_csChatTip = 1;  // 1 means that the message hasn't been shown yet
    open("CSBattleEnterScene");
    stage.run(1);
    EXPECT_FALSE(stage.shows("Long ago"));
}

TEST_F(CrossBattle, TheOpenListOfReportsShowsNewFights) {
    tap("Reports");
    EXPECT_FALSE(stage.shows("Watch"));
    const uint64_t report = 7;
    arrives(sendsFight({"s9", "Foe"}, player(), report, Packet_S2C_CrossServerBattleFightNotice::DefenderWon));
    stage.run(0.3f);
    expect({"Foe attacked you and lost", "Watch"});
}

TEST_F(CrossBattle, AttackingACityNeeds20000Soldiers) {
    place(Own, Wan, BesideCity);
    G::charInfo.soldiers = 19999;
    tapTile(City);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    G::charInfo.soldiers = 20000;
    tapTile(City);
    expect({"You have damaged the city of Wan", "180/200"});  // an attack takes 20 of its 200 lives
    EXPECT_GE(CSBattle::moveCoolDownLeft(), 4);               // the army rests for 5 seconds
}

TEST_F(CrossBattle, TheScreenShowsTheRemainingTimeAndSoldiers) {
    G::s_csFieldBegin.battleLeftTime.start(90);
    G::charInfo.soldiers = 12345;
    stage.run(0.2f);
    EXPECT_TRUE(stage.mentions("00:01:"));  // a minute, and some seconds
    EXPECT_TRUE(stage.mentions("12345/"));
}

TEST_F(CrossBattle, AConqueredCityIsAnnounced) {
    arrives(sendsCity(Xia, 200, "Ma", Wei));
    expect({"Ma has taken Xia for Wei"});
}

TEST_F(CrossBattle, AFireOfAnotherPlayerIsAnnounced) {
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_BURN_NOTICE, Packet_S2C_CrossServerBattleBurnNotice{"Ma"}));
    expect({"Ma has laid a fire"});
}

TEST_F(CrossBattle, AStreakOf40VictoriesIsAnnounced) {
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_CONTINUOUS_BEAT,
                  Packet_S2C_CrossServerBattleContinuousBeat{.number = 40, .accountName = "Ma"}));
    expect({"Ma is a legend: 40 victories in a row"});
}

TEST_F(CrossBattle, TheEndOfAStreakIsAnnouncedWithTheNameOfItsEnder) {
    const Packet_S2C_CrossServerBattleTerminateContinuousBeat end{
        .number = 10, .terminatorName = "Li", .terminateeName = "Ma"};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_TERMINATE_CONTINUOUS_BEAT, end));
    expect({"Li has stopped Ma, who was on the rampage"});
}

const char *const HasFire = "d876_4.png", *const LacksDash = "d876_3_b.png";  // pictures of the skills' buttons

TEST_F(CrossBattle, ASkillCosts20Gold) {
    const uint32_t gold = std::exchange(G::charInfo.gold, 19);
    tapBriefly(Fire);
    expect({"Buy this skill for 20 gold?"});
    tap("OK");
    expect({"A skill costs 20 gold"});
    G::charInfo.gold = 20;
    tapBriefly(Fire);
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 20);
    expect({HasFire});
}

TEST_F(CrossBattle, ASecondTapDoesNotBuyTheSkillAgain) {
    dontAskAgain(CostNotice::BattleSkill);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL)");
    tapBriefly(Dash);
    tapBriefly(Dash);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerBattlePurchaseSkill>(), 1);
}

TEST_F(CrossBattle, ARefusedPurchaseOfASkillShowsAnError) {
    const Packet_S2C_CrossServerBattlePurchaseSkillResponse refusal{.ret = 1, .skillId = CSBattle::QuickWalk};
    dontAskAgain(CostNotice::BattleSkill);
    stage.server(on(C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL,
                    sends(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, refusal)));
    tapBriefly(Dash);
    expect({"The skill could not be bought", LacksDash});
}

TEST_F(CrossBattle, QuickTapsOnASkillsTargetDoNotMoveTheArmy) {
    place(Own, Wan, {4, 5});
    place(Foe, Wan, {4, 4});
    buyAndChoose(Ambush);
    const CCPoint foe = uncover({4, 4});
    stage.moveServer(0.5);  // the army doesn't rest before the reply
    for (int taps = 0; taps < 3; ++taps) stage.tap(foe), stage.run(0.1f);
    stage.run(1);
    EXPECT_EQ(lastSkill(), "ambush " + target(Wan, {4, 4}));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
}

TEST_F(CrossBattle, ALateReplyToOneSkillDoesNotDeselectTheNext) {
    place(Own, Wan, BesideCity);
    place(Foe, Wan, {9, 9});
    buyAndChoose(Fire);
    buyAndChoose(Ambush);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile({9, 9});   // ambushes the foe
    tapBriefly(Fire);  // chooses the next skill
    const Packet_S2C_CrossServerBattleUseSkillResponse refusal{.ret = 1, .skillId = CSBattle::SuddenAttack};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, refusal));
    stage.run(0.3f);
    tapTile(City);
    EXPECT_EQ(lastSkill(), "fire " + target(Wan, City));
}

TEST_F(CrossBattle, ADoubleTapOnASkillLeavesItSelected) {
    place(Own, Wan, BesideCity);
    buyAndChoose(Fire);
    tapBriefly(Fire);                   // deselects it
    stage.tap(Fire), tapBriefly(Fire);  // a double tap, which selects it again
    tapTile(City);
    EXPECT_EQ(lastSkill(), "fire " + target(Wan, City));
}

TEST_F(CrossBattle, ADashLeadsToAnyFreeTileOfTheMap) {
    place(Own, Wan, {2, 2});
    place(Foe, Wan, {9, 9});
    buyAndChoose(Dash);
    tapTile({2, 2});  // the player's own tile
    tapTile(City);
    tapTile({9, 9});  // the foe's tile
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
    tapTile({4, 6});
    EXPECT_EQ(lastSkill(), "dash " + target(Wan, {4, 6}));
    EXPECT_EQ(where(), "Wan 4,6");
}

TEST_F(CrossBattle, AFireBurnsOnlyTargetsAtMostTwoTilesAway) {
    place(Own, Wan, {4, 3});
    place(Foe, Wan, {7, 3});
    buyAndChoose(Fire);
    tapTile({7, 3});
    tapTile({4, 4});  // nobody stands there
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>() ||
                 stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({6, 5});  // the other half of the city
    EXPECT_EQ(lastSkill(), "fire " + target(Wan, {6, 5}));
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));  // the message for an attack
}

TEST_F(CrossBattle, AnAmbushReachesAFoeAnywhereOnTheMap) {
    place(Own, Wan, BesideCity);
    place(Foe, Wan, {9, 9});
    buyAndChoose(Ambush);
    tapTile({9, 9});
    EXPECT_EQ(lastSkill(), "ambush " + target(Wan, {9, 9}));
}

TEST_F(CrossBattle, TheRamNeeds20000Soldiers) {
    dontAskAgain(CostNotice::BattleSkill);
    place(Own, Wan, BesideCity);
    tapBriefly(Ram);  // buys it
    const uint32_t soldiers = std::exchange(G::charInfo.soldiers, 19999);
    tapBriefly(Ram);
    expect({"It takes 20000 soldiers to attack a camp"});
    G::charInfo.soldiers = soldiers;
    tapBriefly(Ram);
    EXPECT_EQ(lastSkill(), "ram " + target(Wan));
    expect({"Your ram batters the city of Wan"});
}

TEST_F(CrossBattle, OnlyADamagedCityCanBeRepaired) {
    place(Own, Shu, City);
    buyAndChoose(Repair);
    expect({"The city is undamaged"});
    arrives("local Shu = 1 battle.lives[Shu] = 199 " + sendsCity(Shu, 199, "Foe", Shu));
    tapBriefly(Repair);
    expect({"You have repaired the city of Shu", "200/200"});
}

TEST_F(CrossBattle, AUsedSkillMustBeBoughtAgain) {
    buyAndChoose(Dash);
    const std::vector<bool> onlyDash{false, false, true, false, false}, none(5);
    EXPECT_EQ(G::cs_curSkills, onlyDash);
    tapTile({4, 6});  // uses the dash
    EXPECT_EQ(G::cs_curSkills, none);
    expect({LacksDash});
}

TEST_F(CrossBattle, TheArmyCanPassAGateAfterASkillCouldNotBeUsed) {
    const Tile gateToYong{12, 6};
    place(Own, Shu, {11, 6});
    buyAndChoose(Repair);
    expect({"Repairs are made from a camp"});
    buyAndChoose(Ram);
    expect({"The ram needs an enemy camp beside you"});
    tapTile(gateToYong);
    EXPECT_EQ(where(), "Yong 1,5");  // the tile behind the gate
}

TEST_F(CrossBattle, ASkillWonInFightsAppearsOnItsButton) {
    EXPECT_FALSE(stage.shows(HasFire));
    const Packet_S2C_CrossServerBattleSkillReward fire{.skillId = CSBattle::FireBurn};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, fire));
    stage.run(0.3f);
    expect({HasFire});
}

TEST_F(CrossBattle, ARefusedSkillIsKept) {
    const char* hasRam = "d876_5.png";
    place(Own, Wan, BesideCity);
    const Packet_S2C_CrossServerBattleUseSkillResponse refusal{
        .ret = 1, .skillId = CSBattle::RushCar, .skillParam = target(Wan)};
    stage.server(on(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL, sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, refusal)));
    buyAndChoose(Ram);
    expect({"The skill has failed", hasRam});
}

TEST_F(CrossBattle, TheRewardOfTheSpyTaskCanBeClaimedAfterTheReturnHome) {
    const int32_t& ownerOfCarriedGoods = G::s_csCurInfoTaskAniCountryId;
    const int nobody = 0;
    const Tile goodsOfWei{4, 8};  // They lie on the map of Wu.
    place(Own, Wu, goodsOfWei);   // picks them up
    EXPECT_EQ(ownerOfCarriedGoods, Wei);
    place(Own, Shu, City);  // delivers them at home
    EXPECT_EQ(ownerOfCarriedGoods, nobody);
    const uint32_t souls = G::charInfo.souls;
    tap("Tasks");
    stage.tap("Claim");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.souls, souls + 200);  // the reward of this task
    expect({"You receive Soul points*200"});
    EXPECT_FALSE(stage.shows("Claim"));
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CSBattleTaskPanel"));
}

// Checks the sample server, which writes these letters.
TEST_F(CrossBattle, AnUnclaimedRewardArrivesByLetterAfterTheBattle) {
    arrives("local attacks, victories = 1, 3 battle.done = { attacks, victories, 0, 0 }");  // completes two tasks
    tap("Tasks");
    const CCPoint claimRewardForTheAttack{620, 374};
    stage.tap(claimRewardForTheAttack);
    stage.run(0.5f);
    arrives(endsBattle);
    stage.run(2);
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "You have not claimed what you won as Victor.");
    EXPECT_EQ(stage.atServer("json(player.mails[1].goods)"), R"({"12":120,"2":5})");  // 120 souls and 5 gold
    const char* const titleOfSuchLetters = "Realms";
    EXPECT_EQ(stage.atServer("player.mails[1].title"), titleOfSuchLetters);
    EXPECT_NE(stage.atServer("player.mails[2].title"), titleOfSuchLetters);  // no letter about the other task
}

TEST_F(CrossBattle, InspiringTheArmyNeedsPrestigeOrGold) {
    arrives("player.prestige = 800000 sendStocks()");
    G::charInfo.prestige = 799999;
    tapBriefly(InspireForPrestige);
    expect({"That takes 800000 prestige"});
    G::charInfo.prestige = 800000;
    tapBriefly(InspireForPrestige);
    expect({"Your army takes heart.", "+1", "+0"});  // its levels of attack and defence
    G::charInfo.gold = 0;
    tapBriefly(InspireForGold);
    expect({"You do not have enough gold."});
    G::charInfo.gold = 1;
    tapBriefly(InspireForGold);
    EXPECT_FALSE(stage.shows("+0"));  // Both levels are 1 now.
}

TEST_F(CrossBattle, AnArmyCannotBeInspiredBeyondLevel5) {
    stage.server("battle.attack, battle.defence = 4, 4");
    for (int i = 0; i < 3; ++i) tapBriefly(InspireForGold);
    expect({"+5"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerBattleInspire>(), 2);  // one for the attack, one for the defence
}

TEST_F(CrossBattle, SoldiersCannotBeDraftedOutsideACamp) {
    tapBriefly(Draft);
    expect({"You can only draft in a camp of your country"});
}

TEST_F(CrossBattle, TheRankingAndTheSmallMapCanBeHiddenTogether) {
    tapBriefly(Ranking);
    expect({"CSBattleKillPanel", "[Shu]"});
    const CCPoint hideOrShow{777, 464};
    tapBriefly(hideOrShow);
    EXPECT_FALSE(stage.shows("CSBattleKillPanel") || stage.shows("[Shu]"));
    tapBriefly(hideOrShow);
    expect({"[Shu]"});
}

TEST_F(CrossBattle, LateNewsOfTheLastMoveDoNotBringThePlayerBackToTheBattle) {
    tap("Leave");
    stage.moveServer(0);
    const CCPoint confirm = stage.placeOf("OK");
    stage.touchDown(confirm);
    stage.server(places(Own, Wan, {2, 2}));  // this move arrives in the frame in which he leaves
    stage.touchUp(confirm);
    stage.run(0.5f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleLeave>());
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, AutomaticPlayDraftsSoldiersAtHomeAndConquersTheSelectedCity) {
    place(Own, Wan, BesideCity);
    arrives("charge(Soldiers, player.soldiers - 100)");            // leaves 100
    const int throughYong = 2;                                     // 0 is through Wan, and 1 through Xia
    G::s_selectCountry = Wu, G::s_selectMidCountry = throughYong;  // the army marches to the home of Wu
    playAutomatically(CSBattle::RushCar);
    for (int second = 0; second < 90 && !CSBattle::isOwnMap(Yong); ++second) stage.run(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Draft>());
    EXPECT_EQ(lastSkill(), "ram " + target(Yong));
    EXPECT_TRUE(CSBattle::isOwnMap(Yong));
}

TEST_F(CrossBattle, AutomaticPlayAmbushesAFoeAnywhereOnTheMap) {
    place(Own, Wan, BesideCity);
    place(Foe, Wan, {9, 9});
    playAutomatically(CSBattle::SuddenAttack);
    stage.run(5);
    EXPECT_EQ(lastSkill(), "ambush " + target(Wan, {9, 9}));
}

TEST_F(CrossBattle, AutomaticPlayRepairsADamagedCity) {
    place(Own, Shu, City);
    arrives("local Shu = 1 battle.lives[Shu] = 199 " + sendsCity(Shu, 199, "Foe", Shu));
    G::s_selectCountry = Shu;  // the army defends its home
    playAutomatically(CSBattle::RepairCity);
    stage.run(5);
    expect({"200/200"});
}

TEST_F(CrossBattle, AutomaticPlayEndsWithTheBattle) {
    playAutomatically(CSBattle::RushCar);
    stage.server(endsBattle);
    stage.run(2);
    EXPECT_FALSE(G::s_isStartCSBattleHangUp);
    tap("OK");  // closes the result
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, TheCountryWithTheHighestScoreWins) {
    stage.server("battle.armies[1].credit = 500 " + endsBattle);
    stage.run(2);
    expect({VictoryTitle, "Credit of the country: ", "500"});
    expect({"600", "20", "50000"});  // the souls, feats and silver that the sample server gives for 500 credits
}

TEST_F(CrossBattle, ACountryWithALowerScoreThanAnotherLoses) {
    stage.server(
        "local Wu = 2 battle.armies[1].credit = 5 battle.armies[2].country, battle.armies[2].credit = Wu, 500 " +
        endsBattle);
    stage.run(2);
    expect({DefeatTitle});
}

TEST_F(CrossBattle, TheResultCanBeClosedEvenIfTheSettingsOfAutomaticPlayWereOpen) {
    tap("Auto");
    expect({"CCBattleHangUpLayer"});
    stage.server(endsBattle);
    stage.run(2);
    tap("OK");
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, AutomaticPlayUsesABoughtSkillOnlyOnceEvenIfTheServerIsSlow) {
    place(Own, Fan, {3, 5});  // beside the other armies
    stage.moveServer(1.5);
    playAutomatically(CSBattle::FireBurn);
    for (int second = 0; second < 20; ++second) {
        stage.run(1);
        ASSERT_FALSE(stage.shows("The skill has failed")) << second;  // as the second use of it would
    }
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
}

TEST_F(CrossBattle, ManyMessagesAreHandledWithinThreeFramesEvenIfTheMapChanges) {
    stage.moveServer(0);
    const std::string moved =
        sends(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE, Packet_S2C_CrossServerBattleMoveResponse{});
    constexpr int Frames = 120;
    for (int frame = 1; frame <= Frames; ++frame) {
        const Map map = frame < 50 ? Shu : frame < 100 ? Wu : Wei;
        // The credit counts the frames, so it tells how many frames the game is behind the server.
        const Packet_S2C_CrossServerBattleCountryCredit credit{.countryId = Shu, .credit = uint32_t(frame)};
        for (const int x : {3, 4, 5, 6}) stage.server(places(Own, map, {x, 7}) + moved);  // four moves in each frame
        stage.server(sends(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT, credit));
        stage.frame();
        ASSERT_GE(G::s_csSelfCountryCredit, frame - 3);
    }
    EXPECT_EQ(G::s_csSelfCountryCredit, Frames);
    expect({"[Wei]"});
}

TEST_F(CrossBattle, InvalidMessagesFromTheServerAreIgnored) {
    using Position = Packet_S2C_CrossServerBattleUpdatePlayerResponse;
    using BoughtSkill = Packet_S2C_CrossServerBattlePurchaseSkillResponse;
    using UsedSkill = Packet_S2C_CrossServerBattleUseSkillResponse;
    // There are 7 maps with 12 columns, 3 countries and 5 skills. A ranking has 10 places.
    const Packet_S2C_CrossServerBattleFieldCell armies{
        {{.mapId = 8, .countryId = 1, .armyCount = 1}, {.mapId = 1, .x = 200, .countryId = 9, .armyCount = 1}}};
    const Packet_S2C_CrossServerBattleRankResponse twelvePlaces{.creditRank = {.count = 12}};
    const Packet_S2C_CrossServerBattleResult withoutCountries{.isFinal = 1};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, Position{.toMapId = 9, .toX = 1, .toY = 1}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, Position{.toMapId = 1, .toX = 12, .toY = 1}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL, armies) +
            sends(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, Packet_S2C_CrossServerBattleSkillReward{.skillId = 0}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, BoughtSkill{.skillId = 6}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, UsedSkill{.skillId = 2}) +  // without its target
            sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, UsedSkill{.skillId = 77}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE, twelvePlaces) +
            sends(S_2_C_CROSS_SERVER_BATTLE_RESULT, withoutCountries));
    tapBriefly(Ranking);  // must not crash although the server has sent twelve places
    EXPECT_EQ(where(), "Shu 3,4");
    EXPECT_FALSE(stage.shows("CSBattleResultLayer"));
}

TEST_F(CrossBattle, TheResultOfAnEarlierBattleDoesNotOpenAtTheNextVisit) {
    leaveBattle();
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_RESULT, Packet_S2C_CrossServerBattleResult{.isFinal = 1}) +
            sends(S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD, Packet_S2C_CrossServerBattleFinalReward{}));
    open("CSBattleEnterScene");
    stage.run(1);
    expect({"[Shu]"});  // the map of the battle
    EXPECT_FALSE(stage.shows("CSBattleResultLayer"));
}

TEST_F(CrossBattle, AReturningPlayerFindsHisArmyWhereTheServerHasPutIt) {
    leaveBattle();
    // News of the player's last move arrive after he has left the battle. Then the server puts his army elsewhere.
    arrives(continuesNews + places(Own, Shu, {9, 9}));
    open("CSBattleEnterScene", "battle.armies[1].x, battle.armies[1].y = 3, 4");
    stage.run(1);
    EXPECT_EQ(where(), "Shu 3,4");
    tapTile({4, 4});
    EXPECT_EQ(where(), "Shu 4,4");
}

TEST_F(CrossBattle, AReturningPlayerStillHasHisSkills) {
    leaveBattle();
    open("CSBattleEnterScene", "battle.skills[1], battle.skills[5] = true, true");
    stage.run(1);
    const char *hasRam = "d876_5.png", *hasRepair = "d876_1.png";
    expect({hasRam, hasRepair});
}

TEST_F(CrossBattle, TheBattleBeginsEvenIfItsRankingIsLost) {
    leaveBattle();
    open("CSBattleEnterScene", "unanswered(C_2_S_CROSS_SERVER_BATTLE_RANK)");
    stage.run(6);  // the armies wait for the ranking, but at most five seconds
    tapTile({4, 4});
    EXPECT_EQ(where(), "Shu 4,4");
}

TEST_F(CrossBattle, AutomaticPlayDoesNotContinueAtTheNextVisit) {
    leaveBattle();
    G::s_isStartCSBattleHangUp = true;  // as if the connection had broken during automatic play
    open("CSBattleEnterScene");
    stage.run(1);
    EXPECT_FALSE(G::s_isStartCSBattleHangUp);
}

TEST_F(CrossBattle, TwoSkillsCanBeBoughtBeforeTheFirstReply) {
    dontAskAgain(CostNotice::BattleSkill);
    stage.moveServer(1);
    tapBriefly(Ram);
    tapBriefly(Fire);
    stage.run(2);
    const std::vector<bool> ramAndFire{true, true, false, false, false};
    EXPECT_EQ(G::cs_curSkills, ramAndFire);
}

TEST_F(CrossBattle, TheSelectedRepairSkillDoesNotBlockTheWayThroughAGate) {
    const Tile gateToFan{6, 12};
    place(Own, Wan, City);
    buyAndChoose(Repair);  // stays selected, because this city isn't the player's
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
    expect({"[Wu]", "+1"});  // the army has been inspired once
}

TEST_F(CrossBattle, EachConqueredCityMakesTheArmyStrongerBy2Percent) {
    expect({"0%"});
    arrives(sendsCity(Xia, 200, "Ma", Shu));
    expect({"2%"});
    arrives(sendsCity(Yong, 200, "Ma", Shu));
    expect({"4%"});
}

TEST_F(CrossBattle, TheHomeOfThePlayersCountryDoesNotMakeHisArmyStronger) {
    const uint8_t nobody = 0;
    Packet_S2C_CrossServerBattleFieldBegin fourOwnCities;
    for (const Map map : {Shu, Wu, Wei, Wan}) fourOwnCities.maps[map - 1u] = {.mapId = map, .countryId = Shu};
    for (const Map map : {Xia, Yong, Fan}) fourOwnCities.maps[map - 1u] = {.mapId = map, .countryId = nobody};
    arrives(sends(S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN, fourOwnCities));
    expect({"6%"});  // 2% for each of the three others
}

TEST_F(CrossBattle, ACityConqueredDuringAReplayIsAnnouncedAfterwards) {
    const uint64_t report = std::stoull(stage.atServer("battleReport(me(), lords[2], true)"));  // a victory
    arrives(sendsFight(player(), {"s8", "B"}, report));
    tap("Reports");
    stage.tap("Watch");
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleLayer"); }));
    stage.run(40);  // until the replay shows its result
    const uint8_t nobody = 0;
    // The news about another city arrives last. It must not replace the news about Xia.
    const std::string laterNews = sendsCity(Fan, 180, "Ma", nobody);
    arrives(sendsCity(Xia, 200, "Ma", Shu) + laterNews);
    stage.run(1);
    tap("Leave");
    stage.run(0.5f);
    expect({"Ma has taken Xia for Shu"});
}

TEST_F(CrossBattle, FireDamageIsNotAnnouncedAsAnAttackEvenIfTheReplyArrivesFirst) {
    const uint8_t nobody = 0;
    place(Own, Wan, BesideCity);
    buyAndChoose(Fire);
    const Packet_S2C_CrossServerBattleUseSkillResponse used{.skillId = CSBattle::FireBurn,
                                                            .skillParam = target(Wan, City)};
    const std::string reply = sends(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, used),
                      damage = sendsCity(Wan, 180, player().name.str().c_str(), nobody);
    stage.server(on(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL, reply + damage));
    tapTile(City);
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));
}

TEST_F(CrossBattle, AnAttackIsAnnouncedEvenIfAnEarlierFireGotNoReply) {
    place(Own, Wan, BesideCity);
    buyAndChoose(Fire);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile(City);  // uses the fire, which is then no longer selected
    stage.run(Timeout);
    tapTile(City);  // without a selected skill, this is an attack
    expect({"You have damaged the city of Wan"});
}

TEST_F(CrossBattle, ADialogClosesTheRanking) {
    constexpr CCPoint Generals{515, 23}, CloseButtonOfBoth{769, 449};
    place(Own, Shu, City);  // soldiers can only be drafted in a city
    for (const CCPoint button : {Draft, Generals}) {
        tapBriefly(Ranking);
        expect({"CSBattleKillPanel"});
        tapBriefly(button);
        EXPECT_FALSE(stage.shows("CSBattleKillPanel"));
        tapBriefly(CloseButtonOfBoth);
    }
}

TEST_F(CrossBattle, TheOpenChatTakesTheTapsAboveTheRanking) {
    constexpr CCPoint Chat{60, 40}, TabOfBoth{520, 451};  // a tab of the chat covers a tab of the ranking
    tapBriefly(Ranking);
    tapBriefly(Chat);
    G::s_csRankResponse.beatNumber = 98765;  // the ranking's other tab would show this
    tapBriefly(TabOfBoth);
    EXPECT_FALSE(stage.shows("98765"));
}
