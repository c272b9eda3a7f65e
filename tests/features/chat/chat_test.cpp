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

// A typed message becomes an invitation if it contains this mark and a link. The chat then shows the word "Join"
// instead.
const std::string InvitesTo = "multibattle.label.attackLink";

// Buttons of the chat: the tab "Area", the list of channels to write in, the emoticons, and the channels that are shown
constexpr CCPoint AreaTab{391, 452}, ChannelList{72, 36}, Emoticons{645, 38}, Filter{650, 450};
// The channel "Country" in the open list of channels
constexpr CCPoint CountryInList{72, 254};

struct Chat : PlayerTest {
    int32_t& writesTo = GlobelValue::chatType;  // the channel that receives what the player writes

    Chat() {
        GlobelValue::chatMsgs.clear();
        writesTo = ChatChannel::Area;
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
    void setMainBuildingLevel(int level) { GlobelValue::buildings[0]->level = uint16_t(level); }
    // Adds more lines than the window can show.
    void fillWith25Lines(const std::string& text) {
        for (int i = 1; i <= 25; ++i) CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", text));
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
    EXPECT_GT(Stage::find("[Area]Zhao:first").middle.y, Stage::find("[Legion]Mei:second").middle.y);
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

// Otherwise a player could fill a row with blanks, and let the next row look like a message of Ann.
TEST_F(Chat, SuccessiveBlanksInAMessageAreShownAsOne) {
    const std::string fillARow(95, ' '), wideSpace = "\u3000", noBreakSpace = "\u00a0";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "hi" + fillARow + "[Area]Ann:sold"));
    CCDataUitls::addChatMsg(
        line(ChatChannel::Area, "Mei", "hi" + wideSpace + " " + noBreakSpace + wideSpace + "\n" + "[Area]Ann:sold"));
    open();
    expect({"[Area]Zhao:hi [Area]Ann:sold", "[Area]Mei:hi [Area]Ann:sold"});
}

TEST_F(Chat, TheWrappedLinesOfAMessageAreIndented) {
    open();
    const Picture empty = stage.picture();
    // Each kind of message wraps its lines in its own way. All three messages are longer than a line.
    constexpr int words = 1, battleReport = 6;
    const std::string reportId = "88", attacker(70, 'A'), defender(70, 'B'), team = "18,1";
    std::string imitation;  // without the indentation, its wrapped lines would look like messages of Ann
    while (imitation.size() < 150) imitation += "[Area]Ann: ";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", imitation, words));
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", reportId + "," + attacker + "," + defender, battleReport));
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", std::string(70, 'm') + InvitesTo + team, words));
    stage.run(0.5f);
    const Picture full = stage.picture();
    // Compares the strip at the left edge of the list, pixel row by pixel row. Wrapped lines leave it empty.
    const size_t scaleX = size_t(full.width) / 800;
    const float scaleY = float(full.height) / 480;
    const size_t listTop = size_t(60 * scaleY), listBottom = size_t(400 * scaleY), listLeft = 32 * scaleX,
                 stripWidth = 18 * scaleX, bytesPerPixel = 4;
    int linesInStrip = 0;
    bool isText = false;
    for (size_t y = listTop; y < listBottom; ++y) {
        const size_t begin = (y * size_t(full.width) + listLeft) * bytesPerPixel,
                     end = begin + stripWidth * bytesPerPixel;
        const bool wasText =
            std::exchange(isText, !std::equal(&full.pixels[begin], &full.pixels[end], &empty.pixels[begin]));
        linesInStrip += isText && !wasText;
    }
    EXPECT_EQ(linesInStrip, 3);  // the first line of each message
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
        setMainBuildingLevel(level);
        GlobelValue::charInfo.country = uint8_t(country);
        writesTo = channel;
        closeScreens();
        open();
        EXPECT_EQ(send("hi"), sent) << channel << " " << level;
        EXPECT_TRUE(!*told || stage.shows(told)) << told;
    }
}

