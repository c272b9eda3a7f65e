// Tests the mail box with the letters in peer/answers/mail.lua.

#include "state/mail.h"

#include "config/game_str.h"
#include "engine/Keyboard.h"
#include "engine/Screen.h"
#include "features/mail/CCMailInfoPanel.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/messages/mail.h"
#include "net/MyThread.h"
#include "net/send.h"
#include "state/battles.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

constexpr uint8_t Summer = 1, Winter = 3;

// The reply to an attack: it was fought, and the game can download this report for the replay.
constexpr uint64_t NewReport = 77;
const std::string sendsBattle = sends(S_2_C_BATTLE_RES, Packet_S2C_BattleRes{.reportId = NewReport, .coolDown = 60});

// The player has seven letters: Find, Arms, Hello, Crops, Ambush, Rain and Muster. Five fit on a page. Arms contains
// 800 silver, a steel glaive and two of another item. Crops contains 5000 silver.
struct MailBox : PlayerTest {
    static constexpr char TextOfFind[] = "On your way home you have found Dragon halberd*1. It is in your store.",
                          TextOfHello[] = "I have heard of your city. Shall we trade?",
                          TextOfRain[] = "It rains all day in Jiangling & the river is < 3 feet below the wall.";
    static constexpr char NextPage[] = "d361.png", PreviousPage[] = "d360.png";
    static constexpr char BattleScreen[] = "CCPersonerBattleScene";  // also shows replays
    // The text of the open letter. A tap on it lists the links in it.
    static constexpr CCPoint LetterText{600, 220};
    // A tick in the box before a letter selects it for the button "Delete".
    static constexpr CCPoint FirstBox{40, 375}, ThirdBox{40, 241};
    static constexpr CCPoint RecipientField{600, 389}, TitleField{600, 364}, TextField{600, 250};  // of a new letter
    // The tabs of the mail box
    static constexpr char AllLetters[] = "CCMailAllDialog", LettersOfPlayers[] = "CCMailPlayerDialog",
                          BattleReports[] = "CCMailBattleDialog";
    // The captions of the tabs. `openBoxWithTabs` shows them.
    static constexpr char NewsTab[] = "News", ReportsTab[] = "Reports", LettersTab[] = "Letters";
    // The menu with the button that opens the mail box
    static constexpr char Menu[] = "CCCheckInDialog", MailButton[] = "Letters";

    MailBox() {
        G::buildings[0]->level = 80;  // at a lower level, the player can't write letters
        G::gameTime.season = Summer;  // in winter, he can't attack
    }
    // Adds a letter on the server. The game doesn't notice it before the next S_2_C_NEW_MAIL. `writeLetter` in
    // peer/answers/mail.lua sends both, but only letters of the court.
    static std::string addsLetter(int id, MailInfo::Kind kind, const std::string& title, const std::string& text) {
        return fillText(
            "table.insert(player.mails, 1, { id = {0}, kind = {1}, sender = 'Cao', title = '{2}', "
            "text = [[{3}]], read = 0, taken = 0, time = 0 }) ",
            {to_str(id), to_str(int(kind)), title, text});
    }
    // The court writes a letter with the title "News". The open mail box shows it.
    void receiveNews() {
        stage.server("writeLetter('News', 'Peace')");
        stage.settle();
    }
    // Runs a script on the server, and loads the list of letters, as at a login.
    void loadLetters(const std::string& before = "") {
        stage.server(before);
        send(Packet_C2S_MailInfo());
        stage.settle();
    }
    void openBox(const char* tab = AllLetters, const std::string& before = "") {
        loadLetters(before);
        open(tab);
    }
    // Opens the tab with all letters. The buttons of the other tabs only appear if the player opens it this way.
    void openBoxWithTabs() {
        loadLetters();
        open(Menu);
        tap(MailButton);
    }
    // Follows a link in the open letter.
    void followLink(const char* caption) {
        stage.tap(LetterText);
        stage.run(0.1f);
        tap(caption);
    }
    static bool isRead(const std::string& title) {
        for (const auto& [id, letter] : G::mailInfoMap)
            if (letter.title == title) return letter.readFlag;
        ADD_FAILURE() << "no letter " << title;
        return false;
    }
};

