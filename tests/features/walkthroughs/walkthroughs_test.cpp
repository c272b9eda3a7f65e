#include "net/messages/walkthroughs.h"

#include "app/Settings.h"
#include "config/CCGameEntityManager.h"
#include "engine/Screen.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "features/walkthroughs/CCStrategyDialog.h"
#include "features/walkthroughs/CCTowerGLDialog.h"
#include "features/walkthroughs/CReportDialog.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "start/Crowding.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"
#include "web/CCGameHttp.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Walkthroughs : VeteranTest {
    Walkthroughs() { G::army = CCGameEntityManager::getCampaignMap(1).object(2); }
    ~Walkthroughs() override { G::s_isShare = false; }
    void openArmy() {
        G::s_isShare = true;
        addToScene(make<CCArmyDialog>(1, CCArmyDialog::Normal, CCXMLData()));
        stage.run(0.3f);
    }
    CCPersonerBattleScene* viewer() { return dynamic_cast<CCPersonerBattleScene*>(stage.scene()); }
    // Makes the forum return one report for each country. Its author is "Lord of <country>".
    void forumHas(const std::string& tid, const std::string& warId = "12", const std::string& url = "http://") {
        stage.server(
            "page('/plugin.php', function(request) return { { id = '7', tid = '" + tid +
            "', data = json { formation = '99', warid = '" + warId + "', playformation = json { reporturl = '" + url +
            "', username = 'Lord of ' .. (request.query.country or ''), generalInfo = { { generalId = 1, pos = 10 },"
            "{ generalId = 99999, pos = 1 }, { generalId = 1, pos = 9, maxSoldierNum = 321 } } } } } } end)");
    }
    void openReports() {
        G::charInfo.country = 2;
        open("CReportDialog");
        settle();
    }
    void settle() {
        for (int load = 0; load < 2; ++load) {
            stage.until([] { return !CCGameHttp::isBusy(); });
            stage.run(0.1f);
        }
    }
};

TEST_F(Walkthroughs, AnotherPlayersVictoryOverAnArmyCanBeReplayed) {
    openArmy();
    tap("Strategies");
    Packet_S2C_InstanceNpcGuide victories;
    victories.guides.assign(7, {.name = "Zhao", .level = 31, .reportKey = 0x0eab07150a05012c});
    stage.server(on(C_2_S_LOOKUP_INSTANCE_NPC_GUIDE, sends(S_2_C_INSTANCE_NPC_GUIDE, victories)));
    tap("Wei");
    const auto asked = stage.lastSent<Packet_C2S_LookUpInstanceNpcGuide>();
    EXPECT_EQ(std::tuple(asked.campaignId, asked.armyId, asked.country), std::tuple(1u, 2u, 3u));
    EXPECT_EQ(std::ranges::count(stage.texts(), "Zhao lv31"), 5);
    MyThread::REPORT_SEA_IP = "elsewhere";
    tap("Zhao lv31");
    EXPECT_TRUE(viewer());
    EXPECT_EQ(G::reportId, "14ab07211005300");  // the key of the report, as it is written in web addresses
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://elsewhere"));
}

TEST_F(Walkthroughs, EachDialogRequestsTheVictoriesForItsOwnCampaignOrTowerFloor) {
    const auto rowsShown = [&] {
        return std::ranges::count_if(stage.texts(),
                                     [](const std::string& text) { return text.find(" lv") != text.npos; });
    };
    const auto fresh = [&](auto build) {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        addToScene(build());
        stage.run(0.1f);
        tap("Wu");
        EXPECT_EQ(rowsShown(), 4);
    };
    fresh([] { return make<CCStrategyDialog>(12, 1, CCStrategyDialog::Elite); });
    EXPECT_EQ(stage.lastSent<Packet_C2S_EliteInstanceGuide>().campaignId, 12u);
    fresh([] { return make<CCStrategyDialog>(1); });
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityLookUpGuide>().country, 2);
    EXPECT_EQ(Screen::find("CCStrategyDialog").node->getZOrder(), 2048);  // in front of the city's own dialogs
    fresh([] { return make<CCTowerGLDialog>(17, 1); });
    EXPECT_EQ(stage.lastSent<Packet_C2S_TowerNpcGuide>().floor, 17u);
    arrives(sends(S_2_C_TOWER_NPC_GUIDE, Packet_S2C_TowerNpcGuide{}));
    stage.run(0.1f);
    EXPECT_EQ(rowsShown(), 0);
}

