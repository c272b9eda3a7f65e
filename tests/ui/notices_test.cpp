/*
 * Checks the short messages that appear over a scene: notices that stack and expire, the counter
 * for the fight force, texts for rewards, red dots and tips. The tests trigger a message, let the
 * stage run and then look up texts and pictures on the screen by their content. Positions are
 * mostly in points of an 800 by 480 layout, whatever the screen's size. Several functions read the
 * global game state, so tests that change it put it back at the end.
 */
#include <gtest/gtest.h>

#include "config/CCDataTools.h"
#include "engine/Screen.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "state/activities.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"
#include "support/tables.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCSuspensionLayer.h"
#include "ui/tellForceChange.h"
#include "ui/Tips.h"

namespace {

float heightOf(const char* text) { return Stage::find(text).middle.y; }

TEST(Notices, NewNoticesPushOlderOnesUp) {
    Stage stage({1280, 720});
    auto* layer = CCNoticeLayer::sharedNoticeLayer();
    layer->showMsgCont("first", "0xff0000", {400, 300});
    stage.run(2);
    layer->showMsgCont("second", "0x00ff00", {400, 300});
    // This notice consists of two texts but counts as one step: the older ones rise by 24 points,
    // so "first" ends at 300 + 2 * 24 = 348.
    layer->showExchangeOrangeMsg("third", " one", "0xff0000", "0x00ff00", {400, 300});
    EXPECT_EQ(heightOf("third"), 300);
    EXPECT_EQ(heightOf("second"), 324);
    EXPECT_EQ(heightOf("first"), 348);
    EXPECT_EQ(Stage::find("second").middle.x, 400);
    EXPECT_EQ(Screen::findText("first").node->getColor(), Red);

    // "first" is now 4.1 seconds old and gone, while the others are 2.1 seconds old and remain.
    stage.run(2.1f);
    EXPECT_EQ(stage.texts(), (std::vector<std::string>{"second", "third", " one"}));
    stage.run(2);
    EXPECT_TRUE(stage.texts().empty());
}

TEST(Notices, ASceneReusesItsLayerForNotices) {
    const Stage stage;
    auto* stranger = add(stage.scene(), make<CCLayer>());
    // A layer of another type carries the tag by which the notice layer is found. It must be
    // removed and replaced, not used as a notice layer.
    stranger->setTag(119891004);
    auto* layer = CCNoticeLayer::sharedNoticeLayer(7);
    EXPECT_EQ(layer->getZOrder(), 7);
    EXPECT_EQ(stranger->getParent(), nullptr);
    layer->setVisible(false);
    // The second call finds the same layer, and its last argument makes the hidden layer visible
    // again.
    EXPECT_EQ(CCNoticeLayer::sharedNoticeLayer(0, true), layer);
    EXPECT_TRUE(layer->isVisible());
    EXPECT_EQ(CCNoticeLayer::sharedNoticeLayer1()->getZOrder(), 119891005);
}

TEST(Tips, ARedDotDisappearsWhenItIsSwitchedOff) {
    Stage stage;
    CCNode* button = add(stage.scene(), make<CCNode>());
    // Without an entry for this number, no dot is created at all.
    CCDataTools::CheckRedpointTip(button, 5, {60, 75});
    EXPECT_EQ(button->getChildren().size(), 0u);
    // The repeated 1 shows that a second call adds no second dot. The 0 only hides the dot, so the
    // button still has one child.
    for (const uint32_t isOn : {1, 1, 0}) {
        GlobelValue::s_redpointtips[5] = {5, isOn};
        CCDataTools::CheckRedpointTip(button, 5, {60, 75});
        EXPECT_EQ(button->getChildren().size(), 1u);
        EXPECT_EQ(stage.shows("d1049.png"), isOn == 1);
    }
    GlobelValue::s_redpointtips.clear();
    CCDataTools::showVipLvlRequire(5);
    EXPECT_EQ(stage.texts(), std::vector<std::string>{"This needs VIP level 5."});
}

TEST(Notices, AClickableNoticeStaysAndCanBeTapped) {
    Stage stage{{800, 480}};
    CCNoticeLayer* layer = add(stage.scene(), make<CCNoticeLayer>(true));
    int clicked = 0;
    layer->showMsgContByClick(
        "look", "0xffffff", {400, 300}, [&](CCObject* item) { clicked = static_cast<CCNode*>(item)->getTag(); }, 5);
    // A later notice pushes the clickable one up by 24 points, and 5 seconds would be enough to
    // end an ordinary one.
    layer->showMsgCont("other", "0xffffff", {400, 300});
    stage.run(5);
    EXPECT_EQ(heightOf("look"), 324);
    // The callback receives the tapped item, whose tag is the last argument of
    // `showMsgContByClick`.
    stage.tap("look");
    EXPECT_EQ(clicked, 5);
}

TEST(Notices, TheFightForceIsCountedUpOrDownToItsNewValue) {
    struct {
        // Direction 1 counts up and 2 counts down, and `change` is positive in both cases. 80 is
        // split into eight steps of 10, 20 into ten steps of 2, and 7 is added at once.
        int direction, start, change;
        std::vector<const char*> shown;  // a new number appears every tenth of a second
    } cases[] = {
        {1, 1000, 80, {"1000", "1010", "1020", "1030", "1040", "1050", "1060", "1070", "1080"}},
        {2, 500, 20, {"500", "498", "496", "494", "492", "490", "488", "486", "484", "482", "480"}},
        {1, 100, 7, {"100", "107"}},
    };
    Stage stage;
    auto* layer = CCNoticeLayer::sharedNoticeLayer();
    // Ordinary notices shift older ones upwards. The counter must appear in the middle of the
    // screen all the same.
    for (int i = 0; i < 12; ++i) layer->showMsgCont("pushes the layer up", "0xffffff", {400, 300});
    for (const auto& one : cases) {
        layer->showFightForceIncrease(one.direction, one.start, one.change);
        EXPECT_EQ(Stage::find("UI/a/a636.png").middle, (CCPoint{400, 240}));
        // Half a step of delay puts each check midway between two changes of the number.
        stage.run(0.05f);
        for (const char* number : one.shown) {
            EXPECT_TRUE(stage.shows(number)) << number;
            stage.run(0.1f);
        }
        EXPECT_TRUE(stage.shows("UI/a/a636.png"));
    }
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("UI/a/a636.png"));
}

