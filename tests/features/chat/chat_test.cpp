
#include "state/chat.h"

#include <map>

#include "config/game_str.h"
#include "engine/Keyboard.h"
#include "engine/Screen.h"
#include "features/chat/CCChatDialog.h"
#include "features/chat/ChatChannel.h"
#include "net/messages/city.h"
#include "state/character.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "support/PlayerTest.h"

namespace {

using Sent = Protocol::Packet_C2S_ChatMsg;

// A message of the type 1 contains what a player has typed.
Protocol::Packet_S2C_ChatMsg line(int channel, const char* sender, const std::string& text, int type = 1) {
    Protocol::Packet_S2C_ChatMsg message;
    message.channel = uint8_t(channel);
    message.senderName = sender;
    message.content = {uint16_t(type), text};
    return message;
}

// Buttons of the chat: the tab "Area", the list of channels to write in, the emoticons, and the channels that are shown
constexpr CCPoint AreaTab{391, 452}, ChannelList{72, 36}, Emoticons{645, 38}, Filter{650, 450};
// The channel "Country" in the open list of channels
constexpr CCPoint CountryInList{72, 254};

struct Chat : PlayerTest {
    Chat() {
        GlobelValue::chatMsgs.clear();
        GlobelValue::chatType = ChatChannel::Area;
    }
    void open() {
        PlayerTest::open("CCChatDialog");
        stage.run(0.5f);
    }
    void openOnBattlefield() {
        constexpr bool isOnBattlefield = true;
        add(stage.scene(), make<CCChatDialog>(isOnBattlefield));
        stage.frame();
    }
    void type(const std::string& words) {
        stage.tap(CCPoint{300, 38});  // the field for the message
        stage.type(words);
    }
    // Sends these words in the chat. Returns what the game sends to the server, like "World|hi", "Private to Zhao|hi"
    // or "nothing".
    std::string send(const std::string& words) {
        stage.sent.clear();
        type(words);
        stage.tap("Send");
        if (!stage.hasSent<Sent>()) return "nothing";
        const Sent sent = stage.lastSent<Sent>();
        const std::string receiver = sent.receiverName.str();
        std::map<int, std::string> channels{{1, "World"}, {2, "Country"}, {4, "Area"}, {5, "Private"}, {7, "Battle"}};
        return channels[sent.channel] + (receiver.empty() ? "" : " to " + receiver) + "|" + sent.content.text.str();
    }
};

TEST_F(Chat, ShowsTheNewestMessageAtTheBottom) {
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "first"));
    CCDataUitls::addChatMsg(line(ChatChannel::Legion, "Mei", "second"));
    open();
    EXPECT_GT(Screen::findText("[Area]Zhao:first").middle.y, Screen::findText("[Legion]Mei:second").middle.y);
}

TEST_F(Chat, ShowsBothMessagesThatArriveInTheSameFrame) {
    open();
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "hi"));
    CCDataUitls::addChatMsg(line(ChatChannel::System, "", "Rain"));
    stage.run(0.1f);
    expect({"[Area]Zhao:hi", "[System]Rain"});
}

TEST_F(Chat, TheAreaTabShowsOnlyMessagesOfItsChannel) {
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "before"));
    CCDataUitls::addChatMsg(line(ChatChannel::Legion, "Mei", "hi"));
    open();
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "later"));
    CCDataUitls::addChatMsg(line(ChatChannel::System, "", "Rain"));
    stage.run(0.1f);
    stage.tap(AreaTab);
    expect({"[Area]Zhao:before", "[Area]Zhao:later"});
    EXPECT_FALSE(stage.shows("[Legion]Mei:hi"));
    EXPECT_FALSE(stage.shows("[System]Rain"));
}

TEST_F(Chat, SuccessiveBlanksInAMessageAreShownAsOne) {
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "hi" + std::string(95, ' ') + "[Area]Ann:sold"));
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Mei", "hi\u3000 \u00a0\u3000\n[Area]Ann:sold"));
    open();
    expect({"[Area]Zhao:hi [Area]Ann:sold", "[Area]Mei:hi [Area]Ann:sold"});
}

