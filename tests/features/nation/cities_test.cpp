// Tests the cities of the world map and the fields around them: how a player moves, invests, harvests and conquers.
#include "engine/Clock.h"
#include "engine/Touches.h"
#include "features/nation/CWorldInfoDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "state/nation_politics.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

constexpr int Bellmoor = 7;                // the id of this city, where a player without a country chooses one
constexpr char CityArea[] = "CAreaScene";  // shows the surroundings of a city after the player has moved there

// A player without a country chooses one and moves to Bellmoor.
struct CountryChoice : VeteranTest {
    enum Country : uint8_t { Shu = 1, Wu, Wei };
    CountryChoice() {
        arrives("player.country = 0 sendCharacter()");
        G::worldIndex = Bellmoor;  // as if he had selected this city on the map
    }
    static std::string sendsChoice(Country country) {
        return sends(S_2_C_SELECT_RES, Packet_S2C_SelectCountryRes{.country = country});
    }
    static constexpr const char *ChooseShu = "c35_1.png", *ChooseWei = "c36_1.png", *WeiIsChosen = "c36_2.png",
                                *LetTheGameChoose = "c38_1.png";
};

TEST_F(CountryChoice, APlayerWhoLetsTheGameChooseGets280GoldAndMovesToBellmoor) {
    open("CSelectCountryDialog");
    const uint32_t gold = G::charInfo.gold;
    tap("OK");                            // he hasn't selected a country
    EXPECT_EQ(G::charInfo.country, Wei);  // the country that the server prefers
    EXPECT_EQ(G::charInfo.gold, gold + 280);
    EXPECT_EQ(G::charInfo.worldId, Bellmoor);
    expect({CityArea});
}

TEST_F(CountryChoice, ARefusedMoveLeavesThePlayerInTheOldCity) {
    const int home = G::charInfo.worldId;
    const Packet_S2C_MoveinRes refusal{.worldId = 0};
    open("CSelectCountryDialog", on(C_2_S_AREA_MOVECITY, sends(S_2_C_MOVEIN_RES, refusal)));
    tap("OK");
    stage.run(2);  // long enough to move
    EXPECT_EQ(G::charInfo.worldId, home);
    expect({"CSelectCountryDialog", "That cannot be done."});
}

TEST_F(CountryChoice, AMoveCanBeRepeatedIfTheRequestIsLost) {
    open("CSelectCountryDialog");
    lose(stage, C_2_S_AREA_MOVECITY);
    tap("OK");
    stage.run(Timeout);
    tap("OK");
    expect({CityArea});
}

TEST_F(CountryChoice, ThePlayerMovesEvenIfTheReplyAboutHisCountryIsLate) {
    open("CSelectCountryDialog", "unanswered(C_2_S_SELECT_COUNTRY)");
    tap("OK");
    stage.run(Timeout);
    EXPECT_FALSE(stage.shows("CCProgress"));  // the wait indicator, which blocks the screen
    arrives(sendsChoice(Shu));
    stage.settle();  // the game requests the move, and the server replies
    EXPECT_EQ(G::charInfo.country, Shu);
    expect({CityArea});
}

TEST_F(CountryChoice, ThePlayerJoinsACountryEvenIfTheDialogClosesBeforeTheReply) {
    open("CSelectCountryDialog", "unanswered(C_2_S_SELECT_COUNTRY)");
    tap("OK");
    stage.run(Timeout);
    tap(CloseDialog);
    arrives(sendsChoice(Shu));
    EXPECT_EQ(G::charInfo.country, Shu);
}

TEST_F(CountryChoice, TheSuccessMessageNamesTheJoinedCountryNotTheOneSelectedNow) {
    const std::string keepsDialogOpen = "unanswered(C_2_S_AREA_MOVECITY)";  // it closes when the player has moved
    open("CSelectCountryDialog", "unanswered(C_2_S_SELECT_COUNTRY) " + keepsDialogOpen);
    tap(ChooseShu);
    expect({"Shu"});
    tap("OK");
    stage.run(Timeout);
    tap(LetTheGameChoose);
    arrives(sendsChoice(Shu));
    expect({"You serve Shu now."});
    EXPECT_FALSE(stage.shows("280 "));  // the gold for those who let the game choose
}

