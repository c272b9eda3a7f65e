/*
 * Applies the server's messages about formations, technologies and medals to the stored lists.
 * Formations and medals each live in a list, with a map of pointers into it for lookup by id.
 * Adding, removing or sorting can move the elements, so the map is rebuilt after such a step.
 * Formation changes are accepted only once the formations are loaded, and an upgraded technology
 * makes them load again.
 */
#include "state/formations.h"

#include <algorithm>
#include <utility>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/fightForce.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/medals.h"
#include "net/send.h"

using namespace Protocol;

// Holds the formations themselves. G::formations only points into this list.
Packet_S2C_AllFormationInfo G::allFormationInfo;

// Lowering the flag makes the next answer replace the list instead of being merged into it. The
// map is emptied before the list, so it never points to formations that are gone. Until the answer
// comes, formation_change drops what it receives.
void reloadFormations() {
    G::isloadFormationInfo = false;
    G::formations.clear();
    G::allFormationInfo.formations.clear();
    send(Packet_C2S_AllFormationInfo());
}

namespace {

// Formations

void all_formation_infos(const Packet_S2C_AllFormationInfo& message) {
    debugLog("GlobelValue::isloadFormationInfo=%s", G::isloadFormationInfo ? "TRUE" : "FALSE");
    auto& known = G::allFormationInfo.formations;
    // The exchange raises the flag and returns its former value. The first message after a login
    // or a reload therefore replaces everything, and later ones are merged by id: with 1 and 2
    // known, a message with 2 and 3 leaves 1, the new 2, and 3.
    if (std::exchange(G::isloadFormationInfo, true)) {
        for (const Formation_Info& formation : message.formations) {
            const auto former = std::ranges::find(known, formation.id, &Formation_Info::id);
            if (former == known.end())
                known.push_back(formation);
            else
                *former = formation;
        }
    } else {
        G::allFormationInfo = message;
    }
    // Adding a formation may have moved the others in memory, so the old pointers can't be kept.
    G::formations.clear();
    for (Formation_Info& formation : known) G::formations[formation.id] = &formation;
    debugLog("S_2_C_ALL_FORMATION_INFOS end");
}

// The formation must be known, because at() throws otherwise; formation_change checks this first.
// The general is either taken out, moved, with or without a swap, or put in.
void formation_general_change_res(const Packet_S2C_FormationGenaralChangeRes& change) {
    enum { TakenOut = 1, Swapped, PutIn };
    auto& places = G::formations.at(change.formationId)->places;
    using Place = Formation_Info::Place;
    const auto placeOf = [&](int32_t id) { return std::ranges::find(places, uint32_t(id), &Place::generalId); };
    // These iterators hold only until the list changes its size. Each branch below does that at
    // most once, as its last use of them.
    const auto own = placeOf(int32_t(change.generalId)), partner = placeOf(change.partnerId);
    // A partner of -1 means that there is none.
    const bool isThere = own != places.end(), hasPartner = change.partnerId != -1 && partner != places.end();
    G::formationOpType = 0;

    if (change.position == change.Left) {
        if (isThere) places.erase(own);
        G::formationOpType = TakenOut;
    } else if (isThere) {
        // A move to a free place changes just this entry and leaves formationOpType at 0. With a
        // partner, the two entries stay where they are in the list and get new positions.
        own->position = change.position;
        if (hasPartner) {
            partner->position = change.partnerPosition;
            G::formationOpType = Swapped;
        }
    } else {
        // The newcomer takes over the entry of the partner it replaces, so the count stays the
        // same. Without a partner it is added only while fewer than five are placed.
        const Place place{change.position, change.generalId};
        if (hasPartner)
            *partner = place;
        else if (change.partnerId == -1 && places.size() < 5)
            places.push_back(place);
        G::formationOpType = PutIn;
    }
}
// Those who wait for a change hear only of one that was made.
void formation_change(uint32_t id, Rorize::Buffer& in) {
    G::s_isAthleticsNeedSave = true;
    Packet_S2C_FormationGenaralChangeRes change;
    change << in;
    // The test for a known formation keeps at() in the function above from throwing. A message
    // dropped here sets no mark in s2c_msg.
    if (!G::isloadFormationInfo || change.result == change.Refused || !G::formations.contains(change.formationId))
        return;
    formation_general_change_res(change);
    G::s2c_msg[id] = true;
}

void set_defaultformation_res(const Packet_S2C_SetDefaultFormationRes& message) {
    G::s_isAthleticsNeedSave = true;
    // Only a result of 0 changes the active formation. Otherwise the former one stays.
    if (message.result == 0) G::allFormationInfo.activeId = message.formationId;
}

// Technologies

void learn(uint16_t id, uint16_t level) {
    // An id that is already known keeps its level and isn't listed twice, because try_emplace
    // inserts only new keys.
    if (G::techMap.try_emplace(id, TechnologyInfo{id, level}).second) G::techIdList.push_back(id);
}
void technology_load(const Packet_S2C_TechnologyLoad& message) {
    // The old entries must go first, since learn never overwrites a level.
    forget(G::techMap, G::techIdList);
    for (const auto& [id, level] : message.technologies) learn(id, level);
    G::isloadTech = true;
}
void technology_intersify(const Packet_S2C_TechnologyIntersify& message) {
    const auto known = G::techMap.find(message.techId);
    if (known != G::techMap.end()) known->second.techLevel = message.techLevel;
    G::rankPowerAtriInfo.extraRate = CCDataTools::resetForceTechRate();
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].start(message.coolDown);
    // The formations are asked for anew after an upgrade, which empties them until the answer
    // arrives.
    reloadFormations();
    G::techLvlUp = message;
}
void technology_appear(const Packet_S2C_TechnologyAppear& message) {
    // The message brings ids alone, so the starting level comes from the config table. A
    // technology the player already has isn't set back to it.
    for (const uint16_t id : message.techIds) learn(id, uint16_t(CCDataTools::getGameTech(id).number("initLevel")));
}

