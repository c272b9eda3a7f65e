/*
 * Plays the creation of a character, from the choice of a country and a name to the arrival in the
 * city. The client first sends AccountCreateName to have the name confirmed, and only after a good
 * reply AccountCreate with the name and the choice; then the character is loaded and the city
 * opens. Many tests replace one of the server's handlers with Lua that delays, refuses or drops a
 * reply, and then let simulated time pass. The last tests cover two older screens that send the
 * same packets.
 */
#include <algorithm>

#include "engine/Files.h"
#include "engine/Screen.h"
#include "login/creation/CCCreateCharacterNewLayer.h"
#include "login/creation/CCreateCharacterScene.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "net/messages/login.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/GlobelValue.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"
#include "web/GetFile.h"
#include "web/Web.h"

namespace {

using Protocol::Packet_C2S_AccountCreate;
using Protocol::Packet_C2S_AccountCreateName;

// A new player who has to create a character.
struct CreatingACharacter : Web {
    // Forgets an earlier login and tells the server who is playing before the scene is shown,
    // because the scene's requests are answered for that player.
    CreatingACharacter() {
        LoginRoad::forgetLogin();
        answer("enter('beginner') player.account = 'beginner'");
        CCDirector::shared().replaceScene(CCreateCharacterScene::node());
        stage.run(0.2f);
    }
    void tap(const char* name) {
        stage.tap(name);
        stage.run(0.2f);
    }
    // The typed name takes the place of the suggested one: in the first test the field shows
    // "Madai", yet nothing of it is in the name that is sent. The last tap confirms the name.
    void enter(const std::string& name) {
        stage.tap(CCPoint{400, 100});
        stage.type(name);
        tap("g6_4_1.png");
    }
    // Reads the text field that is on the screen, so a country must have been chosen first.
    static std::string typed() {
        return static_cast<const CCTextField*>(Screen::find("CCTextField").node)->getString();
    }
};

TEST_F(CreatingACharacter, ANewCharacterArrivesInTheCityWithTheChosenName) {
    GameUserData::s_serverInfo = {{"7", "Red Cliffs"}};
    tap("g6_7_1.png");
    EXPECT_TRUE(stage.shows("g6_12_2.png"));
    // Suggested by the server. Tapping g6_3.png requests another name, which here is "Madai".
    EXPECT_EQ(typed(), "Lusu");
    tap("g6_3.png");
    EXPECT_EQ(typed(), "Madai");
    enter("赵云一二三四五六七");  // a name has at most eight characters, so the last one is dropped
    EXPECT_TRUE(CCProgress::isOpen());
    // The length is counted in bytes: eight Chinese characters of three bytes each in UTF-8 make
    // 24.
    EXPECT_EQ(stage.lastSent<Packet_C2S_AccountCreateName>().name.length, 24);
    const auto created = stage.lastSent<Packet_C2S_AccountCreate>();
    EXPECT_EQ(created.name.str(), "赵云一二三四五六");
    // The choice follows from the country button: g6_7_1.png gives 2 here, and g6_8_1.png gives 3
    // in a later test.
    EXPECT_EQ(created.choice, 2u);
    EXPECT_EQ(created.one, 1);
    stage.run(1);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
    EXPECT_EQ(GlobelValue::accinfo.roleName.str(), "赵云一二三四五六");
    EXPECT_FALSE(GameUserData::s_isLogined);
    EXPECT_TRUE(stage.device.wasCalled("setServerId(7)"));
    EXPECT_NE(lastAsked().find("/mobile/createaccount"), std::string::npos) << lastAsked();
}

// A new character causes several web requests. All must be sent, even while the web client is busy.
TEST_F(CreatingACharacter, ANewCharacterIsReportedToThreeWebServices) {
    GameUserData::s_vornId = "zhao", GameUserData::s_vornPw = "pass";
    GameUserData::s_serverInfo = {{"7", "Red Cliffs"}};
    tap("g6_6_1.png");
    enter("Zhao");
    // Gives the waiting requests time to be sent one after another. The search below covers the
    // whole record, so their order does not matter.
    stage.run(2);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
    for (const char* path :
         {"PUT /restnew/server/7/", "GET /mobile/enterMobileServer?serverid=7", "/mobile/createaccount"})
        EXPECT_TRUE(std::ranges::any_of(stage.asked, [&](const WebRequest& one) {
            return brief(one).find(path) != std::string::npos;
        })) << path;
}

TEST_F(CreatingACharacter, TheCharacterGetsTheConfirmedNameEvenIfARandomOneArrivesLater) {
    tap("g6_7_1.png");
    ASSERT_EQ(typed(), "Lusu");
    // The second suggestion arrives after one second and the confirmation of the name after two.
    // "Madai" therefore comes in between, when "Lusu" has already been sent for confirmation and
    // must not be replaced.
    answer(
        "on(C_2_S_RAND_NAME, function() after(1, function() "
        "send(S_2_C_RAND_NAME, text(36, 'Madai')) end) end)\n"
        "on(C_2_S_ACCOUNT_CREATENAME, function() after(2, function() "
        "send(S_2_C_ACCOUNT_CREATENAME, u8(1)) end) end)");
    tap("g6_3.png");
    tap("g6_4_1.png");
    stage.run(3);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AccountCreate>().name.str(), "Lusu");
}

