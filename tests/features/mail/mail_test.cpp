// Tests the mail box with the letters in peer/answers/mail.lua.

#include "state/mail.h"

#include "config/game_str.h"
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

struct MailBox : PlayerTest {
    static constexpr char NextPage[] = "d361.png", PreviousPage[] = "d360.png";
    // The text of the open letter. A tap on it lists the links in it.
    static constexpr CCPoint LetterText{600, 220};
    // The box before the first letter of the list, with which the player selects letters to delete
    static constexpr CCPoint FirstBox{40, 375};

    MailBox() { G::buildings[0]->level = 80; }
    // Adds a letter on the server. The game doesn't notice it before the next S_2_C_NEW_MAIL. `writeLetter` in
    // peer/answers/mail.lua sends both, but only letters of the court.
    static std::string addsLetter(int id, MailInfo::Kind kind, const std::string& title, const std::string& text) {
        return fillText(
            "table.insert(player.mails, 1, { id = {0}, kind = {1}, sender = 'Cao', title = '{2}', "
            "text = [[{3}]], read = 0, taken = 0, time = 0 }) ",
            {to_str(id), to_str(int(kind)), title, text});
    }
    void enter(const char* dialog = "CCMailAllDialog", const std::string& before = "") {
        stage.server(before);
        send(Packet_C2S_MailInfo());  // the login sends this request, too
        stage.run(0.1f);
        open(dialog);
    }
};

