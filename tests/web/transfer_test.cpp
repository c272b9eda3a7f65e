// What goes over the wire, and servers that fail.
#include "support/GameServer.h"
#include "web/Web.h"

namespace {

struct Wire : testing::Test {
    Stage stage;
    GameServer server;
    std::string address = "http://127.0.0.1:" + std::to_string(server.port);
    bool isAnswered = false;
    WebReply reply;

    Wire() { Transfer::standIn = nullptr; }
    void ask(const WebRequest& request) {
        isAnswered = false;
        Transfer::start(request, [this](const WebReply& answer) {
            isAnswered = true;
            reply = answer;
        });
    }
    void wait() {
        EXPECT_TRUE(stage.until([this] { return isAnswered; }));
    }
};

TEST_F(Wire, ARequestIsSentAsItWasWritten) {
    const std::string host = "Host: 127.0.0.1:" + std::to_string(server.port) + "\r\n";
    const std::string rest = "Accept: */*\r\ncontent-type:text\r\nname:a b\r\n";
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
        EXPECT_EQ(reply.header("ErrorCode"), "1001");
        EXPECT_EQ(reply.header("Odd"), "");
    }
}

TEST_F(Wire, OnlyAWholeAnswerIsOne) {
    ask({"GET", address + "/", {}, ""});
    server.accept();
    server.write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[1,2]");
    server.hangUp();
    wait();
    EXPECT_EQ(reply.status, 0);
    EXPECT_EQ(reply.body, "");

    WebRequest impatient{"GET", address + "/", {}, ""};
    impatient.mostSeconds = 0.1;
    ask(impatient);
    wait();
    EXPECT_EQ(reply.status, 0);

    for (const char* nowhere : {"", "file:///etc/hostname", "http://127.0.0.1:1/"}) {
        ask({"GET", nowhere, {}, ""});
        wait();
        EXPECT_EQ(reply.status, 0) << nowhere;
    }
}

}  // namespace