TEST(Notices, TheNoticeEndsAtTheFinalFightForceEvenIfItRisesTwice) {
    Stage stage;
    // A reference to the global value, so each assignment below changes what the running notice
    // sees.
    int32_t& force = GlobelValue::rankPowerAtriInfo.totalForce;
    force = 1000;
    // The force at this moment, 1000, is the value to compare with. Nothing appears as long as it
    // stays the same.
    tellForceChange();
    stage.run(1);
    EXPECT_FALSE(stage.shows("UI/a/a636.png"));
    force = 1080;
    stage.run(0.25f);
    force = 1100;
    stage.run(0.1f);
    // The notice counts on from its visible number, 1010, in eight steps. It doesn't begin again, or jump to 1080.
    EXPECT_TRUE(stage.shows("1021"));
    stage.run(1);
    EXPECT_TRUE(stage.shows("1100"));
    stage.run(5);
    force = 1200;  // more than 5 seconds after `tellForceChange`, so no notice appears
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("UI/a/a636.png"));
    force = 0;
}

TEST(Notices, TheNoticeOfARewardSaysWhatThePlayerGets) {
    const Stage stage;
    // The 12 is the castle's level, by which some rewards are multiplied: 10 Silver become 120.
    BuildingInfo castle{0, 0, 12};
    GlobelValue::buildings[0] = castle;
    setTable(XML_NAME::Famous, R"(<Table>
        <Famous ident="3" name="Lady Zhen"/>
        <Reward costType="2" value="5" multiplyLv="1"/>
        <Reward costType="24" value="1" num="7"/>
        <Reward costType="4" value="5" multiplyLv="0"/></Table>)");
    const auto rewards = CCDataTools::getXMLRootData(XML_NAME::Famous).children("Reward");
    auto* layer = CCNoticeLayer::sharedNoticeLayer();
    // Joins all texts on the screen into one sentence, then empties the layer so that the next
    // call reads only its own notice.
    auto said = [&](auto... reward) {
        layer->showReward(reward...);
        std::string all;
        for (const std::string& text : stage.texts()) all += text;
        layer->removeAllChildren();
        return all;
    };
    EXPECT_EQ(said(1, 10, CCPoint{}, CCNoticeLayer::ByLevel), "You get 120 Silver");
    EXPECT_EQ(said(1, 10, CCPoint{}), "You get 10 Silver");
    // Gold is not multiplied in a direct call, even with `ByLevel`. In the table, `multiplyLv`
    // does it: 5 * 12 = 60.
    EXPECT_EQ(said(2, 10, CCPoint{}, CCNoticeLayer::ByLevel), "You get 10 Gold");
    EXPECT_EQ(said(6, 3, CCPoint{}), "You get [Dragon halberd]");
    EXPECT_EQ(said(32, 3, CCPoint{}), "You get [Lady Zhen]");
    EXPECT_EQ(said(42, 1, CCPoint{}, CCNoticeLayer::AsTold, 4), "You get Oak beam*4");
    EXPECT_EQ(said(42, 1, CCPoint{}), "You get Oak beam*1");
    // An id without an entry leaves the name out, and the notice still appears.
    EXPECT_EQ(said(6, 9999, CCPoint{}), "You get ");
    EXPECT_EQ(said(rewards[0], CCPoint{}), "You get 60 Gold");
    EXPECT_EQ(said(rewards[1], CCPoint{}), "You get Oak beam*7");
    EXPECT_EQ(said(rewards[2], CCPoint{}), "You get 5 Prestige");
    GlobelValue::buildings[0].reset();
}

