/*
 * Builds the dialog for one point of a city's resource map and carries out its buttons: occupying
 * the point, founding or leaving a base, and writing a message. The texts are put together by
 * values() from the configuration, the state of the entered city and the server's message about
 * the point. They stay empty until the message for this very point has arrived, and then follow
 * each change. Price and count of occupations come from shared player state, which occupy() raises
 * before the server answers.
 */
#include "features/war_fight/WarFightResItemInfo.h"

#include "config/lookups/entries.h"
#include "features/war_fight/CCMsgInputBox.h"
#include "features/war_fight/WarFightResScene.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/isPlayer.h"
#include "state/war_fight.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;
using namespace WarFight;

static const Opens<WarFightResItemInfo> NAMELESS{[] { WarFightResItemInfo::open(1, 2); }};

namespace {
enum PointButton { OccupyPoint = 1, FoundOnPoint, LeavePoint, WriteOnPoint, ClosePoint };
constexpr int64_t OccupationsForFood = 5;
int64_t occupations() { return G::s_worldCityPlayerInfo.resourcePointTimes; }
// The price depends on the occupations already made: the first costs 100 food and the fifth 500.
// With 5 made, the next costs 10 gold.
int64_t priceOfOccupation(bool withGold) { return withGold ? 2 * occupations() : 100 * (occupations() + 1); }
}  // namespace

void WarFightResItemInfo::open(uint32_t cityId, uint32_t pointId) {
    addToScene(make<WarFightResItemInfo>(cityId, pointId));
}
void WarFightResItemInfo::closeItemInfoDialog() { discard(s_openResItemInfo); }
WarFightResItemInfo::WarFightResItemInfo(uint32_t cityId, uint32_t pointId) : m_cityId(cityId), m_pointId(pointId) {
    s_openResItemInfo = this;
    addSprite(this, "UI/a/a158.png", {400, 240});
    addLabel(this, game_str("worldfight.label.text33"), {400, 420}, Straw, 18);
    addSized(this, "UI/a/a548_1.png", {430, 320}, {330, 230});
    for (int row = 0; row < 6; ++row) {
        addSprite(this, "UI/a/a334.png", {330, 370 - 30 * float(row)});
        addLabel(this, numberedText(39 + row), {190, 370 - 30 * float(row)}, {204, 255, 153});
        // The sixth heading gets no label here. Its value is the multi-line label below, and
        // showValues() needs all six.
        if (row < 5) m_values[size_t(row)] = addLabel(this, "", {380, 370 - 30 * float(row)}, Cream);
    }
    CCSprite* panel = addSized(this, "UI/a/a548.png", {399, 165}, {330, 140});
    panel->setScale(1, 0.75f);
    m_values[5] = addMultiLineLabel(panel, "", {380, 0}, {10, 155}, White, AlignLeft, 16, TopLeft);
    // Undoes the vertical squeeze of the panel, since 0.75 * 1.33 is about 1. Change both scales
    // together.
    m_values[5]->setScale(1, 1.33f);

    const int type = CCDataTools::getWorldMapCityResItem(int(pointId)).number("type", -1);
    const auto isOwn = [pointId] { return G::s_worldCityEnter.ownPointId == pointId; };
    constexpr Frames green{"c48_1.png", "c48_2.png", "c47_3.png"};
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {ClosePoint, "c52", "", {700, 425}});
    CCMenuItem* occupy = addTextBtn(menu, {OccupyPoint, {"c47", 3}, "worldfight.label.text34", {625, 370}, Cream});
    // Decided once, when the dialog is built: after 5 occupations the button is hidden unless
    // vipLevel is at least 2.
    occupy->setVisible(occupations() < OccupationsForFood || G::charInfo.vipLevel > 1);
    keepEnabled(occupy, [this] { return canOccupy(); });
    keepEnabled(addTextBtn(menu, {FoundOnPoint, {"c47", 3}, "worldfight.label.text35", {625, 320}, Cream}),
                [type] { return type == 0 && WarFightCreateBaseNotice::isOpen(); });
    keepEnabled(addTextBtn(menu, {LeavePoint, green, "worldfight.label.text36", {625, 270}, Cream}), isOwn);
    CCMenuItem* write = addTextBtn(menu, {WriteOnPoint, green, "worldfight.label.text37", {625, 220}, Cream});
    // A point of type 0 offers no writing even to a player whose base is there. Elsewhere the
    // button comes and goes with the ownership while the dialog is open.
    const auto offerToWrite = [write, isOwn, type] { show(write, isOwn() && type != 0); };
    offerToWrite();
    eachChange(write, isOwn, offerToWrite);
    addTextBtn(menu, {ClosePoint, green, "worldfight.label.text38", {625, 90}, Cream});

    // The old mark must go before the request is sent, or isAnswered could accept a message
    // received earlier.
    takeMark(S_2_C_WORLD_CITY_MSG);
    const auto askWhatIsSaid = [cityId, pointId] { send(Packet_C2S_WorldCityMsgGet{cityId, pointId}); };
    askWhatIsSaid();
    // Server and name together identify the holder. When they change, the message shown may be the
    // former holder's, so it is requested again.
    const auto holder = [this] { return holding() ? holding()->holderServer.str() + holding()->holderName.str() : ""; };
    eachChange(this, holder, askWhatIsSaid);
    // The first message to arrive may answer the request of an earlier dialog, for another point. So compare the ids.
    const auto isAnswered = [this] {
        const auto& message = G::s_worldCityMsg;
        return G::s2c_msg[S_2_C_WORLD_CITY_MSG] && message.cityId == m_cityId && message.pointId == m_pointId;
    };
    when(isAnswered, &WarFightResItemInfo::pointArrived, Quietly);
}

