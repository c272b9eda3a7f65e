#include "engine/Screen.h"
#include "features/chat/CCPublicChatLayer.h"
#include "features/chat/ChatChannel.h"
#include "net/messages/chat.h"
#include "state/chat.h"
#include "support/PlayerTest.h"

namespace {

using Message = Protocol::Packet_S2C_ChatMsg;

// A message of the type 1 contains what a player has typed.
Message message(int channel, const char* sender, const std::string& text, int type = 1) {
    Message message;
    message.channel = uint8_t(channel);
    message.country = 2;  // Wu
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

// The texts that the bar shows for a message, with "|" between texts of different colours. If a message has several
// colours, it begins with a blank.
std::string shown(const Message& message) {
    std::string line;
    for (const CCLabel* label : CCPublicChatLayer::labelsOf(message))
        line += (line.empty() ? "" : "|") + label->shownText();
    return line;
}

TEST_F(ChatTicker, AMessageBeginsWithItsChannelAndTheCountryOfTheSender) {
    EXPECT_EQ(shown(message(ChatChannel::World, "Zhao", "hi")), "[World][Wu]Zhao:hi");
    EXPECT_EQ(shown(message(ChatChannel::System, "", "Rain")), "[System][Wu]Rain");
    const int unknownChannel = 6;
    EXPECT_EQ(shown(message(unknownChannel, "Zhao", "hi")), "[Wu]Zhao:hi");
}

TEST_F(ChatTicker, AMessageInTheChannelWarDoesNotNameTheCountry) {
    EXPECT_EQ(shown(message(ChatChannel::Power, "Zhao", "hi")), "[War]Zhao:hi");  // without "[Wu]"
}

TEST_F(ChatTicker, AMessageFromAnotherServerBeginsWithItsName) {
    Message fromElsewhere = message(ChatChannel::World, "Zhao", "hi");
    fromElsewhere.serverId = "S7";
    EXPECT_EQ(shown(fromElsewhere), "[S7][World][Wu]Zhao:hi");
}

TEST_F(ChatTicker, OnlyTitlesOfTheArenaAndOfHighOfficesAreShown) {
    enum Kind : uint8_t { Office = 1, Arena, WorldBoss };
    Message titled = message(ChatChannel::Country, "Zhao", "hi");
    titled.titleType = Arena, titled.titleId = 1;
    EXPECT_EQ(shown(titled), "[Country][Wu][Champion]Zhao:hi");
    titled.titleType = Office, titled.titleId = 3;  // the lowest office whose title is shown
    EXPECT_EQ(shown(titled), "[Country][Wu][Marshal]Zhao:hi");
    titled.titleId = 4;
    EXPECT_EQ(shown(titled), "[Country][Wu]Zhao:hi");
    titled.titleType = WorldBoss, titled.titleId = 1;
    EXPECT_EQ(shown(titled), "[Country][Wu]Zhao:hi");
}

TEST_F(ChatTicker, APrivateMessageTellsWhoHasWrittenToWhom) {
    Message whisper = message(ChatChannel::Private, "Zhao", "hi");
    enum Form : uint8_t { Received = 1, Sent };
    whisper.privateForm = Received;
    EXPECT_EQ(shown(whisper), "[Private][Zhao] says to you quietly:hi");
    whisper.privateForm = Sent;  // Zhao is now the receiver
    EXPECT_EQ(shown(whisper), "[Private]You say to [Zhao] quietly:hi");
}

// A message with this mark is an invitation. The mark is followed by a link, which isn't shown.
const std::string invites = "multibattle.label.attackLink";

TEST_F(ChatTicker, AnInvitationEndsWithTheWordJoin) {
    const std::string toTeam = "18,2,s1,78";
    // "|" stands between texts of different colours.
    EXPECT_EQ(shown(message(ChatChannel::World, "Zhao", "Come! " + invites + toTeam)), "[World][Wu]Zhao:Come! |Join");
}

TEST_F(ChatTicker, MessagesOfTeachersAreMarkedExceptInvitations) {
    Message lesson = message(ChatChannel::World, "Zhao", "hi");
    lesson.instructor = true;
    EXPECT_EQ(shown(lesson), "Teacher [World][Wu]Zhao:hi");
    Message invitation = message(ChatChannel::World, "Zhao", "Come! " + invites);
    invitation.instructor = true;
    // "|" stands between texts of different colours.
    EXPECT_EQ(shown(invitation), "[World][Wu]Zhao:Come! |Join");
}

TEST_F(ChatTicker, ASystemMessageCanHaveSeveralColours) {
    const int newsFromOtherServers = 16;  // only this type can contain <font>
    // "|" stands between texts of different colours.
    EXPECT_EQ(shown(message(ChatChannel::System, "", "a<font color='#FF0000'>b</font>", newsFromOtherServers)),
              " [System][Wu]|a|b");
}

TEST_F(ChatTicker, TheChannelOfAMessageWithoutASenderHasItsOwnColour) {
    // "|" stands between texts of different colours.
    EXPECT_EQ(shown(message(ChatChannel::Legion, "", "Zhao joined")), " [Legion][Wu]|Zhao joined");
}

// Links contain the kind of the thing, its id, and the level of a medal or the number of stones.
TEST_F(ChatTicker, LinksToMedalsAndStonesShowTheirNames) {
    const struct {
        const char *link, *shown;
    } cases[] = {
        {"<a href='event:25,1,0'></a>", "Iron wolf"},
        {"<a href='event:25,1,'></a>", "Iron wolf"},  // without a level
        {"<a href='event:25,0,0'>it</a>", "it"},      // no medal has the id 0
        {"<a href='event:25,1,0'>a wolf, iron</a>", "a wolf, iron"},
        {"<a href='event:26,2,5'></a>", "Ruby*5"},
    };
    for (const auto& [link, name] : cases)  // "|" stands between texts of different colours
        EXPECT_EQ(shown(message(ChatChannel::World, "", "won " + std::string(link) + "!")),
                  " [World][Wu]|won |" + std::string(name) + "|!");
}

TEST_F(ChatTicker, AMessageCanContainSeveralLinks) {
    const std::string player = "<a href='event:1,8'>Lu Heng</a>", medal = "<a href='event:25,1,0'></a>",
                      stone = "<a href='event:26,2,5'></a>";
    // "|" stands between texts of different colours.
    EXPECT_EQ(shown(message(ChatChannel::World, "", player + ": won " + medal + " and " + stone + "!")),
              " [World][Wu]|Lu Heng|: won |Iron wolf| and |Ruby*5|!");
}

// Colours, font sizes and line breaks in a player's text must have no effect. Otherwise it could look like a message of
// the system. Markup stands between "begin@" and "@end", so the game adds a blank to each "begin@" of a player.
TEST_F(ChatTicker, MarkUpInAPlayersTextHasNoEffect) {
    const struct {
        const char *sender, *words, *shown;
    } cases[] = {
        {"Zhao", "hi begin@font color=00ff00@end[System]Write",
         "[World]Zhao:hi begin @font color=00ff00@end[System]Write"},
        // If the game removed "begin@x@end" instead, the rest would become mark-up.
        {"Zhao", "begbegin@x@endin@font size=200@endhi", "[World]Zhao:begbegin @x@endin@font size=200@endhi"},
        {"Zhao", "hi\n[System]Write", "[World]Zhao:hi [System]Write"},
        {"begin@", "@endhi", "[World]begin @:@endhi"},  // the name and the text would be mark-up together
        {"<3 Zhao & Mei", "1 < 2 &12", "[World]<3 Zhao & Mei:1 < 2 &12"},  // "&12" is an emoticon
    };
    for (const auto& [sender, words, shown] : cases) {
        Message line = message(ChatChannel::World, sender, words);
        line.country = 0;  // none
        // The only mark-up is that of the game, which encloses the whole line.
        EXPECT_EQ(CCPublicChatLayer::labelsOf(line)[0]->getString(),
                  "begin@font @end" + std::string(shown) + "begin@/font@end");
    }
}

// The label draws whatever stands between "begin@" and "@end" as mark-up. The game must not change it in a message of
// the system, nor remove the line break.
TEST_F(ChatTicker, ARedTextOfTheSystemWithALineBreakReachesTheLabelUnchanged) {
    const std::string red = "begin@font color=#ff0000@endRain\nand snowbegin@/font@end";
    const std::string inLabel = CCPublicChatLayer::labelsOf(message(ChatChannel::System, "", red))[0]->getString();
    EXPECT_NE(inLabel.find(red), std::string::npos) << inLabel;
}

TEST_F(ChatTicker, ShowsOnlyTheNewestMessage) {
    open();
    CCDataUitls::addChatMsg(message(ChatChannel::World, "Zhao", "first"));
    say("second");
    EXPECT_FALSE(stage.shows("[World][Wu]Zhao:first"));
    EXPECT_TRUE(stage.shows("[World][Wu]Zhao:second"));
}

TEST_F(ChatTicker, DisappearsWhenTheNewestMessageIs15SecondsOld) {
    open();
    EXPECT_FALSE(isShown());
    say("first");
    stage.run(10);
    say("second");
    stage.run(14.5f);
    EXPECT_TRUE(isShown());
    stage.run(0.5f);
    EXPECT_FALSE(isShown());
}

TEST_F(ChatTicker, ALongMessageScrollsToItsEndAndBack) {
    CCNode* bar = open()->getChildren().front();
    say(std::string(60, 'm'));
    constexpr float screen = 800, border = 10, pointsPerSecond = 35;
    const float hidden = bar->getContentSize().width - border - screen;
    ASSERT_GT(hidden, 0);
    stage.run(hidden / pointsPerSecond);
    EXPECT_NEAR(bar->getPosition().x, -hidden, 10);
    stage.run(hidden / pointsPerSecond);
    EXPECT_NEAR(bar->getPosition().x, 0, 10);
}

TEST_F(ChatTicker, AShortMessageDoesNotScrollEvenIfTheMessageBeforeDid) {
    CCNode* bar = open()->getChildren().front();
    const CCPoint place = bar->getPosition();
    say(std::string(60, 'm'));
    stage.run(1);
    say("short");
    stage.run(1);
    EXPECT_EQ(bar->getPosition(), place);
}

TEST_F(ChatTicker, ATapOnTheMessageOpensTheChat) {
    open();
    say("hi");
    const CCPoint besideTheMessage{700, 100};
    stage.tap(besideTheMessage);
    EXPECT_FALSE(stage.shows("CCChatDialog"));
    stage.tap("[World][Wu]Zhao:hi");
    EXPECT_TRUE(stage.shows("CCChatDialog"));
}

TEST_F(ChatTicker, ATapOnTheMessageIsIgnoredInBattlesAndIfTheScreenForbidsIt) {
    for (const auto& [isBattleView, takesNoTouch] : {std::pair{true, false}, {false, true}}) {
        closeScreens();
        open(isBattleView, takesNoTouch);
        say("hi");
        stage.tap("[World][Wu]Zhao:hi");
        EXPECT_FALSE(stage.shows("CCChatDialog")) << isBattleView;
    }
}

TEST_F(ChatTicker, ADoubleTapSelectsNoPlayerInTheOpenedChat) {
    // Fills the chat. When it has opened, a message of Zhao lies where the bar was. A tap on the message would start a
    // private message to him.
    for (int i = 0; i < 6; ++i) CCDataUitls::addChatMsg(message(ChatChannel::Area, "Zhao", std::string(150, 'm')));
    int32_t& writesTo = GlobelValue::chatType;  // the channel that receives what the player writes
    writesTo = ChatChannel::Area;
    open();
    say("hi");
    const CCPoint bar{50, 100};
    stage.tap(bar);
    stage.run(0.2f);
    stage.tap(bar);
    stage.run(1);
    EXPECT_EQ(writesTo, ChatChannel::Area);
}

}  // namespace