TEST(Notices, TheNoticeOfALevyNamesTheGainedDevotion) {
    const Stage stage;
    CCNoticeLayer::sharedNoticeLayer()->showCollectionRes4(120);
    const Screen::Item first = Stage::find("The levy brought "), last = Stage::find(" devotion");
    // The left edge of the first text plus the right edge of the last is twice the middle, so the
    // whole row is centred at x = 550.
    EXPECT_NEAR(first.middle.x - first.size.width / 2 + last.middle.x + last.size.width / 2, 1100, 2);
    EXPECT_EQ(std::ranges::count(stage.texts(), "120"), 2);
    EXPECT_EQ(first.middle.y, 380);
}

TEST(Tips, ATipNearTheEdgeStaysCompletelyVisible) {
    Stage stage({1600, 960});
    auto* layer = CCSuspensionLayer::sharedLayer();
    // With `onScreen` the position is in pixels, which are half as many points on this screen:
    // (800, 480) becomes (400, 240).
    auto tipAt = [&](CCPoint at, bool onScreen) {
        layer->showSuspensionMsg("tip", at, onScreen);
        return Stage::find("tip").middle;
    };
    EXPECT_EQ(tipAt({800, 480}, true), (CCPoint{400, 240}));
    EXPECT_EQ(tipAt({400, 240}, false), (CCPoint{400, 240}));
    const Screen::Item plate = Stage::find("UI/a/a181.png");
    EXPECT_NEAR(plate.size.width, Stage::find("tip").size.width + 30, 0.1f);
    // Centred at 790 the plate would stick out, so it is shifted until its right edge lies at 800.
    // At x = 0 its left edge is kept at 0.
    EXPECT_NEAR(tipAt({790, 240}, false).x, 800 - plate.size.width / 2, 0.1f);
    EXPECT_NEAR(tipAt({0, 240}, false).x, plate.size.width / 2, 0.1f);
    // A new tip replaces the previous one, so only one text is left after all these calls.
    EXPECT_EQ(stage.texts().size(), 1u);

    layer->showSuspensionMsgMultiLine(std::string(200, 'x') + "\nlast", {400, 470}, false);
    const Screen::Item page = Stage::find("UI/a/a182.png");
    // The tall plate is moved down until its top edge meets the top of the layout at 480.
    EXPECT_NEAR(page.middle.y + page.size.height / 2, 480, 0.1f);
    layer->closeSuspensionMsg();
    EXPECT_TRUE(stage.texts().empty());
}

}  // namespace