TEST_F(CreatingACharacter, IfPicturesCannotBeDownloadedThePlayerCanTryAgain) {
    const std::string package = Files::package();
    Stage::mayMissPictures = true;
    // The package is empty only while the scene is built, so its pictures have to be downloaded,
    // and the handler below makes that fail. The list of downloads is cleared so that no earlier
    // entry gets in the way.
    Files::setPackage("");
    GetFile::downloadFile.clear();
    answer("page('/android/', function() return '', {}, -1 end)");
    CCScene* scene = CCreateCharacterScene::node();
    // Restored before the player tries again. The web page still fails, so the second attempt can
    // succeed only with the pictures from the package.
    Files::setPackage(package);
    CCDirector::shared().replaceScene(scene);
    stage.run(1);
    Stage::mayMissPictures = false;
    EXPECT_FALSE(stage.shows("g6_7_1.png"));
    while (stage.shows("Error")) stage.tap("Error");
    // Starts the second attempt, after the loop above has closed the error boxes, however many
    // there are.
    tap("OK");
    EXPECT_TRUE(stage.shows("g6_7_1.png"));
}

TEST_F(CreatingACharacter, LettingTheGameChooseACountryBringsThePromised50Gold) {
    tap("g6_5_1.png");
    EXPECT_TRUE(stage.shows("50 gold"));
    enter("Zhao");
    stage.run(3);
    EXPECT_EQ(GlobelValue::charInfo.gold, 50u);
}

TEST_F(CreatingACharacter, ANameWithForbiddenCharactersIsRefused) {
    tap("g6_6_1.png");
    // Each case gives the name, the expected notice and what is left in the field. A double hyphen
    // leaves the name for correction, while the other forbidden characters empty the field. "a--<"
    // has both faults and stays, so the hyphens are checked first.
    const struct {
        const char *name, *notice, *left;
    } cases[] = {
        {"a--b", "player.role.named.error", "a--b"}, {"a,b", "player.role.named.error", ""},
        {"a b", "player.role.named.error", ""},      {"<b>", "player.role.named.error", ""},
        {"a\"b", "player.role.named.error", ""},     {"", "newlogin.kepexittext", ""},
        {"a--<", "player.role.named.error", "a--<"},
    };
    for (const auto& [name, notice, left] : cases) {
        enter(name);
        EXPECT_TRUE(stage.shows(game_str(notice))) << name;
        // The box for an empty name has a Cancel button as well; the boxes for forbidden
        // characters do not.
        EXPECT_EQ(stage.shows("Cancel"), !*name) << name;
        tap("OK");
        EXPECT_EQ(typed(), left);
    }
    // These names are refused by the client itself, so the server has not been asked about any of
    // them.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AccountCreateName>());

    // A well-formed name that is taken. Here the server refuses it, so the name stays in the field
    // and no character is created.
    enter("newcomer");
    EXPECT_TRUE(stage.shows(game_str("createAccount.notice.name")));
    EXPECT_FALSE(CCProgress::isOpen());
    EXPECT_EQ(typed(), "newcomer");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AccountCreate>());

    answer("on(C_2_S_ACCOUNT_CREATE, function() send(S_2_C_ACCOUNT_CREATE, u8(0), u32(0)) end)");
    // Single hyphens are allowed, so this name gets as far as the creation, which the handler
    // above refuses. The wait indicator must close then too.
    enter("a-b-c");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AccountCreate>());
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(CreatingACharacter, TheNewCharacterEntersTheCityEvenIfTheReplyIsLate) {
    answer(
        "on(C_2_S_ACCOUNT_CREATENAME, function() after(40, function() "
        "send(S_2_C_ACCOUNT_CREATENAME, u8(1)) end) end)");
    tap("g6_6_1.png");
    enter("Zhao");
    // After 35 seconds the indicator has given up, but the reply is due at 40. The next 8 seconds
    // reach past it, and the late reply must still count.
    stage.run(35);
    EXPECT_FALSE(CCProgress::isOpen());
    stage.run(8);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
}
// The server creates the character, but answers late. The player must not be able to close the screen before the
// answer.
TEST_F(CreatingACharacter, TheScreenCannotBeClosedWhileTheCharacterIsCreated) {
    answer(
        "on(C_2_S_ACCOUNT_CREATE, function() after(40, function() "
        "send(S_2_C_ACCOUNT_CREATE, u8(1), u32(0)) end) end)");
    tap("g6_6_1.png");
    enter("Zhao");
    stage.run(35);
    // Tries to close the screen about five seconds before the reply arrives. Elsewhere the same
    // button closes the choice of a country.
    tap("g6_11_1.png");
    stage.run(8);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
}

