#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
#include "config/lookups/serverSettings.h"
#include "engine/Json.h"
#include "state/assistant.h"
#include "state/event_details.h"
#include "state/login_rewards.h"
#include "support/Stage.h"

namespace {
using Pieces = std::vector<std::string>;

TEST(Texts, MySplitDropsEmptyPiecesAndMySplitStrKeepsThem) {
    const struct {
        const char* text;
        Pieces split, splitStr;
    } cases[] = {
        {",a,,b,", {"a", "b"}, {"", "a", "", "b", ""}},
        {"", {}, {""}},
        {",,", {}, {"", "", ""}},
        {"ab", {"ab"}, {"ab"}},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(CCDataTools::mySplit(one.text, ','), one.split) << one.text;
        EXPECT_EQ(CCDataTools::mySplitStr(one.text, ","), one.splitStr) << one.text;
    }
    EXPECT_EQ(CCDataTools::mySplitStr("a||b", "||"), (Pieces{"a", "b"}));
    EXPECT_EQ(CCDataTools::mySplitStr("ab", ""), (Pieces{"ab"}));
}

TEST(Texts, TextInsideBracketsIsExtracted) {
    EXPECT_EQ(CCDataTools::getStrByTwoChar("x(a)y(b)", "(", ")"), (Pieces{"a", "b"}));
    EXPECT_EQ(CCDataTools::getStrByTwoChar(")a(", "(", ")"), Pieces{});
    EXPECT_EQ(CCDataTools::getStrByTwoChar("()(b)", "(", ")"), (Pieces{"b"}));
    EXPECT_EQ(CCDataTools::getSpecialDesByIdAndTag("attack(x+12), hit(y+10) (+12)"), "attack(x+2.4), hit(y+2) (+12)");
}

TEST(Texts, AChineseCharacterCountsAsOneCharacter) {
    EXPECT_EQ(CCDataTools::parseUTF8String("\u4e2da"), (Pieces{"\u4e2d", "a"}));
    EXPECT_EQ(CCDataTools::getStrLen("\u4e2da\xff"), 3);
    EXPECT_EQ(CCDataTools::substr("a\u4e2db\u4e2d", 1, 2), "\u4e2db");
    EXPECT_EQ(CCDataTools::substr("ab", 5, 2), "");
    EXPECT_EQ(CCDataTools::trim(" a\tb\r\n "), "a\tb");
    EXPECT_EQ(CCDataTools::trimChar("a--b-", '-'), "ab");
}

TEST(Texts, ReplacedTextIsNotReplacedAgain) {
    std::string places = "{0}/{0}", letters = "aa";
    EXPECT_EQ(CCDataTools::replaceStr(places, "{0}", "7"), 2);
    EXPECT_EQ(places, "7/7");
    EXPECT_EQ(CCDataTools::replaceStr(letters, "a", "aa"), 2);
    EXPECT_EQ(letters, "aaaa");
    EXPECT_EQ(CCDataTools::replaceStr(letters, "", "x"), 0);
}

TEST(Texts, ColoursAreReadFromTextsLike0xff6600) {
    constexpr ccColor3B otherwise{1, 2, 3};
    const struct {
        const char* text;
        ccColor3B color;
    } cases[] = {{"0xff6600", {255, 102, 0}}, {"0xFF0000", {255, 0, 0}}, {"", {255, 255, 255}},
                 {"#ff6600", otherwise},      {"0xfff", otherwise},      {"0xzz0010", {0, 0, 16}}};
    for (const auto& one : cases) EXPECT_EQ(CCDataTools::getColorCCC3(one.text, otherwise), one.color) << one.text;
    EXPECT_EQ(CCDataTools::getColorStr({255, 102, 0}), "#ff6600");
}

TEST(ChatText, EachColourOrLinkStartsANewPart) {
    const std::vector<ChatCont> runs{{"", "x &", ""}, {"c", "y", ""}, {"c", "z", "h"}, {"", "w", ""}};
    EXPECT_EQ(CCDataTools::getChatXmlData("x\n &amp;<font color='c'>y<a href='h' color=''>z</a></font>\tw"), runs);
    EXPECT_EQ(CCDataTools::getChatXmlData("a<b"), (std::vector<ChatCont>{{"", "a", ""}}));
    EXPECT_EQ(CCDataTools::getChatXmlData("u\u0303"), (std::vector<ChatCont>{{"", "\u0169", ""}}));
    EXPECT_TRUE(CCDataTools::getChatXmlData("").empty());
}

TEST(ChatText, ABattleReportNamesBothPlayersAndLinksToTheReplay) {
    Stage stage;
    const auto shown = [](const char* sender, const char* text, int kind) {
        std::string line;
        for (const ChatCont& run : CCDataTools::getReportData(sender, text, kind))
            line += (run.color.empty() ? "" : run.color.substr(0, 3)) + run.text +
                    (run.link.empty() ? "" : "<" + run.link + ">");
        return line;
    };
    const struct {
        const char *sender, *text;
        int kind;
        const char* shown;
    } cases[] = {
        {"Tom:", "88,A&<b>,Bob", 6, "Tom:[#20A&<b>#FF fought #20Bob]View<event:6,88>"},
        {"", "88,Ann,Bob", 28, "[#20Ann#FF fought #20Bob]View<event:28,88>"},
        {"", "News:,88,Ann,Bob", 28, "News:[#20Ann#FF fought #20Bob]View<event:28,88>"},
        {"Tom:", "88,Ann", 7, "Tom:[#20Ann#FF fought ]View<event:7,88>(#FFnot all names are known)"},
        {"Tom:", "88,,Bob", 7, "Tom:[#FF fought #20Bob]View<event:7,88>(#FFnot all names are known)"},
        {"Tom:", "1,2,Ann,Bob", 27, "Tom:[#20Ann#FF fought #20Bob]View both<event:27,1,2>"},
        {"", "1,2,Ann,Bob,2", 27, "[#20Ann#FFchallenged#20Bob#FF,and lost]Replay<event:27,1,2>"},
        {"", "1,2,Ann,Bob,4", 27, "[#20Ann#FFchallenged#20Bob#FF,]Replay<event:27,1,2>"},
        {"top3:", "1,2,Ann,Bob,2", 27, "top3:[#20Ann#FF fought #20Bob]View both<event:27,1,2>"},
        {",1,2,A,B:", "88,Ann,Bob", 6, ",1,2,A,B:[#20Ann#FF fought #20Bob]View<event:6,88>"},
        {"", "1", 27, "[#FF fought ]View both<event:27,1,>(#FFnot all names are known)"},
    };
    for (const auto& one : cases) EXPECT_EQ(shown(one.sender, one.text, one.kind), one.shown);
}

TEST(ServerSettings, TheAssistantsSettingsAreStoredAsOneJsonText) {
    std::string& text = GlobelValue::assistantSetting_sendData;
    text.clear();
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, false), 0);
    CCDataTools::setAssistantSettingConfigById(3, 2, 5, false);
    EXPECT_EQ(text, R"({"3":{"cfg":{"s2":5}}})"
                    "\n");
    CCDataTools::setAssistantSettingIsOpen(3, 1, false);
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, false), 1);
    EXPECT_EQ(CCDataTools::getAssistantSettingIsOpen(3, true), 0);

    text = R"({"5":{"cfg":{"s1":["1","2"]}},"6":{"cfg":{"s1":["1","2"],"s2":"12"}},"7":[1]})";
    const struct {
        int feature, setting;
        const char* json;
    } cases[] = {{6, 1, "[1,2]"}, {5, 1, R"(["1","2"])"}, {6, 2, "12"}, {6, 3, "null"}, {7, 1, "null"}, {8, 1, "null"}};
    for (const auto& one : cases)
        EXPECT_EQ(writeJson(CCDataTools::getAssistantSettingConfigById(one.feature, one.setting, false)), one.json);

    text = "damaged";
    CCDataTools::setAssistantSettingIsOpen(3, 1, false);
    EXPECT_EQ(text, R"({"3":{"open":1}})"
                    "\n");
    text.clear();
}

