#include "state/harem.h"

#include <algorithm>
#include <set>

#include "engine/Clock.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/chat/ChatChannel.h"
#include "features/harem/BeautyCards.h"
#include "features/harem/SendGiftLayer.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/family.h"
#include "net/messages/harem.h"
#include "state/activities.h"
#include "state/events.h"
#include "state/family.h"
#include "state/GameConfig.h"
#include "state/general_growth.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct HaremTest : VeteranTest {
    // The signs in the courtyard lead to these places.
    static constexpr char Town[] = "d857_3.png", Rooms[] = "d857_1.png", School[] = "d857_2.png",
                          Stables[] = "d857_4.png";
    static constexpr char SkipWait[] = "c09_1.png";
    // A wedding or an expected child is celebrated with a picture, and appears in the news.
    static constexpr char Celebration[] = "MerryAnimationLayer", News[] = "UI/a/a326.png";
    // These dialogs announce a child who will be born soon, and a child who has just been born.
    static constexpr char ExpectedChild[] = "showBornLayer", BornChild[] = "showChildLayer";
    enum Woman : uint32_t { Qin = 1, Mei = 4, Lan, Yue };  // Mei is the player's wife.
    static int32_t loveLevelOf(Woman who) { return G::g_idAndLel[to_str(who)]; }
    static int32_t loveOf(Woman who) { return G::g_idAndExp[to_str(who)]; }  // points on her current level
    static constexpr char NoLink[] = "";  // for a woman's card that isn't opened by a link in the chat
    static constexpr CCPoint FirstConfidant{70, 376};
    static constexpr CCPoint TradersBox{190, 340}, YueBox{190, 180};  // in the dialog for automatic searches
    static constexpr CCPoint AllBeautiesBox{190, 285}, AllOrdinaryBox{190, 395};
    static constexpr CCPoint FirstPortrait{365, 325}, SecondPortrait{440, 325};  // the portraits for a child
    static constexpr CCPoint FirstGift{365, 325};                                // in the list of the player's gifts

    // Enters the courtyard of the harem. `before` is a script. It can use the women's names, like "mei.level = 20".
    void enterHarem(const std::string& before = "") {
        open("SeraglioSence", "qin, mei, lan, yue = player.friends[1], unpack(player.harem.known) " + before);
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
    // Searches for other people in the town.
    void moveOn() { taps({"Move on", "OK"}); }  // "OK": he leaves the beauties who are here
    void typeInto(CCPoint field, const char* text) {
        stage.tap(field);
        stage.type(text);
        stage.tap(CCPoint{400, 5});  // closes the keyboard
        stage.run(0.5f);
    }
    static constexpr CCPoint NumberOfTalks{510, 125}, NumberOfGifts{400, 220};
    void openAutomaticSearch() { taps({"Auto search", "OK"}); }  // "OK": the search may spend gold
    // Ticks the boxes of the people whom the automatic search should look for, and starts it.
    void searchAutomatically(std::initializer_list<CCPoint> boxes, const char* talks) {
        openAutomaticSearch();
        for (const CCPoint box : boxes) stage.tap(box);
        typeInto(NumberOfTalks, talks);
        tap("Go ahead");
        stage.run(6);
    }
    bool isSearching() const { return stage.shows("Stop"); }  // this button ends the automatic search
    // The player has no child yet, but his first one will be born in a bit more than a day, which is a season.
    static constexpr int SecondsToBirth = 90000;
    void firstChildIsOnItsWay() {
        arrives("player.children[1].born = now() + " + to_str(SecondsToBirth) +
                " sendChildren() asks(C_2_S_BOSOM_FRIEND_SYS_INFO)");
        G::isHasNewChild = 0;
        G::isFirstLoginBeaty = 0;  // the child has not been announced yet
    }
    // After the proposal, the player fights a duel with Yue's brother, and closes its replay.
    void proposeToYue() {
        taps({"Yue", "Talk"});
        expect({"Ask Yue to marry you?"});
        tap("OK");
        stage.run(2.2f);
        ASSERT_TRUE(CChallengeBattleSence::challengeBattleLayer);
        CChallengeBattleSence::closeChallengeBattleLayer();
        stage.run(7);
    }
    // Returns how much gold the player has paid since he entered the harem.
    int64_t paid() const { return gold - G::charInfo.gold; }

    // Every fourth talk is lucky.
    const std::string NextTalkIsNormal = "player.harem.talks = 0 ", NextTalkIsLucky = "player.harem.talks = 3 ";
    // Ten talks a day are free. After 32 talks, the next one costs 20 gold with a trader, and 50 gold with a woman.
    const std::string NoTalkIsFree = "player.harem.talks = 32 ";
    enum { OpensTown = 1, OpensRooms };  // values of `G::upForceFlag`, for the courtyard
    int64_t gold = 0;
};

TEST_F(HaremTest, ValidBeautiesAreLoadedEvenIfTheirListContainsInvalidEntries) {
    // Each entry has a woman's id, and her experience * 256 + her level. One entry is empty, 6 has no second number,
    // and no woman has the id 999.
    const std::string level2With3Points = to_str(3 * 256 + 2), level44With1Point = to_str(1 * 256 + 44);
    const Packet_S2C_BosomFriendNpcInfo women{"5," + level2With3Points + ";;999,3;6;7," + level44With1Point};
    arrives(sends(S_2_C_BOSOM_FRIEND_NPC_INFO, women));
    EXPECT_EQ(G::g_idAndLel, (std::map<std::string, int32_t>{{"5", 2}, {"7", 44}}));
    EXPECT_EQ(G::g_idAndExp, (std::map<std::string, int32_t>{{"5", 3}, {"7", 1}}));
}