TEST_F(MailBox, ShowsTheFirstPageAndOpensItsFirstLetter) {
    openBox();
    expect({"[Court] Find", "[Battle] Ambush", "1/2"});  // the first and the last letter of the page
    expect({"Read", "New"});                             // only the first letter is read
    EXPECT_TRUE(stage.mentions("summer 09:00:00"));      // when the letters were sent
    expect({"The court", TextOfFind});
    expect({"On your way home"});  // the list shows the first 16 characters of each letter
    EXPECT_FALSE(stage.shows("No letters"));
    EXPECT_TRUE(isRead("Find"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_ReadMail>(), 1);  // tells the server that the open letter is read
}

TEST_F(MailBox, ALetterThatCameAtNightIsAnnouncedAtEachLoginUntilThePlayerOpensHisMails) {
    stage.server("local link = player.link player.link = 0 writeLetter('News', 'Peace') player.link = link");
    for (const char* login : {"first", "second"}) {
        logIn("newcomer");
        EXPECT_TRUE(G::isHasNewMail) << login;  // the button that opens the mails glows
        G::isHasNewMail = false;                // as after a restart of the game
    }
    openBox();
    logIn("newcomer");
    EXPECT_FALSE(G::isHasNewMail);
}

TEST_F(MailBox, ATappedLetterReplacesTheOpenOne) {
    openBox();
    tap("[Player] Hello");
    expect({"Qian Bo", "Hello", TextOfHello});  // the sender, the title and the text
    EXPECT_FALSE(stage.shows(TextOfFind));
}

TEST_F(MailBox, TheNextArrowShowsTheSecondPageAndOpensItsFirstLetter) {
    openBox();
    tap(NextPage);
    expect({"[Player] Rain", "[Court] Muster", "2/2"});
    expect({TextOfRain});
    EXPECT_EQ(stage.timesSent<Packet_C2S_ReadMail>(), 2);  // he has read the first letter of each page
    tap(NextPage);
    expect({"2/2"});  // there is no third page
}

TEST_F(MailBox, LoadsEachPageOnlyOnce) {
    openBox();
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 5);  // letters fit on a page
    tap(NextPage);
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 7 - 5);  // the other letters
    tap(PreviousPage);
    expect({"1/2", "[Court] Find"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_RecvMail>(), 2);
}

TEST_F(MailBox, ShowsItsLettersEvenIfTheirListArrivesAfterItOpens) {
    ASSERT_TRUE(G::mailIdTypes.empty());  // the game has requested the list at the login, but it hasn't arrived yet
    open(AllLetters);
    expect({"[Court] Find", "1/2"});
}

TEST_F(MailBox, EachTabHidesTheLettersOfTheOtherTabs) {
    openBoxWithTabs();
    const std::pair<const char*, const char*> tabs[] = {
        {NewsTab, "[Court] Find"}, {ReportsTab, "[Battle] Ambush"}, {LettersTab, "[Player] Hello"}};
    for (const auto& shown : tabs) {
        tap(shown.first);
        for (const auto& tab : tabs)
            EXPECT_EQ(stage.shows(tab.second), &tab == &shown) << tab.second << " in " << shown.first;
    }
}

TEST_F(MailBox, AnEmptyTabTellsThatThereAreNoLetters) {
    openBox(BattleReports, "player.mails = {}");
    expect({"No letters", "1/1"});
}

TEST_F(MailBox, ALetterShowsItsGifts) {
    openBox();
    tap("[Court] Arms");
    expect({"Silver", "x800", "Steel glaive", "x1", "x2"});  // one glaive, and two of another item
}

TEST_F(MailBox, ALetterWithGiftsCannotBeDeleted) {
    openBox();
    tap("[Court] Arms");
    tap("Delete");
    expect({"Take what comes with the letter first."});
    EXPECT_FALSE(stage.shows("Delete these letters?"));
}