TEST_F(CountryChoice, TheSelectedCountryStaysMarkedWhenTheFingerSlidesOffIt) {
    open("CSelectCountryDialog");
    tap(ChooseWei);
    stage.touchDown(stage.placeOf(WeiIsChosen));
    stage.touchMove({20, 20});
    stage.touchUp({20, 20});
    expect({WeiIsChosen});
}

// The map of the world, where the player selects a city and moves there with his own city.
struct WorldMap : PlayerTest {
    void openMap() {
        open("CWorldScene");
        stage.run(3);  // until the map has faded in
    }
    // Scrolls the map with a finger.
    void scroll(CCPoint from, CCPoint to) {
        dragVia(from, {(from.x + to.x) / 2, (from.y + to.y) / 2}, to);
        stage.run(2);
    }
    // Taps a button that opens another scene, and waits until this has faded in.
    void go(const char* button) {
        tap(button);
        stage.run(3);
    }
};

TEST_F(WorldMap, ButtonsLeadFromTheCityToTheMapAndBack) {
    const char *const toTheMap = "f63.png", *const toTheCity = "f55.png";
    open("CCMainCtiyScene");
    stage.run(3);  // until the city has faded in
    go(toTheMap);
    expect({"CWorldScene"});
    go(toTheCity);
    expect({"CCMainCtiyScene"});
}

TEST_F(WorldMap, APlayerWithoutACountryChoosesOneWhenHeMovesIntoACity) {
    logIn("wanderer");
    openMap();
    scroll({200, 140}, {500, 330});  // to Bellmoor
    tap("Bellmoor");
    tap("Move in");
    tap(CountryChoice::ChooseShu);
    go("OK");
    EXPECT_EQ(G::charInfo.country, CountryChoice::Shu);
    EXPECT_EQ(G::charInfo.worldId, Bellmoor);
    expect({CityArea});
}

TEST_F(WorldMap, APlayerWhoHasPassedTheFirstCampaignCanMoveToRiverbend) {
    constexpr int riverbend = 2;
    arrives("local campaign, lastArmy = 1, 83 passArmy(campaign, lastArmy)");
    G::buildings[0]->level = 60;  // the highest level for which Riverbend is open
    openMap();
    scroll({400, 200}, {400, 340});  // to Riverbend
    tap("Riverbend");
    go("Move in");
    expect({CityArea});
    EXPECT_EQ(G::charInfo.worldId, riverbend);
    EXPECT_NEAR(G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].left(), 3600, 10);  // until he can move again
}

// Each city of the world limits the level of the player's main hall.
struct MainHall : PlayerTest {
    void openMainHall(int level) {
        arrives("local mainHall = 0 building(mainHall).level = " + std::to_string(level) + " sendCity()");
        open("CCMainCtiyScene");
        stage.run(3);
        tap(("Lv" + std::to_string(level)).c_str());  // no other building has this level
    }
    void levelUp() {
        tap("Level up");
        Clock::advance(4 * 3600);  // until the builder has finished
        stage.run(0.2f);
    }
};

TEST_F(MainHall, GrowsOnlyToLevel40InTheFirstCity) {
    openMainHall(39);
    levelUp();
    EXPECT_EQ(G::mainLevel(), 40);
    levelUp();
    EXPECT_EQ(G::mainLevel(), 40);
    expect({"CCCityMoveGuideDialog", "Dunmere"});  // suggests to move to this larger city
}

TEST_F(MainHall, GrowsBeyondLevel40InALargerCity) {
    arrives("local riverbend = 2 player.world = riverbend sendCharacter()");
    openMainHall(40);
    levelUp();
    EXPECT_EQ(G::mainLevel(), 41);
}

