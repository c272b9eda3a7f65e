/*
 * Sends chat messages from the scripted server and checks what the game keeps of them. Each test
 * starts with an empty list of lines, sends messages one at a time and looks at the newest line.
 * Lines of switched-off channels must not reach the list, and an announcement without a sender
 * goes to a separate tip.
 */
#include "state/chat.h"

#include "support/PlayerTest.h"

namespace {

struct Chat : PlayerTest {
    Chat() { GlobelValue::chatMsgs.clear(); }
    void arrives(const std::string& text, int channel = 1, const char* server = "", int target = 0, int type = 1,
                 const char* sender = "Zhao") {
        stage.server("send(S_2_C_CHAT_MSG, u8(0), u32(0), u8(" + std::to_string(channel) + "), chars(6), text(30, '" +
                     server + "'), text(48, ''), u8(" + std::to_string(target) + "), u8(0), text(36, '" + sender +
                     "'), u16(1), u16(" + std::to_string(type) + "), counted(\"" + text + "\"))");
        stage.settle();
    }
    static std::string last() {
        return GlobelValue::chatMsgs.empty() ? "nothing" : GlobelValue::chatMsgs.back().content.text.str();
    }
};

TEST_F(Chat, KeepsOnlyTheLast25Lines) {
    for (int i = 1; i <= 26; ++i) arrives(std::to_string(i));
    EXPECT_EQ(GlobelValue::chatMsgs.size(), 25u);
    EXPECT_EQ(GlobelValue::chatMsgs.front().content.text.str(), "2");
    EXPECT_EQ(last(), "26");
    EXPECT_EQ(GlobelValue::chatMsgs.back().senderName.str(), "Zhao");
    EXPECT_TRUE(GlobelValue::newChatMsg);
}

TEST_F(Chat, LeavesOutChannelsThatThePlayerHasSwitchedOff) {
    // Channel 2 is off, and so is 100, which covers lines from another server: "from afar" is left
    // out although its channel is 1.
    GlobelValue::disabledChatTypes = {2, 100};
    arrives("country", 2);
    arrives("from afar", 1, "S7");
    EXPECT_EQ(last(), "nothing");
    arrives("near", 1);
    EXPECT_EQ(last(), "near");
    // With target 2 the game shows a notice instead of the text.
    arrives("lost", 5, "", 2);
    EXPECT_EQ(last(), "He is not in the game");

    // Type 16 alone doesn't make an announcement; with a sender there is no tip.
    arrives("He writes what he likes", 2, "", 0, 16);
    EXPECT_FALSE(GlobelValue::s_csChatTip);
    arrives("<font color='#FF0000'>Big</font> news", 2, "", 0, 16, "");
    EXPECT_EQ(GlobelValue::s_csMsgContent, "Big news");
    EXPECT_TRUE(GlobelValue::s_csChatTip);
    EXPECT_NE(last(), "Big news");
}

}  // namespace