// Medals

void orderMedals() {
    // Sorting moves the medals within the list, so a pointer in the map would then lead to another
    // medal. Whoever adds or removes medals must call this before the map is used again.
    std::ranges::stable_sort(G::medalList, G::medalComp);
    G::medalMap.clear();
    for (MedalInfo& medal : G::medalList) G::medalMap[int16_t(medal.id)] = &medal;
}
void medal_info(const Packet_S2C_MedalInfo& message) {
    G::medalList.clear();
    std::ranges::fill(G::medalPos, 0);
    std::ranges::fill(G::newMedalPos, 0);
    G::s_totalMedalNum = int32_t(message.openSlots);
    // Plain medals have progress and no level, senior ones have a level and no progress. The
    // missing number is set to 0.
    for (const auto& [id, slot, progress] : message.plain) G::medalList.push_back({id, slot, progress, 0});
    for (const auto& [id, level, slot] : message.senior) G::medalList.push_back({id, slot, 0, level});
    // Slots count from 1 and the array from 0, so slot 1 goes to index 0. Slot 0 means that the
    // medal isn't worn.
    for (const MedalInfo& medal : G::medalList)
        if (medal.slot >= 1 && medal.slot <= std::size(G::newMedalPos)) G::newMedalPos[medal.slot - 1] = medal.id;
    orderMedals();
}
// Doesn't clear the place the medal had before. medal_handle does so before calling this.
void setSlot(uint32_t medalId, size_t slot) {
    const auto medal = G::medalMap.find(int16_t(medalId));
    if (medal != G::medalMap.end()) medal->second->slot = uint8_t(slot);
    if (slot) G::newMedalPos[slot - 1] = medalId;
}
void medal_handle(const Packet_S2C_HandleMedal& message) {
    const auto [id, slot] = message;
    auto& worn = G::newMedalPos;
    if (id == 0 || slot > std::size(worn)) return;
    // Handles wearing, taking off and swapping. With 5 and 9 worn in slots 1 and 2, putting 5 into
    // slot 2 first empties slot 1, then moves 9 there, then writes 5 into slot 2. Had 5 not been
    // worn, 9 would get slot 0. Clearing the former place first also means that a medal put into
    // its own slot isn't swapped with itself.
    const auto former = std::ranges::find(worn, id);
    if (former != std::end(worn)) *former = 0;
    if (slot != 0 && worn[slot - 1] != 0)
        setSlot(worn[slot - 1], former == std::end(worn) ? 0 : size_t(former - worn) + 1);
    setSlot(id, slot);
    CCDataTools::medalAboutFightForce();
}
void medal_Combine(const Packet_S2C_MedalCombine& message) {
    // Erasing leaves stale pointers in medalMap, which nothing here uses until orderMedals
    // rebuilds it.
    for (const uint16_t used : {message.usedId1, message.usedId2}) {
        const auto medal = std::ranges::find(G::medalList, used, &MedalInfo::id);
        if (medal != G::medalList.end()) G::medalList.erase(medal);
    }
    // The list may have told of it already.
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
    constexpr uint8_t notOwned = 255;
    // Stored before the result is checked, so a failed purchase can be read as well.
    G::s_buyMedal = message;
    if (message.result != Packet_S2C_BuyMedal::Bought) return;
    // The medal may be missing from the list or be listed as not owned. Either way it ends up
    // owned and not worn, with slot 0. An owned medal keeps its slot.
    const auto medal = std::ranges::find(G::medalList, message.medalId, &MedalInfo::id);
    if (medal == G::medalList.end())
        G::medalList.push_back({message.medalId, 0, 0, 0});
    else if (medal->slot == notOwned)
        medal->slot = 0;
    orderMedals();
}
void buy_medal_pos(const Packet_S2C_BuyMedalPos& message) { G::s_totalMedalNum = int32_t(message.openSlots); }

const Handlers formations{
    unmarked(take<all_formation_infos>(S_2_C_ALL_FORMATION_INFOS)),
    unmarked(takeBytes<formation_change>(S_2_C_FORMATION_GENARAL_CHANGE_RES)),
    take<set_defaultformation_res>(S_2_C_SET_DEFAULTFORMATION_RES),
    take<technology_load>(S_2_C_TECHNOLOGY_LOAD),
    take<technology_intersify>(S_2_C_TECHNOLOGY_INTERSIFY),
    unmarked(take<technology_appear>(S_2_C_TECHNOLOGY_APPEAR)),
    take<medal_info>(S_2_C_MEDAL_INFO),
    take<medal_handle>(S_2_C_MEDAL_HANDLE),
    keep<&G::medalCombine, medal_Combine>(S_2_C_MEDAL_COMBINE),
    keep<&G::medalIntensify, medal_intensify>(S_2_C_MEDAL_INTENSIFY),
    take<buy_medal>(S_2_C_BUY_MEDAL),
    take<buy_medal_pos>(S_2_C_BUY_MEDAL_POS),
};
// The flag is cleared together with the list, so the first answer after a login replaces it.
const Until NAMELESS(EachLogin, G::isloadFormationInfo, G::allFormationInfo, G::formations, G::isloadTech,
                     G::techIdList, G::techMap);
const Until NAMELESS(AnotherRole, G::medalList, G::medalMap, G::s_buyMedal, G::newMedalPos, G::s_totalMedalNum,
                     G::s_isAthleticsNeedSave);

}  // namespace
