/*
 * Checks the three maps: the areas, the fields and the world. A test opens one through the `enter`
 * of its fixture, lets it come to rest, and then taps or lets server messages arrive. Many tests
 * replace the server's answer to a request with an empty function, so that they can send the reply
 * themselves, late or for another page. The current page and the pages already loaded are global
 * and outlast the scene, which several tests rely on.
 */
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/towers_prison.h"
#include "net/messages/world.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/area.h"
#include "state/campaign.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/MyMenu.h"
#include "ui/Widgets.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Maps : PlayerTest {
    // Globals outlive the test, so without this the next one could start on the page where this
    // one stopped.
    ~Maps() override {
        G::currWorldId = 0;
        G::areaPage = G::resourcePage = 1;
        G::isPassCampagin.clear();
    }
    // The layer has tag 1 or, in the world scene, a tag of its own. One of the map scenes must be
    // running.
    CCNode* map() const {
        CCNode* layer = stage.scene()->getChildByTag(1);
        return (layer ? layer : stage.scene()->getChildByTag(CWorldScene::MapTag))->getChildByTag(10);
    }
    // The search ends at the first MyMenu, so the result is null if that menu lacks the place,
    // even if a later one has it.
    CCMenuItemSprite* place(int ident) const {
        for (CCNode* child : map()->getChildren())
            if (auto* menu = dynamic_cast<MyMenu*>(child))
                return static_cast<CCMenuItemSprite*>(menu->getChildByTag(ident));
        return nullptr;
    }
    std::string picture(int ident) const { return place(ident)->getLook(CCMenuItemSprite::Normal)->pictureName(); }
    void settle() { stage.run(2.5f); }
};

struct AreaMap : Maps {
    // Returns a city on place 6 of the page, as the server sends it.
    static std::string city(const std::string& name, int grade = 3, int country = 2, int appearance = 0, int left = 0) {
        // Grade and country choose the picture, `left` is the protection still remaining, and the
        // last number is the level, which is why the tests look for "Lv30".
        return "u8(6), text(36, '" + name + "'), text(9, 'Q'), u8(0), u8(" + std::to_string(grade) + "), u8(" +
               std::to_string(country) + "), u32(0), u32(" + std::to_string(left) + "), u8(0), u32(" +
               std::to_string(appearance) + "), u32(30)";
    }
    void enter() {
        CAreaScene::enter(1, 1);
        settle();
    }
};

TEST_F(AreaMap, ANewCityAppearsOnlyOnItsOwnPage) {
    enter();
    expect({"newcomer Lv30"});
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(1), " + city("Hua Tuo") + ")");
    expect({"Hua Tuo Lv30", "Q"});
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(2), " + city("Sun Ce") + ")");
    EXPECT_FALSE(stage.shows("Sun Ce Lv30"));
    arrives("send(S_2_C_AREA_PLAYER_DEL, u8(1), u32(1), u8(6))");
    EXPECT_FALSE(stage.shows("Hua Tuo Lv30"));
    expect({"newcomer Lv30"});
}

TEST_F(AreaMap, StaysWhereThePlayerHasDraggedItEvenIfThePageIsUpdated) {
    enter();
    const CCPoint own = Stage::toPoints(place(5)->convertToScreen(middle(place(5))));
    EXPECT_NEAR(own.x, 400, 5);
    EXPECT_NEAR(own.y, 240, 5);
    stage.touchDown({400, 300});
    stage.touchMove({300, 300});
    stage.touchUp({300, 300});
    stage.run(0.5f);
    const CCPoint moved = map()->getPosition();
    // Serves here just as an update of the page. If it centred the map on the player's city again,
    // the drag of 100 to the left would be lost.
    arrives("send(S_2_C_AREA_PLAYER_DEL, u8(1), u32(1), u8(6))");
    stage.run(1.5f);
    EXPECT_EQ(map()->getPosition().x, moved.x);
}

