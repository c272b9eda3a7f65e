/*
 * Checks who receives a touch and what a menu makes of it. The `TouchDispatcher` asks targeted
 * handlers in turn whether they claim a new touch, and sends its moves and its end to those that
 * did. Standard handlers get the touches that no targeted handler has kept for itself. The first
 * tests log these calls in one string, while the menu tests mostly compare the names that the
 * items' callbacks have added.
 */
#include <gtest/gtest.h>

#include "engine/CCLabel.h"
#include "engine/CCMenu.h"
#include "engine/CCSprite.h"
#include "support/Stage.h"

namespace {

class TouchTest : public testing::Test {
protected:
    // Logs its calls and answers a new touch with `claims`. `onBegan` runs before the answer, so a
    // test can change the dispatcher while it is still asking.
    struct Handler : CCTouchHandler {
        std::string& told;
        char name;
        bool claims;
        std::function<void()> onBegan = [] {};
        Handler(std::string& log, char itsName, bool takes) : told(log), name(itsName), claims(takes) {}
        void tell(const char* what) { told += std::string(1, name) + what + ' '; }
        bool ccTouchBegan(CCTouch*) override {
            tell("?");
            onBegan();
            return claims;
        }
        void ccTouchMoved(CCTouch*) override { tell("moved"); }
        void ccTouchEnded(CCTouch*) override { tell("ended"); }
        void ccTouchCancelled(CCTouch*) override { tell("cancelled"); }
        void ccTouchesBegan(const CCSet& touches) override { tell(touches.size() == 1 ? "all" : "none"); }
        void ccTouchesEnded(const CCSet&) override { tell("over"); }
    };

    Stage stage{{800, 480}};
    std::string told;
    TouchDispatcher& dispatcher = TouchDispatcher::shared();
    Handler a{told, 'a', true}, b{told, 'b', true}, c{told, 'c', true};
};

TEST_F(TouchTest, TheTargetedHandlerWithTheLowestPriorityNumberGetsTouchesFirst) {
    // `b` refuses the touch, so it goes on to `a`. `c` comes before `b`, because it was added
    // later with the same priority. Even with -500, the standard handler comes after the targeted
    // ones.
    b.claims = false;
    dispatcher.addStandard(&a, -500);
    dispatcher.addTargeted(&b, 0, true);
    dispatcher.addTargeted(&c, 0, false);
    dispatcher.addTargeted(&a, 1, false);
    dispatcher.addTargeted(&a, -5, true);  // has no effect, because `a` is already a targeted handler
    stage.touchDown({10, 10});
    EXPECT_EQ(told, "c? b? a? aall ");
    told.clear();
    stage.touchUp({10, 10});
    EXPECT_EQ(told, "cended aended aover ");
    told.clear();
    // Now `b` claims the touch and, having been added with `true`, keeps it from the handlers
    // after it. `a` is told nothing, neither as a targeted nor as a standard handler.
    b.claims = true;
    stage.touchDown({10, 10}), stage.touchUp({10, 10});
    EXPECT_EQ(told, "c? b? cended bended ");
}

TEST_F(TouchTest, AHandlerDeletedDuringATouchIsNotCalled) {
    auto gone = std::make_unique<Handler>(told, 'g', true);
    dispatcher.addTargeted(&a, 0, false);
    dispatcher.addTargeted(gone.get(), 1, false);
    // While `a` is being asked, `b` is added before it and the handler after it is deleted. The
    // running touch must reach neither of them. `b` is asked from the next touch on.
    a.onBegan = [&] {
        dispatcher.addTargeted(&b, -1, true);
        gone.reset();
    };
    stage.touchDown({10, 10});
    stage.touchMove({20, 10});
    dispatcher.remove(&a);
    stage.touchUp({20, 10});
    EXPECT_EQ(told, "a? amoved ");
    told.clear();
    stage.touchDown({10, 10});
    dispatcher.cancelled(0);
    EXPECT_EQ(told, "b? bcancelled ");
}

TEST_F(TouchTest, ACoveringDialogFollowsOnlyOneFingerAtATime) {
    dispatcher.addTargeted(&b, 1, false);
    // `b` is not asked at all, not even for the fingers that `a` ignores.
    dispatcher.addCovering(&a, 0);
    stage.touchDown({10, 10});
    stage.touchDown({300, 10}, 1);  // the first finger has only rested, so `a` now follows the second one
    stage.touchMove({320, 10}, 1);
    // The second finger has moved, so a third one no longer takes over. Of the three lifted
    // fingers, only the second one ends the touch for `a`.
    stage.touchDown({10, 200}, 2);
    stage.touchUp({10, 200}, 2);
    stage.touchUp({10, 10});
    stage.touchUp({300, 10}, 1);
    EXPECT_EQ(told, "a? acancelled a? amoved aended ");
}

TEST_F(TouchTest, AMovingFingerKeepsTheSameTouchObject) {
    struct Finger : CCTouchHandler {
        std::vector<CCTouch*> seen;
        bool ccTouchBegan(CCTouch* touch) override { return seen.push_back(touch), true; }
        void ccTouchMoved(CCTouch* touch) override {
            seen.push_back(touch);
            EXPECT_EQ(touch->getPreviousLocation(), (CCPoint{10, 20}));
            EXPECT_EQ(touch->getLocation(), (CCPoint{30, 40}));
        }
    } finger;
    dispatcher.addTargeted(&finger, 0, true);
    stage.touchDown({10, 20}, 3);
    stage.touchDown({500, 20}, 4);
    stage.touchMove({30, 40}, 3);
    // Stops the test if an entry is missing, because the next lines read by index: finger 3 down,
    // finger 4 down, finger 3 moved.
    ASSERT_EQ(finger.seen.size(), 3u);
    EXPECT_EQ(finger.seen[0], finger.seen[2]);
    EXPECT_NE(finger.seen[0], finger.seen[1]);
    stage.touchUp({30, 40}, 3);
    stage.touchUp({500, 20}, 4);
}

class MenuTest : public testing::Test {
protected:
    MenuTest() {
        // An item reaches 50 points to each side of its position: x 50 to 150 for the left one,
        // 250 to 350 for the right one. A finger at 200 is between them.
        for (CCMenuItem* item : {left, right}) item->setContentSize({100, 50});
        left->setPosition(100, 100);
        right->setPosition(300, 100);
        panel->addChild(menu);
        stage.scene()->addChild(panel);
    }
    CCMenuItem* item(const char* name) {
        return make<CCMenuItemSprite>(make<CCSprite>(), make<CCSprite>(), make<CCSprite>(),
                                      [this, name](CCObject*) { pressed += name; });
    }