TEST_F(HaremTest, TheCourtyardAnnouncesAnExpectedChildOnlyOnce) {
    firstChildIsOnItsWay();
    enterHarem();
    // A season is a day. The child will be born in a bit more than one.
    expect({"Your child will be born within 2 season(s). Look in on the rooms then."});
    enterHarem();
    EXPECT_FALSE(stage.shows(ExpectedChild));
}
TEST_F(HaremTest, AChildIsNoLongerAnnouncedInTheCourtyardAfterItsBirth) {
    firstChildIsOnItsWay();
    Clock::advance(SecondsToBirth + 1);
    enterHarem();
    EXPECT_FALSE(stage.shows(ExpectedChild));
}
TEST_F(HaremTest, TheRoomsOpenAutomaticallyEvenIfAnExpectedChildIsAnnounced) {
    firstChildIsOnItsWay();
    G::upForceFlag = OpensRooms;
    enterHarem();
    stage.run(1.6f);
    expect({ExpectedChild, "CellaDialog"});  // the announcement and the rooms
    enterHarem();
    stage.run(1.6f);
    EXPECT_FALSE(stage.shows("CellaDialog"));  // the rooms only open once
}
TEST_F(HaremTest, TheTownButtonAppearsInTheCourtyardEvenIfTheFirstRequestIsLost) {
    lose(stage, C_2_S_BOSOM_FRIEND_NPC_INFO);
    enterHarem();
    EXPECT_FALSE(stage.shows(Town));
    stage.run(Timeout);
    EXPECT_TRUE(stage.shows(Town));
}
TEST_F(HaremTest, TheSchoolAppearsWhenThePlayersFirstChildIsBorn) {
    firstChildIsOnItsWay();
    enterHarem();
    EXPECT_FALSE(stage.shows(School));
    Clock::advance(SecondsToBirth - 5);
    stage.run(10);
    EXPECT_TRUE(stage.shows(School));
}
TEST_F(HaremTest, TheStablesOpenAtLevel160OfTheMainBuilding) {
    G::buildings[Building::Main]->level = 159;
    enterHarem();
    expect({"Level 160"});
    G::buildings[Building::Main]->level = 160;
    enterHarem();
    expect({Stables});
}
TEST_F(HaremTest, TheHelpButtonExplainsTheHarem) {
    enterHarem();
    tap("Help");
    expect({"Search the town to meet beauties and ordinary people.",
            "Children learn at the school and become generals."});  // the first and the last of ten lines
}
TEST_F(HaremTest, ATapJustBeforeTheTownOpensAutomaticallyDoesNotOpenItTwice) {
    G::upForceFlag = OpensTown;
    open("SeraglioSence");
    stage.run(0.9f);  // the town opens after a second
    tap(Town);
    stage.run(2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Auto search"), 1);  // a button of the town
}

TEST_F(HaremTest, ASearchLeadsToAnotherPlaceAndOtherWomen) {
    goToTown();
    expect({"Moon pavilion", "Lan", "Yue"});
    moveOn();
    expect({"Lotus pond"});
    EXPECT_FALSE(stage.shows("Lan") || stage.shows("Yue"));
    expect({"Lv0"});  // he has found a woman to whom he hasn't talked yet
}
TEST_F(HaremTest, GoldEndsTheWaitBetweenTwoSearchesForWomen) {
    goToTown();
    moveOn();
    tap(SkipWait);
    expect({"Pay 2 gold to end the wait?"});
    G::charInfo.gold = 1;
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 2;
    taps({SkipWait, "OK"});
    EXPECT_EQ(paid(), 2);
    EXPECT_FALSE(stage.shows(SkipWait));
}
TEST_F(HaremTest, ANewSearchForWomenIsPossibleWhenTheWaitIsOver) {
    goToTown("player.harem.searchAgain = now() + 60");  // as if the player had searched a minute ago
    expect({SkipWait, "Moon pavilion"});                // he has found this place
    EXPECT_TRUE(stage.mentions("00 : 00 : 5"));         // a bit less than a minute is left
    Clock::advance(61);
    stage.run(1);
    EXPECT_FALSE(stage.shows(SkipWait));
    moveOn();
    expect({"Lotus pond"});  // the place that the new search has found
}
TEST_F(HaremTest, ASearchForWomenDoesNotOpenATalkEvenIfAnEarlierRequestWasLost) {
    goToTown();
    lose(stage, C_2_S_BOSOM_FRIEND_PERSONAL_INFO);
    stage.tap("Yue");
    stage.run(Timeout);
    stage.server("player.harem.searches = 3");  // the next search finds Yue again
    moveOn();
    expect({"Move on", "Yue"});  // the results of the search, not the talk
}
TEST_F(HaremTest, ATalkWithATraderCostsExactlyThePriceShown) {
    goToTown(NoTalkIsFree);
    expect({"0/10"});  // none of the ten free talks is left
    tap("Pedlar");
    expect({"Talk for 20 gold?"});
    G::charInfo.gold = 19;
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 20;
    taps({"Pedlar", "OK"});
    EXPECT_EQ(paid(), 20);
}
TEST_F(HaremTest, OnlyTheFirstTenTalksOfADayAreFree) {
    goToTown("player.harem.talks = 9");
    expect({"1/10"});         // free talks are left
    tapAndWait("Pedlar", 2);  // until his words disappear
    expect({"0/10"});
    tap("Jeweller");
    expect({"Talk for 6 gold?"});
}
TEST_F(HaremTest, ATraderLeavesAfterATalkThatBringsAGift) {
    goToTown("player.harem.talks = 2");  // the third talk brings a gift
    tap("Pedlar");
    expect({"You receive  Physician", "A lady would be glad of this company."});  // the gift, and what the trader says
    stage.run(2);
    EXPECT_FALSE(stage.shows("Pedlar"));
    stage.tap(FirstConfidant);
    tap("Goodbye");  // returns to the people in the town
    expect({"Jeweller"});
    EXPECT_FALSE(stage.shows("Pedlar"));
}
TEST_F(HaremTest, AnotherPaidSearchCostsExactlyThePriceShown) {
    goToTown("player.harem.paidSearches = 19");  // the first search costs 2 gold, and each other one 1 more
    tap("Seek out");
    expect({"A beauty is here. Leave anyway?"});
    tap("OK");
    expect({"Search for 21 gold?"});
    G::charInfo.gold = 20;
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 21;
    taps({"Seek out", "OK", "OK"});
    EXPECT_EQ(paid(), 2 + 19);
}
TEST_F(HaremTest, APaidSearchBeginsAtOnceIfThePlayerWantsNoQuestion) {
    goToTown();
    dontAskAgain(CostNotice::AdvancedBeautySearch);
    tap("Seek out");
    expect({to_str(gold - 2).c_str()});  // his gold
}
TEST_F(HaremTest, ASearchThatHasBecomeDearerOnlyAsksAboutItsNewPrice) {
    goToTown();
    dontAskAgain(CostNotice::LeavingBeauty);  // "A beauty is here. Leave anyway?"
    uint32_t& paidSearches = G::bosomFriendInfo.advancedSearchCount;
    paidSearches = 19;  // so the next one costs 2 + 19 gold
    tap("Seek out");
    expect({"Search for 21 gold?"});
    paidSearches = 20;  // while the question is open
    tap("OK");
    expect({"Search for 22 gold?"});
    // While the game asks about a risen price, no question is switched off. So this one could appear, too.
    EXPECT_FALSE(stage.shows("A beauty is here. Leave anyway?"));
}

TEST_F(HaremTest, ADiscountCanMakeATalkAffordable) {
    goToTown(NoTalkIsFree + "player.gold = 30 sendStocks()");
    G::s_isDiscountActivity = true;
    G::s_activityIdAndDiscount[int(Discount::BeautyTalk)] = {true, 50};  // half price
    taps({"Lan", "Talk"});
    expect({"Talk for 25 gold?", "30"});  // 50 would be too much for him, because he has 30
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BosomFriendTalk>());
}
TEST_F(HaremTest, AWomanTakesNoGiftsBelowLoveLevel15) {
    goToTown("lan.level = 14");
    taps({"Lan", "Give"});
    expect({"She takes gifts from love 15."});
}
TEST_F(HaremTest, ATalkCanRaiseAWomansLoveToTheNextLevel) {
    goToTown(NextTalkIsNormal + "lan.level = 14 lan.exp = 165");  // she needs 170 points, and a talk brings 5
    tap("Lan");
    expect({"14", "165/170", "+28"});
    expect({"Stranger", "Friend"});  // what she is to him now, and what she becomes on level 15
    tap("Talk");
    expect({"Love +5"});
    stage.run(2.5f);
    expect({"15", "0/180"});
    expect({"+30", "+32"});  // what her love adds to the player's attack now, and on the next level
    EXPECT_FALSE(stage.shows("+28"));
}
TEST_F(HaremTest, ThePlayerCanTalkToAWomanOnlyOnceUntilHeFindsHerAgain) {
    goToTown(NextTalkIsNormal + "lan.level = 15");  // from this level, she takes gifts
    tap("Lan");
    talk();
    tap("Talk");
    EXPECT_EQ(stage.timesSent<Packet_C2S_BosomFriendTalk>(), 1);
    tap("Give");  // opens the list of gifts
    stage.tap(FirstGift);
    tap("Give");
    expect({"Goodbye"});
    EXPECT_FALSE(stage.shows("Talk"));
}
TEST_F(HaremTest, AfterATalkThePlayerSaysGoodbyeWithoutAQuestion) {
    goToTown(NextTalkIsNormal);
    tap("Lan");
    talk();
    tap("Goodbye");
    expect({"Move on"});  // the people in the town
    EXPECT_FALSE(stage.shows("Lan"));
}
TEST_F(HaremTest, AWomanCanBecomeAConfidantWhenATalkRaisesHerLoveToLevel15) {
    goToTown(NextTalkIsNormal + "lan.level = 14 lan.exp = 165");  // she needs 170 points, and a talk brings 5
    tap("Lan");
    EXPECT_FALSE(stage.shows("Befriend"));
    talk();
    tap("Befriend");
    expect({"Lan is your confidant now."});
    expect({"2/6"});          // confidants
    expect({"Attack +190"});  // 160 from Qin, and 30 from Lan
    expect({"Show"});         // the button with which he shows a confidant in the chat
}
TEST_F(HaremTest, APlayerWithSixConfidantsCannotBefriendAnotherWoman) {
    goToTown("lan.level = 15");  // from this level, she can become a confidant
    auto& confidants = G::bosomFriendInfo.friends;
    confidants.resize(6, confidants.front());
    tap("Lan");
    EXPECT_FALSE(stage.shows("Befriend"));
}
TEST_F(HaremTest, AfterAGoodbyeAWomanLeavesTheTownEvenIfSheHasJustBecomeAConfidant) {
    goToTown("lan.level = 15");                  // from this level, she can become a confidant
    taps({"Lan", "Befriend", "Goodbye", "OK"});  // "OK": he leaves without a talk
    expect({"Move on"});                         // the people in the town
    EXPECT_FALSE(stage.shows("Lan"));
}

