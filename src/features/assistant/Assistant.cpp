/*
 * Gives the assistant's chores their settings and tells whether, or how much, they may act.
 * `Settings` keeps no values itself: each call goes to `CCDataTools`, and the flag selects the
 * saved settings or the working copy. The free functions compute their answers from the current
 * `G::` state on every call, so a result is only as fresh as that state and shouldn't be kept. The
 * cargo links both parts, since its holds store goods by the numbers that `goodsNumber` returns.
 */
#include "features/assistant/Assistant.h"

#include <json/value.h>

#include <algorithm>

#include "config/lookups/progress.h"
#include "config/lookups/sea_trade.h"
#include "engine/Json.h"
#include "features/nation/Nation.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/sea_trade.h"
#include "state/CCDataUitls.h"
#include "state/legion.h"
#include "state/nation.h"
#include "state/PlayerQueries.h"
#include "state/production.h"
#include "state/sea_trade.h"
#include "state/serverSettings.h"

namespace Assistant {

bool Settings::isOn(Chore chore) const { return CCDataTools::getAssistantSettingIsOpen(chore, m_isWorkingCopy) != 0; }
void Settings::setOn(Chore chore, bool on) const { CCDataTools::setAssistantSettingIsOpen(chore, on, m_isWorkingCopy); }
bool Settings::has(Chore chore, Option option) const {
    return !CCDataTools::getAssistantSettingConfigById(chore, option, m_isWorkingCopy).empty();
}
int Settings::option(Chore chore, Option option) const {
    return jsonNumber(CCDataTools::getAssistantSettingConfigById(chore, option, m_isWorkingCopy));
}
void Settings::set(Chore chore, Option option, int value) const {
    CCDataTools::setAssistantSettingConfigById(chore, option, value, m_isWorkingCopy);
}
int Settings::stated(Chore chore, Option which) const {
    // This read can write: a missing option is stored as 0. Use `option` to look without changing
    // the settings.
    if (!has(chore, which)) set(chore, which, 0);
    return option(chore, which);
}
bool Settings::hasCargo() const {
    const Json::Value list = CCDataTools::getAssistantSettingConfigById(SeaTrade, Holds, m_isWorkingCopy);
    return list.isArray() && !list.empty();
}
Cargo Settings::cargo() const {
    // The list is flat, with goods and amount in turn, so hold 2 reads the entries 4 and 5.
    // Without a list, all holds keep their zeros, and a negative amount becomes 0. Goods number 0
    // is also a real number, so use `hasCargo` to tell whether a list exists.
    const Json::Value list = CCDataTools::getAssistantSettingConfigById(SeaTrade, Holds, m_isWorkingCopy);
    Cargo cargo;
    if (list.isArray())
        for (unsigned i = 0; i < cargo.size(); ++i)
            cargo[i] = {jsonNumber(list[2 * i]), std::max(0, jsonNumber(list[2 * i + 1]))};
    return cargo;
}
void Settings::setCargo(const Cargo& cargo) const {
    // Writes eight entries in the order that `cargo` reads. Change both together, or saved cargo
    // is misread.
    Json::Value list(Json::arrayValue);
    for (const Hold& hold : cargo) {
        list.append(hold.goods);
        list.append(hold.amount);
    }
    CCDataTools::setAssistantSettingConfigById(SeaTrade, Holds, list, m_isWorkingCopy);
}

int goodsNumber(const CCXMLData& goods) {
    const int id = goods.number("ident");
    // The ids 4 to 8 become 0 to 4, and the others go down by 6, so 11 becomes 5. `goodsId` must
    // undo exactly this, as the numbers are saved.
    return id >= 4 && id <= 8 ? id - 4 : id - 6;
}
// The sum has 64 bits, so a number close to the largest `int` can't overflow during the addition.
int goodsId(int number) { return int(int64_t(number) + (number >= 0 && number <= 4 ? 4 : 6)); }
CCXMLData goodsOnOffer(int number) {
    CCXMLData found;
    for (const CCXMLData& goods : CCDataTools::getSeaTradeInfo(G::buildingLevel(Building::TradingHouse)))
        if (goodsNumber(goods) == number) found = goods;
    return found;
}

// True if the granary has room for 1000 food per level of the farm. Also true if the whole granary is smaller than
// that, because the cast turns the negative limit into a huge one.
bool hasRoomForHarvest() {
    return G::charInfo.food <= uint32_t(CCDataUitls::getMaxFood(G::buildingLevel(Building::Granary)) -
                                        1000 * G::buildingLevel(Building::Farm));
}
bool hasRoomForSalary() {
    const CCXMLData rank = CCDataTools::getPrestigeInfo(int(G::charInfo.prestige));
    // A salary that exactly fills the room still fits. If the table has no entry for the prestige,
    // nothing holds the salary back.
    return !rank || rank.number("salary") <= silverRoom();
}
bool mayTakeOfficeSalary() { return G::loadmainInfo.standing == G::loadmainInfo.May && Nation::may(Nation::Salary); }
bool isVoyageUnderWay() { return G::tradeLoadSelfInfo.secondsToArrival.left() > 0; }
int caravansLeft() {
    constexpr int all = Protocol::Packet_S2C_EtchedHouseCaravanInfo::FreeDispatches;
    // The clamp keeps the result between 0 and the number of free dispatches, even if more
    // caravans than that were sent.
    return all - std::clamp(G::etchedHouseCaravanInfo.dispatchCount, 0, all);
}

int64_t donationLimit() { return 200 * G::mainLevel(); }
// At main level 50 the limit is 10000. Having donated more than the limit gives 0, not a negative
// rest.
int64_t donationLeft() { return std::max<int64_t>(0, donationLimit() - G::perDatContribute.donated); }
const Protocol::CropsTechnology* currentTechnology() {
    const Protocol::CropsTechnology* current = nullptr;
    // The result points into `G::cropsTech`, so don't keep it beyond an update of that list.
    for (const auto& technology : G::cropsTech.technologies)
        if (technology.id == G::cropsTech.defaultId) current = &technology;
    return current;
}
bool isTechnologyFull() {
    const auto* technology = currentTechnology();
    // An unknown technology doesn't count as full. Both the level and the progress must have
    // exactly these values.
    return technology && technology->level == 100 && technology->progress == 2000000;
}

}  // namespace Assistant
