#include "state/war_fight.h"

#include "config/lookups/battleMaps.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/war_fight/WarFightBattleFieldLayer.h"
#include "features/war_fight/WarFightPage.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "WarFightTest.h"

namespace {

using namespace Protocol;
using namespace WarFight;
namespace G = GlobelValue;

const std::string FirstInTheRanking = "war.contribution = 9000 ";
constexpr const char* RewardIcon = "f196.png";  // in the main city
// Buttons for war orders, in the player's panel
constexpr CCPoint Exchange{590, 290}, AllOrders{624, 280}, OneMoreOrder{464, 280}, ConfirmExchange{288, 160};

struct War : WarFightTest {
    static constexpr size_t NumberOfCities = 14;  // on the map of the war
    static constexpr const char *Ranking = "c65_1.png", *Chat = "c210_1.png";
    static constexpr CCPoint BattleTimes{700, 205};

    // The player's lord attacks Linzi, with the player's army. The player watches the battle.
    void watchAttackOnLinzi() {
        enterWar("war.armies = {worldWar.newArmy(1, Linzi)} player.generals[1].leaderLearnt = 9000");
        tapCity(Linzi);
        tap(DeclareBattle);
        stage.server("war.battles[1].starts = now()");
        tap("Watch");
        stage.run(1);
    }
    // Makes the game forget the war. It loads the war again as soon as `worldWar.sendPlayer` sends the player's state.
    void forgetWar() { WarFightMapLayer::sharedFightMapLayer()->reloadMap(); }
    void desertLord() {
        tapAt(PlayerPanel);
        tap("Rules");
        tap("Desert");
        agree();
    }

    // Bei attacks Linzi today, at this time.
    static std::string sendsBattleForLinzi(int hour, int minute) {
        tm begin = CCDataUitls::localDate(Clock::now());
        begin.tm_hour = hour, begin.tm_min = minute, begin.tm_sec = 0;
        return sends(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO,
                     Packet_S2C_WorldCityBattleApplyInfo{Linzi, {{Bei, uint32_t(mktime(&begin))}}});
    }
    // A lord has lost his last city.
    static std::string sendsFall(Lord lost, Lord winner) {
        return sends(S_2_C_WORLD_CITY_MASTER_LOST, Packet_S2C_WorldCityMasterLost{winner, lost});
    }
    static std::string sendsEndOfWar(Lord winner) {
        return sends(S_2_C_WORLD_CITY_OVER, Packet_S2C_WorldCityOver{.winnerLord = winner});
    }
    // Bei is weak, and has 7 followers. They get 25% more food, and their armies are 14% stronger.
    const std::string sendsWeaknessOfBei = sends(
        S_2_C_WORLD_CITY_UPDATE_MASTER_POWER, Packet_S2C_WorldCityUpdateMasterPower{{{.deviation = -0.5, .count = 7}}});
    // The player has left his lord Bei.
    static std::string sendsDesertion() {
        const Packet_S2C_WorldCityBetrayalMaster desertion{
            .leftLord = Bei, .name = GlobelValue::accinfo.roleName, .serverId = OwnServer};
        return sends(S_2_C_WORLD_CITY_BETRAYAL_MASTER, desertion);
    }
};

// The pictures of the markers on the map begin with a few letters that tell their kind.
constexpr const char* ScourgeMarker = "QT095";
bool hasMarker(const char* kind) {
    return std::ranges::any_of(Screen::items(), [kind](const Screen::Item& item) {
        return item.visible && item.node->pictureName().starts_with(kind);
    });
}

TEST_F(War, InHisFirstWarThePlayerIsGuidedToChooseALord) {
    turnGuidesOn();
    open("CCMainCtiyScene", "greet()");  // the server invites him after each login
    ASSERT_TRUE(appears("The war for the world has begun. Join it?"));
    stage.run(1.5f);
    agree();
    ASSERT_TRUE(appears("WarFightMasterChooseLayer"));
    expect({"Image/WorldFight/lord_1.png", "Image/WorldFight/lord_6.png"});  // the first lord and the last
    stage.run(1.5f);
    for (int step = 1; step <= 4; ++step) {
        ASSERT_TRUE(stage.shows("SpeakerPanel")) << step;
        tapAt({700, 100});  // continues the guide
        stage.run(2);
    }
    tap("Serve him");
    expect({"Do you want to serve Bei?"});
    agree();
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    EXPECT_EQ(ownLord(), Bei);
    EXPECT_TRUE(base(Jinzu));  // each new follower of Bei gets a base there
}

TEST_F(War, FoundingABaseCosts200Food) {
    enterWar(BaseInJinzu + "war.food = 200");
    openFields(Heli);
    const std::string bases = "Bases: " + stage.atServer("worldWar.basesIn(Heli)"),
                      armies = "Armies: " + stage.atServer("worldWar.armiesIn(Heli)");
    expect({bases.c_str(), armies.c_str()});
    tap("Found base");
    agree();
    expect({"Your base is founded."});
    EXPECT_EQ(food(), 0);
    EXPECT_TRUE(base(Heli));
    stage.run(1);
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(War, ABaseCanAlsoBeFoundedInTheDetailsOfTheCamp) {
    enterWar(BaseInJinzu);
    openFields(Heli);
    dragVia({300, 150}, {300, 130}, {300, 70});  // On a large screen, the camp is above the edge.
    expect({"Camp[1]"});                         // one other player has his base in the camp
    tap("Camp[1]");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Camp[1]"), 2);  // in the details and on the map
    tap("Settle");
    agree();
    EXPECT_TRUE(base(Heli));
    EXPECT_FALSE(stage.shows("WarFightResItemInfo"));  // the details
}

TEST_F(War, ASixthBaseIsNotOffered) {
    enterWar(
        "for _, city in ipairs({Jinzu, Linzi, Yilin, Anxi, Tian}) do "
        "table.insert(war.bases, {city = city, point = Camp}) end");
    openFields(Heli);
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(War, TheBackButtonLeadsFromAResourceMapToTheWarMap) {
    enterWar();
    openFields(Heli);
    EXPECT_FALSE(WarFightScene::isRunningScene());
    tap("Back");
    stage.run(1);
    EXPECT_TRUE(WarFightScene::isRunningScene());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityExit>());  // the server learns that he has left the resource map
}

TEST_F(War, ABaseThatTheServerRefusesIsNotReportedAsFounded) {
    enterWar();
    openFields(Jinzu);
    stage.server("war.food = 0");
    tap("Found base");
    agree();
    EXPECT_FALSE(stage.shows("Your base is founded."));
    EXPECT_FALSE(base(Jinzu));
}

TEST_F(War, AnArmyCannotAttackBeforeItsLordHasDeclaredABattle) {
    enterWithArmy();
    tapCity(Linzi);
    tapAt(ChooseAll);
    tap("Attack");
    agree();
    expect({"Your lord has declared no battle here."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityDispatchArmy>());
}

TEST_F(War, TheCityDialogShowsWhoHoldsTheCityAndHowStrongItIs) {
    enterWar();
    tapCity(Linzi);
    const Packet_S2C_WorldCityInfo details{
        .cityId = Linzi, .ownerLord = Dong, .defence = 5000, .armyCount = 17, .baseCount = 18};
    arrives(sends(S_2_C_WORLD_CITY_INFO, details));
    waitForUpdate();
    expect({"Dong", "5000/8000", "Calm", "17", "18"});  // the lord, the wall, the state, armies and bases
    arrives(sends(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, Packet_S2C_WorldCityArmyNumNotify{Dong, Linzi, 16}));
    waitForUpdate();
    expect({"16"});
}

TEST_F(War, ThePlayerMustChooseAnArmyBeforeHeAttacksACity) {
    enterWithArmy();
    tapCity(Linzi);
    tap("Attack");
    expect({"Choose an army first."});
}

TEST_F(War, NoBattleCanBeDeclaredForACityFarFromThePlayersLord) {
    enterWar();
    tapCity(Fuli);
    tap(DeclareBattle);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBattleApply>());
}

TEST_F(War, AnArmyMarchesToADeclaredBattle) {
    enterWithArmy();
    tapCity(Linzi);
    tap(DeclareBattle);
    expect({"The battle for Linzi is set: 09:00 09:30 10:00 10:30"});
    tapAt(ChooseAll);
    tap("Attack");
    agree();
    const WorldCityRoute route = stage.lastSent<Packet_C2S_WorldCityDispatchArmy>().route;
    EXPECT_EQ(std::vector(route.cities.begin(), route.cities.begin() + route.count),
              (std::vector<uint16_t>{Jinzu, Linzi}));
    EXPECT_EQ(army(1)->targetCityId, Linzi);
}

TEST_F(War, HurryingAShortMarchCosts1Gold) {
    enterWar(BaseInJinzu + Army1InJinzu + army1MarchesToHeli(15) + hasGold(1));
    tapCity(Heli);
    expect({"Jinzu->Heli"});  // the way of the army
    tap(Hurry);
    expect({"End the march now for 1 gold?"});
    agree();
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(army(1)->cityId, Heli);
}

TEST_F(War, TheBattlefieldCountsTheArmiesThatAreLeft) {
    watchAttackOnLinzi();
    expect({"Linzi", "[4/4]Dong Host"});
    ASSERT_TRUE(happensWithin(30, [] { return G::s_isHasBattle; }));  // the player's army has won its first fight
    expect({"[3/4]Dong Host"});
}

TEST_F(War, AnArmyOnTheBattlefieldShowsItsFightsAndMightWhileAFingerTouchesIt) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    stage.server("war.battles[1].sides[1][1].fights = 77");  // the first attacker
    tap("Watch");
    stage.run(1);
    const WorldCityBattlePlayer& first = Packet_S2C_WorldCityBattlePlayer::s_bySide[0].line.at(0);
    const CCPoint army = stage.placeOf(first.name.str().c_str());
    stage.touchDown(army);
    expect({"Army", "Fights", "77", "Might", to_str(first.power).c_str()});
    stage.touchUp(army);
    EXPECT_FALSE(stage.shows("Might"));
}

TEST_F(War, TheBattlefieldShowsArmiesThatArriveDuringTheBattle) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    tap("Watch");
    stage.run(1);
    Packet_S2C_WorldCityBattlePlayerAlternate arrivals;
    const size_t attackers = 0, defenders = 1;
    arrivals.lineMask = 1 << attackers, arrivals.audienceMask = 1 << defenders;
    arrivals.line[attackers].name = "Zhou Tai";     // fights at once
    arrivals.audience[defenders].name = "Lu Meng";  // waits for a place
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_PLAYER_ALTERNATE, arrivals));
    stage.run(2.5f);                   // an army appears two seconds after the message
    const auto texts = stage.texts();  // also those beyond the edges of a large screen
    for (const char* name : {"Zhou Tai", "Lu Meng"}) EXPECT_EQ(std::ranges::count(texts, name), 1) << name;
}