TEST_F(MailBox, ALetterDisappearsAfterItsGiftsAreTaken) {
    openBox();
    tap("[Court] Arms");
    const uint32_t silver = G::charInfo.silver;
    const size_t items = G::itemList.size();
    tap("Take");
    expect({"Silver*800", "Steel glaive*1"});
    EXPECT_EQ(G::charInfo.silver, silver + 800);
    EXPECT_EQ(G::itemList.size(), items + 1 + 2);  // the glaive, and two of another item
    EXPECT_FALSE(stage.shows("[Court] Arms"));
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(MailBox, TwoLettersDisappearAndAnnounceTheirGiftsOnceEvenIfThePlayerEmptiesThemQuickly) {
    openBox();
    stage.moveServer(0.5);  // the player takes the gifts of both letters before the first reply arrives
    for (const char* letter : {"[Court] Arms", "[Court] Crops"}) {
        stage.tap(letter);
        stage.tap("Take");
    }
    stage.settle();
    EXPECT_EQ(stage.timesSent<Packet_C2S_MailReward>(), 2);
    const auto texts = stage.texts();
    for (const char* gift : {"Silver*800", "Silver*5000"}) EXPECT_EQ(std::ranges::count(texts, gift), 1) << gift;
    EXPECT_FALSE(stage.shows("[Court] Arms"));
    EXPECT_FALSE(stage.shows("[Court] Crops"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_DelMail>(), 2);  // the game deletes each empty letter once
}

TEST_F(MailBox, ALetterWhoseGiftsWereAlreadyTakenCanBeDeleted) {
    openBox();
    tap("[Court] Arms");
    stage.server("rowOf(player.mails, 'Arms', 'title').taken = 1");  // as if the reply to "Take" had been lost
    tap("Take");
    EXPECT_FALSE(stage.shows("Take") || stage.shows("Silver*800"));
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Court] Arms"));
}

TEST_F(MailBox, ALetterThatTheServerNoLongerHasCanBeDeleted) {
    openBox();
    tap("[Player] Hello");
    const std::string losesHello =
        "local _, place = rowOf(player.mails, 'Hello', 'title') table.remove(player.mails, place)";
    stage.server(losesHello);
    tap("Delete");
    tap("OK");
    stage.settle();
    EXPECT_FALSE(stage.shows("[Player] Hello"));
    EXPECT_FALSE(stage.shows(TextOfHello));
}

TEST_F(MailBox, AReadLetterStaysReadEvenIfANewOneArrives) {
    open(Menu);
    stage.moveServer(0.5);
    stage.server("writeLetter('News', 'Peace')");
    stage.run(0.3f);        // this letter is still on its way
    stage.tap(MailButton);  // the mail box shows its first letter, "Find", and so marks it as read
    stage.settle();         // the new letter arrives, and the game requests the list again
    expect({"[Court] News"});
    EXPECT_TRUE(isRead("Find"));
}

TEST_F(MailBox, OnTheLastPageTheNextArrowKeepsTheOpenLetterAndTheTicks) {
    openBox(LettersOfPlayers);
    expect({"1/1"});  // only one page
    tap("[Player] Rain");
    tap(FirstBox);  // puts a tick before the first letter
    tap(NextPage);
    expect({TextOfRain});
    expect({Tick});
}

TEST_F(MailBox, ALostPageIsRequestedAgainWhenThePlayerReturnsToIt) {
    std::string fiveLetters;  // they fill the first page
    for (int id = 900; id < 905; ++id) fiveLetters += addsLetter(id, MailInfo::Battle, "Raid", "Smoke");
    openBox(AllLetters, fiveLetters);
    expect({"1/3", "[Battle] Raid", "Smoke"});
    lose(stage, C_2_S_RECV_MAIL);
    stage.tap(NextPage);
    stage.run(Timeout);
    expect({"2/3"});
    for (const char* text : {"[Battle] Raid", "Smoke", "[Court] Find"}) EXPECT_FALSE(stage.shows(text)) << text;
    tap(PreviousPage);
    expect({"1/3", "[Battle] Raid", "Smoke"});
    tap(NextPage);
    expect({"2/3", "[Court] Find"});  // the first of the older letters
}

TEST_F(MailBox, TappingALetterThatNoLongerExistsDoesNotMarkItAsRead) {
    openBox();
    G::mailInfoMap.clear();  // the letters no longer exist, but the list still shows them
    stage.sent.clear();
    tap("[Player] Hello");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ReadMail>());
}

TEST_F(MailBox, ALetterStaysOpenWhenAnotherArrives) {
    openBox();
    tap("[Player] Hello");
    receiveNews();
    expect({"[Court] News", TextOfHello});
    EXPECT_FALSE(isRead("News"));
}

