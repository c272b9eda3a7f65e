/*
 * Tests the older dialogs: finding one by its class name, the row of tabs at its top, closing
 * recorded dialogs and keeping touches from the dialog below. Two small pages are registered under
 * a tab each, so that tapping the tab can build its page. The fixture sets the global building
 * level and player data that decide which tabs appear, and resets the counter of closings, so its
 * tests start from known values.
 */
#include <gtest/gtest.h>

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCDialogBase2.h"

namespace {

struct GeneralsPage : CCDialogBase1 {
    GeneralsPage() { addLabel(this, "the generals", {400, 240}); }
};
struct MedalsPage : CCDialogBase1 {
    MedalsPage() { addLabel(this, "the medals", {400, 240}); }
};
const DialogTab<GeneralsPage> generals{Tab::Generals};
const DialogTab<MedalsPage> medals{Tab::Medals};
int closings = 0;
const DialogClosed counts{[] { ++closings; }};

struct OlderDialogs : testing::Test {
    OlderDialogs() {
        closings = 0;
        GlobelValue::buildings[0] = BuildingInfo{0, 0, 30};
        GlobelValue::charInfo = {};
    }
    ~OlderDialogs() override { GlobelValue::buildings[0].reset(); }
    CCDialogBase1* openGenerals(int z) {
        auto* page = addToScene(make<GeneralsPage>(), z);
        // DialogTabRow::make returns null for Tab(99), so the row must cope with an entry that has
        // no dialog.
        page->setDialogTopTag({Tab::Generals, Tab(99), Tab::Medals, Tab::GeneralRewards, Tab::Recruiting},
                              Tab::Generals);
        stage.frame();
        return page;
    }
    Stage stage;
};

// The game asks by its name whether a dialog is open, for example before it offers the same dialog again.
TEST(LargeScreen, AnOpenDialogIsFoundByItsName) {
    Stage stage({2400, 1080});
    addToScene(make<GeneralsPage>());
    EXPECT_TRUE(stage.shows("GeneralsPage"));
}

TEST_F(OlderDialogs, TheMedalsTabAppearsAtLevel30) {
    const Ref<CCNode> page = openGenerals(50);
    EXPECT_TRUE(stage.shows("Medals"));
    EXPECT_FALSE(stage.shows("Gift"));  // this tab appears after a certain campaign
    EXPECT_TRUE(stage.shows("Recruit"));
    page->removeFromParent();
    GlobelValue::buildings[0]->level = 29;
    openGenerals(50);
    EXPECT_FALSE(stage.shows("Medals"));
}

TEST_F(OlderDialogs, TheLegionsDialogHasOnlyOneTabForAPlayerWithoutALegion) {
    GlobelValue::charInfo.legionId = 7;
    EXPECT_EQ(CCDialogBase1::rowOf(Tab::Legions).size(), 5u);
    // The largest uint32_t, 4294967295, means that the player has no legion.
    GlobelValue::charInfo.legionId = uint32_t(-1);
    EXPECT_EQ(CCDialogBase1::rowOf(Tab::Legions), std::vector{Tab::Legions});
}

TEST_F(OlderDialogs, TappingATabReplacesTheOpenDialog) {
    openGenerals(60);
    stage.tap("Generals");  // the tab of the dialog that is already open
    EXPECT_TRUE(stage.shows("the generals"));
    stage.tap("Medals");
    EXPECT_TRUE(stage.shows("the medals"));
    EXPECT_FALSE(stage.shows("the generals"));
    // The new page takes over the z-order 60 of the page it replaces instead of the order that
    // dialogs get by default.
    EXPECT_EQ(stage.scene()->getChildren().back()->getZOrder(), 60);
    EXPECT_EQ(DialogTabRow::make(Tab(99)), nullptr);
    stage.tap("Generals");
    EXPECT_TRUE(stage.shows("the generals"));
    EXPECT_EQ(closings, 0);
    // Switching tabs has not run the DialogClosed callback. This tap closes the dialog without a
    // successor, and that counts once.
    stage.tap({769, 449});
    EXPECT_FALSE(stage.shows("the generals"));
    EXPECT_EQ(closings, 1);
}

TEST_F(OlderDialogs, DestroyRecordDlgsClosesOnlyTheRecordedDialogs) {
    openGenerals(50);
    CCDialogBase1::beginRecordDlg();
    addToScene(make<MedalsPage>());
    // This one closes itself while recorded, so destroyRecordDlgs later has to cope with a dialog
    // that has already gone.
    addToScene(make<MedalsPage>())->menuCloseCallback();
    stage.frame();
    CCDialogBase1::endRecordDlg();
    addToScene(make<GeneralsPage>());
    CCDialogBase1::destroyRecordDlgs();
    stage.frame();
    EXPECT_FALSE(stage.shows("the medals"));
    // The two pages left were opened before beginRecordDlg and after endRecordDlg.
    EXPECT_EQ(stage.scene()->getChildren().size(), 2u);
}

TEST_F(OlderDialogs, TapsOnATitledDialogDoNotReachTheDialogBelow) {
    openGenerals(50);
    auto* titled = addToScene(make<CCDialogBase2>());
    titled->setTitle("Trade");
    stage.frame();
    stage.tap("Medals");
    EXPECT_TRUE(stage.shows("the generals"));
    titled->menuCloseCallback();
    // The same tap now works, which proves that the titled dialog stopped the first one.
    stage.tap("Medals");
    EXPECT_TRUE(stage.shows("the medals"));
}

}  // namespace
