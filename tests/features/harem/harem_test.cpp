
#include "state/harem.h"

#include <algorithm>

#include "engine/Clock.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/harem/BeautyCards.h"
#include "features/harem/SendGiftLayer.h"
#include "net/messages/character.h"
#include "net/messages/family.h"
#include "net/messages/harem.h"
#include "state/activities.h"
#include "state/events.h"
#include "state/family.h"
#include "state/GameConfig.h"
#include "state/general_growth.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct HaremTest : VeteranTest {
    // The signs in the courtyard lead to these places.
    static constexpr char Town[] = "d857_3.png", Rooms[] = "d857_1.png", School[] = "d857_2.png";
    static constexpr char SkipWait[] = "c09_1.png";
    enum Woman : uint32_t { Qin = 1, Mei = 4, Lan, Yue };  // Mei is the player's wife.
    static int32_t loveLevelOf(Woman who) { return G::g_idAndLel[to_str(who)]; }
    static int32_t loveOf(Woman who) { return G::g_idAndExp[to_str(who)]; }  // points on her current level
    static constexpr CCPoint FirstConfidant{70, 376};
    static constexpr CCPoint TradersBox{190, 340}, YueBox{190, 180};             // in the dialog for automatic searches
    static constexpr CCPoint FirstPortrait{365, 325}, SecondPortrait{440, 325};  // or gifts

    void enterHarem(const std::string& before = "") {
        open("SeraglioSence", before);
        stage.run(2);
        gold = G::charInfo.gold;
    }
    void goToTown(const std::string& before = "") {
        enterHarem(before);
        tap(Town);
    }
    void goToRooms(const std::string& before = "") {
        enterHarem(before);
        tap(Rooms);
    }
    void taps(std::initializer_list<const char*> names) {
        for (const char* name : names) tap(name);
    }
    void talk() {
        tap("Talk");
        stage.run(2.5f);
    }
    void enterAt(CCPoint field, const char* text) {
        stage.tap(field);
        stage.type(text);
        stage.tap(CCPoint{400, 5});  // closes the keyboard
        stage.run(0.5f);
    }
    static constexpr CCPoint NumberOfTalks{510, 125}, NumberOfGifts{400, 220};
    // Ticks the boxes of the people whom the automatic search should look for, and starts it.
    void searchAutomatically(std::initializer_list<CCPoint> boxes, const char* talks) {
        taps({"Auto search", "OK"});
        for (const CCPoint box : boxes) stage.tap(box);
        enterAt(NumberOfTalks, talks);
        tap("Go ahead");
        stage.run(6);
    }
    int64_t paid() const { return gold - G::charInfo.gold; }

    int64_t gold = 0;
};

TEST_F(HaremTest, ValidBeautiesAreLoadedEvenIfTheirListContainsInvalidEntries) {
    // Each entry has a woman's id, and her experience * 256 + her level.
    arrives(sends(S_2_C_BOSOM_FRIEND_NPC_INFO, Packet_S2C_BosomFriendNpcInfo{"5,514;;999,3;6;7,300"}));
    EXPECT_EQ(G::g_idAndLel, (std::map<std::string, int32_t>{{"5", 2}, {"7", 44}}));
    EXPECT_EQ(G::g_idAndExp, (std::map<std::string, int32_t>{{"5", 2}, {"7", 1}}));
}

