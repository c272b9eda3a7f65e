/*
 * Carries out on the player's own items what the server confirms about etchings. The answer to a
 * branding or its removal names the kind and the etching but not the item, so askForNotch notes
 * each request first and changeNotch finds the item through that note. It then changes the item,
 * its wearer's attributes and the total force. A caller must therefore register a request before
 * its answer can have any effect on an item.
 */
#include "state/etchings.h"

#include <algorithm>

#include "app/AnotherRole.h"
#include "app/ItemStore.h"
#include "app/ownGeneral.h"
#include "config/lookups/equipment.h"
#include "config/lookups/fightForce.h"
#include "engine/Clock.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"

using namespace Protocol;
namespace G = GlobelValue;

std::vector<EtchedInfo> G::etchedsStorageAll;
Packet_S2C_EtchedHouseMix G::etchedHouseMix;
Packet_S2C_EtchedHouseBrand G::etchedHouseBrand;
Packet_S2C_EtchedHouseUnBrand G::etchedHouseUnBrand;
Packet_S2C_EtchedHouseStampDegrade G::s_etchedHouseStampDegrade;
Packet_S2C_EtchedHouseAutoUpgrade G::s_etchedHouseAutoUpgrade;
Packet_S2C_EtchedHouseStampCombine G::s_etchedHouseStampCombine;

static void etched_House_Mix(const Packet_S2C_EtchedHouseMix& message) {
    G::etchedHouseMix = message;
    // The answer brings the whole store, so it replaces the list rather than adding to it.
    G::etchedsStorageAll = message.stacks;
}

// A request that waits for its answer. After 30 seconds it counts as lost, measured on the steady
// clock so that a changed system time does not matter.
struct NotchUnderWay {
    G::AskedNotch asked;
    double since = Clock::steady();
    bool isLost() const { return Clock::steady() - since >= 30; }
};
static std::vector<NotchUnderWay> notchesUnderWay;

// False means the same request is still waiting and should not be sent again. A lost one is
// removed and noted anew at the end of the list, with a fresh time.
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
// The first notch raises the three attacks of who wears the piece, the second his three defences.
static void raiseWearer(uint32_t uniqueId, uint32_t notch, int gain) {
    const ItemData* item = ItemStore::find(uniqueId);
    auto* wearer = ownGeneral(item ? item->generalId : 0);
    if (notch > 1 || !wearer) return;
    auto& attributes = wearer->combatAttrs;
    // Attacks and defences alternate: notch 0 changes places 0, 2 and 4, notch 1 changes 1, 3 and
    // 5. The clamp keeps the 16 bits from wrapping: 10 with a gain of -25 becomes 0, not 65521.
    for (size_t i = notch; i < 6; i += 2) attributes[i] = uint16_t(std::clamp(attributes[i] + gain, 0, 65535));
    G::rankPowerAtriInfo.totalForce += CCDataTools::resetGeneralEquipExtAttr(wearer->generalId);
}
static void changeNotch(uint32_t kind, uint32_t etchId) {
    constexpr uint32_t firstKind = 29;
    const auto find = [=](bool isLost) {
        return std::ranges::find_if(notchesUnderWay, [=](const NotchUnderWay& one) {
            return one.asked.kind == kind && one.asked.etchId == etchId && one.isLost() == isLost;
        });
    };
    // A request still in time is preferred to a lost one, and among equals the one asked first. A
    // lost one is still accepted, since its answer may only be late.
    auto answered = find(false);
    if (answered == notchesUnderWay.end()) answered = find(true);
    if (answered == notchesUnderWay.end()) return;
    // Copied out before the erase, which makes the iterator invalid. Kind 29 is notch 0 and 30 is
    // notch 1; a kind below 29 wraps to a huge number and fails the size check below.
    const uint32_t uniqueId = answered->asked.itemUid, notch = kind - firstKind;
    notchesUnderWay.erase(answered);
    ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    if (!details || notch >= details->etchIds.size()) return;
    // The former etching is needed for the difference: one worth 30 in place of one worth 20
    // raises the wearer by 10 only.
    const uint32_t former = std::exchange(details->etchIds[notch], etchId);
    raiseWearer(uniqueId, notch,
                CCDataTools::getEtchValue(int(kind), int(etchId)) - CCDataTools::getEtchValue(int(kind), int(former)));
}
static void etched_house_brand(const Packet_S2C_EtchedHouseBrand& message) {
    G::etchedHouseBrand = message;
    changeNotch(message.kind, message.etchId);
}
static void etched_house_unbrand(const Packet_S2C_EtchedHouseUnBrand& message) {
    G::etchedHouseUnBrand = message;
    // Etching 0 stands for an empty notch, so a removal must have been asked for with etchId 0 to
    // be found.
    changeNotch(message.kind, 0);
}

static const Handlers NAMELESS{
    take<etched_House_Mix>(S_2_C_ETCHED_HOUSE_MIX),
    take<etched_house_brand>(S_2_C_ETCHED_HOUSE_BRAND),
    take<etched_house_unbrand>(S_2_C_ETCHED_HOUSE_UNBRAND),
    keep<&G::s_etchedHouseStampDegrade>(S_2_C_ETCHED_HOUSE_STAMP_DEGRADE),
    keep<&G::s_etchedHouseAutoUpgrade>(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE),
    keep<&G::s_etchedHouseStampCombine>(S_2_C_ETCHED_HOUSE_STAMP_COMBINE),
};
// The open requests go too, or an answer to the new role could be matched with an item of the
// former one.
static const AnotherRole forgetEtchings{[] { forget(G::etchedHouseMix, G::etchedsStorageAll, notchesUnderWay); }};