const WorldCityResInfo* WarFightResItemInfo::holding() const {
    return findIn(G::s_worldCityEnter.points, &WorldCityResInfo::pointId, m_pointId);
}
// A point can be occupied if it is free, or if another player holds it and its guard time has run
// out. The player also needs a base in the entered city, and points of type 0 are excluded.
bool WarFightResItemInfo::canOccupy() const {
    const WorldCityResInfo* held = holding();
    const bool isOpen = !held || (!isPlayer(held->holderName, held->holderServer) && held->guard.left() == 0);
    return isOpen && G::s_worldCityEnter.ownPointId &&
           CCDataTools::getWorldMapCityResItem(int(m_pointId)).number("type") != 0;
}
void WarFightResItemInfo::pointArrived() {
    showValues();
    // Compares all six texts at once, so a change in any source of values() refreshes the labels.
    eachChange(
        this, [this] { return values(); }, [this] { showValues(); });
}
// The order of the six texts must match the headings and m_values.
std::array<std::string, 6> WarFightResItemInfo::values() const {
    const auto& message = G::s_worldCityMsg;
    const auto& map = G::s_worldCityEnter;
    const CCXMLData place = CCDataTools::getWorldMapCityItem(int(m_cityId)),
                    point = CCDataTools::getWorldMapCityResItem(int(m_pointId));
    const int type = point.number("type", -1);
    std::string holder;
    // The entered city may differ from this dialog's, and then its holders mean nothing here. At a
    // point of type 0, the bases without a resource point are counted instead: 12 bases and 9 held
    // points show [3].
    if (const WorldCityResInfo* held = m_cityId == map.cityId ? holding() : nullptr)
        holder = serverPrefix(held->holderServer) + held->holderName.str();
    else if (type == 0 && map.baseCount > map.points.size())
        holder = game_str("worldfight.label.text32") + "[" + to_str(map.baseCount - map.points.size()) + "]";
    // The yield needs both configuration rows, and an unknown city counts as one with defence 0. A
    // shownValue of -1 stands for no value and leaves the label empty.
    return {place.text("name"),
            place && point ? to_str(yieldOf(place, point, city(m_cityId) ? city(m_cityId)->defence : 0)) : "",
            holder,
            type == 0   ? game_str("worldfight.label.text32")
            : type == 1 ? game_str("worldfight.label.text45")
                        : "",
            message.shownValue == -1 ? "" : to_str(message.shownValue),
            message.msg};
}
void WarFightResItemInfo::showValues() {
    for (size_t i = 0; const std::string& value : values()) m_values[i++]->setString(value);
}

