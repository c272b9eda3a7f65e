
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

// All armies begin on tile 3,4: the player's on map 1, and the others on map 7. Army 2 belongs to another country and
// is called "Foe".
struct CrossBattle : VeteranTest {
    static constexpr CCPoint Ram{486, 93}, Fire{556, 93}, Dash{626, 93}, Ambush{696, 93}, Repair{766, 93};

    CrossBattle() {
        G::cs_battleMoveCDTimes = {};
        G::isHasCostNotice[CostNotice::BattleSkill] = G::s_isStartCSBattleHangUp = false;
        G::s_csMyBattlesReport.clear();
        std::ranges::fill(G::s_selectBuySkill, false);
        open("CSBattleEnterScene", "player.country, player.generals[1].leaderLearnt = 1, 9000");
        G::charInfo.country = 1;
        stage.server(
            "battle = player.crossBattle battle.standStill = true battle.armies[2].name = 'Foe' "
            "for seat = 2, 19 do placeInCrossBattle(seat, 7, 3, 4) end");
        stage.run(1);
    }
    void place(int seat, int map, Tile tile) {
        arrives("placeInCrossBattle(" + to_str(seat) + "," + to_str(map) + "," + tile.key() + ")");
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
    void buyAndChoose(CCPoint skill) {
        G::isHasCostNotice[CostNotice::BattleSkill] = true;
        stage.run(5);
        press(skill);
        press(skill);
    }
    std::string lastSkill() {
        const auto use = stage.lastSent<Packet_C2S_CrossServerBattleUseSkill>();
        return to_str(use.skillId) + " " + use.skillParam.str();
    }
    static std::string where() {
        const auto& position = G::s_csUpdatePlayerResponse;
        return to_str(position.toMapId) + ":" + Tile{position.toX, position.toY}.key();
    }
};

TEST_F(CrossBattle, AnArmyMovesOneTileAndThenMustRest) {
    tapTile({5, 4});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({4, 4});
    EXPECT_EQ(where(), "1:4,4");
    stage.sent.clear();
    tapTile({5, 4});
    expect({"Your army must rest first"});
    stage.run(2);
    tapTile({3, 4});  // an army can't walk back to the tile on which it began
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());

    place(1, 1, {11, 6});
    tapTile({12, 6});
    EXPECT_EQ(where(), "6:1,5");
    expect({"[Yong]", "GZ012_1_1.png"});
    place(1, 6, {7, 2});
    place(2, 6, {8, 2});
    expect({"GZ026.png"});
}

TEST_F(CrossBattle, AWonFightBringsSoulsAndAReport) {
    const uint32_t souls = G::charInfo.souls;
    place(2, 1, {4, 4});
    tapTile({4, 4});
    expect({"You attacked Foe and won", "Souls +5", "Feats +2", "Silver +1000"});
    EXPECT_EQ(G::charInfo.souls, souls + 5);
    EXPECT_GE(CSBattle::moveCoolDownLeft(), 4);

    G::gameServerAddress["s1"] = "own.host";
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, 's9'), text(36, 'A'), text(30, 's8'), text(36, 'B'), "
        "u8(0), u64(1))");
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, 's1'), text(36, player.name), text(30, 's8'), text(36, "
        "'B'), u8(0), u64(7))");
    EXPECT_EQ(G::s_csMyBattlesReport.size(), 2u);
    tap("Reports");
    stage.tap("Watch");
    EXPECT_TRUE(stage.asked.back().url.starts_with("http://own.host:"));
}

// A defeated army begins again on its home map. The report of the fight must still appear there.
TEST_F(CrossBattle, ADefeatIsReportedEvenIfTheArmyReturnsToItsHomeMap) {
    place(1, 4, {4, 5});
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, 's9'), text(36, 'Foe'), text(30, 's1'), text(36, "
        "player.name), u8(0), u64(0)) "
        "placeInCrossBattle(1, 1, 3, 4) "
        "send(S_2_C_CROSS_SERVER_BATTLE_REWARD, chars(20), u32(5), u32(2), u32(1000))");
    stage.run(1);
    EXPECT_EQ(where(), "1:3,4");
    expect({"Foe attacked you and won", "Souls +5"});
    stage.run(4);
    EXPECT_FALSE(stage.shows("Foe attacked you and won"));
}

TEST_F(CrossBattle, ADamagedCityShowsItsRemainingLife) {
    stage.server("battle.armies[1].credit = 54321");
    press({629, 457});
    expect({"54321"});
    press({620, 456});
    arrives("send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(4), u32(180), u8(0), text(36, 'Ma'), u8(0))");
    expect({"[Shu]", "200/200"});
    press({684, 402});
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
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, 's9'), text(36, 'Foe'), text(30, 's1'), text(36, "
        "player.name), u8(1), u64(7))");
    stage.run(0.3f);
    expect({"Watch"});
}

