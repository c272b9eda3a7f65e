// Tests the buildings of the city. At first the player's main building, treasury and granary have level 30, and his
// other buildings have level 25.

#include "state/city.h"

#include <algorithm>

#include "engine/Clock.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/city/CCMoveNpcDialog.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/sea_trade.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/campaign.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct City : PlayerTest {
    // The price of level 26 for most buildings: 500 + 200 * 26² / (26 + 100)
    static constexpr const char* PriceOfLevel26 = "The next level costs silver: 1573";
    // One builder is busy for ten hours, and the other for 40 minutes.
    const std::string busyBuilders = "player.builders = { now() + 36000, now() + 2400 } sendCity() ";
    static constexpr uint32_t PriceOfBusyBuilder = 40 / 4;  // One gold pays for 4 minutes.

    Weak<CCMainCtiyDialog> popup;

    City() {
        CCDirector::shared().replaceScene(make<CCMainCtiyScene>());  // loads the pictures of the buildings
        stage.settle();
    }
    // Opens the popup of a building. `before` is a script that first changes something on the server.
    void openBuilding(int building, const std::string& before = "") {
        if (popup) popup->removeFromParent();
        stage.server(before);
        stage.settle();
        popup = addToScene(make<CCMainCtiyDialog>(building));
        stage.settle();
    }
    static void pass(int campaign) {
        GlobelValue::charInfo.campaigns.push_back(uint16_t(campaign));
        GlobelValue::isPassCampagin[campaign] = true;
    }
    static void setLevel(int building, int level) { GlobelValue::buildings[building]->level = uint16_t(level); }
};