TEST_F(War, AFightNeverTakesTheLastWinLevelOfAnArmy) {
    watchAttackOnLinzi();
    ASSERT_EQ(army(1)->winLevel, 1);
    ASSERT_TRUE(happensWithin(30, [] { return G::s_isHasBattle; }));  // the player's army has won its first fight
    EXPECT_EQ(army(1)->winLevel, 1);  // a victory costs a win level, but only if another is left
}

TEST_F(War, ACityBelongsToTheAttackersOnceTheyReachTheUndefendedWall) {
    watchAttackOnLinzi();
    const std::string noDefenders = "war.battles[1].sides[2] = {} ", attackersReachWall = "war.battles[1].step = 10 ";
    stage.server(noDefenders + attackersReachWall);
    ASSERT_TRUE(happensWithin(20, [] { return city(Linzi)->ownerLord == Bei; }));
    tap("Leave");
    waitForUpdate();
    EXPECT_EQ(city(Linzi)->ownerLord, Bei);
    EXPECT_EQ(city(Linzi)->inBattle, 0);
    const int wallOfLinzi = 8000;
    EXPECT_EQ(city(Linzi)->defence, wallOfLinzi / 2);  // a conquered city keeps half of its wall
    EXPECT_EQ(army(1)->state, WorldCityArmyInfo::Idle);
}

// When a battle begins in another city, the game loads the declarations of battle for that city. They must not replace
// those for the city that the player looks at.
TEST_F(War, TheOpenCityDialogStillListsItsBattleEvenIfAnotherCityIsAttacked) {
    enterWithArmy();
    tapCity(Linzi);
    tap(DeclareBattle);
    const Packet_S2C_WorldCityBattleApplyInfo xiAttacksAnxi{Anxi, {{Xi, uint32_t(Clock::now())}}};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO, xiAttacksAnxi));
    tapAt(BattleTimes);
    expect({"Bei attacks Linzi"});
    tapAt(BattleTimes);  // hides the list
    tapAt(ChooseAll);
    tap("Attack");
    agree();
    EXPECT_FALSE(stage.shows("Your lord has declared no battle here."));
    EXPECT_EQ(army(1)->targetCityId, Linzi);
}