TEST_F(CrossBattle, AttackingACityNeeds20000Soldiers) {
    place(1, 4, {4, 5});
    G::charInfo.soldiers = 19999;
    tapTile({5, 5});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    G::charInfo.soldiers = 20000;
    tapTile({5, 5});
    expect({"You have damaged the city of Wan", "180/200"});
    arrives("send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(5), u32(200), u8(0), text(36, 'Ma'), u8(1))");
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
    expect({"d876_4.png"});

    G::isHasCostNotice[CostNotice::BattleSkill] = true;
    stage.server("bought = 0 on(C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL, function() bought = bought + 1 end)");
    press(Dash);
    press(Dash);
    arrives("assert(bought == 1) send(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, u8(1), u8(3))");
    expect({"The skill could not be bought", "d876_3_b.png"});
}

TEST_F(CrossBattle, ADoubleTapOnASkillsTargetDoesNotMoveTheArmy) {
    place(1, 4, {4, 5});
    place(2, 4, {4, 4});
    buyAndChoose(Ambush);
    const CCPoint at = CSBattle::Grid.positionOf({4, 4});
    map()->setPosition(CCPoint{400, 240} - at * map()->getScale());
    stage.tap(map()->convertToScreen(at));
    press(map()->convertToScreen(at));
    EXPECT_EQ(lastSkill(), "4 4;4;4");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
}

TEST_F(CrossBattle, ALateReplyToOneSkillDoesNotDeselectTheNext) {
    place(1, 4, {4, 5});
    place(2, 4, {9, 9});
    buyAndChoose(Fire);
    buyAndChoose(Ambush);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile({9, 9});
    press(Fire);
    arrives("send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(1), u8(4), text(20, ''))");
    stage.run(0.3f);
    tapTile({5, 5});
    EXPECT_EQ(lastSkill(), "2 4;5;5");
}

TEST_F(CrossBattle, ADoubleTapOnASkillLeavesItSelected) {
    place(1, 4, {4, 5});
    buyAndChoose(Fire);
    press(Fire);
    stage.tap(Fire);
    press(Fire);
    tapTile({5, 5});
    EXPECT_EQ(lastSkill(), "2 4;5;5");
}

TEST_F(CrossBattle, TappingAnInvalidTargetDoesNotUseTheSkill) {
    place(1, 4, {2, 2});
    place(2, 4, {9, 9});
    buyAndChoose(Dash);
    tapTile({2, 2});  // the player's own tile
    tapTile({5, 5});
    tapTile({9, 9});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
    tapTile({4, 6});
    EXPECT_EQ(lastSkill(), "3 4;4;6");
    EXPECT_EQ(where(), "4:4,6");

    buyAndChoose(Fire);
    tapTile({9, 9});
    tapTile({4, 7});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerBattleMove>());
    tapTile({6, 5});
    EXPECT_EQ(lastSkill(), "2 4;6;5");
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));

    buyAndChoose(Ambush);
    tapTile({9, 9});
    EXPECT_EQ(lastSkill(), "4 4;9;9");
    stage.run(5);
    press(Ram);
    const uint32_t soldiers = std::exchange(G::charInfo.soldiers, 19999);
    press(Ram);
    expect({"It takes 20000 soldiers to attack a camp"});
    G::charInfo.soldiers = soldiers;
    press(Ram);
    EXPECT_EQ(lastSkill(), "1 4");
    expect({"Your ram batters the city of Wan"});

    place(1, 1, {5, 5});
    buyAndChoose(Repair);
    expect({"The city is undamaged"});
    arrives(
        "battle.lives[1] = 199 "
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(1), u32(199), u8(0), text(36, 'Foe'), u8(1))");
    press(Repair);
    expect({"You have repaired the city of Shu", "200/200"});
    EXPECT_EQ(G::cs_curSkills, std::vector<bool>(5));
}

TEST_F(CrossBattle, TheArmyCanPassAGateAfterASkillCouldNotBeUsed) {
    place(1, 1, {11, 6});
    buyAndChoose(Repair);
    expect({"Repairs are made from a camp"});
    buyAndChoose(Ram);
    expect({"The ram needs an enemy camp beside you"});
    tapTile({12, 6});
    EXPECT_EQ(where(), "6:1,5");
    arrives("send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(1), u8(1), text(20, '6'))");
    expect({"The skill has failed", "d876_5.png"});
}

