/*
 * Checks which touches count as a press in the different menus, and what stays highlighted
 * afterwards. Most tests use `Bench`, which puts two buttons on a simulated stage and writes each
 * press into a string, so that order and repetition can be compared at once. The tests for double
 * taps build their own buttons, because the result there depends on how a button looks, when it
 * appears and how much time `Stage::run` lets pass. Waits of 0.4 seconds between steps make the
 * next tap start afresh.
 */
#include <gtest/gtest.h>

#include "engine/CCAction.h"
#include "support/Stage.h"
#include "ui/CheckBox.h"
#include "ui/Dialog.h"
#include "ui/IconGrid.h"
#include "ui/MyMenu.h"
#include "ui/ScrolledChoices.h"
#include "ui/Widgets.h"

namespace {

// A menu with two buttons, each 100 points wide: A at x = 200, B at x = 400. `pressed` lists all presses, and what
// `note` returns for each.
template <class Menu>
struct Bench {
    // The order of these members matters: the buttons are made last, since `button` adds them to
    // the menu, which in turn needs the stage's scene.
    Stage stage{{800, 480}};
    Menu* menu = add(stage.scene(), make<Menu>());
    std::string pressed;
    std::string (*note)(Menu*) = [](Menu*) { return std::string(); };
    CCMenuItem *a = button('A', 200), *b = button('B', 400);

