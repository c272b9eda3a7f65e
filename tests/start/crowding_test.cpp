/*
 * Checks crowdedTexts(), which reports texts that are hard to read, one per line. The first test
 * fills an empty dialog from a table of small drawing functions and compares the report with the
 * one complaint that is expected, or with none. It does so in two window sizes and removes the
 * dialog after each case. The second test lays one dialog above another to see which of them is
 * searched. The order of calls within a drawing function matters, because what is added later
 * covers what came before.
 */
#include "start/Crowding.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/CCScrollView.h"
#include "support/Stage.h"
#include "ui/ChatSprite.h"
#include "ui/Dialog.h"

namespace {

struct Crowd : Dialog {
    // A plain function pointer is enough for the tables as long as their lambdas capture nothing.
    // It is called after the dialog has joined the scene.
    static Crowd* open(void (*fill)(Crowd&)) {
        auto* dialog = addToScene(make<Crowd>(), 50);
        fill(*dialog);
        return dialog;
    }
    void write(const char* text, CCPoint at) { addLabel(this, text, at); }
    void writeInBox(const char* text, CCPoint at, CCTextAlignment side) {
        addMultiLineLabel(this, text, {300, 100}, at, White, side, 18, Middle);
    }
    void button(const char* caption) { add(this, makeButton({"c208"}, caption, White, 18, {}, nullptr), {400, 240}); }
    void picture(const char* name) { add(this, makeSprite(name), {400, 240}); }
    void writeInList(const char* text, CCScrollView::Direction direction) {
        auto* list = add(this, make<CCScrollView>(CCSize{100, 100}));
        list->setDirection(direction);
        addLabel(list, text, {50, 50});
    }
    void line(float stretch) { addSprite(this, "UI/a/oneline.png", {400, 239.5f})->setScaleX(stretch); }
    void dim() { add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 150}, 800.f, 480.f)); }
};

TEST(CrowdedTexts, TheSearchFindsOnlyTextsThatAreHardToRead) {
    const struct {
        const char* complaint;  // a part of the only line that is reported, or "" if nothing may be reported
        void (*fill)(Crowd&);
    } cases[] = {
        {"", [](Crowd& d) { d.button("Buy"); }},
        {"", [](Crowd& d) { d.button("Buy"), d.button("Sell"); }},
        {"sticks out of c208_1.png (98x38)", [](Crowd& d) { d.button("Buy all there is"); }},
        {"sticks out of UI/a/a129.png",
         [](Crowd& d) {
             d.picture("UI/a/a129.png"), d.write("Far to the right", {470, 240});
         }},
        {"leaves the screen",
         [](Crowd& d) {
             // The middle is 5 units from the right edge of the 800 units, so a text wider than 10
             // crosses it.
             d.write("Silver", {795, 240});
         }},
        {"lies under \"9300\" at 420,24",
         [](Crowd& d) {
             d.write("Silver", {400, 240}), d.write("9300", {420, 240});
         }},
        {"lies under c208_1.png",
         [](Crowd& d) {
             // The button is 98 wide around x = 400, so it begins at 351. The text has its middle
             // at 345, and its right end disappears under the button, which is added later.
             d.write("Silver", {345, 240}), d.button("");
         }},
        {"is cut by its list", [](Crowd& d) { d.writeInList("The Yellow Turbans", CCScrollView::Vertical); }},
        {"", [](Crowd& d) { d.writeInList("The Yellow Turbans", CCScrollView::Horizontal); }},
        {"",
         [](Crowd& d) {
             // A label made of dashes may cross a number, even if both have the same middle.
             d.write("250", {400, 240}), d.write("----", {400, 240});
         }},
        {"",
         [](Crowd& d) {
             add(&d, CCDataTools::getChatSprite({{"", "Well &12 fought", ""}}, 18, {}, 600, 3), {100, 240});
         }},
        {"",
         [](Crowd& d) {
             // The line is stretched by 4 here and by 20 in the next case; nothing else differs.
             // Only the long one is reported.
             d.write("2700", {400, 240}), d.line(4);
         }},
        {"lies under UI/a/oneline.png",
         [](Crowd& d) {
             d.write("2700", {400, 240}), d.line(20);
         }},
        {"",
         [](Crowd& d) {
             // Here the picture lies under the text. Even when narrowed to 0.4 of its width, it
             // doesn't count as a frame that the text sticks out of.
             addSpriteFrame(&d, "b52_2.png", {400, 240})->setScaleX(0.4f), d.write("used once", {400, 240});
         }},
        // Nothing is reported if a text lies in a frame with a hole, has its own shadow, or only overlaps with the
        // empty part of another label. A card or a dark layer may hide texts on purpose.
        {"",
         [](Crowd& d) {
             d.write("Silver", {400, 240}), d.picture("UI/a/a141.png"), d.write("Gold", {400, 240});
         }},
        {"",
         [](Crowd& d) {
             d.write("12", {400, 240}), d.picture("d473.png");
         }},
        {"",
         [](Crowd& d) {
             d.write("Silver", {400, 240}), d.write("Silver", {401, 239});
         }},
        {"",
         [](Crowd& d) {
             // Both boxes are 300 wide and lie at the same place, but their letters stand at
             // opposite ends.
             d.writeInBox("A", {400, 240}, AlignLeft), d.writeInBox("B", {400, 240}, AlignRight);
         }},
        {"",
         [](Crowd& d) {
             d.write("Silver", {400, 240}), d.dim(), d.write("Gold", {400, 240});
         }},
    };
    // The second window stretches the 800x480 layout by 1.6 and 1.5. Sizes and positions in the
    // complaints, such as 98x38, must be the same in both windows, so they have to be given in
    // units of the layout.
    for (const CCSize window : {CCSize{800, 480}, CCSize{1280, 720}}) {
        const Stage stage(window);
        for (const auto& [complaint, fill] : cases) {
            Crowd* dialog = Crowd::open(fill);
            const std::string list = crowdedTexts();
            EXPECT_EQ(std::ranges::count(list, '\n'), *complaint ? 1 : 0) << complaint << ": " << list;
            // An empty complaint is found in any string, so for those cases the count above is the
            // real check.
            EXPECT_NE(list.find(complaint), list.npos) << complaint << ": " << list;
            dialog->removeFromParent();
        }
    }
}

TEST(CrowdedTexts, TheSearchLooksOnlyAtTheTopmostDialog) {
    const Stage stage;
    Crowd::open([](Crowd& d) { d.button("Buy all there is"); });
    Crowd* above = Crowd::open([](Crowd& d) { d.write("Silver", {400, 240}); });
    EXPECT_EQ(crowdedTexts(), "");
    // Now the lower dialog is the topmost visible one, and its long caption is reported.
    above->setVisible(false);
    EXPECT_NE(crowdedTexts(), "");
}

}  // namespace
