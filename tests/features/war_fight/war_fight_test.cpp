#include "state/war_fight.h"

#include "config/lookups/battleMaps.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/newbie_guides.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

TEST_F(WarFightTest, InHisFirstWarThePlayerChoosesALordAndFoundsABase) {
    open("CCMainCtiyScene", "greet()");
    ASSERT_TRUE(comes([&] { return says(331); }, 5));
    stage.run(1.5f);
    agree();
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightMasterChooseLayer"); }, 5));
    stage.run(1.5f);
    for (int step = 1; step <= 4; ++step) {
        ASSERT_TRUE(stage.shows("CCNewBieGuide")) << step;
        tapAt({700, 100});
        stage.run(2);
    }
    press(3);
    EXPECT_TRUE(says(5, "Bei"));
    agree();
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    EXPECT_EQ(ownLord(), 1u);

    tapCity(1);
    press(26);
    stage.run(0.5f);
    tap("c212_1.png");  // skips the other guides
    agree();
    press(241);
    agree();
    EXPECT_EQ(G::s_worldCityPlayerInfo.food, 2800);
    ASSERT_TRUE(base(1));
    stage.run(1);
    EXPECT_FALSE(says(241));
    press(30);
    stage.run(1.1f);
    EXPECT_TRUE(WarFightScene::isRunningScene());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityExit>());
}

TEST_F(WarFightTest, ABaseThatTheServerRefusesIsNotReportedAsFounded) {
    enterWar();
    tapCity(1);
    press(26);
    stage.run(0.5f);
    stage.server("war.food = 0");
    press(241);
    agree();
    EXPECT_FALSE(says(248));
    EXPECT_FALSE(base(1));
}

TEST_F(WarFightTest, AnArmyMarchesToADeclaredBattleAndConquersTheCity) {
    enterWithArmy();
    tapCity(3);
    press(86);
    EXPECT_TRUE(says(136));
    tapAt({680, 55});
    press(86);
    agree();
    EXPECT_TRUE(says(178));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());

    press(87);
    EXPECT_EQ(G::s_worldCityPlayerInfo.freeApplications, 1);
    press(86);
    agree();
    const WorldCityRoute route = stage.lastSent<Packet_C2S_WorldCityDispatchArmy>().route;
    EXPECT_EQ(std::vector(route.cities.begin(), route.cities.begin() + route.count), (std::vector<uint16_t>{1, 3}));
    const int64_t before = gold();
    tap("c09_1.png");
    agree();
    EXPECT_EQ(gold(), before - 1);
    EXPECT_EQ(army(1)->cityId, 3u);

    stage.server("war.battles[1].starts = now()");
    press(28);
    stage.run(1);
    EXPECT_TRUE(stage.shows("[4/4]Dong Host"));
    ASSERT_TRUE(comes([] { return G::s_isHasBattle; }, 30));
    EXPECT_TRUE(stage.shows("[3/4]Dong Host"));
    stage.run(1);
    EXPECT_EQ(army(1)->winLevel, 1);  // the server never lowers this below 1
    stage.server("war.battles[1].sides[2], war.battles[1].step = {}, 10");
    ASSERT_TRUE(comes([] { return city(3)->ownerLord == 1; }, 20));
    tap(game_str("battle.group.text11").c_str());
    stage.run(1.1f);
    EXPECT_EQ(city(3)->ownerLord, 1);
    EXPECT_EQ(city(3)->inBattle, 0);
    EXPECT_EQ(city(3)->defence, 4000);
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
    EXPECT_EQ(army(1)->winLevel, 1);
}

// When a battle begins in another city, the game loads the declarations of battle for that city. They must not replace
// those for the city that the player looks at.
TEST_F(WarFightTest, TheOpenCityDialogStillListsItsBattleEvenIfAnotherCityIsAttacked) {
    enterWithArmy();
    tapCity(3);
    press(87);
    arrives(
        "send(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO, u32(5), rows(u16, {2}, function(lord) return u32(lord) .. u32(now()) "
        "end))");
    tapAt({700, 205});
    EXPECT_TRUE(says(81, "Bei", cityName(3)));
    tapAt({700, 205});
    tapAt({680, 55});
    press(86);
    agree();
    EXPECT_FALSE(says(178));
    EXPECT_EQ(army(1)->targetCityId, 3u);
}