// The dialog of a city on the world map. The player invests in the city where he lives. Some other cities belong to
// legions. If a city belongs to the player's legion, "Red Banner", he can harvest 6240 silver there, six times a day.
// "5/6" means that he can harvest five more times today.
struct CityDialog : VeteranTest {
    void openCity(int cityId, const std::string& before = "") {
        arrives(before + " asks(C_2_S_WORLD_DATA)");
        G::worldIndex = cityId;
        addToScene(make<CWorldInfoDialog>());
        stage.run(0.3f);
    }
    // The server sends the data of a city again.
    void sendCity(int cityId) { arrives("asks(C_2_S_WORLD_AREA_INFO, u32(" + std::to_string(cityId) + "))"); }

    static constexpr int OwnLegionsCity = 27, CranesCity = 30, AnotherCity = 31;
    static constexpr const char* InvestmentDialog = "CWorldDevDialog";
    // For the server, the player has harvested the city of his legion this often today. The game doesn't know it yet.
    static std::string hasHarvested(int times) {
        return "player.worldCities[" + std::to_string(OwnLegionsCity) + "].taken = " + std::to_string(times);
    }
};

TEST_F(CityDialog, TheMoveInButtonWorksOnceTheWaitingTimeIsOver) {
    openCity(Bellmoor, "player.country = 0 sendCharacter()");
    G::buildings[0]->level = 20;  // the main building of a new player, because Bellmoor is for them
    G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].start(2);
    stage.run(0.2f);  // until the dialog has noticed the new level
    tap("Move in");
    EXPECT_FALSE(stage.shows("CSelectCountryDialog"));
    expect({"Move"});  // the caption of the countdown
    stage.run(2);
    tap("Move in");
    expect({"CSelectCountryDialog"});  // a player without a country chooses one first
}

TEST_F(CityDialog, TheEnterButtonShowsTheSurroundingsOfTheCity) {
    openCity(G::charInfo.worldId);
    tap("Enter");
    stage.run(2);
    expect({CityArea});
}

TEST_F(CityDialog, AnInvestmentCosts500000SilverAndDevelopsTheCity) {
    openCity(G::charInfo.worldId);
    expect({"Foxhaven", "Trade", "1000/10000"});  // the city and its development
    expect({"Prosperity", "4500/12000"});
    G::charInfo.silver = 499999;
    tap("Invest"), tap("OK");
    expect({"500000", "You do not have enough silver"});
    G::charInfo.silver = 500000;
    tap("OK");
    expect({"1100/10000"});
    EXPECT_TRUE(stage.mentions("The city has grown."));
}

TEST_F(CityDialog, AfterAnInvestmentThePlayerMustWaitBeforeHeCanInvestAgain) {
    openCity(G::charInfo.worldId);
    const CCPoint investButton = stage.placeOf("Invest");  // later, a countdown is also called "Invest"
    tap(investButton), tap("OK");
    tap(investButton);
    EXPECT_FALSE(stage.shows(InvestmentDialog));
    stage.run(1);
    EXPECT_TRUE(stage.mentions("23:59:"));  // the time until he can
}

TEST_F(CityDialog, AfterAnInvestmentThePlayerReadsWhichRewardsItBrings) {
    const uint32_t silver = 0, gold = 20;
    const Packet_S2C_InvestRes reply{.prestige = 50, .rewards = {silver, gold}};
    openCity(G::charInfo.worldId, on(C_2_S_WORLD_INVEST, sends(S_2_C_INVEST_RES, reply)));
    tap("Invest"), tap("OK");
    EXPECT_TRUE(stage.mentions("Prestige +50") && stage.mentions("Gold +20"));
    EXPECT_FALSE(stage.mentions("Silver +"));
}

TEST_F(CityDialog, ASecondInvestmentMustWaitForTheReplyToTheFirst) {
    openCity(G::charInfo.worldId);
    stage.moveServer(1);
    for (const char* button : {"Invest", "OK"}) {
        stage.tap(button);
        stage.run(0.4f);
    }
    stage.tap("Invest");
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(InvestmentDialog));
}

