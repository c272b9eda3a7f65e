// Tests what surrounds the steps of a replayed battle, like its buttons and its result.
#include "engine/CCMenu.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "net/messages/chat.h"
#include "scenes/battle/BattleShareDialog.h"
#include "scenes/battle/BattleUILayer.h"
#include "scenes/battle/CCItemReportArea.h"
#include "scenes/battle/CCPersonerBattleLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/arena.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/travel_board.h"
#include "state/web.h"
#include "support/PlayerTest.h"

namespace {

// Builds a record in memory and plays it in a battle scene. The scene shares the record instead of
// copying it, so a test sets the fields before it calls watch, or changes them later to affect a
// battle that is already open.
struct BattleReplay : PlayerTest {
    std::shared_ptr<PersonalBattleData> record = std::make_shared<PersonalBattleData>();
    // Shared with the scenes, because they live longer than this object.
    const std::shared_ptr<int> told = std::make_shared<int>(-2);

    BattleReplay() {
        GlobelValue::isOpenTX = true, GlobelValue::timeCoff = 0;
        GlobelValue::reportId = record->reportId = "12ab34567890123";
        record->type = 4, record->result = 3;
        record->attacker.name = "Zhao", record->defender.name = "Bandits";
    }
    // The map is global, so an entry left by one test would still be there in the next one.
    ~BattleReplay() override { GlobelValue::s_athleticsReportIdMap.clear(); }