TEST_F(MailBox, ShowsTheFirstPageAndOpensItsFirstLetter) {
    enter();
    expect({"[Court] Find", "[Battle] Ambush", "1/2", "The court",
            "On your way home you have found Dragon halberd*1. It is in your store."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 5);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ReadMail>(), 1);
    tap(NextPage);
    expect({"[Player] Rain", "[Court] Muster", "2/2",
            "It rains all day in Jiangling & the river is < 3 feet below the wall."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 2);
    tap(NextPage);
    expect({"2/2"});
    tap(PreviousPage);
    EXPECT_EQ(stage.timesSent<Packet_C2S_RecvMail>(), 2);  // the game keeps the pages that it has loaded
    EXPECT_EQ(stage.timesSent<Packet_C2S_ReadMail>(), 2);
}

TEST_F(MailBox, ShowsItsLettersEvenIfTheirListArrivesAfterItOpens) {
    open("CCMailAllDialog");
    send(Packet_C2S_MailInfo());
    stage.settle();
    expect({"[Court] Find", "1/2"});
}

TEST_F(MailBox, EachTabHidesTheLettersOfTheOtherTabs) {
    enter("CCCheckInDialog");
    tap("Letters");
    const std::pair<const char*, const char*> tabs[] = {
        {"News", "[Court] Find"}, {"Reports", "[Battle] Ambush"}, {"Letters", "[Player] Hello"}};
    for (const auto& shown : tabs) {
        tap(shown.first);
        for (const auto& tab : tabs)
            EXPECT_EQ(stage.shows(tab.second), &tab == &shown) << tab.second << " in " << shown.first;
    }
    expect({"[Player] Rain", "1/1", "Answer"});
    enter("CCMailBattleDialog", "player.mails = {}");
    expect({"No letters", "1/1"});
}

TEST_F(MailBox, ALetterDisappearsAfterItsGiftsAreTaken) {
    enter();
    tap("[Court] Arms");
    expect({"Silver", "x800", "Steel glaive", "x1", "x2"});
    tap("Delete");
    expect({"Take what comes with the letter first."});
    EXPECT_FALSE(stage.shows("Delete these letters?"));

    const uint32_t silver = G::charInfo.silver;
    const size_t items = G::itemList.size();
    tap("Take");
    stage.run(0.6f);
    expect({"Silver*800", "Steel glaive*1"});
    EXPECT_EQ(G::charInfo.silver, silver + 800);
    EXPECT_EQ(G::itemList.size(), items + 3);
    EXPECT_FALSE(stage.shows("[Court] Arms"));
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(MailBox, TwoLettersDisappearEvenIfTheirGiftsAreTakenQuickly) {
    enter();
    stage.moveServer(0.5);  // both letters are emptied before the first answer arrives
    for (const char* letter : {"[Court] Arms", "[Court] Crops"}) {
        stage.tap(letter);
        stage.tap("Take");
    }
    stage.settle();
    stage.run(0.6f);
    EXPECT_EQ(stage.timesSent<Packet_C2S_MailReward>(), 2);
    EXPECT_FALSE(stage.shows("[Court] Arms"));
    EXPECT_FALSE(stage.shows("[Court] Crops"));
}

TEST_F(MailBox, ALetterWhoseGiftsWereAlreadyTakenCanBeDeleted) {
    enter();
    tap("[Court] Arms");
    stage.server("player.mails[2].taken = 1");  // as if the gifts had been taken, but the answer had been lost
    tap("Take");
    EXPECT_FALSE(stage.shows("Take") || stage.shows("Silver*800"));
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Court] Arms"));
}

TEST_F(MailBox, ALetterThatTheServerNoLongerHasCanBeDeleted) {
    enter();
    tap("[Player] Hello");
    stage.server("table.remove(player.mails, 3)");  // the same letter
    tap("Delete");
    tap("OK");
    stage.settle();
    EXPECT_FALSE(stage.shows("[Player] Hello"));
    EXPECT_FALSE(stage.shows("I have heard of your city. Shall we trade?"));
}

TEST_F(MailBox, AReadLetterStaysReadEvenIfANewOneArrives) {
    enter("CCCheckInDialog");
    stage.moveServer(0.5);
    stage.server("writeLetter('News', 'Peace')");
    stage.run(0.3f);
    // Requests the page. The new letter arrives before the answer, so the game requests the page again.
    stage.tap("Letters");
    stage.settle();
    expect({"[Court] News"});
    stage.tap("[Court] Arms");
    const uint64_t find = 107;  // the letter "Find", which was open before
    EXPECT_EQ(G::mailInfoMap.at(find).readFlag, 1);
}

TEST_F(MailBox, EachGiftIsAnnouncedOnceEvenIfTwoLettersAreEmptiedQuickly) {
    enter("CCMailAllDialog");
    stage.moveServer(0.5);
    for (const char* letter : {"[Court] Arms", "[Court] Crops"}) {
        stage.tap(letter);
        stage.tap("Take");
    }
    stage.settle();
    const auto texts = stage.texts();
    for (const char* gift : {"Silver*800", "Silver*5000"}) EXPECT_EQ(std::ranges::count(texts, gift), 1) << gift;
    EXPECT_EQ(stage.timesSent<Packet_C2S_DelMail>(), 2);
}

TEST_F(MailBox, OnTheLastPageTheNextArrowKeepsTheSelectedLetterOpen) {
    enter("CCMailPlayerDialog");
    tap("[Player] Rain");
    tap(FirstBox);
    tap(NextPage);
    expect(
        {"It rains all day in Jiangling & the river is < 3 feet below the wall.", Tick});  // the letter is still ticked
}

TEST_F(MailBox, ALostPageIsRequestedAgainWhenThePlayerReturnsToIt) {
    std::string fiveLetters;  // they fill a page
    for (int id = 900; id < 905; ++id) fiveLetters += addsLetter(id, MailInfo::Battle, "Raid", "Smoke");
    enter("CCCheckInDialog", fiveLetters);
    open("CCMailAllDialog");
    expect({"1/3", "[Battle] Raid", "Smoke"});
    lose(stage, C_2_S_RECV_MAIL);
    stage.tap(NextPage);
    stage.run(Timeout);
    expect({"2/3"});
    EXPECT_FALSE(stage.shows("[Battle] Raid"));
    EXPECT_FALSE(stage.shows("Smoke"));
    tap(PreviousPage);
    expect({"1/3", "[Battle] Raid", "Smoke"});
    tap(NextPage);
    expect({"2/3", "[Court] Find"});
}

TEST_F(MailBox, TappingALetterThatNoLongerExistsDoesNotMarkItAsRead) {
    enter();
    const int read = stage.timesSent<Packet_C2S_ReadMail>();
    G::mailInfoMap.clear();
    tap("[Player] Hello");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ReadMail>(), read);
}

TEST_F(MailBox, ALetterStaysOpenWhenAnotherArrives) {
    enter();
    const auto newsArrive = [&] {
        stage.server("writeLetter('News', 'Peace')");
        stage.run(0.6f);
        expect({"[Court] News"});
        EXPECT_EQ(G::mailInfoMap.at(G::mailIdTypes[0]->id).readFlag, 0);
    };
    tap("[Player] Hello");
    newsArrive();
    expect({"I have heard of your city. Shall we trade?"});
    tap("[Court] Crops");  // the last letter of the page
    newsArrive();
    EXPECT_FALSE(stage.shows("[Court] Crops"));
    expect({"The good emperor shares the harvest with those who kept the peace."});
}