TEST_F(WarFightTest, TheNoticeOfADuelOnTheBattlefieldOpensItsReplay) {
    enterWar();
    tapCity(3);
    press(87);
    stage.server("war.battles[1].starts, war.battles[1].step = now(), 5");
    press(28);
    const auto isLink = [](const std::string& text) { return text.ends_with(" >"); };
    ASSERT_TRUE(comes([&] { return std::ranges::any_of(stage.texts(), isLink); }, 15));
    const std::vector<std::string> texts = stage.texts();
    tap(std::ranges::find_if(texts, isLink)->c_str());
    EXPECT_TRUE(stage.shows("CCPersonerBattleScene"));
    expect({"Zheng He", "Sun Xiu"});
}

TEST_F(WarFightTest, DeclaringAnotherBattleNeedsVipLevel2AndCostsGold) {
    enterWar("war.freeApplications, war.paidApplications = 1, 2");
    const int64_t before = gold();
    tapCity(4);
    G::charInfo.vipLevel = 1;
    press(87);
    EXPECT_TRUE(says(232));
    G::charInfo.vipLevel = 2;
    press(87);
    agree();
    EXPECT_TRUE(says(85, 200, 400));
    agree();
    EXPECT_EQ(gold(), before - 200);
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, 400);
}

TEST_F(WarFightTest, ARefusedDeclarationOfBattleShowsAnError) {
    enterWar();
    tapCity(3);
    stage.server("war.freeApplications = 1");
    press(87);
    EXPECT_TRUE(says(358));
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), [](auto& text) { return text.starts_with("The battle for"); }));
    EXPECT_EQ(G::s_worldCityPlayerInfo.freeApplications, 0);
    tap("c52_1.png");
    EXPECT_FALSE(stage.shows("WarFightCityInfo"));
}

TEST_F(WarFightTest, ASecondTapOnTheTimesButtonHidesTheBattleTimes) {
    enterWar();
    tapCity(3);
    for (const bool areShown : {true, false}) {
        tapAt({700, 205});
        EXPECT_EQ(stage.shows("UI/a/a467.png"), areShown);
    }
}

TEST_F(WarFightTest, TheBeginnersGuidesAreEnabledOnlyOnTheFirstVisitToTheWar) {
    CCGameSysTools::jniSetValue("WorldCityFirstPlay", 0);
    for (const bool isFirst : {true, false}) {
        G::s_isZozuDariFirstPlay = false;  // the game starts with this value
        open("WarFightScene");
        stage.run(1);
        EXPECT_EQ(G::s_isZozuDariFirstPlay, isFirst);
    }
}

TEST_F(WarFightTest, AWarPlotBringsItsNormalFameEvenIfTheServerSendsNoMultiplier) {
    enterWar();
    const int gain = CCDataTools::getWorldMapPlotById(2).number("gainContribution");
    ASSERT_GT(gain, 0);
    G::s_worldCityAssizesCritical = {};  // as if the server had sent no factor
    arrives("send(S_2_C_WORLD_CITY_USE_PLOT, u32(0), u32(0), u32(2), u32(0), u32(1))");
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, gain);
}

TEST_F(WarFightTest, TheArrivalOfAnArmyIsAnnouncedOnce) {
    enterWithArmy();
    arrives("send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(1), u32(1), u32(1), u32(2), u32(3))");
    stage.run(1.5f);
    EXPECT_EQ(army(1)->cityId, 1u);
    stage.run(3);
    EXPECT_EQ(army(1)->cityId, 2u);
    EXPECT_EQ(std::ranges::count(stage.texts(), game_str("worldfight.label.text179", army(1)->armyName.str(), "Heli")),
              1);
}

