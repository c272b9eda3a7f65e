// The part of CTravelLayer that shows details about a tapped square: a tip, or a card for an inn.
#include "config/lookups/city.h"
#include "features/travel_board/CTravelLayer.h"
#include "state/CCDataUitls.h"
#include "state/Reward.h"
#include "state/travel_board.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CTipsNoticeLayer.h"

using namespace Protocol;

namespace {

// The card of an inn. A tap on the board beside it closes the card. The board gets this tap, too.
class CTravelNoticeLayer : public CCMenu, Widgets {
public:
    CTravelNoticeLayer(CCXMLData house, const char* titleKey, const TravelHotelInfo& hotel, CCPoint at)
        : CCMenu({}, 0), m_endTime(hotel.endTime) {
        // Comes first, because `addNoticeText` attaches its rows to `m_card`.
        m_card = add(this, Board::makePlate("UI/a/a144.png", {230, 266}), at, 1);
        addLabel(m_card, game_str(titleKey), {115, 253}, Board::TextColor, 15);
        addNoticeText(220, "rich.house.own", Board::ownerOf(hotel));
        addNoticeText(180, "rich.house.benefit", to_str(hotel.benefit));
        std::string limit;
        if (house.number("btype") == CCPathInfo::Inn) {
            // A normal inn of size 2 shows 100000.
            addNoticeText(140, "rich.house.cross", to_str(50000 * house.number("size")));
            addNoticeText(100, "rich.house.buycost", to_str(Board::innPrice(hotel.buyTimes)));
            limit = game_str("rich.label.maxMoney");
        } else {
            // The coefficient of a black inn is stored with its square on the road, not with the
            // house. The square's `bid` is the `id` of the house.
            const CCXMLData road = house.parent().child("BlackInn", "bid", house.number("id"));
            const std::string ratio = road.text("coefficient");
            // Without a coefficient the row is left out, and the other rows keep their places.
            if (!ratio.empty()) addNoticeText(140, "rich.house.benefitratio", ratio);
            addNoticeText(100, "rich.house.cross", game_str("rich.house.random"));
            limit = game_str("rich.label.maxMoney3", road.decimal("coefficient", 1) * 1500);
        }
        m_timerLabel = addNoticeText(60, "rich.label.remain", "");
        addMultiLineLabel(m_card, limit, {200, 40}, {120, 20}, White, AlignCentre, 15);
        // Scheduled before the direct call below, so that this call can already stop the timer if
        // the time is over. The direct call also fills the label at once instead of after a
        // second.
        schedule(&CTravelNoticeLayer::updateTimer, 1);
        updateTimer(0);
    }
    bool ccTouchBegan(CCTouch* touch) override {
        if (CCMenu::ccTouchBegan(touch)) return true;
        // The parent may hold the last reference to this card, so don't use any member after this
        // line.
        removeFromParent();
        return false;
    }

private:
    // Adds a row with a title and a value, and returns the label of the value. The constructor
    // keeps it only for the remaining time, the one row that changes later.
    CCLabel* addNoticeText(float y, const char* key, const std::string& value) {
        CCSprite* strip = add(m_card, Board::sizedSprite("UI/a/a129.png", {178, 23}), {120, y}, 1);
        addLabel(strip, game_str(key), {43, 11}, Board::TextColor, 15);
        return addLabel(strip, value, {115, 11}, Board::TextColor, 15);
    }
    void updateTimer(float) {
        const int64_t left = m_endTime - CCDataUitls::serverTime();
        // When the time is over, the label keeps its last text. If it was already over when the
        // card opened, the label stays empty.
        if (left < 1) return unschedule(&CTravelNoticeLayer::updateTimer);
        m_timerLabel->setString(CCDataUitls::getTimeHourStr(int32_t(left)));
    }