TEST_F(Chat, TheWrappedLinesOfAMessageAreIndented) {
    open();
    const Picture empty = stage.picture();
    // Three messages that are longer than a line: words, a battle report between "AA…" and "BB…", and an invitation
    std::string words;
    while (words.size() < 150) words += "[Area]Ann: ";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", words));
    const int battleReport = 6;
    CCDataUitls::addChatMsg(
        line(ChatChannel::Area, "Zhao", "88," + std::string(70, 'A') + "," + std::string(70, 'B'), battleReport));
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", std::string(70, 'm') + "multibattle.label.attackLink18,1"));
    stage.run(0.5f);
    const Picture full = stage.picture();
    // Counts the lines of text that begin at the left edge. Only the first line of each message may do so.
    int rows = 0;
    bool isText = false;
    constexpr size_t listTop = 60, listBottom = 400, listLeft = 32, indent = 18, bytesPerPixel = 4;
    for (size_t y = listTop; y < listBottom; ++y) {
        const size_t edge = (y * size_t(full.width) + listLeft) * bytesPerPixel, length = indent * bytesPerPixel;
        const bool was =
            std::exchange(isText, !std::equal(&full.pixels[edge], &full.pixels[edge + length], &empty.pixels[edge]));
        rows += isText && !was;
    }
    EXPECT_EQ(rows, 3);
}

TEST_F(Chat, TheChannelsWorldAndCountryNeedALevelAndACountry) {
    constexpr int wu = 2, none = 0;
    const struct {
        int channel, level, country;
        const char *sent, *told;
    } cases[] = {
        {ChatChannel::World, 39, wu, "nothing", "You need a main building of level 40 to speak to the world"},
        {ChatChannel::World, 40, wu, "World|hi", ""},
        {ChatChannel::Country, 19, none, "nothing", "You have not joined a country yet"},
        {ChatChannel::Country, 19, wu, "nothing", "You need a main building of level 20 to speak to your country"},
        {ChatChannel::Country, 20, wu, "Country|hi", ""},
        {ChatChannel::Area, 1, none, "Area|hi", ""},
    };
    for (const auto& [channel, level, country, sent, told] : cases) {
        GlobelValue::buildings[0]->level = uint16_t(level);
        GlobelValue::charInfo.country = uint8_t(country);
        GlobelValue::chatType = channel;
        CCDirector::shared().replaceScene(make<CCScene>());  // closes the chat
        stage.frame();
        open();
        EXPECT_EQ(send("hi"), sent) << channel << " " << level;
        EXPECT_TRUE(!*told || stage.shows(told)) << told;
    }
}

TEST_F(Chat, NothingIsSentToALegionThatThePlayerDoesNotHave) {
    GlobelValue::charInfo.legionState = 0;
    GlobelValue::chatType = ChatChannel::Legion;
    open();
    EXPECT_EQ(send("hi"), "nothing");
}

TEST_F(Chat, APrivateMessageWithoutAReceiverIsNotSent) {
    GlobelValue::chatType = ChatChannel::Private;
    open();
    EXPECT_EQ(send("hi"), "nothing");
}

// Two thumbs can open two chats, one above the other: one thumb taps the bar that shows the latest message, and the
// other the button below it.
TEST_F(Chat, AMessageGoesToTheShownChannelEvenIfAnotherWasChosenInASecondChat) {
    GlobelValue::buildings[0]->level = 50;  // enough for the channel "World", which is then selected at first
    PlayerTest::open("CCMainCtiyScene");
    CCDataUitls::addChatMsg(line(ChatChannel::World, "Zhao", "hi"));
    stage.run(2);
    const char *const chatButton = "f104.png", *const messageBar = "f68.png";
    const CCPoint button = stage.placeOf(chatButton);
    stage.touchDown(button, 1);
    tap(messageBar);
    stage.touchUp(button, 1);
    stage.settle();
    tap(ChannelList);
    tap(CountryInList);
    EXPECT_EQ(send("hi"), "Country|hi");
    tap(CloseDialog);
    ASSERT_TRUE(stage.shows("CCChatDialog"));  // the chat below
    EXPECT_EQ(send("hi"), "World|hi");
}

TEST_F(Chat, OnlyTeachersCanSendMoreThanOneMessagePerSecond) {
    open();
    EXPECT_EQ(send("hi"), "Area|hi");
    EXPECT_EQ(send("again"), "nothing");
    stage.run(1);
    EXPECT_EQ(send("again"), "Area|again");
    GlobelValue::s_isInstructor = true;
    EXPECT_EQ(send("teachers need not wait"), "Area|teachers need not wait");
}

TEST_F(Chat, AMessageOfBlanksIsNotSentButOtherMessagesKeepTheirBlanks) {
    open();
    EXPECT_EQ(send("   "), "nothing");
    EXPECT_EQ(send(" a  b "), "Area| a  b ");
}

TEST_F(Chat, SendsAChosenEmoticonAsItsCode) {
    open();
    type("hi");
    stage.tap(Emoticons);
    stage.frame();
    tap("Cool");
    expect({"hi[Cool]"});
    tap("Send");
    EXPECT_EQ(stage.lastSent<Sent>().content.text.str(), "hi&17");  // the codes begin with &10, and this is the eighth
}

