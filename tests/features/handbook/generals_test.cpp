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

std::string sendsTags(const Packet_S2C_GeneralEvaluateInfo& tags) { return sends(S_2_C_GENERAL_EVALUATE_INFO, tags); }
// Somebody has given this tag to a general.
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

struct HandBook : VeteranTest {
    static constexpr const char *Close = "c52_1.png", *ClearSearch = "c355_1.png";

    // The generals of the small handbook. `HiddenAnn` can't be obtained, and `Unknown` isn't in the table.
    static constexpr int Bo = 1, OtherAnn = 2, HiddenAnn = 3, Ann = 4, Cy = 5, Di = 6, Unknown = 77;

    HandBook() { GlobelValue::s_allGeneralUsedInfo.clear(); }

    void settle() { stage.run(0.4f); }
    void press(const char* name) {
        tap(name);
        settle();
    }
    void openBook(const std::string& before = "") {
        open("CCHandBookDialogExt", before);
        settle();
    }
    // Opens the handbook with only six generals, of whom three have the name Ann. Their commands are 901 to 906. The
    // handbook shows how many percent of all players use a general. Here, there are 200 players.
    void openSmallBook() {
        const auto general = [](int id, const char* name, const char* spelling, int camp, const char* access) {
            return "<General ident='" + to_str(id) + "' name='" + name + "' nameSpell='" + spelling + "' camp='" +
                   to_str(camp) + "' accessMethod='" + access + "' leader='" + to_str(900 + id) +
                   "' icon='General/luheng.png' qualityType='3' occupationType='1' skillId='" + (id == Di ? "0" : "1") +
                   "'/>";
        };
        setTable(XML_NAME::General,
                 "<Generals>" + general(Bo, "Bo", "bo", 1, "Inn") + general(Ann, "Ann", "ann", 1, "Inn") +
                     general(OtherAnn, "Ann", "ann", 1, "Inn") + general(HiddenAnn, "Ann", "ann", 1, "") +
                     general(Cy, "Cy", "xcyx", 3, "Inn") + general(Di, "Di", "di", 0, "Inn") + "</Generals>");
        openBook("send(S_2_C_GENERAL_USER_NUM, u32(200))" +
                 on(C_2_S_GENERAL_USED_INFO, sendsUsage(Earlier, {{OtherAnn, 50}, {HiddenAnn, 90}, {Cy, 1}}) +
                                                 sendsUsage(Last, {{Ann, 25}, {Unknown, 500}, {Cy, 120}, {Bo, 300}})));
    }
    static CCPoint searchField() { return Screen::find("UI/a/a846.png").middle; }
    void search(const std::string& text) {
        stage.tap(searchField());
        stage.type(text);
        press("Search");
    }
    // Returns the position of a text. Also finds texts that are scrolled out of view.
    static std::optional<CCPoint> placeOf(const std::string& text) {
        for (const Screen::Item& item : Screen::items())
            if (item.node->shownText() == text) return item.anchor;
        return {};
    }
    void scrollToTheSkill() {
        stage.touchDown({700, 60});
        stage.touchMove({700, 320});
        stage.touchUp({700, 320});
        stage.run(2);
    }
    void tickReckless() { stage.tap(Screen::find("Reckless(0)").anchor - CCPoint{320, 0}); }
    int shownGeneral() { return stage.lastSent<Packet_C2S_GeneralEvaluateInfo>().generalId; }
    static std::vector<int> tagsOf(const std::string& picture, const std::string& highlighted) {
        std::vector<int> tags;
        for (const Screen::Item& item : Screen::items())
            if (auto* button = dynamic_cast<CCMenuItem*>(item.node))
                if (button->pictureName() == picture || button->pictureName() == highlighted)
                    tags.push_back(button->getTag());
        return tags;
    }
    // The generals of the list of a country, and of the popular list
    static std::vector<int> heads() { return tagsOf("c346_1.png", "c346_2.png"); }
    static std::vector<int> ranks() { return tagsOf("UI/a/a822_1.png", "UI/a/a822_2.png"); }
};

TEST(HandBookRates, UsageRatesAreRoundedToTwoDecimals) {
    const std::pair<float, const char*> cases[] = {{0.f, "0%"},         {1.f, "100%"},        {0.1234f, "12.34%"},
                                                   {1.f / 3, "33.33%"}, {0.12345f, "12.35%"}, {0.0005f, "0.05%"},
                                                   {0.00004f, "0%"},    {3.f, "300%"}};
    for (const auto& [rate, text] : cases) EXPECT_EQ(CCHandBookView::addBili(rate), text);
}

