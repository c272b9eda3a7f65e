/*
 * Checks the main city from the player's side: a test prepares global state, opens the scene with
 * `enter`, acts through taps, messages from a scripted server or jumps of the clock, and looks at
 * pictures, texts and map nodes. `enter` has to come before the lookups of people and purses,
 * because it stores the map that they search. GlobelValue outlasts a scene, so entering a second
 * time shows what the game has remembered.
 */
#include <cmath>

#include "config/lookups/city.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/generals.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/campaign.h"
#include "state/character.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/economy.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/MyMenu.h"

namespace {

struct MainCity : PlayerTest {
    // Points into the running scene. Once the scene is replaced, nothing may search the map until
    // the next `enter`.
    CCNode* map = nullptr;
    void enter(uint8_t season = 0) {
        GlobelValue::gameTime.season = season;
        CCDirector::shared().replaceScene(make<CCMainCtiyScene>());
        stage.run(0.2f);
        map = stage.scene()->getChildByTag(10)->getChildren().front();
    }
    // Shows the whole map, smaller than a player can make it.
    void stepBack() {
        map->setPosition(20 * GlobelValue::scaleX, 0);
        map->setScale(0.3f * GlobelValue::scaleY);
    }
    // Looks only in menus of type MyMenuNotPass, so an item with the same tag in another kind of
    // menu isn't taken for a person. Null means that nobody has the tag.
    CCNode* walker(int tag) {
        for (CCNode* menu : map->getChildren())
            if (CCNode* found = dynamic_cast<MyMenuNotPass*>(menu) ? menu->getChildByTag(tag) : nullptr) return found;
        return nullptr;
    }
    void tapBuilding(const char* picture) { stage.tap(Stage::find(picture).middle); }
    std::vector<CCNode*> purses() {
        std::vector<CCNode*> lying;
        for (CCNode* menu : map->getChildren())
            for (CCNode* item : menu->getChildren())
                if (item->isVisible() && item->getTag() > 1000000) lying.push_back(item);
        return lying;
    }
    // The purse's tag is also its number for the server. The space at the end lets several rewards
    // be joined into one script.
    static std::string reward(const CCNode* purse) {
        return "send(S_2_C_GET_WALLET_REWARD, u32(" + std::to_string(purse->getTag()) + "), u32(1), u32(500), u32(0)) ";
    }
};

TEST_F(MainCity, OpensAtItsTopRightCornerHalfZoomedIn) {
    enter();
    const CCRect city = map->boundingBox();
    const CCSize screen = CCDirector::shared().getWinSize();
    EXPECT_NEAR(city.right(), screen.width, 0.01f);
    EXPECT_NEAR(city.top(), screen.height, 0.01f);
    // The zoom starts midway between the scale at which 1920 units fill the screen's width and
    // `scaleX`. With limits of 0.5 and 1, it would be 0.75.
    const float smallest = screen.width / 1920, largest = GlobelValue::scaleX;
    EXPECT_NEAR(map->getScale(), (smallest + largest) / 2, 0.001f);
    EXPECT_EQ(GlobelValue::g_GuideScale, map->getScale());
}

TEST_F(MainCity, NoFlagsOrWaterMoveInTheCityInWinter) {
    const size_t moving[] = {7, 6, 7, 0};
    for (uint8_t season = 0; season < 4; ++season) {
        enter(season);
        EXPECT_EQ(map->getChildren().front()->getChildren().size(), moving[season]) << int(season);
    }
}

TEST_F(MainCity, LoadsTheGeneralsOnlyOnce) {
    GlobelValue::isloadGenerals = false;
    enter();
    EXPECT_TRUE(GlobelValue::isloadGenerals);
    // Forgets the messages of the first visit, so that the check below sees the second alone.
    stage.sent.clear();
    enter();
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_AllGeneralInfo>());
}

TEST_F(MainCity, RequestsTheDataOfTheWorkshopOnlyOnce) {
    enter();
    EXPECT_TRUE(stage.hasSent<Protocol::Packet_C2S_WorkShopInfo>());
    EXPECT_TRUE(GlobelValue::isLoadWorkShop);
    stage.sent.clear();
    enter();
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_WorkShopInfo>());
}

