/*
 * Checks the layer that turns pages by swiping, and some small helpers for buttons and labels. The
 * fixture builds three pages of 800 points, a mark for each and a listener, and its `swipe`
 * performs a whole gesture and waits until the page has settled. Pages are numbered from 1, and
 * the layer moves left by 800 points per page.
 */
#include <gtest/gtest.h>

#include "support/Stage.h"
#include "ui/CCScrollLayer.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/Widgets.h"

namespace {

struct Reader : CCNode, OnPageMoved {
    std::vector<int> heard;
    void onPageMoved(int page) override { heard.push_back(page); }
};

struct Pages : testing::Test {
    // The stage comes first, because the members after it are added to its scene.
    Stage stage{{800, 480}};
    Reader* reader = add(stage.scene(), make<Reader>());
    CCScrollLayer* pages =
        add(stage.scene(), CCScrollLayer::layerWithLayers({make<CCLayer>(), make<CCLayer>(), make<CCLayer>()}, 0));
    Pages() {
        for (int i = 0; i < 3; ++i) pages->pageMarks.push_back(add(stage.scene(), make<CCNode>()));
        pages->setPageMoveListener(reader);
    }
    int swipe(float from, float to) {
        stage.touchDown({from, 240});
        stage.touchMove({to, 240});
        stage.touchUp({to, 240});
        stage.run(0.4f);
        // After each swipe the layer must rest exactly on a page, whether or not it was turned:
        // page 3 lies at -1600.
        EXPECT_EQ(pages->getPosition(), (CCPoint{-800 * float(pages->getCurrentPage() - 1), 0}));
        return pages->getCurrentPage();
    }
};

TEST_F(Pages, ASwipeOverAThirdOfTheWidthTurnsThePage) {
    EXPECT_EQ(swipe(700, 200), 1);  // nothing happens until the area for swipes is set
    pages->setLayerRect({100, 0, 700, 480});
    // A third of 800 is about 266.7 points, so 266 are too few and 267 turn the page.
    EXPECT_EQ(swipe(700, 434), 1);
    EXPECT_EQ(swipe(700, 433), 2);
    EXPECT_EQ(swipe(700, 200), 3);
    // There is no page after the third. The next swipe starts at x = 50, left of the area, and is
    // ignored.
    EXPECT_EQ(swipe(700, 200), 3);
    EXPECT_EQ(swipe(50, 700), 3);
    EXPECT_EQ(swipe(200, 700), 2);
    // The listener hears only real changes, not swipes that leave the page as it was.
    EXPECT_EQ(reader->heard, (std::vector{2, 3, 2}));
    EXPECT_TRUE(pages->pageMarks[1]->isVisible());
    EXPECT_FALSE(pages->pageMarks[2]->isVisible());
}

TEST_F(Pages, ThePageMovesAlongWithTheFinger) {
    pages->setLayerRect({0, 0, 800, 480});
    pages->moveToPage(2, false);
    EXPECT_EQ(pages->getPosition().x, -800);
    stage.touchDown({400, 240});
    stage.touchMove({350, 200});
    // The layer follows the finger sideways by 50 points from -800 and ignores the 40 points
    // downwards.
    EXPECT_EQ(pages->getPosition(), (CCPoint{-850, 0}));
    TouchDispatcher::shared().cancelled(0);
    // The cancelled drag has not changed the current page, so the next one is the third.
    pages->moveToNextPage();
    stage.run(0.4f);
    EXPECT_EQ(pages->getPosition().x, -1600);
}

TEST_F(Pages, ASecondFingerDoesNotDisturbASwipe) {
    pages->setLayerRect({100, 0, 700, 480});
    stage.touchDown({700, 240});
    stage.touchMove({600, 240});
    // The second finger starts once outside the area for swipes and once inside it. Neither may
    // move the page from where the first finger holds it.
    for (const CCPoint other : {CCPoint{50, 50}, {300, 50}}) {
        stage.touchDown(other, 1);
        stage.touchMove(other + CCPoint{20, 0}, 1);
        stage.touchUp(other, 1);
        EXPECT_EQ(pages->getPosition().x, -100);
    }
    stage.touchUp({300, 240});
    stage.run(0.4f);
    EXPECT_EQ(pages->getPosition().x, -800);
}

// A dialog is scaled to the screen. Its pages must neither overlap nor outrun the finger.
TEST(PagesOfADialog, OnEachScreenTheNextPageFollowsTheFinger) {
    for (const CCSize screen : {CCSize{2400, 1080}, {480, 320}}) {
        Stage stage{screen};
        CCNode* dialog = add(stage.scene(), make<CCNode>());
        scaleToScreen(dialog);
        auto* next = make<CCLayer>();
        CCScrollLayer* pages = add(dialog, CCScrollLayer::layerWithLayers({make<CCLayer>(), next}, 0));
        pages->setLayerRect({0, 0, 800, 480});
        stage.touchDown({700, 240});
        stage.touchMove({500, 240});  // a quarter of the screen
        // The drag covers 200 of 800 points, so the next page must begin at three quarters of the
        // screen: at 1800 of 2400 pixels, and at 360 of 480.
        EXPECT_FLOAT_EQ(next->convertToScreen({}).x, screen.width * 3 / 4);
    }
}

TEST(SmallWidgets, GetButtonItemPlacesAButtonByItsTopLeftCorner) {
    const Stage stage;
    auto* button = CDialogButtonWidget::getButtonItem({"c57"}, "Go", 3, 4, 22);
    EXPECT_EQ(button->getAnchorPoint(), TopLeft);
    // The offset of 3 and 4 counts from the button's middle, although the button itself is
    // anchored at its corner.
    EXPECT_EQ(button->getChildByTag(10)->getPosition(), (middle(button) + CCPoint{3, 4}));
    EXPECT_EQ(CDialogButtonWidget::getSCButtonItem({"c57"}, "Go", 22, Red)->getAnchorPoint(), Middle);

    CCNode* row = CCMutableLabel::create({{"one", "0xFFff00"}, {"two", "yellow"}});
    const CCNode *one = row->getChildren()[0], *two = row->getChildren()[1];
    EXPECT_EQ(one->boundingBox().right(), two->boundingBox().origin.x);
    EXPECT_EQ(one->getPosition(), CCPointZero);
    EXPECT_EQ(one->getColor(), Yellow);
    // "yellow" is not a hexadecimal number, and such a colour gives black.
    EXPECT_EQ(two->getColor(), Black);

    CDialogProPertyWidget property;
    property.setSprite("UI/a/a141.png", 18, 48, 37);
    property.setPropertyValue("+5");
    // The last argument of `setSprite` is the distance of the value from the picture's middle, so
    // the picture is set first.
    EXPECT_EQ(property.getPropertyValue()->getPosition(), (middle(property.getSprite()) + CCPoint{37, 0}));
    // An animation without frames is not created, so callers must expect null.
    EXPECT_EQ(CDialogButtonWidget::createAnimal(0, "loading_"), nullptr);
    EXPECT_EQ(CDialogButtonWidget::createAnimal(12, "loading_")->frames.size(), 12u);
}

}  // namespace
