/*
 * Tests the account dialogs that a player can use from within the game: changing the account,
 * moving a guest's role, changing the password, deleting a role and choosing a server. A test
 * usually calls open() to set a known account, fills in the fields, taps a picture and then checks
 * the box, User and the calls to the device. Lua snippets given to answer() change how the
 * simulated server replies, and stage.server() checks the server's own data. Much of the state is
 * static, so what is set before or after open() matters: open() overwrites the account and the
 * server in User.
 */
#include "login/accounts/AccountTest.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/servers/CCDeleteRoleConfirm.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/family.h"
#include "state/GlobelValue.h"

namespace {

struct AccountsInTheGame : AccountTest {
    // A change of account ends in another scene, not in a dialog, so the type of the running scene
    // tells whether it has begun. The cast gives null for other scenes.
    bool isChangingPlayer() { return dynamic_cast<CCGameChanglePlayerSence*>(stage.scene()); }
};

TEST_F(AccountsInTheGame, TheAccountManagerShowsTheRolesCurrentLevel) {
    User::s_bindServerInfo["1"] = {{{"1", "newcomer", "Newcomer", "1"}}};  // at the login, the role had level 1
    open("CCAccountManagerDialog");
    EXPECT_EQ(shown("Newcomer"), 2);
    EXPECT_TRUE(stage.shows("Level 30"));
    EXPECT_FALSE(stage.shows("d429.png"));
    // These two pictures must leave the account manager open. The next one, d427.png, replaces it
    // with the list of servers.
    tap("d430.png");
    tap("d428.png");
    EXPECT_TRUE(stage.shows("CCAccountManagerDialog"));
    tap("d427.png");
    EXPECT_TRUE(stage.shows("CCExchangeServiverDialog"));
    EXPECT_FALSE(stage.shows("CCAccountManagerDialog"));

    // Stands for data left from the game just played. Leaving through the exit dialog must set it
    // back to 0.
    GlobelValue::bosomFriendSysInfo.childCount = 3;
    open("CCAccountExitDialog");
    tap("d425.png");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
    EXPECT_TRUE(stage.device.wasCalled("logoutFromSdk"));
    EXPECT_EQ(GlobelValue::bosomFriendSysInfo.childCount, 0);
}

TEST_F(AccountsInTheGame, OpeningTheListOfServersDoesNotChangeTheServer) {
    User::s_gameServerList.clear();
    User::s_isLogined = true;
    // The list offers just server 3 while the player is on server 1, so a dialog that selected an
    // entry by itself would change the id checked at the end.
    listServers(record("3", "Chang An"));
    MyThread::SERVER_ID = "1";
    open("CCAccountManagerDialog");
    tap("d427.png");
    EXPECT_TRUE(stage.shows("Chang An"));
    EXPECT_EQ(User::s_serverInfo[GameServerInfo::Id], "1");
}

TEST_F(AccountsInTheGame, ChangingToAnotherAccountUsesItsOwnRole) {
    open("CCExchangeAccountDialog");
    fill({470, 330}, "Mer Ged");
    fill({470, 255}, "wrong");
    tap("d442.png");
    EXPECT_TRUE(stage.shows("merged"));
    expectBox("The login has failed");
    expectOldAccount();

    // The password is correct this time, but the request for the roles fails. The old account must
    // stay, so the new one may be taken over only after the roles have arrived.
    answer("page('/restnew/server', function() return '', {}, -1 end)");
    fill({470, 255}, "welcome");
    tap("d442.png");
    expectBox(game_str("newlogin.linkerror"));
    expectOldAccount();

    // The record holds the server, the login name, the role's name and its level, here 60,
    // followed by two more values. The code 1000 goes with success, whereas other tests use 1002
    // for a refusal.
    answer(
        "page('/restnew/server', function() return { { '1', 'merged', 'Merged', '60', '1', '0' } }, { ErrorCode = 1000 "
        "} end)");
    // The known role still belongs to newcomer. The login name must come from the new reply, not
    // from this entry.
    User::s_bindServerInfo["1"] = {{{"1", "newcomer"}}};
    fill({470, 255}, "welcome");
    tap("d442.png");
    EXPECT_TRUE(isChangingPlayer());
    EXPECT_EQ(User::s_vornId, "merged");
    EXPECT_EQ(User::s_loginname, "merged");
}

// The channel's menu can open this dialog at any moment.
TEST_F(AccountsInTheGame, ChangingTheAccountBeforeTheServersHaveLoadedLeadsToTheListOfServers) {
    open("CCExchangeAccountDialog");
    // Must come after open(), which fills in a server. Without a server the change cannot go
    // straight to the game, so the list of servers has to open.
    User::s_serverInfo = {};
    fill({470, 330}, "merged");
    fill({470, 255}, "welcome");
    tap("d442.png");
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCExchangeServiverDialog"); }));
    EXPECT_EQ(User::s_vornId, "merged");
}

TEST_F(AccountsInTheGame, AnUnfinishedAccountChangeIsForgottenAfterALostConnection) {
    open("CCExchangeAccountDialog");
    fill({470, 330}, "merged");
    fill({470, 255}, "wrong");
    for (int i = 0; i < 20; ++i) http.getTopInfo();  // keeps the web client busy, as a slow service does
    // Uses stage.tap() because tap() would let 0.4 seconds pass, and the request might be finished
    // before the connection is lost.
    stage.tap("d442.png");
    CCGameChanglePlayerSence::enter();  // the player logs in again after a lost connection
    stage.run(0.2f);
    server.welcome();
    admit(1);
    loadCharacter();
    EXPECT_TRUE(reaches<CCMainCtiyScene>());
    expectOldAccount();
    EXPECT_TRUE(stage.device.wasCalled("setVornId(newcomer)"));  // saved for the next start of the game
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(welcome)"));
}

TEST_F(AccountsInTheGame, AGuestsRoleCanMoveToANewAccount) {
    // Gives the server a guest role on server 1 with the login name 'guest', so that there is
    // something to move.
    answer("table.insert(guestRoles, { '1', 'guest', 'Zhao', '1', '1', '0' })");
    open("CCLoginBindDialog", "guest");
    const auto registerAs = [this](const char* name) {
        fill({470, 320}, name);
        fill({470, 250}, "secret");
        fill({470, 180}, "secret");
        tap("d440.png");
    };
    // The account newcomer exists already. The refusal must leave both the guest's account and the
    // dialog, which the next attempt uses again.
    registerAs("newcomer");
    expectBox("This account name is taken");
    expectOldAccount("guest");

    registerAs("Wen");
    expectBox("Your role belongs to this account now");
    EXPECT_FALSE(stage.shows("CCLoginBindDialog"));
    EXPECT_TRUE(stage.device.wasCalled("setVornId(wen)"));
    // Lua counts from 1, so this is the second value of the first role: the login name. The role
    // keeps 'guest' there although it now belongs to wen.
    stage.server("assert(accounts.wen.roles[1][2] == 'guest')");
}

TEST_F(AccountsInTheGame, AGuestKeepsHisAccountIfMovingHisRoleIsRefused) {
    answer("page('/restnew/server', function() return '', { ErrorCode = 1002 } end)");
    open("CCLoginBindDialog", "guest");
    fill({470, 320}, "wen");
    fill({470, 250}, "secret");
    fill({470, 180}, "secret");
    tap("d440.png");
    expectBox(game_str("accountmanager.bind.error2"));
    // The dialog closes even though the move was refused, so a closed dialog is no sign of
    // success. The check of the account after it is what matters.
    EXPECT_FALSE(stage.shows("CCLoginBindDialog"));
    expectOldAccount("guest");
}

TEST_F(AccountsInTheGame, AGuestsRoleCanMoveToAnExistingAccount) {
    answer("table.insert(guestRoles, { '1', 'guest', 'Zhao', '1', '1', '0' })");
    open("CCLoginBindDialog", "guest");
    // Leads from the form for a new account to the one for an existing account. The second half of
    // the test opens that form directly.
    tap("d439.png");
    fill({470, 320}, "beginner");
    fill({470, 245}, "wrong");
    tap("d442.png");
    expectBox("The login has failed");
    expectOldAccount("guest");

    open("CCBindOldAccountDialog", "guest");
    fill({470, 320}, "beginner");
    fill({470, 245}, "welcome");
    tap("d442.png");
    expectBox("Your role belongs to this account now");
    EXPECT_EQ(User::s_vornId, "beginner");
    stage.server("assert(accounts.beginner.roles[1][2] == 'guest')");
}

TEST_F(AccountsInTheGame, OnlySomeEditionsOfferAccountsOfOtherPlatforms) {
    // The first entry spells out std::pair because the compiler takes the type of the whole list
    // from it; the entries in braces cannot supply one.
    for (const auto& [channel, buttons] : {std::pair("tandro", 0), {"kepx", 3}, {"zarvotg", 4}}) {
        GlobelValue::current_chanel_flag = channel;
        open("CCLoginBindDialog");
        // Hides the fixture's function shown() inside the loop. Each picture found adds 1, so the
        // test compares the number of buttons and not which ones they are.
        int shown = 0;
        for (const char* picture : {"d795_1.png", "d795_2.png", "d795_3.png", "UI/d795_6.png"})
            shown += stage.shows(picture);
        EXPECT_EQ(shown, buttons) << channel;
    }
}

TEST_F(AccountsInTheGame, AnAccountOfAnotherPlatformIsUsedOnlyAfterASuccessfulLogin) {
    stage.device.answers["getYoxOpenIdString"] = "abc";
    // The refusal below brings no text of its own. The box must say that the login has failed and
    // not repeat this older reason.
    CCGameHttp::s_loginGameInfo = "The role is bound already";  // the reason of an earlier refusal
    answer("page('/restnew/othername', function() return '', { ErrorCode = 1002 } end)");
    open("CCLoginBindDialog");
    tap("d795_1.png");
    // A whole second passes without the answer that the platform's login has ended, and the
    // account must not change in that time.
    stage.run(1);
    expectOldAccount();
    stage.device.answers["isGetYoxOpenEnd"] = "true";
    stage.run(0.3f);
    expectBox("The login has failed");
    expectOldAccount();

    // The account's name arrives after the wait indicator has closed. The game must still use it.
    answer("page('/restnew/othername', function() return { name = 'abc1' }, { ErrorCode = 1000 } end)");
    for (int i = 0; i < 20; ++i) http.getTopInfo();  // keeps the web client busy, as a slow service does
    // As tap() would let 0.4 seconds pass, the reply might arrive before the indicator is closed
    // by hand below. The name must then be "abc1" from the service, not one built from the
    // device's id.
    stage.tap("d795_1.png");
    EXPECT_TRUE(stage.until([] { return CCProgress::isOpen(); }));
    CCProgress::closeProgress();
    stage.run(1);
    EXPECT_EQ(User::s_vornId, "abc1");
    open("CCLoginBindDialog");

    // The app store returns no user id. The dialog must close.
    GlobelValue::current_chanel_flag = "zarvotg";
    // Reports the end of the request without supplying an id.
    stage.device.answers["getIsGetSinaUserIdEnd"] = "true";
    tap("d795_3.png");
    EXPECT_FALSE(stage.shows("CCLoginBindDialog"));
}

TEST_F(AccountsInTheGame, ThePasswordChangesOnlyIfTheOldOneIsCorrect) {
    open("CCExchangePasswordsDialog");
    const auto change = [this](const char* old, const char* password, const char* repeated) {
        fill({460, 335}, old);
        fill({460, 265}, password);
        fill({460, 195}, repeated);
        tap("d425.png");
    };
    // An old password of five characters is refused with the same text as a short one at
    // registration, before the new password matters.
    change("12345", "secret", "secret");
    expectBox(game_str("newlogin.login.text2"));
    change("welcome", "secret", "secrets");
    expectBox(game_str("newlogin.notthesameps"));
    // Both "welcome" and "secrets" would show as seven stars, so this proves that neither is left
    // in its field.
    EXPECT_FALSE(stage.shows("*******"));
    change("wrong one", "secret", "secret");
    expectBox(game_str("accountmanager.exchage.faith"));
    expectOldAccount();
    change("welcome", "secret", "secret");
    expectBox(game_str("accountmanager.exchage.sucess"));
    EXPECT_TRUE(stage.device.wasCalled("setVornPw(secret)"));
    EXPECT_TRUE(stage.shows("CCAccountManagerDialog"));
    EXPECT_TRUE(stage.shows("Newcomer"));
}

TEST_F(AccountsInTheGame, DeletingARoleMustBeConfirmedByTypingDelete) {
    int deleted = 0;
    show<CCLayer>();
    // The dialog gets the deletion as a callback, so the counter shows whether and how often it
    // runs. "deleted" must not be enough, while "Delete" with a capital is accepted.
    addToScene(make<CCDeleteRoleConfirm>([&] { ++deleted; }));
    stage.frame();
    fill({400, 240}, "deleted");
    tap("OK");
    EXPECT_EQ(deleted, 0);
    fill({400, 240}, "Delete");
    tap("OK");
    EXPECT_EQ(deleted, 1);
    EXPECT_FALSE(stage.shows("CCDeleteRoleConfirm"));
}

TEST_F(AccountsInTheGame, ThePlayerCanEnterTheGameFromTheOlderDialogForServers) {
    User::s_isLogined = true;
    listServers(record("1", "Red Cliffs"), record("2", "Yellow River"));
    open("CCServicerListDialog");
    tap("Yellow River");
    EXPECT_TRUE(stage.shows("d446.png"));
    // A second tap on the same server takes the picture d446.png away again, so the choice works
    // as a switch. The test then goes on with the other server.
    tap("Yellow River");
    EXPECT_FALSE(stage.shows("d446.png"));
    tap("Red Cliffs");
    EXPECT_TRUE(stage.shows("Newcomer"));
    tap("c54_1.png");
    server.welcome();
    EXPECT_TRUE(stage.until([this] { return stage.shows("CCGameResLoading"); }));
}

}  // namespace
