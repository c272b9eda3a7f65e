/*
 * Tests widgets that explain things to the player: scrollable help texts, labels with one
 * character per line, pictures fitted to a size, and a grid of icons. Text positions are compared
 * with the measured size of the texts, so the checks don't depend on a certain font height.
 */
#include <gtest/gtest.h>

#include "engine/Screen.h"
#include "net/messages/character.h"
#include "support/Stage.h"
#include "ui/HelpText.h"
#include "ui/IconGrid.h"
#include "ui/VerticalLabel.h"

namespace {

TEST(HelpTexts, CanBeScrolledToTheirLastRule) {
    Stage stage;
    std::vector<std::string> lines;
    for (int i = 0; i < 25; ++i) lines.push_back("Rule " + to_str(i));
    addHelp(*addToScene(make<Dialog>()), {.panel = "UI/a/a654.png", .titleKey = "notice", .close = {768, 423}},
            {.view = {40, 60, 725, 340}, .paragraphs = lines, .at = {30, 10}, .width = 705, .gap = 4});
    stage.frame();
    const Screen::Item first = Stage::find("Rule 0");
    EXPECT_NEAR(first.middle.x - first.size.width / 2, 50, 0.1f);
    // The top of the view is at 60 + 340 = 400, and the first rule starts 10 below it.
    EXPECT_NEAR(first.middle.y + first.size.height / 2, 390, 0.1f);
    EXPECT_NEAR(first.middle.y - Stage::find("Rule 1").middle.y, first.size.height + 4, 0.1f);
    stage.touchDown({400, 70});
    stage.touchMove({400, 470});
    stage.touchUp({400, 470});
    // Gives the scrolling three seconds to come to rest. The last rule then ends 25 above the
    // view's lower edge at 60.
    stage.run(3);
    EXPECT_NEAR(Stage::find("Rule 24").middle.y - first.size.height / 2, 60 + 25, 0.5f);
    stage.tap({768, 423});
    EXPECT_FALSE(stage.shows("Rule 0"));
}

TEST(VerticalLabels, ShowOneCharacterPerLine) {
    Stage stage{{800, 480}};
    // Splits by characters, not by bytes: in UTF-8 these three take 1, 3 and 2 bytes.
    EXPECT_EQ(charactersOf("a貂é"), (std::vector<std::string>{"a", "貂", "é"}));
    add(stage.scene(), verticalLabelWithStrings(charactersOf("Wi"), 10, 20, Amber), {100, 300});
    const Screen::Item upper = Stage::find("W"), lower = Stage::find("i");
    EXPECT_EQ(upper.middle, (CCPoint{100, 300 - upper.size.height / 2}));
    // {100, 300} is the middle of the label's top edge, and the second character starts 10 below
    // the end of the first.
    EXPECT_EQ(lower.middle, (CCPoint{100, 290 - upper.size.height - lower.size.height / 2}));
}

TEST(Pictures, FillTheGivenSizeEvenIfTheyAreNotDownloadedYet) {
    const Stage stage;
    const auto shown = [&](const char* file, const Fit& fit) {
        return addPicture(stage.scene(), file, fit)->boundingBox().size;
    };
    const CCSize plain = shown("UI/a/a318.png", {});
    EXPECT_FLOAT_EQ(shown("UI/a/a318.png", {.scale = 0.5f}).width, plain.width / 2);
    EXPECT_NEAR(shown("UI/a/a318.png", {.size = {60, 50}}).height, 50, 0.01f);
    EXPECT_NEAR(shown("Image/not_fetched.png", {.size = {60, 50}, .placeholder = ""}).width, 60, 0.01f);

    IconGrid* grid = IconGrid::replace(
        nullptr, stage.scene(),
        {.view = {0, 0, 400, 300}, .columns = 2, .iconScale = 0.75f, .frameScale = 1.2f, .first = CCPoint{18, -5}},
        [](IconGrid& cells) {
            for (int i = 0; i < 4; ++i) cells.addCell(makeSprite("d756.png"), makeSprite("d756.png"));
        },
        nullptr);
    grid->choose(3);
    // With 2 columns, icon 3 is in the second column and second row, one step of 85 to the right
    // and one of 90 down from `first`.
    EXPECT_EQ(grid->cellAt(3)->getPosition(), (CCPoint{18 + 85, -5 - 90}));
    EXPECT_EQ(grid->cellAt(3)->getScale(), 0.75f);
    EXPECT_EQ(Screen::find("d473.png").node->getScale(), 1.2f);
}

}  // namespace
