#include "net/messages/walkthroughs.h"

#include "app/Settings.h"
#include "config/CCGameEntityManager.h"
#include "engine/Screen.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "features/walkthroughs/CCStrategyDialog.h"
#include "features/walkthroughs/CCTowerGLDialog.h"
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

constexpr const char *Shu = "Shu", *Wu = "Wu", *Wei = "Wei";  // the tabs for the countries 1, 2 and 3

CCPersonerBattleScene* replay(const Stage& stage) { return dynamic_cast<CCPersonerBattleScene*>(stage.scene()); }

// Before a battle, the player can look at victories of other players over the same opponent.
struct Victories : VeteranTest {
    static constexpr int Campaign = 1, Army = 2;
    static constexpr int SelectedAtFirst = 1;  // the country Shu
    static constexpr int VictoriesOfWu = 4;    // the sample server has four for each opponent

    static constexpr const char* ListVictories = "Strategies";  // a button in the dialog of an army
    void openArmy() {
        G::army = CCGameEntityManager::getCampaignMap(Campaign).object(Army);
        addToScene(make<CCArmyDialog>(Campaign, CCArmyDialog::Normal, CCXMLData()));
        stage.run(0.3f);
    }
    // From now on, Zhao has beaten each army this often. He has level 31.
    void letZhaoWin(size_t times, uint64_t report = 1) {
        Packet_S2C_InstanceNpcGuide victories;
        victories.guides.assign(times, {.name = "Zhao", .level = 31, .reportKey = report});
        stage.server(on(C_2_S_LOOKUP_INSTANCE_NPC_GUIDE, sends(S_2_C_INSTANCE_NPC_GUIDE, victories)));
    }
    // Opens a list of victories, and chooses the country Wu.
    void chooseWu(CCNode* dialog) {
        addToScene(dialog);
        stage.settle();
        stage.sent.clear();
        tap(Wu);
    }
    // Returns the number of victories in the list. Each shows the winner and his level, like "Zhao lv31".
    int listed() {
        return int(std::ranges::count_if(stage.texts(),
                                         [](const std::string& text) { return text.find(" lv") != text.npos; }));
    }
};

TEST_F(Victories, VictoriesOverAnArmyAreListedForTheSelectedCountry) {
    openArmy();
    tap(ListVictories);
    tap(Wei);
    const auto asked = stage.lastSent<Packet_C2S_LookUpInstanceNpcGuide>();
    EXPECT_EQ(asked.campaignId, uint32_t(Campaign));
    EXPECT_EQ(asked.armyId, uint32_t(Army));
    EXPECT_EQ(asked.country, 3u);  // Wei
    EXPECT_GT(listed(), 0);
}

TEST_F(Victories, AtMostFiveVictoriesAreListed) {
    openArmy();
    letZhaoWin(7);
    tap(ListVictories);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Zhao lv31"), 5);
}

TEST_F(Victories, AVictoryCanBeReplayed) {
    openArmy();
    letZhaoWin(1, 0x0e'ab'07'15'0a'05'012c);
    tap(ListVictories);
    tap("Zhao lv31");
    EXPECT_TRUE(replay(stage));
    // Web addresses contain this report as 14, ab, 07, 21, 10, 05 and 300: as decimal numbers, except for the "ab".
    EXPECT_EQ(G::reportId, "14ab07211005300");
}

TEST_F(Victories, AVictoryComesFromThePlayersOwnServerEvenAfterAReplayFromElsewhere) {
    openArmy();
    letZhaoWin(1);
    tap(ListVictories);
    MyThread::REPORT_SEA_IP = "elsewhere";  // the host of the previous replay
    tap("Zhao lv31");
    EXPECT_FALSE(stage.asked.back().url.starts_with("http://elsewhere"));
}

TEST_F(Victories, VictoriesInAnEliteCampaignAreRequestedByItsNumber) {
    const uint32_t campaign = 12;
    chooseWu(make<CCStrategyDialog>(campaign, SelectedAtFirst, CCStrategyDialog::Elite));
    EXPECT_EQ(stage.lastSent<Packet_C2S_EliteInstanceGuide>().campaignId, campaign);
    EXPECT_EQ(listed(), VictoriesOfWu);
}

