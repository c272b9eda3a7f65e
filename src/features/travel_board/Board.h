// What the parts of the board game share: where a tile lies, who owns an inn, and how its pieces look.
#pragma once
#include "config/CCXMLData.h"
#include "engine/CCAction.h"
#include "net/messages/travel_board.h"
#include "ui/Widgets.h"

// One square of the ring that the traveller walks.
struct CCPathInfo {
    enum Kind { Inn = 2, BlackInn, Robber, Treasure, Adventure, Animal, Casino, Relay, Buff, KaoShang };
    CCPoint tilePos;
    int squareId, squareKind;
};

namespace Board {
inline constexpr ccColor3B TextColor{255, 247, 28};
inline constexpr Frames ButtonFrames{"c47", 3};
inline constexpr CCPoint SquareOffset{60, -430};  // of a square's picture from the position of its tile

enum Direction { UpRight = 1, DownRight, DownLeft, UpLeft };
CCPoint getTileXYByPos(CCPoint tile);
std::optional<CCPoint> positionOf(CCXMLData square);  // none without a tile
Direction getDirectByPoint(CCPoint from, CCPoint to);
CCPoint getRealPoint(Direction direction, CCPoint position);  // where the traveller stands there
std::vector<CCPathInfo> readPath(const std::string& text);

CCXMLData table();
CCXMLData houseOf(uint32_t squareId);
Protocol::TravelHotelInfo* findHotel(uint32_t squareId);
bool isOwnInn(uint32_t squareId);
std::string ownerOf(const Protocol::TravelHotelInfo& hotel);
int64_t doubled(int64_t amount, int times);
inline int64_t innPrice(int buyTimes) { return doubled(20000, buyTimes); }
inline int robberReward() { return G::mainLevel() * 50; }

void showResultGreenMsg(const std::string& text);
void beginBattle();  // the one that `G::reportId` names

// A picture that is laid out as if it had this size.
CCSprite* sizedSprite(const std::string& file, CCSize size);
CCMenuItem* makePlate(const std::string& file, CCSize size);  // takes touches and does nothing
// Plays numbered frames and rests on the last one; without a time of its own, at 20 a second.
CCAction* playFrames(const std::string& prefix, int count, float seconds = -1);
}  // namespace Board