TEST(ServerSettings, TheSettingsOfEventsAreReadFromJson) {
    using Rows = std::vector<std::vector<int32_t>>;
    CCDataTools::setIntegateExchangeList("[[1,2],7,[3]]");
    EXPECT_EQ(GlobelValue::s_integateExchangeList, (Rows{{1, 2}, {3}}));
    CCDataTools::setIntegateExchangeList("[[1.5,-2.9,true,false,1e30]]");
    EXPECT_EQ(GlobelValue::s_integateExchangeList, (Rows{{1, -2, 1, 0, 0}}));
    CCDataTools::setIntegateExchangeList("damaged");
    EXPECT_TRUE(GlobelValue::s_integateExchangeList.empty());

    CCDataTools::setSignInActivityReawrdInfo(R"({"vipLv":3,"vipGold":100,"sginDay":7,"1":[[1,2,3],[4,5]],"2":"x"})");
    EXPECT_EQ(GlobelValue::g_activitySignInNeedLvl, 3);
    EXPECT_EQ(GlobelValue::g_activitySignInNeedGold, 100);
    EXPECT_EQ(GlobelValue::g_activitySignInSginDay, 7);
    EXPECT_EQ(GlobelValue::g_signInActivityRewardInfo["1"], (Rows{{1, 2, 3}, {4, 5, 0}}));
    EXPECT_EQ(GlobelValue::g_signInActivityRewardInfo["2"], Rows{});

    const std::map<std::string, Pieces> members{{"a", {"5,100", "6,20"}}, {"b", {"1,2"}}, {"c", {"7"}}, {"d", {}}};
    EXPECT_EQ(CCDataTools::parseJson(R"({"a":[[5, 100],[6, 20]],"b":[1, 2],"c":7,"d":[]})"), members);
    EXPECT_TRUE(CCDataTools::parseJson("[1").empty());
}
}  // namespace