TEST_F(HaremTest, ALuckyTalkRaisesLoveAndHappiness) {
    goToTown(NextTalkIsLucky + "yue.level = 39 yue.exp = 880 yue.happiness = 4");  // she needs 900 points
    taps({"Yue", "Talk"});
    expect({"She is delighted! Love +20"});
    stage.run(2.5f);
    expect({"40", "0/910"});   // her love
    expect({"(+5)", "(+6)"});  // the effects of her happiness, now and on the next level
}

TEST_F(HaremTest, PartingFromAConfidantCostsALoveLevel) {
    goToTown("qin.level = 15");
    stage.tap(FirstConfidant);
    tap("Part");
    expect({"Part from Qin? Her love falls by one level."});
    tap("OK");
    expect({"0/6"});      // confidants
    expect({"Move on"});  // the people in the town, instead of Qin
    EXPECT_EQ(loveLevelOf(Qin), 14);
    EXPECT_EQ(paid(), 0);
}
TEST_F(HaremTest, PartingWellFromAConfidantCosts100GoldInsteadOfALoveLevel) {
    goToTown("qin.level = 15 qin.exp = 20");
    stage.tap(FirstConfidant);
    G::charInfo.gold = 100;
    tap("Part well");
    expect({"Part from Qin for 100 gold? She keeps her love."});
    tap("OK");
    expect({"0/6"});  // confidants
    EXPECT_EQ(loveLevelOf(Qin), 15);
    EXPECT_EQ(loveOf(Qin), 20);
    EXPECT_EQ(paid(), 100);
}
TEST_F(HaremTest, PartingWellWithTooLittleGoldShowsAnError) {
    goToTown();
    G::charInfo.gold = 99;  // it costs 100
    stage.tap(FirstConfidant);
    taps({"Part well", "OK"});
    expect({"You do not have enough gold"});
}
TEST_F(HaremTest, FivePointsInHospitalityAllowOneMoreConfidant) {
    const uint16_t hospitality = 39;
    G::s_loadMasterInfo.skills = {{.skillId = hospitality, .points = 5}};
    goToTown();
    expect({"1/7"});
}
TEST_F(HaremTest, APlayerMustChooseTheConfidantFromWhomHeParts) {
    goToTown();
    tap("Part");
    expect({"Choose a confidant first."});
}
// Checks the sample server, on which other tests rely.
TEST_F(HaremTest, AConfidantLeavesHerFormationWhenThePlayerPartsFromHer) {
    goToTown();
    const std::string fifthPlace = "player.friendFormations[1].places[5]";
    EXPECT_EQ(stage.atServer(fifthPlace), to_str(int(Qin)));
    stage.tap(FirstConfidant);
    taps({"Part", "OK"});
    EXPECT_EQ(stage.atServer(fifthPlace), "nil");
}

