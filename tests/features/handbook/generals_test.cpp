// Tests the handbook of generals, with the answers in peer/answers/handbook.lua. Some tests replace the table of
// generals with a small one.
#include "config/lookups/entries.h"
#include "engine/Files.h"
#include "engine/Screen.h"
#include "features/handbook/CCHandBookDialogExt.h"
#include "features/handbook/CCHandBookView.h"
#include "state/handbook.h"
#include "support/PlayerTest.h"
#include "support/tables.h"
#include "web/GetFile.h"

namespace {

using namespace Protocol;

// The tags that players can give to a general
enum Tag : uint32_t { Vanguard = 1, Guardian, Adviser, Duellist, Reckless, Steadfast };

// The tags that players have given to the shown general, and how often
std::string sendsTags(const std::vector<GeneralEvaluateInfo>& tags) {
    Packet_S2C_GeneralEvaluateInfo message;
    message.tags.assign(tags.begin(), tags.end());
    return sends(S_2_C_GENERAL_EVALUATE_INFO, message);
}
// The server confirms that the player has given this tag to a general.
std::string sendsNewTag(uint32_t generalId, Tag tag) {
    return sends(S_2_C_GENERAL_EVALUATE_ADD, Packet_S2C_GeneralEvaluateAdd{generalId, tag});
}
// How many players use each general. The server sends this list in parts.
enum Part { Last = -1, Earlier };
std::string sendsUsage(Part part, const std::vector<GeneralUsedInfo>& generals) {
    Packet_S2C_GeneralUsedInfo message{.pageMark = part};
    message.generals.assign(generals.begin(), generals.end());
    return sends(S_2_C_GENERAL_USED_INFO, message);
}

// The handbook has a list of generals for each country, and a list of the most popular ones. At the right, it shows the
// selected general.
struct HandBook : PlayerTest {
    explicit HandBook(CCSize screen = {}) : PlayerTest("veteran", screen) {}
    static constexpr const char *HighlightedGeneral = "c346_2.png", *ClearSearch = "c355_1.png";

    void openBook(const std::string& before = "") {
        open("CCHandBookDialogExt", before);
        stage.run(0.4f);
    }
    // Like `arrives`, but also waits until the lists have been rebuilt.
    void arrivesInBook(const std::string& script) {
        arrives(script);
        stage.run(0.4f);
    }
    // Returns the position of a text. Also finds texts that are scrolled out of view.
    static std::optional<CCPoint> placeOf(const std::string& text) {
        for (const Screen::Item& item : Stage::items())
            if (item.node->shownText() == text) return item.anchor;
        return {};
    }
    void scrollToTheSkill() {
        stage.touchDown({700, 60});
        stage.touchMove({700, 320});
        stage.touchUp({700, 320});
        stage.run(2);
    }
    // Returns the id of the selected general. The handbook has requested his tags.
    int selectedGeneral() { return stage.lastSent<Packet_C2S_GeneralEvaluateInfo>().generalId; }
    // In the evaluation dialog, selects the tag "Reckless", which nobody has given yet.
    void selectReckless() { stage.tap(Stage::find("Reckless(0)").anchor - CCPoint{320, 0}); }

    static std::vector<int> idsOfButtons(const std::string& picture, const std::string& highlighted) {
        std::vector<int> ids;
        for (const Screen::Item& item : Screen::items())
            if (auto* button = dynamic_cast<CCMenuItem*>(item.node))
                if (button->pictureName() == picture || button->pictureName() == highlighted)
                    ids.push_back(button->getTag());
        return ids;
    }
    // The ids of the generals in the list of a country, and in the popular list
    static std::vector<int> listed() { return idsOfButtons("c346_1.png", HighlightedGeneral); }
    static std::vector<int> popular() { return idsOfButtons("UI/a/a822_1.png", "UI/a/a822_2.png"); }
};

// A handbook with only six generals. The game has 200 players:
//
//               country   used by
//     Ann         Shu       25     12.5%
//     OtherAnn    Shu       50     25%     is also called "Ann"
//     HiddenAnn   Shu       90     45%     is also called "Ann", but can't be obtained
//     Bo          Shu      300     150%
//     Cy          Wei      120     60%
//     Di          none       0             has no skill
struct SmallHandBook : HandBook {
    static constexpr int Bo = 1, OtherAnn = 2, HiddenAnn = 3, Ann = 4, Cy = 5, Di = 6;
    static constexpr int Unknown = 77;  // The server has more generals than the game's table.

