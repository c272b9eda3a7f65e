/*
 * Tests the boxes that ask the player a question or tell something: which answer reaches the
 * asking object, which texts appear, and at which z-order a box lies. Asker writes the answers it
 * gets into one string, so a test can compare their number and order at once. A large part
 * concerns time: a tap that follows another one too quickly, or hits a box that has just opened,
 * must not count, so the tests let the stage run before a repeated tap that is meant to count.
 */
#include <gtest/gtest.h>

#include "config/lookups/entries.h"
#include "engine/Screen.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "state/battles.h"
#include "state/campaign.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"
#include "ui/BackKey.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"
#include "ui/Dialog.h"
#include "ui/MyMenu.h"

namespace {

// A ticked check box turns "ok " into "ok+ ". The space after each word keeps several answers
// apart, as in "ok cancel ".
struct Asker : CCNode, OnOk, OnCancel, OnComfirm {
    std::string heard;
    void onOk(bool ticked) override { heard += ticked ? "ok+ " : "ok "; }
    void onCancel() override { heard += "cancel "; }
    void onComfirm() override { heard += "read "; }
};

struct MessageBoxes : testing::Test {
    Stage stage{{800, 480}};
    Asker* asker = add(stage.scene(), make<Asker>());
    // Opens the box, taps the named nodes in turn and returns what the asker heard. The box must
    // be gone after the last tap, so that tap has to be on a button that closes it.
    std::string answer(CCOKDialog* box, std::initializer_list<const char*> taps) {
        addToScene(box, 100);
        asker->heard.clear();
        for (const char* name : taps) {
            stage.run(0.4f);  // otherwise a tap where the player has tapped before could be ignored
            stage.tap(Stage::find(name).middle);
        }
        EXPECT_FALSE(stage.shows("CCOKDialog"));
        return asker->heard;
    }
};

TEST_F(MessageBoxes, TheDialogLearnsWhetherOkWasTappedAndTheCheckBoxTicked) {
    const char* again = "c206_1.png";
    EXPECT_EQ(answer(make<CCOKDialog>(asker, true), {"OK"}), "ok ");
    EXPECT_EQ(answer(make<CCOKDialog>(asker, true), {again, "OK"}), "ok+ ");
    EXPECT_EQ(answer(make<CCOKDialog>(asker, true), {again, again, "OK"}), "ok ");
    EXPECT_EQ(answer(make<CCOKDialog>(asker, false), {"OK"}), "ok ");
    // These forms report true for OK although nothing was ticked, so the answer is "ok+ ".
    EXPECT_EQ(answer(make<CCOKDialog>(asker, "one line", "and another"), {"OK"}), "ok+ ");
    EXPECT_EQ(answer(make<CCOKDialog>(asker, "Title", "Attack", "Flee"), {"Attack"}), "ok+ ");
    // Without setOnCancel the second button just closes the box, and the asker hears nothing.
    EXPECT_EQ(answer(make<CCOKDialog>(asker, "Title", "Attack", "Flee"), {"Flee"}), "");
    EXPECT_EQ(answer(make<CCOKDialog>(asker, false)->setOnCancel(asker)->setCancelStr("Never"), {"Never"}), "cancel ");
    EXPECT_EQ(answer(make<CCOKDialog>(nullptr, false), {"OK"}), "");
}

TEST_F(MessageBoxes, AskAgainIfThePriceHasRisenMeanwhile) {
    // The box is set up at a price of 50. At 60 it calls the second function instead of the asker.
    // At 50 or 40 the player pays no more than expected, so OK counts.
    for (const auto& [priceNow, heard] : {std::pair{60, "again "}, {50, "ok "}, {40, "ok "}}) {
        int price = 50;
        CCOKDialog* box = make<CCOKDialog>(asker, false);
        box->whilePriced([&price] { return price; }, [this] { asker->heard += "again "; });
        price = priceNow;
        EXPECT_EQ(answer(box, {"OK"}), heard) << priceNow;
    }
}

TEST_F(MessageBoxes, ADoubleTapOnOkDoesNotPressTheButtonBelowTheBox) {
    auto* below = add(stage.scene(), make<MyMenuNotPass>());
    add(below, makeButton({"c57"}, "below", White, 18, {}, {static_cast<OnCancel*>(asker), &OnCancel::onCancel}),
        {300, 155});
    addToScene(make<CCOKDialog>(asker, false), 100);
    // The first tap hits OK and closes the box, so the second one lands on the button below. It
    // comes too soon and is dropped, while the same tap 0.4 seconds later gives "cancel ".
    for (int taps = 0; taps < 2; ++taps) stage.tap({300, 155});
    EXPECT_EQ(asker->heard, "ok ");
    stage.run(0.4f);
    stage.tap({300, 155});
    EXPECT_EQ(asker->heard, "ok cancel ");
}

TEST_F(MessageBoxes, ADoubleTapOnAButtonDoesNotConfirmTheBoxThatItOpens) {
    const auto open = [this](CCObject*) { addToScene(make<CCOKDialog>(asker, false), 100); };
    add(add(stage.scene(), make<MyMenuNotPass>()), makeButton({"c57"}, "Pay", White, 18, {}, open), {300, 170});
    for (int taps = 0; taps < 2; ++taps) stage.tap({300, 160});
    EXPECT_EQ(asker->heard, "");
    stage.run(0.3f);
    stage.tap({300, 160});
    EXPECT_EQ(asker->heard, "ok ");
}

// The player taps on one spot twice a second, and a question opens there by itself.
TEST_F(MessageBoxes, ATapDoesNotAnswerAQuestionThatHasJustOpenedUnderTheFinger) {
    stage.hasFinger = true;
    for (const float before : {0.05f, 0.2f}) {  // seconds from the opening to the next tap
        stage.tap({300, 155});
        // With 0.05 the box opens 0.35 seconds after the last tap and 0.05 seconds before the
        // next. The pause between the taps is 0.4 seconds in both rounds, so it is the age of the
        // box, not the pace of the taps, that makes the tap fail.
        stage.run(0.4f - before);
        addToScene(make<CCOKDialog>(asker, false), 100);
        stage.run(before);
        stage.tap({300, 155});
        EXPECT_EQ(asker->heard, "") << before;
        stage.run(0.4f);
        stage.tap({300, 155});
        EXPECT_EQ(std::exchange(asker->heard, ""), "ok ") << before;
        stage.run(0.4f);
    }
}

TEST_F(MessageBoxes, FourOrMoreTapsASecondDoNotAnswerAQuestionInItsFirstSecond) {
    stage.hasFinger = true;
    for (const int tapsASecond : {4, 5}) {
        const auto tapFor = [&](int seconds) {
            for (int taps = 0; taps < seconds * tapsASecond; ++taps) {
                stage.tap({300, 155});
                // At 4 taps a second a tap has to start every 0.25 seconds. The tap itself uses up
                // 7 frames, so only the rest is waited.
                stage.run(1.f / float(tapsASecond) - 7 / stage.framesPerSecond);  // the tap has taken 7 frames
            }
        };
        // The tapping is already under way when the box opens. In the box's first second nothing
        // may be answered. In the next second one tap gets through, and the later ones find no
        // box.
        tapFor(1);
        addToScene(make<CCOKDialog>(asker, false), 100);
        tapFor(1);
        EXPECT_EQ(asker->heard, "") << tapsASecond;
        tapFor(1);
        EXPECT_EQ(std::exchange(asker->heard, ""), "ok ") << tapsASecond;
    }
}

TEST_F(MessageBoxes, FourQuickTapsOnAButtonDoNotConfirmTheBoxThatItOpens) {
    stage.hasFinger = true;
    const auto open = [this](CCObject*) { addToScene(make<CCOKDialog>(asker, false), 100); };
    add(add(stage.scene(), make<MyMenuNotPass>()), makeButton({"c57"}, "Pay", White, 18, {}, open), {300, 170});
    for (int taps = 0; taps < 4; ++taps) stage.tap({300, 160}), stage.run(0.04f);
    EXPECT_EQ(asker->heard, "");
}

TEST_F(MessageBoxes, TwoTapsASecondAnswerTwoQuestionsInARow) {
    stage.hasFinger = true;
    // The first box reports to this function, which writes nothing into heard. So the single "ok "
    // comes from the second box and proves that both taps counted.
    const auto askAgain = [this](bool) { addToScene(make<CCOKDialog>(asker, false), 100); };
    addToScene(make<CCOKDialog>(askAgain, false), 100);
    for (int taps = 0; taps < 2; ++taps) stage.run(0.4f), stage.tap({300, 155});
    EXPECT_EQ(asker->heard, "ok ");
}

TEST(RealFinger, ADoubleTapOnThePayButtonDoesNotConfirmTheBoxThatOpens) {
    for (const CCSize screen : {CCSize{800, 480}, CCSize{2400, 1080}}) {
        Stage stage(screen);
        auto* asker = add(stage.scene(), make<Asker>());
        const auto open = [asker](CCObject*) { addToScene(make<CCOKDialog>(asker, false), 100); };
        auto* dialog = addToScene(make<Dialog>());
        add(add(dialog, make<MyMenuNotPass>()), makeButton({"c57"}, "Pay", White, 18, {}, open), {300, 170});
        stage.hasFinger = true;
        stage.tapTwice(stage.placeOf("Pay"));
        EXPECT_EQ(asker->heard, "") << screen.width;
        stage.run(0.3f);
        stage.tap("OK");
        EXPECT_EQ(asker->heard, "ok ") << screen.width;
    }
}

TEST_F(MessageBoxes, OnlyTheUpperOfTwoBoxesReactsToTaps) {
    addToScene(make<CCOKDialog>(asker, false)->setOnCancel(asker), 100);
    addToScene(make<CCComfirmDialog>(asker), 100);
    // The point {500, 155} is on the lower box's Cancel button. A tap there has no effect until
    // the upper box has been closed at {400, 170}.
    stage.tap({500, 155});
    EXPECT_EQ(asker->heard, "");
    stage.tap({400, 170});
    stage.tap({500, 155});
    EXPECT_EQ(asker->heard, "read cancel ");
}

TEST_F(MessageBoxes, TapsBesideABoxDoNotReachTheScreenBelow) {
    auto* below = add(stage.scene(), make<MyMenuNotPass>());
    add(below, makeButton({"c57"}, "below", White, 18, {}, {static_cast<OnCancel*>(asker), &OnCancel::onCancel}),
        {60, 60});
    for (bool titled : {false, true}) {
        addToScene(titled ? make<CCComfirmDialog>(asker, "notice") : make<CCComfirmDialog>(asker), 100);
        // The tap on the button beside the box comes to nothing. The same tap works at the end,
        // when no box is open, so the button itself is in order.
        stage.tap("below");
        stage.tap("OK");
        stage.run(0.4f);
    }
    EXPECT_EQ(asker->heard, "read read ");
    stage.tap("below");
    EXPECT_EQ(asker->heard, "read read cancel ");
}

TEST_F(MessageBoxes, ABoxCanStillBeClosedEvenIfItsDialogIsGone) {
    addToScene(make<CCOKDialog>(asker, false), 100);
    // The box has to cope with an asker that has left the scene. answer() can't be used here,
    // because it reads the asker after the taps.
    asker->removeFromParent();
    stage.frame();
    stage.tap("OK");
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(MessageBoxes, AConfirmationDialogNamesThePrice) {
    // Strings such as "cancel" are keys of game texts and appear as "Cancel". The last argument of
    // costNotice1 chooses the currency: 3 gives "3 shop points", while 4 has no name and gives the
    // bare number. buyNotice joins two prices with a comma, so 7 and 5 become "7 gold,5 shop
    // points".
    struct {
        CCOKDialog* box;
        std::vector<std::string> says;
    } cases[] = {
        {make<CCOKDialog>(asker, false)->costNotice(20),
         {"Ending the wait costs ", "20 gold", "Do you want to go on?"}},
        {make<CCOKDialog>(asker, false)->costNoticeExt("cancel", 5),
         {"Cancel", "Ending the wait costs ", "5 gold", "Do you want to go on?"}},
        {make<CCOKDialog>(asker, false)->costNotice1("cancel", 3, 3),
         {"Cancel", "3 shop points", "Do you want to go on?"}},
        {make<CCOKDialog>(asker, false)->costNotice1("cancel", 3, 4), {"Cancel", "3", "Do you want to go on?"}},
        {make<CCOKDialog>(asker, false)->buyNotice("cancel", 7, "", "notice", 5, "dialog.shop.integral"),
         {"Cancel", "7 gold,5 shop points", "Notice"}},
        {make<CCOKDialog>(asker, false)->buyNoticeExt("notice", "cancel", 7),
         {"Notice", "Cancel", "7 gold", "Do you want to go on?"}},
    };
    for (auto& [box, says] : cases) {
        addToScene(box, 100);
        const auto texts = stage.texts();
        EXPECT_EQ(std::vector(texts.begin() + 1, texts.end() - 2), says);  // without the title and the two buttons
        box->removeFromParent();
    }
}

TEST_F(MessageBoxes, AnItemsNameHasTheColourOfItsQuality) {
    addToScene(make<CCOKDialog>(asker, false)->setItemOp("lk.appiont.text1", 3, "lk.appiont.text2"), 100);
    EXPECT_EQ(Screen::findText("[Dragon halberd]").node->getColor(), (ccColor3B{0xff, 0x99, 0}));
}

TEST_F(MessageBoxes, AfterATeamBattleTheRewardOfThePlayersTeamIsListed) {
    GlobelValue::accinfo.roleName = "Zhao";
    GlobelValue::army = CCDataTools::getGeneralInfo(1);
    GroupBattleData battle;
    battle.attackerTeams = {{"Sun"}, {"Cao"}, {"Liu"}};
    // The part after the comma doesn't matter: "Zhao,4" matches the role name "Zhao". The rewards
    // of the attacking teams come first, so after 3 of them the first defending team has index 3.
    battle.defenderTeams = {{"Zhao,4"}, {"Zhao"}};
    battle.rewards.resize(5);
    // Kind 1 gives "Silver*500" and kind 4 "Prestige*20". Kind 99 has no name and is left out of
    // the text. The last 5 appears as "merit*5".
    battle.rewards[3] = {1, {{1, 500}, {99, 1}, {4, 20}}, 1, 5};
    auto saidBy = [&](std::shared_ptr<GroupBattleData> record) {
        GlobelValue::groupBattleData = std::move(record);
        const Ref<CCNode> box = addToScene(make<CCComfirmDialog>()->showGroupBattleReward(), 100);
        auto texts = stage.texts();
        box->removeFromParent();
        return std::vector(texts.begin() + 1, texts.end() - 1);
    };
    const std::string army = GlobelValue::army.text("name");
    EXPECT_EQ(saidBy(std::make_shared<GroupBattleData>(battle)),
              (std::vector<std::string>{"You have beaten [", army, "]", "Result: Silver*500  Prestige*20  merit*5 ",
                                        "and an item: ", "[Bronze sword]"}));
    // Now the rewards end at index 2, so there is none at index 3 for the player's team, and the
    // box must stay empty instead of reading past the end.
    battle.rewards.resize(3);
    EXPECT_TRUE(saidBy(std::make_shared<GroupBattleData>(battle)).empty());
    EXPECT_TRUE(saidBy(nullptr).empty());
}

struct Page : CCLayer, Widgets {};

TEST_F(MessageBoxes, AConfirmationNoLongerAppearsAfterItsCheckBoxWasTicked) {
    auto* screen = add(stage.scene(), make<Page>());
    int agreed = 0;
    const auto count = [&] { ++agreed; };
    const auto answered = [&](const char* button) {
        stage.tap(button);
        stage.run(0.4f);
        return std::exchange(agreed, 0);
    };
    stage.scene()->reorderChild(screen, 200);
    screen->ask("Leave?", count);
    EXPECT_GT(stage.scene()->getChildren().back()->getZOrder(), 200);
    EXPECT_EQ(answered("Cancel"), 0);
    screen->ask("Leave?", count);
    EXPECT_EQ(answered("OK"), 1);

    // Ticks are kept by CostNotice in a global, so one left by another test would keep the box
    // from opening.
    GlobelValue::isHasCostNotice.clear();
    screen->askOnce(CostNotice::ArenaCoolDown, count)->costNotice(10);
    EXPECT_EQ(answered("c206_1.png") + answered("OK"), 1);
    // The player has ticked "don't ask again", so no box opens.
    screen->askOnce(CostNotice::ArenaCoolDown, count)->costNotice(10);
    EXPECT_EQ(std::exchange(agreed, 0), 1);
    // The tick counts for ArenaCoolDown alone. This notice still opens a box, and nothing is
    // agreed to until the player answers.
    screen->askOnce(CostNotice::EtchingUpgrade, count)->costNotice(10);
    EXPECT_EQ(agreed, 0);
    screen->removeFromParent();
    stage.frame();
    EXPECT_EQ(answered("OK"), 0);
}

TEST_F(MessageBoxes, ADoubleTapBuysOnceEvenIfNoConfirmationIsNeeded) {
    auto* page = add(stage.scene(), make<Page>());
    const auto buy = [&](CCObject*) {
        page->askOnce(CostNotice::Drink, [this] { asker->heard += "ok "; })->setOnCancel(asker);
    };
    add(add(page, make<MyMenuNotPass>()), makeButton({"c57"}, "Buy", White, 18, {}, buy), {300, 170});
    // As if the player had ticked the box before: askOnce now agrees at once without opening one.
    GlobelValue::isHasCostNotice[CostNotice::Drink] = true;
    const auto tapsApart = [&](float seconds) {
        asker->heard.clear();
        for (int taps = 0; taps < 4; ++taps) stage.tap("Buy"), stage.run(seconds);
        stage.run(0.5f);
        return asker->heard;
    };
    // The pause is measured from the last tap, not from the last one that counted. The third tap
    // comes at least 0.4 seconds after the first, yet it is dropped too. The listener given to
    // setOnCancel hears of each dropped tap.
    EXPECT_EQ(tapsApart(0.2f), "ok cancel cancel cancel ");
    EXPECT_EQ(tapsApart(0.4f), "ok ok ok ok ");  // these taps are too slow for a double tap, so each one counts
    // Calls without a tap, for example by automatic actions, must not be ignored as double taps.
    stage.tap("Buy"), stage.tap("Buy"), asker->heard.clear();
    for (int steps = 0; steps < 3; ++steps) buy(nullptr);
    EXPECT_EQ(asker->heard, "ok ok ok ");
    GlobelValue::isHasCostNotice.clear();
}

TEST_F(MessageBoxes, ABoxNeverOpensBehindItsScreen) {
    auto* screen = add(stage.scene(), make<Page>(), {}, 50);
    const auto orderOf = [](const char* box) { return Screen::find(box).node->getZOrder(); };
    // Forty wide letters need more than the 445 units that a wrapped text gets, so the two ways of
    // showing it differ in width.
    const std::string text(40, 'W');
    screen->tell(text, OneLine, 55);
    EXPECT_EQ(orderOf("CCComfirmDialog"), 55);
    EXPECT_GT(Stage::find(text).size.width, 445);
    stage.tap("OK");
    // The requested z-order of 40 is too low, because the screen has 50 and would hide the box. So the box gets 51.
    screen->tell(text, WrappedInBox, 40);
    EXPECT_EQ(orderOf("CCComfirmDialog"), 51);
    EXPECT_EQ(Stage::find(text).size.width, 445);
    stage.tap("OK");
    GlobelValue::isHasCostNotice.clear();
    screen->askOnce(CostNotice::GuestSearch, nullptr, {.z = 2048, .checkBox = "wifeandson.nonoitce222"});
    EXPECT_EQ(orderOf("CCOKDialog"), 2048);
    EXPECT_TRUE(stage.shows(game_str("wifeandson.nonoitce222")));
}

TEST_F(MessageBoxes, ADialogWhosePicturesAreMissingClosesWithAMessage) {
    struct Needy : Dialog {
        Needy() {
            // The picture doesn't exist, so the second function has to run: giveUp(55) closes the
            // dialog and leaves a message at z-order 55.
            buildWith(
                {"UI/nowhere.png"}, [] { ADD_FAILURE() << "built"; }, [this] { giveUp(55); });
        }
    };
    const Weak<Dialog> dialog = addToScene(make<Needy>());
    ASSERT_TRUE(stage.until([&] { return !dialog; }));
    EXPECT_EQ(Screen::findText(game_str("download.texttext1")).node->getParent()->getZOrder(), 55);
}

TEST_F(MessageBoxes, PressingBackTwiceAsksOnlyOnceWhetherToLeave) {
    const Ref<CCNode> key = add(stage.scene(), make<BackKey>());
    for (int i = 0; i < 2; ++i) CCDirector::shared().backKey();
    EXPECT_EQ(std::ranges::count(stage.texts(), "Do you want to leave the game?"), 1);
    stage.tap("Cancel");
    key->removeFromParent();
    CCDirector::shared().backKey();
    EXPECT_FALSE(stage.shows("CCOKDialog"));
}

TEST_F(MessageBoxes, EmptyLinesOfAMessageTakeNoRoom) {
    addToScene(make<CCOKDialog>(asker, false)->setStrs({"one", "", "three"}, {Red, Red, Green}, 18), 100);
    EXPECT_EQ(Stage::find("one").middle, (CCPoint{400, 310}));
    // The two lines are 310 - 275 = 35 apart, with no gap for the empty one. Colours still go by
    // the original index, so "three" is green.
    EXPECT_EQ(Stage::find("three").middle, (CCPoint{400, 275}));
    EXPECT_EQ(Screen::find("three").node->getColor(), Green);
}

// The dialog that gets touches first must lie above the others. Otherwise the player couldn't see it.
TEST_F(MessageBoxes, TheDialogThatGetsTouchesFirstIsOnTop) {
    struct Open : Dialog {
        explicit Open(int priority = 0) : Dialog(0, 0, priority) {}
    };
    const auto orderOf = [](CCNode* node) { return addToScene(node)->getZOrder(); };
    EXPECT_EQ(orderOf(make<Open>()), 50);
    addToScene(make<Open>(), 58);
    // A new dialog gets at least the z-order of the open dialogs, here 58 instead of 50. A plain
    // node stays at 50.
    EXPECT_EQ(orderOf(make<Open>()), 58);
    EXPECT_EQ(orderOf(make<CCComfirmDialog>()), 58);
    EXPECT_EQ(orderOf(make<CCNode>()), 50);
    // Because of its priority, `first` gets touches before later dialogs, so it must stay above them.
    CCNode* first = addToScene(make<Open>(-130), 58);
    for (const int z : {50, 58, 70}) {
        // A requested 50 is raised to 58, and 70 is kept. To stay above a dialog at 70, `first` is
        // raised as well, and a message box opened afterwards gets 70 too.
        EXPECT_EQ(addToScene(make<Open>(), z)->getZOrder(), std::max(z, 58));
        // Only the message box lies above `first`, not the new dialog.
        EXPECT_EQ(stage.scene()->getChildren().rbegin()[1], first);
    }
    EXPECT_EQ(orderOf(make<CCComfirmDialog>()), 70);
}

// A question gets touches before a dialog that opens later. So the dialog must not hide it.
TEST_F(MessageBoxes, AMessageBoxStaysVisibleWhenAnotherDialogOpens) {
    struct News : Dialog {};
    for (const int z : {50, 2000}) {
        addToScene(make<CCOKDialog>(asker, false)->setStr("first"), 50);
        addToScene(make<CCComfirmDialog>(asker)->setStr("second"), 50);
        const Ref<CCNode> news = addToScene(make<News>(), z);
        EXPECT_EQ(news->getZOrder(), z);
        const auto& layers = stage.scene()->getChildren();
        EXPECT_TRUE(dynamic_cast<CCComfirmDialog*>(layers.back()));
        EXPECT_TRUE(dynamic_cast<CCOKDialog*>(layers[layers.size() - 2]));
        // The second box lies on top, so its "read " comes before the "ok " of the first.
        for (int i = 0; i < 2; ++i) {
            stage.tap("OK");
            stage.run(0.4f);
        }
        EXPECT_EQ(std::exchange(asker->heard, ""), "read ok ");
        news->removeFromParent();
    }
}
TEST_F(MessageBoxes, AMessageBoxAppearsAboveTheBeginnersGuide) {
    struct Guide : CCLayer {
        Guide() { setTouchEnabled(true); }
    };
    CCNode* before = addToScene<CCNode>(make<CCComfirmDialog>());
    CCNode* guide = addToScene<CCNode>(make<Guide>(), 1010);
    CCNode* after = addToScene<CCNode>(make<CCComfirmDialog>());
    const auto& layers = stage.scene()->getChildren();
    // The box from before the guide has been lifted above it, and the two boxes keep the order in
    // which they opened.
    EXPECT_EQ(std::vector(layers.end() - 3, layers.end()), (std::vector{guide, before, after}));
}

}  // namespace
