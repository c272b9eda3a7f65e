// Base classes for tests of messages and features.
#pragma once
#include <gtest/gtest.h>

#include "state/CostNotice.h"
#include "support/Stage.h"

// Returns a script that makes the server send a message:
//
//     arrives(sends(S_2_C_SHOP_ITEM_INFO, Packet_S2C_ShopItemInfo{.items = {{.ident = 3, .amount = 1}}}));
template <class Message>
std::string sends(uint32_t id, Message message) {
    Rorize::Buffer buffer;
    Writer writer(buffer);
    writer(message);
    std::string script = "send(" + std::to_string(id) + ", '";
    for (const char byte : buffer.data) script += '\\' + std::to_string(uint8_t(byte));
    return script + "')";
}
// Returns a script that replaces the server's reply to a request. From now on, the server runs `script` instead:
//
//     stage.server(on(C_2_S_SHOP_ITEM_BUY, sends(S_2_C_SHOP_ITEM_BUY, Packet_S2C_ShopItemBuy{.ident = 3})));
inline std::string on(uint32_t request, const std::string& script) {
    return "on(" + std::to_string(request) + ", function(message) " + script + " end)";
}

// For tests of message handlers. The game has no data of a player yet, and scripts make the server send messages:
//
//     TEST_F(MessageHandlers, …) { arrives("send(S_2_C_MAIN_CITY_LOCK, u8(1))"); EXPECT_TRUE(GlobelValue::…); }
struct ServerTest : testing::Test {
    Stage stage;

    explicit ServerTest(CCSize screen = {});
    ~ServerTest() override;
    // Runs a script on the server, and waits until the messages that it sends have arrived.
    void arrives(const std::string& script);
};

// For tests of features. A player has just logged in. Each message of the server takes at least a tenth of a second to
// arrive, and at most one arrives in a frame:
//
//     TEST_F(Arena, …) { open("CCAthleticsDialog"); tap("Change"); expect({"Sun Wan", "15"}); }
struct PlayerTest : ServerTest {
    static constexpr double Distance = 0.1;
    // Pictures of buttons that many screens have, for `tap`. A dialog closes with one of the first two.
    static constexpr const char *CloseDialog = "c52_1.png", *ClosePanel = "c272_1.png", *PreviousPage = "d724.png",
                                *NextPage = "d725.png", *CheckBox = "c206_1.png", *Plus = "d388.png",
                                *Minus = "d386.png";
    // Pictures that many screens show, for `expect`. The arrow appears when the player's fight force rises.
    static constexpr const char *Tick = "d603.png", *VictoryTitle = "d778_1.png", *DefeatTitle = "d778_3.png",
                                *ForceArrow = "d922_1.png";
    // The game waits half a minute for a reply. After this time, the player can tap again.
    static constexpr float Timeout = 31;

    explicit PlayerTest(const std::string& name = "newcomer", CCSize screen = {});

    // Logs in again, for example as "veteran" (docs/sample-world.md), and waits until the game has loaded its data.
    void logIn(const std::string& name);
    // Lets a night pass without a connection. On the next morning, the same role logs in again.
    void sleepOffline();

    // From now on, the game spends gold on this without a question, as if the player had ticked "Don't ask again".
    static void dontAskAgain(CostNotice price);
    // Gives the player a general in the game, but not on the server.
    void addGeneral(uint32_t id);
    // Opens a dialog and waits for its data. `before` is a script that first changes something on the server, like
    // "player.gold = 5 sendStocks()".
    void open(const std::string& dialog, const std::string& before = "",
              std::source_location line = std::source_location::current());
    // Closes all dialogs by replacing the scene with an empty one.
    void closeScreens();
    // Taps the node with this text, picture or class, or a point of the screen. Waits until all answers have arrived.
    void tap(const char* name, std::source_location line = std::source_location::current());
    void tap(CCPoint at);
    // Like `tap`, but then lets more time pass, for example until an animation has ended.
    void tapAndWait(const char* name, float seconds = 0.4f);
    // Drags a finger from `from` over `via` to `to`. In some lists, the first movement decides whether the list scrolls
    // or the player drags something out of it. The finger rests before it is lifted. Otherwise the list would glide on.
    void dragVia(CCPoint from, CCPoint via, CCPoint to);
    // Fails if one of these texts, pictures or classes isn't visible.
    void expect(std::initializer_list<const char*> shown, std::source_location line = std::source_location::current());
};

// Logs in as the sample player "veteran", for features that open at a high level.
struct VeteranTest : PlayerTest {
    VeteranTest() : PlayerTest("veteran") {}
};
// Uses a screen that is larger and wider than the 800×480 points of the design, even without PHONE=1. This reveals
// positions that are scaled twice or not at all.
struct PhoneTest : PlayerTest {
    PhoneTest() : PlayerTest("veteran", {2400, 1080}) {}
};