TEST_F(HaremTest, TheCourtyardAnnouncesAnExpectedChildOnlyOnce) {
    G::isFirstLoginBeaty = 0;              // the child has not been announced yet
    G::upForceFlag = 2;                    // the courtyard opens the rooms by itself
    G::bosomFriendSysInfo.childCount = 0;  // otherwise the new number of children would look like a birth
    enterHarem("player.children[1].born = now() + 90000 sendChildren()");
    expect({"Your child will be born within 2 season(s). Look in on the rooms then."});
    EXPECT_FALSE(stage.shows(School));
    stage.run(1.6f);
    expect({"CellaDialog"});
    tap("Divorce");
    expect({"Not while a child is on its way."});
    enterHarem();
    EXPECT_FALSE(stage.shows("showBornLayer") || stage.shows("CellaDialog"));
    G::isFirstLoginBeaty = 0;
    Clock::advance(90001);
    enterHarem();
    EXPECT_FALSE(stage.shows("showBornLayer"));  // the child has already been born
}
TEST_F(HaremTest, TheTownButtonAppearsInTheCourtyardEvenIfTheFirstReplyIsLost) {
    const std::string sendsNobody = sends(S_2_C_BOSOM_FRIEND_NPC_INFO, Packet_S2C_BosomFriendNpcInfo{});
    const std::string repliesFromNowOn = on(C_2_S_BOSOM_FRIEND_NPC_INFO, sendsNobody);
    enterHarem(on(C_2_S_BOSOM_FRIEND_NPC_INFO, repliesFromNowOn));
    EXPECT_FALSE(stage.shows(Town));
    stage.run(30);
    EXPECT_TRUE(stage.shows(Town));
}
TEST_F(HaremTest, TheSchoolAppearsWhenThePlayerHasAChild) {
    enterHarem("first = table.remove(player.children) sendChildren()");
    EXPECT_FALSE(stage.shows(School));
    tap(Town);
    stage.server("player.children = { first } sendChildren()");
    tap("Back");
    stage.run(1);
    EXPECT_TRUE(stage.shows(School));
}
TEST_F(HaremTest, ATapJustBeforeTheTownOpensAutomaticallyDoesNotOpenItTwice) {
    G::upForceFlag = 1;  // the courtyard opens the town by itself
    open("SeraglioSence");
    stage.run(0.9f);
    tap(Town);
    stage.run(2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Auto search"), 1);
}

TEST_F(HaremTest, GoldEndsTheWaitBetweenTwoSearchesForWomen) {
    goToTown();
    taps({"Move on", "OK"});
    expect({"Lotus pond", "Weaver", "Lv0", SkipWait});
    tap(SkipWait);
    expect({"Pay 2 gold to end the wait?"});
    tap("OK");
    EXPECT_EQ(paid(), 2);
    EXPECT_FALSE(stage.shows(SkipWait));
}
TEST_F(HaremTest, ANewSearchForWomenIsPossibleWhenTheWaitIsOver) {
    goToTown("player.harem.searchAgain = now() + 60");  // as if the player had searched a minute ago
    expect({SkipWait});
    Clock::advance(61);
    stage.run(1);
    taps({"Move on", "OK"});
    expect({"Lotus pond", "Weaver"});
}
TEST_F(HaremTest, ASearchForWomenDoesNotOpenATalkEvenIfAnEarlierReplyWasLost) {
    goToTown("on(C_2_S_BOSOM_FRIEND_PERSONAL_INFO, function() end)");
    stage.tap("Yue");
    stage.run(Timeout);
    stage.server(on(C_2_S_BOSOM_FRIEND_PERSONAL_INFO,
                    "local woman, level = message:u32(), 3 "
                    "send(S_2_C_BOSOM_FRIEND_PERSONAL_INFO, u32(woman), u32(level), u32(0):rep(2), i32(0))"));
    stage.server("player.harem.searches = 3");  // the next search finds Yue again
    taps({"Move on", "OK"});
    expect({"TalkFindLayer", "Yue"});
}
TEST_F(HaremTest, TalksAndSearchesCostExactlyThePricesShown) {
    goToTown("player.harem.talks, player.harem.paidSearches = 32, 19");
    tap("Pedlar");
    expect({"Talk for 20 gold?"});
    tap("OK");
    expect({"You receive  Physician", "A lady would be glad of this company.", "0/10"});
    stage.run(2);
    EXPECT_FALSE(stage.shows("Pedlar"));
    taps({"Seek out", "OK"});
    expect({"Search for 21 gold?"});
    tap("OK");
    EXPECT_EQ(paid(), 41);
}
TEST_F(HaremTest, ASearchThatHasBecomeDearerOnlyAsksAboutItsNewPrice) {
    goToTown();
    dontAskAgain(CostNotice::LeavingBeauty);
    G::bosomFriendInfo.advancedSearchCount = 19;
    tap("Seek out");
    expect({"Search for 21 gold?"});
    G::bosomFriendInfo.advancedSearchCount = 20;
    tap("OK");
    expect({"Search for 22 gold?"});
    EXPECT_FALSE(stage.shows("A beauty is here. Leave anyway?"));
}

TEST_F(HaremTest, ADiscountCanMakeATalkAffordable) {
    goToTown("player.harem.talks, player.gold = 32, 30 sendStocks()");
    G::s_isDiscountActivity = true;
    G::s_activityIdAndDiscount[21] = {true, 50};  // half price for talks
    taps({"Lan", "Talk"});
    expect({"Talk for 25 gold?"});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BosomFriendTalk>());
}
TEST_F(HaremTest, AWomanCanBecomeAFriendWhenLoveReachesLevel15) {
    goToTown("player.harem.talks = 0");  // Lan has 165 of the 170 points for her next level
    taps({"Lan", "Give"});
    expect({"She takes gifts from love 15."});
    EXPECT_FALSE(stage.shows("Befriend"));
    talk();
    expect({"15", "0/180", "+30", "+32"});
    tap("Talk");
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 1u);
    tap("Befriend");
    expect({"2/6", "Attack +190", "Show"});
    tap("Goodbye");
    expect({"TalkFindLayer"});
    EXPECT_FALSE(stage.shows("Lan"));
}