TEST_F(HaremTest, ThePlayerCannotPartFromAConfidantInAFormationEvenIfAnotherWomansDataArrivesFirst) {
    const Packet_S2C_BosomFriendPersonalInfo another{.womanId = Lan}, inFormation{.womanId = Qin, .farewellState = -1};
    goToTown();
    stage.server(on(C_2_S_BOSOM_FRIEND_PERSONAL_INFO, sends(S_2_C_BOSOM_FRIEND_PERSONAL_INFO, another) + " " +
                                                          sends(S_2_C_BOSOM_FRIEND_PERSONAL_INFO, inFormation)));
    stage.tap(FirstConfidant);
    tap("Part");
    expect({"She serves in a formation and cannot leave."});
}
TEST_F(HaremTest, ATalkRaisesLoveEvenIfThePlayerLeavesBeforeTheReply) {
    goToTown(NextTalkIsNormal + "qin.level = 2 qin.exp = 290");  // a talk brings 5 points
    tap(FirstConfidant);
    // The town closes when the server has replied to "Back". Until then, the player can still tap "Talk".
    stage.tap("Back");
    stage.tap("Talk");
    stage.settle();
    tap(Town);
    tap(FirstConfidant);
    expect({"295/300"});
}
TEST_F(HaremTest, AConfidantAddsMoreAttackOnTheNextLoveLevel) {
    goToTown(NextTalkIsNormal + "qin.level = 2 qin.exp = 295");  // a talk brings 5 points
    tap(FirstConfidant);
    expect({"295/300", "Attack +30"});
    talk();
    expect({"0/400", "Attack +40"});
    EXPECT_FALSE(stage.shows("Attack +30"));
}
TEST_F(HaremTest, NoTalkBeginsWhileTheGiftsAreLoaded) {
    goToTown("lan.level = 15");  // from this level, she takes gifts
    tap("Lan");
    stage.tap("Give");
    stage.tap("Talk");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_BosomFriendTalk>());
}
TEST_F(HaremTest, SayingGoodbyeAfterALostTalkDoesNotCountAsATalk) {
    goToTown(NextTalkIsNormal + "lan.exp = 165");
    tap("Lan");
    lose(stage, C_2_S_BOSOM_FRIEND_TALK);
    tap("Talk");
    stage.run(Timeout);
    taps({"Goodbye", "OK"});  // "OK": he leaves without a talk
    expect({"Move on"});      // the people in the town
    EXPECT_EQ(loveOf(Lan), 165);
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 0u);
}