TEST_F(War, TheNoticeOfADuelOnTheBattlefieldOpensItsReplay) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    const std::string begins = "war.battles[1].starts = now() ", armiesMeet = "war.battles[1].step = 5 ";
    stage.server(begins + armiesMeet);
    const std::string attacker = stage.atServer("lords[war.battles[1].sides[1][1].lord].name"),
                      defender = stage.atServer("lords[war.battles[1].sides[2][1].lord].name");
    tap("Watch");
    std::string notice;
    ASSERT_TRUE(happensWithin(15, [&] {
        for (const std::string& text : stage.texts())
            if (text.ends_with(" >")) notice = text;  // only the notices of duels end like this
        return !notice.empty();
    }));
    tap(notice.c_str());
    expect({"CCPersonerBattleScene", attacker.c_str(), defender.c_str()});
}

TEST_F(War, DeclaringASecondBattleNeedsVipLevel2) {
    enterWar();
    G::charInfo.vipLevel = 1;
    tapCity(Linzi);
    tap(DeclareBattle);  // the first one is free
    tap(Close);
    tapCity(Yilin);
    tap(DeclareBattle);
    expect({"Only from VIP 2 on."});
    G::charInfo.vipLevel = 2;
    tap(DeclareBattle);
    expect({"Your free declaration is used. Do you want to pay for another?"});
}

TEST_F(War, TheThirdPaidDeclarationOfBattleCosts200GoldAndBrings400Fame) {
    const std::string usedThree = "war.freeApplications = 1 war.paidApplications = 2 ";  // a free one and two paid ones
    enterWar(usedThree + hasGold(200));
    tapCity(Yilin);
    tap(DeclareBattle);
    agree();  // to pay for another one
    expect({"It costs 200 gold and brings 400 fame."});
    agree();
    EXPECT_EQ(gold(), 0);
    EXPECT_EQ(fame(), 400);
}

TEST_F(War, ARefusedDeclarationOfBattleShowsAnErrorAndNoBattle) {
    enterWar();
    tapCity(Linzi);
    stage.server(on(C_2_S_WORLD_CITY_BATTLE_APPLY, refuses));
    tap(DeclareBattle);
    expect({"That is not possible now."});
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), [](auto& text) { return text.starts_with("The battle for"); }));
    EXPECT_EQ(G::s_worldCityPlayerInfo.freeApplications, 0);  // his next declaration is still free
    tap(Close);
    EXPECT_FALSE(stage.shows("WarFightCityInfo"));  // the dialog doesn't wait for the reply any more
}

TEST_F(War, TheAnnouncementOfABattleLeadsToTheCity) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    tap(Close);
    tap(Chat);
    expect({"Bei", " attacks ", "Linzi", " at 9:0————10:30"});
    tap("To the city");
    waitForUpdate();
    expect({"WarFightCityInfo", "Choose the armies for Linzi"});
}

TEST_F(War, ASecondTapOnTheTimesButtonHidesTheBattleTimes) {
    enterWar();
    tapCity(Linzi);
    for (const bool areShown : {true, false}) {
        tapAt(BattleTimes);
        EXPECT_EQ(stage.shows("UI/a/a467.png"), areShown);  // the panel with the times
    }
}

TEST_F(War, ABattleAt21OClockIsListedWithAllItsTimesUntil22OClock) {
    enterWar();
    tapCity(Linzi);
    arrives(sendsBattleForLinzi(21, 0));
    tapAt(BattleTimes);
    expect({"Bei attacks Linzi", "21:00", "21:30", "22:00"});
}

TEST_F(War, AfterABattleThatLastsUntil22OClockNoOtherCanBeDeclared) {
    enterWar();
    tapCity(Linzi);
    arrives(sendsBattleForLinzi(20, 30));  // a battle lasts one and a half hours
    tap(DeclareBattle);
    expect({"It is too late for another battle here today."});
    agree();                              // closes this message
    arrives(sendsBattleForLinzi(20, 0));  // until half past nine
    tap(DeclareBattle);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityBattleApply>());
}

TEST_F(War, OnlyMarshalsCanAttackACityOfAnotherLordForFree) {
    enterWar();
    G::s_worldCityPlayerInfo.flag1 = 0;  // the player is no marshal of his lord
    tapCity(Linzi);
    tap(DeclareBattle);
    expect({"Only the lord's marshals declare for nothing. Do you want to pay?"});
    tap("Cancel");
    tap(Close);
    tapCity(Yilin);  // belongs to nobody
    tap(DeclareBattle);
    EXPECT_EQ(city(Yilin)->inBattle, 1);
}

TEST_F(War, TheGuideForNewFollowersComesAgainIfTheAppEndsDuringIt) {
    turnGuidesOn();
    for (int visits = 0; visits < 2; ++visits) {
        open("WarFightScene");
        stage.run(2);
        expect({"Choose the lord under whose banner you will fight."});
        closeScreens();  // the app ends, and he starts it again
        logIn("veteran");
    }
}

TEST_F(War, TheGuideLeadsANewFollowerThroughAllPagesEvenIfHeTapsBeforeItHasSpoken) {
    turnGuidesOn();
    open("WarFightScene");
    stage.run(1);
    const auto followGuide = [this] {
        for (int taps = 0; taps < 80 && stage.shows("SpeakerPanel"); ++taps) {
            // If the guide highlights something, he taps it. Otherwise he taps anywhere.
            CCPoint at{5, 200};
            for (const char* highlight : {"UI/QT012_2.png", "UI/QT012_3.png"})
                if (const Screen::Item found = Stage::find(highlight); found.node) at = found.middle;
            tap(at);
        }
    };
    followGuide();
    tap("Serve him");  // brings the second part of the guide
    agree();
    stage.run(2);
    followGuide();
    expect({"WarFightBattleFiledInfo"});                  // the list of battles, the last page
    EXPECT_EQ(G::s_worldCityArmyInfo.armies.size(), 1u);  // the guide has let him raise an army
}

TEST_F(War, AWarPlotBringsItsNormalFameEvenIfTheServerSendsNoMultiplier) {
    enterWar();
    const int fameOfPlot = CCDataTools::getWorldMapPlotById(WorldWar::Plot::Repair).number("gainContribution");
    ASSERT_GT(fameOfPlot, 0);
    G::s_worldCityAssizesCritical = {};  // as if the server had sent no multiplier
    const Packet_S2C_WorldCityUsePlot used{.plotId = WorldWar::Plot::Repair, .targetCityId = Jinzu};
    arrives(sends(S_2_C_WORLD_CITY_USE_PLOT, used));
    EXPECT_EQ(fame(), fameOfPlot);
}

