/*
 * Checks how marked-up text turns into something to show or read: runs of text with attributes,
 * labels, chat lines with links, and trees of XML nodes. The layout tests go through `layOut`,
 * which sets up the one shared manager again on each call and flattens the result to a string, so
 * a tag definition that a test changes lasts only until the next call. The tree tests go through
 * `parsed`, or use a parser directly where parsing has to fail.
 */
#include <gtest/gtest.h>

#include "config/HtmlChattingManager.h"
#include "config/XmlTree.h"
#include "engine/CCLabel.h"
#include "engine/CCSprite.h"
#include "support/Stage.h"
#include "ui/ChatEmoji.h"
#include "ui/ChatSprite.h"
#include "ui/HtmlLabel.h"
#include "ui/Openable.h"

namespace {

// A semicolon separates the definitions, and each names a tag and then its attributes. An
// attribute marked true also reaches the text in nested tags. One marked false stays with the
// tag's own text, so a `<b>` inside an img has neither href nor width.
constexpr char schema[] = "font,color:true,size:true;a,href:true;img,href:false,width:false";

// Lays out a marked-up text and lists its parts with their attributes, like "Gold{font_color=red}". "/" separates the
// lines of the result, and "|" marks a line break that the text contains.
std::string layOut(const std::string& markup, float width = 800) {
    auto& manager = HtmlChattingManager::sharedChattingManager();
    manager.setRichTextSize(16);
    manager.addHtmlDefinition(schema);
    std::string all;
    for (const auto& line : manager.getHtmlRichTexts(markup, width)) {
        // The separator depends on the text so far, so an empty first line would leave no trace,
        // while an empty last line shows as a final slash.
        if (!all.empty()) all += "/";
        for (const RichText& run : line) {
            all += run.text;
            for (const auto& [name, value] : run.attributes) all += "{" + name + "=" + value + "}";
            if (run.isBreak) all += "|";
        }
    }
    return all;
}

TEST(Markup, NestedTagsPassTheirAttributesToTheText) {
    Stage stage;
    // In the nested fonts the inner size 30 replaces 9, but an empty colour does not replace the
    // outer one. A break at the end leaves an empty third line. Tabs and carriage returns vanish,
    // while a lone blank stays. A wrong end tag, a closed ChatCont or an invalid byte ends the
    // text, and what came before it is kept.
    const struct {
        const char *markup, *runs;
    } cases[] = {
        {"a<font color='r' size='20'>b<a href='x'>c</a></font>d",
         "ab{font_color=r}{font_size=20}c{font_color=r}{font_size=20}{a_href=x}d"},
        {"<font color='r' size='9'><font size='30' color=''>x</font></font>", "x{font_size=30}{font_color=r}"},
        {"<img href='p' width='40'>#<b>n</b></img>", "#{img_href=p}{img_width=40}n"},
        {"one\ntwo<br/>", "one|/two|/"},
        {"&lt;&amp;\t\r<i> </i>", "<& "},
        {"", ""},
        {"a<font color='r'>b</a>c", "ab{font_color=r}"},
        {"a</ChatCont><ChatCont>b", "a"},
        {"a\xff", "a"},
    };
    for (const auto& one : cases) EXPECT_EQ(layOut(one.markup), one.runs) << one.markup;
}

TEST(Markup, ANewDefinitionOfATagReplacesTheOldOne) {
    Stage stage;
    auto& manager = HtmlChattingManager::sharedChattingManager();
    const std::string text = "<font color='r'><b>x</b></font>";
    EXPECT_EQ(layOut(text), "x{font_color=r}");
    manager.addHtmlDefinition("font,color:false");
    // This asks the manager itself, because `layOut` would add the schema again and so bring back
    // the inherited colour, as the next check shows.
    EXPECT_EQ(manager.getHtmlRichTexts(text, 800)[0][0].value("font_color"), "");
    EXPECT_EQ(layOut(text), "x{font_color=r}");
}

TEST(Markup, ALongTextContinuesInTheNextLine) {
    Stage stage;
    // The limits are measured with a real label, so that a row is exactly full whatever the font's
    // letter widths are.
    const auto wide = [](const char* text) { return make<CCLabel>(text)->getContentSize().width; };
    EXPECT_EQ(layOut("mmmmmm", wide("mm")), "mm/mm/mm");
    // A row can mix tags: the bold text is split after its first letter, which still fits beside
    // "mm".
    EXPECT_EQ(layOut("mm<b>mmm</b>", wide("mmm")), "mmm/mm");
    EXPECT_EQ(layOut("mm<b>m</b>", wide("mm")), "mm/m") << "a full row takes no more";
    EXPECT_EQ(layOut("mm mm", wide("mm")), "mm /mm") << "no row begins with the blank before it";
    EXPECT_EQ(layOut("\u4e2d\u4e2d", 1), "\u4e2d/\u4e2d") << "each row has a whole character at least";
    // The width attribute decides how much room the image needs. After "mm" only 39 of its 40
    // points are left, so it moves to the next row as a whole.
    EXPECT_EQ(layOut("mm<img width='40'>#</img>m", wide("mm") + 39), "mm/#{img_width=40}m");
}

TEST(Markup, ALabelShowsTheColoursFromItsTags) {
    Stage stage;
    const auto* label = make<HtmlLabel>(
        "<font color='0xff0000'>red</font><font color='#ff0000'>bad</font>plain\n<font size='40'>large</font>", 16,
        300);
    const auto& texts = label->getChildren();
    ASSERT_EQ(texts.size(), 6u);
    EXPECT_EQ(texts[0]->getColor(), (ccColor3B{255, 0, 0}));
    // Only the 0x form gives the wanted colour here. The form with # ends up black, and text
    // without a font tag is white.
    EXPECT_EQ(texts[1]->getColor(), (ccColor3B{0, 0, 0}));
    EXPECT_EQ(texts[2]->getColor(), (ccColor3B{255, 255, 255}));
    const float low = texts[5]->getContentSize().height, high = texts[0]->getContentSize().height;
    // Rows are stacked upwards from y = 0 with the last one at the bottom, so the first row's
    // middle lies at the height of the last row plus half its own.
    EXPECT_EQ(label->getContentSize(), (CCSize{300, low + high}));
    EXPECT_EQ(texts[0]->getPosition(), (CCPoint{0, low + high / 2}));
    EXPECT_EQ(texts[5]->getPosition(), (CCPoint{0, low / 2}));
    // Text inside a widget tag does not take the colour of the font around it.
    const auto* widget = make<HtmlLabel>("<font color='0xff0000'><widget name='n' param='p'>w</widget></font>");
    EXPECT_EQ(widget->getChildren()[0]->getColor(), (ccColor3B{255, 255, 255}));
    EXPECT_EQ(make<HtmlLabel>("")->getContentSize(), (CCSize{800, 0}));
}

TEST(Markup, OnlyTheLinkInAChatLineReactsToTaps) {
    Stage stage;
    std::vector<std::string> tapped;
    // The row has room for "plain li" and one point more, so the link breaks into "li" and "nk".
    // Both halves must report the same target.
    const float width = make<CCLabel>("plain li", 18)->getContentSize().width + 1;
    CCNode* text = CCDataTools::getChatSprite(
        {{"#ff0000", "plain ", ""}, {"", "link", "event:1,x"}, {"", "", "none"}}, 18,
        [&](const std::string& link) { tapped.push_back(link); }, width, 3);
    text->setPosition({100, 100});
    stage.scene()->addChild(text);
    stage.frame();
    stage.tap("plain ");
    EXPECT_TRUE(tapped.empty());
    stage.tap("li");
    stage.tap("nk");
    EXPECT_EQ(tapped, (std::vector<std::string>{"event:1,x", "event:1,x"}));
    // A row is as high as its label plus the spacing of 3 passed as the last argument.
    const float row = make<CCLabel>("x", 18)->getContentSize().height + 3;
    EXPECT_EQ(text->getContentSize().height, 2 * row);
    EXPECT_EQ(CCDataTools::getChatSprite({}, 18, nullptr, 100, 3)->getContentSize(), CCSizeZero);
}

TEST(Markup, TheMarkupDialogShowsTheTargetOfATappedLink) {
    Stage stage;
    ASSERT_TRUE(Openable::open("MarkupDialog"));
    stage.run(0.1f);
    stage.tap("Watch the battle");
    stage.frame();
    EXPECT_TRUE(stage.shows("event:21,7,1"));
}

TEST(Markup, MaliciousMarkupDoesNotCrashTheGame) {
    Stage stage;
    std::string deep, many;
    for (int i = 0; i < 10000; ++i) deep += "<a href='x'>y", many += "<font size='999999999999'>m</font>";
    // Nesting is cut off: of the 10000 levels only 63 give a part, which makes 64 with the text's
    // own element.
    EXPECT_EQ(CCDataTools::getChatXmlData(deep).size(), 63u) << "one element is the text's own";
    // Nothing is compared here. The test passes if each layout returns, and the width of 10 forces
    // very many rows.
    for (const std::string& text :
         {deep, many, std::string(10000, 'm'), std::string("<!DOCTYPE a [<!ENTITY b 'c'>]>&b;")})
        layOut(text, 10);
    std::string open;
    for (int i = 0; i < 100000; ++i) open += "begin@";
    make<CCMarkupLabel>("begin@font@endx" + open);
    DL::XMLParser parser(deep);
    EXPECT_FALSE(parser.parserFile());
}

// Returns a counted reference, because the tree has to outlive the local parser.
Ref<DL::XMLNode> parsed(const std::string& text) {
    DL::XMLParser parser(text);
    EXPECT_TRUE(parser.parserFile());
    return parser.getParserRootData();
}

TEST(XmlTree, AnElementKeepsTheOrderOfItsChildren) {
    const auto root = parsed("<r><c>first</c><d/><c>second</c></r>");
    ASSERT_EQ(root->getChildrenNodesSize(), 3);
    EXPECT_EQ(root->getChildrenNode(0)->getText(), "first");
    EXPECT_EQ(root->getChildrenNode(1)->getName(), "d");
    EXPECT_EQ(root->getChildrenNode(2)->getText(), "second");
    EXPECT_EQ(root->getChildrenNode(2)->getFatherNode(), root.get());
}

TEST(XmlTree, ChildrenAreAlsoCountedByTheirTag) {
    const auto root = parsed("<r><c>first</c><d/><c>second</c></r>");
    EXPECT_EQ(root->getChildrenNodesSizeByTag("c"), 2);
    // The index counts only children with this tag, so 1 means the third child of the root.
    EXPECT_EQ(root->getChildrenNodeByTag("c", 1)->getText(), "second");
}

TEST(XmlTree, AnIndexWithoutAChildGivesNull) {
    const auto root = parsed("<r><c/><d/><c/></r>");
    for (const int outside : {-1, 3}) EXPECT_FALSE(root->getChildrenNode(outside)) << outside;
    // The root has three children but only two with this tag, so 2 is already outside.
    EXPECT_FALSE(root->getChildrenNodeByTag("c", 2));
}

TEST(XmlTree, AMissingAttributeIsEmpty) {
    const auto root = parsed("<r b='2' a='1'/>");
    EXPECT_EQ(root->getProperties(), (std::map<std::string, std::string>{{"a", "1"}, {"b", "2"}}));
    EXPECT_EQ(root->getPropertyByName("c"), "");
}

TEST(XmlTree, OnlyTheTextAfterTheLastChildIsKept) { EXPECT_EQ(parsed("<r>x<c/>y<c/>z</r>")->getText(), "z"); }

TEST(XmlTree, TabsAndLineEndsAreRemovedFromATextButBlanksStay) {
    EXPECT_EQ(parsed("<r>\tone two\n</r>")->getText(), "one two");
}

TEST(XmlTree, TheElementsBeforeAnErrorAreKept) {
    DL::XMLParser damaged("<r><c>x</d></r>");
    EXPECT_FALSE(damaged.parserFile());
    // The wrong end tag stops the parser, yet the unfinished element is already in the tree with
    // its text.
    EXPECT_EQ(damaged.getParserRootData()->getChildrenNode(0)->getText(), "x");
}

TEST(XmlTree, AnEmptyTextHasNoRoot) {
    DL::XMLParser empty("");
    EXPECT_FALSE(empty.parserFile());
    EXPECT_FALSE(empty.getParserRootData());
}

TEST(SplitTexts, EmptyPiecesAreLeftOut) {
    EXPECT_EQ(DL::StringUtils::splitLua("a||||b||", "||"), (std::vector<std::string>{"a", "b"}));
}

TEST(Emoticons, AreAnimatedInsideAChatLine) {
    Stage stage;
    auto* line = make<CCMarkupLabel>("begin@font color=#ffcc00@endHail &12 and &29begin@/font@end", 20.f);
    stage.scene()->addChild(line);
    GlobelValue::createChatEmoji(line);
    ASSERT_EQ(line->getChildren().size(), 2u);
    auto* second = dynamic_cast<CCSprite*>(line->getChildren()[1]);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->getContentSize().width, 26);
    // The second code ends the line, so the right edge of its picture must meet the end of the
    // text. A picture's position is its left edge.
    EXPECT_NEAR(second->getPosition().x + 26, line->getContentSize().width, 1);
    EXPECT_GE(second->getPosition().y, 0);
    // The animation moves the visible part of the texture, so a changed origin proves that another
    // frame is shown.
    const float before = second->getTextureRect().origin.x;
    stage.run(0.7f);
    EXPECT_NE(second->getTextureRect().origin.x, before);

    auto* plain = make<CCMarkupLabel>("Hail", 20.f);
    GlobelValue::createChatEmoji(plain);
    EXPECT_TRUE(plain->getChildren().empty());
}

}  // namespace