TEST_F(HaremTest, ALuckyTalkRaisesLoveAndHappiness) {
    goToTown();
    taps({"Yue", "Talk"});
    expect({"She is delighted! Love +20"});
    stage.run(2.5f);
    expect({"0/910", "40", "(+5)", "(+6)"});
}

TEST_F(HaremTest, PartingFromAConfidantCostsALoveLevelOrGold) {
    // Makes a second woman the player's confidant.
    goToTown("table.insert(player.friends, table.remove(player.harem.known, 2))");
    tap("Part");
    expect({"Choose a confidant first."});
    G::charInfo.gold = 99;
    stage.tap(FirstConfidant);
    taps({"Part well", "OK"});
    expect({"You do not have enough gold"});
    G::charInfo.gold = uint32_t(gold);
    for (const char* how : {"Part", "Part well"}) {
        stage.tap(FirstConfidant);
        taps({how, "OK"});
    }
    expect({"0/6", "TalkFindLayer"});
    EXPECT_EQ(loveLevelOf(Qin), 14);
    EXPECT_EQ(loveLevelOf(Lan), 14);
    EXPECT_EQ(paid(), 100);
    EXPECT_EQ(stage.atServer("player.friendFormations[1].places[5]"), "nil");
}

TEST_F(HaremTest, AConfidantInAFormationCannotBeDismissed) {
    enterHarem(on(C_2_S_BOSOM_FRIEND_PERSONAL_INFO,
                  "local woman, level = message:u32(), 2 local isInFormation = woman == 1 "
                  "send(S_2_C_BOSOM_FRIEND_PERSONAL_INFO, u32(woman), u32(level), u32(0):rep(2), "
                  "i32(isInFormation and -1 or 0))"));
    stage.moveServer(0.3);
    stage.tap(Town);
    while (!stage.shows("Part")) stage.frame();
    stage.tap(FirstConfidant);
    stage.tap("Part");
    stage.settle();
    expect({"She serves in a formation and cannot leave."});
}
TEST_F(HaremTest, ATalkRaisesLoveEvenIfThePlayerLeavesBeforeTheReply) {
    goToTown(
        "player.friends[1] = { id = 1, level = 2, exp = 290, happiness = 30 } "
        "player.harem.known[2].level, player.harem.talks = 20, 0");
    const auto talkAfter = [this](const char* away) {
        stage.tap(away);
        stage.tap("Talk");
        stage.settle();
    };
    tap(FirstConfidant);
    talkAfter("Back");
    EXPECT_EQ(stage.atServer("player.harem.talks"), "1");
    tap(Town);
    tap(FirstConfidant);
    expect({"295/300", "Attack +30"});
    talk();
    expect({"0/400", "Attack +40"});
    taps({"Goodbye", "Lan"});
    talkAfter("Give");
    EXPECT_EQ(stage.atServer("player.harem.talks"), "2");
}
TEST_F(HaremTest, SayingGoodbyeAfterALostReplyDoesNotCountAsATalk) {
    goToTown(
        // The server replies when the player says goodbye, but not to his talk.
        "on(C_2_S_BOSOM_FRIEND_TALK, function(message) local woman, gift = message:u32(), message:i32() "
        "local isGoodbye, type = gift == -1, 1 "
        "if isGoodbye then send(S_2_C_BOSOM_FRIEND_TALK, u32(woman), u32(0), u32(type), u32(0):rep(2), u16(0)) end "
        "end)");
    taps({"Lan", "Talk"});
    stage.run(Timeout);
    taps({"Goodbye", "OK"});
    expect({"TalkFindLayer"});
    EXPECT_EQ(loveOf(Lan), 165);
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 3u);
}