TEST_F(War, TheArrivalOfAnArmyIsAnnouncedOnce) {
    enterWithArmy();
    arrives(sendsArmy(1, WorldCityArmyInfo::Marching, Jinzu, Heli, 3));
    stage.run(1.5f);
    EXPECT_EQ(army(1)->cityId, Jinzu);
    stage.run(3);
    EXPECT_EQ(army(1)->cityId, Heli);
    EXPECT_EQ(std::ranges::count(stage.texts(), army(1)->armyName.str() + " has arrived in Heli."), 1);
}

TEST_F(War, OnlyCitiesOfTheRequestedKindAreOfferedAsATarget) {
    enterWithArmy();
    // Bei's cities and their neighbours can be reached. The player has his army and his base in Jinzu.
    enum { Reachable = 1, Enemy, Own, Besieged, WithOwnArmy, WithOwnBase };
    const std::pair<int, std::vector<int>> cases[] = {{Reachable, {Heli, Linzi, Anxi, Jinzu, Yilin, Tian}},
                                                      {Enemy, {Linzi, Anxi, Yilin, Tian}},
                                                      {Own, {Heli, Jinzu}},
                                                      {Besieged, {}},
                                                      {WithOwnArmy, {Jinzu}},
                                                      {WithOwnBase, {Jinzu}}};
    for (const auto& [kind, cities] : cases) EXPECT_EQ(WarFightMapLayer::getNowAllPath(kind), cities) << kind;
}

TEST_F(War, OnlyCitiesThatAreOfferedAsATargetCanBeChosen) {
    enterWar();
    int chosen = 0;
    WarFightMapLayer::sharedFightMapLayer()->chooseToCity({Linzi}, [&](int id) { chosen = id; });
    tapCity(Heli);
    EXPECT_EQ(chosen, 0);
    tapCity(Linzi);
    EXPECT_EQ(chosen, int(Linzi));
    tap("Cancel");  // he no longer chooses a target
    tapCity(Heli);
    expect({"WarFightCityInfo"});  // a normal tap opens the city again
}

TEST_F(War, TheDetailsOfACityAreShownWhileAFingerTouchesIt) {
    enterWar("local festival = 10 war.cities[Jinzu].plots[festival] = now() + 600 war.cities[Jinzu].struck = 3");
    WarFightMapLayer::sharedFightMapLayer()->centerCityById(Jinzu);
    stage.run(0.6f);
    stage.touchDown({400, 240});             // the city
    stage.touchMove({403, 240});             // the details appear once the finger moves a little
    expect({"10000/10000", "1.5", "Calm"});  // its wall, the factor of its yield, and its state
    expect({"Fires left", "7"});             // of 10
    expect({"Festival"});                    // a war plot
    EXPECT_TRUE(stage.mentions("00:09:"));   // until its end
    stage.touchUp({403, 240});
    EXPECT_FALSE(stage.shows("Festival"));
}

TEST_F(War, ACancelledMessageIsNotPosted) {
    enterWar();
    tapCity(Heli);
    tap(WriteMessage);
    tap("Cancel");
    EXPECT_FALSE(stage.shows("CCMsgInputBox"));  // the dialog for the text
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityLeaveMsgAdd>());
}

TEST_F(War, AMessageLeftOnACityCanBeReadWithItsNoteButton) {
    enterWar();
    tapCity(Heli);
    tap(WriteMessage);
    agree();  // posts the suggested text, "Gather here!"
    stage.run(0.6f);
    expect({"Your message is posted."});
    tap(Close);
    tapAt(NoteButton);
    expect({"Gather here!"});
}

TEST_F(War, TheMessagesLeftOnACityLeadToTheCity) {
    enterWar("war.message = {city = Heli, name = player.name, text = 'Gather here!'}");
    tapAt(NoteButton);
    tap("To the city");
    expect({"WarFightCityInfo", "Edit"});  // the player can edit his own message there
}

TEST_F(War, ThePlayerCanMoveHisMessageToAnotherCity) {
    enterWar("war.message = {city = Heli, name = player.name, text = 'Gather here!'}");
    tapCity(Jinzu);
    tap("Edit");
    agree();  // to the text
    expect({"Move your message from Heli to Jinzu?"});
    agree();
    waitForUpdate();
    expect({"Your message is changed."});
}

TEST_F(War, ThePlayerCannotExchangeMoreWarOrdersThanHeHas) {
    enterWar("war.orders = 5");
    tapAt(PlayerPanel);
    for (const CCPoint button : {Exchange, AllOrders, OneMoreOrder, ConfirmExchange}) tapAt(button);
    expect({"You have too few war orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityExchangeFood>());
}

TEST_F(War, ThePlayersPanelShowsHisLordArmiesFameAndFood) {
    enterWar(BaseInJinzu + Army1InJinzu + "war.contribution = 70");
    tapAt(PlayerPanel);
    expect({"Bei", "70", to_str(InitialFood).c_str()});
    EXPECT_EQ(std::ranges::count(stage.texts(), "1/5"), 2);  // his armies, in the panel and on the map behind it
}

TEST_F(War, ThePlayersPanelLeadsToHisBasesArmiesAndBattles) {
    const std::pair<const char*, const char*> cases[] = {
        {"Bases", "WarFightBaseInfo"}, {"Armies", "WarFightArmyInfo"}, {"Battles", "WarFightBattleFiledInfo"}};
    for (const auto& [button, list] : cases) {
        enterWar();
        tapAt(PlayerPanel);
        tap(button);
        expect({list});
        EXPECT_FALSE(stage.shows("WarFightPlayerInfo"));  // the panel
    }
}

TEST_F(War, TheCloseButtonLeadsFromThePlayersPanelBackToTheMap) {
    enterWar();
    tapAt(PlayerPanel);
    tap("Rules");
    for (const char* dialog : {"WarFightIntro", "WarFightPlayerInfo"}) {
        expect({dialog});
        tap(Close);
        EXPECT_FALSE(stage.shows(dialog));
    }
}

TEST_F(War, ThePlayerCanSaveHisFormationsForTheWar) {
    enterWar();
    const char* const saveFormations = "d904.png";
    tap(saveFormations);
    expect({"Save your present formations for the war?"});
    agree();
    expect({"Your formations are saved."});
}

TEST_F(War, EachWarOrderCanBeExchangedFor400Food) {
    enterWar("war.orders = 5");
    tapAt(PlayerPanel);
    for (const CCPoint button : {Exchange, AllOrders}) tapAt(button);
    expect({"War orders: 5. Food: 2000"});
    tapAt(ConfirmExchange);
    EXPECT_EQ(food(), InitialFood + 5 * 400);
    expect({"5000"});  // the same number on the screen
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 0);
}

TEST_F(War, TheTypedNumberOfWarOrdersIsExchangedEvenIfTheKeyboardIsOpen) {
    G::s_worldCityBattleOrderBuy.orderCount = 30;  // enough for the exchange of 25
    const auto exchange = [this](const char* buttonWhileTyping) {
        open("WarFightPlayerInfo");
        tap(Exchange);
        stage.tap(CCPoint{200, 280});  // the number
        stage.type("25");
        if (buttonWhileTyping) stage.tap(buttonWhileTyping);
        tap("OK");
        return stage.lastSent<Packet_C2S_WorldCityExchangeFood>().orders;
    };
    EXPECT_EQ(exchange(nullptr), 25u);
    EXPECT_EQ(exchange(Minus), 24u);
}

TEST_F(War, ASecondExchangeOfWarOrdersWorksEvenIfTheFirstReplyArrivesMeanwhile) {
    enterWar("war.orders = 5");
    tapAt(PlayerPanel);
    stage.moveServer(1);
    const auto exchangeOneOrder = [this](float hesitation) {
        stage.tap(Exchange);
        stage.run(hesitation);
        stage.tap(ConfirmExchange);
        stage.run(0.4f);
    };
    exchangeOneOrder(0.4f);
    exchangeOneOrder(3);
    stage.settle();
    expect({"3800"});  // his food: he had 3000, and each order has brought 400
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 5 - 2);
}