    Stage stage{{800, 480}};
    std::string pressed;
    // Must stand before `menu`, which is built from both items, because members are initialised in
    // the order of their declaration.
    CCMenuItem *left = item("left "), *right = item("right ");
    CCMenu* menu = make<CCMenu>(std::initializer_list<CCMenuItem*>{left, right});
    CCNode* panel = make<CCNode>();
};

TEST_F(MenuTest, TheItemUnderTheLiftedFingerIsPressed) {
    stage.touchDown({100, 100});
    EXPECT_TRUE(left->isSelected());
    EXPECT_FALSE(left->getChildByTag(1)->isVisible());
    EXPECT_TRUE(left->getChildByTag(2)->isVisible());
    stage.touchMove({200, 100});
    EXPECT_FALSE(left->isSelected());
    stage.touchMove({300, 100});
    stage.touchUp({300, 100});
    EXPECT_EQ(pressed, "right ");
    stage.touchDown({100, 100});
    stage.touchMove({200, 100});
    stage.touchUp({200, 100});
    EXPECT_EQ(pressed, "right ");
}

TEST_F(MenuTest, AnItemThatIsRemovedUnderTheFingerIsNotPressed) {
    stage.touchDown({100, 100});
    left->removeFromParent();
    stage.touchUp({100, 100});
    stage.tap({300, 100});
    EXPECT_EQ(pressed, "right ");
}

TEST_F(MenuTest, ATapThatSlipsOntoTheNextItemPressesTheFirstOne) {
    // The items now meet at x = 150. The finger lands at 149, so a slip of a few points leads onto
    // the right item.
    right->setPosition(200, 100);
    stage.hasFinger = true;
    stage.tap({149, 100});
    EXPECT_EQ(pressed, "left ");
}

TEST_F(MenuTest, DisablingTheMenuReleasesTheHeldItem) {
    stage.touchDown({100, 100});
    menu->setTouchEnabled(false);
    EXPECT_FALSE(left->isSelected());
    stage.touchUp({100, 100});
    menu->setTouchEnabled(true);
    stage.tap({300, 100});
    EXPECT_EQ(pressed, "right ");
}

TEST_F(MenuTest, DisabledAndHiddenItemsCannotBePressed) {
    const struct {
        const char* name;
        std::function<void()> change, back;
    } cases[] = {{"disabled", [&] { left->setEnabled(false); }, [&] { left->setEnabled(true); }},
                 {"hidden", [&] { left->setVisible(false); }, [&] { left->setVisible(true); }},
                 {"below a hidden panel", [&] { panel->setVisible(false); }, [&] { panel->setVisible(true); }},
                 {"outside of the view",
                  [&] {
                      menu->setViewContent({100, 100}), menu->setViewPosition({100, 0});
                  },
                  [&] { menu->setViewContent({}); }}};
    for (const auto& one : cases) {
        one.change();
        // The tap must fail after `change` and work again after `back`. This shows that nothing
        // but the change has stopped it.
        stage.tap({100, 100});
        EXPECT_EQ(pressed, "") << one.name;
        one.back();
        stage.tap({100, 100});
        EXPECT_EQ(std::exchange(pressed, ""), "left ") << one.name;
    }
}

// The callback removes the panel, and with it the menu and the pressed item. The menu and the item must live until the
// callback has returned.
TEST_F(MenuTest, AButtonCanCloseItsOwnDialog) {
    left->setCallback([&](CCObject* sender) {
        panel->removeFromParent();
        // Uses `sender` after its panel has been removed. The second tap finds no item any more,
        // otherwise the result would be "77".
        pressed += std::to_string(static_cast<CCNode*>(sender)->getTag());
    });
    left->setTag(7);
    stage.tap({100, 100});
    stage.tap({100, 100});
    EXPECT_EQ(pressed, "7");
}

TEST_F(MenuTest, ALabelGrowsWhileItIsPressed) {
    auto* link = make<CCMenuItemLabel>(make<CCLabel>("link", 20.f), nullptr);
    link->setPosition(500, 100);
    // The growth multiplies the item's own scale: 2 * 1.2 = 2.4. Lifting the finger must bring
    // back 2, not 1.
    link->setScale(2);
    menu->addChild(link);
    stage.touchDown({500, 100});
    stage.run(0.2f);
    EXPECT_FLOAT_EQ(link->getScale(), 2.4f);
    stage.touchUp({500, 100});
    stage.run(0.2f);
    EXPECT_FLOAT_EQ(link->getScale(), 2);
}

}  // namespace