TEST_F(MainCity, ATapOpensABuildingButADragDoesNot) {
    enter();
    const CCPoint hall = Stage::find("castle_0_1.png").middle;
    stage.touchDown(hall);
    // Moving the finger makes the touch a drag, which shifts the map instead of pressing the hall.
    // The hall's changed position below proves it.
    stage.touchMove(hall + CCPoint{30, 10});
    stage.touchUp(hall + CCPoint{30, 10});
    EXPECT_FALSE(stage.shows("CCMainCtiyDialog"));
    EXPECT_NE(Stage::find("castle_0_1.png").middle, hall);
    stage.run(1);
    tapBuilding("castle_0_1.png");
    EXPECT_TRUE(stage.shows("CCMainCtiyDialog"));
    tap("c52_1.png");
    stepBack();
    tapBuilding("castle_20_1.png");
    EXPECT_TRUE(stage.shows("CCHuntingDialog"));
}

TEST_F(MainCity, ABuildingAppearsOnceItIsBuilt) {
    for (const int type : {Building::Storehouse, Building::Port}) GlobelValue::buildings[type].reset();
    enter();
    stepBack();
    expect({"castle_8_1.png", "castle_20_1.png", "Lv30", "Lv25"});
    EXPECT_FALSE(stage.shows("castle_9_1.png"));
    EXPECT_FALSE(stage.shows("Harbour"));

    // Two entries follow the count, and each ends with the level: type 9 gets level 7, type 27
    // level 8.
    stage.server("send(S_2_C_CITY_INFOS, u16(0), u8(2), u32(9), u16(0), u16(7), u32(27), u16(0), u16(8))");
    stage.run(0.2f);
    expect({"castle_9_1.png", "Lv7", "Harbour"});
    EXPECT_FALSE(stage.shows("Lv8"));  // the harbour doesn't show its level
}

TEST_F(MainCity, ABuildingShowsItsNewLevelOnlyIfTheServerAgrees) {
    enter();
    // The last field is the server's result: 0 agrees, 1 refuses.
    const auto raise = [&](int type, int level, int result) {
        stage.server("send(S_2_C_CITY_LVLUP, u8(0), u16(" + std::to_string(level) + "), u16(0), u32(" +
                     std::to_string(type) + "), u8(" + std::to_string(result) + "))");
        stage.run(0.2f);
    };
    raise(9, 26, 1);
    EXPECT_FALSE(stage.shows("Lv26"));
    raise(9, 26, 0);
    EXPECT_TRUE(stage.shows("Lv26"));
    raise(0, 31, 0);
    EXPECT_TRUE(stage.shows("Lv31"));
    raise(39, 2, 0);  // this building isn't on the map
    // The upgrades of types 9 and 0 have each added a node to the map, which is gone 1.2 s later.
    // One for type 39 would make the difference three.
    const size_t shining = map->getChildren().size();
    stage.run(1.2f);
    EXPECT_EQ(map->getChildren().size(), shining - 2);
}

TEST_F(MainCity, AnArrowShowsThatTheMainBuildingCanBeUpgraded) {
    // `lock` holds the state and the time of its next switch, where 0 means that none is due. So
    // {1, 1} starts locked but is open by now, and {0, 1} has become locked. At level 999 there is
    // no arrow even without a lock.
    const struct {
        uint16_t level;
        Protocol::Packet_S2C_MainCityLock lock;
        bool arrow;
    } cases[] = {{1, {0, 0}, true}, {1, {1, 0}, false}, {999, {0, 0}, false}, {1, {1, 1}, true}, {1, {0, 1}, false}};
    for (const auto& [level, lock, arrow] : cases) {
        GlobelValue::buildings[0]->level = level;
        // In the last two cases, the lock switches, because its switch time has passed.
        GlobelValue::s_mainCityLock = lock;
        enter();
        EXPECT_EQ(stage.shows("d1009.png"), arrow) << level << " " << lock.isLocked << " " << lock.switchTime;
    }
}