TEST_F(Walkthroughs, OnlyVictoriesOfTheSelectedCountryAreShown) {
    // The server sends one victory for each country. Its winner is "Lord " and the number of the country.
    stage.server(R"(
        local function victor(country)
            local victories, level, report = 1, 1, 1
            return u8(victories) .. text(36, "Lord " .. country) .. u16(level) .. u64(report)
        end
        on(C_2_S_LOOKUP_INSTANCE_NPC_GUIDE, function(message)
            message:u32() message:u32() send(S_2_C_INSTANCE_NPC_GUIDE, u32(0), u32(0), victor(message:u32()))
        end)
        on(C_2_S_TOWER_NPC_GUIDE, function(message) message:u32() send(S_2_C_TOWER_NPC_GUIDE, u32(0), victor(message:u32())) end))");
    const auto hurry = [&](CCNode* dialog) {
        addToScene(dialog);
        stage.tap("Wu");
        stage.tap("Wei");
        for (int frame = 0; frame < 60; ++frame) {
            stage.frame();
            EXPECT_FALSE(stage.shows("Lord 1 lv1") || stage.shows("Lord 2 lv1"));
        }
        expect({"Lord 3 lv1"});
        tap(CloseDialog);
    };
    hurry(make<CCStrategyDialog>(1, 1, CCStrategyDialog::Army));
    hurry(make<CCTowerGLDialog>(17, 1));
}

TEST_F(Walkthroughs, ASharedVictoryShowsItsFormationAndReplay) {
    openArmy();
    EXPECT_FALSE(stage.shows("UI/a/share_gonglue.png"));
    CReportDialog::addDialogToScene();
    settle();
    const CCPoint details{715, 340}, replay{505, 340};
    stage.tap(details);
    stage.run(0.1f);
    EXPECT_TRUE(stage.shows("FormationLayer"));
    stage.tap(replay);  // the formation covers this button
    stage.run(0.1f);
    EXPECT_FALSE(viewer());
    tap(CloseDialog);
    stage.tap(replay);
    stage.run(0.1f);
    ASSERT_TRUE(viewer());
    EXPECT_FALSE(viewer()->fromSharedList.empty());
}

TEST_F(Walkthroughs, TheOpenFormationClosesWhenTheListOfVictoriesIsReloaded) {
    openReports();
    const float scale = std::exchange(G::scaleX, 2.f);  // the formation must not be stretched on a wide screen
    tap("Details");
    G::scaleX = scale;
    EXPECT_EQ(Screen::find("FormationLayer").node->getScaleX(), 1);
    EXPECT_EQ(crowdedTexts(), "");
    CReportDialog::pThis->RefreshView(0);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("FormationLayer"));
}

TEST_F(Walkthroughs, TheVictoriesOfTheSelectedCountryAppearEvenIfTheWebClientWasBusy) {
    forumHas("5");
    openReports();
    expect({"Lord of 2"});
    stage.tap("Wei");
    stage.tap("Shu");
    settle();
    expect({"Lord of 1"});

    tap(CloseDialog);
    ASSERT_TRUE(CCGameHttp::sharedGameHttp()->lookupReport("7"));
    Openable::open("CReportDialog");
    EXPECT_FALSE(stage.shows("Lord of 1"));
    settle();
    expect({"Lord of 2"});
}

TEST_F(Walkthroughs, AFailedDownloadShowsAnErrorAndCanBeTriedAgain) {
    forumHas("5");
    openReports();
    stage.server("page('/plugin.php', function() return '', nil, 500 end)");
    tap("Wei");
    settle();
    expect({"Some pictures could not be fetched.", "There is no report yet."});
    forumHas("5");
    tap("Wei");
    settle();
    expect({"Lord of 3"});
}

TEST_F(Walkthroughs, InvalidDataFromTheForumIsNotUsedInWebAddresses) {
    forumHas("5/../../x?", "../12");
    openReports();
    tap("Discuss");
    tap("Replay");
    EXPECT_FALSE(viewer());
    EXPECT_TRUE(std::ranges::none_of(stage.device.calls, [](const auto& call) { return call.starts_with("toPay"); }));
    tap("Details");  // the report names a formation, a place and a general that don't exist
    expect({"Men: 321"});
    tap(CloseDialog);

    forumHas("5", "12", "http://host?");
    tap("Wei");
    settle();
    tap("Replay");
    EXPECT_FALSE(viewer());
    tap("Discuss");
    EXPECT_TRUE(stage.device.wasCalled("toPay(" + Settings::get("forum_address") + "/thread-5-1-1.html)"));
}

TEST_F(Walkthroughs, ReplaysAreDownloadedOnlyFromHostsThatTheServerNamed) {
    MyThread::REPORT_IP = "own";
    const Packet_S2C_PeerState south{.kind = 1, .serverId = "s2", .serverName = "South", .reportAddress = "south.host"};
    stage.server(sends(S_2_C_PEER_STATE, south));
    openReports();
    const std::pair<const char*, const char*> cases[] = {
        {"http://south.host:5280", "south.host"}, {"http://router", "own"}, {"http://", "own"}};
    for (const auto& [address, host] : cases) {
        forumHas("5", "12", address);
        tap("Wei");
        settle();
        tap("Replay");
        const std::string url = "http://" + std::string(host) + ":5280/BattleReport/12/12.dat";
        EXPECT_EQ(std::ranges::count(stage.asked, url, &WebRequest::url), 1) << address;
        stage.asked.clear();
        CCDirector::shared().popScene();
        stage.run(0.1f);
    }
}

}  // namespace