TEST_F(War, TheRulesOfTheWarShowHowLongItLasts) {
    enterWar("war.ends = now() + (60 + 2) * 60 + 5");
    tapAt(PlayerPanel);
    tap("Rules");
    expect({"Time left: ", "01", " h ", "02", " min "});
    stage.run(60 + 5);
    EXPECT_FALSE(stage.shows("02"));
}

TEST_F(War, DesertingALordForTheThirdTimeCosts150Gold) {
    enterWar("war.betrayals = 2 " + hasGold(150));
    desertLord();
    EXPECT_EQ(gold(), 0);
}

TEST_F(War, AfterDesertingHisLordThePlayerCanServeAnotherOne) {
    enterWar();
    desertLord();
    tap("Serve him");
    expect({"Xi: might -25%, food -25%. Serve Xi?"});  // Xi is strong, so his followers get a penalty
    agree();
    waitForUpdate();
    EXPECT_EQ(ownLord(), Xi);
    EXPECT_EQ(G::s_worldCityList.cities.size(), NumberOfCities);  // the map is loaded again
}

TEST_F(War, APlayerWithArmiesCannotDesertHisLord) {
    enterWithArmy();
    tapAt(PlayerPanel);
    tap("Rules");
    tap("Desert");
    expect({"Dismiss your armies and reserves first."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldCityBetrayalMaster>());
}

TEST_F(War, IfTheChosenLordHasJustFallenTheNextLordIsOffered) {
    enterWar("war.lord = 0");
    // Bei loses all his cities, so he falls. The game doesn't know this yet.
    stage.server("for _, city in ipairs(war.cities) do if city.lord == Bei then city.lord = Xi end end");
    tap("Serve him");
    agree();
    EXPECT_EQ(ownLord(), 0u);  // none
    expect({"Xi: 50 followers"});
}

TEST_F(War, TheCitiesAreLoadedAgainIfTheRequestToDesertALordIsLost) {
    enterWar();
    stage.server("unanswered(C_2_S_WORLD_CITY_BETRAYAL_MASTER)");
    desertLord();
    ASSERT_TRUE(G::s_worldCityList.cities.empty());  // a deserter's game forgets the war
    EXPECT_TRUE(happensWithin(Timeout, [] { return G::s_worldCityList.cities.size() == NumberOfCities; }));
}

TEST_F(War, ADeserterCanChooseAnotherLordEvenIfTheReplyIsLost) {
    enterWar();
    stage.server("on(C_2_S_WORLD_CITY_BETRAYAL_MASTER, worldWar.leaveLord)");  // without a reply
    desertLord();
    ASSERT_TRUE(happensWithin(Timeout, [&] { return stage.shows("WarFightMasterChooseLayer"); }));
    tapAt({205, 230});  // selects Nan
    tap("Serve him");
    agree();
    waitForUpdate();
    EXPECT_EQ(ownLord(), Nan);
    EXPECT_EQ(G::s_worldCityList.cities.size(), NumberOfCities);  // the map is loaded again
}

TEST_F(War, TheWarMapOpensEvenIfTheFirstRequestForItIsLost) {
    lose(stage, C_2_S_WORLD_CITY_MAP_ENTER);
    enterWar();
    ASSERT_FALSE(stage.shows("WarFightUILayer"));
    EXPECT_TRUE(happensWithin(Timeout, [&] { return stage.shows("WarFightUILayer"); }));
    EXPECT_EQ(G::s_worldCityList.cities.size(), NumberOfCities);
}

TEST_F(War, TheArmiesAreLoadedEvenIfTheFirstRequestForThemIsLost) {
    lose(stage, C_2_S_WORLD_CITY_ARMY_INFO);
    enterWithArmy();
    ASSERT_FALSE(army(1));
    EXPECT_TRUE(happensWithin(Timeout, [] { return army(1); }));
}

TEST_F(War, BasesAndBattlesAreRequestedAgainOnceThePlayerServesALord) {
    enterWar();
    forgetWar();
    // The first requests get no reply, so the game still waits for them when it must send new ones.
    arrives(
        "unanswered({C_2_S_WORLD_CITY_BASE_INFO, C_2_S_WORLD_CITY_ARMY_INFO, C_2_S_WORLD_CITY_BATTLE_FIELD_INFO}) "
        "war.lord = 0 worldWar.sendPlayer()");
    stage.run(1);
    stage.sent.clear();
    arrives("war.lord = Bei worldWar.sendPlayer()");
    stage.run(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_WorldCityBaseInfo>() && stage.hasSent<Packet_C2S_WorldCityFieldInfo>());
}

TEST_F(War, ChoosingALordClosesTheSelectionEvenIfThePlayerAlreadyServesOne) {
    enterWar("war.lord = 0");
    stage.server("war.lord = Bei");  // the game doesn't know this yet
    tap("Serve him");
    agree();
    stage.run(2);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    expect({"WarFightUILayer"});
    EXPECT_EQ(ownLord(), Bei);
}

TEST_F(War, TheMapShowsTheScourgesEvenIfItOpensAfterTheirListHasArrived) {
    enterWar("war.scourges = {{city = Jinzu, event = 5}}");
    enterWar("worldWar.sendScourges = function() end");  // the server doesn't send the list again
    EXPECT_TRUE(hasMarker(ScourgeMarker));
}

TEST_F(War, ALordStaysSelectedEvenIfTheSameListOfLordsArrivesAgain) {
    enterWar("war.lord = 0");
    tapAt({205, 230});  // selects Nan
    ASSERT_TRUE(stage.shows("Nan: 40 followers"));
    EXPECT_FALSE(stage.mentions("Bei: "));           // the lord who was selected before
    arrives("asks(C_2_S_WORLD_CITY_ALIVE_MASTER)");  // the list of lords
    expect({"Nan: 40 followers"});
}

TEST_F(War, TheOpenLordSelectionRemovesTheLordWhomThePlayerHasLeft) {
    enterWar("war.lord = 0");  // he has just left Bei, but the reply is still on its way
    ASSERT_TRUE(stage.shows("Bei: 40 followers"));
    arrives(sendsDesertion());  // the reply
    stage.run(0.1f);
    expect({"Xi: 50 followers"});  // the first of the other lords
}

// The player has left his lord and hasn't chosen a new one yet. If the former lord falls now, the player must stay in
// the war.
TEST_F(War, ThePlayerStaysInTheWarWhenHisFormerLordFalls) {
    enterWar(BaseInJinzu);
    openFields(Jinzu);  // this map must close when he deserts his lord
    desertLord();
    stage.run(1);
    ASSERT_TRUE(stage.shows("Xi: 50 followers"));  // he can choose a new lord
    arrives(sendsFall(Bei, Xi));
    stage.run(1);
    expect({"Bei has fallen to Xi"});
    EXPECT_FALSE(stage.shows("Your lord has fallen."));
}

TEST_F(War, ThePlayersFormerLordIsOfferedAgainInTheNextWar) {
    enterWar();
    arrives(sendsDesertion() + sendsEndOfWar(Xi));
    enterWar("war.lord = 0");
    expect({"Bei: 40 followers"});  // the former lord
}

TEST_F(War, TheOpenLordSelectionShowsALordsNewBonus) {
    enterWar("war.lord = 0");
    ASSERT_TRUE(stage.shows("Food 0%"));
    arrives(sendsWeaknessOfBei);
    stage.run(0.1f);
    expect({"Bei: 7 followers", "Food +25%"});
}

TEST_F(War, TheLordsBonusIsShownEvenIfTheServerSendsItLate) {
    enterWar();
    G::s_worldCityUpdateMasterPower = {};  // as if the server hadn't sent the bonus yet
    G::s_worldCityIsShowMsg = true;        // the player hasn't been told about the bonus yet
    forgetWar();
    arrives("worldWar.sendPlayer()");
    stage.run(1);
    arrives(sendsWeaknessOfBei);
    stage.run(0.6f);
    expect({"UI/QT070_0005.png"});  // an arrow that points up
    expect({"Bei: Underdog. Food +25%, might +14%."});
}

TEST_F(War, WeakLordsGetABonusAndMightyLordsAPenalty) {
    // A weak lord gets half of his deviation as yield, and 30% of it as strength. A mighty lord loses all of it.
    // Decimals are cut off, for example those of 14.99…%.
    const struct {
        double deviation;
        const char *yield, *strength;
    } cases[] = {
        {0, "0%", "0%"}, {0.2, "-19%", "-19%"}, {-0.5, "+25%", "+14%"}, {-1, "+50%", "+30%"}, {1.5, "-100%", "-100%"}};
    for (const auto& one : cases) {
        G::s_worldCityUpdateMasterPower.lords = {{one.deviation}};
        EXPECT_EQ(Power::percent(Power(Bei).yield), one.yield);
        EXPECT_EQ(Power::percent(Power(Bei).strength), one.strength);
    }
}

TEST_F(War, ALordWithoutDataFromTheServerHasNoBonus) {
    G::s_worldCityUpdateMasterPower.lords = {{.deviation = -0.5}};  // only Bei
    EXPECT_EQ(Power(Xi).yield, 1);
}

TEST_F(War, EachPageOfTheRankingShowsTenRanks) {
    enterWar();
    tap(Ranking);
    tap("All lords");
    const char *const previousPage = "d360.png", *const nextPage = "d361.png";
    tap(nextPage);
    expect({"2/8", "11", "20"});
    tap(previousPage);
    expect({"1/8", "1", "10"});
    EXPECT_FALSE(stage.shows("20"));
}

TEST_F(War, TheRankingFirstShowsOnlyTheFollowersOfThePlayersLord) {
    enterWar("war.contribution = 47");  // his fame. Ten others have more
    tap(Ranking);
    expect({"1/2"});              // pages
    expect({"11", "47"});         // his own rank and fame
    expect({"Zheng He", "500"});  // the best follower of Bei, and his fame
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityRankList>().lordId, Bei);
    tap("All lords");
    expect({"1/8"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityRankList>().lordId, 0u);  // all lords
}

TEST_F(War, TheAllLordsTabShowsItsRankingEvenIfTheServerIsSlow) {
    enterWar();
    forgetWar();
    stage.sent.clear();
    stage.moveServer(1);
    stage.server("worldWar.sendPlayer()");
    // The map requests a ranking for itself. The player opens the ranking shortly before that reply arrives.
    for (int i = 0; i < 300 && !stage.hasSent<Packet_C2S_WorldCityRankList>(); ++i) stage.frame();
    stage.run(0.7f);
    stage.tap(Ranking);
    for (int i = 0; i < 300 && stage.shows("*/*"); ++i) stage.frame();  // until the number of pages has arrived
    stage.tap("All lords");
    stage.run(3);
    expect({"1/8"});  // The ranking of the player's lord has only two pages.
}

TEST_F(War, IfTheWarEndsWhileThePlayerIsOnABattlefieldHeSeesHisReward) {
    enterWar(FirstInTheRanking);
    tapCity(Jinzu);
    tap("Watch");
    stage.server("war.ends = now()");
    ASSERT_TRUE(appears("WarFightReward"));
    expect({"4000", VictoryTitle});  // merit for the first rank
    tap("Close");
    EXPECT_TRUE(appears("CCMainCtiyScene"));
}

TEST_F(War, TheRewardForTheWarCanBeClaimedInTheMainCity) {
    enterWar(FirstInTheRanking + "war.ends = now()");
    ASSERT_TRUE(appears("WarFightReward"));
    tap("Close");
    stage.run(3);
    const int64_t before = G::charInfo.merit;
    tap(RewardIcon);
    agree();
    expect({"The reward is yours!"});
    EXPECT_EQ(G::charInfo.merit, before + 4000);  // for the first rank
}

TEST_F(War, TheRewardForTheWarStillNamesThePlayersLordAfterANewLogin) {
    enterWar(FirstInTheRanking + "war.ends = now()");
    stage.run(2);
    logIn("veteran");
    open("CCMainCtiyScene");
    stage.run(2);
    tap(RewardIcon);
    expect({"Bei, rank 1: 4000 merit"});
}

TEST_F(War, OnlyOneRewardWindowIsOpenEvenIfTheEndOfTheWarIsAnnouncedTwice) {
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

TEST_F(War, ThePlayerReturnsToTheMainCityWhenHisLordFalls) {
    enterWar();
    arrives(sendsFall(Dong, Xi));
    stage.run(0.6f);
    expect({"Dong has fallen to Xi"});
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    agree();  // closes the message that his lord has fallen
    EXPECT_TRUE(appears("CCMainCtiyScene"));
}

TEST_F(War, WhenHisLordFallsThePlayerLeavesAllScreensOfTheWarWithOneTap) {
    enterWar();
    openFields(Jinzu);
    CCDirector::shared().pushScene(make<WarFightBattleFieldScene>(Jinzu));
    stage.run(1);
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    ASSERT_TRUE(stage.shows("Your lord has fallen."));
    agree();
    EXPECT_TRUE(appears("CCMainCtiyScene"));
}

TEST_F(War, ThePlayerReturnsToTheMainCityEvenIfAnotherLordFallsAfterHisOwn) {
    enterWar();
    openFields(Jinzu);
    arrives(sendsFall(Bei, Xi));
    stage.run(0.6f);
    ASSERT_TRUE(stage.shows("Your lord has fallen."));
    arrives(sendsFall(Dong, Xi));
    agree();
    EXPECT_TRUE(appears("CCMainCtiyScene"));
}

TEST_F(War, ANoteThatArrivesAsThePlayerLeavesTheMapIsShownWhenHeReturns) {
    const auto notesOnMap = [this] { return std::ranges::count(stage.texts(), "Note"); };
    enterWar();
    const auto before = notesOnMap();
    tapCity(Jinzu);
    arrives(sendsNotes({note(Heli, "Wu", "Hold it")}));
    tap("Fields");
    tap("Back");
    waitForUpdate();
    EXPECT_EQ(notesOnMap(), before + 1);
}

TEST_F(War, TheBattlefieldAnnouncesALordsFallThatHappenedJustBeforeItOpened) {
    enterWar();
    tapCity(Jinzu);
    arrives(sendsFall(Dong, Xi));
    tap("Watch");
    stage.run(0.6f);
    expect({"Dong has fallen to Xi"});
}

TEST_F(War, TheBattlefieldNoLongerShowsFightersWhoLeftWhileItWasHidden) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    tap("Watch");
    stage.run(1);
    const std::string foremost = Packet_S2C_WorldCityBattlePlayer::s_bySide[0].line.at(0).name.str();
    EXPECT_TRUE(stage.shows(foremost));
    CCDirector::shared().pushScene(make<CCScene>());  // hides the battlefield
    stage.run(1);
    stage.server("table.remove(war.battles[1].sides[1], 1)");
    CCDirector::shared().popScene();
    stage.run(1);
    EXPECT_FALSE(stage.shows(foremost));
}

TEST_F(War, TheFightersDisappearEvenIfTheBattleEndsWhileTheGameIsInTheBackground) {
    enterWar();
    tapCity(Linzi);
    tap(DeclareBattle);
    stage.server("war.battles[1].starts = now() + 5");
    tap("Watch");
    std::vector<std::string> attackers;
    for (const auto& one : Packet_S2C_WorldCityBattlePlayer::s_bySide[0].line) attackers.push_back(one.name.str());
    ASSERT_FALSE(attackers.empty());
    EXPECT_TRUE(std::ranges::all_of(attackers, [this](auto& name) { return stage.shows(name); }));
    for (int seconds = 0; seconds < 60; ++seconds) {  // the server runs, but the game draws no frames
        Clock::advance(1);
        stage.answer();
    }
    stage.run(1);
    EXPECT_EQ(stage.atServer("#war.battles"), "0");
    EXPECT_TRUE(std::ranges::none_of(attackers, [this](auto& name) { return stage.shows(name); }));
    const auto isClock = [](const std::string& text) { return text.starts_with("Fighting"); };
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), isClock));
}