TEST_F(CreatingACharacter, IfTheReplyIsLostASecondAttemptEntersTheCity) {
    // The first request sets isMade and gets no reply, as if it were lost. Later ones are refused
    // because the character exists, and the game must take that refusal as a reason to enter the
    // city.
    answer(
        "on(C_2_S_ACCOUNT_CREATE, function() if isMade then "
        "send(S_2_C_ACCOUNT_CREATE, u8(0), u32(0)) end isMade = true end)");
    tap("g6_6_1.png");
    enter("Zhao");
    // Long enough for the wait to end, so that the button works again for the second attempt.
    stage.run(31);
    tap("g6_4_1.png");
    stage.run(2);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
}

// If the connection breaks before the city opens, the new role must still be added to the account.
TEST_F(CreatingACharacter, TheAccountServiceLearnsOfTheNewRoleEvenIfTheConnectionBreaks) {
    using User = GameUserData;
    User::s_serverInfo = {{"7", "Red Cliffs"}};
    User::s_vornId = User::s_vornPw = "liu";
    User::s_loginname = "new1";
    // The server does not send the character's data, so the city cannot open before the connection
    // breaks.
    answer("on(C_2_S_LOAD_CHAR_INFO, function() end)");
    answer(
        "page('/restnew/server', function() return { { '7', 'new1', 'Zhao', '1', '1', '0' } }, { ErrorCode = 1000 } "
        "end)");
    tap("g6_6_1.png");
    enter("Zhao");
    CCGameChanglePlayerSence::enter();
    stage.run(0.5f);
    // Sends the end of the loading by hand, which lets the second login finish.
    answer("send(S_2_C_CHAR_LOAD_END)");
    stage.run(2);
    // Recognises the request that adds the role to the account by its method and its body, which
    // carries the login name new1.
    const auto binds = [](const WebRequest& one) { return one.method == "PUT" && one.body == "login_name=new1"; };
    EXPECT_EQ(std::ranges::count_if(stage.asked, binds), 1);
    // Calling this again must not add the role a second time, so the count stays at 1.
    LoginRoad::keepAccount();
    stage.run(0.5f);
    EXPECT_EQ(std::ranges::count_if(stage.asked, binds), 1);
}

