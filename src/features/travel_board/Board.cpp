/*
 * Turns tiles into positions, reads the path and answers questions about inns for the rest of the
 * board game. The functions keep no state of their own. Those about hotels work on the list in
 * `G::s_enterTravelWorld`.
 */
#include "features/travel_board/Board.h"

#include <sstream>
#include <utility>

#include "config/lookups/city.h"
#include "engine/CCDirector.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/isPlayer.h"
#include "state/travel_board.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"

namespace Board {

CCPoint getTileXYByPos(CCPoint tile) {
    const int x = int(tile.x), y = int(tile.y);
    // The grid is slanted: a step in x goes right and up, a step in y right and down. Tile (2, 1)
    // lies at (242, 871).
    return {float(60 * (x + y + 1) + x), float(840 + 30 * (x - y) + y)};
}
std::optional<CCPoint> positionOf(CCXMLData square) {
    const std::vector<int> tile = CCDataTools::splitNumbers(square.text("TextValue"), ',');
    if (tile.size() != 2) return {};
    return getTileXYByPos({float(tile[0]), float(tile[1])});
}
// An equal x counts as right. An equal y counts as up on the right side, but as down on the left.
Direction getDirectByPoint(CCPoint from, CCPoint to) {
    if (to.x >= from.x) return to.y >= from.y ? UpRight : DownRight;
    return to.y <= from.y ? DownLeft : UpLeft;
}
CCPoint getRealPoint(Direction direction, CCPoint position) {
    // The offsets are in the order of `Direction`, which starts at 1.
    static constexpr CCPoint offsets[]{{68, -410}, {65, -403}, {52, -403}, {56, -410}};
    return position + offsets[direction - UpRight];
}
std::vector<CCPathInfo> readPath(const std::string& text) {
    std::vector<CCPathInfo> path;
    std::istringstream entries(text);
    for (std::string entry; std::getline(entries, entry, '|');)
        if (const std::vector<int> numbers = CCDataTools::splitNumbers(entry, ','); numbers.size() >= 4)
            path.push_back({{float(numbers[0]), float(numbers[1])}, numbers[2], numbers[3]});
    return path;
}

CCXMLData table() { return CCDataTools::getXMLRootData(XML_NAME::RichMap); }
CCXMLData houseOf(uint32_t squareId) {
    const int house = CCDataTools::getTravelInfoById(int(squareId)).number("bid");
    // A `bid` of 0 means that the square has no house.
    return house ? CCDataTools::getTravelInfoById(house) : CCXMLData();
}
// The result points into the shared list, so writing through it changes the global state. Don't
// keep it while the list may change.
Protocol::TravelHotelInfo* findHotel(uint32_t squareId) {
    auto& hotels = G::s_enterTravelWorld.hotelList;
    const auto found = std::ranges::find(hotels, squareId, &Protocol::TravelHotelInfo::squareId);
    return found == hotels.end() ? nullptr : &*found;
}
bool isOwnInn(uint32_t squareId) {
    return std::ranges::any_of(G::s_enterTravelWorld.hotelList, [&](const auto& hotel) {
        return hotel.squareId == squareId && isPlayer(hotel.ownerName);
    });
}
// The detour through `c_str` ends the name at its first zero byte.
std::string ownerOf(const Protocol::TravelHotelInfo& hotel) { return hotel.ownerName.str().c_str(); }
// Doubles the amount `times` times: 20000 with 2 gives 80000. The clamp treats negative counts as
// 0 and keeps the shift within the type's width.
int64_t doubled(int64_t amount, int times) { return amount << std::clamp(times, 0, 32); }

void showResultGreenMsg(const std::string& text) {
    if (!text.empty()) toast(text, Green);
}
void beginBattle() { CCDirector::shared().pushScene(make<CCPersonerBattleScene>()); }

CCSprite* sizedSprite(const std::string& file, CCSize size) {
    CCSprite* sprite = makeSprite(file);
    sprite->setContentSize(size);
    return sprite;
}
CCMenuItem* makePlate(const std::string& file, CCSize size) {
    return make<CCMenuItemSprite>(sizedSprite(file, size), sizedSprite(file, size), nullptr);
}
CCAction* playFrames(const std::string& prefix, int count, float seconds) {
    // Create a new animation each time. A cached one would keep its sprite sheet in memory after the player has left.
    CCAnimation* animation = numberedFrames(prefix, count);
    return Do::animate(animation, seconds < 0 ? 0.05f * float(count) : seconds);
}

}  // namespace Board