TEST_F(City, ABuildingShowsItsLevelAndWhatTheNextOneNeeds) {
    openBuilding(Building::Market);
    expect({"Market", "<25 Lv>", PriceOfLevel26, "It takes: 00:10:00"});
    expect({"Trade"});  // a button that only the market has
}
TEST_F(City, TheMarketAndTheBarracksShowTheirBenefitNowAndAtTheNextLevel) {
    openBuilding(Building::Market);
    expect({"Food for trade: 100000\nAt the next level: 104000"});  // 4000 for each level
    openBuilding(Building::Barracks);
    expect({"Food to fill the rooms that it adds: 37500\nAt the next level: 39000"});  // 1500 for each level
}
TEST_F(City, ThePopupOfAnUnknownBuildingCanBeClosed) {
    const int unknownBuilding = 99;
    openBuilding(unknownBuilding);
    expect({"Level up"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
}
// Each of the first 100 levels adds 4000 food, each of the next 100 adds 20000, and each of the last 50 adds 200000.
TEST_F(City, TheMarketOffersMoreFoodForTradeAtHigherLevelsUpTo250) {
    constexpr int at100 = 100 * 4000, at200 = at100 + 100 * 20000, at250 = at200 + 50 * 200000;
    const std::pair<int, int> cases[] = {{1, 4000},    {100, at100}, {101, at100 + 20000},
                                         {200, at200}, {250, at250}, {251, at250}};
    for (const auto& [level, food] : cases) EXPECT_EQ(CCMainCtiyDialog::getTradeFoodNum(level), food) << level;
}

TEST_F(City, TheVassalsButtonAppearsAtLevel20OfTheMainBuilding) {
    setLevel(Building::Main, 19);
    openBuilding(Building::Main);
    expect({"Levy", "Office"});
    EXPECT_FALSE(stage.shows("Vassals"));
    setLevel(Building::Main, 20);
    openBuilding(Building::Main);
    expect({"Vassals"});
}
TEST_F(City, TheLevyButtonOpensTheLevyInsteadOfThePopup) {
    openBuilding(Building::Main);
    tap("Levy");
    expect({"CCCollectionDialog"});
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
}
TEST_F(City, TheSoulsAndThePatrolHaveAButtonInTheTowerAndTheGates) {
    setLevel(Building::Main, 60);  // needed for the souls
    const struct {
        int building;
        const char *button, *dialog;
    } cases[] = {{Building::Tower, "Souls", "CCNewGeneralSoulDialog"},
                 {Building::EastGate, "Patrol", "CCPatrolDialog"},
                 {Building::NorthGate, "Patrol", "CCPatrolDialog"}};
    for (const auto& [building, button, dialog] : cases) {
        openBuilding(building);
        tap(button);
        expect({dialog});
        closeScreens();
    }
}
TEST_F(City, TheGeneralsHaveAGiftTabFromLevel100OfTheMainBuilding) {
    pass(1);  // the button "Generals" needs this campaign
    for (const int level : {99, 100}) {
        setLevel(Building::Main, level);
        openBuilding(Building::DrillGround);
        tap("Generals");
        EXPECT_EQ(stage.shows("Gift"), level == 100) << level;
        tap(CloseDialog);
    }
}

TEST_F(City, TheLevelUpButtonRaisesABuildingByOneLevel) {
    for (const int building : {Building::Farm, Building::Smeltery}) {
        openBuilding(building);
        expect({"<25 Lv>"});
        tap("Level up");
        EXPECT_EQ(stage.lastSent<Packet_C2S_CityLvlUp>().building, uint32_t(building));
        expect({"<26 Lv>"});
        openBuilding(building, "sendCity()");  // as at the next login
        expect({"<26 Lv>"});
    }
}
TEST_F(City, EachLevelCostsMoreThanTheLastOne) {
    openBuilding(Building::Farm);
    expect({PriceOfLevel26});
    tap("Level up");
    expect({"The next level costs silver: 1648"});  // 500 + 200 * 27² / (27 + 100)
}
TEST_F(City, TheReopenedDialogShowsABuildingsNewLevelWhenTheReplyArrives) {
    stage.moveServer(2);
    openBuilding(Building::Farm);
    stage.tap("Level up");
    stage.run(0.4f);
    popup->removeFromParent();
    popup = addToScene(make<CCMainCtiyDialog>(Building::Farm));
    expect({"<25 Lv>"});
    stage.settle();
    expect({"<26 Lv>"});
}
TEST_F(City, AnImpossibleLevelUpShowsTheReason) {
    const struct {
        int building, level, mainLevel;
        uint32_t silver;
        const char* reason;
    } cases[] = {
        // Level 31 costs 500 + 200 * 31² / (31 + 100) = 1967 silver. The silver is checked before the levels.
        {Building::Farm, 30, 30, 1966, "You have too little silver."},
        {Building::Farm, 30, 30, 1967, "The main hall has to rise first."},
        // The area allows only level 40, and above level 80 a city can't move to another area.
        {Building::Main, 81, 81, 900000, "Your city can grow no further here."},
        // From level 100 on, the main building needs campaigns, and the area no longer matters.
        {Building::Main, 100, 100, 900000, "Pass campaign 32 first."},
        {Building::Main, 110, 110, 900000, "Pass campaign 37 first."},
        {Building::Main, 194, 194, 900000, "Pass campaign 90 first."},
        {Building::Main, 210, 210, 9000000, "This is the highest level."},
    };
    for (const auto& [building, level, mainLevel, silver, reason] : cases) {
        setLevel(Building::Main, mainLevel);
        setLevel(building, level);
        GlobelValue::charInfo.silver = silver;
        openBuilding(building);
        tap("Level up");
        EXPECT_TRUE(stage.shows(reason)) << reason;
        EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>()) << reason;
        stage.run(5);  // until the reason has disappeared
    }
}
TEST_F(City, TheMainBuildingCanRiseAboveLevel100AfterCampaign32) {
    pass(32);
    setLevel(Building::Main, 100);
    openBuilding(Building::Main);
    tap("Level up");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityLvlUp>());
}

