/*
 * Checks the text helpers of `CCDataTools`, from splitting, trimming and replacing to chat markup
 * and battle reports. Most tests compare a short input with its result and share no state. The
 * chat functions return runs of text, each with a colour and a link. The report test folds these
 * runs into a single line, so that a whole message can be compared at once.
 */
#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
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
    // A separator of several characters is matched as a whole, not as a set of characters.
    EXPECT_EQ(CCDataTools::mySplitStr("a||b", "||"), (Pieces{"a", "b"}));
    // An empty separator splits nothing.
    EXPECT_EQ(CCDataTools::mySplitStr("ab", ""), (Pieces{"ab"}));
}

TEST(Texts, TextInsideBracketsIsExtracted) {
    EXPECT_EQ(CCDataTools::getStrByTwoChar("x(a)y(b)", "(", ")"), (Pieces{"a", "b"}));
    // A closing bracket before the opening one is no pair, and in the next line an empty pair
    // gives no piece.
    EXPECT_EQ(CCDataTools::getStrByTwoChar(")a(", "(", ")"), Pieces{});
    EXPECT_EQ(CCDataTools::getStrByTwoChar("()(b)", "(", ")"), (Pieces{"b"}));
    // The number after x+ or y+ is divided by five, so 12 becomes 2.4 and 10 becomes 2. The last
    // bracket has no letter and stays as it is.
    EXPECT_EQ(CCDataTools::getSpecialDesByIdAndTag("attack(x+12), hit(y+10) (+12)"), "attack(x+2.4), hit(y+2) (+12)");
}

TEST(Texts, AChineseCharacterCountsAsOneCharacter) {
    EXPECT_EQ(CCDataTools::parseUTF8String("\u4e2da"), (Pieces{"\u4e2d", "a"}));
    // An invalid byte counts as one character.
    EXPECT_EQ(CCDataTools::getStrLen("\u4e2da\xff"), 3);
    EXPECT_EQ(CCDataTools::substr("a\u4e2db\u4e2d", 1, 2), "\u4e2db");
    EXPECT_EQ(CCDataTools::substr("ab", 5, 2), "");
    EXPECT_EQ(CCDataTools::trim(" a\tb\r\n "), "a\tb");
    // trimChar also removes the character from the middle, whereas trim only works on the ends.
    EXPECT_EQ(CCDataTools::trimChar("a--b-", '-'), "ab");
}

TEST(Texts, ReplacedTextIsNotReplacedAgain) {
    std::string places = "{0}/{0}", letters = "aa";
    EXPECT_EQ(CCDataTools::replaceStr(places, "{0}", "7"), 2);
    EXPECT_EQ(places, "7/7");
    // The search goes on behind the inserted text. Otherwise it would find the new letters again
    // and never end.
    EXPECT_EQ(CCDataTools::replaceStr(letters, "a", "aa"), 2);
    EXPECT_EQ(letters, "aaaa");
    EXPECT_EQ(CCDataTools::replaceStr(letters, "", "x"), 0);
}

TEST(Texts, ColoursAreReadFromTextsLike0xff6600) {
    constexpr ccColor3B otherwise{1, 2, 3};
    // An empty text means white and not the fallback. A text of the wrong form gives the fallback,
    // but in the right form an unreadable pair of digits counts as 0, so 0xzz0010 is {0, 0, 16}.
    const struct {
        const char* text;
        ccColor3B color;
    } cases[] = {{"0xff6600", {255, 102, 0}}, {"0xFF0000", {255, 0, 0}}, {"", {255, 255, 255}},
                 {"#ff6600", otherwise},      {"0xfff", otherwise},      {"0xzz0010", {0, 0, 16}}};
    for (const auto& one : cases) EXPECT_EQ(CCDataTools::getColorCCC3(one.text, otherwise), one.color) << one.text;
    EXPECT_EQ(CCDataTools::getColorStr({255, 102, 0}), "#ff6600");
}

TEST(ChatText, EachColourOrLinkStartsANewPart) {
    // Each run has its colour, text and link in this order. The link around z has an empty colour,
    // so it keeps the colour of the font element around it.
    const std::vector<ChatCont> runs{{"", "x &", ""}, {"c", "y", ""}, {"c", "z", "h"}, {"", "w", ""}};
    EXPECT_EQ(CCDataTools::getChatXmlData("x\n &amp;<font color='c'>y<a href='h' color=''>z</a></font>\tw"), runs);
    // An unfinished tag is dropped, and the text before it stays.
    EXPECT_EQ(CCDataTools::getChatXmlData("a<b"), (std::vector<ChatCont>{{"", "a", ""}}));
    // A letter and its combining accent are joined into one character.
    EXPECT_EQ(CCDataTools::getChatXmlData("u\u0303"), (std::vector<ChatCont>{{"", "\u0169", ""}}));
    EXPECT_TRUE(CCDataTools::getChatXmlData("").empty());
}

TEST(ChatText, ABattleReportNamesBothPlayersAndLinksToTheReplay) {
    Stage stage;
    // Writes each run as the first three characters of its colour, its text and its link in angle
    // brackets. Runs without a colour or link add nothing for it.
    const auto shown = [](const char* sender, const char* text, int kind) {
        std::string line;
        for (const ChatCont& run : CCDataTools::getReportData(sender, text, kind))
            line += (run.color.empty() ? "" : run.color.substr(0, 3)) + run.text +
                    (run.link.empty() ? "" : "<" + run.link + ">");
        return line;
    };
    // Kind 27 starts with two ids, the other kinds with one. With kind 27 a fifth value selects
    // the wording with "challenged", but only if there is no sender. Commas in the sender must not
    // shift the fields of the text.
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

}  // namespace
