/*
 * Runs a Peer, the server that the game talks to, inside the test process and checks its
 * connections, scripts and clock. Each Peer is built from two functions: one returns the time in
 * seconds, the other takes the lines that the Peer reports. A test changes its own variable for
 * the time and calls tick, so nothing waits for a real clock. Where no error is expected, the
 * second function makes the test fail; elsewhere it keeps the line for a comparison.
 */
#include "peer/Peer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "peer/Connections.h"
#include "state/newDay.h"
#include "support/Zone.h"

namespace {

// The clock stands still at 1000, so a reply that contains the time can be compared with a fixed
// number.
struct SampleServers : testing::Test {
    Peer peer{[] { return 1000.; }, [](const std::string& line) { ADD_FAILURE() << line; }};

    // Hands over the whole request at once. When it has been answered, arrived() must return
    // false, unlike that of a game connection, which goes on after a good message.
    std::string get(const std::string& target) {
        WebConnection connection(peer);
        connection.in = "GET " + target + " HTTP/1.1\r\nHost: here\r\n\r\n";
        EXPECT_FALSE(connection.arrived());
        return connection.out;
    }
};

// Copies the bytes as they lie in memory, so number(5) is "\5\0\0\0" on a little-endian machine.
std::string number(uint32_t value) { return {reinterpret_cast<const char*>(&value), 4}; }

// Builds a message as the game sends it. The length in front isn't encrypted and counts its own
// four bytes: 48 encrypted bytes give 52.
std::string frame(const std::string& payload) {
    std::string digest;
    CCGameSysTools::getMD5String(payload, &digest);
    const std::string sealed = CCGameSysTools::AES_CBC_ENCRYPY(number(2) + digest + payload);
    return number(uint32_t(sealed.size() + 4)) + sealed;
}

TEST_F(SampleServers, APlayerCanConnectThroughTheGateway) {
    GameConnection connection(peer);
    const std::string address = "127.0.0.1:9118";
    // The length is 24: 4 bytes for itself, 4 for the number 17, 2 for the length of the address
    // and 14 for the address. '\16' is octal for that 14. The first string needs its explicit
    // size, or it would end at the zero byte.
    connection.in =
        std::string("\2\0", 2) + number(uint32_t(address.size() + 10)) + number(17) + '\16' + '\0' + address;
    EXPECT_TRUE(connection.arrived());
    EXPECT_EQ(connection.out, number(5) + '\6');
    connection.out.clear();

    const std::string alive = frame(number(0));
    // The message comes in two pieces, as TCP may deliver it. The first ends five bytes into the
    // encrypted part, so the server must wait for the rest before it can decrypt anything.
    connection.in = std::string("\2\0\0\0", 4) + alive.substr(0, 9);
    EXPECT_TRUE(connection.arrived());
    EXPECT_LE(connection.out.size(), 20u);  // the game reads up to 20 bytes as the greeting
    connection.out.clear();
    connection.in += alive.substr(9);
    EXPECT_TRUE(connection.arrived());
    // Skips the length, which isn't encrypted. The 1000 is the time of the fixture's clock.
    EXPECT_EQ(CCGameSysTools::AES_CBC_DECRYPY(connection.out.substr(4)), number(4) + number(1000) + number(0));

    std::string forged = frame(number(0));
    // Changes one bit behind the length, so the message still has the right size but no longer
    // decrypts to a text that matches its digest.
    forged[10] ^= 1;
    connection.in = forged;
    EXPECT_FALSE(connection.arrived());
}

TEST(SlowServer, MessagesArriveLateAndOneAtATime) {
    double now = 1000;
    Peer peer([&] { return now; }, [](const std::string& line) { ADD_FAILURE() << line; });
    std::string heard;
    peer.connect(1, [&](const std::string& payload) { heard += payload; });
    peer.distance = {0.05, 0.3};
    peer.run("for _, word in ipairs { 'a', 'b', 'c' } do transmit(1, word) end");
    // 0.04 seconds are less than both values of `distance`, so nothing may arrive yet. After 0.34
    // seconds, more than both, the messages are due.
    now += 0.04;
    peer.tick();
    EXPECT_EQ(heard, "");
    now += 0.3;
    // The time stands still in this loop, so it is the tick, not the clock, that lets one more
    // message through.
    for (const char* expected : {"a", "ab", "abc"}) {
        peer.tick();
        EXPECT_EQ(heard, expected);
    }
}

TEST(Peer, AScriptWithAMisspeltNameDoesNotRun) {
    std::string told;
    Peer peer([] { return 0.; }, [&](const std::string& line) { told = line; });
    // Looked at before the scripts below overwrite `told`, so a failure here shows what was
    // reported during the construction.
    ASSERT_TRUE(peer.isSound) << told;
    // The wrong name is on the second line. That hasRun stays nil shows that names are checked
    // before the first line runs.
    EXPECT_FALSE(peer.run("hasRun = true\non(C_2_S_ENTER_ATLETICS, function() end)", "arena.lua"));
    EXPECT_EQ(told, "arena.lua:2: there is no message C_2_S_ENTER_ATLETICS");
    EXPECT_EQ(peer.value("hasRun"), "nil");
    // Nobody calls this function, so plain Lua would not notice the missing field.
    EXPECT_FALSE(peer.run("function never()\n return Activity.SingIn end", "arena.lua"));
    EXPECT_EQ(told, "arena.lua:2: there is no event SingIn");
    EXPECT_EQ(peer.value("Activity.SignIn"), "38");
}

TEST(Peer, AnExpressionThatFailsIsNamed) {
    std::string told;
    Peer peer([] { return 0.; }, [&](const std::string& line) { told = line; });
    // The first expression fails when it runs, the second can't even be parsed. Both must give an
    // empty text, not "nil".
    for (const char* expression : {"nobody.gold", "nobody gold"}) {
        EXPECT_EQ(peer.value(expression), "");
        EXPECT_TRUE(told.starts_with(expression)) << told;
    }
}

TEST(Peer, AMisspeltNameInACommentOrATextIsIgnored) {
    std::string told;
    Peer peer([] { return 0.; }, [&](const std::string& line) { told += line + '\n'; });
    // The apostrophe in "it's" and the escaped quotes matter: a search that took them for the
    // beginning or end of a text would misjudge what follows. BackActivity only ends like the
    // table Activity.
    for (const char* script : {"-- was C_2_S_OLD", "--[[ C_2_S_OLD,\nC_2_S_OLDER ]] seen = 1", "seen = 'Activity.xml'",
                               "seen = \"\\\"Activity.xml\"", "seen = [[ it's\nActivity.xml ]]",
                               "BackActivity = {} seen = BackActivity.xml"})
        EXPECT_TRUE(peer.run(script)) << script << '\n' << told;
    // These names are neither in comments nor in texts.
    for (const char* script : {"send(C_2_S_OLD) -- don't", "send('\\'--', C_2_S_OLD)", "send([[']], Activity.Old)"})
        EXPECT_FALSE(peer.run(script)) << script;
}

TEST(Peer, FilesOfAnOpenEditorAreNoScripts) {
    const std::string folder = testing::TempDir() + "scripts/";
    // Without this, create_symlink would throw when the link is left from an earlier run.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    for (const char* name : {"b.lua", "a.lua", ".a.lua.swp", ".a.lua", "a.lua~", "#a.lua#"})
        std::ofstream(folder + name);
    std::filesystem::create_symlink("me@here.1234", folder + ".#b.lua");  // the lock file of Emacs
    // The names come back sorted, although b.lua was created first.
    EXPECT_EQ(Peer::scriptsIn(folder), (std::vector<std::string>{folder + "a.lua", folder + "b.lua"}));
}

TEST(Peer, AnErrorInAServerScriptNamesTheMessageAndTheLine) {
    std::string told;
    int heard = 0;
    Peer peer([] { return 0.; }, [&](const std::string& line) { told = line; });
    peer.run("player = { link = 1 } enter('newcomer')");
    peer.run(
        "on(C_2_S_ENTER_ATHLETICS, function(message)\n local all = message:u32()\n "
        "send(S_2_C_ENTER_ATHLETICS, chars(36, {}))\n end)",
        "arena.lua");
    peer.receive(1, number(1369));
    EXPECT_TRUE(told.starts_with("answering C_2_S_ENTER_ATHLETICS: arena.lua:3: ")) << told;
    EXPECT_EQ(told.find("core.lua"), told.npos) << told;
    // After the error, the server must still send other messages.
    peer.connect(1, [&](const std::string&) { ++heard; });
    // Connected only now, the counter misses whatever was sent before. The request below fails
    // again and adds nothing, so the one message must come from the work that after() has queued.
    peer.run("changesLast = true after(0, sendStocks)");
    peer.receive(1, number(1369));
    peer.tick();
    EXPECT_EQ(heard, 1);
}

// Measures the memory instead of the time, because the time depends on how busy the machine is.
TEST(Peer, CatchingUpOnAMissedDayCreatesLittleGarbage) {
    double now = 1'700'000'000;
    Peer peer([&] { return now; }, [](const std::string& line) { ADD_FAILURE() << line; });
    peer.run("player = { link = 1 } enter('veteran')");
    peer.tick();
    // Collects everything once and then stops the collector, so the count can only grow, by what
    // the next tick creates.
    peer.run("collectgarbage() collectgarbage('stop') before = collectgarbage('count')");
    now += 86400;
    peer.tick();
    EXPECT_LT(std::stod(peer.value("(collectgarbage('count') - before) / 1024")), 70)
        << "megabytes; probably a function in every(1, ...) creates tables or texts each time";
}

// Checks each hour of a year, because summer time begins in one night and ends in another.
TEST(Peer, TheServerAndTheGameBeginANewDayAtTheSameTime) {
    // The second zone doesn't start again at this time: `now` runs on, so Auckland is checked in
    // the 366 days after those of New York.
    int64_t now = 1'767'225'600;  // the beginning of 2026
    Peer peer([&] { return double(now); }, [](const std::string& line) { ADD_FAILURE() << line; });
    for (const char* rules : {Zone::NewYork, Zone::Auckland}) {
        const Zone zone(rules);
        for (int hour = 0; hour < 366 * 24; ++hour, now += 3600)
            ASSERT_EQ(peer.value("dayNumber()"), std::to_string(gameDay(now))) << rules << " " << now;
    }
}

// Three connections request data of the arena. The first has logged in, and the second has not. When the third logs in
// with the name of the first, the server stops answering the first.
TEST_F(SampleServers, AConnectionWithoutALoginGetsNoReplies) {
    std::map<int, int> heard;
    for (const int link : {1, 2, 3}) peer.connect(link, [&heard, link](const std::string&) { ++heard[link]; });
    // Forgets earlier replies first, so the result shows who got an answer to this request alone.
    // An empty map means nobody.
    const auto ask = [&](int link) {
        heard.clear();
        peer.receive(link, number(1383));
        return heard;
    };
    // The name has a length of two bytes and is filled up with zeros to 60: "newcomer" gives 8, 0,
    // its 8 letters and 52 zeros. The signature covers the name, so it must be made anew for
    // another name.
    const auto logIn = [&](int link) {
        const std::string name = "newcomer", otherFields(69, '\0');
        const std::string signature = CCGameSysTools::getMD5String("0" + name + "1" + Settings::get("login_digits") +
                                                                   Settings::get("signing_text"));
        peer.receive(link, number(64) + std::string(8, '\0') + char(name.size()) + '\0' + name +
                               std::string(60 - name.size(), '\0') + otherFields + signature);
    };
    logIn(1);
    EXPECT_EQ(ask(2), (std::map<int, int>{}));
    EXPECT_EQ(ask(1), (std::map<int, int>{{1, 1}}));
    logIn(3);
    EXPECT_EQ(ask(3), (std::map<int, int>{{3, 1}}));
    EXPECT_EQ(ask(1), (std::map<int, int>{}));
    // Asked once more, to show that the request of the first connection hasn't taken the player
    // back.
    EXPECT_EQ(ask(3), (std::map<int, int>{{3, 1}}));
}

TEST_F(SampleServers, WebPagesComeFromScriptsOrFiles) {
    peer.run(R"(page("/mobile", function() return "any" end)
        page("/mobile/list", function(request)
            return { { 1, "a\"b" }, { name = request.query.who } }, { ErrorCode = 1000 }
        end))");
    // In the query, "+" stands for a space and "%21" for "!". A Lua table with positions becomes a
    // JSON array, one with names an object, and the second table that the function returns becomes
    // headers.
    const std::string page = get("/mobile/list?who=Zhao+Feng%21");
    EXPECT_TRUE(page.ends_with("\r\n\r\n[[1,\"a\\\"b\"],{\"name\":\"Zhao Feng!\"}]")) << page;
    EXPECT_NE(page.find("\r\nErrorCode: 1000\r\n"), page.npos);
    peer.folder = testing::TempDir() + "peer/";
    std::filesystem::create_directories(peer.folder);
    std::ofstream(peer.folder + "a.txt") << "here";
    EXPECT_TRUE(get("/android/a.txt").ends_with("here"));
    // This path leads back to the existing a.txt, so the 404 comes from the ".." and not from a
    // missing file.
    EXPECT_TRUE(get("/android/../peer/a.txt").starts_with("HTTP/1.1 404"));
}

}  // namespace