TEST_F(HaremTest, ManyGiftsAtOnceRaiseTheWifeByTwoLevels) {
    goToRooms("player.harem.known[1].exp = 0");
    taps({"Give", "Give"});
    expect({"Choose a gift first."});
    taps({"Give many", "Physician", "Smith"});
    enterAt(NumberOfGifts, "9999999999");
    tap("Confirm");
    expect({"Give 5 of Smith for 2500 love?"});
    tap("OK");
    stage.run(6);
    expect({"Love level", "46", "590/970"});  // 950 of the 2500 points raised her to level 45, and 960 to level 46
    EXPECT_EQ(G::bosomFriendFamousInfo.gifts[2].count, 0u);
}

TEST_F(HaremTest, NoMoreGiftsAreGivenThanTheHighestLevelNeeds) {
    goToRooms("local wife = player.harem.known[1] wife.level, wife.exp = 119, 1650");
    taps({"Give", "Give many", "Confirm"});
    expect({"Enter how many."});
    enterAt(NumberOfGifts, "9");
    taps({"Confirm", "OK"});
    // The wife lacks 50 points for the top level, and each gift brings 20.
    EXPECT_EQ(stage.lastSent<Packet_C2S_BosomFriendTalk>().count, 3u);
    stage.run(3);
    expect({"120", "-/-"});
    EXPECT_FALSE(stage.shows("Next level"));
    tap("Talk");
    expect({"Her love cannot grow any more. Talk all the same?"});
    EXPECT_EQ(loveOf(Mei), 10);
}

TEST_F(HaremTest, ATalkThatReachesTheHighestLevelDoesNotResetTheExperience) {
    goToRooms("local wife = player.harem.known[1] wife.level, wife.exp, player.harem.talks = 119, 1698, 0");
    talk();
    EXPECT_EQ(loveLevelOf(Mei), 120);
    EXPECT_EQ(loveOf(Mei), 1703);
    tap("Talk");
    EXPECT_FALSE(stage.shows("Her love cannot grow any more. Talk all the same?"));
}

TEST_F(HaremTest, NoDivorceIsPossibleWhileAChildIsExpected) {
    goToRooms("player.harem.wifeTalks = 2");  // the third talk leads to a child
    expect({"First son", "Kai"});
    tap("Talk");
    stage.run(4.2f);
    expect({"MerryAnimationLayer", "UI/a/a326.png"});
    stage.run(2.2f);
    EXPECT_FALSE(stage.shows("MerryAnimationLayer"));
    tap("Divorce");
    expect({"Not while a child is on its way."});

    Clock::advance(130);  // the child is born after two minutes
    goToRooms();
    expect({"showChildLayer"});
    EXPECT_FALSE(stage.shows("showBornLayer"));  // it only announces children who are not born yet
    tap(CloseDialog);
    goToRooms();
    G::charInfo.gold = 199;
    taps({"Divorce", "OK"});
    expect({"You do not have enough gold"});
    G::charInfo.gold = uint32_t(gold);
    taps({"Divorce", "OK"});
    EXPECT_EQ(paid(), 200);
    tap("Divorce");
    expect({"You are not married."});
}