    CCMenuItem* button(char name, float x) {
        // `note` is looked up and called during the press. A test can therefore replace it later,
        // and it sees the menu's state at that moment. The callback holds the address of this
        // object, so a `Bench` must not be copied or moved.
        auto* item = make<CCMenuItem>([this, name](CCObject*) { pressed += name + note(menu); });
        item->setContentSize({100, 40});
        return add(menu, item, {x, 100});
    }
    // Touches down at the first point, moves through all points and lifts at the last. The list
    // must hold at least one point.
    void drag(std::initializer_list<CCPoint> way) {
        stage.touchDown(*way.begin());
        for (CCPoint at : way) stage.touchMove(at);
        stage.touchUp(*(way.end() - 1));
    }
};

TEST(MyMenu, NothingIsPressedIfTheFingerMovesTooFar) {
    Bench<MyMenu> bench;
    // The limit is 10 points along each axis, not the distance: this move is about 14 points long
    // and still presses, while 10.5 points sideways do not.
    bench.drag({{200, 100}, {210, 110}});
    EXPECT_EQ(bench.pressed, "A");
    bench.drag({{200, 100}, {210.5f, 100}, {200, 100}});  // the finger returns, but it has moved too far
    EXPECT_EQ(bench.pressed, "A");
    EXPECT_FALSE(bench.a->isSelected());

    // If the system cancels a drag, the next tap must still work.
    bench.stage.touchDown({200, 100});
    bench.stage.touchMove({200, 150});
    TouchDispatcher::shared().cancelled(0);
    bench.stage.tap({400, 100});
    EXPECT_EQ(bench.pressed, "AB");

    bench.stage.touchDown({400, 100});
    EXPECT_EQ(bench.menu->getOnSelectItem(), bench.b);
    // Setting the flag while the finger is down suppresses the press, although the finger itself
    // has not moved.
    bench.menu->setIsMoved(true);
    bench.stage.touchUp({400, 100});
    EXPECT_EQ(bench.pressed, "AB");
}

TEST(MyMenu, PassesTouchesOnSoThatTheListBelowCanScroll) {
    struct List : CCLayer {
        int touches = 0;
        List() { setTouchEnabled(true); }
        void ccTouchesBegan(const CCSet&) override { ++touches; }
    };
    // Takes the bench by reference, because the callbacks of its buttons point into it.
    auto reaching = [](auto&& bench) {
        auto* list = add(bench.stage.scene(), make<List>());
        bench.stage.tap({200, 100});
        EXPECT_EQ(bench.pressed, "A");
        return list->touches;
    };
    // The list gets the touch although the button is pressed too. The other two menus keep the
    // touch for themselves.
    EXPECT_EQ(reaching(Bench<MyMenu>()), 1);
    EXPECT_EQ(reaching(Bench<MyMenuNotPass>()), 0);
    EXPECT_EQ(reaching(Bench<MyMenuHighProperty>()), 0);
}

TEST(MyMenu, ATapOnAButtonDoesNotCountTowardsADoubleTapOnTheMap) {
    struct Map : CCLayer, DoubleTapZoom {
        bool tapPending = true;
        void forgetTap() override { tapPending = false; }
    };
    Bench<MyMenu> bench;
    auto* map = add(bench.stage.scene(), make<Map>());
    // This reference keeps the menu alive between its removal from the scene and its new place
    // below the map.
    const Ref<MyMenu> menu = bench.menu;
    menu->removeFromParent();
    add(map, menu.get());
    // A drag of 30 points presses nothing, so the map must still remember its earlier tap. Only a
    // real press makes it forget.
    bench.drag({{200, 100}, {230, 100}});
    EXPECT_TRUE(map->tapPending);
    bench.stage.tap({200, 100});
    EXPECT_FALSE(map->tapPending);
}

// Three buttons appear one after the other in the same place. The last two look the same. A double tap may only press a
// second button if it looks like the first one.
TEST(MyMenu, ADoubleTapDoesNotPressADifferentButtonThatAppears) {
    Stage stage{{800, 480}};
    auto* menu = add(stage.scene(), make<MyMenuNotPass>());
    std::string pressed;
    std::vector<CCMenuItem*> buttons;
    // `number` is taken before the new button enters the list, so the buttons get 0, 1 and 2. A
    // press shows just the next button, and after the last one none is left.
    for (const char* caption : {"Accept", "Give up", "Give up"})
        buttons.push_back(add(menu,
                              makeButton({"c57"}, caption, White, 18, {},
                                         [&, number = buttons.size()](CCObject*) {
                                             pressed += to_str(number);
                                             for (size_t i = 0; i < buttons.size(); ++i)
                                                 buttons[i]->setVisible(i == number + 1);
                                         }),
                              {200, 100}));
    buttons[1]->setVisible(false);
    buttons[2]->setVisible(false);
    // In the first round, button 0 gives way to one with another caption, so the second tap is
    // ignored. In the second round, button 1 gives way to its twin, and the tap presses 2 as well.
    for (const char* expected : {"0", "012"}) {
        stage.tap({200, 100});
        stage.run(0.1f);
        stage.tap({200, 100});
        EXPECT_EQ(pressed, expected);
        stage.run(0.4f);
    }
}

// A button joins a queue. When the reply arrives, a button that leaves the queue replaces it. Only their pictures
// differ.
TEST(MyMenu, QuickTapsDuringAWaitDoNotPressTheButtonThatTheReplyBrings) {
    // With pauses of 0.04 seconds, the last tap may meet the new button but follows too closely on
    // the others. At 0.4 seconds the second tap counts as a new one. At 0.23 seconds exactly one
    // of the two later taps may get through.
    struct {
        const char* name;
        int taps;
        float pause, wait;  // in seconds
        const char* pressed;
    } cases[] = {
        {"four quick taps", 4, 0.04f, 0.1f, "Join "},
        {"two taps a second", 2, 0.4f, 0.1f, "Join Leave "},
        {"three taps a second", 3, 0.23f, 0.1f, "Join Leave "},
    };
    for (const auto& [name, taps, pause, wait, expected] : cases) {
        Stage stage{{800, 480}};
        stage.hasFinger = true;
        auto* menu = add(stage.scene(), make<MyMenuNotPass>());
        std::string pressed;
        // Declared before it is made, because `replace` refers to it and `ask`, which starts
        // `replace`, is the callback of this very button.
        CCNode* join = nullptr;
        CCNode* leave =
            add(menu, makeButton({"c58"}, "", White, 18, {}, [&](CCObject*) { pressed += "Leave "; }), {200, 100});
        leave->setVisible(false);
        const auto replace = [&] { join->setVisible(false), leave->setVisible(true); };
        const auto ask = [&](CCObject*) {
            if (!pressed.empty()) return;  // the game is still waiting for the reply
            pressed = "Join ";
            // The reply is played by an action on the menu, so it arrives in the stage's own time
            // while the taps go on.
            menu->runAction(Do::sequence({Do::wait(wait), Do::call(replace)}));
        };
        join = add(menu, makeButton({"c57"}, "", White, 18, {}, ask), {200, 100});
        for (int i = 0; i < taps; ++i) stage.tap({200, 100}), stage.run(pause);
        EXPECT_EQ(pressed, expected) << name;
    }
}

TEST(MyMenu, AnAnimatedButtonReactsToEachOfThreeTapsASecond) {
    Stage stage{{800, 480}};
    stage.hasFinger = true;
    int pressed = 0;
    CCMenuItem* button = add(add(stage.scene(), make<MyMenuNotPass>()),
                             makeButton({"c57"}, "Dig", White, 18, {}, [&](CCObject*) { ++pressed; }), {200, 100});
    std::vector<CCSpriteFrame*> frames;
    for (const char* name : {"c47_1.png", "c48_1.png", "c52_1.png"})
        frames.push_back(SpriteFrameCache::shared().find(name));
    // Both a child and the button's own picture keep changing. A comparison of looks must not take
    // the button for a different one between two taps, or some of the six would be lost.
    const auto play = [&](CCNode* sprite) {
        sprite->runAction(Do::forever(Do::animate(make<CCAnimation>(frames), 0.7f)));
    };
    play(add(button, makeSprite("c47_1.png")));
    play(static_cast<CCMenuItemSprite*>(button)->getLook(CCMenuItemSprite::Normal));
    for (int taps = 0; taps < 6; ++taps) stage.tap({200, 100}), stage.run(0.23f);
    EXPECT_EQ(pressed, 6);
}

TEST(MyMenu, ADoubleTapOnACheckBoxTicksItOnlyOnce) {
    Stage stage{{800, 480}};
    auto* dialog = addToScene(make<Dialog>());
    int taps = 0;
    const auto fill = [](IconGrid& grid) { grid.addCell(makeSprite("c202_1.png"), makeSprite("c202_1.png")); };
    IconGrid::replace(nullptr, dialog, {.view = {100, 200, 400, 100}}, fill, [&](int) { ++taps; });
    CCMenuItem* box = nullptr;
    // The callback reads `box` only when it is tapped, after this assignment.
    box = addCheckBox(*dialog, add(dialog, make<MyMenu>()), {1, "c206", "", {600, 100}},
                      [&] { tick(box, !isTicked(box)); });
    stage.frame();
    // Two quick taps on a cell of the grid both count, unlike those on the check box.
    stage.tapTwice(stage.placeOf("c202_1.png"));
    EXPECT_EQ(taps, 2);
    stage.run(0.4f);
    stage.tapTwice({600, 100});
    // A second press would have removed the tick again.
    EXPECT_TRUE(isTicked(box));
}

TEST(MyMenu, ADoubleTapDoesNotPressAButtonInTheDialogThatItOpens) {
    Stage stage{{800, 480}};
    std::string pressed;
    // Each call opens a further dialog with its own menu and a button in the same place, so the
    // second tap lands exactly where the new button is.
    const auto addButton = [&](const char* caption, const Callback<CCObject*>& then) {
        auto* menu = add(addToScene(make<Dialog>()), make<MyMenu>());
        add(menu, makeButton({"c57"}, caption, White, 18, {}, then), {200, 100});
    };
    addButton("Army", [&](CCObject*) {
        pressed += "Army ";
        addButton("Attack", [&](CCObject*) { pressed += "Attack "; });
    });
    stage.tap({200, 100});
    stage.run(0.1f);
    // The tap is 5 points beside the first and comes too early for the new dialog. After another
    // 0.4 seconds the same place works.
    stage.tap({205, 100});
    EXPECT_EQ(pressed, "Army ");
    stage.run(0.4f);
    stage.tap({200, 100});
    EXPECT_EQ(pressed, "Army Attack ");
}

// A finger that chooses may move sideways by up to 10 points. On this screen, which is three times as wide as the
// layout, these are 30 pixels.
TEST(ScrolledChoices, ATapThatMovesSlightlyStillChoosesAnItemOnALargeScreen) {
    Stage stage{{2400, 1080}};
    int chosen = 0;
    auto* item = make<CCMenuItem>([&](CCObject*) { ++chosen; });
    item->setContentSize({600, 300});
    // The item is placed in pixels, while touches are given in points of the layout: x = 400
    // becomes 1200, and y = 240 becomes 540, as 1080 / 480 is 2.25.
    add(add(stage.scene(), make<ScrolledChoices>()), item, {1200, 540});
    // 8 points are 24 pixels and choose the item. 12 points are 36 pixels, so the count must stay
    // at 1.
    for (const float points : {8.f, 12.f}) {
        stage.touchDown({400, 240});
        stage.touchMove({400 + points, 240});
        stage.touchUp({400 + points, 240});
        EXPECT_EQ(chosen, 1) << points;
    }
}

// Lists can highlight a row with `selected()`. A touch that presses nothing must not take this highlight away.
template <class Menu>
static void expectHighlightStays() {
    Bench<Menu> bench;
    bench.a->selected();
    bench.drag({{200, 100}, {200, 150}, {200, 300}});
    EXPECT_TRUE(bench.a->isSelected());
    // The finger crosses the other button before it leaves. That button may not keep a highlight,
    // and the first must get its own back.
    bench.drag({{200, 100}, {400, 100}, {400, 300}});
    EXPECT_TRUE(bench.a->isSelected());
    EXPECT_FALSE(bench.b->isSelected());
    bench.stage.touchDown({200, 100});
    // A cancelled touch has to restore the highlight in the same way as one that ends outside.
    TouchDispatcher::shared().cancelAll();
    EXPECT_TRUE(bench.a->isSelected());
    EXPECT_EQ(bench.pressed, "");
}
TEST(MyMenu, ATouchThatPressesNothingLeavesTheSelectedRowHighlighted) {
    expectHighlightStays<MyMenu>();
    expectHighlightStays<MyMenuNotPass>();
    expectHighlightStays<MyMenuLongPress>();
}

TEST(MyRadioMenu, TheSelectedButtonStaysSelectedUntilAnotherIsTapped) {
    Bench<MyRadioMenu> bench;
    bench.stage.tap({200, 100});
    EXPECT_TRUE(bench.a->isSelected());
    // Touching B and sliding off chooses nothing, so the selection goes back to A.
    bench.drag({{400, 100}, {400, 300}});
    EXPECT_TRUE(bench.a->isSelected());
    EXPECT_FALSE(bench.b->isSelected());
    bench.stage.tap({400, 100});
    EXPECT_FALSE(bench.a->isSelected());
    EXPECT_TRUE(bench.b->isSelected());
    EXPECT_EQ(bench.menu->getOnSelectItem(), bench.b);
    EXPECT_EQ(bench.pressed, "AB");

    // The callback can undo the choice.
    bench.note = [](MyRadioMenu* menu) { return menu->resetMenu(), std::string("!"); };
    bench.stage.tap({200, 100});
    EXPECT_FALSE(bench.a->isSelected());
    EXPECT_FALSE(bench.b->isSelected());
}

TEST(MyTouchEventMenu, PressesAButtonWhenAFingerTouchesItAndAgainWhenItLifts) {
    Bench<MyTouchEventMenu> bench;
    bench.note = [](MyTouchEventMenu* menu) { return std::string(menu->getIsTouchBegin() ? "+" : "- "); };
    bench.stage.touchDown({200, 100});
    EXPECT_EQ(bench.pressed, "A+");
    bench.stage.touchUp({200, 100});
    // If the finger lifts over no button, the end is reported for the button where it began. If it
    // lifts over another, that one gets it, hence "A+B- ".
    bench.drag({{200, 100}, {300, 300}});
    bench.drag({{200, 100}, {400, 100}});
    EXPECT_EQ(bench.pressed, "A+A- A+A- A+B- ");
}

// The menu calls a button's callback when a finger touches the button, and again when the touch ends. The second call
// must come even if no release of the finger is reported.
TEST(MyTouchEventMenu, ReportsTheEndOfATouchEvenIfTheMenuIsRemoved) {
    for (const bool isClosed : {false, true}) {
        Bench<MyTouchEventMenu> bench;
        bench.note = [](MyTouchEventMenu* menu) { return std::string(menu->getIsTouchBegin() ? "+" : "- "); };
        bench.stage.touchDown({200, 100});
        // The touch ends either because the menu leaves the scene or because touches are switched
        // off for a moment.
        if (isClosed)
            bench.menu->removeFromParent();
        else
            TouchDispatcher::shared().setEnabled(false), TouchDispatcher::shared().setEnabled(true);
        // The finger's later release must not report the end a second time.
        bench.stage.touchUp({200, 100});
        EXPECT_EQ(bench.pressed, "A+A- ") << isClosed;
    }
}

TEST(MyMenuLongPress, HoldingAButtonForASecondCountsAsALongPress) {
    Bench<MyMenuLongPress> bench;
    bench.note = [](MyMenuLongPress* menu) {
        return std::string(menu->getIsLong() ? "long " : menu->getIsReleaseLong() ? "released " : " ");
    };
    // Holds a finger on button A, or moves it to `to` first, and returns only the presses of this
    // touch.
    auto hold = [&](float seconds, CCPoint to = {200, 100}) {
        bench.pressed.clear();
        bench.stage.touchDown({200, 100});
        bench.stage.touchMove(to);
        bench.stage.run(seconds);
        bench.stage.touchUp(to);
        return bench.pressed;
    };
    // Long presses are off at first, so even 1.1 seconds give an ordinary press.
    EXPECT_EQ(hold(1.1f), "A ");
    bench.menu->setNeedLong(true);
    EXPECT_EQ(hold(0.5f), "A ");
    EXPECT_EQ(hold(0.9f), "A ");  // the time is counted from this touch, not from the previous one
    // The lift after a long press adds no ordinary press.
    EXPECT_EQ(hold(1.1f), "Along ");
    // 15 points are too far, which rules out the long press as well as the ordinary one.
    EXPECT_EQ(hold(1.1f, {215, 100}), "");
    bench.menu->setIsNeedRelseaseLong(true);
    // With this setting a long press calls back twice: once when the time is reached and once at
    // the lift. A short tap afterwards is ordinary again.
    EXPECT_EQ(hold(1.1f), "Along Areleased ");
    EXPECT_EQ(hold(0.1f), "A ");
}

}  // namespace
