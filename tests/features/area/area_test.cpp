#include "state/area.h"

#include <gtest/gtest.h>

#include "features/area/CAreaDialog.h"
#include "features/area/CAreaLeaveMsgInputDialog.h"
#include "state/GlobelValue.h"
#include "support/Stage.h"

namespace {

// The player changes the message that visitors of his city read. The card of the city is open behind this dialog.
struct MessageForVisitors : testing::Test {
    Stage stage;
    const Ref<CCNode> cityCard = add(stage.scene(), make<CCNode>());
    const Protocol::PlaceAddress city{3, 7, 9};
    MessageForVisitors() {
        GlobelValue::areaZoneInfo.leaveMessage = "Come in";
        cityCard->setTag(CAreaDialog::Tag);
        addToScene(make<CAreaLeaveMsgInputDialog>(city), 200);
    }
    ~MessageForVisitors() override { GlobelValue::s_isSpecialVersion = false; }
};

TEST_F(MessageForVisitors, TheOkButtonSendsTheTypedTextAndClosesTheDialog) {
    stage.tap("Come in");  // the text field with the present message
    stage.type("Stay out");
    stage.tap("OK");
    ASSERT_EQ(stage.sent.size(), 1u);
    const std::string messageId("\x82\0\0\0", 4), length("\x08\0", 2);
    const std::string address("\3\0\0\0\7\0\0\0\x09", 9);  // `city`: the world 3, the page 7 and the slot 9
    std::string text = "Stay out";
    text.resize(90);  // the size of this field
    EXPECT_EQ(stage.sent[0].data, messageId + address + length + text);
    EXPECT_EQ(GlobelValue::areaZoneInfo.leaveMessage.str(), "Stay out");
    EXPECT_FALSE(stage.shows("CAreaLeaveMsgInputDialog"));
    EXPECT_EQ(cityCard->getParent(), nullptr);  // the card is closed, too
}

TEST_F(MessageForVisitors, ABlockedWordKeepsTheDialogOpen) {
    GlobelValue::s_isSpecialVersion = true;         // only this version of the game checks words
    stage.device.answers["getWordsIsIn"] = "true";  // the phone finds a blocked word in the text
    stage.tap("Come in");                           // the text field with the present message
    stage.type("bad");
    stage.tap("OK");
    EXPECT_TRUE(stage.shows("CCComfirmDialog"));
    EXPECT_TRUE(stage.sent.empty());
    stage.tap({400, 170});  // closes the notice
    stage.tap("Cancel");
    EXPECT_EQ(GlobelValue::areaZoneInfo.leaveMessage.str(), "Come in");
    EXPECT_FALSE(stage.shows("CAreaLeaveMsgInputDialog"));
}

}  // namespace