    SmallHandBook() {
        const auto general = [](int id, const char* name, const char* spelling, int country, const char* access) {
            return "<General ident='" + to_str(id) + "' name='" + name + "' nameSpell='" + spelling + "' camp='" +
                   to_str(country) + "' accessMethod='" + access + "' leader='" + to_str(commandOf(id)) +
                   "' strength='81' intellect='82' soldierNum='830' leaderIncrease='1.1' strengthIncrease='1.2' " +
                   "intellectIncrease='1.3' icon='General/luheng.png' qualityType='3' occupationType='1' skillId='" +
                   (id == Di ? "0" : "1") + "'/>";
        };
        const int none = 0, shu = 1, wei = 3;
        setTable(XML_NAME::General,
                 "<Generals>" + general(Bo, "Bo", "bo", shu, "Inn") + general(Ann, "Ann", "ann", shu, "Inn") +
                     general(OtherAnn, "Ann", "ann", shu, "Inn") + general(HiddenAnn, "Ann", "ann", shu, "") +
                     general(Cy, "Cy", "xcyx", wei, "Inn") + general(Di, "Di", "di", none, "Inn") + "</Generals>");
        openBook("send(S_2_C_GENERAL_USER_NUM, u32(200))" +
                 on(C_2_S_GENERAL_USED_INFO, sendsUsage(Earlier, {{OtherAnn, 50}, {HiddenAnn, 90}}) +
                                                 sendsUsage(Last, {{Ann, 25}, {Unknown, 500}, {Cy, 120}, {Bo, 300}})));
    }
    // Each general has another value for his command, so that tests can tell the namesakes apart.
    static int commandOf(int id) { return 900 + id; }
    static bool showsCommandOf(int id) { return placeOf(to_str(commandOf(id))).has_value(); }