TEST_F(War, TheLordSelectionOpensEvenIfTheListOfLordsArrivesLate) {
    enterWar();
    forgetWar();
    arrives("war.lord = 0 worldWar.sendPlayer()");
    stage.run(1);
    EXPECT_FALSE(stage.shows("WarFightMasterChooseLayer"));
    arrives("asks(C_2_S_WORLD_CITY_ALIVE_MASTER)");  // the list of lords
    stage.run(1);
    expect({"WarFightMasterChooseLayer"});
}

// A second finger rests on another lord, and lifts while the question is open.
TEST_F(War, ThePlayerServesTheLordInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    enterWar("war.lord = 0");
    constexpr CCPoint other{203, 322};
    stage.touchDown(other, 1);
    tap("Serve him");
    stage.touchUp(other, 1);
    stage.run(0.3f);
    expect({"Do you want to serve Bei?"});
    agree();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldCityMasterChoose>().lordId, Bei);
}

TEST_F(War, ANewBaseIsAddedToItsOwnCityEvenIfAnotherCityIsOpenMeanwhile) {
    enterWar();
    openFields(Heli);
    const Packet_S2C_WorldCityCommonBaseCreate founded{.lordId = Bei, .cityId = Jinzu, .pointId = Camp, .food = 2800};
    arrives(sends(S_2_C_WORLD_CITY_COMMON_BASE_CREATE, founded));
    EXPECT_TRUE(base(Jinzu));
    EXPECT_EQ(food(), 2800);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, 0u);  // the player has no base in the open city, Heli
}

