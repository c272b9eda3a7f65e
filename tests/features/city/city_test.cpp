// Tests the buildings of the city. At first the player's main building, treasury and granary have level 30, and his
// other buildings have level 25.

#include "state/city.h"

#include <algorithm>

#include "engine/Clock.h"
#include "features/city/CCMainCtiyDialog.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/sea_trade.h"
#include "net/Until.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/campaign.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct City : PlayerTest {
    static constexpr char Lock[] = "c352_1.png", Unlock[] = "c351_1.png";

    CCMainCtiyDialog* popup = nullptr;

    City() {
        CCDirector::shared().replaceScene(make<CCMainCtiyScene>());  // loads the pictures of the buildings
        stage.settle();
    }
    void enter(int building, const std::string& before = "") {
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

TEST_F(City, ABuildingShowsItsBenefitAndThePriceOfTheNextLevel) {
    enter(Building::Market);
    expect({"Market", "<25 Lv>", "Trade", "The next level costs silver: 1573", "It takes: 00:10:00",
            "Food for trade: 100000\nAt the next level: 104000"});
    enter(Building::Barracks);
    expect({"Food to fill the rooms that it adds: 37500\nAt the next level: 39000"});
    const int unknownBuilding = 99;
    enter(unknownBuilding);
    expect({"Level up"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
}
TEST_F(City, TheMarketOffersMoreFoodForTradeAtHigherLevelsUpTo250) {
    const std::pair<int, int> cases[] = {{1, 4000},      {100, 400000},   {101, 420000},
                                         {200, 2400000}, {250, 12400000}, {251, 12400000}};
    for (const auto& [level, food] : cases) EXPECT_EQ(CCMainCtiyDialog::getTradeFoodNum(level), food) << level;
}

// The button "Vassals" appears at level 20, and the tab "Gift" at level 100.
TEST_F(City, TheVassalsButtonAppearsAtLevel20OfTheMainBuilding) {
    setLevel(Building::Main, 19);
    enter(Building::Main);
    expect({"Levy", "Office"});
    EXPECT_FALSE(stage.shows("Vassals"));
    setLevel(Building::Main, 20);
    enter(Building::Main);
    expect({"Vassals"});
    tap("Levy");
    expect({"CCCollectionDialog"});
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
    tap(CloseDialog);

    pass(1);
    for (const int level : {99, 100}) {
        setLevel(Building::Main, level);
        popup = nullptr;  // this dialog has closed by itself
        enter(Building::DrillGround);
        tap("Generals");
        EXPECT_EQ(stage.shows("Gift"), level == 100) << level;
        tap(CloseDialog);
    }
}

TEST_F(City, TheLevelUpButtonRaisesABuildingByOneLevel) {
    for (const int building : {Building::Farm, Building::Smeltery}) {
        enter(building);
        tap("Level up");
        EXPECT_EQ(stage.lastSent<Packet_C2S_CityLvlUp>().building, uint32_t(building));
        expect({"<26 Lv>", "The next level costs silver: 1648"});
    }
}
TEST_F(City, TheReopenedDialogShowsABuildingsNewLevelWhenTheReplyArrives) {
    stage.moveServer(2);
    enter(Building::Farm);
    stage.tap("Level up");
    stage.run(0.4f);
    popup->removeFromParent();
    popup = addToScene(make<CCMainCtiyDialog>(Building::Farm));
    expect({"<25 Lv>"});
    stage.settle();
    expect({"<26 Lv>", "The next level costs silver: 1648"});
}
TEST_F(City, AnImpossibleLevelUpShowsTheReason) {
    const struct {
        int building, level, mainLevel;
        uint32_t silver;
        const char* reason;
    } cases[] = {
        {Building::Farm, 30, 30, 100, "You have too little silver."},  // the silver is checked before the levels
        {Building::Farm, 30, 30, 900000, "The main hall has to rise first."},
        {Building::Main, 81, 81, 900000, "Your city can grow no further here."},
        {Building::Main, 100, 100, 900000, "Pass campaign 32 first."},
        {Building::Main, 194, 194, 900000, "Pass campaign 90 first."},
        {Building::Main, 210, 210, 9000000, "This is the highest level."},
    };
    for (const auto& [building, level, mainLevel, silver, reason] : cases) {
        setLevel(Building::Main, mainLevel);
        setLevel(building, level);
        GlobelValue::charInfo.silver = silver;
        enter(building);
        tap("Level up");
        EXPECT_TRUE(stage.shows(reason)) << reason;
        EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>()) << reason;
        stage.run(5);
    }
    pass(32);
    setLevel(Building::Main, 100);
    enter(Building::Main);
    tap("Level up");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityLvlUp>());
}

TEST_F(City, TheLevelUpButtonOffersToFreeABusyBuilderForGold) {
    const char* const busy = "player.builders = { now() + 2400, now() + 2400 } sendCity()";
    enter(Building::Farm, busy);
    tap("Level up");
    expect({"All builders are busy.", "10 gold"});
    tap("OK");  // only pays. The player must tap "Level up" again.
    EXPECT_EQ(GlobelValue::charInfo.gold, 4790u);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>());
    tap("Level up");
    expect({"<26 Lv>"});

    dontAskAgain(CostNotice::BuildingCoolDown);
    enter(Building::Farm, busy);
    tap("Level up");
    EXPECT_EQ(GlobelValue::charInfo.gold, 4780u);
    expect({"<27 Lv>"});

    GlobelValue::charInfo.gold = 3;
    stage.sent.clear();
    enter(Building::Farm, busy);
    tap("Level up");
    expect({"You have too little gold."});
    EXPECT_TRUE(stage.sent.empty());
}
TEST_F(City, AnAutomaticPaymentForABuilderDoesNotDelayTheLevelUp) {
    dontAskAgain(CostNotice::BuildingCoolDown);
    enter(Building::Farm,
          "player.builders = { now() + 2400, now() + 2400 } sendCity() "
          "on(C_2_S_DELETE_CD_TIME, function() end)");
    tap("Level up");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityLvlUp>());
}
TEST_F(City, ASecondTapOnTheLevelUpButtonDoesNotPayForABuilderTwice) {
    const char* const busy = "player.builders = { now() + 2400, now() + 2400 } sendCity()";
    const char* const paid = "The builders are free again for 10 gold";
    enter(Building::Farm, busy);
    stage.moveServer(1);
    stage.tap("Level up");
    stage.run(0.4f);
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap("Level up");  // before the server has confirmed that a builder is free
    stage.settle();
    expect({"<26 Lv>"});
    EXPECT_EQ(GlobelValue::charInfo.gold, 4790u);

    dontAskAgain(CostNotice::BuildingCoolDown);
    enter(Building::Farm, busy);
    for (int press = 0; press < 2; ++press) {
        stage.tap("Level up");
        stage.run(0.4f);
    }
    EXPECT_EQ(std::ranges::count(stage.texts(), paid), 1);
}
TEST_F(City, NoGoldIsPaidIfABuilderBecomesFreeBeforeThePlayerConfirms) {
    enter(Building::Farm, "player.builders = { now() + 2400, now() + 60 } sendCity()");
    tap("Level up");
    Clock::advance(60);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    tap("Level up");
    expect({"<26 Lv>"});
}
TEST_F(City, ABuilderIsFreeAgainWhenTheBuildingTimeEnds) {
    enter(Building::Farm, "player.builders = { now() + 60, now() + 90 } sendCity()");
    Clock::advance(60);
    tap("Level up");
    expect({"<26 Lv>"});
}

