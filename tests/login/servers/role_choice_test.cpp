/*
 * Checks how a player with several roles on a merged server chooses, renames and enters with one
 * of them in CCMultiLoginDialog. The test server runs pieces of Lua that change the account or its
 * replies, and the tests tap through the dialog. They then look at the last packet sent, the texts
 * on the screen and the current scene. The list of roles must have arrived before the dialog
 * opens, so open() first lets the server send it.
 */
#include "login/road/CCSocketErrorLayer.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "state/login.h"
#include "state/profile.h"
#include "support/PlayerTest.h"
#include "ui/BackKey.h"
#include "ui/CCProgress.h"

using namespace Protocol;

namespace {

// Uses the sample account with three roles. Its second role needs a new name.
struct RoleChoice : PlayerTest {
    void open(const std::string& before = "") {
        // The text in before runs after the account is loaded and before its roles are sent. It
        // can therefore change player or replace a reply, and the dialog already sees the result.
        stage.server("enter('merged') " + before + " asks(C_2_S_LOAD_MULTI_ACCOUNT)");
        stage.settle();
        // The class name is needed: a plain open() would call this method again without end.
        PlayerTest::open("CCMultiLoginDialog");
    }
    std::string entered() { return stage.lastSent<Packet_C2S_EnterGame>().roleName.str(); }
    bool isInCity() { return dynamic_cast<CCMainCtiyScene*>(stage.scene()); }
    void rename(const std::string& name) {
        stage.tap({370, 260});
        stage.type(name);
        tap("OK");
    }
};

TEST_F(RoleChoice, APlayerWithADefaultRoleEntersTheGameWithoutSelectingOne) {
    GameUserData::s_vornId = "zhao";
    open("player.defaultRole = 'Huang Gai'");
    expect({"Merged", "Zhao Yun--7", stage.atServer("playerForce()").c_str(), "d374.png"});
    // The selected role is the default already, so there is nothing to set.
    EXPECT_FALSE(stage.shows("Default"));
    tap("Enter");
    EXPECT_EQ(entered(), "Huang Gai");
    EXPECT_TRUE(isInCity());
    EXPECT_TRUE(stage.device.wasCalled("setVornId(zhao)"));
}

TEST_F(RoleChoice, UnusualCharactersInANameDoNotPreventTheLogin) {
    // The name has a wide space, a no-break space, a space of no width and a tab. The default must
    // still match the role, so both have to be treated alike.
    const std::string name = "Li\u3000Bai\u00a0\u200b\t";
    open("player.roles[1].name = '" + name + "' player.defaultRole = '" + name + "'");
    tap("Enter");
    EXPECT_TRUE(isInCity());
}

TEST_F(RoleChoice, ChoosingAnotherRoleClearsTheDataOfThePreviousRole) {
    // the server refuses, so the list of roles stays open
    open("on(C_2_S_ENTER_GAME, function() send(S_2_C_ENTER_GAME, u8(1)) end)");
    tap("Enter");
    // The value 7 is just a mark. Entering again with the same role must keep it, and entering
    // with Huang Gai must reset it to 0, while the time and the list of roles stay.
    GlobelValue::s_changeMasterHead = 7;
    const auto year = GlobelValue::gameTime.year;
    // With a year of 0, the later check could not tell a kept time from a cleared one.
    ASSERT_NE(year, 0);
    tap("Enter");
    EXPECT_EQ(GlobelValue::s_changeMasterHead, 7);
    tap("Huang Gai");
    tap("Enter");
    EXPECT_EQ(entered(), "Huang Gai");
    EXPECT_EQ(GlobelValue::s_changeMasterHead, 0);
    EXPECT_EQ(GlobelValue::gameTime.year, year);
    EXPECT_EQ(GlobelValue::multiInfo.roles.size(), 3u);
}

TEST_F(RoleChoice, ASlowChoiceIsNotTakenForALostConnection) {
    roleEnters(MyThread::username, MyThread::SERVER_ID, 71);
    open();
    add(stage.scene(), make<LoginWatch>("pretext.entergame.text3"));
    tap("Huang Gai");
    stage.moveServer(2);
    // This is the time the player takes to choose. If LoginWatch counted it as waiting for the
    // server, the error would appear soon after the tap on Enter.
    stage.run(40);
    stage.tap("Enter");
    stage.run(1.5f);
    EXPECT_FALSE(stage.shows(game_str("notice.socket.error")));
    stage.run(5);
    EXPECT_TRUE(isInCity());
}

TEST_F(RoleChoice, ARefusedRoleDoesNotEnterTheGame) {
    open("on(C_2_S_ENTER_GAME, function() send(S_2_C_ENTER_GAME, u8(1)) end)");
    tap("Enter");
    expect({"The login has failed"});
    // The data of the role may be requested only after the server has accepted it.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_LoadCharInfo>());
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(RoleChoice, ThePlayerEntersTheGameEvenIfTheReplyIsLate) {
    open("on(C_2_S_ENTER_GAME, function() after(40, function() send(S_2_C_ENTER_GAME, u8(0)) end) end)");
    tap("Enter");
    EXPECT_TRUE(CCProgress::isOpen());
    // The wait indicator closes by itself after 30 seconds, but the game must still take the
    // reply. It comes after 40 seconds, and 35 + 8 = 43 seconds have passed at the last check.
    stage.run(35);
    EXPECT_FALSE(CCProgress::isOpen());
    stage.run(8);
    EXPECT_TRUE(isInCity());
}

TEST_F(RoleChoice, TheBackKeyDoesNothingWhileTheRenameDialogIsOpen) {
    open();
    add(stage.scene(), make<BackKey>([] { LoginRoad::askToLeave(); }));
    // Presses the key and tells whether the question about leaving appears. The question stays
    // open after that, so the call that expects it comes last.
    const auto asks = [this] {
        CCDirector::shared().backKey();
        stage.frame();
        return stage.shows(game_str("pretext.login.exit"));
    };
    tap("Zhao Yun--7");
    tap("Rename");
    EXPECT_FALSE(asks());
    tap("Cancel");
    EXPECT_TRUE(asks());
}

TEST_F(RoleChoice, WithoutADefaultRoleThePlayerMustSelectOne) {
    open("player.defaultRole = ''");
    tap("Enter");
    tap("Default");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterGame>() || stage.hasSent<Packet_C2S_UpdateDefaultAccount>());

    tap("Huang Gai");
    tap("Default");
    // Huang Gai is the third role and morenRole counts from 0.
    EXPECT_EQ(GlobelValue::morenRole, 2);
    expect({"Done"});
    tap("Merged");
    EXPECT_TRUE(stage.shows("Default"));
    tap("Huang Gai");
    EXPECT_FALSE(stage.shows("Default"));
}

TEST_F(RoleChoice, ARoleThatIsNoLongerListedCannotEnter) {
    open();
    tap("Huang Gai");
    // The server sends a shorter list while Huang Gai is selected. Enter must not use the old
    // selection.
    stage.server("player.roles = { player.roles[1] } asks(C_2_S_LOAD_MULTI_ACCOUNT)");
    stage.settle();
    tap("Enter");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterGame>());
}