TEST_F(HandBook, GeneralsWithTheSameNameShareOneEntryWithTheirTotalUsageRate) {
    openSmallBook();
    EXPECT_FALSE(stage.shows("CCHandBookDialogExt"));
    EXPECT_EQ(heads(), (std::vector{Ann, Bo}));
    EXPECT_TRUE(placeOf("904"));  // Ann's command
    // Of the 200 players, 25 use Ann, and 50 use OtherAnn. HiddenAnn is left out.
    expect({"Use 37.5%", "37.5%", "Use 25%", "Use 12.5%", "Use 100%"});
    EXPECT_FALSE(stage.shows("Use 45%"));
    press("Use 25%");
    EXPECT_EQ(shownGeneral(), OtherAnn);
    EXPECT_TRUE(placeOf("902"));
    press("Bo");
    expect({"100%", "Use 150%"});
}

TEST_F(HandBook, TheSearchAlsoFindsGeneralsOfOtherCountries) {
    openSmallBook();
    const std::pair<const char*, std::vector<int>> cases[] = {{"nn", {Ann}}, {"Bo", {Bo}}, {"cy", {Cy}},
                                                              {"di", {Di}},  {"BO", {}},   {"B", {Bo}}};
    for (const auto& [text, found] : cases) {
        search(text);
        EXPECT_EQ(heads(), found) << text;
    }
    press("Wei");
    EXPECT_EQ(heads(), std::vector{Bo});
    press(ClearSearch);
    EXPECT_EQ(heads(), std::vector{Bo});
    press("Search");
    EXPECT_EQ(heads(), std::vector{Cy});
}

TEST_F(HandBook, AClearedSearchCanBeRepeatedWithTheSameText) {
    openSmallBook();
    const auto typeOnly = [&](const char* text) {
        stage.tap(searchField());
        stage.type(text);
        // This tap is beside all buttons. It closes the keyboard, which starts the search.
        stage.tap(CCPoint{3, 240});
        settle();
    };
    typeOnly("Bo");
    EXPECT_EQ(heads(), std::vector{Bo});
    press(ClearSearch);
    press("Shu");
    EXPECT_EQ(heads(), (std::vector{Ann, Bo}));
    typeOnly("Bo");
    EXPECT_EQ(heads(), std::vector{Bo});
}

TEST_F(HandBook, ThePopularListRanksGeneralsByTheirUsage) {
    openSmallBook();
    press("Popular");
    EXPECT_EQ(ranks(), (std::vector{Bo, Cy, HiddenAnn, OtherAnn, Ann}));
    EXPECT_EQ(shownGeneral(), Bo);
    press("60%");
    EXPECT_EQ(shownGeneral(), Cy);
    press("Search");
    EXPECT_EQ(heads(), (std::vector{Ann, Bo}));
}

TEST_F(HandBook, AGeneralWithoutASkillDoesNotShowThePreviousGeneralsSkill) {
    openSmallBook();
    const std::string skill = CCDataTools::getSkillInfo(1).text("name");
    EXPECT_TRUE(placeOf(skill));
    search("di");
    EXPECT_FALSE(placeOf(skill));
}

TEST_F(HandBook, LateUsageRatesDoNotChangeTheSelectedGeneral) {
    openSmallBook();
    press("Popular");
    press("60%");
    arrives(sendsUsage(Last, {{Ann, 26}}));
    settle();
    EXPECT_EQ(ranks(), (std::vector{Bo, Cy, HiddenAnn, OtherAnn, Ann}));
    EXPECT_EQ(shownGeneral(), Cy);
}

TEST_F(HandBook, LateUsageRatesDoNotSelectAnotherGeneralWithTheSameName) {
    openSmallBook();
    press("Bo");
    press("Ann");
    press("Use 25%");
    EXPECT_EQ(shownGeneral(), OtherAnn);
    arrives(sendsUsage(Last, {{Ann, 26}}));
    settle();
    EXPECT_EQ(shownGeneral(), OtherAnn);
    EXPECT_TRUE(placeOf("902"));
}