TEST_F(CityDialog, InvestingGoldNeedsLevel181AndVipLevel8) {
    openCity(G::charInfo.worldId);
    tap("Invest");
    const CCPoint listOfWaysToPay{230, 270};
    for (const auto& [level, vip] : {std::pair{181, 7}, {180, 8}, {181, 8}}) {
        G::buildings[0]->level = uint16_t(level);
        G::charInfo.vipLevel = uint8_t(vip);
        tap(listOfWaysToPay);
        tap("Gold");
        const bool isAccepted = level == 181 && vip == 8;
        EXPECT_EQ(stage.shows("Gold"), isAccepted);  // as the chosen way to pay
        EXPECT_EQ(stage.shows("Gold takes level 181 and VIP 8."), !isAccepted);
        stage.run(4);  // until the message has disappeared
    }
}

TEST_F(CityDialog, ThePriceOfAnInvestmentRisesWithThePlayersLevel) {
    for (const auto& [level, silver] :
         {std::pair{80, "50000"}, {81, "100000"}, {150, "100000"}, {151, "200000"}, {180, "200000"}, {181, "500000"}}) {
        G::buildings[0]->level = level;
        open(InvestmentDialog);
        EXPECT_TRUE(stage.shows(silver)) << level;
        tap("Cancel");
    }
}

TEST_F(CityDialog, AHarvestInTheLegionsCityBringsTheShownSilver) {
    openCity(OwnLegionsCity, "player.silver = 0 sendStocks()");
    expect({"6240", "6/6"});  // the silver of a harvest, and how many are left today
    tap("Harvest");
    expect({"5/6"});
    EXPECT_EQ(G::charInfo.silver, 6240u);
}

TEST_F(CityDialog, TheLeaderOfALegionCanHarvestEightTimesADay) {
    openCity(OwnLegionsCity, "rowOf(player.guild.members, player.id, 'id').post = 0 greet()");
    expect({"8/8"});
    for (int i = 0; i < 8; ++i) tap("Harvest");
    expect({"0/8"});
}

TEST_F(CityDialog, ADoubleTapOnTheHarvestButtonHarvestsTheCityOnlyOnce) {
    openCity(OwnLegionsCity);
    stage.tap("Harvest");
    tap("Harvest");
    expect({"5/6"});  // harvests left
}

TEST_F(CityDialog, ARefusedHarvestUpdatesTheNumberOfHarvestsLeft) {
    openCity(OwnLegionsCity);
    expect({"6/6"});
    stage.server(hasHarvested(6));
    tap("Harvest");
    expect({"That cannot be done.", "0/6"});
    tap("Harvest");
    EXPECT_EQ(stage.timesSent<Packet_C2S_GainWorldResBenefit>(), 1);
}

TEST_F(CityDialog, TheNumberOfHarvestsLeftNeverFallsBelowZero) {
    openCity(OwnLegionsCity);  // the server creates the data of the city
    tap(CloseDialog);
    openCity(OwnLegionsCity, hasHarvested(8));  // when he still led his legion. The leader has eight harvests a day
    expect({"0/6"});
}

TEST_F(CityDialog, ACityThatTheLegionGivesUpShowsWhatItWouldYield) {
    openCity(OwnLegionsCity);
    tap("Give up"), tap("OK");
    expect({"6240 when held"});
}

TEST_F(CityDialog, MessagesAboutOtherCitiesAreIgnored) {
    openCity(OwnLegionsCity);
    expect({"6/6"});     // harvests left
    sendCity(Bellmoor);  // belongs to no legion, so it has no harvests
    expect({"6/6"});
}

TEST_F(CityDialog, ALateReplyAboutOneCityAddsNoHarvestButtonToAnother) {
    stage.moveServer(0.5);
    openCity(OwnLegionsCity);
    stage.tap(CloseDialog);
    G::worldIndex = G::charInfo.worldId;
    addToScene(make<CWorldInfoDialog>());  // the city where the player lives, before the late reply arrives
    stage.settle();
    expect({"Enter"});  // the legion's city has no such button
    EXPECT_FALSE(stage.shows("Harvest"));
}