TEST_F(AreaMap, FillsTheScreenEvenIfThePlayerZoomsWhileItMoves) {
    stage.server("on(C_2_S_AREA_GETMAXSEQNO, function() end)");
    CAreaScene::enter(1, 1);
    settle();
    // Tells the game that area 1 has three pages, and the map starts to move. Half a second later
    // it's still under way when the taps change its scale.
    arrives("send(S_2_C_AREA_MAXSEQNO, u8(1), u32(3))");
    stage.run(0.5f);
    for (int i = 0; i < 2; ++i) stage.tap(CCPoint{600, 200});  // two taps zoom out completely
    stage.run(1.5f);
    const CCRect box = map()->boundingBox();
    const CCSize screen = CCDirector::shared().getWinSize();
    EXPECT_TRUE(box.origin.x <= 0 && box.origin.y <= 0 && box.right() >= screen.width && box.top() >= screen.height);
}

TEST_F(AreaMap, ACitysPictureShowsItsGradeUnlessTheOwnerHasChosenAnother) {
    // Grade 0 is drawn as grade 1, and so is grade 6 with appearance 77, which has no facade.
    // Appearances 1 and 2 replace the picture of the grade, and 2 adds an effect. The cases share
    // one place, so the protection of the second has to disappear with the third.
    const struct {
        int grade, country, appearance, left;
        const char* picture;
        bool hasEffect, isProtected;
    } cases[] = {
        {3, 2, 0, 0, "qycc_2_3_1.png", false, false},
        {0, 3, 0, 600, "qycc_3_1_1.png", false, true},
        {6, 1, 77, 0, "qycc_1_1_1.png", false, false},
        {3, 2, 1, 0, "Image/AreaMap2/facade_1_1.png", false, false},
        {3, 2, 2, 0, "Image/AreaMap2/facade_2_1.png", true, false},
    };
    enter();
    for (const auto& [grade, country, appearance, left, look, hasEffect, isProtected] : cases) {
        arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(1), " + city("Hua Tuo", grade, country, appearance, left) + ")");
        stage.frame();
        EXPECT_EQ(picture(6), look);
        EXPECT_EQ(place(6)->getChildByTag(2048) != nullptr, hasEffect) << look;
        EXPECT_EQ(place(6)->getChildByTag(100)->isVisible(), isProtected) << look;
    }
}

TEST_F(AreaMap, TheMarkerOfThePlayersCityDisappearsWhenThePageIsTurned) {
    enter();
    const auto isMarked = [this] {
        bool isSo = false;
        for (int i = 1; i <= 8; ++i) isSo |= stage.shows("QT013_0" + std::to_string(i) + ".png");
        return isSo;
    };
    EXPECT_TRUE(isMarked());
    // Without a reply, the marker has to vanish because of the turn itself and not because of data
    // for the new page.
    stage.server("on(C_2_S_AREA_GETMAXSEQNO, function() end)");
    tap("d361.png");
    EXPECT_FALSE(isMarked());
}

TEST_F(AreaMap, PagesCannotBeTurnedBeyondTheLast) {
    enter();
    tap("d360.png");
    EXPECT_EQ(G::areaPage, 1);
    for (const int page : {2, 3, 3}) {
        tap("d361.png");
        EXPECT_EQ(G::areaPage, page);
        EXPECT_EQ(G::areaPartInfo.page, uint32_t(page));
    }
    expect({"3"});
    EXPECT_FALSE(stage.shows("newcomer Lv30"));
    // The game must not request a page again that it has seen before.
    stage.sent.clear();
    // Page 2 is still in memory, so the game asks for the number of pages but not for the page.
    tap("d360.png");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AreaGetMaxSeqNo>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AreaPartLoad>());
}

TEST_F(AreaMap, EachAreaHasItsOwnNumberOfPages) {
    enter();
    // Area 3 opens without knowing its number of pages. The three pages of area 1 must not count
    // here, so the first tap stays on page 1 until the server reports two.
    stage.server("on(C_2_S_AREA_GETMAXSEQNO, function() end)");
    CAreaScene::enter(3, 1);
    settle();
    tap("d361.png");
    EXPECT_EQ(G::areaPage, 1);
    arrives("send(S_2_C_AREA_MAXSEQNO, u8(3), u32(2))");
    tap("d361.png");
    EXPECT_EQ(G::areaPage, 2);
}