TEST_F(CrossBattle, TheRewardOfTheSpyTaskCanBeClaimedAfterTheReturnHome) {
    place(1, 2, {4, 8});
    EXPECT_EQ(G::s_csCurInfoTaskAniCountryId, 3);
    place(1, 1, {5, 5});
    EXPECT_EQ(G::s_csCurInfoTaskAniCountryId, 0);
    const uint32_t souls = G::charInfo.souls;
    tap("Tasks");
    stage.tap("Claim");
    stage.run(0.2f);
    EXPECT_EQ(G::charInfo.souls, souls + 200);
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(CrossBattle, AnUnclaimedRewardArrivesByLetterAfterTheBattle) {
    arrives("battle.done = { 1, 3, 0, 0 }");
    tap("Tasks");
    stage.tap({620, 374});
    stage.run(0.5f);
    arrives("battle.endsAt = now()");
    stage.run(2);
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "You have not claimed what you won as Victor.");
    EXPECT_EQ(stage.atServer("json(player.mails[1].goods)"), R"({"12":120,"2":5})");
    EXPECT_NE(stage.atServer("player.mails[2].title"), "Realms");
}

TEST_F(CrossBattle, InspiringTheArmyNeedsPrestigeOrGold) {
    press({45, 335});
    expect({"That takes 800000 prestige"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 0);
    press({130, 335});
    expect({"You do not have enough gold."});
    G::charInfo.gold = gold;
    press({130, 335});
    expect({"+1", "Your army takes heart."});
    press({45, 395});
    expect({"You can only draft in a camp of your country"});
    press({629, 457});
    expect({"CSBattleKillPanel", "veteran"});
    press({777, 464});
    EXPECT_FALSE(stage.shows("CSBattleKillPanel") || stage.shows("[Shu]"));
    tap("Leave");
    stage.tap("OK");
    // The news of the player's last move arrives after he has left the battle.
    arrives("player.watches.crossBattle = true placeInCrossBattle(1, 4, 2, 2)");
    stage.run(0.5f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleLeave>());
    expect({"CCMainCtiyScene"});
}

TEST_F(CrossBattle, AutomaticPlayDraftsSoldiersAndConquersTheSelectedCity) {
    arrives("charge(Soldiers, player.soldiers - 100)");
    G::s_selectCountry = G::s_selectMidCountry = 2, G::s_selectBuySkill[0] = true;
    G::s_isStartCSBattleHangUp = true;
    for (int second = 0; second < 60 && !CSBattle::isOwnMap(6); ++second) stage.run(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Draft>());
    EXPECT_EQ(lastSkill(), "1 6");
    EXPECT_TRUE(CSBattle::isOwnMap(6));

    stage.server("battle.endsAt = now()");
    stage.run(2);
    expect({"d778_1.png", "50000"});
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
    expect({"d778_3.png"});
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
    place(1, 7, {3, 5});
    stage.moveServer(1.5);
    G::s_selectBuySkill[1] = true;
    G::s_isStartCSBattleHangUp = true;
    for (int second = 0; second < 20; ++second) {
        stage.run(1);
        ASSERT_FALSE(stage.shows("The skill has failed")) << second;
    }
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerBattleUseSkill>());
}

TEST_F(CrossBattle, ManyMessagesAreHandledWithinThreeFramesEvenIfTheMapChanges) {
    stage.moveServer(0);
    for (int frame = 1; frame <= 120; ++frame) {
        const std::string map = to_str(1 + frame / 50);
        stage.server("for i = 1, 4 do placeInCrossBattle(1, " + map +
                     ", 2 + i, 7) send(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE, u8(0), u8(0), u8(0), text(36, '')) end "
                     "send(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT, u8(1), u32(" +
                     to_str(frame) + "))");
        stage.frame();
        ASSERT_GE(G::s_csSelfCountryCredit, frame - 3);
    }
    EXPECT_EQ(G::s_csSelfCountryCredit, 120);
    expect({"[Wei]"});
}