    static CCPoint searchField() { return Stage::find("UI/a/a846.png").middle; }
    void search(const std::string& text) {
        stage.tap(searchField());
        stage.type(text);
        tap("Search");
    }
    // One more player uses Ann.
    void sendLateUsageRates() { arrivesInBook(sendsUsage(Last, {{Ann, 26}})); }
};

TEST(HandBookRates, UsageRatesAreRoundedToTwoDecimals) {
    const std::pair<float, const char*> cases[] = {{0.f, "0%"},         {1.f, "100%"},        {0.1234f, "12.34%"},
                                                   {1.f / 3, "33.33%"}, {0.12345f, "12.35%"}, {0.0005f, "0.05%"},
                                                   {0.00004f, "0%"},    {3.f, "300%"}};
    for (const auto& [rate, text] : cases) EXPECT_EQ(CCHandBookView::addBili(rate), text);
}

TEST_F(SmallHandBook, GeneralsWithTheSameNameShareOneEntryWithTheirTotalUsageRate) {
    EXPECT_EQ(listed(), (std::vector{Ann, Bo}));
    expect({"Use 37.5%"});  // Ann and OtherAnn together
}

TEST_F(SmallHandBook, TheSelectedGeneralIsShownTogetherWithHisNamesakes) {
    EXPECT_EQ(selectedGeneral(), Ann);
    EXPECT_TRUE(showsCommandOf(Ann));
    expect({"Use 12.5%", "Use 25%", "37.5%"});  // both rates, and their sum
    EXPECT_FALSE(stage.shows("Use 45%"));       // HiddenAnn
    tap("Use 25%");
    EXPECT_EQ(selectedGeneral(), OtherAnn);
    EXPECT_TRUE(showsCommandOf(OtherAnn));
}

TEST_F(SmallHandBook, TheSelectedGeneralsAttributesAreShown) {
    const char *strength = "81", *intellect = "82", *soldiers = "830", *classAndTroops = "Chief (Infantry, Cavalry)";
    for (const char* value : {strength, intellect, soldiers, classAndTroops}) EXPECT_TRUE(placeOf(value)) << value;
    for (const char* growth : {"1.1", "1.2", "1.3"}) EXPECT_TRUE(placeOf(growth)) << growth;
}

TEST_F(SmallHandBook, TheTotalUsageRateIsAtMost100Percent) {
    tap("Bo");
    expect({"Use 150%"});          // his own rate
    expect({"Use 100%", "100%"});  // the total rate of all generals with his name, in the list and beside his picture
    EXPECT_FALSE(stage.shows("Use 25%"));  // OtherAnn, who was shown beside Ann
}

// Each general's name also has a spelling in small letters. The search looks for the text in both.
TEST_F(SmallHandBook, TheSearchFindsPartsOfANameInAllCountries) {
    const std::pair<const char*, std::vector<int>> cases[] = {{"Bo", {Bo}}, {"B", {Bo}},  {"nn", {Ann}},
                                                              {"cy", {Cy}}, {"di", {Di}}, {"BO", {}}};
    for (const auto& [text, found] : cases) {
        search(text);
        EXPECT_EQ(listed(), found) << text;
    }
}

TEST_F(SmallHandBook, TheSearchAppliesToEachCountryUntilItIsClearedAndRepeated) {
    search("B");
    tap("Wei");
    EXPECT_EQ(listed(), std::vector{Bo});  // nobody in Wei has a B in his name, so another country is searched
    tap(ClearSearch);
    EXPECT_EQ(listed(), std::vector{Bo});  // the list only changes with the next search
    tap("Search");                         // without a text, this lists all generals of Wei
    EXPECT_EQ(listed(), std::vector{Cy});
}

TEST_F(SmallHandBook, AClearedSearchCanBeRepeatedWithTheSameText) {
    const auto searchWithoutButton = [&](const char* text) {
        stage.tap(searchField());
        stage.type(text);
        // This tap is beside all buttons. It closes the keyboard, which starts the search.
        tap(CCPoint{3, 240});
    };
    searchWithoutButton("Bo");
    EXPECT_EQ(listed(), std::vector{Bo});
    tap(ClearSearch);
    tap("Shu");
    EXPECT_EQ(listed(), (std::vector{Ann, Bo}));
    searchWithoutButton("Bo");
    EXPECT_EQ(listed(), std::vector{Bo});
}

TEST_F(SmallHandBook, ThePopularListRanksGeneralsByTheirUsage) {
    tap("Popular");
    EXPECT_EQ(popular(), (std::vector{Bo, Cy, HiddenAnn, OtherAnn, Ann}));
    EXPECT_EQ(selectedGeneral(), Bo);
}

TEST_F(SmallHandBook, ALaterUsageRateReplacesTheEarlierOne) {
    tap("Popular");
    expect({"12.5%"});  // Ann's rate
    sendLateUsageRates();
    expect({"13%"});                  // 26 of 200 players
    EXPECT_EQ(popular().size(), 5u);  // Ann is still listed only once
}

TEST_F(SmallHandBook, TheSearchButtonLeadsFromThePopularListToTheFirstCountry) {
    tap("Popular");
    tap("Search");
    EXPECT_EQ(listed(), (std::vector{Ann, Bo}));  // the generals of Shu
}

TEST_F(SmallHandBook, AGeneralWithoutASkillDoesNotShowThePreviousGeneralsSkill) {
    const std::string skillOfAnn = CCDataTools::getSkillInfo(1).text("name");
    EXPECT_TRUE(placeOf(skillOfAnn));
    search("di");  // finds Di, who has no skill
    EXPECT_FALSE(placeOf(skillOfAnn));
}

TEST_F(SmallHandBook, LateUsageRatesDoNotChangeTheSelectedGeneral) {
    tap("Popular");
    tap("Cy");
    EXPECT_EQ(selectedGeneral(), Cy);
    sendLateUsageRates();
    EXPECT_EQ(selectedGeneral(), Cy);
}

TEST_F(SmallHandBook, LateUsageRatesDoNotSelectAnotherGeneralWithTheSameName) {
    tap("Use 25%");
    EXPECT_EQ(selectedGeneral(), OtherAnn);
    sendLateUsageRates();
    EXPECT_EQ(selectedGeneral(), OtherAnn);
    EXPECT_TRUE(showsCommandOf(OtherAnn));
}

TEST_F(SmallHandBook, LateUsageRatesDoNotStartASearchForHalfTypedText) {
    stage.tap(searchField());
    stage.type("an");
    sendLateUsageRates();
    EXPECT_EQ(listed(), (std::vector{Ann, Bo}));  // a search for "an" would leave out Bo
}

TEST_F(HandBook, TheListOfGeneralsStaysScrolledWhenUsageRatesArrive) {
    openBook();
    dragVia({240, 150}, {240, 200}, {240, 380});
    stage.run(2);
    const auto heightsOfGenerals = [] {
        std::vector<float> all;
        for (const Screen::Item& item : Screen::items())
            if (auto* button = dynamic_cast<CCMenuItem*>(item.node))
                if (button->pictureName().starts_with("c346_"))  // the buttons with the generals' names
                    all.push_back(item.middle.y);
        return all;
    };
    const std::vector<float> before = heightsOfGenerals();
    const uint32_t anyGeneral = 4;
    arrivesInBook(sendsUsage(Last, {{anyGeneral, 26}}));
    EXPECT_EQ(heightsOfGenerals(), before);
    tap("Shu");                              // opens the same list again, at its top
    EXPECT_NE(heightsOfGenerals(), before);  // so it was really scrolled before
}

TEST_F(HandBook, ADragThatBeginsOnTheSelectedGeneralKeepsHimHighlighted) {
    openBook();
    const CCPoint selected = Stage::find(HighlightedGeneral).middle;
    dragVia(selected, selected - CCPoint{0, 20}, selected - CCPoint{0, 60});
    expect({HighlightedGeneral});
}

TEST_F(SmallHandBook, UsageRatesAppearOnceTheTotalNumberOfPlayersIsKnown) {
    tap(CloseDialog);
    GlobelValue::s_generalUserNum = {};
    openBook();
    EXPECT_FALSE(stage.shows("Use 25%"));  // the rate of OtherAnn, who is shown together with Ann
    arrivesInBook("send(S_2_C_GENERAL_USER_NUM, u32(200))");
    expect({"Use 25%"});
}

TEST_F(SmallHandBook, SelectingAGeneralRemovesThePreviousGeneralsTagsAtOnce) {
    arrivesInBook(sendsTags({{Adviser, 12}}));
    EXPECT_TRUE(placeOf("Adviser"));
    stage.server("unanswered(C_2_S_GENERAL_EVALUATE_INFO)");  // so the tags of the next general don't arrive
    tap("Bo");
    EXPECT_FALSE(placeOf("Adviser"));
    tap("Evaluate");
    expect({"Adviser(0)"});
}

TEST_F(HandBook, ThePopularListStaysScrolledToItsTopWhenMoreGeneralsAreAdded) {
    // Returns the generals with these ids. The first one is the most popular.
    const auto generals = [](uint32_t first, uint32_t last) {
        std::vector<GeneralUsedInfo> list;
        for (uint32_t id = first; id <= last; ++id) list.push_back({id, 100 - id});
        return list;
    };
    openBook(on(C_2_S_GENERAL_USED_INFO, sendsUsage(Earlier, generals(1, 5))));
    tap("Popular");
    const CCPoint first = Stage::find("1").middle;  // the rank of the first general
    arrivesInBook(sendsUsage(Last, generals(6, 14)));
    EXPECT_EQ(popular().size(), 14u);  // more than the list has room for
    EXPECT_EQ(Stage::find("1").middle, first);
}

TEST_F(HandBook, ThePopularListContains20Generals) {
    openBook();  // the server sends the usage of more generals
    tap("Popular");
    EXPECT_EQ(popular().size(), 20u);
}

TEST_F(HandBook, OnlyTheThreeMostFrequentTagsAreShown) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{Guardian, 1}, {Steadfast, 9}, {Adviser, 5}, {Duellist, 7}})));
    EXPECT_FALSE(placeOf("Guardian"));
    EXPECT_TRUE(placeOf("Steadfast") && placeOf("Adviser") && placeOf("Duellist"));
    arrivesInBook(sendsTags({}));
    EXPECT_FALSE(placeOf("Adviser"));
}

