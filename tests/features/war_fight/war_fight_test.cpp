#include "state/war_fight.h"

#include "config/lookups/battleMaps.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

TEST_F(WarFightTest, InHisFirstWarThePlayerChoosesALordAndFoundsASecondBase) {
    explainTheWar();
    open("CCMainCtiyScene", "greet()");
    ASSERT_TRUE(comes([&] { return stage.shows("The war for the world has begun. Join it?"); }, 5));
    stage.run(1.5f);
    agree();
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightMasterChooseLayer"); }, 5));
    stage.run(1.5f);
    for (int step = 1; step <= 4; ++step) {
        ASSERT_TRUE(stage.shows("CCNewBieGuide")) << step;
        tapAt({700, 100});  // continues the guide
        stage.run(2);
    }
    tap("Serve him");
    expect({"Do you want to serve Bei?"});
    agree();
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    EXPECT_EQ(ownLord(), Bei);

    EXPECT_TRUE(base(Jinzu));

    tap("c212_1.png");  // skips the other guides
    agree();
    tapCity(Heli);
    tap("Fields");
    stage.run(0.5f);
    tap("Found base");
    agree();
    EXPECT_EQ(G::s_worldCityPlayerInfo.food, 2800);
    ASSERT_TRUE(base(Heli));
    stage.run(1);
    EXPECT_FALSE(stage.shows("Found base"));
    tap("Back");
    stage.run(1.1f);
    EXPECT_TRUE(WarFightScene::isRunningScene());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityExit>());
}

TEST_F(WarFightTest, ABaseThatTheServerRefusesIsNotReportedAsFounded) {
    enterWar();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(0.5f);
    stage.server("war.food = 0");
    tap("Found base");
    agree();
    EXPECT_FALSE(stage.shows("Your base is founded."));
    EXPECT_FALSE(base(Jinzu));
}

TEST_F(WarFightTest, AnArmyMarchesToADeclaredBattleAndConquersTheCity) {
    enterWithArmy();
    tapCity(Linzi);
    tap("Attack");
    expect({"Choose an army first."});
    tapAt(ChooseAll);
    tap("Attack");
    agree();
    expect({"Your lord has declared no battle here."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());

    tap("Declare");
    EXPECT_EQ(G::s_worldCityPlayerInfo.freeApplications, 1);
    tap("Attack");
    agree();
    const WorldCityRoute route = stage.lastSent<Packet_C2S_WorldCityDispatchArmy>().route;
    EXPECT_EQ(std::vector(route.cities.begin(), route.cities.begin() + route.count),
              (std::vector<uint16_t>{Jinzu, Linzi}));
    const int64_t before = gold();
    tap(Hurry);
    agree();
    EXPECT_EQ(gold(), before - 1);
    EXPECT_EQ(army(1)->cityId, Linzi);

    stage.server("war.battles[1].starts = now()");
    tap("Watch");
    stage.run(1);
    expect({"[4/4]Dong Host"});
    ASSERT_TRUE(comes([] { return G::s_isHasBattle; }, 30));
    expect({"[3/4]Dong Host"});
    stage.run(1);
    EXPECT_EQ(army(1)->winLevel, 1);  // the server never lowers this below 1
    // All defenders have fallen, and the attackers have reached the wall.
    stage.server("war.battles[1].sides[2], war.battles[1].step = {}, 10");
    ASSERT_TRUE(comes([] { return city(Linzi)->ownerLord == Bei; }, 20));
    tap("Leave");
    stage.run(1.1f);
    EXPECT_EQ(city(Linzi)->ownerLord, Bei);
    EXPECT_EQ(city(Linzi)->inBattle, 0);
    EXPECT_EQ(city(Linzi)->defence, 4000);
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
    EXPECT_EQ(army(1)->winLevel, 1);
}

// When a battle begins in another city, the game loads the declarations of battle for that city. They must not replace
// those for the city that the player looks at.
TEST_F(WarFightTest, TheOpenCityDialogStillListsItsBattleEvenIfAnotherCityIsAttacked) {
    enterWithArmy();
    tapCity(Linzi);
    tap("Declare");
    const Packet_S2C_WorldCityBattleApplyInfo xiAttacksAnxi{Anxi, {{Xi, uint32_t(Clock::now())}}};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO, xiAttacksAnxi));
    tapAt(BattleTimes);
    expect({"Bei attacks Linzi"});
    tapAt(BattleTimes);
    tapAt(ChooseAll);
    tap("Attack");
    agree();
    EXPECT_FALSE(stage.shows("Your lord has declared no battle here."));
    EXPECT_EQ(army(1)->targetCityId, Linzi);
}

