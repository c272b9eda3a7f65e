// Where tests play: the real engine off screen with the packed sample world, a server that answers from the scripts in
// peer/answers, and a clock that only moves when the test says so.
//
//     Stage stage;
//     Openable::open("CCAthleticsDialog");
//     stage.run(0.1f);                        // the answers are in
//     stage.tap("Fight");
//     EXPECT_EQ(stage.lastSent<Packet_C2S_AthleticsFight>().rank, 3u);
#pragma once
#include <cstdlib>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

#include "engine/CCDirector.h"
#include "engine/Picture.h"
#include "net/Message.h"
#include "support/Device.h"
#include "web/Transfer.h"

class Peer;

class Stage {
public:
    explicit Stage(CCSize size = {800, 480});
    ~Stage();

    Device device;

    float framesPerSecond = 60;  // 10 on a slow phone
    void run(float seconds);
    void frame();
    void answer();  // the server's turn, which ends every frame
    // How many seconds its messages are on their way; they arrive one a frame then. Without a distance all are there at
    // once. `settle` runs until for a moment nothing has been on its way, in either direction.
    void moveServer(double distance);
    bool isAnyOnItsWay() const;
    void settle();
    // Runs frames, with real time between them, until something that other threads do has happened: 5 seconds at most.
    bool until(const std::function<bool()>& happened);
    CCScene* scene() const { return CCDirector::shared().getRunningScene(); }

    // Points are on the screen, from the bottom left.
    void touchDown(CCPoint at, int id = 0);
    void touchMove(CCPoint at, int id = 0);
    void touchUp(CCPoint at, int id = 0);
    void tap(CCPoint at);
    // Where the visible node with this text or picture is; a test fails where there is none.
    CCPoint placeOf(const char* name, std::source_location line = std::source_location::current()) const;
    void tap(const char* name, std::source_location line = std::source_location::current()) {
        tap(placeOf(name, line));
    }
    // A tap ends in the frame in which it began, like that of a script. A finger stays down for a tenth of a second,
    // and rolls by a few points. With FINGER=1 in the environment all tests of a program have one.
    bool hasFinger = std::getenv("FINGER");
    // The second tap comes a tenth of a second after the first, some points beside it.
    void tapTwice(CCPoint at);
    void type(const std::string& text);  // in place of what the tapped text field holds
    // Whether a visible node has this text, picture or class.
    bool shows(const std::string& name) const;
    std::vector<std::string> texts() const;  // all that are visible, in drawing order
    // What is on the screen: its pixels, and the same as a PNG file, to look at while a dialog is built.
    Picture picture();
    void shoot(const std::string& file);

    // All that the game has sent, and the last message of a kind; a test fails where there was none.
    std::vector<Rorize::Buffer> sent;
    template <class Message>
    Message lastSent() {
        Message message;
        Rorize::Buffer buffer = lastSent(Message::cmdId);
        message << buffer;
        return message;
    }
    template <class Message>
    bool hasSent() const {
        return timesSent(Message::cmdId) > 0;
    }
    int timesSent(uint32_t id) const;
    template <class Message>
    int timesSent() const {
        return timesSent(Message::cmdId);
    }
    // All that it has asked of the web services, which the same scripts answer.
    std::vector<WebRequest> asked;
    // What the server sends of its own accord or answers differently from here on, as a script: "on(1369, function() …
    // end)". core.lua tells what scripts can say.
    void server(const std::string& script);
    std::string atServer(const std::string& expression);  // "player.gold"; "books()" is all that it has written down
    void restartServer();                                 // it finds what it has written down
    size_t serverBytes();                                 // its part of this process's heap

    // A picture or frame that is missing fails the test, unless the test is about that.
    static inline bool mayMissPictures = false;

private:
    Rorize::Buffer lastSent(uint32_t id);
    WebReply browse(const WebRequest& request);
    std::unique_ptr<Peer> m_peer;
};