TEST_F(City, TheLevelUpButtonOffersToFreeABusyBuilderForGold) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    openBuilding(Building::Farm, busyBuilders);
    tap("Level up");
    expect({"All builders are busy.", "10 gold"});
    GlobelValue::charInfo.gold = PriceOfBusyBuilder;
    tap("OK");  // only pays. The player must tap "Level up" again.
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - PriceOfBusyBuilder);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>());
    tap("Level up");
    expect({"<26 Lv>"});
}
TEST_F(City, APlayerWhoIsNotAskedPaysForABuilderAndLevelsUpWithOneTap) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    dontAskAgain(CostNotice::BuildingCoolDown);
    openBuilding(Building::Farm, busyBuilders);
    tap("Level up");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - PriceOfBusyBuilder);
    expect({"<26 Lv>"});
}
TEST_F(City, ABusyBuilderStaysBusyIfThePlayerHasTooLittleGold) {
    GlobelValue::charInfo.gold = PriceOfBusyBuilder - 1;
    dontAskAgain(CostNotice::BuildingCoolDown);
    openBuilding(Building::Farm, busyBuilders);
    stage.sent.clear();
    tap("Level up");
    expect({"You have too little gold."});
    EXPECT_TRUE(stage.sent.empty());
}
TEST_F(City, AnAutomaticPaymentForABuilderDoesNotDelayTheLevelUp) {
    dontAskAgain(CostNotice::BuildingCoolDown);
    openBuilding(Building::Farm, busyBuilders + "unanswered(C_2_S_DELETE_CD_TIME)");
    tap("Level up");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityLvlUp>());
}
TEST_F(City, ASecondTapOnTheLevelUpButtonDoesNotPayForABuilderTwice) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    openBuilding(Building::Farm, busyBuilders);
    stage.moveServer(1);
    stage.tap("Level up");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Level up");  // before the server has confirmed that a builder is free
    stage.settle();
    expect({"<26 Lv>"});
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - PriceOfBusyBuilder);
}
TEST_F(City, ASecondTapOnTheLevelUpButtonDoesNotAnnounceAnAutomaticPaymentTwice) {
    dontAskAgain(CostNotice::BuildingCoolDown);
    openBuilding(Building::Farm, busyBuilders);
    stage.moveServer(1);
    for (int twice = 0; twice < 2; ++twice) {
        stage.tap("Level up");
        stage.run(0.4f);
    }
    EXPECT_EQ(std::ranges::count(stage.texts(), "The builders are free again for 10 gold"), 1);
}
TEST_F(City, NoGoldIsPaidIfABuilderBecomesFreeBeforeThePlayerConfirms) {
    openBuilding(Building::Farm, "player.builders = { now() + 2400, now() + 60 } sendCity()");
    tap("Level up");
    Clock::advance(60);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    tap("Level up");
    expect({"<26 Lv>"});
}
TEST_F(City, ABuilderIsFreeAgainWhenTheBuildingTimeEnds) {
    openBuilding(Building::Farm, "player.builders = { now() + 60, now() + 90 } sendCity()");
    Clock::advance(60);
    tap("Level up");
    expect({"<26 Lv>"});
}

// The city has the highest level that its area allows, and the next area is open.
struct FullGrownCity : City {
    static constexpr uint32_t Here = 1, Riverbend = 2;

    FullGrownCity() {
        pass(1);  // opens the next area
        setLevel(Building::Main, 40);
    }
};

TEST_F(FullGrownCity, TheLevelUpButtonOffersToMoveTheCityToAnotherArea) {
    openBuilding(Building::Main);
    tap("Level up");
    expect({"No hall grows higher here.\nMove your city to Riverbend?"});
    tap("Move");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AreaMoveCity>().worldId, Here);  // the area that the city leaves
    expect({"Your city has moved."});
    EXPECT_EQ(GlobelValue::charInfo.worldId, Riverbend);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>());
}

TEST_F(FullGrownCity, AGuideOpensInsteadIfTheNextAreaIsStillClosed) {
    GlobelValue::charInfo.campaigns.clear();
    GlobelValue::isPassCampagin.clear();
    openBuilding(Building::Main);
    tap("Level up");
    expect({"CCCityMoveGuideDialog"});
}