TEST_F(WarFightTest, OnlyCitiesThatAreOfferedAsATargetCanBeChosen) {
    enterWithArmy();
    const std::pair<int, std::vector<int>> cases[] = {
        {1, {2, 3, 5, 1, 4, 6}}, {2, {3, 5, 4, 6}}, {3, {2, 1}}, {4, {}}, {5, {1}}, {6, {1}}};
    for (const auto& [kind, cities] : cases) EXPECT_EQ(WarFightMapLayer::getNowAllPath(kind), cities) << kind;
    int chosen = 0;
    WarFightMapLayer::sharedFightMapLayer()->chooseToCity({3}, [&](int id) { chosen = id; });
    tapCity(2);
    EXPECT_EQ(chosen, 0);
    tapCity(3);
    EXPECT_EQ(chosen, 3);
    press(149);
    tapCity(2);
    EXPECT_TRUE(stage.shows("WarFightCityInfo"));
}

TEST_F(WarFightTest, TheDetailsOfACityAreShownWhileAFingerTouchesIt) {
    enterWar("war.cities[1].plots[10] = now() + 600");
    WarFightMapLayer::sharedFightMapLayer()->centerCityById(1);
    stage.run(0.6f);
    stage.touchDown({400, 240});
    stage.touchMove({403, 240});
    expect({"10000/10000", "1.5", "Festival"});
    stage.touchUp({403, 240});
    EXPECT_FALSE(says(354));
}

TEST_F(WarFightTest, AMessageLeftOnACityCanBeReadWithItsNoteButton) {
    enterWar();
    tapCity(2);
    press(88);
    agree();
    stage.run(0.6f);
    EXPECT_TRUE(says(371));
    tap("c52_1.png");
    tapAt({760, 300});
    EXPECT_TRUE(says(231));
    press(225);
    EXPECT_TRUE(says(374));
}

TEST_F(WarFightTest, ThePlayerCannotExchangeMoreWarOrdersThanHeHas) {
    enterWar("war.orders = 5");
    tapAt({40, 448});
    for (CCPoint at : {CCPoint{590, 290}, {624, 280}, {464, 280}, {288, 160}}) tapAt(at);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityExchangeFood>());
    for (CCPoint at : {CCPoint{590, 290}, {624, 280}, {288, 160}}) tapAt(at);
    expect({"5000"});
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 0);
}

TEST_F(WarFightTest, AfterDesertingHisLordThePlayerIsOfferedAnotherOne) {
    enterWar("war.betrayals = 2");
    const int64_t before = gold();
    tapAt({40, 448});
    press(15);
    expect({"01", "02"});
    press(301);
    agree();
    EXPECT_EQ(gold(), before - 150);
    press(3);
    EXPECT_TRUE(says(238, "Xi", game_str("worldfight.label.text236"), "-25%", "-25%", "Xi"));
    agree();
    stage.run(1.1f);
    EXPECT_EQ(ownLord(), 2u);
    EXPECT_EQ(G::s_worldCityList.cities.size(), 14u);
}

TEST_F(WarFightTest, APlayerWithArmiesCannotDesertHisLord) {
    enterWithArmy();
    tapAt({40, 448});
    press(15);
    press(301);
    EXPECT_TRUE(says(334));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBetrayalMaster>());
}

TEST_F(WarFightTest, IfTheChosenLordHasJustFallenTheNextLordIsOffered) {
    enterWar("war.lord = 0");
    stage.server("for _, city in ipairs(war.cities) do if city.lord == 1 then city.lord = 2 end end");
    press(3);
    agree();
    EXPECT_EQ(ownLord(), 0u);
    EXPECT_TRUE(says(233, "Xi", 50));
}

TEST_F(WarFightTest, TheCitiesAreLoadedAgainIfTheRequestToDesertALordIsLost) {
    enterWar();
    tapAt({40, 448});
    press(15);
    stage.server("unanswered(C_2_S_WORLD_CITY_BETRAYAL_MASTER)");
    press(301);
    agree();
    ASSERT_TRUE(G::s_worldCityList.cities.empty());
    EXPECT_TRUE(comes([] { return G::s_worldCityList.cities.size() == 14; }, 32));
}