TEST_F(WarFightTest, TheNoticeOfADuelOnTheBattlefieldOpensItsReplay) {
    enterWar();
    tapCity(Linzi);
    tap("Declare");
    stage.server("war.battles[1].starts, war.battles[1].step = now(), 5");
    tap("Watch");
    const auto isLink = [](const std::string& text) { return text.ends_with(" >"); };
    ASSERT_TRUE(comes([&] { return std::ranges::any_of(stage.texts(), isLink); }, 15));
    const std::vector<std::string> texts = stage.texts();
    tap(std::ranges::find_if(texts, isLink)->c_str());
    expect({"CCPersonerBattleScene"});
    expect({"Zheng He", "Sun Xiu"});
}

TEST_F(WarFightTest, DeclaringAnotherBattleNeedsVipLevel2AndCostsGold) {
    enterWar("war.freeApplications, war.paidApplications = 1, 2");
    const int64_t before = gold();
    tapCity(Yilin);
    G::charInfo.vipLevel = 1;
    tap("Declare");
    expect({"Only from VIP 2 on."});
    G::charInfo.vipLevel = 2;
    tap("Declare");
    agree();
    expect({"It costs 200 gold and brings 400 fame."});
    agree();
    EXPECT_EQ(gold(), before - 200);
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, 400);
}

TEST_F(WarFightTest, ARefusedDeclarationOfBattleShowsAnError) {
    enterWar();
    tapCity(Linzi);
    stage.server("war.freeApplications = 1");
    tap("Declare");
    expect({"That is not possible now."});
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), [](auto& text) { return text.starts_with("The battle for"); }));
    EXPECT_EQ(G::s_worldCityPlayerInfo.freeApplications, 0);
    tap(Close);
    EXPECT_FALSE(stage.shows("WarFightCityInfo"));
}

TEST_F(WarFightTest, ASecondTapOnTheTimesButtonHidesTheBattleTimes) {
    enterWar();
    tapCity(Linzi);
    for (const bool areShown : {true, false}) {
        tapAt(BattleTimes);
        EXPECT_EQ(stage.shows("UI/a/a467.png"), areShown);  // the panel with the times
    }
}

TEST_F(WarFightTest, TheGuideForNewFollowersComesAgainIfTheAppEndsDuringIt) {
    explainTheWar();
    for (int visits = 0; visits < 2; ++visits) {
        open("CCMainCtiyScene");
        enter("veteran");
        open("WarFightScene");
        stage.run(2);
        expect({"Choose the lord under whose banner you will fight."});
    }
}

TEST_F(WarFightTest, TheGuideLeadsANewFollowerThroughAllPagesEvenIfHeTapsBeforeItHasSpoken) {
    explainTheWar();
    open("WarFightScene");
    stage.run(1);
    for (int step = 0; step < 80 && !(base(Jinzu) && !stage.shows("SpeakerPanel")); ++step) {
        CCPoint at{5, 200};
        for (const char* highlight : {"UI/QT012_2.png", "UI/QT012_3.png"})
            if (const Screen::Item found = Screen::find(highlight); found.node) at = found.middle;
        tap(at);
        if (!stage.shows("SpeakerPanel") && !base(Jinzu)) {
            tap("Serve him");
            agree();
            stage.run(2);
        }
    }
    expect({"WarFightBattleFiledInfo"});
    EXPECT_EQ(G::s_worldCityArmyInfo.armies.size(), 1u);
}

TEST_F(WarFightTest, AWarPlotBringsItsNormalFameEvenIfTheServerSendsNoMultiplier) {
    enterWar();
    const int gain = CCDataTools::getWorldMapPlotById(WorldWar::Plot::Repair).number("gainContribution");
    ASSERT_GT(gain, 0);
    G::s_worldCityAssizesCritical = {};  // as if the server had sent no factor
    const Packet_S2C_WorldCityUsePlot used{.plotId = WorldWar::Plot::Repair, .targetCityId = Jinzu};
    arrives(sends(S_2_C_WORLD_CITY_USE_PLOT, used));
    EXPECT_EQ(G::s_worldCityPlayerInfo.contribution, gain);
}

