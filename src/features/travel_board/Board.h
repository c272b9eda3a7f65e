// Functions that the parts of the board game share.
#pragma once
#include "config/CCXMLData.h"
#include "engine/CCAction.h"
#include "net/messages/travel_board.h"
#include "ui/Widgets.h"

// One square of the ring on which the traveller walks.
struct CCPathInfo {
    enum Kind { Inn = 2, BlackInn, Robber, Treasure, Adventure, Animal, Casino, Relay, Buff, KaoShang };
    CCPoint tilePos;
    int squareId, squareKind;
};

namespace Board {
inline constexpr ccColor3B TextColor{255, 247, 28};
inline constexpr Frames ButtonFrames{"c47", 3};
inline constexpr CCPoint SquareOffset{60, -430};  // from the position of a tile to its picture

enum Direction { UpRight = 1, DownRight, DownLeft, UpLeft };
CCPoint getTileXYByPos(CCPoint tile);
std::optional<CCPoint> positionOf(CCXMLData square);  // empty if the square has no tile
Direction getDirectByPoint(CCPoint from, CCPoint to);
CCPoint getRealPoint(Direction direction, CCPoint position);  // the traveller's position on a square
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
void beginBattle();  // replays the battle with the id `G::reportId`

// Creates a picture with this content size, whatever the size of the file is.
CCSprite* sizedSprite(const std::string& file, CCSize size);
CCMenuItem* makePlate(const std::string& file, CCSize size);  // a button that only swallows touches
// Plays numbered frames once. The last one stays visible. Without `seconds`, it plays 20 frames per second.
CCAction* playFrames(const std::string& prefix, int count, float seconds = -1);
}  // namespace Board