TEST_F(CityDialog, AnOfficerOfTheLegionCanCloseTheGateOfItsCity) {
    constexpr int ashford = 6;
    openCity(ashford);
    tap("Close");
    EXPECT_FALSE(stage.shows("CWorldInfoDialog"));
    openCity(ashford);
    expect({"Gate", "Closed"});
}

TEST_F(CityDialog, TheLegionTakesTheCityAMinuteAfterDeclaringTheAttack) {
    openCity(CranesCity);
    expect({"White Cranes", "6240"});  // the legion that holds the city, and the silver of a harvest
    tap("Attack");
    expect({"Your legion will attack."});
    stage.run(61);  // the sample server ends the fight after a minute
    EXPECT_EQ(stage.atServer("player.mails[1].text"), "Red Banner has taken the city.");
    openCity(CranesCity);
    expect({"Red Banner", "6/6"});
}

TEST_F(CityDialog, TheLegionCannotDeclareTheSameAttackTwice) {
    openCity(CranesCity);
    tap("Attack");
    tap("Attack");
    expect({"Your legion has applied already."});
}

// Checks the sample server, on which other tests rely.
TEST_F(CityDialog, TheLegionCanAttackAnotherCityAfterAVictory) {
    openCity(CranesCity);
    tap("Attack");
    stage.run(61);  // until it has taken the city
    openCity(AnotherCity);
    tap("Attack");
    expect({"Your legion will attack."});
}

TEST_F(CityDialog, ATipDisappearsEvenIfTheTouchIsCancelled) {
    openCity(G::charInfo.worldId);
    const char* const tip = "UI/a/a406.png";
    const CCPoint explainedValue{200, 198}, besideTheValues{600, 100};
    stage.touchDown(besideTheValues);
    EXPECT_FALSE(stage.shows(tip));
    stage.touchUp(besideTheValues);
    stage.touchDown(explainedValue);
    expect({tip, "Levies 140 %"});
    const int finger = 0;
    TouchDispatcher::shared().cancelled(finger);
    EXPECT_FALSE(stage.shows(tip));
}

// Lists the battles for cities: first the one for city 28, and then the one for city 29.
struct BattlesForCities : VeteranTest {};

TEST_F(BattlesForCities, TheSelectedBattleIsJoinedEvenIfAnotherDisappearsFromTheList) {
    open("CCPVPBattleDialog");
    const CCPoint battleForCity29{400, 300};
    tap(battleForCity29);
    expect({"[Red Banner] on [River Guard]"});  // the legions
    const Packet_S2C_MutiBattleMsg noBattleForCity28{.worldId = 28};
    arrives(sends(S_2_C_MUTIL_BATTLE_MSG, noBattleForCity28));
    EXPECT_FALSE(stage.shows("Salt works"));  // city 28
    tap("Join");
    // The id of a battle begins with the city.
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestMutiBattleAdd>().battleId / 100, 29u);
}