TEST_F(WarFightTest, TheArrivalOfAnArmyIsAnnouncedOnce) {
    enterWithArmy();
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 3));
    stage.run(1.5f);
    EXPECT_EQ(army(1)->cityId, Jinzu);
    stage.run(3);
    EXPECT_EQ(army(1)->cityId, Heli);
    EXPECT_EQ(std::ranges::count(stage.texts(), army(1)->armyName.str() + " has arrived in Heli."), 1);
}

TEST_F(WarFightTest, OnlyCitiesThatAreOfferedAsATargetCanBeChosen) {
    enterWithArmy();
    enum { Any = 1, Enemy, Own, Besieged, WithOwnArmy, WithOwnBase };
    const std::pair<int, std::vector<int>> cases[] = {{Any, {Heli, Linzi, Anxi, Jinzu, Yilin, Tian}},
                                                      {Enemy, {Linzi, Anxi, Yilin, Tian}},
                                                      {Own, {Heli, Jinzu}},
                                                      {Besieged, {}},
                                                      {WithOwnArmy, {Jinzu}},
                                                      {WithOwnBase, {Jinzu}}};
    for (const auto& [kind, cities] : cases) EXPECT_EQ(WarFightMapLayer::getNowAllPath(kind), cities) << kind;
    int chosen = 0;
    WarFightMapLayer::sharedFightMapLayer()->chooseToCity({Linzi}, [&](int id) { chosen = id; });
    tapCity(Heli);
    EXPECT_EQ(chosen, 0);
    tapCity(Linzi);
    EXPECT_EQ(chosen, int(Linzi));
    tap("Cancel");
    tapCity(Heli);
    expect({"WarFightCityInfo"});
}

TEST_F(WarFightTest, TheDetailsOfACityAreShownWhileAFingerTouchesIt) {
    enterWar("war.cities[1].plots[10] = now() + 600");
    WarFightMapLayer::sharedFightMapLayer()->centerCityById(1);
    stage.run(0.6f);
    stage.touchDown({400, 240});  // the city
    stage.touchMove({403, 240});
    expect({"10000/10000", "1.5", "Festival"});
    stage.touchUp({403, 240});
    EXPECT_FALSE(stage.shows("Festival"));
}

TEST_F(WarFightTest, AMessageLeftOnACityCanBeReadWithItsNoteButton) {
    enterWar();
    tapCity(Heli);
    tap("Write");
    agree();
    stage.run(0.6f);
    expect({"Your message is posted."});
    tap(Close);
    tapAt(NoteButton);
    expect({"Gather here!"});
    tap("To the city");
    expect({"Edit"});
}

TEST_F(WarFightTest, ThePlayerCannotExchangeMoreWarOrdersThanHeHas) {
    enterWar("war.orders = 5");
    tapAt(PlayerPanel);
    constexpr CCPoint Exchange{590, 290}, Most{624, 280}, Plus{464, 280}, Ok{288, 160};
    for (const CCPoint button : {Exchange, Most, Plus, Ok}) tapAt(button);  // one more than he has
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityExchangeFood>());
    for (const CCPoint button : {Exchange, Most, Ok}) tapAt(button);
    expect({"5000"});  // his food: he had 3000, and each order has brought 400
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 0);
}

TEST_F(WarFightTest, AfterDesertingHisLordThePlayerIsOfferedAnotherOne) {
    enterWar("war.betrayals = 2");
    const int64_t before = gold();
    tapAt(PlayerPanel);
    tap("Rules");
    expect({"01", "02"});  // the war ends in one hour and two minutes
    tap("Desert");
    agree();
    EXPECT_EQ(gold(), before - 150);
    tap("Serve him");
    expect({"Xi: might -25%, food -25%. Serve Xi?"});
    agree();
    stage.run(1.1f);
    EXPECT_EQ(ownLord(), Xi);
    EXPECT_EQ(G::s_worldCityList.cities.size(), 14u);
}