TEST_F(MailBox, ALetterCanBeDeletedEvenIfTheTabChangedWhileItsGiftsWereTaken) {
    enter("CCCheckInDialog");
    tap("Letters");
    tap("[Court] Arms");
    stage.tap("Take");
    stage.tap("Reports");
    stage.settle();
    tap("News");
    tap("[Court] Arms");
    EXPECT_FALSE(stage.shows("Take"));
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Court] Arms"));
}

TEST_F(MailBox, TheDeleteAllButtonAlsoRemovesLettersOnLaterPages) {
    enter("CCCheckInDialog");
    for (int id = 900; id < 908; ++id)
        stage.server(addsLetter(id, MailInfo::Battle, "Raid", "") +
                     sends(S_2_C_NEW_MAIL, Packet_S2C_NewMail{.mailId = uint64_t(id), .kind = MailInfo::Battle}));
    stage.run(2);
    open("CCMailBattleDialog");
    expect({"[Battle] Raid", "1/2"});
    tap("Delete all");
    tap("OK");
    stage.run(1);
    expect({"No letters", "1/1"});
}

TEST_F(MailBox, TheTickedLetterIsDeletedEvenIfANewLetterMovesItDown) {
    enter();
    stage.tap(FirstBox - CCPoint{0, 2 * 67});  // selects the third letter, "Hello"
    stage.server("writeLetter('News', '')");
    stage.run(0.6f);
    expect({"[Court] News"});
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Player] Hello"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_DelMail>(), 1);
    EXPECT_EQ(G::mailIdTypes.size(), 7u);

    tap("Delete all");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DelAllMail>().kind, -1);
    EXPECT_EQ(G::mailIdTypes.size(), 2u);  // only the letters that still contain gifts are left
    expect({"[Court] Arms", "[Court] Crops", "1/1"});
}

TEST_F(MailBox, LinksInALetterOpenAPlayersCardOrAReplay) {
    enter();
    tap("[Battle] Ambush");
    const auto follow = [&](const char* link) {
        if (!stage.shows(link)) stage.tap(LetterText);
        stage.run(0.1f);
        tap(link);
    };
    follow("[Xun Meng]");
    EXPECT_EQ(stage.lastSent<Packet_C2S_FollowerInfo>().name, "Xun Meng");
    tap(ClosePanel);
    MyThread::REPORT_SEA_IP = "elsewhere";  // as if the player had watched a battle of another server before
    follow("[Battle]");
    EXPECT_EQ(G::reportId, "0000a1b2c3d4e5");
    EXPECT_EQ(stage.asked.back().url.find("elsewhere"), std::string::npos);
    expect({"CCPersonerBattleScene"});
}
TEST_F(MailBox, TheMenuOfLinksStaysInsideTheLetter) {
    enter();
    tap("[Battle] Ambush");
    for (const CCPoint corner : {CCPoint{480, 415}, {780, 415}, {480, 15}, {780, 15}}) {
        stage.tap(corner);
        const Screen::Item menu = Screen::find("UI/a/a177.png");
        ASSERT_TRUE(menu.node);
        const CCPoint half{menu.size.width / 2, menu.size.height / 2};
        EXPECT_TRUE(menu.middle.x - half.x >= 473 && menu.middle.x + half.x <= 788) << menu.middle.x;
        EXPECT_TRUE(menu.middle.y - half.y >= 10 && menu.middle.y + half.y <= 420) << menu.middle.y;
    }
}

TEST_F(MailBox, OnlyValidLinksInALetterGetACaption) {
    const struct {
        const char *link, *caption;
    } cases[] = {{"event:5,Zhao", "[Zhao]"},
                 {"event: 9, Zhao", "[Attack]"},
                 {"event:7,ab12", "[Battle]"},
                 {"event:6,../../etc/passwd", ""},
                 {"event:6,0123456789012345678901234567890", ""},
                 {"event:5,a name that is longer than any player can have", ""},
                 {"event:8,ab12", ""},
                 {"event:x,ab12", ""},
                 {"event:99999999999999999999,ab12", ""},
                 {"event:5", ""},
                 {"event:5,", ""},
                 {"5,Zhao", ""},
                 {"", ""}};
    for (const auto& [link, caption] : cases) EXPECT_EQ(readMailLink(link).caption, caption) << link;
}