TEST_F(Victories, TheListForTheAncientCityOpensInFrontOfItsOtherDialogs) {
    chooseWu(make<CCStrategyDialog>(SelectedAtFirst));
    EXPECT_EQ(stage.lastSent<Packet_C2S_AncientCityLookUpGuide>().country, 2);  // Wu
    EXPECT_EQ(listed(), VictoriesOfWu);
    const int inFront = 2048;
    EXPECT_EQ(Screen::find("CCStrategyDialog").node->getZOrder(), inFront);
}

TEST_F(Victories, VictoriesInATowerAreRequestedByTheFloor) {
    const uint32_t floor = 17;
    chooseWu(make<CCTowerGLDialog>(floor, SelectedAtFirst));
    EXPECT_EQ(stage.lastSent<Packet_C2S_TowerNpcGuide>().floor, floor);
    EXPECT_EQ(listed(), VictoriesOfWu);
    EXPECT_TRUE(stage.mentions("Floor 17"));
}

TEST_F(Victories, AVictoryInATowerCanBeReplayed) {
    const int floor = 17;
    const Packet_S2C_TowerNpcGuide victories{.guides = {{.name = "Zhao", .level = 31, .reportKey = 1}}};
    stage.server(on(C_2_S_TOWER_NPC_GUIDE, sends(S_2_C_TOWER_NPC_GUIDE, victories)));
    addToScene(make<CCTowerGLDialog>(floor, SelectedAtFirst));
    stage.settle();
    tap("Zhao lv31");
    EXPECT_TRUE(replay(stage));
}

TEST_F(Victories, TheRowsDisappearIfTheServerSendsAnEmptyList) {
    const int floor = 17;
    chooseWu(make<CCTowerGLDialog>(floor, SelectedAtFirst));
    ASSERT_GT(listed(), 0);
    arrives(sends(S_2_C_TOWER_NPC_GUIDE, Packet_S2C_TowerNpcGuide{}));
    stage.run(0.1f);
    EXPECT_EQ(listed(), 0);
}

TEST_F(Victories, AfterTwoQuickTapsOnlyVictoriesOfTheLastCountryAreShown) {
    // The server sends one victory for each country. Its winner is "Lord " and the number of the country.
    stage.server(R"(
        local function victoryOf(country)
            local victories, level, report = 1, 1, 1
            return u8(victories) .. text(36, "Lord " .. country) .. u16(level) .. u64(report)
        end
        on(C_2_S_LOOKUP_INSTANCE_NPC_GUIDE, function(message)
            local campaign, army, country = message:u32(), message:u32(), message:u32()
            send(S_2_C_INSTANCE_NPC_GUIDE, u32(campaign), u32(army), victoryOf(country))
        end)
        on(C_2_S_TOWER_NPC_GUIDE, function(message)
            local floor, country = message:u32(), message:u32()
            send(S_2_C_TOWER_NPC_GUIDE, u32(floor), victoryOf(country))
        end))");
    const char *const ofShu = "Lord 1 lv1", *const ofWu = "Lord 2 lv1", *const ofWei = "Lord 3 lv1";
    const auto tapTwoCountries = [&](CCNode* dialog) {
        addToScene(dialog);
        stage.tap(Wu);
        stage.tap(Wei);
        for (int frame = 0; frame < 60; ++frame) {
            stage.frame();
            EXPECT_FALSE(stage.shows(ofShu) || stage.shows(ofWu));
        }
        expect({ofWei});
        tap(CloseDialog);
    };
    const int floor = 17;
    tapTwoCountries(make<CCStrategyDialog>(Campaign, SelectedAtFirst, CCStrategyDialog::Army));
    tapTwoCountries(make<CCTowerGLDialog>(floor, SelectedAtFirst));
}

struct Report {
    std::string thread = "5", battle = "12", address = "http://";
    std::string formation = "1", generals;  // `generals` are Lua tables
};

