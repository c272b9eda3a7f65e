/*
 * Drives amount inputs, the box that asks for an amount, and sliders with taps, typing and drags
 * on a `Stage`, and compares what they show with what they report to their callbacks. The tests of
 * the input open a fresh dialog for each case, and `heard` holds the amount reported last. The
 * tests of the box use a dialog that counts the clicks that reach it. The slider test builds a
 * dialog for each way to grip the knob.
 */
#include <gtest/gtest.h>

#include "support/Stage.h"
#include "ui/AmountBox.h"
#include "ui/Dialog.h"
#include "ui/MyMenu.h"
#include "ui/Slider.h"

namespace {

struct Amounts : testing::Test {
    static constexpr CCPoint Field{200, 280}, PlusAt{460, 280}, MinusAt{540, 280}, MostAt{630, 280},
        OutsideTheField{400, 400};
    Stage stage;
    Dialog* dialog = nullptr;
    AmountInput* amount;
    TextFieldTTFDefaultTest* field;
    int heard = -1;

    void open(const AmountInput::Rules& rules, std::optional<int> start) {
        // Removes the dialog of the previous case, so that its buttons at the same places can't
        // take the taps meant for the new one.
        if (dialog) dialog->removeFromParent();
        dialog = addToScene(make<Dialog>());
        amount = addAmountInput(dialog, rules, [this](int now) { heard = now; });
        field = amount->addField(dialog, {.at = Field, .touchArea = {100, 260, 200, 40}});
        auto* menu = add(dialog, make<MyMenuNotPass>());
        amount->addButton(menu, {AmountInput::Plus, "c63", "", PlusAt}, "d388.png");
        amount->addButton(menu, {AmountInput::Minus, "c63", "", MinusAt}, "-");
        amount->addButton(menu, {AmountInput::Most, "c62", "dialog.cg.text16", MostAt});
        if (start) amount->set(*start);
        stage.frame();
    }
    void type(const std::string& text) {
        stage.tap(Field);
        field->setText(text);
        stage.run(0.15f);
    }
};

TEST_F(Amounts, ThePlusAndMinusButtonsStopAtTheirLimits) {
    // `shown` has one amount for each press. In the first row, the second plus stops at 1599
    // instead of 2000, and the second minus at 0 instead of -401. If `least` is above `most`,
    // `most` wins. A button's own limit replaces the general one, so plus can pass `most` (5 to 7)
    // or stop before it (9 of 10). A press never pulls back an amount that is already past the
    // button's limit: minus leaves 0 at 0 though it stops at 1. In the last row, adding the whole
    // step would overflow an int.
    const struct {
        AmountInput::Rules rules;
        int start;
        std::string presses;
        std::vector<int> shown;
    } cases[] = {
        {{.most = 1599, .step = 1000}, 0, "++--m", {1000, 1599, 599, 0, 1599}},
        {{.least = 1, .most = 0}, 1, "+-m", {0, 0, 0}},
        {{.most = 7, .minusStopsAt = 1}, 2, "--", {1, 1}},
        {{.most = 7, .minusStopsAt = 1}, 0, "-+", {0, 1}},
        {{.least = 1, .most = 10, .plusStopsAt = 9}, 8, "++m+", {9, 9, 10, 10}},
        {{.most = 5, .plusStopsAt = 9}, 5, "++-m", {6, 7, 6, 5}},
        {{.most = 5, .mostStopsAt = 3}, 1, "m++", {3, 4, 5}},
        {{.most = INT32_MAX, .step = 1000}, INT32_MAX - 1, "+", {INT32_MAX}},
    };
    for (const auto& [rules, start, presses, shown] : cases) {
        open(rules, start);
        for (size_t i = 0; i < presses.size(); ++i) {
            stage.tap(presses[i] == '+' ? PlusAt : presses[i] == '-' ? MinusAt : MostAt);
            EXPECT_EQ(field->getText(), to_str(shown[i])) << presses << " " << i;
            EXPECT_EQ(heard, shown[i]);
        }
    }
}

TEST_F(Amounts, ATypedAmountAboveTheMaximumBecomesTheMaximum) {
    // "9999999999" doesn't fit into an int and must still count as too much. With `keepsTyped`,
    // the leading zeros of "007" stay, but "010" means ten, not octal eight, so it exceeds 9 and
    // is replaced.
    const struct {
        AmountInput::Rules rules;
        const char *typed, *shown;
        int value;
    } cases[] = {
        {{.most = 3}, "99", "3", 3},
        {{.most = 9}, "9999999999", "9", 9},
        {{.most = 9}, "007", "7", 7},
        {{.most = 9}, "", "0", 0},
        {{.least = 1, .most = 9, .check = AmountInput::EachFrame}, "", "1", 1},
        {{.most = 9, .keepsTyped = true}, "007", "007", 7},
        {{.most = 9, .keepsTyped = true}, "010", "9", 9},
    };
    for (const auto& [rules, typed, shown, value] : cases) {
        // No case expects 2, so the starting amount can't pass for a result.
        open(rules, 2);
        type(typed);
        EXPECT_EQ(field->getText(), shown) << typed;
        EXPECT_EQ(heard, value) << typed;
    }
}

TEST_F(Amounts, TheCorrectionOfATypedAmountCanWaitUntilTheTypingEnds) {
    open({.most = 30, .check = AmountInput::AfterTyping}, {});
    type("500");
    EXPECT_EQ(field->getText(), "500");
    EXPECT_EQ(heard, 30);  // the dialog already shows the price of what an OK button would buy
    stage.tap(OutsideTheField);
    EXPECT_EQ(field->getText(), "30");
    type("12");
    EXPECT_EQ(amount->value(), 12);  // an OK button can read the amount before the typing ends
    amount->setMost(5);
    // The lower maximum applies at once, without another frame and while the field is still being
    // edited.
    EXPECT_EQ(heard, 5);
}

TEST_F(Amounts, AnAmountSetAboveTheMaximumStaysUntilMinusIsPressed) {
    open({.most = 0}, {});
    amount->setFreely(1);
    // Plus neither raises the amount further nor pulls it back to the maximum of 0.
    stage.tap(PlusAt);
    EXPECT_EQ(amount->value(), 1);
    stage.tap(MinusAt);
    EXPECT_EQ(amount->value(), 0);
}

// A dialog with an amount box that begins with 1.
struct AmountBoxes : testing::Test {
    struct Asking : Dialog {
        int presses = 0;
        void OnClick(int) override { ++presses; }
    };
    static constexpr CCPoint Plus{464, 280}, Ok{288, 160}, Cancel{518, 160};
    Stage stage;