TEST_F(HandBook, TheListOfGeneralsStaysScrolledWhenUsageRatesArrive) {
    openBook();
    dragVia({240, 150}, {240, 200}, {240, 380});
    stage.run(2);
    const auto places = [] {
        std::vector<float> all;
        for (const Screen::Item& item : Screen::items())
            if (auto* button = dynamic_cast<CCMenuItem*>(item.node))
                if (button->pictureName().starts_with("c346_")) all.push_back(item.middle.y);
        return all;
    };
    const std::vector<float> before = places();
    arrives(sendsUsage(Last, {{Ann, 26}}));
    settle();
    EXPECT_EQ(places(), before);
    press("Shu");
    EXPECT_NE(places(), before);
}

TEST_F(HandBook, ADragThatBeginsOnTheSelectedGeneralKeepsHimHighlighted) {
    openBook();
    const CCPoint chosen = Screen::find("c346_2.png").middle;
    dragVia(chosen, chosen - CCPoint{0, 20}, chosen - CCPoint{0, 60});
    expect({"c346_2.png"});
}

TEST_F(HandBook, LateUsageRatesDoNotStartASearchForHalfTypedText) {
    openSmallBook();
    stage.tap(searchField());
    stage.type("an");
    arrives(sendsUsage(Last, {{Ann, 26}}));
    settle();
    EXPECT_EQ(heads(), (std::vector{Ann, Bo}));
}

TEST_F(HandBook, UsageRatesAppearOnceTheTotalNumberOfPlayersIsKnown) {
    openSmallBook();
    press(Close);
    GlobelValue::s_generalUserNum = {};
    openBook();
    EXPECT_FALSE(placeOf("Use 25%"));
    arrives("send(S_2_C_GENERAL_USER_NUM, u32(200))");
    settle();
    EXPECT_TRUE(placeOf("Use 25%"));
}

TEST_F(HandBook, SelectingAGeneralRemovesThePreviousGeneralsTagsAtOnce) {
    openSmallBook();
    arrives(sendsTags({{{Adviser, 12}}}));
    settle();
    EXPECT_TRUE(placeOf("Adviser"));
    stage.server("on(C_2_S_GENERAL_EVALUATE_INFO, function() end)");
    press("Bo");
    EXPECT_FALSE(placeOf("Adviser"));
    press("Evaluate");
    expect({"Adviser(0)"});
}

TEST_F(HandBook, ThePopularListStaysScrolledToItsTopWhenMoreGeneralsAreAdded) {
    openBook(R"(function sendUsage(first, last) -- of the generals from `first` to `last`. The twentieth is the last
            local generals, rows = childrenOf(tableOf("General"), "General"), ""
            for i = first, last do rows = rows .. u32(generals[i].ident) .. u32(100 - i) end
            local part = last == 20 and -1 or 0
            send(S_2_C_GENERAL_USED_INFO, i32(part), u32(last - first + 1), rows)
        end
        on(C_2_S_GENERAL_USED_INFO, function() sendUsage(1, 5) end))");
    press("Popular");
    const CCPoint first = Screen::find("1").middle;
    arrives("sendUsage(6, 20)");
    settle();
    EXPECT_EQ(ranks().size(), 20u);
    EXPECT_EQ(Screen::find("1").middle, first);
}

TEST_F(HandBook, ThePopularListContains20Generals) {
    openBook();
    press("Popular");
    EXPECT_EQ(ranks().size(), 20u);
}

TEST_F(HandBook, OnlyTheThreeMostFrequentTagsAreShown) {
    openBook(
        on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{{Guardian, 1}, {Steadfast, 9}, {Adviser, 5}, {Duellist, 7}}})));
    EXPECT_FALSE(placeOf("Guardian"));
    const CCPoint first = placeOf("Adviser").value();
    EXPECT_EQ(placeOf("Duellist").value() - first, CCPoint(144, 0));
    EXPECT_EQ(placeOf("Steadfast").value() - first, CCPoint(0, -24));
    arrives(sendsTags({}));
    settle();
    EXPECT_FALSE(placeOf("Adviser"));
}

TEST_F(HandBook, APlayerCanEvaluateAGeneralOnlyOnce) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({{{Adviser, 12}}})));
    const int general = shownGeneral();
    press("Evaluate");
    expect({"Guardian(0)", "Adviser(12)"});
    EXPECT_FALSE(stage.shows("Vanguard(0)"));
    tickReckless();
    press("Submit");
    const auto sent = stage.lastSent<Packet_C2S_GeneralEvaluateAdd>();
    EXPECT_EQ(std::pair(sent.generalId, sent.evaluateId), std::pair(general, int(Reckless)));
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
    EXPECT_TRUE(placeOf("Adviser") && placeOf("Reckless"));
    press("Evaluate");
    expect({"Already evaluated", "Reckless(1)"});
    EXPECT_FALSE(stage.shows("Submit"));
}