    // Copied from the hotel, so a card doesn't follow later changes. `changeHotelOwner` therefore
    // replaces an open card with a new one.
    const int64_t m_endTime;
    CCNode* m_card;
    CCLabel* m_timerLabel;
};

// Returns null for a size outside 1 to 3, and also where the list itself holds null. `makeInnCard`
// uses this to refuse a card.
const char* keyBySize(CCXMLData element, std::array<const char*, 3> keys) {
    const int size = element.number("size");
    return size >= 1 && size <= 3 ? keys[size_t(size - 1)] : nullptr;
}
CCNode* makeInnCard(CCXMLData house, CCPoint at) {
    const char* title = house.number("btype") == CCPathInfo::Inn
                            ? keyBySize(house, {"rich.label.sinn", "rich.label.minn", "rich.label.binn"})
                            : keyBySize(house, {"rich.label.sblackinn", nullptr, "rich.label.bblackinn"});
    // This is the case for a black inn of size 2, which has no title.
    if (!title) return nullptr;
    for (const TravelHotelInfo& hotel : G::s_enterTravelWorld.hotelList) {
        // A hotel knows only the square on the road, so the way to its house leads over the `bid`
        // of that square.
        const CCXMLData road = CCDataTools::getTravelInfoById(int(hotel.squareId));
        if (!road) return nullptr;
        if (road.number("bid") == house.number("id")) return make<CTravelNoticeLayer>(house, title, hotel, at);
    }
    // No hotel in the list belongs to this house, so the card is filled from a default
    // `TravelHotelInfo`.
    return make<CTravelNoticeLayer>(house, title, TravelHotelInfo(), at);
}

// An empty result means that the square has no tip, and `sieveCallback` then shows nothing. This
// applies to `Empty`, `Inn` and `BlackInn`.
std::string squareTip(CCXMLData element) {
    const std::string type = element.name();
    if (type == "Robber") return game_str("rich.tip.t18", Board::robberReward());
    if (type == "Adventure") return game_str("rich.tip.t9");
    // `keyBySize` never returns null for an animal: only animals of the sizes 1 to 3 have a picture that can be tapped.
    if (type == "Animal")
        return game_str(keyBySize(element, {"rich.label.get15", "rich.label.get16", "rich.label.get17"}));
    if (type == "Casino") return game_str("rich.tip.t11");
    if (type == "Relay") return game_str("rich.tip.t14", element.text("times"));
    if (type == "Buff") return game_str("rich.tip.t10");
    if (type == "KaoShang") return game_str("rich.tip.t15", element.text("value"));
    if (type != "Treasure") return "";
    const int kind = element.number("costType");
    const int64_t factor = element.number("multy");
    // The last key is for defence points: a treasure with any other `costType` has no picture, so
    // it can't be tapped. With a factor, the value grows with the level: value 10, factor 2 and
    // level 30 give 600. A factor of 0 leaves the plain value 10.
    return game_str(kind == Reward::Silver  ? "rich.tip.t1"
                    : kind == Reward::Food  ? "rich.tip.t3"
                    : kind == Reward::Souls ? "rich.tip.t2"
                                            : "rich.tip.t4",
                    element.number("value") * (factor ? factor * G::mainLevel() : 1));
}

}  // namespace

// Called for a tap on a square, and by `changeHotelOwner` to rebuild the open card with new data.
void CTravelLayer::sieveCallback(CCXMLData element) {
    discard(m_popup);
    // Relies on `addSquare`, which makes buttons only for elements with a position.
    const CCPoint position = *Board::positionOf(element);
    if (element.name() == "Building") {
        // Remembered so that `changeHotelOwner` can open the card of the same house again.
        m_popupHouse = element;
        m_popup = makeInnCard(element, position + CCPoint{-98, -424});
        // `m_popup` is a weak pointer, so it is the map layer that keeps the card alive. It may be
        // null here, if the house has no title.
        if (m_popup) add(m_mapLayer, m_popup.get(), {}, 500);
    } else if (const std::string tip = squareTip(element); !tip.empty()) {
        m_tip = add(m_mapLayer, make<CTipsNoticeLayer>(tip, position + CCPoint{20, -367}), {}, 500);
    }
}