TEST_F(HaremTest, AGiftMustBeChosenBeforeItIsGiven) {
    goToRooms();
    taps({"Give", "Give"});  // opens the list of gifts, and confirms
    expect({"Choose a gift first."});
}
TEST_F(HaremTest, TheListOfGiftsClosesWithoutAGift) {
    goToRooms();
    taps({"Give", CloseDialog});
    expect({"Love level", "Talk"});  // his wife again
    EXPECT_FALSE(stage.shows("Give many"));
}
TEST_F(HaremTest, ThePlayerCannotGiveMoreGiftsThanHeHas) {
    goToRooms("local physician, smith = 1, 3 player.harem.gifts = {{physician, 30}, {smith, 5}}");
    taps({"Give", "Give many"});
    taps({"Physician", "Smith"});  // opens the list of gifts, which begins with the physician, and chooses the smith
    typeInto(NumberOfGifts, "9999999999");
    tap("Confirm");
    expect({"Give 5 of Smith for 2500 love?"});  // each brings 500 points
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_BosomFriendTalk>().count, 5u);
    EXPECT_EQ(G::bosomFriendFamousInfo.gifts[1].count, 0u);  // no smith is left
}
TEST_F(HaremTest, ManyGiftsAtOnceRaiseTheWifeByTwoLevels) {
    const std::string fiveSmiths = "local smith = 3 player.harem.gifts = {{smith, 5}} ";  // each brings 500 points
    goToRooms(fiveSmiths + "mei.level = 44 mei.exp = 0");
    taps({"Give", "Give many"});
    typeInto(NumberOfGifts, "5");
    taps({"Confirm", "OK"});
    stage.run(6);
    expect({"Love level", "46", "590/970"});  // the next levels took 950 and 960 of the 2500 points
}

TEST_F(HaremTest, TheNumberOfGiftsMustBeEntered) {
    goToRooms();
    taps({"Give", "Give many", "Confirm"});
    expect({"Enter how many."});
}
TEST_F(HaremTest, NoMoreGiftsAreGivenThanTheHighestLevelNeeds) {
    goToRooms("mei.level = 119 mei.exp = 1650");  // she needs 1700 points, and the first kind of gift brings 20
    taps({"Give", "Give many"});
    typeInto(NumberOfGifts, "9");
    expect({"3"});
    taps({"Confirm", "OK"});
    EXPECT_EQ(stage.lastSent<Packet_C2S_BosomFriendTalk>().count, 3u);
    EXPECT_EQ(loveOf(Mei), 1650 + 3 * 20 - 1700);
    stage.run(3);
    expect({"120", "-/-"});
    EXPECT_FALSE(stage.shows("Next level"));
}
TEST_F(HaremTest, ThePlayerIsWarnedBeforeHeTalksToHisWifeOnTheHighestLevel) {
    goToRooms("mei.level = 120");
    tap("Talk");
    expect({"Her love cannot grow any more. Talk all the same?"});
}