TEST_F(WarFightTest, ADeserterCanChooseAnotherLordEvenIfTheReplyIsLost) {
    enterWar();
    tapAt({40, 448});
    press(15);
    stage.server("on(C_2_S_WORLD_CITY_BETRAYAL_MASTER, worldWar.leaveLord)");
    press(301);
    agree();
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightMasterChooseLayer"); }, 32));
    tapAt({205, 230});
    press(3);
    agree();
    stage.run(1.1f);
    EXPECT_EQ(ownLord(), 4u);
    EXPECT_EQ(G::s_worldCityList.cities.size(), 14u);
}

TEST_F(WarFightTest, TheWarMapOpensEvenIfTheFirstRequestForItIsLost) {
    lose(stage, C_2_S_WORLD_CITY_MAP_ENTER);
    enterWar();
    ASSERT_FALSE(stage.shows("WarFightUILayer"));
    EXPECT_TRUE(comes([&] { return stage.shows("WarFightUILayer"); }, 32));
    EXPECT_EQ(G::s_worldCityList.cities.size(), 14u);
}

TEST_F(WarFightTest, TheArmiesAreLoadedEvenIfTheFirstRequestForThemIsLost) {
    G::s_worldCityArmyInfo = {};
    lose(stage, C_2_S_WORLD_CITY_ARMY_INFO);
    enterWithArmy();
    ASSERT_FALSE(army(1));
    EXPECT_TRUE(comes([] { return army(1); }, 32));
}

TEST_F(WarFightTest, BasesAndBattlesAreRequestedAgainOnceThePlayerServesALord) {
    enterWar();
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    arrives(
        "unanswered({C_2_S_WORLD_CITY_BASE_INFO, C_2_S_WORLD_CITY_ARMY_INFO, C_2_S_WORLD_CITY_BATTLE_FIELD_INFO}) "
        "war.lord = 0 worldWar.sendPlayer()");
    stage.run(1);
    stage.sent.clear();
    arrives("war.lord = 1 worldWar.sendPlayer()");
    stage.run(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityBaseInfo>() && stage.hasSent<Packet_C2S_WorldCityFieldInfo>());
}

TEST_F(WarFightTest, ChoosingALordClosesTheSelectionEvenIfThePlayerAlreadyServesOne) {
    enterWar("war.lord = 0");
    stage.server("war.lord = 1");
    press(3);
    agree();
    stage.run(2);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    EXPECT_TRUE(stage.shows("WarFightUILayer"));
    EXPECT_EQ(ownLord(), 1u);
}

TEST_F(WarFightTest, TheMapShowsTheScourgesEvenIfItOpensAfterTheirListHasArrived) {
    enterWar("war.scourges = {{city = 1, event = 5}}");
    enterWar("worldWar.sendScourges = function() end");
    const auto isShown = [] {
        return std::ranges::any_of(Screen::items(), [](const Screen::Item& item) {
            return item.visible && item.node->pictureName().starts_with("QT095");
        });
    };
    EXPECT_TRUE(isShown());
}

TEST_F(WarFightTest, ALordStaysSelectedEvenIfTheSameListOfLordsArrivesAgain) {
    enterWar("war.lord = 0");
    tapAt({205, 230});
    ASSERT_TRUE(says(233, "Nan", 40));
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ALIVE_MASTER))");
    EXPECT_TRUE(says(233, "Nan", 40));
    arrives("send(S_2_C_WORLD_CITY_BETRAYAL_MASTER, u32(0), u32(1), text(36, player.name), text(30, worldWar.home))");
    stage.run(0.1f);
    EXPECT_TRUE(says(233, "Xi", 50));
}

// The player has left his lord and hasn't chosen a new one yet. If the former lord falls now, the player must stay in
// the war.
TEST_F(WarFightTest, ThePlayerStaysInTheWarWhenHisFormerLordFalls) {
    enterWar("war.bases = {{city = 1, point = 1}}");
    tapCity(1);
    press(26);
    stage.run(1);
    tapAt({40, 448});
    press(15);
    press(301);
    agree();
    stage.run(1);
    ASSERT_TRUE(says(233, "Xi", 50));
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(1))");
    stage.run(1);
    EXPECT_TRUE(says(337, "Bei", "Xi"));
    EXPECT_FALSE(says(340));
}