TEST_F(Chat, SendsTypedNamesOfEmoticonsAsTheirCodes) {
    open();
    EXPECT_EQ(send("[Joy][Joy][joy]"), "Area|&10&10[joy]");
}

TEST_F(Chat, ADoubleTapOnTheEmoticonButtonLeavesTheEmoticonsOpen) {
    open();
    stage.tap(Emoticons);
    stage.run(0.1f);
    stage.tap(Emoticons);
    stage.run(0.5f);
    expect({"Cool"});
    stage.tap(Emoticons);
    stage.frame();
    EXPECT_FALSE(stage.shows("Cool"));
}

TEST_F(Chat, TappingAMessageStartsAPrivateMessageToItsSender) {
    const std::string zhao = "Zhao", nameWithWideSpace = "Li\u3000Bai";
    for (const std::string& sender : {zhao, nameWithWideSpace}) {
        CCDataUitls::addChatMsg(line(ChatChannel::Area, sender.c_str(), "hi"));
        open();
        tap(("[Area]" + sender + ":hi").c_str());
        EXPECT_EQ(GlobelValue::chatType, ChatChannel::Private);
        expect({sender.c_str()});
        EXPECT_EQ(send("hello"), "Private to " + sender + "|hello");
        expect({sender.c_str()});  // the next message goes to him, too
        tap(CloseDialog);
    }
}

TEST_F(Chat, LeavingThePrivateChannelClosesTheKeyboardOfTheNameField) {
    GlobelValue::chatType = ChatChannel::Private;
    open();
    const CCPoint nameField{170, 38};
    stage.tap(nameField);
    stage.type("Zhao");
    stage.tap(ChannelList);
    stage.tap(CountryInList);
    EXPECT_EQ(GlobelValue::chatType, ChatChannel::Country);
    EXPECT_FALSE(Keyboard::shared().field());
}

TEST_F(Chat, ATypedLinkIsShownAsText) {
    const std::string link = "<a href='event:30,22,250'>horse</a>";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", link));
    open();
    expect({("[Area]Zhao:" + link).c_str()});
}

// A typed message becomes an invitation if it contains this mark and a link.
TEST_F(Chat, OnlyInvitationsToTeamsCanBeFollowed) {
    const std::string mark = "multibattle.label.attackLink", toCityBattle = "20,1,1,1", toHorse = "event:30,22,250";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "Look! " + mark + toHorse));
    open();
    expect({"[Area]Zhao:Look! "});
    tap("Join");
    EXPECT_FALSE(stage.shows("Red hare"));
    tap(CloseDialog);

    GlobelValue::chatMsgs.clear();
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "Come! " + mark + toCityBattle));
    open();
    expect({"[Area]Zhao:Come! "});
    tap("Join");
    expect({"You need a main building of level 81 for this battle"});
}

TEST_F(Chat, MessagesBehindAnOpenItemCardIgnoreTaps) {
    for (int i = 1; i <= 25; ++i) CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", std::string(60, 'm')));
    open();
    static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback("event:26,2,5");
    const CCPoint onTheCard{650, 100}, besideTheCard{400, 254};
    stage.tap(onTheCard);
    EXPECT_EQ(GlobelValue::chatType, ChatChannel::Area);
    stage.tap(besideTheCard);
    EXPECT_EQ(GlobelValue::chatType, ChatChannel::Private);  // the tapped message starts a private message to Zhao
}

TEST_F(Chat, DraggingTheListOrItsScrollBarShowsOlderMessages) {
    for (int i = 1; i <= 25; ++i) CCDataUitls::addChatMsg(line(ChatChannel::Area, "", to_str(i)));
    open();
    const auto drag = [&](CCPoint from, float up) {
        stage.touchDown(from);
        stage.touchMove(from + CCPoint{0, up});
        stage.touchUp(from + CCPoint{0, up});
        stage.frame();
    };
    const auto knob = [] { return Screen::find("c56_1.png").middle; };  // of the scroll bar
    const CCPoint before = knob();
    const auto shows = [&](const char* text) { return stage.shows(text); };
    EXPECT_TRUE(shows("25") && !shows("1"));
    drag({300, 100}, 5000);  // the newest line stays at the bottom, however far the player drags up
    EXPECT_TRUE(shows("25"));
    drag({300, 400}, -100);
    EXPECT_TRUE(!shows("25") && shows("20"));
    drag(knob(), 300);
    EXPECT_TRUE(!shows("25") && shows("1"));
    EXPECT_GT(knob().y, before.y + 200);
}

TEST_F(Chat, TappingAChannelInTheFilterSwitchesItOffAndOn) {
    open();
    stage.tap(Filter);
    stage.frame();
    tap("Realms");
    const int32_t realms = 100;  // the number of this channel
    EXPECT_EQ(GlobelValue::disabledChatTypes, std::vector{realms});
    tap("Realms");
    EXPECT_TRUE(GlobelValue::disabledChatTypes.empty());
}