// Players can also share their victories over an army in the forum, which is a web service.
struct SharedVictories : VeteranTest {
    SharedVictories() {
        G::army = CCGameEntityManager::getCampaignMap(1).object(2);
        G::charInfo.country = 2;  // the dialog begins with the player's own country, Wu
    }
    // Makes the forum return one victory for each country. Its winner is "Lord of " and the number of the country.
    void forumHas(const Report& report = {}) {
        stage.server("page('/plugin.php', function(request) return { { id = '7', tid = '" + report.thread +
                     "', data = json { formation = '" + report.formation + "', warid = '" + report.battle +
                     "', playformation = json { reporturl = '" + report.address +
                     "', username = 'Lord of ' .. (request.query.country or ''), generalInfo = { " + report.generals +
                     " } } } } } end)");
    }
    static constexpr const char *LordOfShu = "Lord of 1", *LordOfWu = "Lord of 2", *LordOfWei = "Lord of 3";
    static constexpr const char* ShowFormation = "Details";  // a button for each victory
    void openList() {
        open("CReportDialog");
        waitForForum();
    }
    void choose(const char* country) {
        tap(country);
        waitForForum();
    }
    void waitForForum() {
        for (int request = 0; request < 2; ++request) {  // the list may have to wait for another request
            stage.until([] { return !CCGameHttp::isBusy(); });
            stage.run(0.1f);
        }
    }
};

TEST_F(SharedVictories, TheButtonForSharedVictoriesIsHiddenInTheDialogOfAnArmy) {
    const char* const sharedVictories = "UI/a/share_gonglue.png";
    const int campaign = 1;
    G::s_isShare = true;  // otherwise the dialog wouldn't even contain the button
    addToScene(make<CCArmyDialog>(campaign, CCArmyDialog::Normal, CCXMLData()));
    stage.run(0.3f);
    G::s_isShare = false;
    EXPECT_FALSE(stage.shows(sharedVictories));
}

TEST_F(SharedVictories, ASharedVictoryCanBeReplayed) {
    openList();
    tap("Replay");
    ASSERT_TRUE(replay(stage));
    EXPECT_FALSE(replay(stage)->fromSharedList.empty());  // so the replay doesn't offer to share the victory
}

TEST_F(SharedVictories, EachSharedVictoryShowsTheWinnersServerPowerLevelAndScore) {
    stage.server(R"(page('/plugin.php', function()
        local winner = json { username = 'Zhao', serverName = 'South' }
        return { { id = '7', data = json { sword = '9100', level = '64', swordscore = '88', playformation = winner } } }
    end))");
    openList();
    expect({"Zhao", "South", "9100", "64", "88"});
}

TEST_F(SharedVictories, TheFormationCoversTheButtonsOfTheList) {
    openList();
    const CCPoint replayButton = stage.placeOf("Replay");
    tap(ShowFormation);
    expect({"FormationLayer"});
    tap(replayButton);  // the formation covers this button
    EXPECT_FALSE(replay(stage));
    tap(CloseDialog);
    tap(replayButton);
    EXPECT_TRUE(replay(stage));
}

TEST_F(SharedVictories, TheFormationIsNotStretchedOnAWideScreen) {
    openList();
    const float scale = std::exchange(G::scaleX, 2.f);  // as on a screen that is twice as wide
    tap(ShowFormation);
    G::scaleX = scale;
    EXPECT_EQ(Screen::find("FormationLayer").node->getScaleX(), 1);
    EXPECT_EQ(crowdedTexts(), "");  // no texts overlap
}

TEST_F(SharedVictories, TheFormationClosesWhenTheListIsReloaded) {
    openList();
    stage.hasFinger = false;  // even with FINGER=1. Otherwise the taps would last longer than the forum needs to reply
    stage.tap(Wei);           // the victories of this country arrive later
    stage.tap(ShowFormation);
    expect({"FormationLayer"});
    waitForForum();
    EXPECT_FALSE(stage.shows("FormationLayer"));
}