    void push(CCPersonerBattleScene* scene) {
        // The tests expect 3 or -1 from this callback, so -2 means that it has not run yet.
        scene->setResultCallback([told = told](int result) { *told = result; });
        CCDirector::shared().pushScene(scene);
        stage.run(0.2f);
    }
    void watch() { push(make<CCPersonerBattleScene>(record)); }
    // The current scene must be a battle scene: the cast checks nothing, and a missing child would
    // be dereferenced as null.
    CCPersonerBattleLayer& field() {
        return *static_cast<CCPersonerBattleLayer*>(stage.scene()->getChildByTag(CCPersonerBattleLayer::Tag));
    }
    // Looks before it runs a frame, so a text that is already shown gives 0. Each frame counts as
    // 1/60 second, and a result of about 60 means that the text did not appear.
    float secondsUntil(const char* shown) {
        float seconds = 0;
        for (; seconds < 60 && !stage.shows(shown); seconds += 1 / 60.f) stage.frame();
        return seconds;
    }
    // Gives up after 300 frames, about five seconds, without reporting a failure. The caller's
    // later checks have to notice that.
    void waitForFirstStep() {
        for (int i = 0; i < 300 && !field().isPlaying; ++i) stage.frame();
    }
    // Adds an empty step, which takes no time.
    void addStep() { record->rounds.emplace_back().isEndRound = 1; }
};

TEST_F(BattleReplay, TheReplayOfADownloadedReportEndsWithItsResult) {
    push(make<CCPersonerBattleScene>());
    EXPECT_EQ(GlobelValue::s_BattleResult, 1);
    EXPECT_EQ(Sound::music(), "Sound/zhandou.mp3");
    expect({"Zhao", "Lv30", "Bandits", "Lv28"});
    secondsUntil("Leave");
    expect({"d344_1.png", "Zhao has won", "2790", "5220", "Merit", "800"});
    // The callback waits until the player leaves: the result is on the screen, but nothing has
    // been told yet.
    EXPECT_EQ(*told, -2);
    tap("Leave");
    EXPECT_EQ(*told, 3);
    EXPECT_FALSE(stage.shows("CCPersonerBattleScene"));
}

TEST_F(BattleReplay, AMissingReportShowsAMessageAndTheLeaveButton) {
    GlobelValue::s_isHasResItem = false;
    // The server answers with status 404, so there is no result to tell, and leaving tells -1.
    stage.server("page('/BattleReport/', function() return 'gone', nil, 404 end)");
    push(make<CCPersonerBattleScene>());
    EXPECT_EQ(GlobelValue::s_BattleResult, 0);
    expect({"The report cannot be had"});
    tap("Leave");
    EXPECT_EQ(*told, -1);
    EXPECT_TRUE(GlobelValue::s_isHasResItem);  // the result button was hidden for this battle only
}

TEST_F(BattleReplay, PressingBackTwiceAsksOnlyOnceWhetherToLeave) {
    watch();
    CCDirector::shared().backKey();
    CCDirector::shared().backKey();
    stage.frame();
    const auto texts = stage.texts();
    EXPECT_EQ(std::ranges::count(texts, "Leave the battle?"), 1);
    tap("OK");
    // Leaving early still tells the result stored in the record, which is 3.
    EXPECT_EQ(*told, 3);
}

TEST_F(BattleReplay, TheSettingsForSpeedAndEffectsAreKeptForTheNextBattle) {
    push(make<CCPersonerBattleScene>());
    expect({"Slow", "Calm"});
    // The speed label names the current speed: Slow goes with 0.8 and Fast with 1.6. The effects
    // label works the other way round: Calm is shown while isOpenTX is true, and Effects once it
    // is false.
    EXPECT_FLOAT_EQ(field().timeCoff, 0.8f);
    tap("Slow");  // has no effect before the battle begins
    expect({"Slow"});
    waitForFirstStep();
    tap("Slow");
    tap("Calm");
    expect({"Fast", "Effects"});
    CCPersonerBattleScene::leave();
    stage.run(0.1f);
    watch();
    expect({"Fast", "Effects"});
    EXPECT_FLOAT_EQ(field().timeCoff, 1.6f);
    EXPECT_FALSE(field().isOpenTX);
}

TEST_F(BattleReplay, TheResultButtonCanBeHiddenUntilTheBattleHasBeenPlayed) {
    addStep();
    GlobelValue::s_isHasResItem = false;
    watch();
    EXPECT_FALSE(stage.shows("Result"));
    secondsUntil("Leave");
    expect({"Result"});
    tap("Result");  // has no effect while the result is open
    tap("Leave");
    EXPECT_TRUE(GlobelValue::s_isHasResItem);
}

TEST_F(BattleReplay, AnArmyOfAHardCampaignIsCalledElite) {
    record->attacker.level = 1000, record->defender.level = 1000;
    watch();
    expect({"Lv1000"});
    // Both sides have level 1000, but the text may appear only once, so one side must not show its
    // level like this.
    EXPECT_EQ(std::ranges::count(stage.texts(), "Lv1000"), 1);
    const CCXMLData campaign = CCDataTools::getEntry(XML_NAME::CampaignCfg, "Campaign", 1);
    ASSERT_TRUE(campaign);
    record->targetId = 1;
    EXPECT_EQ(BattleUILayer::nameOfDefender(*record), "Bandits");
    // Changes the shared table in place. Without the restore below, later code would still read
    // type 4 for this campaign.
    campaign.overwrite("type", "4");
    EXPECT_EQ(BattleUILayer::nameOfDefender(*record), "Elite Bandits");
    campaign.restore("type");
}

TEST_F(BattleReplay, ATapOnTheBuffButtonShowsOrHidesTheListOfBuffs) {
    push(make<CCPersonerBattleScene>());
    waitForFirstStep();
    const char* button = "c297_1.png";
    // Three taps open, close and reopen the list. It has to be open at the end, because the next
    // step closes it with another button.
    for (const bool isShown : {true, false, true}) {
        tap(button);
        EXPECT_EQ(stage.shows("War drums"), isShown);
    }
    tap("c272_1.png");
    EXPECT_FALSE(stage.shows("War drums"));
}

TEST_F(BattleReplay, TheLordsStrategiesAreShownBeforeTheBattleBegins) {
    addStep();
    const struct {
        uint16_t attacker, defender;
        float seconds;
    } cases[] = {{0, 0, 0.2f}, {21, 0, 1.8f}, {0, 22, 1.8f}, {21, 22, 3.8f}};
    // The two strategies are shown one after the other: with none the result comes after about 0.2
    // seconds, with one after 1.8 and with both after 3.8. This excludes the 0.2 seconds that push
    // has already run.
    for (const auto& [attacker, defender, seconds] : cases) {
        record->attacker.strategyId = attacker, record->defender.strategyId = defender;
        watch();
        EXPECT_NEAR(secondsUntil("BattleResultDialog"), seconds, 0.25f) << attacker << ' ' << defender;
        tap("Again");
        // A replay shows the strategies again. If the old dialog were still open, the measured
        // time would be 0, which fails in the three cases with a strategy.
        EXPECT_NEAR(secondsUntil("BattleResultDialog"), seconds - 0.2f, 0.35f) << attacker << ' ' << defender;
        tap("Leave");
    }
    record->attacker.strategyId = 21, record->defender.strategyId = 0;
    watch();
    // Only the 0.2 seconds from push have passed, so the attacker's strategy is still on the
    // screen.
    expect({"QT184_Red_1.png", "d1076.png", "UI/a/a891.png"});
}

TEST_F(BattleReplay, EachKindOfBattleHasItsBackground) {
    // The type alone does not always decide. Type 1 gives zc008 for target 1 but zc001 without a
    // target, and area 2 with source 2 gives zc008 again. Type 2 depends on the area, and type 10
    // on the target.
    const struct {
        uint8_t type;
        uint32_t target;
        uint16_t area;
        uint8_t source;
        const char* picture;
    } cases[] = {{1, 1, 0, 1, "zc008"},  {1, 0, 0, 1, "zc001"},  {7, 0, 0, 1, "zc021"},  {1, 0, 2, 2, "zc008"},
                 {8, 0, 1, 0, "zc001"},  {2, 0, 1, 0, "zc004"},  {2, 0, 0, 0, "zc001"},  {3, 1, 0, 0, "zc012"},
                 {4, 0, 0, 0, "zc020"},  {9, 0, 0, 0, "zc025"},  {10, 2, 0, 0, "zc028"}, {10, 3, 0, 0, "zc001"},
                 {12, 0, 0, 0, "zc026"}, {14, 0, 0, 0, "zc031"}, {16, 0, 0, 0, "zc010"}, {21, 0, 0, 0, "zc001"}};
    record->defender.name = "Bandits of the fort";
    for (const auto& one : cases) {
        record->type = one.type, record->targetId = one.target, record->areaId = one.area, record->source = one.source;
        watch();
        EXPECT_TRUE(stage.shows(one.picture + std::string(".png"))) << int(one.type) << ' ' << one.target;
        CCPersonerBattleScene::leave();
        stage.frame();
    }
}

TEST_F(BattleReplay, TheRoundNumberIsShownOnlyIfTheRecordContainsRounds) {
    watch();
    field().showReportRound(12);
    EXPECT_FALSE(stage.shows("d916_1.png"));
    // The open layer shares this record and looks at the flag on each call, so the same call that
    // showed nothing before now shows the round.
    record->hasRounds = 1;
    field().showReportRound(12);
    expect({"d916_1.png", "d871_01.png", "d871_02.png"});
    // One picture stands for each digit: 12 uses 01 and 02, while 10 uses 01 and 10, because the
    // digit 0 has the picture 10. The 02 from the earlier round must be gone.
    field().showReportRound(10);
    expect({"d871_01.png", "d871_10.png"});
    EXPECT_FALSE(stage.shows("d871_02.png"));
    field().showReportRound(-1);
    EXPECT_FALSE(stage.shows("d916_1.png"));
}

TEST_F(BattleReplay, SmallSoldiersStandInRowsAndLargeOnesAlone) {
    watch();
    for (const int soldier : {1, 4, 8, 10}) field().art.loadSoldiers(soldier);
    // Each figure is found by its tag. Soldier 4 stands 6 to the right of soldier 1 on both sides:
    // 74 becomes 80 for the defender, and -12 becomes -6 for the attacker.
    const struct {
        int soldier;
        bool isAttacker;
        int figure;
        CCPoint at;
    } cases[] = {{1, false, 5, {74, 21}}, {1, true, 6, {-12, 0}},    {4, false, 5, {80, 21}},
                 {4, true, 6, {-6, 0}},   {8, false, 4, {-80, 110}}, {10, true, 4, {20, 40}}};
    for (const auto& [soldier, isAttacker, figure, at] : cases)
        EXPECT_EQ(CCPersonerBattleLayer::getFZ(soldier, isAttacker)->getChildByTag(figure)->getPosition(), at)
            << soldier << ' ' << figure;
    // A large soldier keeps the child for this figure but makes it fully transparent, so code that
    // looks it up by tag still finds it.
    EXPECT_EQ(CCPersonerBattleLayer::getFZ(8, true)->getChildByTag(3)->getOpacity(), 0);
}

TEST_F(BattleReplay, MoraleStartsAt75OnlyIfTheFirstStepNamesNoOtherValue) {
    addStep();
    // With two entries of 75 the checked troops begin at 75. If one of the entries says 80, they
    // begin at 0. The name told hides the fixture's member here.
    for (const auto& [told, begins] : {std::pair(75, 75), {80, 0}}) {
        record->rounds[0].moraleEntries.assign({{3, 75}, {5, int16_t(told)}});
        watch();
        EXPECT_EQ(field().troop(true, 1).morale, begins);
        EXPECT_EQ(field().troop(false, 9).morale, begins);
        CCPersonerBattleScene::leave();
        stage.frame();
    }
}

TEST_F(BattleReplay, TheResultTellsWhetherTheAttackerHasWon) {
    // Only result 3 counts as a victory; 4 and 5 share the text but have different pictures. Item
    // 9999 of kind 6 has no entry to show.
    const struct {
        uint8_t result;
        PersonalBattleData::materialsStr reward;
        const char *picture, *text, *name;
    } cases[] = {{3, {6, 1, 2}, "d344_1.png", "Zhao has won", "Bronze sword"},
                 {4, {24, 1, 2}, "d344_3.png", "Zhao has not won", nullptr},
                 {5, {15, 0, 2}, "d344_2.png", "Zhao has not won", "Purple jade"},
                 {3, {6, 9999, 2}, "d344_1.png", "Zhao has won", nullptr}};
    for (const auto& [result, reward, picture, text, name] : cases) {
        record->result = result, record->materials = {reward};
        watch();
        secondsUntil("Leave");
        expect({picture, text});
        if (name) expect({name});
        // The frame around a reward appears if the reward has a name or is of kind 24, which shows
        // no name. For the unknown item 9999, the frame must be missing too.
        EXPECT_EQ(stage.shows("a92.png"), name || reward.materialKind == 24);
        tap("Leave");
    }
}

TEST_F(BattleReplay, AdviceOpensOnlyAfterADefeatInABattleThatOffersIt) {
    const struct {
        uint8_t result;
        bool isOwn;
    } battles[] = {{4, true}, {4, false}, {3, true}, {4, false}};
    for (const auto& [result, isOwn] : battles) {
        record->result = result;
        // The flag is set here but not cleared, so the order of the battles matters. The second
        // battle shows that the guide has used up the flag, and the fourth that a victory has
        // cleared it too, since a defeat then opens no guide.
        if (isOwn) GlobelValue::showBattleFailedGuide = true;
        watch();
        secondsUntil("Leave");
        tap("Leave");
        const bool isTaught = stage.shows("CCBattleFailedGuide");
        EXPECT_EQ(isTaught, isOwn && result == 4);
        if (isTaught) stage.tap("c52_1.png");
        stage.run(0.4f);
    }
}

TEST_F(BattleReplay, ABattleReportIsSharedInTheChosenChatChannel) {
    // Links the report to a duel, which the second kind of message needs: its text begins with
    // this value.
    GlobelValue::s_athleticsReportIdMap[record->reportId] = "duel";
    record->reportHost = "far:5280";
    watch();
    secondsUntil("Leave");
    // The first tap opens the panel of channels, and the second one must both close it and send
    // the message.
    const auto sent = [&](const char* link, const char* channel) {
        tap(link);
        tap(channel);
        EXPECT_FALSE(stage.shows(channel));
        return stage.lastSent<Protocol::Packet_C2S_ChatMsg>();
    };
    const auto alone = sent("Share it", "Area");
    EXPECT_EQ(alone.channel, 4);
    EXPECT_EQ(alone.content.type, 6);
    EXPECT_TRUE(alone.content.text.str().starts_with("http://far:5280/BattleReport/12ab34567890123,"));
    // The same report goes out as type 27 with both ids and both names, and not as type 6 with a
    // web address.
    const auto withDuel = sent("Show it with the duel", "Country");
    EXPECT_EQ(withDuel.channel, 2);
    EXPECT_EQ(withDuel.content.type, 27);
    EXPECT_EQ(withDuel.content.text.str(), "/duel,/12ab34567890123,Zhao,Bandits");
    EXPECT_FALSE(GlobelValue::s_isAthleticsReportSending);

    tap("Share it");
    tap("Show it with the duel");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Area"), 1);  // only one of the two panels is open at a time
}

TEST_F(BattleReplay, AFailedPublicationInTheForumCanBeRepeated) {
    // The table has no skill for general 11, so his skill comes from the upper 16 bits of `generalId`.
    record->attacker.generals.emplace_back().generalId = 7 << 16 | 11;
    // The address carries this number as a signed one, so 0xffffffff becomes -1.
    record->secondId = 0xffffffff;
    record->reportHost = "far:5280";
    int sent = 0;
    // The callback counts attempts and not successes: one failed and one successful publication
    // make 2.
    addToScene(make<BattleShareDialog>(record, [&] { ++sent; }));
    stage.server("page('/plugin.php', function() return 'busy', nil, 500 end)");
    tap("Publish");
    expect({"Publish"});  // the forum was busy, so the player can try again
    stage.server("page('/plugin.php', function() return 'done' end)");
    tap("Publish");
    EXPECT_EQ(sent, 2);
    expect({"Published"});
    EXPECT_FALSE(stage.shows("BattleShareDialog"));
    const std::string url = stage.asked.back().url;
    // The separators on both sides make sure that the whole value is compared. In the report's
    // address the slashes are escaped, but the colon is not.
    for (const char* field : {"&name=Bandits&", "&warid=12ab34567890123&", "&npcid=-1&", "\"skill\":7",
                              "\"reporturl\":\"http:%2F%2Ffar:5280\""})
        EXPECT_NE(url.find(field), url.npos) << field << " in " << url;
}

}  // namespace