TEST_F(CreatingACharacter, TheCountriesLightUpInTurnUntilOneIsChosen) {
    // Returns the position of the ring that marks a country, or (0, 0) if there is no ring.
    const auto ring = [] {
        for (const Screen::Item& item : Screen::items())
            if (item.visible && item.node->pictureName().starts_with("QT181_01_")) return item.middle;
        return CCPoint{};
    };
    // Records where the ring is, without repeating a position while the ring stands still. A ring
    // that comes back to an earlier country counts again. 70 steps of 0.1 seconds watch it for 7
    // seconds.
    std::vector<CCPoint> turns;
    for (int i = 0; i < 70; ++i) {
        if (ring() != CCPoint{} && (turns.empty() || turns.back() != ring())) turns.push_back(ring());
        stage.run(0.1f);
    }
    EXPECT_GE(turns.size(), 3u);
    tap("g6_5_1.png");
    EXPECT_EQ(ring(), CCPoint{});
    EXPECT_TRUE(stage.shows(game_str("createAccount.notice.randomcountry2")));
    tap("g6_11_1.png");
    EXPECT_FALSE(stage.shows("CCChooseCountryLayer"));
    // As long as the first watch, in which the ring moved several times. After a choice it must
    // stay away, even when the choice has been closed again.
    stage.run(7);
    EXPECT_EQ(ring(), CCPoint{});

    tap("g6_8_1.png");
    for (const char* name : {"Cheng Bo", "Wei Ran", "Duan Fei", "Su Ying", "Mo Tian"}) EXPECT_TRUE(stage.shows(name));
    tap("g6_4_1.png");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AccountCreate>().choice, 3u);
}

TEST_F(CreatingACharacter, TheBackKeyAsksWhetherToQuit) {
    CCDirector::shared().backKey();
    stage.frame();
    EXPECT_TRUE(stage.shows(game_str("newlogin.kepexit")));
    stage.tap("OK");
    EXPECT_TRUE(CCDirector::shared().hasEnded());
}

TEST_F(CreatingACharacter, OnTheOlderScreenThePlayerCanChooseAFemaleCharacter) {
    // Removes the newer screen first. The frame lets the change of scene take effect before the
    // older layer is added to it.
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.frame();
    addToScene(make<CCCreateCharacterNewLayer>());
    stage.run(0.2f);
    tap("g3_08_1.png");
    EXPECT_TRUE(stage.shows("g3_02_2.png"));
    EXPECT_TRUE(stage.shows(game_str("player.role.woman.text1")));
    tap("g3_09_1.png");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AccountCreate>().choice, 519u);
}

TEST_F(CreatingACharacter, TheNextButtonIsDisabledWhileTheGameWaitsForTheReply) {
    // The reply 2 is not the 1 that confirms a name, so the player stays on this screen and the
    // button has to work again after it.
    answer(
        "on(C_2_S_ACCOUNT_CREATENAME, function() after(1, function() "
        "send(S_2_C_ACCOUNT_CREATENAME, u8(2)) end) end)");
    EXPECT_TRUE(Openable::open("CCreateCharacterLayer"));
    stage.run(0.2f);
    tap("Next");
    EXPECT_TRUE(stage.shows("c72_3.png"));
    stage.run(1.5f);
    EXPECT_TRUE(stage.shows("c72_1.png"));
    // Now no reply comes at all. The button must not stay disabled for ever, and 31 seconds are
    // enough for the wait to end.
    answer("on(C_2_S_ACCOUNT_CREATENAME, function() end)");
    tap("Next");
    EXPECT_TRUE(stage.shows("c72_3.png"));
    stage.run(31);
    EXPECT_FALSE(stage.shows("c72_3.png"));
}

TEST_F(CreatingACharacter, ThePlayerCanChooseAHeroOnTheOldestScreen) {
    EXPECT_TRUE(Openable::open("CCreateCharacterLayer"));
    stage.run(0.2f);
    tap("Next");
    EXPECT_TRUE(stage.shows("Liu Bei"));
    EXPECT_FALSE(CCProgress::isOpen());
    tap("gtxx_08.png");
    EXPECT_TRUE(stage.shows("Huang Zhong"));
    EXPECT_FALSE(stage.shows("Liu Bei"));
    // Remembers the number of web requests. On this old screen the creation must add none, whereas
    // the newer screen reports the character to several services.
    const size_t before = stage.asked.size();
    tap("Next");
    const auto created = stage.lastSent<Packet_C2S_AccountCreate>();
    EXPECT_EQ(created.choice, 518u);
    // The player types no name here, so the test checks that the name that was confirmed is also
    // the one used for the creation.
    EXPECT_EQ(created.name.str(), stage.lastSent<Packet_C2S_AccountCreateName>().name.str());
    stage.run(1);
    EXPECT_TRUE(dynamic_cast<CCMainCtiyScene*>(stage.scene()));
    EXPECT_EQ(stage.asked.size(), before);
}

}  // namespace