    Asking* open(Callback<int> chosen) {
        auto* dialog = addToScene(make<Asking>());
        addAmountBox(*dialog, {.most = 40}, nullptr, std::move(chosen))->inKhaki()->set(1);
        stage.run(0.5f);
        return dialog;
    }
};

TEST_F(AmountBoxes, OkClosesTheBoxBeforeTheCallbackGetsTheAmount) {
    int chosen = 0;
    // Starts as true, so that the test also fails if the callback never runs.
    bool wasOpen = true;
    open([&](int amount) { chosen = amount, wasOpen = stage.shows("AmountBox"); });
    stage.tap(Plus);
    stage.tap(Ok);
    EXPECT_EQ(chosen, 1 + 1);
    EXPECT_FALSE(wasOpen);
}

TEST_F(AmountBoxes, WithoutACallbackOkLeavesTheBoxOpen) {
    const Asking* dialog = open(nullptr);
    stage.tap(Ok);
    EXPECT_EQ(dialog->presses, 1);  // the dialog decides what happens
    EXPECT_TRUE(stage.shows("AmountBox"));
}

TEST_F(AmountBoxes, CancelClosesTheBox) {
    int chosen = 0;
    open([&](int amount) { chosen = amount; });
    stage.tap(Cancel);
    EXPECT_FALSE(stage.shows("AmountBox"));
    // The box begins with 1, so a call of the callback would have changed the 0.
    EXPECT_EQ(chosen, 0);
}

TEST_F(Amounts, AHeldPlusButtonRepeatsOnlyIfTheDialogAllowsIt) {
    for (const bool repeats : {true, false}) {
        open({.most = 100, .repeats = repeats}, 1);
        stage.touchDown(PlusAt);
        stage.run(1.05f);
        stage.touchUp(PlusAt);
        // A repeat that went on after the finger was lifted would raise the amount here. The hold
        // itself must add 11 with repeats, and 1 without.
        stage.run(0.5f);
        EXPECT_EQ(heard, repeats ? 12 : 2);
    }
}

// At 10 frames per second, a tap lasts a single frame. It must still add exactly 1 to the amount.
TEST_F(Amounts, EachTapOnPlusAddsOneEvenIfFramesAreLong) {
    stage.hasFinger = true;
    for (const float framesPerSecond : {60.f, 10.f}) {
        stage.framesPerSecond = framesPerSecond;
        // Repeats are on, so a tap mistaken for a held button would add more than one.
        open({.most = 100, .repeats = true}, 1);
        stage.tap(PlusAt);
        stage.tap(PlusAt);
        EXPECT_EQ(heard, 3) << framesPerSecond;
    }
}

TEST(Sliders, MoveOnlyIfTheFingerStartsOnTheKnob) {
    // The finger grabs the knob 5 points right of its middle, at 105, and moves by 100. `ByMoves`
    // and `WhereGrabbed` keep that offset and reach 200, while `UnderFinger` centres the knob at
    // 205. Then the finger overshoots to 400, the knob stops at 300, and the finger returns to
    // 250. `ByMoves` subtracts the 150 points from 300 and ends at 150, `WhereGrabbed` restores
    // the offset and ends at 245, and `UnderFinger` ends at 250.
    const struct {
        Slider::Grip grip;
        float afterFirstMove, onTheWayBack;
    } cases[] = {{Slider::ByMoves, 200, 150}, {Slider::WhereGrabbed, 200, 245}, {Slider::UnderFinger, 205, 250}};
    Stage stage({1600, 960});
    for (const auto& [grip, afterFirstMove, onTheWayBack] : cases) {
        auto* dialog = addToScene(make<Dialog>());
        CCSprite* fill = addSpriteFrame(dialog, "b10.png", {33, 100}, LeftMiddle);
        // The slider itself must bring the knob from 0 to `from`, or the grab at 105 wouldn't lead
        // to 200.
        CCSprite* knob = addSpriteFrame(dialog, "d1027.png", {0, 100});
        // Must be read before `addSlider`, which changes the width of the fill.
        const float empty = fill->getContentSize().width - 371;
        // Lies outside the shares from 0 to 1, so it shows that nothing was reported.
        float moved = -1;
        addSlider(dialog, {.knob = knob, .fill = fill, .from = 100, .to = 300, .cutOff = 371, .grip = grip},
                  [&](float share) { moved = share; });
        stage.frame();
        const auto on = [](float x) { return CCPoint{x, 100}; };
        stage.touchDown(on(150));
        stage.touchMove(on(250));
        stage.touchUp(on(250));
        EXPECT_EQ(moved, -1);

        stage.touchDown(on(105));
        stage.touchMove(on(205));
        EXPECT_NEAR(knob->getPosition().x, afterFirstMove, 0.01f);
        EXPECT_NEAR(fill->getContentSize().width, empty + afterFirstMove - 100, 0.01f);
        stage.touchMove(on(400));
        EXPECT_EQ(moved, 1);
        stage.touchMove(on(250));
        stage.touchUp(on(250));
        // The share is the knob's way from 100 divided by the length of 200, for example 0.25 at
        // 150.
        EXPECT_NEAR(moved, (onTheWayBack - 100) / 200, 0.001f);
        dialog->removeFromParent();
    }
}

}  // namespace
