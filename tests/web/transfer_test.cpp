// Tests real HTTP requests, also to servers that fail.
#include "engine/Log.h"
#include "state/Identity.h"
#include "support/GameServer.h"
#include "web/Web.h"

namespace {

// Lets a test play both ends of a connection. It calls `ask`, then lets `server` accept and write,
// and then calls `wait`, which runs the stage until the callback has stored the answer. `reply`
// keeps that answer until the next one overwrites it.
struct HttpRequests : testing::Test {
    Stage stage;
    GameServer server;
    std::string address = "http://127.0.0.1:" + std::to_string(server.port);
    bool isAnswered = false;
    WebReply reply;

    // A function in `standIn` answers requests in place of the network. It must be empty here, or
    // `server` would never be asked.
    HttpRequests() { Transfer::standIn = nullptr; }
    // The flag is cleared before the start. Otherwise the next `wait` would return at once with
    // the reply to an earlier request. The callback writes to this fixture, so a test must not end
    // before its answer has come.
    void ask(const WebRequest& request) {
        isAnswered = false;
        Transfer::start(request, [this](const WebReply& answer) {
            isAnswered = true;
            reply = answer;
        });
    }
    // A failed expectation doesn't end the test. After it, `reply` still holds whatever an earlier
    // request has left there.
    void wait() {
        EXPECT_TRUE(stage.until([this] { return isAnswered; }));
    }
};

TEST_F(HttpRequests, TheAddressAndTheBodyAreSentExactlyAsWritten) {
    const std::string host = "Host: 127.0.0.1:" + std::to_string(server.port) + "\r\n";
    // The header "name:a\r\n b" loses its line break and arrives as "name:a b". So a value can't
    // begin a header line of its own.
    const std::string rest = "Accept: */*\r\ncontent-type:text\r\nname:a b\r\n";
    // The path keeps its "/../" and its unescaped character. A GET announces no length, but a POST
    // with an empty body must still send "Content-Length: 0".
    const struct {
        const char *method, *body;
        std::string sent;
    } cases[] = {
        {"GET", "", "GET /a/../b?c=赵 HTTP/1.1\r\n" + host + rest + "\r\n"},
        {"POST", "x=1&y", "POST /a/../b?c=赵 HTTP/1.1\r\n" + host + rest + "Content-Length: 5\r\n\r\nx=1&y"},
        {"PUT", "x=1&y", "PUT /a/../b?c=赵 HTTP/1.1\r\n" + host + rest + "Content-Length: 5\r\n\r\nx=1&y"},
        {"POST", "", "POST /a/../b?c=赵 HTTP/1.1\r\n" + host + rest + "Content-Length: 0\r\n\r\n"},
    };
    for (const auto& [method, body, sent] : cases) {
        ask({method, address + "/a/../b?c=赵", {"content-type:text", "name:a\r\n b"}, body});
        server.accept();
        EXPECT_EQ(server.read(sent.size()), sent);
        server.write(
            "HTTP/1.1 200 OK\r\nErrorCode: 1000\r\nerrorcode: 1001\r\nOdd: a: b\r\nContent-Length: 4\r\n\r\nbo\nd");
        wait();
        EXPECT_EQ(reply.status, 200);
        EXPECT_EQ(reply.body, "bo\nd");
        // Case doesn't matter in header names, and the later of two equal names wins, here 1001
        // over 1000.
        EXPECT_EQ(reply.header("ErrorCode"), "1001");
        // A line whose value contains another ": " yields no value at all.
        EXPECT_EQ(reply.header("Odd"), "");
    }
}

TEST_F(HttpRequests, AnIncompleteReplyCountsAsAFailure) {
    // Only 5 of the promised 100 bytes arrive. They would be valid JSON, but the body is dropped
    // nevertheless. The server has said something, so this failure isn't silent.
    ask({"GET", address + "/", {}, ""});
    server.accept();
    server.write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[1,2]");
    server.hangUp();
    wait();
    EXPECT_EQ(reply.status, 0);
    EXPECT_EQ(reply.body, "");
    EXPECT_FALSE(reply.isSilent());

    WebRequest impatient{"GET", address + "/", {}, ""};
    // The server keeps this connection open, so it is the time limit that has to end the request.
    impatient.mostSeconds = 0.1;
    ask(impatient);
    server.accept();
    server.write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[1,2]");
    wait();
    EXPECT_EQ(reply.status, 0);
    EXPECT_TRUE(reply.isSilent());  // otherwise each further file would wait for a host that stalls

    // These are an empty address, a scheme other than HTTP, and a port that refuses the
    // connection. None of them leads to an answer, so each failure is silent.
    for (const char* nowhere : {"", "file:///etc/hostname", "http://127.0.0.1:1/"}) {
        ask({"GET", nowhere, {}, ""});
        wait();
        EXPECT_EQ(reply.status, 0) << nowhere;
        EXPECT_TRUE(reply.isSilent()) << nowhere;
    }
}

TEST_F(HttpRequests, AReplyThatIsTooLongCountsAsAFailure) {
    const std::string head = "HTTP/1.1 200 OK\r\n", file = testing::TempDir() + "endless";
    // The limit is 1000 bytes. The replies are one below it, one that announces too much, one
    // without a length, whose bytes must be counted as they arrive, and one whose header alone is
    // too long.
    const struct {
        std::string answer;
        int32_t status;
    } cases[] = {
        {head + "Content-Length: 900\r\n\r\n" + std::string(900, 'a'), 200},
        {head + "Content-Length: 1100\r\n\r\n" + std::string(1100, 'a'), 0},
        {head + "\r\n" + std::string(1100, 'a'), 0},
        {head + "a: " + std::string(1100, 'a') + "\r\n", 0},
    };
    // The limit must hold both for a body kept in memory and for one written to a file.
    for (const bool hasFile : {false, true})
        for (const auto& [answer, status] : cases) {
            unlink(file.c_str());
            WebRequest request{"GET", address + "/", {}, ""};
            request.mostBytes = 1000;
            if (hasFile) request.file = file;
            ask(request);
            server.accept();
            server.write(answer);
            wait();
            EXPECT_EQ(reply.status, status) << hasFile << answer.substr(0, 40);
            // The server hangs up only after the reply has been checked. So it isn't the end of
            // the connection that makes the endless replies fail.
            server.hangUp();
        }
    unlink(file.c_str());
}

TEST_F(HttpRequests, TheLoginPageOfAHotelsWiFiCountsAsAFailure) {
    const std::string page = "<!DOCTYPE HTML><HTML><body>Welcome! Please log in.</body></HTML>";
    // A page with status 200 is turned into status 0 unless the reply has an ErrorCode header. An
    // error such as 404 keeps its own status.
    const std::pair<const char*, int32_t> cases[] = {
        {"200 OK", 0}, {"200 OK\r\nErrorCode: 1000", 200}, {"404 Not Found", 404}};
    for (const auto& [head, status] : cases) {
        ask({"GET", address + "/", {}, ""});
        server.accept();
        server.write(std::string("HTTP/1.1 ") + head + "\r\nContent-Length: " + std::to_string(page.size()) +
                     "\r\n\r\n" + page);
        wait();
        EXPECT_EQ(reply.status, status) << head;
        EXPECT_FALSE(reply.isSilent()) << head;
    }
}

// The log must lead to a wrong address or key in the settings. It must not contain passwords and signatures, or fill up
// while the phone has no network.
TEST_F(HttpRequests, AFailureIsLoggedOnceWithoutTheSecretsInItsAddress) {
    // The lambda below captures nothing and can use `log` only because it is static. A static text
    // also outlasts the test, so it is cleared first.
    static std::string log;
    log.clear();
    watchLogLines([](const std::string& line) { log += line + '\n'; });
    const std::string port = std::to_string(server.port), host = "127.0.0.1:" + port;
    const auto answerWith = [&](const char* path, const char* head) {
        ask({"GET", "http://user:secret@" + host + path, {}, ""});
        server.accept();
        server.write(std::string("HTTP/1.1 ") + head + "\r\nContent-Length: 0\r\n\r\n");
        wait();
    };
    // The second 403 in a row adds no line, and neither does ErrorCode 1000, which means success.
    // The last 403 is logged again because other answers came in between.
    for (const char* head :
         {"403 Forbidden", "403 Forbidden", "200 OK\r\nErrorCode: 1002", "200 OK\r\nErrorCode: 1000", "403 Forbidden"})
        answerWith("//login?password=secret", head);
    answerWith("/restnew/bindPhone/username/secret/sign/secret", "500 Failed");
    const std::string refused = "http://" + host + "//login has refused a request: ";
    EXPECT_EQ(log, refused + "status 403\n" + refused + "ErrorCode 1002\n" + refused + "status 403\n" + "http://" +
                       host + "/restnew/bindPhone/... has refused a request: status 500\n");

    log.clear();
    // The second request to the same dead host adds no line, although its path differs. The query
    // is cut off the logged address.
    for (const char* path : {"/a?secret", "/b"}) {
        ask({"GET", std::string("http://127.0.0.2:1") + path, {}, ""});
        wait();
    }
    EXPECT_EQ(log, "no answer from http://127.0.0.2:1/a: Couldn't connect to server\n");
}

// The game tries to log the channel's account in before it registers it. So this refusal is no fault.
TEST_F(HttpRequests, AnUnknownAccountIsLoggedOnlyIfThePlayerHasTypedIt) {
    static std::string log;
    log.clear();
    watchLogLines([](const std::string& line) { log += line + '\n'; });
    for (const std::string& password : {"zhao" + Settings::get("channel_password_suffix"), std::string("typed")}) {
        // In the second round, this shows that the refusal of the password with the suffix has
        // left no line.
        EXPECT_EQ(log, "");
        WebRequest login;
        // Catches the login request as the game builds it. Below, only its address is replaced,
        // and it is sent to `server`.
        Transfer::standIn = [&login](const WebRequest& request) {
            login = request;
            return WebReply();
        };
        Identity::use("zhao", password);
        CCGameHttp::sharedGameHttp()->loginGame("zhao", password);
        stage.frame();
        Transfer::standIn = nullptr;
        login.url = address + "/login";
        ask(login);
        server.accept();
        server.write(
            "HTTP/1.1 200 OK\r\nErrorCode: 1002\r\nErrorMessage: Basic Auth Failed\r\nContent-Length: 0\r\n\r\n");
        wait();
    }
    EXPECT_EQ(log, address + "/login has refused a request: ErrorCode 1002\n");
}

// A form can contain a password. So a redirect must not send it to another host, or from an encrypted address to a
// plain one.
TEST_F(HttpRequests, AFormIsNotRedirectedToAnotherHost) {
    // The scheme may change from HTTP to HTTPS, and the port may change too. What stands before an
    // "@" is a user name, so "web.host:80@other" leads to the host "other".
    const struct {
        const char *from, *to;
        bool isFine;
    } cases[] = {
        {"http://web.host/a", "http://web.host/b", true},
        {"http://web.host/a b", "https://WEB.host:8443/b", true},
        {"https://web.host/a", "https://web.host/b", true},
        {"https://web.host/a", "http://web.host/a", false},
        {"http://web.host/a", "http://other.host/a", false},
        {"http://web.host/a", "http://web.host.other/a", false},
        {"http://web.host/a", "http://web.host@other/a", false},
        {"http://web.host/a", "http://web.host:80@other/a", false},
    };
    for (const auto& [from, to, isFine] : cases) EXPECT_EQ(Transfer::mayFollow(from, to), isFine) << from << " " << to;

    const std::string port = std::to_string(server.port), sent = "POST /b HTTP/1.1\r\n";
    // Status 307 demands that the same method and body are sent again, so following it would
    // repeat the password.
    const auto sendOn = [&](const std::string& to) {
        ask({"POST", address + "/a", {}, "password"});
        server.accept();
        server.write("HTTP/1.1 307 Temporary Redirect\r\nLocation: " + to + "\r\nContent-Length: 0\r\n\r\n");
        server.accept();
    };
    sendOn(address + "/b");
    EXPECT_EQ(server.read(sent.size()), sent);
    server.write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    wait();
    EXPECT_EQ(reply.status, 200);
    sendOn("http://localhost:" + port + "/b");
    wait();
    EXPECT_EQ(server.read(1), "");
    EXPECT_EQ(reply.status, 0);
}

}  // namespace