TEST_F(MailBox, ALetterStaysOpenEvenIfAnotherMovesItToTheNextPage) {
    openBox();
    receiveNews();
    tap("[Court] Crops");  // now the last letter of the page
    receiveNews();
    EXPECT_FALSE(stage.shows("[Court] Crops"));
    expect({"The good emperor shares the harvest with those who kept the peace."});  // the text of "Crops"
}

TEST_F(MailBox, ALetterCanBeDeletedEvenIfTheTabChangedWhileItsGiftsWereTaken) {
    openBoxWithTabs();
    tap("[Court] Arms");
    stage.tap("Take");
    stage.tap(ReportsTab);
    stage.settle();
    tap(NewsTab);
    tap("[Court] Arms");  // is still here, although it is empty
    EXPECT_FALSE(stage.shows("Take"));
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Court] Arms"));
}

TEST_F(MailBox, TheDeleteAllButtonAlsoRemovesLettersOnLaterPages) {
    std::string fiveLetters;  // together with "Ambush", they are one too many for a page
    for (int id = 900; id < 905; ++id) fiveLetters += addsLetter(id, MailInfo::Battle, "Raid", "Smoke");
    openBox(BattleReports, fiveLetters);
    expect({"[Battle] Raid", "Smoke", "1/2"});
    tap("Delete all");
    tap("OK");
    expect({"No letters", "1/1"});
    EXPECT_FALSE(stage.shows("Smoke"));
}

TEST_F(MailBox, TheDeleteAllButtonKeepsLettersWithGifts) {
    openBox();
    tap("Delete all");
    tap("OK");
    const int8_t allKinds = -1;
    EXPECT_EQ(stage.lastSent<Packet_C2S_DelAllMail>().kind, allKinds);
    EXPECT_EQ(G::mailIdTypes.size(), 2u);  // letters are left
    expect({"[Court] Arms", "[Court] Crops", "1/1"});
}

TEST_F(MailBox, TheTickedLetterIsDeletedEvenIfANewLetterMovesItDown) {
    openBox();
    stage.tap(ThirdBox);  // selects "Hello"
    expect({Tick});
    receiveNews();
    expect({"[Court] News"});  // at the top of the list
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Player] Hello"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_DelMail>(), 1);  // no other letter is deleted
}

TEST_F(MailBox, ALetterTickedOnAnotherPageIsNotDeleted) {
    openBox();
    stage.tap(ThirdBox);  // selects "Hello"
    tap(NextPage);        // removes the tick, and opens "Rain"
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Player] Rain"));
    tap(PreviousPage);
    expect({"[Player] Hello"});
}

TEST_F(MailBox, ThePlayersNameInALetterOpensHisCard) {
    openBox();
    tap("[Battle] Ambush");
    followLink("[Xun Meng]");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FollowerInfo>().name, "Xun Meng");  // loads his card
    expect({ClosePanel});                                                   // on the card
}

TEST_F(MailBox, ALinkToABattleOpensItsReplay) {
    const int linksToBattle = 6;
    openBox(AllLetters, addsLetter(900, MailInfo::Battle, "Raid",
                                   "<a href='event:" + to_str(linksToBattle) + ",0000a1b2c3d4e5'>Look!</a>"));
    tap("[Battle] Raid");
    followLink("[Battle]");  // all links to battles have this caption in the menu
    EXPECT_EQ(G::reportId, "0000a1b2c3d4e5");
    expect({BattleScreen});
}

TEST_F(MailBox, AReplayIsLoadedFromThePlayersServerEvenIfTheLastOneWasNot) {
    openBox();
    tap("[Battle] Ambush");
    MyThread::REPORT_SEA_IP = "elsewhere";  // the host of the last replay
    followLink("[Battle]");
    ASSERT_TRUE(stage.shows(BattleScreen));
    EXPECT_EQ(stage.asked.back().url.find("elsewhere"), std::string::npos);
}

TEST_F(MailBox, TheMenuOfLinksStaysInsideTheLetter) {
    openBox();
    tap("[Battle] Ambush");
    const float left = 473, right = 788, bottom = 10, top = 420;  // the borders of the letter
    for (const CCPoint corner : {CCPoint{480, 415}, {780, 415}, {480, 15}, {780, 15}}) {
        stage.tap(corner);
        const Screen::Item menu = Stage::find("UI/a/a177.png");  // its background
        ASSERT_TRUE(menu.node);
        EXPECT_GE(menu.middle.x - menu.size.width / 2, left);
        EXPECT_LE(menu.middle.x + menu.size.width / 2, right);
        EXPECT_GE(menu.middle.y - menu.size.height / 2, bottom);
        EXPECT_LE(menu.middle.y + menu.size.height / 2, top);
    }
}

