/*
 * Tests how panels place labels and react to buttons, and how placeholders in game texts are
 * filled. The label test compares a panel made without arguments to one made with a width and a
 * z-order. The button test registers its pictures first, then reads back which one is visible
 * while it touches the buttons.
 */
#include "ui/Widgets.h"

#include <gtest/gtest.h>

#include "support/Stage.h"

namespace {

struct Panel : CCLayer, Widgets {
    using Widgets::Widgets;
    void OnClick(int tag) override { clicked = tag; }
    int clicked = 0;
};

void drawFrames(std::initializer_list<const char*> names) {
    for (const char* name : names) {
        auto* texture = make<CCTexture>(Picture{40, 20, Pixels(40 * 20 * 4)});
        SpriteFrameCache::shared().add(make<CCSpriteFrame>(texture, CCRect{0, 0, 40, 20}), name);
    }
}

// Returns the x coordinates of the beginning and the end of a text. The box of its label may be wider.
std::pair<float, float> extent(const CCLabel* label, CCTextAlignment alignment) {
    const float text = make<CCLabel>(label->getString(), label->getFontSize())->getContentSize().width;
    const CCRect box = label->boundingBox();
    // This needs left, centre and right to be 0, 1 and 2: none, half or all of the spare width
    // goes before the text. In a box 700 wide that begins at -250, a right-aligned text 40 wide
    // starts at 410 and ends at 450.
    const float left = box.origin.x + (box.size.width - text) * float(alignment) / 2;
    return {left, left + text};
}

TEST(Widgets, ALeftAlignedTextStartsAtItsPositionOnlyInOlderDialogs) {
    const Stage stage;
    auto* older = add(stage.scene(), make<Panel>());
    auto* newer = add(stage.scene(), make<Panel>(700.f, 5));
    auto ends = [](Panel* panel, CCTextAlignment alignment) {
        return extent(panel->addLabel(panel, "Arena", {100, 50}, White, alignment, 16), alignment);
    };
    EXPECT_EQ(ends(older, AlignLeft).first, 100);
    EXPECT_EQ(ends(older, AlignRight).second, 100);
    // The label's box is 700 wide around x = 100, so it reaches from -250 to 450.
    EXPECT_EQ(ends(newer, AlignLeft).first, 100 - 350);
    EXPECT_EQ(ends(newer, AlignRight).second, 100 + 350);
    EXPECT_NEAR(ends(older, AlignCentre).first, ends(newer, AlignCentre).first, 0.5f);
    EXPECT_EQ(newer->getChildren().back()->getZOrder(), 5);
}

TEST(Widgets, AButtonShowsItsPressedAndDisabledPictures) {
    Stage stage{{800, 480}};
    drawFrames({"c68_1.png", "c68_2.png", "c68_3.png", "c200_1.png", "c201_1.png"});
    auto* panel = add(stage.scene(), make<Panel>());
    auto* menu = add(panel, make<CCMenu>());
    // A name with a count stands for numbered pictures, here c68_1.png to c68_3.png; the third is
    // for the disabled state.
    auto* numbered = panel->addTextBtn(menu, {7, {"c68", 3}, "", {100, 100}});
    auto* written = panel->addTextBtn(menu, {8, {"c200_1.png", "c201_1.png"}, "", {300, 100}});
    auto shown = [](const CCMenuItem* item) {
        for (const CCNode* child : item->getChildren())
            if (child->isVisible() && !child->pictureName().empty()) return child->pictureName();
        return std::string();
    };
    stage.touchDown({300, 100});
    EXPECT_EQ(shown(written), "c201_1.png");
    stage.touchUp({300, 100});
    EXPECT_EQ(panel->clicked, 8);
    EXPECT_EQ(shown(written), "c200_1.png");

    numbered->setEnabled(false);
    EXPECT_EQ(shown(numbered), "c68_3.png");
    stage.tap({100, 100});
    // Still 8 from the other button, not 7: a disabled button reports no click.
    EXPECT_EQ(panel->clicked, 8);
}

TEST(GameText, PlaceholdersAreReplacedByTheGivenValues) {
    CCDataTools::setGameString("test.cool", "{0} min {1} s, {10} {0}");
    EXPECT_EQ(game_str("test.cool", 3, "15"), "3 min 15 s, {10} 3");
    // Inserted values are not searched again, so the {1} in Zhao{1} stays. The empty second value
    // leaves two spaces.
    EXPECT_EQ(game_str("test.cool", "Zhao{1}", ""), "Zhao{1} min  s, {10} Zhao{1}");
    EXPECT_EQ(game_str("test.missing", 1), "");
}

}  // namespace
