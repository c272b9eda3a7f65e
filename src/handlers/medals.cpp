/*
 * Maintains the player's medals in three views that must agree: `medalList` owns the entries,
 * `medalMap` points into it by id, and `newMedalPos` holds the id worn in each slot, or 0.
 * Messages that add or remove medals change the list and then call `orderMedals`, while the others
 * look up an entry through the map and change it in place.
 */
#include "state/medals.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "state/fightForce.h"

using namespace Protocol;

namespace {

// Call this after each change to the list's size or order. Adding, erasing and sorting move the
// entries, so the old pointers in the map would lead to wrong or destroyed medals.
void orderMedals() {
    std::ranges::stable_sort(G::medalList, G::medalComp);
    G::medalMap.clear();
    for (MedalInfo& medal : G::medalList) G::medalMap[int16_t(medal.id)] = &medal;
}
// Replaces the whole list. Plain medals get level 0, and senior ones get progress 0.
void medal_info(const Packet_S2C_MedalInfo& message) {
    G::medalList.clear();
    std::ranges::fill(G::medalPos, 0);
    std::ranges::fill(G::newMedalPos, 0);
    G::s_totalMedalNum = int32_t(message.openSlots);
    for (const auto& [id, slot, progress] : message.plain) G::medalList.push_back({id, slot, progress, 0});
    for (const auto& [id, level, slot] : message.senior) G::medalList.push_back({id, slot, 0, level});
    // Slots count from 1 and the array from 0, so slot 3 goes to index 2. Slot 0 means that the
    // medal isn't worn.
    for (const MedalInfo& medal : G::medalList)
        if (medal.slot >= 1 && medal.slot <= std::size(G::newMedalPos)) G::newMedalPos[medal.slot - 1] = medal.id;
    orderMedals();
}
// Slot 0 takes the medal off but leaves `newMedalPos` alone, so the caller has to clear or
// overwrite the old position.
void setSlot(uint32_t medalId, size_t slot) {
    const auto medal = G::medalMap.find(int16_t(medalId));
    if (medal != G::medalMap.end()) medal->second->slot = uint8_t(slot);
    if (slot) G::newMedalPos[slot - 1] = medalId;
}
// Puts a medal on, moves it, or takes it off with slot 0. If the target slot is occupied, the two
// medals change places: with 7 and 9 worn in slots 1 and 2, moving 7 to slot 2 puts 9 in slot 1.
// If 7 wasn't worn before, 9 is taken off instead.
void medal_handle(const Packet_S2C_HandleMedal& message) {
    const auto [id, slot] = message;
    auto& worn = G::newMedalPos;
    if (id == 0 || slot > std::size(worn)) return;
    const auto former = std::ranges::find(worn, id);
    if (former != std::end(worn)) *former = 0;
    if (slot != 0 && worn[slot - 1] != 0)
        setSlot(worn[slot - 1], former == std::end(worn) ? 0 : size_t(former - worn) + 1);
    // Do this last, because it overwrites the position that the displaced medal has held.
    setSlot(id, slot);
    CCDataTools::medalAboutFightForce();
}
void medal_Combine(const Packet_S2C_MedalCombine& message) {
    // Erases one entry for each id, so two equal ids use up two copies.
    for (const uint16_t used : {message.usedId1, message.usedId2}) {
        const auto medal = std::ranges::find(G::medalList, used, &MedalInfo::id);
        if (medal != G::medalList.end()) G::medalList.erase(medal);
    }
    // The new list of medals may have arrived first, and already contain this medal.
    if (!std::ranges::count(G::medalList, message.medalId, &MedalInfo::id))
        G::medalList.push_back({message.medalId, 0, 0, 1});
    orderMedals();
    CCDataTools::medalAboutFightForce();
}

void medal_intensify(const Packet_S2C_MedalIntensify& message) {
    const auto medal = G::medalMap.find(int16_t(message.medalId));
    if (medal != G::medalMap.end()) medal->second->level = message.level;
    CCDataTools::medalAboutFightForce();
}
void buy_medal(const Packet_S2C_BuyMedal& message) {
    // Keep the answer before checking it, so that a failed purchase is stored too.
    G::s_buyMedal = message;
    if (message.result != Packet_S2C_BuyMedal::Bought) return;
    const auto medal = std::ranges::find(G::medalList, message.medalId, &MedalInfo::id);
    // A listed medal that wasn't owned becomes owned but not worn. One that is already worn keeps
    // its slot.
    if (medal == G::medalList.end())
        G::medalList.push_back({message.medalId, 0, 0, 0});
    else if (medal->slot == MedalInfo::NotOwned)
        medal->slot = 0;
    orderMedals();
}
void buy_medal_pos(const Packet_S2C_BuyMedalPos& message) { G::s_totalMedalNum = int32_t(message.openSlots); }

void medal_get(const Packet_S2C_GetMedal& medal) {
    debugLog("medalId=%d", medal.medalId);
    G::s_getMedal = medal;
    // Mark the medal as owned. Otherwise the list would still offer to sell it to the player.
    const auto listed = G::medalMap.find(int16_t(medal.medalId));
    if (listed != G::medalMap.end() && listed->second->slot == MedalInfo::NotOwned) listed->second->slot = 0;
    if (!std::ranges::count(G::newMedals, medal.medalId)) G::newMedals.push_back(medal.medalId);
}

const Handlers NAMELESS{
    take<medal_info>(S_2_C_MEDAL_INFO),
    take<medal_handle>(S_2_C_MEDAL_HANDLE),
    keep<&G::medalCombine, medal_Combine>(S_2_C_MEDAL_COMBINE),
    keep<&G::medalIntensify, medal_intensify>(S_2_C_MEDAL_INTENSIFY),
    take<buy_medal>(S_2_C_BUY_MEDAL),
    take<buy_medal_pos>(S_2_C_BUY_MEDAL_POS),
    take<medal_get>(S_2_C_MEDAL_GET),
};
const Until NAMELESS(AnotherRole, G::medalList, G::medalMap, G::s_buyMedal, G::newMedalPos, G::s_totalMedalNum,
                     G::newMedals);

}  // namespace
