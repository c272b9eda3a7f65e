/*
 * Keeps the player's formations and technologies up to date. The formations themselves are in
 * `G::allFormationInfo`, and `G::formations` finds them by id through pointers into that list, so
 * the index is rebuilt when a message changes the list. A change of a single general's place is
 * accepted only after the list has been loaded. Technologies are in `G::techMap`, and
 * `G::techIdList` keeps the order in which they were added.
 */
#include "state/formations.h"

#include <algorithm>
#include <utility>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"

using namespace Protocol;

namespace {

// Formations

void all_formation_infos(const Packet_S2C_AllFormationInfo& message) {
    debugLog("GlobelValue::isloadFormationInfo=%s", G::isloadFormationInfo ? "TRUE" : "FALSE");
    auto& known = G::allFormationInfo.formations;
    // The first message after a login replaces the whole list. Later ones overwrite formations
    // with the same id and append new ones, but remove none.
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
    // Appending can move the formations in memory, so pointers from before this message can't be
    // kept.
    G::formations.clear();
    for (Formation_Info& formation : known) G::formations[formation.id] = &formation;
    debugLog("S_2_C_ALL_FORMATION_INFOS end");
}

void formation_general_change_res(const Packet_S2C_FormationGenaralChangeRes& change) {
    enum { TakenOut = 1, Swapped, PutIn };
    auto& places = G::formations.at(change.formationId)->places;
    using Place = Formation_Info::Place;
    const auto placeOf = [&](int32_t id) { return std::ranges::find(places, uint32_t(id), &Place::generalId); };
    // Both places are looked up before anything changes, since erasing or appending would
    // invalidate the iterators.
    const auto own = placeOf(int32_t(change.generalId)), partner = placeOf(change.partnerId);
    const bool isThere = own != places.end(), hasPartner = change.partnerId != -1 && partner != places.end();
    G::formationOpType = 0;

    if (change.position == change.Left) {
        if (isThere) places.erase(own);
        G::formationOpType = TakenOut;
    } else if (isThere) {
        own->position = change.position;
        // If generals 7 and 9 swap positions 2 and 4, both keep their entries and only the
        // positions change. Without a partner the general just moves, and `formationOpType` stays
        // 0.
        if (hasPartner) {
            partner->position = change.partnerPosition;
            G::formationOpType = Swapped;
        }
    } else {
        const Place place{change.position, change.generalId};
        // A newcomer takes over the partner's entry, which removes the partner from the formation.
        // Without a partner he needs a new entry, which is added only while there are fewer than
        // five.
        if (hasPartner)
            *partner = place;
        else if (change.partnerId == -1 && places.size() < 5)
            places.push_back(place);
        G::formationOpType = PutIn;
    }
}
// Doesn't set `G::s2c_msg` for a refusal. Otherwise waiting screens would take it for a success.
void formation_change(uint32_t id, Rorize::Buffer& in) {
    G::s_isAthleticsNeedSave = true;
    Packet_S2C_FormationGenaralChangeRes change;
    change << in;
    // `formation_general_change_res` reads the formation with `at`, which throws for an unknown
    // id, so the id is checked here.
    if (!G::isloadFormationInfo || change.result == change.Refused || !G::formations.contains(change.formationId))
        return;
    formation_general_change_res(change);
    G::s2c_msg[id] = true;
}

void set_defaultformation_res(const Packet_S2C_SetDefaultFormationRes& message) {
    G::s_isAthleticsNeedSave = true;
    if (message.result == 0) G::allFormationInfo.activeId = message.formationId;
}

// Technologies

void learn(uint16_t id, uint16_t level) {
    // A known technology keeps its level, and its id isn't listed twice.
    if (G::techMap.try_emplace(id, TechnologyInfo{id, level}).second) G::techIdList.push_back(id);
}
void technology_load(const Packet_S2C_TechnologyLoad& message) {
    forget(G::techMap, G::techIdList);
    for (const auto& [id, level] : message.technologies) learn(id, level);
    G::isloadTech = true;
}
void technology_intersify(const Packet_S2C_TechnologyIntersify& message) {
    const auto known = G::techMap.find(message.techId);
    if (known != G::techMap.end()) known->second.techLevel = message.techLevel;
    G::rankPowerAtriInfo.extraRate = CCDataTools::resetForceTechRate();
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].start(message.coolDown);
    reloadFormations();
    G::techLvlUp = message;
}
void technology_appear(const Packet_S2C_TechnologyAppear& message) {
    // The first level comes from the configuration, not from the message.
    for (const uint16_t id : message.techIds) learn(id, uint16_t(CCDataTools::getGameTech(id).number("initLevel")));
}

const Handlers NAMELESS{
    unmarked(take<all_formation_infos>(S_2_C_ALL_FORMATION_INFOS)),
    unmarked(takeBytes<formation_change>(S_2_C_FORMATION_GENARAL_CHANGE_RES)),
    take<set_defaultformation_res>(S_2_C_SET_DEFAULTFORMATION_RES),
    take<technology_load>(S_2_C_TECHNOLOGY_LOAD),
    take<technology_intersify>(S_2_C_TECHNOLOGY_INTERSIFY),
    unmarked(take<technology_appear>(S_2_C_TECHNOLOGY_APPEAR)),
};
const Until NAMELESS(EachLogin, G::isloadFormationInfo, G::allFormationInfo, G::formations, G::isloadTech,
                     G::techIdList, G::techMap);
const Until NAMELESS(AnotherRole, G::s_isAthleticsNeedSave);

}  // namespace
