// Runs the game inside a test: the real engine and the sample world, but without a visible window. A server answers
// from the scripts in peer/answers/. Time only passes when the test runs frames or calls `Clock::advance`.
//
// For tests of features, inherit from `PlayerTest`, whose player has already logged in on such a stage:
//
//     open("CCAthleticsDialog");
//     stage.tap("Fight");
//     EXPECT_TRUE(stage.hasSent<Packet_C2S_AthleticsChallengePlayer>());
//     stage.run(1);  // one second, frame by frame
#pragma once
#include <cstdlib>
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

#include "engine/CCDirector.h"
#include "engine/Picture.h"
#include "engine/Screen.h"
#include "net/Message.h"
#include "support/Device.h"
#include "web/Transfer.h"

class Peer;

class Stage {
public:
    // `size` is the size of the screen in pixels. By default, it is 800×480. With PHONE=1 in the environment, it is
    // 2400×1080, as on a phone.
    explicit Stage(CCSize size = {});
    ~Stage();

    Device device;

    float framesPerSecond = 60;  // set it to 10 for a slow phone
    void run(float seconds);
    void frame();
    void answer();  // lets the server read and answer messages; each frame ends with this
    // Delays each message of the server by at least this many seconds. At most one delayed message arrives in a frame.
    void moveServer(double distance);
    // True if a message of the server is on its way.
    bool isAnyOnItsWay() const;
    // Runs frames until the game has sent nothing for 18 frames, and no message of the server is on its way. Stops
    // after 600 frames.
    void settle();
    // Runs frames until `happened` returns true. Use it to wait for other threads: it also lets real time pass. Returns
    // false after 5000 frames, which take at least 5 seconds.
    bool until(const std::function<bool()>& happened);
    CCScene* scene() const { return CCDirector::shared().getRunningScene(); }

    // Positions are points of an 800×480 screen, whatever its real size. The origin is at the lower left corner. `id`
    // tells several fingers apart.
    void touchDown(CCPoint at, int id = 0);
    void touchMove(CCPoint at, int id = 0);
    void touchUp(CCPoint at, int id = 0);
    void tap(CCPoint at);
    // Converts a position in pixels, for example from `convertToScreen`.
    static CCPoint toPoints(CCPoint pixels);
    // Like the functions of `Screen`, but positions and sizes are in points.
    static Screen::Item find(const std::string& name);
    static std::vector<Screen::Item> items();
    // Returns the middle of the visible node with this text, picture or class. If there is none, the test fails.
    CCPoint placeOf(const char* name, std::source_location line = std::source_location::current()) const;
    void tap(const char* name, std::source_location line = std::source_location::current()) {
        tap(placeOf(name, line));
    }
    // If this is true, a tap lasts a tenth of a second, and the finger moves a few points, as on a real phone.
    // Otherwise a tap begins and ends in the same frame. FINGER=1 in the environment makes it true for all tests of a
    // program.
    bool hasFinger = std::getenv("FINGER");
    // Taps twice. The second tap comes a tenth of a second later, and a few points beside the first.
    void tapTwice(CCPoint at);
    void type(const std::string& text);  // replaces the text in the field that is being edited
    // True if a visible node has this text, picture or class. Ignores nodes whose middle lies outside the screen.
    bool shows(const std::string& name) const;
    std::vector<std::string> texts() const;        // the texts of all nodes that aren't hidden, in drawing order
    bool mentions(const std::string& part) const;  // true if one of these texts contains `part`
    // `picture` draws the screen, and `shoot` saves it as a PNG file.
    Picture picture();
    void shoot(const std::string& file);

    // All messages that the game has sent. `lastSent` returns the last one of its type, or fails the test.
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
    // All requests that the game has sent to the web services. The server's scripts answer them, too.
    std::vector<WebRequest> asked;
    // Runs a Lua script on the server. It can send messages, or replace an answer for this test. peer/core.lua explains
    // the functions for scripts.
    //
    //     stage.server("on(C_2_S_ENTER_ATHLETICS, function() end)");  // the server doesn't answer
    void server(const std::string& script);
    // Returns the value of a Lua expression on the server, like "player.gold". "books()" returns everything that is
    // saved.
    std::string atServer(const std::string& expression);
    void restartServer();  // keeps what the server has saved, and loses everything else
    size_t serverBytes();  // memory that the server's scripts use

    // If a picture or a sprite frame is missing, the test fails. Tests about missing pictures set this to true.
    static inline bool mayMissPictures = false;

private:
    Rorize::Buffer lastSent(uint32_t id);
    WebReply browse(const WebRequest& request);
    std::unique_ptr<Peer> m_peer;
};