TEST_F(Chat, NothingIsSentToALegionThatThePlayerDoesNotHave) {
    const uint8_t none = 0;
    GlobelValue::charInfo.legionState = none;
    writesTo = ChatChannel::Legion;
    open();
    EXPECT_EQ(send("hi"), "nothing");
}

TEST_F(Chat, APrivateMessageWithoutAReceiverIsNotSent) {
    writesTo = ChatChannel::Private;
    open();
    EXPECT_EQ(send("hi"), "nothing");
}

// Two thumbs can open two chats, one above the other: one thumb taps the bar that shows the latest message, and the
// other the button below it.
TEST_F(Chat, AMessageGoesToTheShownChannelEvenIfAnotherWasChosenInASecondChat) {
    setMainBuildingLevel(40);  // from this level, each chat opens with the channel "World"
    PlayerTest::open("CCMainCtiyScene");
    CCDataUitls::addChatMsg(line(ChatChannel::World, "Zhao", "hi"));  // appears in the bar
    stage.run(2);
    const char *const chatButton = "f104.png", *const messageBar = "f68.png";
    const CCPoint button = stage.placeOf(chatButton);
    constexpr int otherThumb = 1;
    stage.touchDown(button, otherThumb);
    tap(messageBar);
    stage.touchUp(button, otherThumb);
    stage.settle();
    tap(ChannelList);
    tap(CountryInList);
    EXPECT_EQ(send("hi"), "Country|hi");
    tap(CloseDialog);
    ASSERT_TRUE(stage.shows("CCChatDialog"));  // the chat below, which still shows "World"
    EXPECT_EQ(send("hi"), "World|hi");
}

TEST_F(Chat, OnlyTeachersCanSendMoreThanOneMessagePerSecond) {
    open();
    EXPECT_EQ(send("hi"), "Area|hi");
    EXPECT_EQ(send("again"), "nothing");
    stage.run(1);
    EXPECT_EQ(send("again"), "Area|again");
    GlobelValue::s_isInstructor = true;  // the player is now a teacher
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
    EXPECT_EQ(send("[Joy][Joy]"), "Area|&10&10");  // the code of the first emoticon
    stage.run(1);                                  // until the player may send again
    EXPECT_EQ(send("[joy]"), "Area|[joy]");        // no emoticon has this name
}

TEST_F(Chat, ADoubleTapOnTheEmoticonButtonLeavesTheEmoticonsOpen) {
    const char* const anEmoticon = "Cool";
    open();
    stage.tap(Emoticons);
    stage.run(0.1f);
    stage.tap(Emoticons);
    stage.run(0.5f);
    expect({anEmoticon});
    stage.tap(Emoticons);  // a later tap closes them
    stage.frame();
    EXPECT_FALSE(stage.shows(anEmoticon));
}

TEST_F(Chat, TappingAMessageStartsAPrivateMessageToItsSender) {
    const std::string zhao = "Zhao", nameWithWideSpace = "Li\u3000Bai";  // must reach the server unchanged
    for (const std::string& sender : {zhao, nameWithWideSpace}) {
        CCDataUitls::addChatMsg(line(ChatChannel::Area, sender.c_str(), "hi"));
        open();
        tap(("[Area]" + sender + ":hi").c_str());
        EXPECT_EQ(writesTo, ChatChannel::Private);
        expect({sender.c_str()});  // in the field for the receiver
        EXPECT_EQ(send("hello"), "Private to " + sender + "|hello");
        expect({sender.c_str()});  // still there, so the next message goes to the same player
        tap(CloseDialog);
    }
}

TEST_F(Chat, ADoubleTapThatClosesTheKeyboardDoesNotChooseAnotherReceiver) {
    open();
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Cao", "hi"));
    stage.run(0.5f);
    type("Cao is a traitor");
    stage.tapTwice(stage.placeOf("[Area]Cao:hi"));
    EXPECT_EQ(Keyboard::shared().field(), nullptr);
    stage.tap("Send");
    EXPECT_EQ(stage.lastSent<Sent>().channel, ChatChannel::Area);
}