TEST_F(MailBox, OnlyValidLinksInALetterGetACaption) {
    // The number is the kind of the link: 5 opens a player's card, 6 and 7 replay a battle, and 9 attacks a player.
    const struct {
        const char *link, *caption;
    } cases[] = {{"event:5,Zhao", "[Zhao]"},
                 {"event: 9, Zhao", "[Attack]"},
                 {"event:7,ab12", "[Battle]"},
                 {"event:6,../../etc/passwd", ""},
                 {"event:6,0123456789012345678901234567890", ""},  // longer than the name of any report
                 {"event:5,a name that is longer than any player can have", ""},
                 {"event:8,ab12", ""},  // a duel, which letters don't link to
                 {"event:x,ab12", ""},
                 {"event:99999999999999999999,ab12", ""},
                 {"event:5", ""},
                 {"event:5,", ""},
                 {"5,Zhao", ""},
                 {"", ""}};
    for (const auto& [link, caption] : cases) EXPECT_EQ(readMailLink(link).caption, caption) << link;
}

TEST_F(MailBox, ThePlayerCanAttackTheEnemyNamedInALetter) {
    openBox(AllLetters, on(C_2_S_REQUEST_BATLE_PVP, sendsBattle));
    tap("[Battle] Ambush");
    followLink("[Attack]");
    expect({"Attack Xun Meng?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattle_PVP>().name, "Xun Meng");
    expect({BattleScreen});
}

TEST_F(MailBox, ARefusedAttackShowsTheReason) {
    const std::string cityIsProtected = "send(S_2_C_BATTLE_FAILED, u8(6))";
    openBox(AllLetters, on(C_2_S_REQUEST_BATLE_PVP, cityIsProtected));
    tap("[Battle] Ambush");
    followLink("[Attack]");
    tap("OK");
    expect({"The city is under protection."});
}

// The player must still rest after a battle. In summer, he could end this rest for gold.
TEST_F(MailBox, InWinterAnAttackIsRefusedBeforeThePlayerPaysToEndHisRest) {
    openBox();
    tap("[Battle] Ambush");
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle].start(600);
    G::gameTime.season = Winter;
    followLink("[Attack]");
    expect({"No army marches in winter."});
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // he is asked neither whether to attack nor whether to pay
}

TEST_F(MailBox, BeforeAnAttackThePlayerIsAskedAboutMissingOrdersAndSoldiers) {
    const std::string sendsOrder = sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{.result = 0});
    openBox(AllLetters, on(C_2_S_BUY_MILITARY_ORDERS, sendsOrder) + on(C_2_S_REQUEST_BATLE_PVP, sendsBattle));
    tap("[Battle] Ambush");
    G::charInfo.orders = G::charInfo.soldiers = 0;
    followLink("[Attack]");
    tap("OK");  // attacks
    tap("OK");  // buys an order
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyMilitryOrders>());
    expect({"You have no soldiers. Attack all the same?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    tap("OK");
    expect({BattleScreen});
}

TEST_F(MailBox, LinksInALetterFromAnotherPlayerAreShownAsPlainText) {
    openBox(LettersOfPlayers,
            addsLetter(900, MailInfo::Player, "Silk", "Thank you for the silk. <a href='event:9,Emperor Zhao'>.</a>"));
    tap("[Player] Silk");
    expect({"Thank you for the silk. <a href='event:9,Emperor Zhao'>.</a>"});
    stage.tap(LetterText);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("[Attack]"));  // in a letter of the court, this link would have this caption
}