TEST_F(City, ACityThatCanGrowNoFurtherCanMoveToAnotherArea) {
    pass(1);
    setLevel(Building::Main, 40);
    enter(Building::Main);
    tap("Level up");
    expect({"No hall grows higher here.\nMove your city to Riverbend?"});
    tap("Move");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AreaMoveCity>().worldId, 1u);
    expect({"Your city has moved."});
    EXPECT_EQ(GlobelValue::charInfo.worldId, 2);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityLvlUp>());
}

TEST_F(City, OffersNoSecondMoveToAnotherAreaBeforeTheReply) {
    pass(1);
    setLevel(Building::Main, 40);
    enter(Building::Main);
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

TEST_F(City, MovesToAnotherAreaEvenIfTheDialogIsClosedBeforeTheReply) {
    pass(1);
    setLevel(Building::Main, 40);
    const std::string reply = sends(S_2_C_MOVEIN_RES, Packet_S2C_MoveinRes{.worldId = 2, .page = 3, .coolDown = 60});
    enter(Building::Main, on(C_2_S_AREA_MOVECITY, "after(3, function() " + reply + " end)"));
    tap("Level up");
    tap("Move");
    tap(CloseDialog);
    EXPECT_EQ(GlobelValue::charInfo.worldId, 1);
    stage.run(4);
    EXPECT_EQ(GlobelValue::charInfo.worldId, 2);
    EXPECT_EQ(GlobelValue::charInfo.areaPage, 3);
}

TEST_F(City, TheMainBuildingOfALockedCityCannotBeLevelledUp) {
    enter(Building::Main);
    expect({"City unlocked"});
    stage.tap(Lock);
    tap(Lock);
    expect({"Locked in 00:01:00"});
    tap(Lock);
    expect({"Do you want to keep the city unlocked?"});
    tap("Cancel");
    Clock::advance(60);
    stage.run(1);
    expect({"City locked", Unlock});
    tap("Level up");
    expect({"A locked city cannot grow."});

    // The pending unlock takes effect while the game asks whether to cancel it. So the answer must not send anything.
    tap(Unlock);
    stage.run(30);
    tap(Unlock);
    expect({"Do you want to keep the city locked?"});
    stage.run(31);
    stage.sent.clear();
    tap("OK");
    expect({"City unlocked"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_MainCityLock>());
}

TEST_F(City, TheNextHarvestIsPossibleAfterHalfAnHour) {
    enter(Building::Farm);
    tap("Harvest");
    expect({"The harvest brought 6900 food.", "30:00"});
    EXPECT_EQ(GlobelValue::charInfo.harvestCount, 2);
    stage.sent.clear();
    tap("Harvest");
    EXPECT_TRUE(stage.sent.empty());
    Clock::advance(1800);
    stage.run(1);
    tap("Harvest");
    EXPECT_EQ(GlobelValue::charInfo.harvestCount, 1);
}

TEST_F(City, TheFreeDraftBringsSoldiersIfTheBarracksHaveRoom) {
    enter(Building::Barracks);
    tap("Free draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 1500u);
    expect({"1500 soldiers have joined you.", "30:00"});
    EXPECT_EQ(GlobelValue::freeDraftTimes, 1);

    // The answer contains the new number of soldiers, while `charInfo.soldiers` may still have the old one.
    GlobelValue::charTimeInfo[Packet_S2C_CharTimeInfo::FreeDraft] = {};
    GlobelValue::charInfo.soldiers = 1000;
    const Packet_S2C_DraftFreeSoldierRes reply{.freeDrafts = 1, .soldiers = 2400, .coolDown = 1800};
    enter(Building::Barracks, on(C_2_S_DRAFT, sends(S_2_C_DRAFT_FREE_SOLDIER, reply)));
    tap("Free draft");
    expect({"1400 soldiers have joined you."});

    enter(Building::Barracks, "player.soldiers, player.freeDraftAgain = 154501, 0 sendStocks() sendCharacter()");
    stage.sent.clear();
    tap("Free draft");  // 1500 more would exceed the limit of 156000 soldiers
    EXPECT_TRUE(stage.sent.empty());
}
TEST_F(City, SoldiersCannotBeDraftedInTheCityDuringASiege) {
    GlobelValue::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    enter(Building::Barracks);
    tap("Free draft");
    expect({"During a siege only your camps can draft."});
    tap("OK");
    open("CCDraftDialog", "player.soldiers = 0 sendStocks()");
    tap("All");
    tap("Draft");
    expect({"During a siege only your camps can draft."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Draft>());
    tap("OK");
    tap(CloseDialog);
    GlobelValue::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Unknown;
    tap("Free draft");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Draft>());
}

TEST_F(City, TheSetSailButtonInTheTradingHouseOpensThePort) {
    enter(Building::TradingHouse);
    tap("Set sail");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaTradeEnterPort>());
    EXPECT_TRUE(stage.hasSent<Packet_C2S_SeaTradeLoadSelfInfo>());
    expect({"CCSeaTradeSence"});
}

}  // namespace
