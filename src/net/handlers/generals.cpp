/*
 * Builds the player's list of generals from several messages and keeps their power figures and
 * sworn links. generalMap owns the generals, and generalList holds the same pointers in sorted
 * order. A new list takes over the objects of the former one where the id matches, so pointers to
 * those generals stay valid. Names and skills from the server are also written into the config
 * table.
 */
#include "net/messages/generals.h"

#include <algorithm>
#include <utility>

#include "app/Relogin.h"
#include "config/CallCppInterface.h"
#include "config/lookups/entries.h"
#include "config/lookups/fightForce.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_AllGeneralInfo GlobelValue::allGeneralInfo;
Protocol::Packet_S2C_AllFormationInfo GlobelValue::allFormationInfo;
Protocol::Packet_S2C_RankPowerAttriInfo GlobelValue::rankPowerAtriInfo;
Protocol::Packet_S2C_RankPowerSelfInfo GlobelValue::selfRankPowerInfo;

std::map<uint32_t, Protocol::Packet_S2C_SwornConditionInfo> GlobelValue::s_sAllGeneralLinkData;
Protocol::Packet_S2C_SwornConditionInfo GlobelValue::s_swornConditionInfo;

// Screens may still show a general of the former list, so it lives until the next one.
static std::map<uint32_t, Protocol::SGeneralInfo*> formerGenerals;

// The server knows better than the table what a player's general is called and can do.
static void writeIntoTable(const Protocol::SGeneralInfo& general) {
    const int id = int(general.generalId);
    const CCXMLData row = CCDataTools::getGeneralInfo(id);
    const std::string skill = std::to_string(general.skillId), name = general.name.str();
    // Writes only when the skill or the name differs, and skips ids that have no row in the table.
    if (row && (row.text("skillId") != skill || row.text("name") != name)) {
        CallCppInterface::getInterface().setGeneralConfig(id, "skillId", skill);
        CallCppInterface::getInterface().setGeneralConfig(id, "name", name);
    }
}

// The list comes in pieces.
static void allgeneral_info(const Protocol::Packet_S2C_AllGeneralInfo& message) {
    using G = GlobelValue;
    G::allGeneralInfo = message;
    // A raised flag means that the former list was complete, so this piece begins a new one. The
    // exchange lowers it, and the following pieces are added to the same list.
    if (std::exchange(G::isloadGenerals, false)) {
        G::generalList.clear();
        // The generals from before the last list are freed first. The swap then leaves generalMap
        // empty and keeps its generals alive in formerGenerals.
        forgetOwned(formerGenerals);
        formerGenerals.swap(G::generalMap);
    }
    for (const Protocol::SGeneralInfo& general : message.generals) {
        // A new id gives a null pointer here. For an id that is already in this list, the general
        // is overwritten and not listed a second time.
        Protocol::SGeneralInfo*& kept = G::generalMap[general.generalId];
        if (!kept) {
            // extract removes the general from formerGenerals, so it has one owner again and isn't
            // freed with the rest of the former list.
            const auto former = formerGenerals.extract(general.generalId);
            kept = former ? former.mapped() : new Protocol::SGeneralInfo;
            G::generalList.push_back(kept);
        }
        *kept = general;
        writeIntoTable(general);
    }
    CallCppInterface::getInterface().publish();
    // 255 marks the last piece. Until then the list is unsorted and isloadGenerals stays false.
    if (message.listEnd != 255) return;
    std::sort(G::generalList.begin(), G::generalList.end(), G::generalCmp);
    G::isloadGenerals = true;
}

static void sworn_condition_info(const Protocol::Packet_S2C_SwornConditionInfo& message) {
    GlobelValue::s_sAllGeneralLinkData[message.generalId] = GlobelValue::s_swornConditionInfo = message;
}
static void rank_power_attri_info(const Protocol::Packet_S2C_RankPowerAttriInfo& message) {
    GlobelValue::rankPowerAtriInfo = message;
    if (message.generalPowers.empty()) CCDataTools::changeFormationAboutForce();
}
static const Handlers generalMessages{
    unmarked(take<allgeneral_info>(2207)),
    take<sworn_condition_info>(2374),
    unmarked(keep<&GlobelValue::selfRankPowerInfo>(2449)),
    take<rank_power_attri_info>(2450),
};

static const Relogin generals{[] {
    using G = GlobelValue;
    forget(G::s_sAllGeneralLinkData, G::s_swornConditionInfo);
    // generalList only borrows its pointers, so it is emptied before their owners are freed below.
    forget(G::allGeneralInfo, G::generalList, G::allFormationInfo, G::formations);
    forgetOwned(G::generalMap, formerGenerals);
}};