TEST_F(WarFightTest, ThePlayersFormerLordIsOfferedAgainInTheNextWar) {
    enterWar();
    arrives(
        "send(S_2_C_WORLD_CITY_BETRAYAL_MASTER, u32(0), u32(1), text(36, player.name), text(30, worldWar.home)) "
        "send(S_2_C_WORLD_CITY_OVER, u32(2) .. "
        "u32(0):rep(3))");
    enterWar("war.lord = 0");
    EXPECT_TRUE(says(233, "Bei", 40));
}

TEST_F(WarFightTest, TheOpenLordSelectionShowsALordsNewBonus) {
    enterWar("war.lord = 0");
    ASSERT_TRUE(says(235, "0%"));
    arrives(
        "send(S_2_C_WORLD_CITY_UPDATE_MASTER_POWER, rows(u16, {-0.5}, function(power) return f64(power) .. u32(0) .. "
        "u32(7) end))");
    stage.run(0.1f);
    EXPECT_TRUE(says(233, "Bei", 7) && says(235, "+25%"));
}

TEST_F(WarFightTest, TheLordsBonusIsShownEvenIfTheServerSendsItLate) {
    enterWar();
    G::s_worldCityUpdateMasterPower = {};
    G::s_worldCityIsShowMsg = true;
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    arrives("worldWar.sendPlayer()");
    stage.run(1);
    arrives(
        "send(S_2_C_WORLD_CITY_UPDATE_MASTER_POWER, rows(u16, {-0.5}, function(power) return f64(power) .. u32(0) .. "
        "u32(7) end))");
    stage.run(0.6f);
    EXPECT_TRUE(stage.shows("UI/QT070_0005.png"));
    EXPECT_TRUE(says(240, "Bei", game_str("worldfight.label.text237"), "+25%", "+14%"));
}

TEST_F(WarFightTest, WeakLordsGetABonusAndMightyLordsAPenalty) {
    const struct {
        double deviation;
        const char *yield, *strength;
    } cases[] = {
        {0, "0%", "0%"}, {0.2, "-19%", "-19%"}, {-0.5, "+25%", "+14%"}, {-1, "+50%", "+30%"}, {1.5, "-100%", "-100%"}};
    for (const auto& one : cases) {
        G::s_worldCityUpdateMasterPower.lords = {{one.deviation}};
        EXPECT_EQ(Power::percent(Power(1).yield), one.yield);
        EXPECT_EQ(Power::percent(Power(1).strength), one.strength);
    }
    EXPECT_EQ(Power(2).yield, 1);
}