TEST_F(WarFightTest, APlayerWithArmiesCannotDesertHisLord) {
    enterWithArmy();
    tapAt(PlayerPanel);
    tap("Rules");
    tap("Desert");
    expect({"Dismiss your armies and reserves first."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBetrayalMaster>());
}

TEST_F(WarFightTest, IfTheChosenLordHasJustFallenTheNextLordIsOffered) {
    enterWar("war.lord = 0");
    stage.server("for _, city in ipairs(war.cities) do if city.lord == 1 then city.lord = 2 end end");
    tap("Serve him");
    agree();
    EXPECT_EQ(ownLord(), 0u);
    expect({"Xi: 50 followers"});
}

TEST_F(WarFightTest, TheCitiesAreLoadedAgainIfTheRequestToDesertALordIsLost) {
    enterWar();
    tapAt(PlayerPanel);
    tap("Rules");
    stage.server("unanswered(C_2_S_WORLD_CITY_BETRAYAL_MASTER)");
    tap("Desert");
    agree();
    ASSERT_TRUE(G::s_worldCityList.cities.empty());
    EXPECT_TRUE(comes([] { return G::s_worldCityList.cities.size() == 14; }, 32));
}

TEST_F(WarFightTest, ADeserterCanChooseAnotherLordEvenIfTheReplyIsLost) {
    enterWar();
    tapAt(PlayerPanel);
    tap("Rules");
    stage.server("on(C_2_S_WORLD_CITY_BETRAYAL_MASTER, worldWar.leaveLord)");
    tap("Desert");
    agree();
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightMasterChooseLayer"); }, 32));
    tapAt({205, 230});  // selects Nan
    tap("Serve him");
    agree();
    stage.run(1.1f);
    EXPECT_EQ(ownLord(), Nan);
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
    tap("Serve him");
    agree();
    stage.run(2);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    expect({"WarFightUILayer"});
    EXPECT_EQ(ownLord(), Bei);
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
    tapAt({205, 230});  // selects Nan
    ASSERT_TRUE(stage.shows("Nan: 40 followers"));
    arrives("received(player.link, u32(C_2_S_WORLD_CITY_ALIVE_MASTER))");
    expect({"Nan: 40 followers"});
    arrives(sendsDesertion());
    stage.run(0.1f);
    expect({"Xi: 50 followers"});
}

// The player has left his lord and hasn't chosen a new one yet. If the former lord falls now, the player must stay in
// the war.
TEST_F(WarFightTest, ThePlayerStaysInTheWarWhenHisFormerLordFalls) {
    enterWar("war.bases = {{city = 1, point = 1}}");
    tapCity(Jinzu);
    tap("Fields");
    stage.run(1);
    tapAt(PlayerPanel);
    tap("Rules");
    tap("Desert");
    agree();
    stage.run(1);
    ASSERT_TRUE(stage.shows("Xi: 50 followers"));
    arrives(sendsFall(Bei, Xi));
    stage.run(1);
    expect({"Bei has fallen to Xi"});
    EXPECT_FALSE(stage.shows("Your lord has fallen."));
}

TEST_F(WarFightTest, ThePlayersFormerLordIsOfferedAgainInTheNextWar) {
    enterWar();
    arrives(sendsDesertion() + sendsEndOfWar(Xi));
    enterWar("war.lord = 0");
    expect({"Bei: 40 followers"});
}

TEST_F(WarFightTest, TheOpenLordSelectionShowsALordsNewBonus) {
    enterWar("war.lord = 0");
    ASSERT_TRUE(stage.shows("Food 0%"));
    arrives(sendsWeakness);
    stage.run(0.1f);
    expect({"Bei: 7 followers", "Food +25%"});
}

TEST_F(WarFightTest, TheLordsBonusIsShownEvenIfTheServerSendsItLate) {
    enterWar();
    G::s_worldCityUpdateMasterPower = {};
    G::s_worldCityIsShowMsg = true;
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    arrives("worldWar.sendPlayer()");
    stage.run(1);
    arrives(sendsWeakness);
    stage.run(0.6f);
    expect({"UI/QT070_0005.png"});  // an arrow that points up
    expect({"Bei: Underdog. Food +25%, might +14%."});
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
    tap(Ranking);
    expect({"1/2"});
    tap("All lords");
    tap("d361.png");  // the next page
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
    stage.tap(Ranking);
    for (int i = 0; i < 300 && stage.shows("*/*"); ++i) stage.frame();  // until the number of pages has arrived
    stage.tap("All lords");
    stage.run(3);
    expect({"1/8"});
}

TEST_F(WarFightTest, IfTheWarEndsWhileThePlayerIsOnABattlefieldHeCanStillClaimHisReward) {
    enterWar("war.contribution = 9000");
    tapCity(Jinzu);
    tap("Watch");
    stage.server("war.ends = now()");
    ASSERT_TRUE(comes([&] { return stage.shows("WarFightReward"); }, 5));
    expect({"4000", VictoryTitle});
    tap("Close");
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
    stage.run(3);
    const int64_t before = G::charInfo.merit;
    tap("f196.png");  // the icon of the reward
    agree();
    expect({"The reward is yours!"});
    EXPECT_EQ(G::charInfo.merit, before + 4000);
}

TEST_F(WarFightTest, TheRewardForTheWarStillNamesThePlayersLordAfterANewLogin) {
    enterWar("war.contribution = 9000 war.ends = now()");
    stage.run(2);
    enter("veteran");
    open("CCMainCtiyScene");
    stage.run(2);
    tap("f196.png");  // the icon of the reward
    expect({"Bei, rank 1: 4000 merit"});
}

TEST_F(WarFightTest, OnlyOneRewardWindowIsOpenEvenIfTheEndOfTheWarIsAnnouncedTwice) {
    enterWar();
    open("CCMainCtiyScene");
    stage.run(2);
    for (int i = 0; i < 2; ++i) {
        arrives(sendsEndOfWar(Xi));
        stage.run(1);
    }
    expect({"WarFightReward", DefeatTitle});  // another lord has won
    tap("Close");
    EXPECT_FALSE(stage.shows("WarFightReward"));
}

TEST_F(WarFightTest, ThePlayerReturnsToTheMainCityWhenHisLordFalls) {
    enterWar();
    arrives(sendsFall(Dong, Xi));
    stage.run(0.6f);
    expect({"Dong has fallen to Xi"});
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, WhenHisLordFallsThePlayerLeavesAllScreensOfTheWarWithOneTap) {
    enterWar();
    tapCity(Jinzu);
    tap("Fields");
    CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(Jinzu));
    stage.run(1);
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    ASSERT_TRUE(stage.shows("Your lord has fallen."));
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, ThePlayerReturnsToTheMainCityEvenIfAnotherLordFallsAfterHisOwn) {
    enterWar();
    tapCity(Jinzu);
    tap("Fields");
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    ASSERT_TRUE(stage.shows("Your lord has fallen."));
    arrives(sendsFall(Dong, Xi));
    agree();
    EXPECT_TRUE(comes([&] { return stage.shows("CCMainCtiyScene"); }, 5));
}