// The player attacks, and watches the old battle from the letter while the new one is fought. Then the new one is
// replayed, too.
TEST_F(MailBox, ABattleFoughtDuringAReplayIsReplayedAfterwards) {
    const std::string fightsForFourSeconds = "after(4, function() " + sendsBattle + " end)";
    openBox(AllLetters, on(C_2_S_REQUEST_BATLE_PVP, fightsForFourSeconds));
    tap("[Battle] Ambush");
    followLink("[Attack]");
    tap("OK");
    tap("[Battle]");  // the menu of links is still open
    stage.until([&] { return stage.shows("BattleResultDialog"); });
    tap("Leave");  // ends the replay of the old battle
    expect({BattleScreen});
    const std::string newReport = "/000000000000" + to_str(NewReport) + ".dat";
    EXPECT_TRUE(stage.asked.back().url.ends_with(newReport)) << stage.asked.back().url;
}

TEST_F(MailBox, TheCopyButtonCopiesTheTextOfTheOpenLetter) {
    openBox();
    tap("[Player] Hello");
    tap("Copy");
    expect({"The letter has been copied."});
    EXPECT_TRUE(stage.device.wasCalled("saveClipInfo(" + std::string(TextOfHello) + ")"));
}

TEST_F(MailBox, AnAnswerGoesToTheSenderOfTheLetter) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    expect({"Re: Hello"});
    stage.tap(TextField);
    stage.type("Yes & gladly");
    tap("Send");
    const auto letter = stage.lastSent<Packet_C2S_SendMail>();
    EXPECT_EQ(letter.recipient.exact(), "Qian Bo");
    EXPECT_EQ(letter.title, "Re: Hello");
    EXPECT_EQ(letter.content, "Yes & gladly");
}

TEST_F(MailBox, AnAnswerGoesToTheExactNameOfTheSenderEvenIfItContainsUnusualBlanks) {
    openBox(AllLetters, "rowOf(player.mails, 'Hello', 'title').sender = 'Qian\u3000\\tBo'");
    tap("[Player] Hello");
    tap("Answer");
    stage.tap(TextField);
    stage.type("Yes");
    tap("Send");
    EXPECT_EQ(stage.lastSent<Packet_C2S_SendMail>().recipient.exact(), "Qian\u3000\tBo");
}

TEST_F(MailBox, ALetterWithoutATextIsNotSent) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    tap("Send");
    expect({"The letter is empty."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SendMail>());
}

TEST_F(MailBox, ATapOnALetterClosesTheUnfinishedAnswer) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    tap("[Player] Hello");
    expect({TextOfHello});
    EXPECT_FALSE(stage.shows("Send"));
}

TEST_F(MailBox, ADoubleTapThatClosesTheKeyboardDoesNotCloseTheUnfinishedAnswer) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    stage.tap(TextField);
    stage.type("Yes");
    stage.tapTwice(stage.placeOf("[Player] Hello"));
    expect({"Yes", "Send"});
    EXPECT_EQ(Keyboard::shared().field(), nullptr);
}

TEST_F(MailBox, ALetterCanBeSentWithoutATitle) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    stage.tap(TitleField);
    stage.type("");  // deletes "Re: Hello"
    stage.tap(TextField);
    stage.type("Without a title");
    tap("Send");
    EXPECT_EQ(stage.lastSent<Packet_C2S_SendMail>().title, "");
}

TEST_F(MailBox, ANewLetterGoesToTheTypedPlayer) {
    openBox();
    tap("Write");
    const std::pair<CCPoint, const char*> texts[] = {
        {RecipientField, "Qian Bo"}, {TitleField, "Silk"}, {TextField, "Do you need silk?"}};
    for (const auto& [field, text] : texts) {
        stage.tap(field);
        stage.type(text);
    }
    tap("Send");
    const auto letter = stage.lastSent<Packet_C2S_SendMail>();
    EXPECT_EQ(letter.recipient.exact(), "Qian Bo");
    EXPECT_EQ(letter.title, "Silk");
    EXPECT_EQ(letter.content, "Do you need silk?");
}

TEST_F(MailBox, TheReplyToALetterAppearsInTheOpenMailBox) {
    openBox();
    tap("[Player] Hello");
    tap("Answer");
    stage.tap(TextField);
    stage.type("Yes");
    tap("Send");
    tap("OK");     // closes the notice that the letter is sent
    tap("Close");  // returns from the new letter to the one that he has answered
    expect({TextOfHello});
    EXPECT_FALSE(stage.shows("Send"));
    stage.run(6);                 // the sample server's lords reply after five seconds
    expect({"[Player] Re: He"});  // the list shows the first six characters of a title
}

}  // namespace