TEST_F(HaremTest, ATalkThatReachesLoveLevel40LeadsToTheProposal) {
    goToTown("player.harem.wife = 0 local yue = player.harem.known[3] yue.level, yue.exp = 39, 898");
    taps({"Yue", "Talk"});
    expect({"Ask Yue to marry you?"});
}
struct Courtship : HaremTest {
    void propose(const std::string& before = "") {
        goToRooms("player.harem.known[3].level, player.harem.known[3].exp = 40, 0 " + before);
        taps({"Divorce", "OK", "Back", Town, "Yue", "Talk"});
        expect({"Ask Yue to marry you?"});
        tap("OK");
        stage.run(2.2f);
        ASSERT_TRUE(CChallengeBattleSence::challengeBattleLayer);
        CChallengeBattleSence::closeChallengeBattleLayer();
        stage.run(7);
    }
};
TEST_F(Courtship, AfterADivorceThePlayerCanMarryAnotherWoman) {
    propose();
    EXPECT_EQ(paid(), 200);
    EXPECT_EQ(loveLevelOf(Mei), 39);
    EXPECT_EQ(G::bosomFriendSysInfo.wifeId, Yue);
    expect({"CellaDialog", "Love level", "40"});
    EXPECT_FALSE(stage.shows("AttributeDialog") || stage.shows("MerryAnimationLayer"));
}
TEST_F(Courtship, ALostDuelPreventsTheWedding) {
    propose("player.soldiers = 0");
    EXPECT_EQ(G::bosomFriendSysInfo.wifeId, 0u);
    EXPECT_FALSE(stage.shows("CellaDialog") || stage.shows("UI/a/a326.png"));
}

TEST_F(HaremTest, TheAutomaticSearchStopsAfterTheEnteredNumberOfTalks) {
    goToTown();
    taps({"Auto search", "OK", "Go ahead"});
    expect({"Enter the number of talks."});
    for (const auto& [times, missing] :
         {std::pair{"0", "A number from 1 to 999, please."}, {"1", "Choose whom to look for."}}) {
        tap("OK");
        enterAt(NumberOfTalks, times);
        tap("Go ahead");
        expect({missing});
    }
    taps({"OK", "Back"});
    goToTown();
    searchAutomatically({TradersBox, YueBox}, "4");
    // After each of the four searches, the player talks to one trader: the weaver, the pedlar, the weaver and the
    // pedlar. Each search costs more than the one before. The player has already talked three times today.
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 7u);
    EXPECT_EQ(paid(), 2 + 3 + 4 + 5);
    EXPECT_FALSE(stage.shows("Stop"));
    // The game remembers the ticked boxes.
    const int traders = 24;
    EXPECT_EQ(G::s_confidantConfig.nList, std::vector{traders});
    EXPECT_EQ(G::s_confidantConfig.cList, std::vector{int(Yue)});
}
TEST_F(HaremTest, TheAutomaticSearchContinuesAfterATalkWithABeauty) {
    G::charInfo.vipLevel = 7;
    goToTown();
    EXPECT_FALSE(stage.shows("Auto search"));
    G::charInfo.vipLevel = 8;
    goToTown();
    searchAutomatically({YueBox}, "2");
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 5u);
    EXPECT_EQ(G::bosomFriendInfo.advancedSearchCount, 8u);
    expect({"TalkFindLayer"});
    EXPECT_FALSE(stage.shows("Stop"));
}
TEST_F(HaremTest, TheAutomaticSearchStopsIfGoldRunsOutOrTheServerRefuses) {
    const struct {
        const char* before;
        int64_t paid;
    } cases[] = {{"player.gold = 6 sendStocks()", 5},
                 {"player.gold = 900 sendStocks() on(C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH, function() "
                  "received(player.link, u32(C_2_S_BOSOM_FRIEND_INFO)) end)",
                  0}};
    for (const auto& one : cases) {
        G::s_confidantConfig = {};
        goToTown(one.before);
        searchAutomatically({YueBox}, "9");
        EXPECT_EQ(paid(), one.paid);
        EXPECT_EQ(G::oneKeyFindStatus, 0);
        EXPECT_FALSE(stage.shows("Stop"));
    }
}
TEST_F(HaremTest, TheAutomaticSearchStopsIfAReplyIsLost) {
    for (const char* silent :
         {"on(C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH, function() end)", "on(C_2_S_BOSOM_FRIEND_TALK, function() end)"}) {
        G::s_confidantConfig = {};
        goToTown(silent);
        searchAutomatically({YueBox}, "9");
        EXPECT_TRUE(stage.shows("Stop"));
        stage.run(30);
        EXPECT_FALSE(stage.shows("Stop"));
    }
}