TEST_F(Chat, OnABattlefieldTheChannelBattleReplacesTheChannelArea) {
    openOnBattlefield();
    expect({"Battle", "Camp"});
    EXPECT_EQ(send("charge"), "Battle|charge");
}

TEST_F(Chat, AfterTheBattleThePlayerSpeaksToHisAreaAgain) {
    openOnBattlefield();
    send("charge");
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.frame();
    open();
    expect({"Area", "Private"});
    EXPECT_EQ(send("home"), "Area|home");
}

TEST_F(Chat, DuringTheWarForTheWorldThereIsAChannelForIt) {
    open();
    EXPECT_FALSE(stage.shows("War"));
    tap(CloseDialog);
    GlobelValue::s_worldCityPrepare.warType = 1;  // the player has chosen a lord
    open();
    expect({"War"});
}

TEST_F(Chat, TheWaitIndicatorDisappearsIfTheChatClosesWhileLoading) {
    // The chat loads one message in each frame.
    for (int i = 1; i <= 25; ++i) CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "hi"));
    auto* window = addToScene(make<CCChatDialog>(false));
    stage.frame();
    EXPECT_TRUE(stage.shows("CCProgress"));
    window->removeFromParent();
    stage.frame();
    EXPECT_FALSE(stage.shows("CCProgress"));
}

// A chat window that is full: 25 players have written a line each.
struct BusyChat : Chat {
    static std::string who(int number) { return "P" + to_str(number); }
    static std::string wordsOf(int number) { return "[Area]" + who(number) + ":hi"; }
    static void speaks(int number) { CCDataUitls::addChatMsg(line(ChatChannel::Area, who(number).c_str(), "hi")); }

    BusyChat() {
        for (int i = 1; i <= 25; ++i) speaks(i);
        open();
        stage.run(0.5f);
    }
    CCPoint at(int number) { return Screen::findText(wordsOf(number)).middle; }
    // Returns the name of the player who would receive the next message.
    std::string spokenTo() {
        stage.run(0.5f);
        for (int i = 1; i <= 30; ++i)
            if (stage.shows(who(i))) return who(i);
        return "nobody";
    }
};

TEST_F(BusyChat, ATapSelectsTheRightPlayerEvenIfANewMessageHasJustArrived) {
    const CCPoint name = at(20);
    speaks(26);
    stage.run(0.1f);
    stage.tap(name);
    EXPECT_EQ(spokenTo(), "P20");
}

TEST_F(BusyChat, ATapSelectsTheRightPlayerEvenIfANewMessageArrivesBeforeTheFingerIsLifted) {
    const CCPoint name = at(22);
    stage.touchDown(name);
    speaks(26);
    stage.run(0.1f);
    stage.touchMove(name + CCPoint{1, 1});
    stage.touchUp(name + CCPoint{1, 1});
    EXPECT_EQ(spokenTo(), "P22");
}

TEST_F(BusyChat, ASecondFingerDoesNotSelectAnotherPlayer) {
    const CCPoint first = at(20), second = at(16);
    stage.touchDown(first);
    stage.touchDown(second, 1);
    stage.touchUp(first);
    stage.touchUp(second, 1);
    EXPECT_EQ(spokenTo(), "P20");
    stage.tap(second);  // works again
    EXPECT_EQ(spokenTo(), "P16");
}

TEST_F(BusyChat, ATouchThatTheSystemCancelsSelectsNobody) {
    const CCPoint name = at(20);
    stage.touchDown(name);
    TouchDispatcher::shared().cancelled(0);
    EXPECT_EQ(spokenTo(), "nobody");
    stage.tap(name);
    EXPECT_EQ(spokenTo(), "P20");
}

TEST_F(BusyChat, MessagesBehindAnOpenListOfChannelsIgnoreTaps) {
    stage.tap(ChannelList);
    stage.tap(Filter);
    stage.run(0.5f);
    // These points lie between the buttons of the two lists.
    for (const CCPoint gap : {CCPoint{72, 169}, CCPoint{650, 158}, CCPoint{650, 210}}) stage.tap(gap);
    EXPECT_EQ(spokenTo(), "nobody");
}

TEST_F(BusyChat, ATapBesideAnOpenListOfChannelsSelectsAPlayerAndClosesTheList) {
    const char* const list = "UI/a/a237.png";
    stage.tap(ChannelList);
    stage.run(0.5f);
    expect({list});
    stage.tap(CCPoint{300, at(20).y});
    EXPECT_EQ(spokenTo(), "P20");
    EXPECT_FALSE(stage.shows(list));
}

}  // namespace