TEST_F(HaremTest, ATalkThatReachesTheHighestLevelDoesNotResetTheExperience) {
    goToRooms(NextTalkIsNormal + "mei.level = 119 mei.exp = 1698");  // she needs 1700 points
    talk();
    EXPECT_EQ(loveLevelOf(Mei), 120);
    EXPECT_EQ(loveOf(Mei), 1698 + 5);  // on lower levels, or after a gift, the 1700 points would be subtracted
}
TEST_F(HaremTest, TheTalkButtonIsDisabledAfterATalkReachesTheHighestLevel) {
    goToRooms(NextTalkIsNormal + "mei.level = 119 mei.exp = 1698");  // she needs 1700 points
    talk();
    tap("Talk");
    EXPECT_FALSE(stage.shows("Her love cannot grow any more. Talk all the same?"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_BosomFriendTalk>(), 1);
}

TEST_F(HaremTest, TheThirdTalkWithTheWifeLeadsToAChild) {
    goToRooms("player.harem.wifeTalks = 2");
    tap("Talk");
    stage.run(4.2f);
    expect({Celebration, News});
    stage.run(2.2f);
    EXPECT_FALSE(stage.shows(Celebration));
    EXPECT_EQ(stage.atServer("#player.children"), "2");  // his son, and the expected child
}
TEST_F(HaremTest, TheRoomsShowTheFirstSonsName) {
    arrives("player.children[1].name = 'Ren' sendChildren()");
    goToRooms();
    expect({"First son", "Ren"});
}
TEST_F(HaremTest, TheRoomsLeadToTheSchool) {
    goToRooms();
    tap("School");
    expect({"SchoolDialog"});
    EXPECT_FALSE(stage.shows("CellaDialog"));  // the rooms
}
TEST_F(HaremTest, TheSchoolIsClosedBeforeTheFirstBirth) {
    firstChildIsOnItsWay();
    enterHarem();
    taps({CloseDialog, Rooms});  // closes the announcement of the child
    EXPECT_FALSE(stage.shows("First son"));
    tap("School");
    expect({"You have no child to send to school."});
}
TEST_F(HaremTest, AGoodbyeToTheWifeLeadsToTheConfidants) {
    goToRooms();
    tap("Goodbye");
    expect({"Confidants", "1/6", "Auto search", "Move on"});
    EXPECT_FALSE(stage.shows("CellaDialog"));  // the rooms
}
TEST_F(HaremTest, NoDivorceIsPossibleWhileAChildIsExpected) {
    goToRooms("player.harem.wifeTalks = 2");  // the third talk leads to a child
    tap("Talk");
    stage.run(7);
    tap("Divorce");
    expect({"Not while a child is on its way."});
    Clock::advance(130);  // the child is born after two minutes
    goToRooms();
    tap(CloseDialog);  // closes the news of the birth. Then the school opens
    goToRooms();
    taps({"Divorce", "OK"});
    EXPECT_EQ(G::bosomFriendSysInfo.wifeId, 0u);
}
TEST_F(HaremTest, TheRoomsAnnounceABirth) {
    firstChildIsOnItsWay();
    Clock::advance(SecondsToBirth + 1);
    goToRooms();
    expect({BornChild});
    EXPECT_FALSE(stage.shows(ExpectedChild));
}
TEST_F(HaremTest, ADivorceCosts200GoldAndFiveLevelsOfLove) {
    goToRooms("mei.level = 44");
    G::charInfo.gold = 200;
    tap("Divorce");
    expect({"Divorce Mei for 200 gold? Mei loses five levels of love."});
    tap("OK");
    expect({"She has left the house."});
    EXPECT_EQ(paid(), 200);
    EXPECT_EQ(loveLevelOf(Mei), 44 - 5);
}
TEST_F(HaremTest, AfterADivorceFor700GoldTheWifeKeepsHerLove) {
    goToRooms("mei.level = 44");
    G::charInfo.gold = 699;
    tap("Part well");
    expect({"Divorce Mei for 700 gold? Mei keeps her level of love."});
    tap("OK");
    expect({"You do not have enough gold"});
    G::charInfo.gold = 700;
    taps({"Part well", "OK"});
    EXPECT_EQ(paid(), 700);
    EXPECT_EQ(loveLevelOf(Mei), 44);
}
TEST_F(HaremTest, ADivorceWithTooLittleGoldShowsAnError) {
    goToRooms();
    G::charInfo.gold = 199;  // it costs 200
    taps({"Divorce", "OK"});
    expect({"You do not have enough gold"});
}
TEST_F(HaremTest, AnUnmarriedPlayerCannotDivorce) {
    goToRooms("player.harem.wife = 0");
    tap("Divorce");
    expect({"You are not married."});
}

TEST_F(HaremTest, ATalkThatReachesLoveLevel40LeadsToTheProposal) {
    goToTown("player.harem.wife = 0 yue.level = 39 yue.exp = 898");  // she needs 900 points
    taps({"Yue", "Talk"});
    expect({"Ask Yue to marry you?"});
}
TEST_F(HaremTest, AGiftThatReachesLoveLevel40LeadsToTheProposal) {
    goToTown("player.harem.wife = 0 yue.level = 39 yue.exp = 898");  // she needs 900 points
    taps({"Yue", "Give"});                                           // opens the list of gifts
    stage.tap(FirstGift);
    tap("Give");
    expect({"Ask Yue to marry you?"});
}
TEST_F(HaremTest, AfterADivorceThePlayerCanMarryAnotherWoman) {
    goToRooms("yue.level = 40 yue.exp = 0");  // from this level, she may marry him
    taps({"Divorce", "OK", "Back", Town});
    proposeToYue();
    EXPECT_EQ(G::bosomFriendSysInfo.wifeId, Yue);
    expect({"CellaDialog", "Love level", "40"});   // the rooms
    EXPECT_FALSE(stage.shows("AttributeDialog"));  // the town
    EXPECT_FALSE(stage.shows(Celebration));        // of the wedding, which is over
}
TEST_F(HaremTest, ALostDuelPreventsTheWedding) {
    goToTown("player.harem.wife = 0 yue.level = 40 player.soldiers = 0");  // without soldiers, he loses
    proposeToYue();
    EXPECT_EQ(G::bosomFriendSysInfo.wifeId, 0u);
    EXPECT_FALSE(stage.shows("CellaDialog"));  // the rooms
    EXPECT_FALSE(stage.shows(News));           // of a wedding
}

TEST_F(HaremTest, TheAutomaticSearchNeedsANumberOfTalksAndAPerson) {
    goToTown();
    openAutomaticSearch();
    tap(YueBox), tap(YueBox);  // ticks the box, and unticks it again
    tap("Go ahead");
    expect({"Enter the number of talks."});
    for (const auto& [talks, error] :
         {std::pair{"0", "A number from 1 to 999, please."}, {"1", "Choose whom to look for."}}) {
        tap("OK");  // closes the last error
        typeInto(NumberOfTalks, talks);
        tap("Go ahead");
        expect({error});
    }
}
TEST_F(HaremTest, TheAutomaticSearchStopsAfterTheEnteredNumberOfTalks) {
    goToTown("player.harem.talks = 9");  // one free talk is left
    searchAutomatically({TradersBox}, "4");
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 9u + 4);
    const int searches = 2 + 3 + 4 + 5, talks = 0 + 6 + 8 + 10;  // each search finds one trader
    EXPECT_EQ(paid(), searches + talks);
    EXPECT_FALSE(isSearching());
}
TEST_F(HaremTest, TheAutomaticSearchRemembersTheTickedBoxes) {
    goToTown();
    searchAutomatically({TradersBox, YueBox}, "1");
    logIn("veteran");  // on another day, for example
    goToTown();
    searchAutomatically({}, "1");
    EXPECT_FALSE(stage.shows("Choose whom to look for."));
    const int traders = 24;
    EXPECT_EQ(G::s_confidantConfig.nList, std::vector{traders});   // groups of people
    EXPECT_EQ(G::s_confidantConfig.cList, std::vector{int(Yue)});  // beauties
}
TEST_F(HaremTest, TheAutomaticSearchForAllBeautiesCanLeaveOutTheWifeAndConfidants) {
    // The dialog lists three beauties: his confidant Qin, his wife Mei, and Yue.
    for (const auto& [answer, beauties] : {std::pair{"Cancel", std::set<int>{Yue}}, {"OK", {Qin, Mei, Yue}}}) {
        G::s_confidantConfig = {};  // no box is ticked
        goToTown();
        openAutomaticSearch();
        stage.tap(AllBeautiesBox);
        expect({"Your wife and your friends too?"});
        tap(answer);
        typeInto(NumberOfTalks, "1");
        tap("Go ahead");
        const auto& chosen = G::s_confidantConfig.cList;
        EXPECT_EQ(std::set<int>(chosen.begin(), chosen.end()), beauties) << answer;
    }
}
TEST_F(HaremTest, TheAutomaticSearchCanTalkToAllOrdinaryPeople) {
    goToTown();
    searchAutomatically({AllOrdinaryBox}, "1");
    const int richMerchants = 39, traders = 24;
    EXPECT_EQ(G::s_confidantConfig.nList, (std::vector{richMerchants, traders}));
}
TEST_F(HaremTest, TheAutomaticSearchNeedsVipLevel8) {
    for (const uint8_t vipLevel : {7, 8}) {
        G::charInfo.vipLevel = vipLevel;
        goToTown();
        EXPECT_EQ(stage.shows("Auto search"), vipLevel == 8);
    }
    tap("Auto search");
    expect({"The automatic search pays for every search and talk in gold. Go on?"});
}
TEST_F(HaremTest, TheAutomaticSearchContinuesAfterATalkWithABeauty) {
    goToTown("player.harem.talks = 10");  // no talk is free any more
    searchAutomatically({YueBox}, "2");
    EXPECT_EQ(G::bosomFriendInfo.talkCount, 10u + 2);
    EXPECT_EQ(G::bosomFriendInfo.advancedSearchCount, 8u);  // every fourth search finds Yue
    expect({"Move on"});                                    // the people in the town
    EXPECT_FALSE(isSearching());
}
TEST_F(HaremTest, TheAutomaticSearchStopsWhenTheGoldRunsOut) {
    goToTown("player.gold = 6 sendStocks()");
    searchAutomatically({YueBox}, "9");
    EXPECT_EQ(paid(), 2 + 3);  // the third search would cost 4
    EXPECT_FALSE(isSearching());
}
TEST_F(HaremTest, TheAutomaticSearchStopsIfTheServerRefusesASearch) {
    const std::string refusal = "asks(C_2_S_BOSOM_FRIEND_INFO)";  // the server sends the same people again
    goToTown(on(C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH, refusal));
    searchAutomatically({YueBox}, "9");
    EXPECT_EQ(stage.timesSent<Packet_C2S_BosomFriendAdvancedSearch>(), 1);
    EXPECT_FALSE(isSearching());
}
TEST_F(HaremTest, TheAutomaticSearchStopsIfARequestIsLost) {
    for (const int request : {C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH, C_2_S_BOSOM_FRIEND_TALK}) {
        G::s_confidantConfig = {};  // no box is ticked
        goToTown();
        lose(stage, request);
        searchAutomatically({YueBox}, "9");
        EXPECT_TRUE(isSearching());
        stage.run(Timeout);
        EXPECT_FALSE(isSearching());
    }
}