// Tags of the people on the map: 0 and 1 are the two whom the server has sent, 50 is the jade merchant, and 333 the
// assistant.
TEST_F(MainCity, PeopleWalkToTheirGoalAndBack) {
    enter();
    EXPECT_TRUE(walker(0) && walker(1));
    EXPECT_FALSE(walker(50) || walker(333));
    // The merchant and the assistant are missing until these conditions are met. They are set
    // together, so the test doesn't tell who needs which.
    GlobelValue::charInfo.campaigns.push_back(18);
    GlobelValue::isPassCampagin[18] = true;
    GlobelValue::buildings[0]->level = 110;
    enter();
    ASSERT_TRUE(walker(50) && walker(333));
    // The way is 250 units along one axis and 200 along the other, about 320 in all, which takes
    // 10.7 s at 30 units per second. The tolerance of 10 covers the walk during `enter`: 0.2 s are
    // about 5 units sideways.
    const float thereTakes = std::hypot(250.f, 200.f) / 30;
    EXPECT_NEAR(walker(50)->getPosition().x, 1130, 10);
    stage.run(thereTakes);
    EXPECT_NEAR(walker(50)->getPosition().x, 1380, 10);
    stage.run(thereTakes);
    EXPECT_NEAR(walker(50)->getPosition().x, 1130, 10);
    GlobelValue::isPassCampagin.clear();
}
TEST_F(MainCity, APersonWithoutAPictureDoesNotAppear) {
    // The scene reads the same data that `overwrite` changes, so without `restore` later tests
    // would miss the picture too.
    const CCXMLData porter = CCDataTools::getMoveNpcInfo(1);
    porter.overwrite("iconClass", "_ghost");
    Stage::mayMissPictures = true;
    enter();
    Stage::mayMissPictures = false;
    porter.restore("iconClass");
    EXPECT_FALSE(walker(0));
    EXPECT_TRUE(walker(1));
}
TEST_F(MainCity, AVisitorOffersAChoiceOnlyOncePerVisit) {
    enter();
    static_cast<CCMenuItem*>(walker(0))->activate();
    stage.run(0.2f);
    expect({"Porter", "My cart has broken, and the market closes soon."});
    tap("Buy it all");
    expect({"You sell it with a small gain."});
    EXPECT_FALSE(stage.shows("Buy it all"));
    // "Buy it all" is choice 2. It's stored in the global list, so the next tap on the porter
    // leads straight to the outcome.
    EXPECT_EQ(GlobelValue::patrolNpcInfos[0].choice, 2u);
    tap("c52_1.png");
    static_cast<CCMenuItem*>(walker(0))->activate();
    stage.run(0.2f);
    expect({"You sell it with a small gain."});
    tap("c52_1.png");
    // The porter visits the city again, and the player can choose again.
    stage.server(
        "player.people[3] = { id = 1, event = 1, choice = 0 } "
        "send(S_2_C_PATROL_NPC_ADD, u32(1), u32(1), u32(0))");
    stage.run(0.3f);
    // The new visit is a third entry in the list, so this porter has tag 2.
    static_cast<CCMenuItem*>(walker(2))->activate();
    stage.run(0.2f);
    tap("Help him");
    expect({"He thanks you with a part of his load."});
}
TEST_F(MainCity, TheOutcomeOfAChoiceAppearsEvenIfTheRewardArrivesFirst) {
    stage.server(
        "on(C_2_S_PATROL_NPC_REWARD, function() "
        "send(S_2_C_PATROL_REWARD, u32(1), u32(1), u32(100), u32(0)) end)");
    enter();
    static_cast<CCMenuItem*>(walker(0))->activate();
    stage.run(0.2f);
    tap("Buy it all");
    // The reward doesn't say what was chosen, so the choice stays open until the server confirms
    // it.
    expect({"Buy it all"});
    arrives("send(S_2_C_PATROL_NPC_CHOOSE, u32(1), u32(2))");
    stage.frame();
    expect({"You sell it with a small gain."});
    EXPECT_FALSE(stage.shows("Buy it all"));
}
TEST_F(MainCity, ANewVisitorIsAnnounced) {
    enter();
    stage.server("send(S_2_C_PATROL_NPC_ADD, u32(2), u32(2), u32(0))");
    stage.run(0.3f);
    expect({"Somebody new is in the city: Monk"});
    EXPECT_EQ(GlobelValue::patrolNpcInfos.size(), 3u);
}
TEST_F(MainCity, TheAuctioneerLeavesWhenTheAuctionEnds) {
    enter();
    stage.server("send(S_2_C_ACTIVITY_INFO, u32(56), i64(now()), i64(now() + 60), text(1998))");
    stage.run(0.3f);
    EXPECT_TRUE(walker(222));
    // Reaches the end of the auction. The test sends no message about it, so the scene has to
    // notice the time itself.
    Clock::advance(60);
    stage.run(0.2f);
    EXPECT_FALSE(walker(222));
}