TEST_F(WarFightTest, ANoteThatArrivesAsThePlayerLeavesTheMapIsShownWhenHeReturns) {
    enterWar();
    tapCity(Jinzu);
    arrives(sendsNotes({{Heli, 1, "Wu", OwnServer, "Hold it"}}));
    tap("Fields");
    tap("Back");
    stage.run(1.1f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Note"), 2);  // this one, and one from before
}

TEST_F(WarFightTest, TheBattlefieldAnnouncesALordsFallThatHappenedJustBeforeItOpened) {
    enterWar();
    tapCity(Jinzu);
    arrives(sendsFall(Dong, Xi));
    tap("Watch");
    stage.run(0.6f);
    expect({"Dong has fallen to Xi"});
}

TEST_F(WarFightTest, TheBattlefieldNoLongerShowsFightersWhoLeftWhileItWasHidden) {
    enterWar();
    tapCity(Linzi);
    tap("Declare");
    tap("Watch");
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
    tapCity(Linzi);
    tap("Declare");
    stage.server("war.battles[1].starts, war.battles[1].step = now() + 5, 5");
    tap("Watch");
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
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();  // forgets the lords
    const std::string hasNoLord = "war.lord = 0 ",
                      sendsLords = "received(player.link, u32(C_2_S_WORLD_CITY_ALIVE_MASTER))";
    arrives(hasNoLord + "worldWar.sendPlayer()");
    stage.run(1);
    arrives(sendsLords);
    stage.run(1);
    expect({"WarFightMasterChooseLayer"});
    arrives("war.lord = 1 worldWar.sendPlayer()");
    EXPECT_EQ(ownLord(), Bei);
}

// A second finger rests on another lord, and lifts while the question is open.
TEST_F(WarFightTest, ThePlayerServesTheLordInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    enterWar();
    WarFightMapLayer::sharedFightMapLayer()->reloadMap();
    arrives("war.lord = 0 worldWar.sendPlayer() received(player.link, u32(C_2_S_WORLD_CITY_ALIVE_MASTER))");
    stage.run(2);
    constexpr CCPoint other{203, 322};
    stage.touchDown(other, 1);
    tap("Serve him");
    stage.touchUp(other, 1);
    stage.run(0.3f);
    expect({"Do you want to serve Bei?"});
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityMasterChoose>().lordId, Bei);
}