TEST_F(AreaMap, ATapOnTheArrowLoadsThePageAgainIfItsRequestWasLost) {
    enter();
    for (const int message : {C_2_S_AREA_GETMAXSEQNO, C_2_S_AREA_PARTLOAD}) {
        // Forgets the loaded pages. Otherwise the game would have no reason to send the request
        // that is to be lost.
        if (message == C_2_S_AREA_PARTLOAD) G::areaFlag.clear();
        lose(stage, message);
        enter();
        EXPECT_FALSE(stage.shows("newcomer Lv30"));
        // There is no page before the first, so this tap asks for page 1 again.
        tap("d360.png");
        expect({"newcomer Lv30"});
    }
}

// The player's city can move while the area map is open. The map must keep showing the same area.
TEST_F(AreaMap, ShowsTheSameAreaEvenIfThePlayersCityMoves) {
    enter();
    G::isPassCampagin[1] = true;
    G::buildings[0]->level = 40;
    open("CCMainCtiyDialog");
    tap("Level up");
    tap("Move");
    expect({"Your city has moved."});
    tap("c52_1.png");
    tap("newcomer Lv30");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AreaCityInfo>().at.worldId, 1u);
}

TEST_F(AreaMap, APageThatArrivesTooLateIsNotShown) {
    enter();
    stage.server("on(C_2_S_AREA_PARTLOAD, function() end)");
    tap("d361.png");
    tap("d361.png");
    // This reply for page 2 comes while page 3 is shown. It's kept but not drawn: the way back to
    // page 2 shows the city, although the server still ignores requests for pages.
    arrives("send(S_2_C_AREA_PARTINFO, u8(1), u32(2), u8(1), " + city("Hua Tuo") + ")");
    stage.frame();
    EXPECT_FALSE(stage.shows("Hua Tuo Lv30"));
    tap("d360.png");
    expect({"Hua Tuo Lv30"});
}

TEST_F(AreaMap, ANewCityOfOneAreaDoesNotAppearInAnother) {
    enter();
    open("CCMainCtiyScene");
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(1), " + city("Hua Tuo") + ")");
    // With no answer for area 3, a city left over from area 1 would stay visible.
    stage.server("unanswered(C_2_S_AREA_GETMAXSEQNO)");
    CAreaScene::enter(3, 1);
    settle();
    EXPECT_FALSE(stage.shows("Hua Tuo Lv30"));
}

TEST_F(AreaMap, TheLandButtonOpensTheFieldsOfTheShownArea) {
    enter();
    EXPECT_FALSE(stage.shows("Land"));
    // Area 1 has no such button, so the test goes on in area 3, whose number must survive the way
    // to the fields and back.
    CAreaScene::enter(3, 1);
    settle();
    tap("Land");
    settle();
    expect({"CResourceScene"});
    EXPECT_EQ(G::areaResInfo.worldId, 3u);
    tap("Area");
    settle();
    expect({"CAreaScene"});
    EXPECT_EQ(G::areaPartInfo.worldId, 3u);
}

TEST_F(AreaMap, ATapOnACityOpensItsDialog) {
    enter();
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(1), " + city("Hua Tuo") + ")");
    tap("Hua Tuo Lv30");
    const auto asked = stage.lastSent<Packet_C2S_AreaCityInfo>();
    EXPECT_EQ(asked.at.slot, 6);
    EXPECT_EQ(asked.owner.str(), "Hua Tuo");
    expect({"CAreaDialog"});
}

TEST_F(AreaMap, ALateReplyForAnotherCityIsNotShown) {
    enter();
    arrives("send(S_2_C_AREA_ZONE_ADD, u8(1), u32(1), " + city("Hua Tuo") + ")");
    // The script skips 9 characters of the request, reads the owner's name and repeats it in the
    // reply. So the text shows which request a reply belongs to.
    stage.server(
        "on(C_2_S_AREA_CITYINFO, function(message) message:chars(9) "
        "send(S_2_C_AREA_ZONE_INFO, text(90), u32(0), u32(0), u8(0), u16(9), "
        "text(36, 'Lord of ' .. message:text(36)), text(36), text(36), text(36), text(36), text(36), u32(0), u8(0), "
        "u32(1)) end)");
    // The server is now half a second away. The second city is tapped 0.4 s after the first, while
    // the first reply is still under way.
    stage.moveServer(0.5);
    stage.tap("Hua Tuo Lv30");
    stage.run(0.3f);
    stage.tap("c52_1.png");
    stage.run(0.1f);
    stage.tap("newcomer Lv30");
    // Looks 30 times in 3 s, because a wrong name that is soon replaced would escape a single
    // check at the end.
    for (int i = 0; i < 30; ++i) {
        stage.run(0.1f);
        EXPECT_FALSE(stage.shows("Lord of Hua Tuo"));
    }
    expect({"Lord of newcomer"});
}

