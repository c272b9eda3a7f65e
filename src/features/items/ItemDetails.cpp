#include "features/items/ItemDetails.h"

#include <algorithm>

#include "engine/Clock.h"
#include "state/equipment_draw.h"
#include "state/ItemStore.h"
#include "state/Reward.h"

void withDetails(Widgets* screen, uint32_t uniqueId, Callback<> then, bool isAsked) {
    const bool isKnown = ItemStore::findDetails(uniqueId);
    // Call `when` even if the details are already known, because it replaces the wait for the previous item. Otherwise
    // the callback for that item could still run later.
    screen->when([uniqueId] { return ItemStore::findDetails(uniqueId) != nullptr; }, std::move(then), Quietly);
    if (!isKnown && !isAsked) Protocol::send(Protocol::Packet_C2S_LoadSingleEquipmentInfo{uniqueId});
}

void withDrawnItems(Widgets* screen, Callback<> then) {
    const auto isStored = [](const Protocol::AppointItem& drawn) {
        return drawn.type != Reward::Item || ItemStore::find(drawn.value);
    };
    const auto areThere = [isStored, latest = Clock::steady() + 2] {
        return std::ranges::all_of(G::appointItemsInfo.rewards, isStored) || Clock::steady() >= latest;
    };
    areThere() ? then() : screen->when(areThere, std::move(then), Quietly);
}