TEST_F(WarFightTest, ANewBaseIsAddedToItsOwnCityEvenIfAnotherCityIsOpenMeanwhile) {
    enterWar();
    tapCity(Heli);
    tap("Fields");
    const Packet_S2C_WorldCityCommonBaseCreate founded{.lordId = Bei, .cityId = Jinzu, .pointId = Camp, .food = 2800};
    arrives(sends(S_2_C_WORLD_CITY_COMMON_BASE_CREATE, founded));
    EXPECT_TRUE(base(Jinzu));
    EXPECT_EQ(G::s_worldCityPlayerInfo.food, 2800);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 0u);
}

TEST_F(WarFightTest, ABaseReturnsToTheCampIfAnotherPlayerTakesItsResourcePoint) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    const Packet_S2C_WorldCityDropBaseNotify liLeaves{Bei, Jinzu, Camp, "Li", OwnServer};
    // What other players do elsewhere doesn't affect the player's base.
    arrives(sendsOccupation("Wu", Camp, Mine));
    arrives(sends(S_2_C_WORLD_CITY_DROP_BASE_NOTIFY, liLeaves));
    ASSERT_TRUE(base(Jinzu));
    EXPECT_EQ(base(Jinzu)->pointId, Camp);
    arrives(sendsOccupation(G::accinfo.roleName, Camp, Mine));
    EXPECT_EQ(base(Jinzu)->pointId, Mine);
    EXPECT_EQ(G::s_worldCityEnter.points.size(), 3u);
    // Now Wu takes the player's mine.
    arrives(sendsOccupation("Wu", Camp, Mine));
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, Camp);
    EXPECT_EQ(base(Jinzu)->pointId, Camp);
}

TEST_F(WarFightTest, APlayerWhoMovesToAnotherResourcePointLosesTheOldOne) {
    enterWithArmy();
    tapCity(Jinzu);
    tap("Fields");
    const size_t before = G::s_worldCityEnter.points.size();
    arrives(sendsOccupation("Wu", Camp, Mine));
    arrives(sendsOccupation("Wu", Mine, SecondFarm));
    EXPECT_EQ(G::s_worldCityEnter.points.size(), before + 1);
    const auto* held = findIn(G::s_worldCityEnter.points, &WorldCityResInfo::pointId, SecondFarm);
    ASSERT_TRUE(held);
    EXPECT_EQ(held->holderName.str(), "Wu");
}

TEST_F(WarFightTest, TheButtonToFoundABaseStaysAfterTheServerRefusesABase) {
    enterWar();
    tapCity(Jinzu);
    tap("Fields");
    stage.server(on(C_2_S_WORLD_CITY_BASE_CREATE, refuses));
    tap("Found base");
    agree();
    expect({"That is not possible now."});
    stage.run(1);
    expect({"Found base"});
}