TEST_F(HandBook, TheTagsHaveTheOrderOfTheirIds) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{Steadfast, 9}, {Duellist, 7}, {Adviser, 5}})));
    const CCPoint first = placeOf("Adviser").value(), right{144, 0}, below{0, -24};
    EXPECT_EQ(placeOf("Duellist").value(), first + right);
    EXPECT_EQ(placeOf("Steadfast").value(), first + below);
}

TEST_F(HandBook, TheEvaluationDialogShowsHowOftenEachTagWasGiven) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{Adviser, 12}})));
    tap("Evaluate");
    expect({"Guardian(0)", "Adviser(12)"});
    EXPECT_FALSE(stage.shows("Vanguard(0)"));  // players can't choose the first tag of the table
}

TEST_F(HandBook, ASubmittedTagAppearsBesideTheGeneral) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{Adviser, 12}})));
    const int general = selectedGeneral();
    tap("Evaluate");
    selectReckless();
    tap("Submit");
    const auto sent = stage.lastSent<Packet_C2S_GeneralEvaluateAdd>();
    EXPECT_EQ(std::pair(sent.generalId, sent.evaluateId), std::pair(general, int(Reckless)));
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
    EXPECT_TRUE(placeOf("Adviser") && placeOf("Reckless"));
}

TEST_F(HandBook, APlayerCanEvaluateAGeneralOnlyOnce) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    tap("Evaluate");
    selectReckless();
    tap("Submit");
    tap("Evaluate");
    expect({"Already evaluated", "Reckless(1)"});
    EXPECT_FALSE(stage.shows("Submit"));
}