const std::string sendsBattle = sends(S_2_C_BATTLE_RES, Packet_S2C_BattleRes{.reportId = 77, .coolDown = 60});

TEST_F(MailBox, ThePlayerCanAttackTheEnemyNamedInALetter) {
    enter();
    tap("[Battle] Ambush");
    const auto attack = [&] {
        if (!stage.shows("[Attack]")) stage.tap(LetterText);
        stage.run(0.1f);
        tap("[Attack]");
    };
    auto& rest = G::charTimeInfo[Packet_S2C_CharTimeInfo::Battle];
    // The player still has to rest after a battle. In winter, the game must not offer to end this rest for gold.
    rest.start(600);
    G::gameTime.season = Winter;
    attack();
    expect({"No army marches in winter."});
    EXPECT_FALSE(stage.shows("OK"));
    rest.start(0);

    G::gameTime.season = Summer;
    const std::string cityIsProtected = "send(S_2_C_BATTLE_FAILED, u8(6))";
    stage.server(on(C_2_S_REQUEST_BATLE_PVP, cityIsProtected));
    attack();
    expect({"Attack Xun Meng?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_RequestBattle_PVP>().name, "Xun Meng");
    expect({"The city is under protection."});
    tap("OK");

    // Without orders and soldiers, the game asks two more questions.
    G::charInfo.orders = G::charInfo.soldiers = 0;
    stage.sent.clear();
    stage.server(on(C_2_S_BUY_MILITARY_ORDERS, sends(S_2_C_BUY_MILITYORDER_RES, Packet_S2C_BuyMilityOrderRes{})) +
                 on(C_2_S_REQUEST_BATLE_PVP, sendsBattle));
    attack();
    tap("OK");
    tap("OK");
    expect({"You have no soldiers. Attack all the same?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_RequestBattle_PVP>());
    tap("OK");
    expect({"CCPersonerBattleScene"});
}

TEST_F(MailBox, LinksInALetterFromAnotherPlayerAreShownAsPlainText) {
    enter("CCMailPlayerDialog",
          addsLetter(900, MailInfo::Player, "Silk", "Thank you for the silk. <a href='event:9,Emperor Zhao'>.</a>"));
    tap("[Player] Silk");
    expect({"Thank you for the silk. <a href='event:9,Emperor Zhao'>.</a>"});
    stage.tap(LetterText);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("[Attack]"));
}

// The player attacks, and watches an old battle while the new one is fought. Then the new one is replayed, too.
TEST_F(MailBox, ABattleFoughtDuringAReplayIsReplayedAfterwards) {
    G::gameTime.season = Summer;
    enter("CCMailAllDialog", on(C_2_S_REQUEST_BATLE_PVP, "after(4, function() " + sendsBattle + " end)"));
    tap("[Battle] Ambush");
    stage.tap(LetterText);
    stage.run(0.1f);
    tap("[Attack]");
    tap("OK");
    tap("[Battle]");
    for (int frame = 0; frame < 3600 && !stage.shows("BattleResultDialog"); ++frame) stage.frame();
    tap("Leave");
    expect({"CCPersonerBattleScene"});
    EXPECT_TRUE(stage.asked.back().url.ends_with("/00000000000077.dat")) << stage.asked.back().url;
}

TEST_F(MailBox, AnAnswerGoesToTheSenderOfTheLetter) {
    enter("CCMailAllDialog", "rowOf(player.mails, 'Qian Bo', 'sender').sender = 'Qian\u3000\\tBo'");
    tap("[Player] Hello");
    tap("Answer");
    expect({"Re: Hello"});
    tap("Send");
    expect({"The letter is empty."});
    tap("OK");
    const CCPoint titleField{600, 364}, textField{600, 250};
    stage.tap(textField);
    stage.type("Yes & gladly");
    tap("Send");
    const auto letter = stage.lastSent<Packet_C2S_SendMail>();
    EXPECT_EQ(letter.recipient.exact(), "Qian\u3000\tBo");
    EXPECT_EQ(letter.title, "Re: Hello");
    EXPECT_EQ(letter.content, "Yes & gladly");
    tap("OK");
    tap("Close");
    stage.run(6);
    expect({"[Player] Re: He"});

    tap("[Player] Hello");
    tap("Answer");
    stage.tap(titleField);
    stage.type("");
    stage.tap(textField);
    stage.type("Without a title");
    tap("Send");
    EXPECT_EQ(stage.lastSent<Packet_C2S_SendMail>().title, "");
}

}  // namespace