TEST_F(HaremTest, TheCatalogueListsBeautiesWithGoldenNamesFirst) {
    // Only Lan has no golden name. So she comes last, although she has the highest love level.
    goToTown("mei.level = 44 yue.level = 39 qin.level = 15 lan.level = 60");
    tap("Beauties");
    const std::pair<CCPoint, const char*> places[] = {
        {{90, 370}, "44"}, {{175, 370}, "39"}, {{90, 290}, "15"}, {{175, 290}, "60"}};
    for (const auto& [at, loveLevel] : places) {
        stage.tap(at);
        expect({loveLevel});
    }
}
TEST_F(HaremTest, TheCatalogueOffersNoTalk) {
    goToTown();
    tap("Beauties");
    stage.tap(CCPoint{90, 370});  // selects a woman
    expect({"Love", "Effect"});   // her details
    EXPECT_FALSE(stage.shows("Talk"));
}

TEST_F(HaremTest, ATapOnAWifesLinkInTheChatOpensHerCard) {
    goToRooms("mei.level = 44");
    taps({"Show", "Area"});  // in the chat of his area
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowBosomFriend>().channel, ChatChannel::Area);
    taps({"Back", "Chat", "[Mei]"});
    expect({"Love level", "44"});
    expect({"Attack", "Wits"});  // the first and the last of six attributes
    expect({"+32.3%", "+33%"});  // her effect now, and on the next level, in the table `WifeEffect`
}
TEST_F(HaremTest, TheCardOfABeautyOpensEvenIfHerHappinessIsAboveTheMaximum) {
    const int love = 119, happiness = 250;  // each can reach 120
    addToScene(make<FriendInfoLayer>(NoLink, Lan, love, happiness));
    expect({"+238", "+240"});   // the effect of her love, now and on the next level: twice the level
    expect({"(+120)", "250"});  // the effect of her happiness, and her happiness
}
TEST_F(HaremTest, TheCardsOfWomenOpenEvenIfTheirIdOrLevelIsInvalid) {
    for (const int who : {0, int(Lan), 999})
        for (const int level : {-7, 999'999'999}) {
            addToScene(make<FriendInfoLayer>(NoLink, who, level, level));
            addToScene(make<WifeInfoLayer>(NoLink, who, level));
            expect({"FriendInfoLayer", "WifeInfoLayer"});
        }
}