TEST_F(BattlesForCities, TheListOfCitiesStaysOpenWhenTheBattlesOfACityAreClosed) {
    open("CCPVPBattleDialog");
    tap("Salt works");
    expect({"CCPVPBattleInfo"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCPVPBattleInfo"));
    expect({"CCPVPBattleDialog"});
}

// The dialog of a farm or a mine near a city.
struct FieldDialog : VeteranTest {
    void openField(int cityId, int slot) {
        G::currWorldId = cityId;
        G::resourcePage = 1;
        G::resIndex = slot;
        open("CResDialog");
    }
    void openFieldNearHome(int slot) { openField(G::charInfo.worldId, slot); }
    // Cao Ren occupies a field for another hour. It is protected for two seconds. Its yield is doubled, so that it can
    // be plundered then.
    static std::string sendsFieldOfCaoRen(int cityId, uint8_t slot) {
        constexpr uint8_t yieldIsDoubled = 1;
        const Packet_S2C_ResOwnerInfo field{.field = {uint32_t(cityId), 1, slot},
                                            .occupation = {3600},
                                            .level = 30,
                                            .owner = "Cao Ren",
                                            .protection = {2},
                                            .flags = yieldIsDoubled};
        return sends(S_2_C_RES_OWNER_INFO, field);
    }
    // Fields around the city in which the player lives. The first is his own.
    static constexpr int OwnField = 7, FreeField = 2, AnotherFreeField = 3;
    // A field around another city, and its owner is another player.
    static constexpr int OtherCity = 8, FieldOfALord = 1;
};

TEST_F(FieldDialog, DoublingTheYieldCosts25000SilverFromLevel81) {
    openFieldNearHome(OwnField);
    // The server neither accepts nor refuses, so the button stays.
    stage.server(on(C_2_S_DOUBLE_RES_PRODUCT, "send(S_2_C_DOUBLE_RES_PRODUCT, u8(2))"));
    const struct {
        int level;
        uint32_t price;
        const char* question;
    } cases[] = {{60, 15000, "Double the yield for 15000 silver?"},
                 {61, 20000, "Double the yield for 20000 silver?"},
                 {80, 20000, "Double the yield for 20000 silver?"},
                 {81, 25000, "Double the yield for 25000 silver?"}};
    int doubled = 0;
    for (const auto& [level, price, question] : cases) {
        SCOPED_TRACE(level);
        G::buildings[0]->level = level;
        G::charInfo.silver = price - 1;
        tap("Double");
        expect({question});
        tap("OK");
        expect({"You have too little silver."});
        tap("OK");
        G::charInfo.silver = price;
        tap("Double"), tap("OK");
        EXPECT_EQ(stage.timesSent<Packet_C2S_DoubleResProduct>(), ++doubled);
    }
}

TEST_F(FieldDialog, OnlyAFieldWithADoubledYieldCanBePatrolled) {
    openFieldNearHome(OwnField);
    EXPECT_FALSE(stage.shows("Patrol"));
    tap("Double"), tap("OK");
    expect({"The field yields twice as much."});
    EXPECT_FALSE(stage.shows("Double"));
    G::charInfo.vipLevel = 2;  // from VIP level 3 on, it is free
    G::charInfo.gold = 9;
    tap("Patrol");
    expect({"Send a patrol for 10 gold?"});
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    G::charInfo.gold = 10;
    tap("Patrol"), tap("OK");
    EXPECT_FALSE(stage.shows("Patrol"));  // once is enough
}

TEST_F(FieldDialog, ThePlayerGivesUpTheShownField) {
    openFieldNearHome(OwnField);
    tap("Give up"), tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AbandonRes>().field.slot, OwnField);
    EXPECT_FALSE(stage.shows("CResDialog"));
}

TEST_F(FieldDialog, TheButtonToHoldAFieldLongerDisappearsAfterThePurchase) {
    const char* const holdLonger = "c233_1.png";
    openFieldNearHome(OwnField);
    stage.server("unanswered(C_2_S_REQUEST_RES_OWNER_INFO)");  // the new data of the field never arrives
    tap(holdLonger), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PLunderResTimeAdd>());
    EXPECT_FALSE(stage.shows(holdLonger));
    EXPECT_EQ(stage.timesSent<Packet_C2S_ResOwnerInfo>(), 2);  // when it opened, and to show the longer time
}

TEST_F(FieldDialog, AFieldYieldsTwiceAsMuchInAutumn) {
    G::resYields = {{OwnField, 60}};  // normally set by the map
    const uint8_t summer = 1, autumn = 2;
    for (const auto& [season, yield] : {std::pair{summer, "60"}, {autumn, "60 X 2"}}) {
        G::gameTime.season = season;
        openFieldNearHome(OwnField);
        EXPECT_TRUE(stage.shows(yield)) << yield;
        closeScreens();
    }
}

TEST_F(FieldDialog, MessagesAboutOtherFieldsAreIgnored) {
    openFieldNearHome(OwnField);
    expect({"Double"});  // only his own fields have this button
    tap(CloseDialog);
    openFieldNearHome(FreeField);
    const PlaceAddress ownField{.worldId = G::charInfo.worldId, .page = 1, .slot = OwnField};
    send(Packet_C2S_ResOwnerInfo{ownField});  // the server sends it again
    stage.settle();
    EXPECT_FALSE(stage.shows("Double"));
}