TEST_F(WarFightTest, TheButtonToFoundABaseDisappearsIfThePlayerAlreadyHasOneThere) {
    enterWar();
    tapCity(Jinzu);
    tap("Fields");
    stage.run(1);
    stage.server("war.bases = {{city = 1, point = 1}}");
    stage.moveServer(0.7f);
    tap("Found base");
    agree();
    stage.run(3);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 1u);
    EXPECT_TRUE(base(Jinzu));
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(WarFightTest, AWarPlotRepairsTheWallEvenIfThePlayerIsOnTheBattlefield) {
    enterWar("war.cities[1].defence = 5000");
    tapCity(Jinzu);
    tap("Watch");
    arrives(sendsPlot(WorldWar::Plot::Repair, Jinzu));
    const Packet_S2C_WorldCityBattleAttackWall attack{
        .name = "Wu", .serverId = OwnServer, .generalId = 1, .damage = 100};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, attack));
    tap("Leave");
    stage.run(1.1f);
    EXPECT_EQ(city(Jinzu)->defence, 4905);  // the plot has repaired 5
}

TEST_F(WarFightTest, WarPlotsOfOtherPlayersDamageAndRepairTheWallOfACity) {
    enterWar("war.cities[1].defence = 2002");
    arrives(sendsPlot(WorldWar::Plot::Fire, Jinzu));
    EXPECT_EQ(city(Jinzu)->defence, 2000);
    arrives(sendsPlot(WorldWar::Plot::Repair, Jinzu));
    EXPECT_EQ(city(Jinzu)->defence, 2005);
    EXPECT_EQ(city(Jinzu)->plot2Count, 1);
}

TEST_F(WarFightTest, MarkersOnTheMapShowWhichCitiesAreDamagedAtWarOrHaveAScourge) {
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
    // The pictures of the markers begin with these letters.
    constexpr const char *None = "", *Damaged = "QT051", *Ruined = "QT049", *OwnCityAtWar = "QT043",
                         *OtherCityAtWar = "QT042";
    const struct {
        int defence, inBattle;
        Lord lord;
        const char *damage, *battle;
    } cities[] = {{7501, 0, Bei, None, None},
                  {7500, 1, Bei, Damaged, OwnCityAtWar},
                  {3001, 1, Xi, Damaged, OtherCityAtWar},
                  {3000, 2, Xi, Ruined, None}};
    for (WorldCityInfo& one : G::s_worldCityList.cities) one.defence = 10000;
    for (const auto& [defence, inBattle, lord, damage, battle] : cities) {
        city(Jinzu)->defence = uint16_t(defence);
        city(Jinzu)->inBattle = uint8_t(inBattle);
        city(Jinzu)->ownerLord = uint8_t(lord);
        stage.run(1.1f);
        EXPECT_EQ(shown({Ruined, Damaged}), damage) << defence;
        EXPECT_EQ(shown({OtherCityAtWar, OwnCityAtWar}), battle) << defence;
    }
    // A scourge has a marker of its own, and another one for its level.
    constexpr const char *Scourge = "QT095", *Level1 = "QT100", *Level2 = "QT101", *Level3 = "QT102";
    for (const auto& [event, level] :
         {std::pair{1u, Level1}, {3u, Level1}, {4u, Level2}, {6u, Level2}, {7u, Level3}, {9u, Level3}, {10u, None}}) {
        G::s_worldCityScourgeInfo.scourges = {{1, event, 0}};
        G::s2c_msg[S_2_C_WORLD_CITY_SCOURGE_INFO] = true;
        stage.run(1.1f);
        EXPECT_EQ(shown({Level1, Level2, Level3}), level) << event;
    }
    EXPECT_EQ(shown({Scourge}), Scourge);
    const int orders = G::s_worldCityBattleOrderBuy.orderCount;
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_SCOURGE, Packet_S2C_WorldCityBattleScourge{.cityId = Jinzu, .withGold = 1}));
    stage.run(1.1f);
    EXPECT_EQ(shown({Scourge}), None);
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, orders - 20);
}

TEST_F(WarFightTest, AReserveArmyTakesThePlaceOfADismissedOne) {
    enterWar(
        "war.armies = {worldWar.newArmy(1, 1)} war.reserves = {worldWar.newArmy(2, 1)} war.reserves[1].target = 2");
    arrives(sendsDismissal(*army(1), reserve(2)));
    EXPECT_FALSE(army(1) || reserve(2));
    ASSERT_TRUE(army(2));
    EXPECT_EQ(army(2)->targetCityId, Heli);
}

}  // namespace