TEST_F(HaremTest, TwoChildrenCannotHaveTheSamePortrait) {
    const int firstPortrait = 61, secondPortrait = 62;
    auto& children = G::generalSchoolChildren.children;
    const int indexOfChild = 0;
    children.push_back(children.at(indexOfChild));  // a second child
    children.back().generalId = firstPortrait;
    int chosen = -1;
    add(addToScene(make<Dialog>()), make<SendGiftLayer>(indexOfChild, [&chosen](int portrait) { chosen = portrait; }));
    tap("Choose");
    expect({"Choose a portrait first."});
    stage.tap(FirstPortrait);
    tap("Choose");
    expect({"Another child has this portrait."});
    stage.tap(SecondPortrait);
    tap("Choose");
    expect({"The portrait is chosen."});
    EXPECT_EQ(chosen, secondPortrait);
    EXPECT_FALSE(stage.shows("SendGiftLayer"));  // the choice of portraits
}

TEST_F(HaremTest, AGiftRaisesLoveEvenIfTheReplyIsLate) {
    goToRooms("mei.exp = 60 unanswered(C_2_S_BOSOM_FRIEND_TALK)");
    tap("Give");           // opens the list of gifts
    stage.tap(FirstGift);  // brings 20 points
    stage.tap("Give");
    stage.run(Timeout);
    tap("Give many");  // opens another dialog, which belongs to the list of gifts. The late reply must close both
    const Packet_S2C_BosomFriendTalk takesOneGift{.womanId = Mei, .talkType = 1, .giftFactor = 1};
    arrives(sends(S_2_C_BOSOM_FRIEND_TALK, takesOneGift));
    stage.run(0.1f);
    EXPECT_EQ(loveOf(Mei), 60 + 20);
    EXPECT_FALSE(stage.shows("OneKeySendGiftLayer"));  // the dialog for many gifts
}

TEST_F(HaremTest, ADivorceLowersLoveEvenIfTheMaritalStatusChangesBeforeTheReply) {
    const Packet_S2C_BosomFriendSysInfo unmarried{.wifeId = 0, .childCount = 1};
    goToRooms("mei.level = 44 " + on(C_2_S_BOSOM_FRIEND_DIVORCE, sends(S_2_C_BOSOM_FRIEND_SYS_INFO, unmarried) +
                                                                     " send(S_2_C_BOSOM_FRIEND_DIVORCE)"));
    taps({"Divorce", "OK"});
    EXPECT_EQ(loveLevelOf(Mei), 44 - 5);  // a divorce costs five levels
}

TEST_F(HaremTest, AChildGetsTheChosenPortraitEvenIfTheDialogClosesBeforeTheReply) {
    const std::string childNeedsPortrait = "player.children[1].stage = 3 sendChildren() ";
    arrives(childNeedsPortrait + "unanswered(C_2_S_GENERAL_SCHOOL_CHILD_HEAD)");
    open("SchoolDialog");
    tap("Choose");
    stage.tap(SecondPortrait);
    stage.tap("Choose");
    stage.run(Timeout);
    tap(CloseDialog);
    const Packet_S2C_GeneralSchoolChildHead reply{.childIndex = 0, .headId = 62};  // the second portrait
    arrives(sends(S_2_C_GENERAL_SCHOOL_CHILD_HEAD, reply));
    EXPECT_EQ(G::generalSchoolChildren.children[0].stage, 4u);  // the child now has a portrait
    EXPECT_EQ(G::generalSchoolChildren.children[0].generalId, reply.headId);
}

}  // namespace