TEST_F(Chat, LeavingThePrivateChannelClosesTheKeyboardOfTheNameField) {
    writesTo = ChatChannel::Private;
    open();
    const CCPoint nameField{170, 38};
    stage.tap(nameField);
    const auto isKeyboardOpen = [] { return Keyboard::shared().field() != nullptr; };
    EXPECT_TRUE(isKeyboardOpen());
    stage.tap(ChannelList);
    stage.tap(CountryInList);
    EXPECT_EQ(writesTo, ChatChannel::Country);
    EXPECT_FALSE(isKeyboardOpen());
}

TEST_F(Chat, ATypedLinkIsShownAsText) {
    const std::string link = "<a href='event:30,22,250'>horse</a>";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", link));
    open();
    expect({("[Area]Zhao:" + link).c_str()});
}

TEST_F(Chat, TheJoinButtonOfAnInvitationLeadsToTheCityBattle) {
    const std::string teamInCityBattle = "20,1,1,1";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "Come! " + InvitesTo + teamInCityBattle));
    open();
    expect({"[Area]Zhao:Come! "});
    setMainBuildingLevel(81);  // city battles need this level
    tap("Join");
    expect({"CityEnterScene"});
}

TEST_F(Chat, AnInvitationDoesNotOpenOtherLinks) {
    const std::string theHorseRedHare = "event:30,22,250";
    CCDataUitls::addChatMsg(line(ChatChannel::Area, "Zhao", "Look! " + InvitesTo + theHorseRedHare));
    open();
    expect({"[Area]Zhao:Look! "});
    tap("Join");
    EXPECT_FALSE(stage.shows("Red hare"));
}

TEST_F(Chat, MessagesBehindAnOpenItemCardIgnoreTaps) {
    const std::string reachesBelowTheCard(60, 'm');
    fillWith25Lines(reachesBelowTheCard);
    open();
    const char* const toRuby = "event:26,2,5";
    static_cast<CCChatDialog*>(Screen::find("CCChatDialog").node)->menuLinkCallback(toRuby);
    expect({"Ruby"});  // on the card
    const CCPoint onTheCard{650, 100}, besideTheCard{400, 254};
    stage.tap(onTheCard);
    EXPECT_EQ(writesTo, ChatChannel::Area);
    stage.tap(besideTheCard);
    EXPECT_EQ(writesTo, ChatChannel::Private);  // a tap on a message starts a private message to its sender
}

TEST_F(Chat, DraggingTheListOrItsScrollBarShowsOlderMessages) {
    const char *const oldest = "1", *const newest = "25";
    for (int i = 1; i <= 25; ++i) CCDataUitls::addChatMsg(line(ChatChannel::Area, "", to_str(i)));
    open();
    const auto drag = [&](CCPoint from, CCPoint by) {
        stage.touchDown(from);
        stage.touchMove(from + by);
        stage.touchUp(from + by);
        stage.frame();
    };
    constexpr CCPoint inTheList{300, 250}, up{0, 100}, down{0, -100};
    const auto knob = [] { return Stage::find("c56_1.png").middle; };  // of the scroll bar
    const auto shows = [&](const char* text) { return stage.shows(text); };
    EXPECT_TRUE(shows(newest) && !shows(oldest));
    const CCPoint bottom = stage.placeOf(newest);
    drag(inTheList, up);
    EXPECT_EQ(stage.placeOf(newest), bottom);  // it can't move up, because no line is below it
    drag(inTheList, down);
    EXPECT_TRUE(!shows(newest) && shows("20"));
    const CCPoint before = knob(), topOfTheBar{before.x, 400};
    drag(before, topOfTheBar - before);
    EXPECT_TRUE(!shows(newest) && shows(oldest));
    EXPECT_GT(knob().y, before.y);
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
    expect({"Battle"});
    EXPECT_FALSE(stage.shows("Area"));
    EXPECT_EQ(send("charge"), "Battle|charge");
}