TEST_F(FullGrownCity, NoSecondMoveIsOfferedBeforeTheReply) {
    openBuilding(Building::Main);
    stage.moveServer(1);
    tap("Level up");
    stage.tap("Move");
    stage.run(0.4f);
    stage.tap("Level up");
    stage.run(0.4f);
    EXPECT_FALSE(stage.shows("Move"));
    stage.settle();
    expect({"Your city has moved."});
}

TEST_F(FullGrownCity, MovesToAnotherAreaEvenIfTheDialogIsClosedBeforeTheReply) {
    const Packet_S2C_MoveinRes moved{.worldId = Riverbend, .page = 3};
    openBuilding(Building::Main,
                 on(C_2_S_AREA_MOVECITY, "after(3, function() " + sends(S_2_C_MOVEIN_RES, moved) + " end)"));
    tap("Level up");
    tap("Move");
    tap(CloseDialog);
    EXPECT_EQ(GlobelValue::charInfo.worldId, Here);
    stage.run(4);  // the reply takes three seconds
    EXPECT_EQ(GlobelValue::charInfo.worldId, Riverbend);
    EXPECT_EQ(GlobelValue::charInfo.areaPage, 3);
}

// The player can lock his city, so that nobody can attack it. The lock changes a minute after the tap.
struct CityLock : City {
    static constexpr char Lock[] = "c352_1.png", Unlock[] = "c351_1.png";
    static constexpr char LockedCity[] = "player.lock.locked = 1 sendCity()";
};

TEST_F(CityLock, TheCityIsLockedAMinuteAfterTheTap) {
    openBuilding(Building::Main);
    expect({"City unlocked"});
    tap(Lock);
    expect({"Locked in 00:01:00"});
    Clock::advance(60);
    stage.run(1);
    expect({"City locked", Unlock});
}
TEST_F(CityLock, ADoubleTapLocksTheCityOnlyOnce) {
    openBuilding(Building::Main);
    stage.tap(Lock);
    tap(Lock);  // before the reply
    EXPECT_EQ(stage.timesSent<Packet_C2S_MainCityLock>(), 1);
    expect({"Locked in 00:01:00"});
}
TEST_F(CityLock, TheGameAsksBeforeItCancelsALock) {
    openBuilding(Building::Main);
    tap(Lock);
    tap(Lock);  // would cancel the lock
    expect({"Do you want to keep the city unlocked?"});
    tap("Cancel");
    expect({"Locked in 00:01:00"});
    tap(Lock);
    tap("OK");
    expect({"City unlocked"});
}
TEST_F(CityLock, TheMainBuildingOfALockedCityCannotBeLevelledUp) {
    openBuilding(Building::Main, LockedCity);
    tap("Level up");
    expect({"A locked city cannot grow."});
}
TEST_F(CityLock, AnUnlockThatTakesEffectBeforeThePlayerAnswersIsNotCancelled) {
    openBuilding(Building::Main, LockedCity);
    tap(Unlock);
    tap(Unlock);  // would cancel the unlock
    expect({"Do you want to keep the city locked?"});
    stage.run(61);  // the city is unlocked a minute after the first tap
    stage.sent.clear();
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MainCityLock>());
    expect({"City unlocked"});
}

TEST_F(City, TheNextHarvestIsPossibleAfterTheCoolDown) {
    const Packet_S2C_FramHarvest harvest{.amount = 6900, .coolDown = 1800};
    openBuilding(Building::Farm, on(C_2_S_FRAM_HARVEST, sends(S_2_C_FRAM_HARVEST, harvest)));
    tap("Harvest");
    expect({"The harvest brought 6900 food.", "30:00"});
    stage.sent.clear();
    tap("Harvest");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FramHarvest>());
    Clock::advance(1800);
    stage.run(1);
    tap("Harvest");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_FramHarvest>());
}
TEST_F(City, EachHarvestUsesUpOneOfTheDay) {
    const int harvests = GlobelValue::charInfo.harvestCount;
    openBuilding(Building::Farm);
    tap("Harvest");
    EXPECT_EQ(GlobelValue::charInfo.harvestCount, harvests - 1);
}