// The player evaluates Ann, and selects Bo before the reply.
TEST_F(SmallHandBook, ALateReplyToAnEvaluationAddsNoTagToAnotherGeneral) {
    stage.server("unanswered(C_2_S_GENERAL_EVALUATE_ADD) " + on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    for (const char* button : {"Evaluate", "Submit", "Close", "Bo"}) tap(button);
    EXPECT_EQ(selectedGeneral(), Bo);
    arrivesInBook(sendsNewTag(Ann, Guardian));
    EXPECT_FALSE(placeOf("Guardian"));
    tap("Evaluate");
    expect({"Submit"});  // Bo can still be evaluated
}

TEST_F(HandBook, TheSelectedTagStaysSelectedWhenTheNumbersOfVotesArrive) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    tap("Evaluate");
    selectReckless();
    arrivesInBook(sendsTags({{Adviser, 12}}));
    expect({"Adviser(12)"});
    tap("Submit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralEvaluateAdd>().evaluateId, Reckless);
}

TEST_F(HandBook, TapsOnTheEvaluationDialogDoNotReachTheHandbookBelow) {
    openBook();
    tap("Evaluate");
    const size_t sent = stage.sent.size();
    const CCPoint pictureOfTheGeneral{507, 145};  // in the handbook
    tap(pictureOfTheGeneral);
    EXPECT_EQ(stage.sent.size(), sent);  // a tap on the picture would request the general's tags
}

struct EvaluationWithoutReply : HandBook {
    EvaluationWithoutReply() {
        openBook("unanswered(C_2_S_GENERAL_EVALUATE_ADD) " + on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
        tap("Evaluate");
    }
    int timesSent() { return stage.timesSent<Packet_C2S_GeneralEvaluateAdd>(); }
};

TEST_F(EvaluationWithoutReply, SendsTheFirstTagIfThePlayerSelectsNone) {
    tap("Submit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralEvaluateAdd>().evaluateId, Guardian);  // the dialog leaves out Vanguard
}

TEST_F(EvaluationWithoutReply, IsSentOnlyOnceEvenIfThePlayerSelectsAnotherTag) {
    tap("Submit");
    tap("Submit");
    selectReckless();
    tap("Submit");
    EXPECT_EQ(timesSent(), 1);
}

TEST_F(EvaluationWithoutReply, CanBeClosed) {
    tap("Submit");
    tap("Close");
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
}

// Without the usage rates, the handbook lists nobody.
struct HandBookWithoutRates : HandBook {
    HandBookWithoutRates() { openBook("unanswered(C_2_S_GENERAL_USED_INFO)"); }
};

TEST_F(HandBookWithoutRates, SelectsNobodyWhomThePlayerCouldEvaluate) {
    for (const char* page : {"Wu", "Popular"}) tap(page);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEvaluateInfo>());
    tap("Evaluate");
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
}

TEST_F(HandBookWithoutRates, CanBeClosedAfterATapOnTheEmptySkill) {
    scrollToTheSkill();
    tap("Skill");
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCHandBookDialog"));
}

// On a phone, the details scroll further.
struct HandBookOnASmallScreen : HandBook {
    HandBookOnASmallScreen() : HandBook({800, 480}) {}
};

TEST_F(HandBookOnASmallScreen, AButtonScrolledOutOfViewIgnoresTaps) {
    openBook();
    scrollToTheSkill();
    tap("Evaluate");
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
    const CCPoint skill{593, 116};  // is in view now
    tap(skill);
    expect({"CCSkillInfoDialog"});
}

// The dialog CCHandBookDialogExt downloads missing pictures. Then it closes itself and opens CCHandBookDialog.
TEST_F(HandBook, TheHandbookCanBeOpenedAgainAfterAFailedDownload) {
    stage.server("page('/android/', function() return '', {}, 404 end)");  // from now on, all downloads fail
    // Opens the handbook while its pictures are missing.
    const std::string package = Files::package();
    GetFile::downloadFile.clear();  // the game forgets which pictures it has found in earlier tests
    Files::setPackage(package + "nowhere/");
    CCHandBookDialogExt::addDialogToScene();
    Files::setPackage(package);
    expect({"CCHandBookDialogExt"});
    EXPECT_TRUE(stage.until([&] { return !stage.shows("CCHandBookDialogExt"); }));
    EXPECT_FALSE(stage.shows("CCHandBookDialog"));
    openBook();
    expect({"CCHandBookDialog"});
    EXPECT_FALSE(stage.shows("CCHandBookDialogExt"));
}

}  // namespace