TEST_F(CrossBattle, InvalidPositionsFromTheServerDoNotMoveTheArmy) {
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, chars(7), u8(9), u8(1), u8(1), chars(6)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, chars(7), u8(1), u8(12), u8(1), chars(6)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL, u16(2), u8(8), u8(0), u8(0), u8(1), u16(1), u8(0), u8(1), u8(200), "
        "u8(0), u8(9), u16(1), u8(0)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, u8(0)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, u8(0), u8(6)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(0), u8(2), text(20, '')) "
        "send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(0), u8(77), "
        "chars(22)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE, u8(12), chars(877)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_RESULT, u8(1), u8(0))");
    press({629, 457});
    EXPECT_EQ(where(), "1:3,4");
    EXPECT_FALSE(stage.shows("CSBattleResultLayer"));

    tap("Leave");
    tap("OK");
    arrives("send(S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD, chars(32))");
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
    arrives("player.watches.crossBattle = true placeInCrossBattle(1, 1, 5, 5)");
    open("CSBattleEnterScene",
         "battle.armies[1].x, battle.armies[1].y = 3, 4 "
         "on(C_2_S_CROSS_SERVER_BATTLE_RANK, function() end)");
    stage.run(6);
    EXPECT_FALSE(G::s_isStartCSBattleHangUp);
    tapTile({4, 4});
    EXPECT_EQ(where(), "1:4,4");
}

TEST_F(CrossBattle, TwoSkillsCanBeBoughtBeforeTheFirstReply) {
    G::isHasCostNotice[CostNotice::BattleSkill] = true;
    stage.moveServer(1);
    press(Ram);
    press(Fire);
    stage.run(2);
    EXPECT_EQ(G::cs_curSkills, std::vector<bool>({true, true, false, false, false}));
}

TEST_F(CrossBattle, TheSelectedRepairSkillDoesNotBlockTheWayThroughAGate) {
    place(1, 4, {5, 5});
    buyAndChoose(Repair);
    place(1, 4, {6, 11});
    tapTile({6, 12});
    EXPECT_EQ(where(), "7:5,1");
}

TEST_F(CrossBattle, TheEffectOfInspiringIsShownEvenIfTheMapChangesBeforeTheReply) {
    stage.moveServer(1);
    stage.server("placeInCrossBattle(1, 2, 4, 8)");
    stage.run(0.5f);
    stage.tap({130, 335});
    stage.run(2);
    expect({"[Wu]", "+1"});
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN, u32(300), u8(1), u8(1), u32(200), u8(2), u8(1), u32(200), u8(3), "
        "u8(1), u32(200), "
        "u8(4), u8(1), u32(200), u8(5), u8(0), u32(200), u8(6), u8(0), u32(200), u8(7), u8(0), u32(200))");
    expect({"6%"});
}

TEST_F(CrossBattle, ACityConqueredDuringAReplayIsAnnouncedAfterwards) {
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, 's1'), text(36, player.name), text(30, 's8'), text(36, "
        "'B'), u8(0), "
        "battleReport(player.name, 'B', true))");
    tap("Reports");
    stage.tap("Watch");
    stage.run(40);
    arrives(
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(5), u32(200), u8(0), text(36, 'Ma'), u8(1)) "
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(7), u32(180), u8(0), text(36, 'Mb'), u8(0))");
    stage.run(1);
    tap("Leave");
    stage.run(0.5f);
    expect({"Ma has taken Xia for Shu"});
}

TEST_F(CrossBattle, FireDamageIsNotAnnouncedAsAnAttackEvenIfTheReplyArrivesFirst) {
    place(1, 4, {4, 5});
    buyAndChoose(Fire);
    stage.server(
        "on(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL, function() "
        "send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(0), u8(2), text(20, '4;5;5')) "
        "send(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(4), u32(battle.lives[4] - 20), u8(0), text(36, player.name), "
        "u8(battle.owners[4])) end)");
    tapTile({5, 5});
    expect({"The city of Wan is burning"});
    EXPECT_FALSE(stage.shows("You have damaged the city of Wan"));
}

TEST_F(CrossBattle, AnAttackIsAnnouncedEvenIfTheReplyToAnEarlierSkillWasLost) {
    place(1, 4, {4, 5});
    buyAndChoose(Fire);
    stage.server("unanswered(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL)");
    tapTile({5, 5});
    stage.run(31);
    tapTile({5, 5});
    expect({"You have damaged the city of Wan"});
}

TEST_F(CrossBattle, TheRankingDoesNotCoverADialogOpenedAfterIt) {
    place(1, 1, {5, 5});
    for (const CCPoint button : {CCPoint{45, 395}, CCPoint{515, 23}}) {  // the buttons for the draft and the generals
        press({629, 457});
        expect({"CSBattleKillPanel"});
        press(button);
        EXPECT_FALSE(stage.shows("CSBattleKillPanel"));
        press({769, 449});
    }
    press({629, 457});
    G::s_csRankResponse.beatNumber = 98765;
    press({60, 40});    // opens the chat
    press({520, 451});  // this tab of the chat covers a tab of the ranking
    EXPECT_FALSE(stage.shows("98765"));
}