TEST_F(City, NothingIsHarvestedAfterTheLastHarvestOfTheDay) {
    openBuilding(Building::Farm, "player.harvests = 0 sendCharacter()");
    tap("Harvest");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_FramHarvest>());
}

// The barracks draft 60 soldiers for each of their levels without payment.
TEST_F(City, AFreeDraftBrings1500SoldiersAtLevel25) {
    const int drafts = GlobelValue::freeDraftTimes;
    openBuilding(Building::Barracks);
    tap("Free draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 1500u);
    expect({"1500 soldiers have joined you.", "30:00"});  // the time until the next free draft
    EXPECT_EQ(GlobelValue::freeDraftTimes, drafts - 1);
}
TEST_F(City, TheGameAnnouncesAsManyNewSoldiersAsTheReplyBrings) {
    const uint32_t soldiersBefore = 1000;
    const Packet_S2C_DraftFreeSoldierRes reply{.freeDrafts = 1, .soldiers = soldiersBefore + 1400};
    openBuilding(Building::Barracks, on(C_2_S_DRAFT, sends(S_2_C_DRAFT_FREE_SOLDIER, reply)));
    GlobelValue::charInfo.soldiers = soldiersBefore;
    tap("Free draft");
    expect({"1400 soldiers have joined you."});
}
TEST_F(City, AFreeDraftNeedsRoomForAllItsSoldiers) {
    openBuilding(Building::Barracks, "player.soldiers = 156000 - 1499 sendStocks()");  // the barracks hold 156000
    stage.sent.clear();
    tap("Free draft");  // would bring 1500 soldiers
    EXPECT_TRUE(stage.sent.empty());
    arrives("player.soldiers = 156000 - 1500 sendStocks()");
    stage.run(1);
    tap("Free draft");
    expect({"1500 soldiers have joined you."});
}

struct CityUnderSiege : City {
    CityUnderSiege() { GlobelValue::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle; }
    ~CityUnderSiege() override { endSiege(); }
    static void endSiege() {
        GlobelValue::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Unknown;
    }
};

TEST_F(CityUnderSiege, TheFreeDraftIsImpossibleUntilTheSiegeEnds) {
    openBuilding(Building::Barracks);
    tap("Free draft");
    expect({"During a siege only your camps can draft."});
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Draft>());
    endSiege();
    tap("Free draft");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Draft>());
}
TEST_F(CityUnderSiege, FoodCannotBeTurnedIntoSoldiers) {
    open("CCDraftDialog", "player.soldiers = 0 sendStocks()");  // the barracks have room
    tap("All");
    tap("Draft");
    expect({"During a siege only your camps can draft."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Draft>());
}

TEST_F(City, AnAnswerToAVisitorBringsSilverForEachLevel) {
    const uint32_t silver = GlobelValue::charInfo.silver;
    const size_t porter = 0;  // the first visitor in the city
    addToScene(make<CCMoveNpcDialog>(porter));
    stage.settle();
    expect({"My cart has broken, and the market closes soon.", "Help him", "Buy it all"});
    tap("Buy it all");
    expect({"You sell it with a small gain."});
    EXPECT_FALSE(stage.shows("Help him"));
    EXPECT_TRUE(stage.mentions("6000"));  // 200 for each of the player's 30 levels
    EXPECT_EQ(GlobelValue::charInfo.silver, silver + 200 * 30);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("You sell it with a small gain."));
}

TEST_F(City, TheSetSailButtonInTheTradingHouseOpensThePort) {
    openBuilding(Building::TradingHouse);
    tap("Set sail");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaTradeEnterPort>());
    expect({"CCSeaTradeSence"});
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaTradeLoadSelfInfo>());  // requests the player's ships and voyages
}

}  // namespace