TEST_F(WarFightTest, TheSecondPageOfTheRankingShowsRanks11To20) {
    enterWar();
    tap("c65_1.png");
    expect({"1/2"});
    press(130);
    tap("d361.png");
    expect({"2/8", "11", "20"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityRankList>().lordId, 0u);
}

TEST_F(WarFightTest, TheAllLordsTabShowsItsRankingEvenIfTheServerIsSlow) {
    enterWar();
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    stage.sent.clear();
    stage.moveServer(1);
    stage.server("worldWar.sendPlayer()");
    for (int i = 0; i < 300 && !stage.hasSent<Packet_C2S_WorldCityRankList>(); ++i) stage.frame();
    stage.run(0.7f);
    stage.tap("c65_1.png");
    for (int i = 0; i < 300 && stage.shows("*/*"); ++i) stage.frame();
    stage.tap(game_str("worldfight.label.text130").c_str());
    stage.run(3);
    expect({"1/8"});
}

TEST_F(WarFightTest, IfTheWarEndsWhileThePlayerIsOnABattlefieldHeCanStillClaimHisReward) {
    enterWar("war.contribution = 9000");
    tapCity(1);
    press(28);
    stage.server("war.ends = now()");
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightReward"); }, 5));
    expect({"4000", "d778_1.png"});
    press(323);
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
    stage.run(3);
    const int64_t before = G::charInfo.merit;
    tap("f196.png");
    agree();
    EXPECT_TRUE(says(351));
    EXPECT_EQ(G::charInfo.merit, before + 4000);
}

TEST_F(WarFightTest, TheRewardForTheWarStillNamesThePlayersLordAfterANewLogin) {
    enterWar("war.contribution = 9000 war.ends = now()");
    stage.run(2);
    enter("veteran");
    open("CCMainCtiyScene");
    stage.run(2);
    tap("f196.png");
    expect({"Bei, rank 1: 4000 merit"});
}

TEST_F(WarFightTest, OnlyOneRewardWindowIsOpenEvenIfTheEndOfTheWarIsAnnouncedTwice) {
    enterWar();
    open("CCMainCtiyScene");
    stage.run(2);
    for (int i = 0; i < 2; ++i) {
        arrives("send(S_2_C_WORLD_CITY_OVER, u32(2) .. u32(0):rep(3))");
        stage.run(1);
    }
    expect({"WarFightReward", "d778_3.png"});  // another lord has won
    press(323);
    EXPECT_FALSE(stage.shows("WarFightReward"));
}

TEST_F(WarFightTest, ThePlayerReturnsToTheMainCityWhenHisLordFalls) {
    enterWar();
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(3))");
    stage.run(0.6f);
    EXPECT_TRUE(says(337, "Dong", "Xi"));
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(1))");
    stage.run(0.6f);
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, WhenHisLordFallsThePlayerLeavesAllScreensOfTheWarWithOneTap) {
    enterWar();
    tapCity(1);
    press(26);
    CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(1));
    stage.run(1);
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(1))");
    stage.run(0.6f);
    ASSERT_TRUE(says(340));
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, ThePlayerReturnsToTheMainCityEvenIfAnotherLordFallsAfterHisOwn) {
    enterWar();
    tapCity(1);
    press(26);
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(1))");
    stage.run(0.6f);
    ASSERT_TRUE(says(340));
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(3))");
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, ANoteThatArrivesAsThePlayerLeavesTheMapIsShownWhenHeReturns) {
    enterWar();
    tapCity(1);
    arrives(
        "send(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, u32(1), rows(u16, {1}, function() return u32(2) .. u32(1) .. text(36, "
        "'Wu') .. text(30, 's1') .. "
        "text(135, 'Hold it') end))");
    press(26);
    press(30);
    stage.run(1.1f);
    EXPECT_EQ(std::ranges::count(stage.texts(), game_str("worldfight.label.text223")), 2);
}

TEST_F(WarFightTest, TheBattlefieldAnnouncesALordsFallThatHappenedJustBeforeItOpened) {
    enterWar();
    tapCity(1);
    arrives("send(S_2_C_WORLD_CITY_MASTER_LOST, u32(2), u32(3))");
    press(28);
    stage.run(0.6f);
    EXPECT_TRUE(says(337, "Dong", "Xi"));
}

TEST_F(WarFightTest, TheBattlefieldNoLongerShowsFightersWhoLeftWhileItWasHidden) {
    enterWar();
    tapCity(3);
    press(87);
    press(28);
    stage.run(1);
    const std::string foremost = Packet_S2C_WorldCityBattlePlayer::s_bySide[0].line.at(0).name.str();
    EXPECT_TRUE(stage.shows(foremost));
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(1);
    stage.server("table.remove(war.battles[1].sides[1], 1)");
    CCDirector::shared().popScene();
    stage.run(1);
    EXPECT_FALSE(stage.shows(foremost));
}

TEST_F(WarFightTest, TheFightersDisappearEvenIfTheBattleEndsWhileTheGameIsInTheBackground) {
    enterWar();
    tapCity(3);
    press(87);
    stage.server("war.battles[1].starts, war.battles[1].step = now() + 5, 5");
    press(28);
    const std::string second = Packet_S2C_WorldCityBattlePlayer::s_bySide[0].line.at(1).name.str();
    EXPECT_TRUE(stage.shows(second));
    stage.moveServer(0);
    for (int seconds = 0; seconds < 40; ++seconds) {  // the server runs, but the game draws no frames
        Clock::advance(1);
        stage.answer();
    }
    stage.run(1);
    EXPECT_EQ(stage.atServer("#war.battles"), "0");
    EXPECT_FALSE(stage.shows(second));
    const auto isClock = [](const std::string& text) { return text.starts_with("Fighting"); };
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), isClock));
}