TEST_F(FieldDialog, FromLevel160APlayerOccupiesFreeFieldsWithoutWatchingTheBattle) {
    G::buildings[0]->level = 160;
    openFieldNearHome(FreeField);
    tap("Occupy");
    expect({"You have won."});                // at once, and not after a replay of the battle
    EXPECT_FALSE(stage.shows("CResDialog"));  // the dialog of the field has closed
}

TEST_F(FieldDialog, ADoubleTapOnTheOccupyButtonAttacksOnce) {
    openFieldNearHome(FreeField);
    stage.tap("Occupy");
    tap("Occupy");
    EXPECT_EQ(stage.timesSent<Packet_C2S_OccupyRes>(), 1);
}

// A second finger can turn the map's page while the dialog opens.
TEST_F(FieldDialog, TheShownFieldIsAttackedEvenIfTheMapShowsAnotherPageByNow) {
    openFieldNearHome(FreeField);
    G::resourcePage = 2;
    tap("Occupy");
    EXPECT_EQ(stage.lastSent<Packet_C2S_OccupyRes>().field.page, 1u);
}

TEST_F(FieldDialog, ASecondMineIsRefusedIfThePlayersRankAllowsOnlyOne) {
    constexpr int mine = 3;
    G::resTypes = {{FreeField, mine}, {AnotherFreeField, mine}};  // normally set by the map
    openFieldNearHome(FreeField);
    expect({"Silver mine"});
    tap("Occupy");
    openFieldNearHome(AnotherFreeField);
    tap("Occupy");
    expect({"Your rank allows no more mines."});
}

TEST_F(FieldDialog, APlayerWithoutAMilitaryOrderBuysOneBeforeHeOccupiesAField) {
    constexpr int farmland = 2;
    G::resTypes = {{FreeField, farmland}};  // normally set by the map
    G::charInfo.orders = 0;
    openFieldNearHome(FreeField);
    tap("Occupy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_OccupyRes>());
    tap("OK");  // buys an order
    EXPECT_TRUE(stage.hasSent<Packet_C2S_OccupyRes>());
}

TEST_F(FieldDialog, FieldsNearAnotherCityCannotBeOccupied) {
    openField(OtherCity, FreeField);
    tap("Occupy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_OccupyRes>());
}

TEST_F(FieldDialog, FieldsOfOtherPlayersCannotBeOccupiedInWinter) {
    openFieldNearHome(FreeField);
    arrives(sendsFieldOfCaoRen(G::charInfo.worldId, FreeField));
    constexpr int winter = 3;
    G::gameTime.season = winter;
    tap("Occupy");
    expect({"No army marches in winter."});
}

TEST_F(FieldDialog, FieldsCanBePlunderedOnlyTenTimesADay) {
    openField(OtherCity, FieldOfALord);
    G::charInfo.plundersUsed = 10;
    tap("Plunder");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlunderRes>());
    G::charInfo.plundersUsed = 9;
    stage.run(0.2f);
    expect({"Plunders 1/10"});  // how many are left today
    tap("Plunder");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PlunderRes>());
}

TEST_F(FieldDialog, AfterAPlunderThePlayerMustWaitBeforeTheNext) {
    openField(OtherCity, FieldOfALord);
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Plunder].start(60);
    stage.run(0.2f);
    expect({"Wait"});  // the caption of the countdown
    tap("Plunder");
    expect({"You cannot plunder again yet."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlunderRes>());
}

TEST_F(FieldDialog, AFieldCanBePlunderedOnceItsProtectionHasEnded) {
    openField(OtherCity, FieldOfALord);
    arrives(sendsFieldOfCaoRen(OtherCity, FieldOfALord));
    tap("Plunder");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PlunderRes>());
    stage.run(3);  // the protection lasts for two seconds
    tap("Plunder");
    EXPECT_FALSE(stage.shows("CResDialog"));  // the dialog of the field has closed
    EXPECT_EQ(G::charInfo.plundersUsed, 1u);
}

}  // namespace