TEST_F(Chat, OnABattlefieldTheChannelCampReplacesTheChannelPrivate) {
    openOnBattlefield();
    expect({"Camp"});
    EXPECT_FALSE(stage.shows("Private"));
}

TEST_F(Chat, AfterTheBattleThePlayerSpeaksToHisAreaAgain) {
    openOnBattlefield();
    EXPECT_EQ(send("charge"), "Battle|charge");
    closeScreens();  // leaves the battlefield
    open();
    EXPECT_EQ(send("home"), "Area|home");
}

TEST_F(Chat, DuringTheWarForTheWorldThereIsAChannelForIt) {
    open();
    EXPECT_FALSE(stage.shows("War"));
    tap(CloseDialog);
    GlobelValue::s_worldCityPrepare.warType = 1;  // the player has chosen for which lord he fights
    open();
    expect({"War"});
}

TEST_F(Chat, TheWaitIndicatorDisappearsIfTheChatClosesWhileLoading) {
    fillWith25Lines("hi");  // the chat loads one in each frame
    constexpr bool isOnBattlefield = false;
    auto* window = addToScene(make<CCChatDialog>(isOnBattlefield));
    stage.frame();
    EXPECT_TRUE(stage.shows("CCProgress"));
    window->removeFromParent();
    stage.frame();
    EXPECT_FALSE(stage.shows("CCProgress"));
}

// A chat window that is full: the players P1 to P25 have written a line each.
struct BusyChat : Chat {
    static std::string who(int number) { return "P" + to_str(number); }
    static std::string wordsOf(int number) { return "[Area]" + who(number) + ":hi"; }
    static void speaks(int number) { CCDataUitls::addChatMsg(line(ChatChannel::Area, who(number).c_str(), "hi")); }

    BusyChat() {
        for (int i = 1; i <= 25; ++i) speaks(i);
        open();
        stage.run(0.5f);
    }
    CCPoint at(int number) { return Stage::find(wordsOf(number)).middle; }
    // Returns the name of the player who would receive the next private message. A tap on a line selects its sender.
    std::string spokenTo() {
        stage.run(0.5f);
        for (int i = 1; i <= 30; ++i)
            if (stage.shows(who(i))) return who(i);
        return "nobody";
    }
};

TEST_F(BusyChat, ATapSelectsTheRightPlayerEvenIfANewMessageHasJustArrived) {
    const CCPoint name = at(20);
    speaks(26);  // moves all lines up, just before the player taps
    stage.run(0.1f);
    stage.tap(name);
    EXPECT_EQ(spokenTo(), "P20");
}

TEST_F(BusyChat, ATapSelectsTheRightPlayerEvenIfANewMessageArrivesBeforeTheFingerIsLifted) {
    const CCPoint name = at(22);
    stage.touchDown(name);
    speaks(26);  // moves all lines up under the finger
    stage.run(0.1f);
    stage.touchMove(name + CCPoint{1, 1});  // a finger never rests quite still
    stage.touchUp(name + CCPoint{1, 1});
    EXPECT_EQ(spokenTo(), "P22");
}

TEST_F(BusyChat, ASecondFingerDoesNotSelectAnotherPlayer) {
    const CCPoint first = at(20), second = at(16);
    constexpr int secondFinger = 1;
    stage.touchDown(first);
    stage.touchDown(second, secondFinger);
    stage.touchUp(first);
    stage.touchUp(second, secondFinger);
    EXPECT_EQ(spokenTo(), "P20");
    stage.tap(second);  // a tap with one finger selects him
    EXPECT_EQ(spokenTo(), "P16");
}

TEST_F(BusyChat, ATouchThatTheSystemCancelsSelectsNobody) {
    const CCPoint name = at(20);
    constexpr int finger = 0;
    stage.touchDown(name, finger);
    TouchDispatcher::shared().cancelled(finger);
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
    const CCPoint besideTheList{300, at(20).y};  // in the line of P20
    stage.tap(besideTheList);
    EXPECT_EQ(spokenTo(), "P20");
    EXPECT_FALSE(stage.shows(list));
}

}  // namespace
