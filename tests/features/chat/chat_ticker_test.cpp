#include "engine/Screen.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/chat/ChatChannel.h"
#include "net/messages/chat.h"
#include "state/chat.h"
#include "support/PlayerTest.h"

namespace {

using Message = Protocol::Packet_S2C_ChatMsg;

Message message(int channel, const char* sender, const std::string& text, int type = 1) {
    Message message;
    message.channel = uint8_t(channel);
    message.country = 2;
    message.senderName = sender;
    message.content = {uint16_t(type), text};
    return message;
}

struct ChatTicker : PlayerTest {
    CCPublicChatLayer* open(bool isBattleView = false, bool takesNoTouch = false) {
        return add(stage.scene(), make<CCPublicChatLayer>(isBattleView, takesNoTouch));
    }
    void say(const std::string& text) {
        CCDataUitls::addChatMsg(message(ChatChannel::World, "Zhao", text));
        stage.run(0.2f);
    }
    bool isShown() const { return stage.shows("f68.png"); }
};

TEST_F(ChatTicker, EachMessageShowsWhereItComesFrom) {
    const auto with = [](Message message, auto... changes) { return (changes(message), ..., message); };
    const auto title = [](int type, int id) {
        return [=](Message& message) { message.titleType = uint8_t(type), message.titleId = uint8_t(id); };
    };
    const auto form = [](int form) { return [=](Message& message) { message.privateForm = uint8_t(form); }; };
    const auto from = [](const char* server) { return [=](Message& message) { message.serverId = server; }; };
    const auto teaches = [](Message& message) { message.instructor = 1; };
    const std::string medal = "won <a href='event:25,";
    const struct {
        Message message;
        const char* line;
    } cases[] = {
        {message(ChatChannel::World, "Zhao", "hi"), "[World][Wu]Zhao:hi"},
        {with(message(ChatChannel::World, "Zhao", "hi"), from("S7"), title(2, 1)), "[S7][World][Wu][Champion]Zhao:hi"},
        {with(message(ChatChannel::Country, "Zhao", "hi"), title(1, 4)), "[Country][Wu]Zhao:hi"},
        {message(ChatChannel::Power, "Zhao", "hi"), "[War]Zhao:hi"},
        {message(6, "Zhao", "hi"), "[Wu]Zhao:hi"},  // no channel has this number
        {with(message(ChatChannel::Private, "Zhao", "hi"), form(1)), "[Private][Zhao] says to you quietly:hi"},
        {with(message(ChatChannel::Private, "Zhao", "hi"), form(2)), "[Private]You say to [Zhao] quietly:hi"},
        {with(message(ChatChannel::World, "Zhao", "hi"), teaches), "Teacher [World][Wu]Zhao:hi"},
        {message(ChatChannel::World, "Zhao", "Come! multibattle.label.attackLink Now"), "[World][Wu]Zhao:Come! |Join"},
        {with(message(ChatChannel::World, "Zhao", "Come! multibattle.label.attackLink"), teaches),
         "[World][Wu]Zhao:Come! |Join"},
        {with(message(ChatChannel::World, "Zhao", "hi"), title(3, 1)), "[World][Wu]Zhao:hi"},
        {message(ChatChannel::System, "", "Rain"), "[System][Wu]Rain"},
        {message(ChatChannel::System, "", "a<font color='#FF0000'>b</font>", 16), " [System][Wu]|a|b"},
        {message(ChatChannel::Legion, "", "Zhao joined"), " [Legion][Wu]|Zhao joined"},
        {message(ChatChannel::World, "", medal + "1,0'></a>!"), " [World][Wu]|won |Iron wolf|!"},
        {message(ChatChannel::World, "", medal + "0,0'>it</a>!"), " [World][Wu]|won |it|!"},
        {message(ChatChannel::World, "", medal + "1,'></a>!"), " [World][Wu]|won |Iron wolf|!"},
        {message(ChatChannel::World, "", medal + "1,0'>a wolf, iron</a>!"), " [World][Wu]|won |a wolf, iron|!"},
        {message(ChatChannel::World, "",
                 "<a href='event:1,8'>Lu Heng</a>: " + medal + "1,0'></a> and <a href='event:26,2,5'></a>!"),
         " [World][Wu]|Lu Heng|: won |Iron wolf| and |Ruby*5|!"},
    };
    for (const auto& [message, expected] : cases) {
        std::string line;
        for (const CCLabel* label : CCPublicChatLayer::labelsOf(message))
            line += (line.empty() ? "" : "|") + label->shownText();
        EXPECT_EQ(line, expected);
    }
}

// Colours, font sizes and line breaks in a player's text must have no effect. Otherwise it could look like a message of
// the system.
TEST_F(ChatTicker, MarkUpInAPlayersTextHasNoEffect) {
    const struct {
        const char *sender, *words, *shown;
    } cases[] = {
        {"Zhao", "hi begin@font color=00ff00@end[System]Write &12",
         "[World]Zhao:hi begin @font color=00ff00@end[System]Write &12"},
        {"Zhao", "begbegin@x@endin@font size=200@endhi", "[World]Zhao:begbegin @x@endin@font size=200@endhi"},
        {"Zhao", "hi\n[System]Write", "[World]Zhao:hi [System]Write"},
        {"begin@", "@endhi", "[World]begin @:@endhi"},
        {"<3 Zhao & Mei", "1 < 2", "[World]<3 Zhao & Mei:1 < 2"},
    };
    for (const auto& [sender, words, shown] : cases) {
        Message line = message(ChatChannel::World, sender, words);
        line.country = 0;
        EXPECT_EQ(CCPublicChatLayer::labelsOf(line)[0]->getString(),
                  "begin@font @end" + std::string(shown) + "begin@/font@end");
    }
    const std::string rain = "begin@font color=#ff0000@endRain\nand snowbegin@/font@end";
    EXPECT_NE(CCPublicChatLayer::labelsOf(message(ChatChannel::System, "", rain))[0]->getString().find(rain),
              std::string::npos);
}

TEST_F(ChatTicker, ShowsTheNewestMessageFor15Seconds) {
    open();
    EXPECT_FALSE(isShown());
    CCDataUitls::addChatMsg(message(ChatChannel::World, "Zhao", "first"));
    say("second");
    EXPECT_FALSE(stage.shows("[World][Wu]Zhao:first"));
    EXPECT_TRUE(stage.shows("[World][Wu]Zhao:second"));
    stage.run(10);
    say("third");
    stage.run(14.5f);
    EXPECT_TRUE(stage.shows("[World][Wu]Zhao:third"));
    stage.run(0.5f);
    EXPECT_FALSE(isShown());
}

TEST_F(ChatTicker, ALongMessageScrollsToItsEndAndBack) {
    CCNode* bar = open()->getChildren().front();
    say(std::string(60, 'm'));
    const float hidden = bar->getContentSize().width - 10 - 800;
    ASSERT_GT(hidden, 0);
    stage.run(hidden / 35);
    EXPECT_NEAR(bar->getPosition().x, -hidden, 10);
    stage.run(hidden / 35);
    EXPECT_NEAR(bar->getPosition().x, 0, 10);
    say("short");
    stage.run(1);
    EXPECT_EQ(bar->getPosition(), (CCPoint{0, 90}));
}

TEST_F(ChatTicker, ATapOnTheMessageOpensTheChatExceptInBattles) {
    const struct {
        bool isBattleView, takesNoTouch;
        float x;
        bool opens;
    } cases[] = {
        {false, false, 50, true}, {false, false, 700, false}, {false, true, 50, false}, {true, false, 50, false}};
    for (const auto& [isBattleView, takesNoTouch, x, opens] : cases) {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.frame();
        open(isBattleView, takesNoTouch);
        say("hi");
        stage.tap(CCPoint{x, isBattleView ? 50.f : 100.f});
        EXPECT_EQ(stage.shows("CCChatDialog"), opens) << isBattleView << takesNoTouch << x;
    }
}

TEST_F(ChatTicker, ADoubleTapSelectsNoPlayerInTheOpenedChat) {
    for (int i = 0; i < 6; ++i) CCDataUitls::addChatMsg(message(ChatChannel::Area, "Zhao", std::string(150, 'm')));
    GlobelValue::chatType = ChatChannel::Area;
    open();
    say("hi");
    const CCPoint bar{50, 100};
    stage.tap(bar);
    stage.run(0.2f);
    stage.tap(bar);
    stage.run(1);
    EXPECT_EQ(GlobelValue::chatType, ChatChannel::Area);
}

}  // namespace