TEST_F(SharedVictories, TheCountryTappedLastAppearsEvenIfTheWebClientIsBusyWithAnother) {
    forumHas();
    openList();
    expect({LordOfWu});
    stage.tap(Wei);
    stage.tap(Shu);
    waitForForum();
    expect({LordOfShu});
}

TEST_F(SharedVictories, AReopenedListDoesNotShowTheCountryOfTheLastVisitWhileTheWebClientIsBusy) {
    forumHas();
    openList();
    choose(Shu);
    expect({LordOfShu});
    tap(CloseDialog);
    ASSERT_TRUE(CCGameHttp::sharedGameHttp()->lookupReport("7"));  // any request that takes a moment
    Openable::open("CReportDialog");                               // doesn't wait for the forum
    EXPECT_FALSE(stage.shows(LordOfShu));
    waitForForum();
    expect({LordOfWu});  // the player's own country comes first
}

TEST_F(SharedVictories, TheListCanBeLoadedAgainAfterAFailedDownload) {
    openList();
    stage.server("page('/plugin.php', function() return '', nil, 500 end)");
    choose(Wei);
    expect({"Some pictures could not be fetched."});  // the message for any failed download
    expect({"There is no report yet."});
    forumHas();
    choose(Wei);
    expect({LordOfWei});
}

TEST_F(SharedVictories, TheDiscussButtonOpensTheThreadInTheForum) {
    forumHas({.thread = "5"});
    openList();
    tap("Discuss");
    const std::string opensWebsite = "toPay";  // a function of the phone
    EXPECT_TRUE(stage.device.wasCalled(opensWebsite + "(" + Settings::get("forum_address") + "/thread-5-1-1.html)"));
}

TEST_F(SharedVictories, InvalidDataFromTheForumIsNotUsedInWebAddresses) {
    forumHas({.thread = "5/../../x?", .battle = "../12"});
    openList();
    tap("Discuss");
    // `toPay` is a function of the phone that opens a website.
    const auto opensWebsite = [](const std::string& call) { return call.starts_with("toPay"); };
    EXPECT_TRUE(std::ranges::none_of(stage.device.calls, opensWebsite));
    tap("Replay");
    EXPECT_FALSE(replay(stage));
    forumHas({.address = "http://host?"});  // the path of the replay would become a query
    choose(Wei);
    tap("Replay");
    EXPECT_FALSE(replay(stage));
}

TEST_F(SharedVictories, TheFormationShowsItsKnownGeneralsEvenIfOthersAreUnknown) {
    const std::string unknownFormation = "99", unknownPlace = "{ generalId = 1, pos = 10 }, ",
                      unknownGeneral = "{ generalId = 99999, pos = 1 }, ",
                      known =
                          "{ generalId = 1, pos = 1, maxSoldierNum = 123 }, "
                          "{ generalId = 2, pos = 9, maxSoldierNum = 321 }";
    forumHas({.formation = unknownFormation, .generals = unknownPlace + unknownGeneral + known});
    openList();
    tap(ShowFormation);
    expect({"Men: 123", "Men: 321"});
}

TEST_F(SharedVictories, ReplaysAreDownloadedOnlyFromHostsThatTheServerNamed) {
    MyThread::REPORT_IP = "own";  // the player's own server
    const Packet_S2C_PeerState south{.serverId = "s2", .serverName = "South", .reportAddress = "south.host"};
    stage.server(sends(S_2_C_PEER_STATE, south));
    openList();
    const std::pair<const char*, const char*> cases[] = {
        {"http://south.host:5280", "south.host"}, {"http://router", "own"}, {"http://", "own"}};
    for (const auto& [address, host] : cases) {
        forumHas({.battle = "12", .address = address});
        choose(Wei);
        tap("Replay");
        const std::string url = "http://" + std::string(host) + ":5280/BattleReport/12/12.dat";
        EXPECT_EQ(std::ranges::count(stage.asked, url, &WebRequest::url), 1) << address;
        stage.asked.clear();
        CCDirector::shared().popScene();  // ends the replay
        stage.run(0.1f);
    }
}

}  // namespace