void WarFightResItemInfo::OnClick(int tag) {
    switch (tag) {
        case OccupyPoint: {
            // With 3 occupations made, the question names 400 food and 2 remaining occupations.
            // With 5 made, it names 10 gold.
            const bool withGold = occupations() >= OccupationsForFood;
            const int64_t price = priceOfOccupation(withGold);
            ask([this, withGold] { occupy(withGold); }, 50)
                ->setStr2(withGold ? game_str("worldfight.label.text47", price)
                                   : game_str("worldfight.label.text46", price, OccupationsForFood - occupations()))
                ->whilePriced(occupations, [this] { OnClick(OccupyPoint); });
            return;
        }
        case FoundOnPoint: return WarFightCreateBaseNotice::createBase();
        case LeavePoint: return ask(game_str("worldfight.label.text249"), {this, &WarFightResItemInfo::giveUpBase}, 50);
        case WriteOnPoint:
            addToScene(make<CCMsgInputBox>(game_str("area.changeMsg"), m_values[5]->getString(),
                                           Callback<std::string>(this, &WarFightResItemInfo::leaveMsg)));
            return;
        case ClosePoint: return removeFromParent();
    }
}
// Computes the price anew, because the count may have changed since the question was asked.
void WarFightResItemInfo::occupy(bool withGold) {
    if (purse(withGold) < priceOfOccupation(withGold))
        return tell(game_str(withGold ? "worldfight.label.text49" : "worldfight.label.text48"), Wrapped, 50);
    // An occupation for food is counted before the answer: 2 becomes 3, and a refusal sets it back
    // to 2. The price check has to come first, as the raised count would already ask for 400
    // instead of 300.
    const int32_t before = G::s_worldCityPlayerInfo.resourcePointTimes;
    if (!withGold) ++G::s_worldCityPlayerInfo.resourcePointTimes;
    const auto answered = [this, before] {
        // If no battle follows, the server has refused. Then restore the number of occupations.
        if (!takeMark(S_2_C_BATTLE_RES)) return void(G::s_worldCityPlayerInfo.resourcePointTimes = before);
        CCDirector::shared().pushScene(make<CCPersonerBattleScene>());
        removeFromParent();
    };
    order(*this, Packet_C2S_WorldCityBaseOccupy{m_cityId, m_pointId}, {S_2_C_BATTLE_RES}, answered);
}
// The last remaining base can't be given up. The packet names only the city, not the point.
void WarFightResItemInfo::giveUpBase() {
    if (G::s_worldCityBaseInfo.bases.size() <= 1) return refuse("worldfight.label.text59");
    send(Packet_C2S_WorldCityBaseDrop{m_cityId});
    removeFromParent();
}
void WarFightResItemInfo::leaveMsg(std::string text) {
    Packet_C2S_WorldCityMsg message{m_cityId, m_pointId, {}};
    // The limit is in bytes, while a UTF-8 character may take several. If the area holds 10 bytes,
    // four characters of 3 bytes each are cut to 9 bytes, which keeps three whole characters. A
    // text that fits isn't shortened, because the byte at its end is the terminating zero.
    size_t end = std::min(text.size(), message.msg.area.size());
    while (end > 0 && (text[end] & 0xC0) == 0x80) --end;  // don't cut a character in two
    message.msg = text.substr(0, end);
    send(message);
    // The new dialog requests the message again and so shows what the server has stored. It must
    // be opened before this one is removed, since its ids are read from this object.
    open(m_cityId, m_pointId);
    removeFromParent();
}
