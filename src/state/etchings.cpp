/*
 * Remembers requests to change notches, because `changeNotch` gets only a kind and an etching, not
 * the piece they belong to. `askForNotch` adds an entry. `changeNotch` removes the matching one
 * and hands its piece to `setEtching`, which updates the notch and the wearer's attributes.
 */
#include "state/etchings.h"

#include <algorithm>
#include <utility>

#include "config/lookups/equipment.h"
#include "engine/Clock.h"
#include "net/send.h"
#include "net/Until.h"
#include "state/equipment.h"
#include "state/ItemStore.h"

struct NotchUnderWay {
    GlobelValue::AskedNotch asked;
    double since = Clock::steady();
    bool isLost() const { return Clock::steady() - since >= Protocol::SecondsUntilLost; }
};
static std::vector<NotchUnderWay> notchesUnderWay;
static const Until NAMELESS(EachLogin, notchesUnderWay);

bool GlobelValue::askForNotch(const AskedNotch& notch) {
    const auto former = std::ranges::find(notchesUnderWay, notch, &NotchUnderWay::asked);
    if (former != notchesUnderWay.end()) {
        // A lost request is replaced by a new entry, which restarts its time.
        if (!former->isLost()) return false;
        notchesUnderWay.erase(former);
    }
    notchesUnderWay.push_back({notch});
    return true;
}
bool GlobelValue::isNotchUnderWay(uint32_t itemUid) {
    return std::ranges::any_of(notchesUnderWay, [=](const NotchUnderWay& one) { return one.asked.itemUid == itemUid; });
}
void GlobelValue::setEtching(uint32_t itemUid, uint32_t notch, uint32_t etchId) {
    ItemStore::Details* details = ItemStore::findDetails(itemUid);
    if (!details || notch >= details->etchIds.size()) return;
    const auto valueOf = [=](uint32_t id) {
        return CCDataTools::getEtchValue(int(EtchingKind::First + notch), int(id));
    };
    // `std::exchange` stores the new etching and returns the old one. Replacing a value of 30 by
    // 50 gives a gain of 20.
    const int gain = valueOf(etchId) - valueOf(std::exchange(details->etchIds[notch], etchId));
    // An etching in the third notch changes none of the general's attributes.
    if (notch == 0) raiseWearer(itemUid, {0, 2, 4}, gain);
    if (notch == 1) raiseWearer(itemUid, {1, 3, 5}, gain);
}
void GlobelValue::changeNotch(uint32_t kind, uint32_t etchId) {
    const auto find = [=](bool isLost) {
        return std::ranges::find_if(notchesUnderWay, [=](const NotchUnderWay& one) {
            return one.asked.kind == kind && one.asked.etchId == etchId && one.isLost() == isLost;
        });
    };
    // Requests for different pieces can look alike here. The oldest that isn't lost wins, and a
    // lost one counts only if there is no other.
    auto answered = find(false);
    if (answered == notchesUnderWay.end()) answered = find(true);
    if (answered == notchesUnderWay.end()) return;
    // Copied first, because `erase` invalidates the iterator.
    const uint32_t uniqueId = answered->asked.itemUid;
    notchesUnderWay.erase(answered);
    setEtching(uniqueId, kind - EtchingKind::First, etchId);
}