TEST_F(WarFightTest, TheLordSelectionOpensEvenIfTheListOfLordsArrivesLate) {
    enterWar();
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    arrives("war.lord = 0 worldWar.sendPlayer()");
    stage.run(1);
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ALIVE_MASTER))");
    stage.run(1);
    EXPECT_TRUE(stage.shows("WarFightMasterChooseLayer"));
    arrives("war.lord = 1 worldWar.sendPlayer()");
    EXPECT_EQ(ownLord(), 1u);
}

TEST_F(WarFightTest, ANewBaseIsAddedToItsOwnCityEvenIfAnotherCityIsOpenMeanwhile) {
    enterWar();
    tapCity(2);
    press(26);
    arrives("send(S_2_C_WORLD_CITY_COMMON_BASE_CREATE, u32(1), u32(1), u32(1), u32(2800))");
    EXPECT_TRUE(base(1));
    EXPECT_EQ(G::s_worldCityPlayerInfo.food, 2800);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 0u);
}

TEST_F(WarFightTest, ABaseReturnsToTheCampIfAnotherPlayerTakesItsResourcePoint) {
    enterWithArmy();
    tapCity(1);
    press(26);
    const auto occupies = [&](const std::string& name, int from, int to) {
        arrives("send(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, u32(1), u32(1), u32(" + to_str(to) +
                "), u32(60), u32(0), u32(" + to_str(from) + "), u32(0), text(36, " + name + "), text(30, 's1'))");
    };
    occupies("'Wu'", 1, 3);
    arrives("send(S_2_C_WORLD_CITY_DROP_BASE_NOTIFY, u32(1), u32(1), u32(1), text(36, 'Li'), text(30, 's1'))");
    ASSERT_TRUE(base(1));
    EXPECT_EQ(base(1)->pointId, 1u);
    occupies("player.name", 1, 3);
    EXPECT_EQ(base(1)->pointId, 3u);
    EXPECT_EQ(G::s_worldCityEnter.points.size(), 3u);
    occupies("'Wu'", 1, 3);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 1u);
    EXPECT_EQ(base(1)->pointId, 1u);
}

TEST_F(WarFightTest, APlayerWhoMovesToAnotherResourcePointLosesTheOldOne) {
    enterWithArmy();
    tapCity(1);
    press(26);
    const size_t before = G::s_worldCityEnter.points.size();
    for (const char* way : {"u32(3), u32(60), u32(0), u32(1)", "u32(4), u32(60), u32(0), u32(3)"})
        for (int i = 0; i < 2; ++i)
            arrives(std::string("send(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, u32(1), u32(1), ") + way +
                    ", u32(0), text(36, 'Wu'), text(30, 's1'))");
    EXPECT_EQ(G::s_worldCityEnter.points.size(), before + 1);
    const auto* held = findIn(G::s_worldCityEnter.points, &WorldCityResInfo::pointId, 4);
    ASSERT_TRUE(held);
    EXPECT_EQ(held->holderName.str(), "Wu");
}

TEST_F(WarFightTest, TheButtonToFoundABaseStaysAfterTheServerRefusesABase) {
    enterWar();
    tapCity(1);
    press(26);
    stage.server("on(C_2_S_WORLD_CITY_BASE_CREATE, function() send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end)");
    press(241);
    agree();
    EXPECT_TRUE(says(358));
    stage.run(1);
    EXPECT_TRUE(says(241));
}

TEST_F(WarFightTest, TheButtonToFoundABaseDisappearsIfThePlayerAlreadyHasOneThere) {
    enterWar();
    tapCity(1);
    press(26);
    stage.run(1);
    stage.server("war.bases = {{city = 1, point = 1}}");
    stage.moveServer(0.7f);
    press(241);
    agree();
    stage.run(3);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 1u);
    EXPECT_TRUE(base(1));
    EXPECT_FALSE(says(241));
}