TEST_F(HaremTest, TheCatalogueListsBeautiesWithGoldenNamesFirst) {
    goToTown("player.harem.known[2].level = 60");  // the only one without a golden name
    tap("Beauties");
    const std::pair<CCPoint, const char*> places[] = {
        {{90, 370}, "60/950"}, {{175, 370}, "880/900"}, {{90, 290}, "0/660"}, {{175, 290}, "165/630"}};
    for (const auto& [at, progress] : places) {
        stage.tap(at);
        expect({progress});
        EXPECT_FALSE(stage.shows("Talk"));
    }
}

TEST_F(HaremTest, ATapOnAWifesLinkInTheChatOpensHerCard) {
    goToRooms();
    tap("Show");
    stage.tap("Area");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowBosomFriend>().channel, 4);
    taps({"Back", "Chat", "[Mei]"});
    expect({"WifeInfoLayer", "44", "+32.3%", "+33%"});
}
TEST_F(HaremTest, TheCardOfABeautyOpensEvenIfHerHappinessIsAboveTheMaximum) {
    const int love = 119, happiness = 250;
    addToScene(make<FriendInfoLayer>("", Lan, love, happiness));
    expect({"+238", "+240", "(+120)", "250"});
    for (const int who : {0, 5, 999})
        for (const int level : {-7, 999'999'999}) {
            addToScene(make<FriendInfoLayer>("", who, level, level));
            addToScene(make<WifeInfoLayer>("", who, level));
        }
}

TEST_F(HaremTest, TwoChildrenCannotHaveTheSamePortrait) {
    arrives("player.children[1].general = 61 sendChildren()");
    int head = -1;
    addToScene(make<SendGiftLayer>(0, [&head](int chosen) { head = chosen; }));
    tap("Choose");
    expect({"Choose a portrait first."});
    stage.tap(FirstPortrait);
    tap("Choose");
    expect({"Another child has this portrait."});
    stage.tap(SecondPortrait);
    tap("Choose");
    EXPECT_EQ(head, 62);
    EXPECT_EQ(G::generalSchoolChildren.children[0].stage, 4u);
    EXPECT_FALSE(stage.shows("SendGiftLayer"));
}

TEST_F(HaremTest, AGiftRaisesLoveEvenIfTheReplyIsLate) {
    goToRooms("on(C_2_S_BOSOM_FRIEND_TALK, function() end)");
    tap("Give");
    stage.tap(FirstPortrait);
    stage.tap("Give");
    stage.run(Timeout);
    tap("Give many");
    arrives(sends(S_2_C_BOSOM_FRIEND_TALK, Packet_S2C_BosomFriendTalk{.womanId = Mei, .talkType = 1, .giftFactor = 1}));
    stage.run(0.1f);
    EXPECT_EQ(loveOf(Mei), 80);
    EXPECT_FALSE(stage.shows("OneKeySendGiftLayer"));
}

TEST_F(HaremTest, ADivorceLowersLoveEvenIfTheMaritalStatusChangesBeforeTheReply) {
    const Packet_S2C_BosomFriendSysInfo unmarried{.wifeId = 0, .childCount = 1};
    goToRooms(on(C_2_S_BOSOM_FRIEND_DIVORCE, "player.harem.wife = 0 " + sends(S_2_C_BOSOM_FRIEND_SYS_INFO, unmarried) +
                                                 "send(S_2_C_BOSOM_FRIEND_DIVORCE)"));
    taps({"Divorce", "OK"});
    EXPECT_EQ(loveLevelOf(Mei), 39);
}

TEST_F(HaremTest, AChildGetsTheChosenPortraitEvenIfTheDialogClosesBeforeTheReply) {
    arrives(
        "player.children[1].stage = 3 sendChildren() "
        "on(C_2_S_GENERAL_SCHOOL_CHILD_HEAD, function() end)");
    open("SchoolDialog");
    tap("Choose");
    stage.tap(SecondPortrait);
    stage.tap("Choose");
    stage.run(Timeout);
    tap(CloseDialog);
    arrives(sends(S_2_C_GENERAL_SCHOOL_CHILD_HEAD, Packet_S2C_GeneralSchoolChildHead{.childIndex = 0, .headId = 62}));
    EXPECT_EQ(G::generalSchoolChildren.children[0].stage, 4u);
    EXPECT_EQ(G::generalSchoolChildren.children[0].generalId, 62u);
}

}  // namespace