struct Fields : Maps {
    void enter() {
        CResourceScene::enter(1);
        settle();
    }
};

TEST_F(Fields, TheYieldOfAFieldDiffersBetweenPages) {
    enter();
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_EQ(place(7)->getChildByTag(123)->shownText(), "newcomer");
    // The yield follows from the field's type: place 7 has type 4 on page 1 and yields 60, but
    // type 8 on page 2 and yields 100.
    const auto yield = [](int type) { return 10 * type + 20; };
    EXPECT_EQ(G::getResYield(7), yield(4));
    tap("d361.png");
    EXPECT_EQ(G::getResYield(7), yield(8));
    EXPECT_EQ(place(7)->getChildByTag(123)->shownText(), "");
    tap("d361.png");
    tap("d361.png");
    EXPECT_EQ(G::resourcePage, 3);  // the world has only three pages
}

TEST_F(Fields, AFieldLosesItsOwnerWhenItsTimeIsOver) {
    enter();
    Clock::advance(5 * 3600);
    settle();
    EXPECT_EQ(place(7)->getChildByTag(123)->shownText(), "");
}

TEST_F(Fields, TheWaitIndicatorClosesEvenIfAPageHasOnlyTwoFields) {
    const std::string two =
        "send(S_2_C_AREA_RES_INFO, u32(1), u32(1), rows(u8, { 1, 2 }, function(id) "
        "return u32(id) .. text(36, 'Lord ' .. id) .. text(9) .. u8(0) .. u32(0) end))";
    arrives(two);  // ignored, because the game hasn't loaded this page yet
    stage.sent.clear();
    stage.server("on(C_2_S_REQUEST_AREA_RES_INDO, function() " + two + " end)");
    enter();
    // The request shows that the early message didn't make the page count as loaded.
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AreaResInfo>());
    EXPECT_FALSE(stage.shows("CCProgress"));
    EXPECT_EQ(G::areaResInfo.fields.size(), 2u);
    // A message with field 2 alone changes that field and keeps the other, so the list still has
    // two entries.
    arrives(
        "send(S_2_C_AREA_RES_INFO, u32(1), u32(1), rows(u8, { 2 }, function(id) "
        "return u32(id) .. text(36, 'Zhao') .. text(9) .. u8(0) .. u32(0) end))");
    ASSERT_EQ(G::areaResInfo.fields.size(), 2u);
    EXPECT_EQ(G::areaResInfo.fields[1].holder.str(), "Zhao");
}

TEST_F(Fields, ALateReplyForThePreviousPageIsNotShown) {
    enter();
    stage.server("on(C_2_S_REQUEST_AREA_RES_INDO, function() end)");
    tap("d361.png");
    // An empty reply for page 1 while the game waits for page 2. It must neither show the fields
    // nor close the wait indicator.
    arrives("send(S_2_C_AREA_RES_INFO, u32(1), u32(1), u8(0))");
    stage.frame();
    EXPECT_FALSE(place(7)->isVisible());
    expect({"CCProgress"});
}

TEST_F(Fields, OnlyASuccessfulPlunderIsAnnouncedAndCounted) {
    enter();
    // The first field is the result, where 0 is a success, and the second tells food (2) from
    // silver (3). The last two are the plunders used and the amount. The failed plunder below
    // carries a 5, but the count stays at 4.
    arrives("send(S_2_C_PLUNDER_RES, u8(0), u8(2), u32(60), u32(4), u32(900))");
    expect({"Plundered food: 900"});
    EXPECT_EQ(G::charInfo.plundersUsed, 4u);
    arrives("send(S_2_C_PLUNDER_RES, u8(1), u8(3), u32(60), u32(5), u32(700))");
    EXPECT_FALSE(stage.shows("Plundered silver: 700"));
    EXPECT_EQ(G::charInfo.plundersUsed, 4u);
}

