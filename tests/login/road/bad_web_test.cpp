// Starts the game while a web service answers badly. The player must get to the city or see an error message, and he
// must keep his account.
#include "login/LoginTest.h"
#include "login/road/CCGameEnter.h"
#include "scenes/CCMainCtiyScene.h"
#include "support/BadWeb.h"

namespace {

// A web service, with the part of its address by which BadWeb recognizes the requests to disturb.
struct Service {
    const char *name, *url;
};
// The question mark belongs to the address of Roles: a request such as
// /restnew/server/1?agent=kepx, which adds a role, does not contain this text.
constexpr Service Account{"Account", "/restnew/player"}, Roles{"Roles", "/restnew/server?"},
    Servers{"Servers", "/restnew/mobileserverex"};
constexpr Service services[] = {Account,
                                Roles,
                                Servers,
                                {"Version", "/Updol"},
                                {"Bulletins", "/mobileapi/getBulletinInfo"},
                                {"Payment", "/restnew/mobserverinfo"},
                                {"Reports", "/mobile/"}};
enum Player { Newcomer, Returning };

// Plays the player who presses whatever button is visible until he is in the city, and notes the
// errors he sees on the way.
struct Start : LoginTest {
    std::string told;  // the last error message that was visible
    bool isInCity() const { return dynamic_cast<CCMainCtiyScene*>(stage.scene()); }
    // Presses the buttons that lead to the city. Returns true if the player gets there.
    bool comesToTheCity() {
        const std::string faults[] = {"newlogin.linkerror", "newlogin.accorpserror", "newlogin.relogin",
                                      "pretext.login.text12", "newlogin.servicer.getlasterror"};
        const std::string start = game_str("newlogin.startgame"), back = game_str("newlogin.back");
        // The order matters, because the first visible button is pressed. Messages and dialogs
        // must be closed before the start button or a server can be reached.
        const std::string buttons[] = {"OK", "Close", back, "c54_1.png", start, "Red Cliffs"};
        // Ten rounds of half a second are the limit, so a fault that doesn't go away ends in false
        // and not in an endless loop.
        for (int presses = 0; presses < 10 && !isInCity() && !CCDirector::shared().hasEnded(); ++presses) {
            stage.run(0.5f);
            // The web services have done their part once the game connects. From here the test
            // plays the game server: greeting, admission and the character's data.
            if (MyThread::isConnecting || stage.shows("CCGameResLoading")) {
                server.welcome();
                admit(1);
                loadCharacter();
                return reaches<CCMainCtiyScene>();
            }
            // The message has to be noted before the tap below closes it.
            for (const std::string& key : faults)
                if (stage.shows(game_str(key))) told = game_str(key);
            const auto next =
                std::ranges::find_if(buttons, [this](const std::string& one) { return stage.shows(one); });
            if (next != std::end(buttons)) stage.tap(next->c_str());
        }
        return isInCity();
    }
    // Throws if the device's answer for this key is not a string.
    std::string kept(const char* key) { return std::get<std::string>(stage.device.answers[key]); }
    // The player Wen has played with a role whose login name is new7.
    void returnAsWen() {
        // The service keeps the password as a hash, the device as plain text. Both must come from
        // the same word, or the saved account could not log in.
        answer("accounts.wen = { secret = md5('secret'), roles = { { '1', 'new7', 'Wen Yi', '1', '2', '0' } } }");
        for (const auto& [key, value] :
             {std::pair("getAccountInfo", "new7"), {"getVornId", "wen"}, {"getVornPw", "secret"}, {"getServerId", "1"}})
            stage.device.answers[key] = value;
    }
};
struct StartWithABadService : Start, testing::WithParamInterface<std::tuple<Player, Service, BadWeb::Kind>> {};

TEST_P(StartWithABadService, ShowsAnErrorOrTheCityAndKeepsTheAccount) {
    const auto& [player, service, kind] = GetParam();
    if (player == Returning) returnAsWen();
    {
        // The service is bad only while this object lives. After the block it works again, and the
        // second attempt must succeed unless the game has ended.
        const BadWeb bad(service.url, kind);
        show<CCGameEnter>();
        if (!comesToTheCity()) {
            // This message is shown by the device and not in the scene, so comesToTheCity() cannot
            // find it.
            const bool isToldByTheDevice =
                stage.device.wasCalled("showMsg(" + game_str("pretext.entergame.text7") + ")");
            EXPECT_TRUE(isToldByTheDevice || !told.empty());
        }
    }
    EXPECT_TRUE(comesToTheCity() || CCDirector::shared().hasEnded());
    if (player == Returning)
        EXPECT_EQ(kept("getVornId") + kept("getVornPw") + kept("getAccountInfo"), "wensecretnew7");
    else
        EXPECT_EQ(kept("getAccountInfo"), "zhao");
}

// The real service might say "no roles" in any of these ways.
struct ReplyAboutRoles : Start, testing::WithParamInterface<std::pair<const char*, const char*>> {
    // The parameter's first part is what the server's script returns: the body, then the headers
    // and the status if given. The second part is the key of the expected error, empty if the
    // reply just means "no roles".
    ReplyAboutRoles() {
        answer("page('/restnew/server', function() return " + std::string(GetParam().first) + " end)");
    }
    const std::string fault = GetParam().second;
};
TEST_P(ReplyAboutRoles, ANewPlayerEntersTheCityUnlessTheReplyIsAnError) {
    show<CCGameEnter>();
    EXPECT_EQ(comesToTheCity(), fault.empty());
    // Without a fault, no error may have been visible even for a moment on the way to the city.
    EXPECT_EQ(told, fault.empty() ? "" : game_str(fault));
}
TEST_P(ReplyAboutRoles, AReturningPlayerKeepsTheSavedAccountEvenAfterAnError) {
    returnAsWen();
    show<CCGameEnter>();
    EXPECT_EQ(comesToTheCity(), fault.empty());
    EXPECT_EQ(kept("getVornId") + kept("getVornPw") + kept("getAccountInfo"), "wensecretnew7");
}
// The code in the header decides: empty bodies are fine with 1000 or 1001, even with status 404,
// while a correct "[]" without a code is an error. So is a body that breaks off, despite its code
// 1000.
INSTANTIATE_TEST_SUITE_P(
    , ReplyAboutRoles,
    testing::Values(std::pair("'', { ErrorCode = 1000 }", ""), std::pair("'null', { ErrorCode = 1000 }", ""),
                    std::pair("'{}', { ErrorCode = 1000 }", ""), std::pair("'', { ErrorCode = 1001 }", ""),
                    std::pair("'', { ErrorCode = 1001 }, 404", ""),
                    std::pair("'[[\"1\",', { ErrorCode = 1000 }", "newlogin.linkerror"),
                    std::pair("'<html></html>'", "newlogin.linkerror"), std::pair("'[]'", "newlogin.linkerror"),
                    std::pair("'', { ErrorCode = 1002, ErrorMessage = 'Basic Auth Failed' }",
                              "newlogin.accorpserror")));

// Builds names such as "RolesHalf". The kind serves as the index, so the list must follow the
// order of BadWeb::Kind.
std::string nameOf(const testing::TestParamInfo<StartWithABadService::ParamType>& info) {
    static constexpr const char* names[] = {"Silent", "Error", "Empty", "Half", "HotelPage", "Late"};
    return std::string(std::get<1>(info.param).name) + names[std::get<2>(info.param)];
}
const auto kinds =
    testing::Values(BadWeb::Silence, BadWeb::Error, BadWeb::Empty, BadWeb::Half, BadWeb::HotelPage, BadWeb::Late);
// Seven services with six kinds of fault make 42 tests. The newcomer below gets 18, with the three
// services named above.
INSTANTIATE_TEST_SUITE_P(Old, StartWithABadService,
                         testing::Combine(testing::Values(Returning), testing::ValuesIn(services), kinds), nameOf);
INSTANTIATE_TEST_SUITE_P(New, StartWithABadService,
                         testing::Combine(testing::Values(Newcomer), testing::Values(Account, Roles, Servers), kinds),
                         nameOf);

}  // namespace