TEST_F(WarFightTest, AWarPlotRepairsTheWallEvenIfThePlayerIsOnTheBattlefield) {
    enterWar("war.cities[1].defence = 5000");
    tapCity(1);
    press(28);
    arrives("send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(0), u32(2), u32(0), u32(1))");
    arrives("send(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, u32(0), text(36, 'Wu'), text(30, 's1'), u32(1), i16(100))");
    tap(game_str("battle.group.text11").c_str());
    stage.run(1.1f);
    EXPECT_EQ(city(1)->defence, 4905);
}

TEST_F(WarFightTest, WarPlotsOfOtherPlayersDamageAndRepairTheWallOfACity) {
    enterWar("war.cities[1].defence = 2002");
    arrives("send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(0), u32(5), u32(0), u32(1))");
    EXPECT_EQ(city(1)->defence, 2000);
    arrives("send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(0), u32(2), u32(0), u32(1))");
    EXPECT_EQ(city(1)->defence, 2005);
    EXPECT_EQ(city(1)->plot2Count, 1);
}

TEST_F(WarFightTest, MarkersOnTheMapShowWhichCitiesAreDamagedOrAtWar) {
    enterWar();
    const auto shown = [&](std::initializer_list<const char*> stems) {
        std::string all;
        for (const char* stem : stems)
            for (const Screen::Item& item : Screen::items())
                if (item.visible && item.node->pictureName().starts_with(stem)) {
                    all += stem;
                    break;
                }
        return all;
    };
    const struct {
        int defence, inBattle, lord;
        const char *damage, *battle;
    } cities[] = {{7501, 0, 1, "", ""},
                  {7500, 1, 1, "QT051", "QT043"},
                  {3001, 1, 2, "QT051", "QT042"},
                  {3000, 2, 2, "QT049", ""}};
    for (WorldCityInfo& one : G::s_worldCityList.cities) one.defence = 10000;
    for (const auto& [defence, inBattle, lord, damage, battle] : cities) {
        city(1)->defence = uint16_t(defence);
        city(1)->inBattle = uint8_t(inBattle);
        city(1)->ownerLord = uint8_t(lord);
        stage.run(1.1f);
        EXPECT_EQ(shown({"QT049", "QT051"}), damage) << defence;
        EXPECT_EQ(shown({"QT042", "QT043"}), battle) << defence;
    }
    for (const auto& [event, animal] : {std::pair{1u, "QT100"},
                                        {3u, "QT100"},
                                        {4u, "QT101"},
                                        {6u, "QT101"},
                                        {7u, "QT102"},
                                        {9u, "QT102"},
                                        {10u, ""}}) {
        G::s_worldCityScourgeInfo.scourges = {{1, event, 0}};
        G::s2c_msg[S_2_C_WORLD_CITY_SCOURGE_INFO] = true;
        stage.run(1.1f);
        EXPECT_EQ(shown({"QT100", "QT101", "QT102"}), animal) << event;
    }
    EXPECT_EQ(shown({"QT095"}), "QT095");
    const int orders = G::s_worldCityBattleOrderBuy.orderCount;
    arrives("send(S_2_C_WORLD_CITY_BATTLE_SCOURGE, u32(1), u32(1))");
    stage.run(1.1f);
    EXPECT_EQ(shown({"QT095"}), "");
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, orders - 20);
}

TEST_F(WarFightTest, AReserveArmyTakesThePlaceOfADismissedOne) {
    enterWar(
        "war.armies = {worldWar.newArmy(1, 1)} war.reserves = {worldWar.newArmy(2, 1)} war.reserves[1].target = 2");
    arrives(
        "send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, war.armies[1].name), i32(-1), u8(1), "
        "worldWar.reserveRecord(war.reserves[1]))");
    EXPECT_FALSE(army(1) || reserve(2));
    ASSERT_TRUE(army(2));
    EXPECT_EQ(army(2)->targetCityId, 2u);
}

}  // namespace
