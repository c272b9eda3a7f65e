#include "state/etchings.h"

#include <algorithm>
#include <utility>

#include "config/lookups/equipment.h"
#include "engine/Clock.h"
#include "net/Handlers.h"
#include "state/equipment.h"
#include "state/ItemStore.h"

using namespace Protocol;

static constexpr uint32_t FirstKind = 29;

static void etched_House_Mix(const Packet_S2C_EtchedHouseMix& message) { G::etchedsStorageAll = message.stacks; }

struct NotchUnderWay {
    G::AskedNotch asked;
    double since = Clock::steady();
    bool isLost() const { return Clock::steady() - since >= 30; }
};
static std::vector<NotchUnderWay> notchesUnderWay;

bool G::askForNotch(const AskedNotch& notch) {
    const auto former = std::ranges::find(notchesUnderWay, notch, &NotchUnderWay::asked);
    if (former != notchesUnderWay.end()) {
        if (!former->isLost()) return false;
        notchesUnderWay.erase(former);
    }
    notchesUnderWay.push_back({notch});
    return true;
}
bool G::isNotchUnderWay(uint32_t itemUid) {
    return std::ranges::any_of(notchesUnderWay, [=](const NotchUnderWay& one) { return one.asked.itemUid == itemUid; });
}
void G::setEtching(uint32_t itemUid, uint32_t notch, uint32_t etchId) {
    ItemStore::Details* details = ItemStore::findDetails(itemUid);
    if (!details || notch >= details->etchIds.size()) return;
    const auto valueOf = [=](uint32_t id) { return CCDataTools::getEtchValue(int(FirstKind + notch), int(id)); };
    const int gain = valueOf(etchId) - valueOf(std::exchange(details->etchIds[notch], etchId));
    // An etching in the third notch changes none of the general's attributes.
    if (notch == 0) raiseWearer(itemUid, {0, 2, 4}, gain);
    if (notch == 1) raiseWearer(itemUid, {1, 3, 5}, gain);
}
static void changeNotch(uint32_t kind, uint32_t etchId) {
    const auto find = [=](bool isLost) {
        return std::ranges::find_if(notchesUnderWay, [=](const NotchUnderWay& one) {
            return one.asked.kind == kind && one.asked.etchId == etchId && one.isLost() == isLost;
        });
    };
    auto answered = find(false);
    if (answered == notchesUnderWay.end()) answered = find(true);
    if (answered == notchesUnderWay.end()) return;
    const uint32_t uniqueId = answered->asked.itemUid;
    notchesUnderWay.erase(answered);
    G::setEtching(uniqueId, kind - FirstKind, etchId);
}
static void etched_house_brand(const Packet_S2C_EtchedHouseBrand& message) {
    changeNotch(message.kind, message.etchId);
}
static void etched_house_unbrand(const Packet_S2C_EtchedHouseUnBrand& message) { changeNotch(message.kind, 0); }

static const Handlers NAMELESS{
    keep<&G::etchedHouseMix, etched_House_Mix>(S_2_C_ETCHED_HOUSE_MIX),
    keep<&G::etchedHouseBrand, etched_house_brand>(S_2_C_ETCHED_HOUSE_BRAND),
    keep<&G::etchedHouseUnBrand, etched_house_unbrand>(S_2_C_ETCHED_HOUSE_UNBRAND),
    keep<&G::s_etchedHouseStampDegrade>(S_2_C_ETCHED_HOUSE_STAMP_DEGRADE),
    keep<&G::s_etchedHouseAutoUpgrade>(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE),
    keep<&G::s_etchedHouseStampCombine>(S_2_C_ETCHED_HOUSE_STAMP_COMBINE),
};
static const Until NAMELESS(AnotherRole, G::etchedsStorageAll);
static const Until NAMELESS(EachLogin, notchesUnderWay);