TEST_F(War, ABaseReturnsToTheCampIfAnotherPlayerTakesItsResourcePoint) {
    enterWar(BaseInJinzu);
    openFields(Jinzu);
    arrives(sendsBaseMove(G::accinfo.roleName, Camp, Mine));
    EXPECT_EQ(base(Jinzu)->pointId, Mine);
    arrives(sendsBaseMove("Wu", Camp, Mine));
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, Camp);
    EXPECT_EQ(base(Jinzu)->pointId, Camp);
}

TEST_F(War, TheBasesOfOtherPlayersDoNotMoveThePlayersBase) {
    enterWar(BaseInJinzu);
    openFields(Jinzu);
    const size_t heldBefore = G::s_worldCityEnter.points.size();
    arrives(sendsBaseMove("Wu", Camp, Mine));
    EXPECT_EQ(G::s_worldCityEnter.points.size(), heldBefore + 1);  // Wu holds the mine, but nobody holds the camp
    const Packet_S2C_WorldCityDropBaseNotify liLeaves{Bei, Jinzu, Camp, "Li", OwnServer};
    arrives(sends(S_2_C_WORLD_CITY_DROP_BASE_NOTIFY, liLeaves));
    ASSERT_TRUE(base(Jinzu));
    EXPECT_EQ(base(Jinzu)->pointId, Camp);
}