TEST_F(HandBook, ALateReplyToAnEvaluationAddsNoTagToAnotherGeneral) {
    openSmallBook();
    stage.server("on(C_2_S_GENERAL_EVALUATE_ADD, function() end) " + on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    press("Evaluate");
    press("Submit");
    press("Close");
    press("Bo");
    EXPECT_EQ(shownGeneral(), Bo);
    arrives(sendsNewTag(Ann, Reckless));
    settle();
    EXPECT_FALSE(placeOf("Reckless"));
    press("Evaluate");
    expect({"Submit"});
    press("Close");
    arrives(sendsNewTag(Bo, Reckless));
    press("Evaluate");
    expect({"Already evaluated", "Reckless(1)"});
}

TEST_F(HandBook, TheSelectedTagStaysSelectedWhenTheNumbersOfVotesArrive) {
    openBook(on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    press("Evaluate");
    tickReckless();
    arrives(sendsTags({{{Adviser, 12}}}));
    settle();
    expect({"Adviser(12)"});
    press("Submit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralEvaluateAdd>().evaluateId, Reckless);
}

TEST_F(HandBook, ASecondTapOnSubmitDoesNotSendTheEvaluationAgain) {
    openBook("on(C_2_S_GENERAL_EVALUATE_ADD, function() end)");
    press("Evaluate");
    const size_t sent = stage.sent.size();
    stage.tap(CCPoint{507, 145});  // just above the button "Close"
    EXPECT_EQ(stage.sent.size(), sent);
    press("Submit");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralEvaluateAdd>().evaluateId, Guardian);
    const size_t once = stage.sent.size();
    press("Submit");
    EXPECT_EQ(stage.sent.size(), once);
    press("Close");
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
}

TEST_F(HandBook, ASecondTagCannotBeSubmittedBeforeTheReplyToTheFirst) {
    openBook("on(C_2_S_GENERAL_EVALUATE_ADD, function() end) " + on(C_2_S_GENERAL_EVALUATE_INFO, sendsTags({})));
    press("Evaluate");
    stage.tap("Submit");
    const size_t once = stage.sent.size();
    tickReckless();
    stage.tap("Submit");
    EXPECT_EQ(stage.sent.size(), once);
}

TEST_F(HandBook, TheHandbookCanBeClosedEvenIfTheUsageRatesNeverArrive) {
    openBook("on(C_2_S_GENERAL_USED_INFO, function() end)");
    for (const char* page : {"Wu", "Popular"}) press(page);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralEvaluateInfo>());
    press("Evaluate");  // does nothing, because no general is selected
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
    scrollToTheSkill();
    press("Skill");
    press(Close);
    EXPECT_FALSE(stage.shows("CCHandBookDialog"));
}

TEST_F(HandBook, AButtonScrolledOutOfViewIgnoresTaps) {
    openBook();
    scrollToTheSkill();
    tap("Evaluate");
    EXPECT_FALSE(stage.shows("CCEvaluateHandBookDialog"));
    stage.tap(CCPoint{593, 116});  // the skill
    EXPECT_TRUE(stage.shows("CCSkillInfoDialog"));
}

TEST_F(HandBook, TheHandbookCanBeOpenedAgainAfterAFailedDownload) {
    openBook("page('/android/', function() return '', {}, 404 end)");  // from now on, all downloads fail
    press(Close);
    // Opens the handbook while one of its pictures is missing.
    const std::string package = Files::package();
    GetFile::downloadFile.erase("UI/a/a821.png");
    Files::setPackage(package + "nowhere/");
    CCHandBookDialogExt::addDialogToScene();
    Files::setPackage(package);
    // This dialog downloads the pictures. It gives up without opening the handbook.
    EXPECT_TRUE(stage.shows("CCHandBookDialogExt"));
    EXPECT_TRUE(stage.until([&] { return !stage.shows("CCHandBookDialogExt"); }));
    EXPECT_FALSE(stage.shows("CCHandBookDialog"));
    openBook();
    EXPECT_TRUE(stage.shows("CCHandBookDialog"));
}

}  // namespace