// A name can be changed if its last "--" is followed by nothing but digits, or by nothing at all.
// In 李---7 the last two dashes count and leave 7; splitting at the first two would leave -7. The
// account has three roles, so six names need two rounds.
TEST_F(RoleChoice, OnlyARoleRenamedByAServerMergeCanBeRenamed) {
    open("for i, name in ipairs { 'Li--12', 'Li--', 'Li-7' } do player.roles[i].name = name end");
    const auto offersName = [this](const char* role) {
        tap(role);
        return stage.shows("Rename");
    };
    EXPECT_TRUE(offersName("Li--12"));
    EXPECT_TRUE(offersName("Li--"));
    EXPECT_FALSE(offersName("Li-7"));
    open("for i, name in ipairs { 'Li--x1', 'Li--7--b', '李---7' } do player.roles[i].name = name end");
    EXPECT_FALSE(offersName("Li--x1"));
    EXPECT_FALSE(offersName("Li--7--b"));
    EXPECT_TRUE(offersName("李---7"));
}

TEST_F(RoleChoice, ARenamedRoleEntersTheGame) {
    open();
    tap("Zhao Yun--7");
    tap("Enter");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterGame>());
    expect({"Two had this name. Choose a new one"});

    tap("OK");  // the field still contains the old name
    expect({"This name has signs that names cannot have"});
    tap("OK");
    rename("<Yun>");
    expect({"This name has signs that names cannot have"});
    tap("OK");
    // The first tap closed the message; this one confirms a field that is empty now.
    tap("OK");
    expect({"Please enter a name"});
    tap("OK");
    // The game itself has refused these names, without asking the server.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AccountChangeName>());

    rename("Merged");
    expect({"This name is taken"});
    // This button fetches a random name, which is Lusu here.
    tap("c211_1.png");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AccountChangeName>().roleId, 72u);
    // Indexes start at 0 here but at 1 in Lua, so this is the second role, with the id 72.
    EXPECT_EQ(GlobelValue::multiInfo.roles[1].roleName.str(), "Lusu");
    EXPECT_EQ(entered(), "Lusu");
    EXPECT_TRUE(isInCity());
}

// The answer to the new name gets lost. When the player tries again, he has this name already. The game must not say
// that the name is taken.
TEST_F(RoleChoice, AfterALostReplyRenamingAgainDoesNotSayThatTheNameIsTaken) {
    // Drops the first reply to a new name, which it knows by the packet number in the first four
    // bytes. Then it puts the plain function back, so the second reply arrives.
    open(R"(local plain = transmit
        function transmit(link, bytes)
            if bytes:sub(1, 4) ~= u32(S_2_C_ACCOUNT_CHANGENAME) then return plain(link, bytes) end
            transmit = plain
        end)");
    tap("Zhao Yun--7");
    tap("Rename");
    rename("Zilong");
    // Waits until the indicator has closed after 30 seconds and the dialog takes taps again.
    stage.run(31);
    tap("OK");
    EXPECT_FALSE(stage.shows("This name is taken"));
    EXPECT_TRUE(stage.shows("CCGameChanglePlayerSence"));  // this scene logs in again and loads the new list of roles
}

TEST_F(RoleChoice, ThePlayerEntersWithTheConfirmedNameEvenIfARandomNameArrivesLater) {
    open();
    tap("Zhao Yun--7");
    tap("Rename");
    stage.tap({370, 260});
    stage.type("Zilong");
    // These taps don't wait for replies, so the request for a random name is still open when the
    // player confirms Zilong.
    stage.tap("c211_1.png");
    stage.tap("OK");
    stage.settle();
    EXPECT_EQ(entered(), "Zilong");
    EXPECT_TRUE(isInCity());
}

}  // namespace