// Four of the eight purses are there from the beginning.
TEST_F(MainCity, ATappedPurseGivesSilverAndDisappears) {
    enter();
    stepBack();
    ASSERT_EQ(purses().size(), 4u);
    const uint32_t silver = GlobelValue::charInfo.silver;
    stage.tap(purses().front()->pictureName().c_str());
    stage.run(0.3f);
    EXPECT_GT(GlobelValue::charInfo.silver, silver);
    EXPECT_EQ(purses().size(), 3u);
    Clock::advance(20);
    stage.run(1);
    EXPECT_EQ(purses().size(), 4u);
    enter();  // purses that were taken don't appear again
    EXPECT_EQ(purses().size(), 4u);
    // Reads the tag while the map still exists, since the next line replaces the scene.
    const std::string rewardOfOne = reward(purses().front());
    CCDirector::shared().replaceScene(make<CCScene>());
    arrives(rewardOfOne);
    enter();  // a purse whose reward has arrived between the two scenes doesn't appear again
    EXPECT_EQ(purses().size(), 3u);
}

// Purses appear by the server's time. Changing the clock of the device must not bring new ones.
TEST_F(MainCity, ChangingTheDevicesClockBringsNoNewPurses) {
    enter();
    Clock::advance(3600);
    // The two changes cancel out: the device's clock gains 3600 s and the difference to the
    // server's time is -3600, so the server's time stays the same. By the device's clock, new
    // purses would be due, as one is after 20 s in the test above.
    GlobelValue::s_serverTimeDeltaT = -3600;
    stage.run(1);
    EXPECT_EQ(purses().size(), 4u);
}

TEST_F(MainCity, BuildingUpgradesAreAllShownEvenIfTheyArriveInQuickSuccession) {
    enter();
    // One script sends all six messages: levels for types 9 and 8, two people, who get tags 2 and
    // 3, and rewards that leave two of four purses. Keeping just the latest message of a kind
    // would lose half of them.
    arrives(
        "send(S_2_C_CITY_LVLUP, u8(0), u16(26), u16(0), u32(9), u8(0)) "
        "send(S_2_C_CITY_LVLUP, u8(0), u16(27), u16(0), u32(8), u8(0)) "
        "send(S_2_C_PATROL_NPC_ADD, u32(2), u32(2), u32(0)) "
        "send(S_2_C_PATROL_NPC_ADD, u32(1), u32(2), u32(0)) " +
        reward(purses()[0]) + reward(purses()[1]));
    stage.run(0.2f);
    stepBack();
    expect({"Lv26", "Lv27"});
    EXPECT_TRUE(walker(2) && walker(3));
    EXPECT_EQ(purses().size(), 2u);
}
TEST_F(MainCity, PeopleAndPursesAppearEvenIfTheirDataArrivesLate) {
    // Empties what the scene shows when it opens, as if the server hadn't answered yet. People who
    // come with this first load aren't announced as new.
    GlobelValue::s_loadWalletInfo = {};
    GlobelValue::patrolNpcInfos.clear();
    enter();
    EXPECT_TRUE(purses().empty());
    arrives("sendCity()");
    stage.run(0.2f);
    EXPECT_EQ(purses().size(), 4u);
    EXPECT_TRUE(walker(0) && walker(1));
    EXPECT_FALSE(stage.shows("Somebody new is in the city: Porter"));
}

}  // namespace
