// The mail box, against the letters in peer/answers/mail.lua: seven, the newest of them already read once.
#include "net/messages/mail.h"

#include "app/GlobelValue.h"
#include "net/messages/battles.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/city_life.h"
#include "net/send.h"
#include "support/PlayerTest.h"

using namespace Protocol;
using G = GlobelValue;

namespace {

// Drives the mail dialogs by taps and checks both what the screen shows and which requests went
// out. The cost notices are global state, so they are cleared before and after each test to keep
// one test from affecting the next.
struct MailBox : PlayerTest {
    MailBox() {
        G::buildings[0]->level = 80;
        G::isHasCostNotice.clear();
    }
    ~MailBox() override { G::isHasCostNotice.clear(); }
    // `before` is Lua for the test server and runs ahead of the request, so that the answer
    // already reflects it. The short run gives that answer time to arrive before the dialog opens.
    void enter(const char* dialog = "CCMailAllDialog", const char* before = "") {
        stage.server(before);
        send(Packet_C2S_MailInfo());  // as at the login
        stage.run(0.1f);
        open(dialog);
    }
    // Compares the first four bytes of each sent message with the command id. The tests here don't
    // empty `stage.sent`, so the result is a running total, not the number since the last tap.
    template <class Message>
    int count() const {
        return int(std::ranges::count_if(stage.sent, [](Rorize::Buffer message) {
            uint32_t id = 0;
            message.copyOut(&id, 4);
            return id == Message::cmdId;
        }));
    }
};

TEST_F(MailBox, FetchesAPageAndReadsItsFirstLetter) {
    enter();
    expect({"[Court] Find", "[Battle] Ambush", "1/2", "The court",
            "In the market you have found Dragon halberd*1. It is in your store."});
    // A page holds five letters, so seven letters make requests for 5 and then 2.
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 5);
    EXPECT_EQ(count<Packet_C2S_ReadMail>(), 1);
    tap("d361.png");
    expect({"[Player] Rain", "[Court] Muster", "2/2", "It rains in Jiangling & the river is < 3 feet below the wall."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_RecvMail>().count, 2);
    tap("d361.png");
    expect({"2/2"});
    tap("d360.png");
    EXPECT_EQ(count<Packet_C2S_RecvMail>(), 2);  // what has come once is kept
    // One for the first letter of each page; going back to page one asks for nothing again.
    EXPECT_EQ(count<Packet_C2S_ReadMail>(), 2);
}

TEST_F(MailBox, IsOpenedWhereTheIconGlows) {
    G::isHasNewMail = true;
    open("CCCheckInDialog");
    tap("Letters");
    expect({"CCMailAllDialog", "Reports"});
    EXPECT_FALSE(G::isHasNewMail);
}

TEST_F(MailBox, TabsShowOneKind) {
    enter("CCMailPlayerDialog");
    expect({"[Player] Hello", "[Player] Rain", "1/1", "Answer"});
    EXPECT_FALSE(stage.shows("[Court] Find"));
    // Empties the server's list before asking again. Without letters the pager still shows one
    // page, not zero.
    enter("CCMailBattleDialog", "player.mails = {}");
    expect({"No letters", "1/1"});
}

TEST_F(MailBox, TakesWhatComesWithALetterWhichThenGoes) {
    enter();
    tap("[Court] Armour");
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
    // One entry for each piece: x1 and x2 give 1 + 2 = 3. The silver goes to `charInfo` instead.
    EXPECT_EQ(G::itemList.size(), items + 3);
    EXPECT_FALSE(stage.shows("[Court] Armour"));
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(MailBox, DeletesTheTickedLettersWhereverTheyHaveMoved) {
    enter();
    stage.tap(CCPoint{40, 375 - 2 * 67});  // Hello
    // The new letter goes in at the front and pushes the ticked one down a row, so the tick must
    // follow the letter, not its position.
    stage.server(
        "on(144, function() end) table.insert(player.mails, 1, { id = 900, kind = 3, sender = '', title = 'News', text "
        "= '', "
        "read = 0, taken = 0, time = 0 }) send(2172, u64(900), u8(3))");
    stage.run(0.6f);
    expect({"[Court] News"});
    tap("Delete");
    tap("OK");
    EXPECT_FALSE(stage.shows("[Player] Hello"));
    EXPECT_EQ(count<Packet_C2S_DelMail>(), 1);
    // 7 letters + 1 new - 1 deleted.
    EXPECT_EQ(G::mailIdTypes.size(), 7u);

    tap("Delete all");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DelAllMail>().kind, -1);
    EXPECT_EQ(G::mailIdTypes.size(), 2u);  // those that still hold something
    expect({"[Court] Armour", "[Court] Harves", "1/1"});
}

TEST_F(MailBox, AnswersALetter) {
    enter();
    tap("[Player] Hello");
    tap("Answer");
    expect({"Qian Bo", "Re: Hello"});
    tap("Send");
    expect({"The letter is empty."});
    tap("OK");
    stage.tap(CCPoint{600, 250});
    stage.type("Yes & gladly");
    tap("Send");
    const auto letter = stage.lastSent<Packet_C2S_SendMail>();
    EXPECT_EQ(letter.recipient, "Qian Bo");
    EXPECT_EQ(letter.title, "Re: Hello");
    EXPECT_EQ(letter.content, "Yes & gladly");
    tap("OK");
    tap("Close");
    stage.run(6);
    // The list cuts the title `Re: Hello` to its first six characters.
    expect({"[Player] Re: He"});
}

}  // namespace