struct WorldMap : Maps {
    void enter(const std::string& cities) {
        // Has to be in place before the scene opens and requests the data. `cities` starts with
        // the count, and each city begins with its number, its country and the name of its legion.
        stage.server("on(C_2_S_WORLD_DATA, function() send(S_2_C_WORLD_AREA_OPENED, " + cities + ") end)");
        CWorldScene::enter();
        settle();
    }
};

TEST_F(WorldMap, ACityThatYieldsSilverOrFoodHasAFlagIfALegionHoldsIt) {
    enter(
        "u8(4), u32(3), u8(2), text(9, 'West'), u8(1), u32(7), u8(3), text(9, 'East'), u8(1), "
        "u32(30), u8(0), text(9, 'Gan Ning'), u8(1), u32(1), u8(0), text(9), u8(1)");
    // City 30 belongs to no country (0) but has a legion, so it gets the flag. Cities 3 and 7 have
    // a legion too, but show an effect instead.
    const struct {
        int city;
        const char* picture;
        bool hasFlag, hasEffect;
    } cases[] = {
        {3, "sjcs_2_1.png", false, true},  // a country's own city keeps its picture, whoever holds it
        {7, "sjgj_3_1.png", false, true},
        {30, "sjcs_4_1.png", true, false},
        {1, "sjcs_2_1.png", false, false},  // the player lives in this city, so it has another marker
    };
    for (const auto& [city, look, hasFlag, hasEffect] : cases) {
        EXPECT_TRUE(place(city)->isVisible()) << city;
        EXPECT_EQ(picture(city), look);
        EXPECT_EQ(place(city)->getChildByTag(30)->isVisible(), hasFlag) << city;
        EXPECT_EQ(place(city)->getChildByTag(555) != nullptr, hasEffect) << city;
    }
    // The flag bears the first letter of "Gan Ning". City 4 isn't in the message, so it stays
    // hidden.
    EXPECT_EQ(place(30)->getChildByTag(20)->shownText(), "G");
    EXPECT_FALSE(place(4)->isVisible());
    arrives("send(S_2_C_WORLD_AREA_OPENED, u8(1), u32(7), u8(0), text(9), u8(0))");
    stage.frame();
    EXPECT_EQ(picture(7), "sjcs_1_1.png");  // nobody holds the city any more
}

TEST_F(WorldMap, ACitysNameIsDrawnOnTopOfItsPicture) {
    enter("u8(1), u32(3), u8(2), text(9, 'West'), u8(0)");
    const auto& parts = place(3)->getChildren();
    const auto name = std::ranges::find_if(parts, [](const CCNode* part) { return !part->shownText().empty(); });
    // Children are drawn in the order of this list, so a later one covers an earlier one.
    EXPECT_GT(name, std::ranges::find(parts, place(3)->getLook(CCMenuItemSprite::Normal)));
}

TEST_F(WorldMap, ATapOnACityThatYieldsSilverOrFoodRequestsItsYield) {
    enter("u8(2), u32(1), u8(0), text(9), u8(0), u32(27), u8(0), text(9), u8(0)");
    place(1)->activate();
    stage.frame();
    EXPECT_EQ(stage.lastSent<Packet_C2S_WorldAreaInfo>().worldId, 1u);
    // Has to be checked before city 27 is tapped, because the sent messages add up.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LoadResBenefitInfo>());
    place(27)->activate();
    stage.frame();
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadResBenefitInfo>().worldId, 27u);
}

TEST_F(WorldMap, ATapOnThePrisonOpensTheRunningFightOfThePlayersTeam) {
    enter("u8(1), u32(34), u8(0), text(9), u8(0)");
    // Changes the server's data after the map has opened, so the game learns of the fight when the
    // prison is tapped.
    stage.server("player.prisonTeam = { boss = 2, members = { 0 }, endsAt = now() + 600, damage = 0, attacks = 0 }");
    place(34)->activate();
    stage.settle();
    expect({"CCKnightTowersFightScene"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldAreaInfo>());
}

}  // namespace
