/*
 * Checks the size, the line breaks and the pixels of labels, from plain text and chat lines to
 * picture fonts. Expected widths are measured with other labels instead of being written down, so
 * the tests don't depend on the font's exact measures. Where a size says too little, a part of the
 * screen is compared with that of a simpler label, or read as letters for colours, in which `k` is
 * the black background and `?` a mixed colour.
 */
#include "Art.h"
#include "engine/CCLabel.h"
#include "engine/CCLabelBMFont.h"
#include "support/Stage.h"

namespace {

class Labels : public testing::Test {
protected:
    Stage stage;

    template <class Label>
    Label* put(Label* label) {
        label->setPosition(400, 240);
        stage.scene()->addChild(label);
        return label;
    }
    // Returns the rectangle in which something was drawn, measured from the label's lower left corner.
    CCRect inkOf(CCNode* label) {
        // The position is converted to the label's own coordinates, but the size stays in screen
        // pixels. The two agree only while the label is not scaled.
        const CCRect drawn = ink(stage.picture());
        return {label->convertToNodeSpace(drawn.origin), drawn.size};
    }
    static float widthOf(const char* text, float size = 20) {
        return make<CCLabel>(text, size)->getContentSize().width;
    }
};

TEST_F(Labels, ATextThatIsTooWideContinuesOnTheNextLine) {
    const float line = make<CCLabel>("x", 20.f)->getContentSize().height;
    // A width of 0 means no limit, so only line breaks in the text count. An empty text is still
    // one line high, and a break at the end opens another line. Chinese text may break between any
    // two of the characters used here, and a word too long for the line is split. Even a width of
    // 1 leaves one character on each line, which gives 8 lines for eight letters.
    struct {
        const char* text;
        float width;
        int lines;
    } cases[] = {{"", 0, 1},
                 {"two words", widthOf("two words"), 1},
                 {"two words", widthOf("two words") - 1, 2},
                 {"two words more", widthOf("words more"), 2},
                 {"unbreakable", widthOf("unbre"), 3},
                 {"a\n\nb", 0, 3},
                 {"ends \n", 100, 2},
                 {"战国七雄", widthOf("战国"), 2},
                 {"Gold 战国七雄", widthOf("Gold 战国"), 2},
                 {"xxxxxxxx", 1, 8}};
    for (const auto& one : cases) {
        const CCSize size = make<CCLabel>(one.text, 20.f, CCSize{one.width, 0})->getContentSize();
        EXPECT_EQ(size.height, line * float(one.lines)) << one.text << " in " << one.width;
        // A label with a given width keeps it, even if its lines are shorter.
        EXPECT_TRUE(one.width == 0 || size.width == one.width);
    }
    const auto drawn = [this](const char* text, float width) {
        CCLabel* label = put(make<CCLabel>(text, 20.f, CCSize{width, 0}, AlignLeft));
        label->setAnchorPoint({0, 0});
        const auto picture = look(stage.picture(), 400, 240, 150, 50);
        label->removeFromParent();
        return picture;
    };
    // An automatic break must look exactly like one written into the text.
    EXPECT_EQ(drawn("two words", widthOf("two words") - 1), drawn("two \nwords", 0));
    EXPECT_EQ(drawn("Gold 战国七雄", widthOf("Gold 战国")), drawn("Gold 战国\n七雄", 0));
}

TEST_F(Labels, TextIsAlignedInItsBoxAndVerticallyCentred) {
    const CCSize text = make<CCLabel>("HH", 20.f)->getContentSize();
    const CCSize box{200, 100};
    CCLabel* plain = put(make<CCLabel>("HH", 20.f));
    // A letter's ink does not begin at the very edge of its label. This measures that margin,
    // which is then added to each expected position.
    const CCRect whole = inkOf(plain);
    plain->removeFromParent();
    // The 7 is no known alignment. Whatever is neither `AlignLeft` nor `AlignCentre` is expected
    // at the right.
    for (int alignment : {0, 1, 2, 7}) {
        CCLabel* label = put(make<CCLabel>("HH", 20.f, box, alignment));
        const float space = box.width - text.width;
        const float left = alignment == AlignLeft ? 0 : alignment == AlignCentre ? space / 2 : space;
        const CCRect drawn = inkOf(label);
        EXPECT_NEAR(drawn.origin.x, left + whole.origin.x, 1) << alignment;
        EXPECT_NEAR(drawn.origin.y, (box.height - text.height) / 2 + whole.origin.y, 1) << alignment;
        label->removeFromParent();
    }
}

TEST_F(Labels, TextOutsideTheLabelsVisibleWindowIsNotDrawn) {
    CCLabel* label = put(make<CCLabel>("L-", 40.f));
    const CCSize size = label->getContentSize();
    label->setWindow({0, 0, 20, size.height});
    EXPECT_NEAR(inkOf(label).right(), 20, 1);
    label->setWindow({});
    label->setString("L\n-\nL");
    EXPECT_EQ(label->getContentSize().height, size.height * 3);
}

// Spans can be nested. An inner span keeps the colour or the size of the outer one if it doesn't set its own. The tags
// themselves are not drawn.
TEST_F(Labels, PartsOfAChatLineCanHaveTheirOwnColourAndSize) {
    // The outer span is red and the inner one sets only the size 40. So the first two letters are
    // red at size 20, the next two red at size 40, and the last two, outside both spans, have the
    // label's blue and size 20.
    const std::string text =
        "begin@font color=\"#ff0000\"@endHHbegin@font size='40'@endHHbegin@/font@endbegin@/font@endHH";
    CCLabel* label = put(make<CCMarkupLabel>(text, 20.f));
    label->setColor({0, 0, 255});
    EXPECT_EQ(label->shownText(), "HHHHHH");
    EXPECT_EQ(label->getContentSize(),
              (CCSize{widthOf("HH") * 2 + widthOf("HH", 40), make<CCLabel>("H", 40.f)->getContentSize().height}));
    const Picture screen = stage.picture();
    std::string colors;
    // Walks through the letters from left to right and notes a colour only when it differs from
    // the last one noted. Background and mixed edge pixels are skipped, so four red letters and
    // two blue ones give "rb".
    for (float x = 0; x < label->getContentSize().width; ++x) {
        const CCPoint at = label->convertToScreen({x, label->getContentSize().height * 0.4f});
        const char color = look(screen, int(at.x), int(at.y), 1, 1)[0][0];
        if (color != 'k' && color != '?' && (colors.empty() || colors.back() != color)) colors += color;
    }
    EXPECT_EQ(colors, "rb");
    // A tag without its end is ordinary text.
    EXPECT_EQ(make<CCMarkupLabel>("begin@font unfinished", 20.f)->shownText(), "begin@font unfinished");
    EXPECT_EQ(make<CCLabel>(text, 20.f)->shownText(), text) << "only a line of the chat has spans";
}

TEST_F(Labels, ChatLinesLeaveGapsForEmoticons) {
    // Each emoticon becomes as many pixels wide as its number, so the gaps can be told apart. The
    // function is shared by all chat labels and must be put back at the end.
    const auto before = std::exchange(CCMarkupLabel::emoticonWidth, [](int id) { return float(id); });
    auto* label = make<CCMarkupLabel>("begin@font @enda&12&30&9begin@/font@end", 20.f, CCSize{0, 0}, AlignLeft);
    const int height = int(label->getContentSize().height), width = int(widthOf("a"));
    // Each entry holds the number, the distance from the left, and the line's lower edge measured
    // from the top. Here `&12` follows the "a", so it starts at that letter's width. `&30` and
    // `&9` are no emoticons and stay in the text.
    EXPECT_EQ(label->getTagText(), "12," + std::to_string(width) + "," + std::to_string(height));
    EXPECT_EQ(label->getContentSize().width, widthOf("a&30&9") + 12);
    label->setString("begin@font @end&29\n&10begin@/font@end");
    // Numbers from 10 to 29 are the outermost ones that are seen to work here. The second line's
    // entry follows a `|` and has twice the height.
    EXPECT_EQ(label->getTagText(), "29,0," + std::to_string(height) + "|10,0," + std::to_string(height * 2));
    CCMarkupLabel::emoticonWidth = before;
}

TEST_F(Labels, InvisibleCharactersInANameAppearAsQuestionMarks) {
    const struct {
        const char *name, *seen;
    } cases[] = {{"An\u200bn", "An?n"}, {"\ufeffAnn", "?Ann"}, {"\u3164", "?"}, {"Li\u2003Bai", "Li?Bai"}};
    const auto drawn = [&](const char* text) {
        CCLabel* label = put(make<CCLabel>(text, 20.f));
        const auto picture = look(stage.picture(), 350, 220, 100, 40);
        label->removeFromParent();
        return picture;
    };
    for (const auto& [name, seen] : cases) EXPECT_EQ(drawn(name), drawn(seen)) << name;
    // The wide Chinese blank is not replaced: it takes a full square, 20 pixels at size 20.
    EXPECT_EQ(widthOf("Li\u3000Bai"), widthOf("LiBai") + 20);
    EXPECT_EQ(widthOf("Li\u00a0Bai\r"), widthOf("Li Bai\r"));
}

// Even hundreds of different large characters must not use up the memory, or damage other labels.
TEST_F(Labels, HundredsOfLargeCharactersUseLimitedMemory) {
    put(make<CCLabel>("Hail 邯郸", 40.f))->setPosition(100, 450);
    const auto corner = [&] { return look(stage.picture(), 0, 400, 250, 80); };
    const auto before = corner();
    char32_t next = 0x4e00;
    for (int line = 0; line < 60; ++line) {
        std::string text;
        // Writes each character as three bytes of UTF-8: 0x4e00 becomes e4 b8 80. As `next` is
        // never reset, the 60 lines use 600 different characters.
        for (int i = 0; i < 10; ++i, ++next)
            for (const char32_t byte : {0xe0 | next >> 12, 0x80 | (next >> 6 & 0x3f), 0x80 | (next & 0x3f)})
                text += char(byte);
        CCLabel* large = put(make<CCLabel>(text, 200.f));
        large->setPosition(400, 100);
        stage.frame();
        // Checked while the large label is still on the stage, when its characters are in use
        // together with those of the small one.
        if (line % 10 == 9) {
            EXPECT_EQ(corner(), before);
        }
        large->removeFromParent();
    }
    EXPECT_LE(Font::pageCount(), 16u);
}

TEST_F(Labels, LabelsInARowFollowEachOtherWithoutGaps) {
    std::vector<CCNode*> row;
    float width = 0;
    for (const char* text : {"Gold ", "1250", " 两"}) {
        row.push_back(make<CCLabel>(text, 17.f));
        width += row.back()->getContentSize().width;
    }
    layRow(row, {100, 50}, 0);
    EXPECT_EQ(row[0]->getPosition(), (CCPoint{100, 50}));
    EXPECT_EQ(row[2]->boundingBox().right(), 100 + width);
    // The width must be a whole number. Otherwise the next label would be shifted, because labels are drawn at whole
    // pixels.
    EXPECT_EQ(width, float(int(width)));
}

TEST_F(Labels, CharactersMissingFromAPictureFontTakeNoRoom) {
    Art art;
    art.write("digits.png", paint({"rrggbbww", "rrggbbww", "rrggbbww"}).toPng());
    // Each character has a cell of 2 by 3 pixels, counted from '0': red is 0, green 1, blue 2 and
    // white 3. The "x" has no cell, so "30x1" shows white, red and green, 6 pixels wide.
    CCLabelAtlas* strip = put(make<CCLabelAtlas>("30x1", "digits.png", 2, 3, '0'));
    EXPECT_EQ(strip->getContentSize(), (CCSize{6, 3}));
    EXPECT_EQ(look(stage.picture(), 400, 240, 6, 3)[1], "wwrrgg");
}

TEST_F(Labels, AFontFromAGeneratorAppearsWithItsOwnSpacing) {
    Art art;
    art.write("my digits.png", paint({"rrggbbww", "rrggbbww", "rrggbbww"}).toPng());
    // The lines differ on purpose: values with and without quotes, fields in another order, an
    // empty line and a file name with a blank.
    art.write("digits.fnt",
              "info face=\"Open Sans\" size=4 bold=1 charset=\"\" padding=0,0,0,0 spacing=1,1\r\n"
              "common lineHeight=5 base=4 scaleW=8 scaleH=3 pages=1 packed=0\r\n"
              "page id=0 file=\"my digits.png\"\r\n"
              "chars count=3\r\n"
              "char id=-1   x=2   y=0   width=2   height=3   xoffset=0   yoffset=0   xadvance=2   page=0  chnl=15\r\n"
              "char id=48   x=0   y=0   width=2   height=3   xoffset=0   yoffset=1   xadvance=3   page=0  chnl=15\r\n"
              "char xadvance=\"4\" yoffset=\"0\" xoffset=\"1\" height=\"3\" width=\"2\" y=\"0\" x=\"6\" id=\"51\"\r\n"
              "\r\n"
              "kernings count=1\r\n"
              "kerning first=48 second=51 amount=-1\r\n");
    CCLabelBMFont* label = put(make<CCLabelBMFont>("", "digits.fnt"));
    label->setAnchorPoint({0, 0});
    label->setString("0 3");  // the font has no blank
    // The 0 advances by 3 and the 3 by 4, while the blank adds nothing: 7 in all. The 3 begins one
    // pixel after its place because of its `xoffset`, in column 4. The kerning is not applied
    // across the blank; otherwise it would begin in column 3.
    EXPECT_EQ(label->getContentSize(), (CCSize{7, 5}));
    EXPECT_EQ(look(stage.picture(), 400, 240, 7, 5),
              (std::vector<std::string>{"kkkkwwk", "rrkkwwk", "rrkkwwk", "rrkkkkk", "kkkkkkk"}));
}

// The design is stretched by different factors in width and height. The strokes of a letter must still be sharp: at
// most one grey pixel on each side.
TEST(LargeScreen, LettersAreSharpEvenInAStretchedPanel) {
    Stage stage({1280, 720});
    auto* panel = make<CCNode>();
    panel->setScale(1.6f, 1.5f);
    auto* label = make<CCLabel>("l-", 40.f);
    // Scaled, this is about (160.5, 151.05), so the label does not fall on whole pixels by itself.
    label->setPosition(100.3f, 100.7f);
    panel->addChild(label);
    stage.scene()->addChild(panel);
    const Picture screen = stage.picture();
    const CCRect letter = ink(screen);
    // This row lies near the top of the "l" and crosses its upright stroke. The column read next
    // lies near the right end and crosses the "-" from below.
    std::string across = look(screen, int(letter.origin.x), int(letter.top()) - 10, 20, 1)[0], up;
    for (const std::string& row : look(screen, int(letter.right()) - 5, int(letter.origin.y), 1, 40)) up += row;
    for (std::string* edge : {&across, &up}) {
        std::erase(*edge, 'k');
        EXPECT_GT(std::ranges::count(*edge, 'w'), 3) << *edge;
        EXPECT_LE(std::ranges::count(*edge, '?'), 2) << *edge;
    }
}

}  // namespace