TEST_F(War, APlayerWhoMovesToAnotherResourcePointLosesTheOldOne) {
    enterWar();
    openFields(Jinzu);
    const size_t heldBefore = G::s_worldCityEnter.points.size();
    arrives(sendsBaseMove("Wu", Camp, Mine));  // nobody holds the camp
    arrives(sendsBaseMove("Wu", Mine, SecondFarm));
    EXPECT_EQ(G::s_worldCityEnter.points.size(), heldBefore + 1);  // Wu holds one more point, not two
    const auto* held = findIn(G::s_worldCityEnter.points, &WorldCityResInfo::pointId, SecondFarm);
    ASSERT_TRUE(held);
    EXPECT_EQ(held->holderName.str(), "Wu");
}

TEST_F(War, TheButtonToFoundABaseStaysAfterTheServerRefusesABase) {
    enterWar();
    openFields(Jinzu);
    stage.server(on(C_2_S_WORLD_CITY_BASE_CREATE, refuses));
    tap("Found base");
    agree();
    expect({"That is not possible now."});
    stage.run(1);
    expect({"Found base"});
}

TEST_F(War, TheButtonToFoundABaseDisappearsIfThePlayerAlreadyHasOneThere) {
    enterWar();
    openFields(Jinzu);
    stage.server(BaseInJinzu);  // without telling the game
    stage.moveServer(0.7f);     // The list of his bases arrives some time after the refusal.
    tap("Found base");
    agree();
    stage.run(3);
    EXPECT_EQ(G::s_worldCityEnter.ownPointId, Camp);
    EXPECT_TRUE(base(Jinzu));
    EXPECT_FALSE(stage.shows("Found base"));
}

TEST_F(War, RepairsAndAttacksChangeTheWallEvenIfThePlayerIsOnTheBattlefield) {
    enterWar("war.cities[Jinzu].defence = 5000");
    tapCity(Jinzu);
    tap("Watch");
    arrives(sendsPlot(WorldWar::Plot::Repair, Jinzu));  // adds 5 points
    const Packet_S2C_WorldCityBattleAttackWall attack{
        .name = "Wu", .serverId = OwnServer, .generalId = 1, .damage = 100};
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, attack));
    tap("Leave");
    waitForUpdate();
    EXPECT_EQ(city(Jinzu)->defence, 5000 + 5 - 100);
}

TEST_F(War, WarPlotsOfOtherPlayersDamageAndRepairTheWallOfACity) {
    enterWar("war.cities[Jinzu].defence = 2002");
    arrives(sendsPlot(WorldWar::Plot::Fire, Jinzu));
    // A fire removes 5 points, but it always leaves a fifth of the wall. The whole wall has 10000 points.
    EXPECT_EQ(city(Jinzu)->defence, 2000);
    arrives(sendsPlot(WorldWar::Plot::Repair, Jinzu));
    EXPECT_EQ(city(Jinzu)->defence, 2000 + 5);
    EXPECT_EQ(city(Jinzu)->plot2Count, 1);  // repairs become more expensive after ten
}

TEST_F(War, MarkersOnTheMapShowWhichCitiesAreDamagedOrAtWar) {
    enterWar();
    constexpr const char *Damaged = "QT051", *Ruined = "QT049", *OwnCityAtWar = "QT043", *OtherCityAtWar = "QT042";
    const struct {
        int defence;   // of 10000
        int inBattle;  // only 1 stands for a battle
        Lord owner;
        std::vector<const char*> markers;
    } cases[] = {{7501, 0, Bei, {}},
                 {7500, 1, Bei, {Damaged, OwnCityAtWar}},
                 {3001, 1, Xi, {Damaged, OtherCityAtWar}},
                 {3000, 2, Xi, {Ruined}}};
    for (WorldCityInfo& one : G::s_worldCityList.cities) one.defence = 10000;  // no other city has a marker
    for (const auto& [defence, inBattle, owner, markers] : cases) {
        city(Jinzu)->defence = uint16_t(defence);
        city(Jinzu)->inBattle = uint8_t(inBattle);
        city(Jinzu)->ownerLord = uint8_t(owner);
        waitForUpdate();
        for (const char* marker : {Damaged, Ruined, OwnCityAtWar, OtherCityAtWar})
            EXPECT_EQ(hasMarker(marker), std::ranges::count(markers, marker) > 0) << marker << " " << defence;
    }
}

TEST_F(War, AMarkerOnTheMapShowsTheLevelOfAScourge) {
    enterWar();
    const char* const levels[] = {"QT100", "QT101", "QT102"};
    constexpr int Unknown = 3;
    // The events 1 to 3 have the first level, 4 to 6 the second, and 7 to 9 the third.
    for (const auto& [event, level] : {std::pair{1u, 0}, {3u, 0}, {4u, 1}, {6u, 1}, {7u, 2}, {9u, 2}, {10u, Unknown}}) {
        arrives(sends(S_2_C_WORLD_CITY_SCOURGE_INFO,
                      Packet_S2C_WorldCityScourgeInfo{.scourges = {{.cityId = Jinzu, .eventId = event}}}));
        waitForUpdate();
        EXPECT_TRUE(hasMarker(ScourgeMarker));
        for (int i = 0; i < 3; ++i) EXPECT_EQ(hasMarker(levels[i]), i == level) << event;
    }
}

TEST_F(War, TheMarkerOfAScourgeDisappearsWhenThePlayerDefeatsItWithGold) {
    enterWar("war.orders = 50 war.scourges = {{city = Jinzu, event = 1}}");
    EXPECT_TRUE(hasMarker(ScourgeMarker));
    arrives(sends(S_2_C_WORLD_CITY_BATTLE_SCOURGE, Packet_S2C_WorldCityBattleScourge{.cityId = Jinzu, .withGold = 1}));
    waitForUpdate();
    EXPECT_FALSE(hasMarker(ScourgeMarker));
    EXPECT_EQ(G::s_worldCityBattleOrderBuy.orderCount, 50 - 20);  // he pays with war orders, too
}

TEST_F(War, AReserveArmyTakesThePlaceOfADismissedOne) {
    enterWar(Army1InJinzu + Reserve3InJinzu + "war.reserves[1].target = Heli");
    arrives(sendsDismissal(*army(1), reserve(3)));
    EXPECT_FALSE(army(1) || reserve(3));
    ASSERT_TRUE(army(3));
    EXPECT_EQ(army(3)->targetCityId, Heli);
}

}  // namespace
