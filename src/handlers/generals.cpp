/*
 * Turns the server's messages about generals into the records that the screens read.
 * `G::generalMap` owns the records, and `G::generalList` points to those of the player's own
 * generals, so a record must not be deleted while the list points to it. Handlers that change a
 * general find him with `listed` or in the map, and ignore unknown ids. Records leave the map
 * through `retire` or `retireGenerals` and can come back through `restoreOrAdd`. Names and skills
 * also go into the table of generals, which is restored for another role.
 */
#include "state/generals.h"

#include <algorithm>
#include <utility>

#include "config/CCGameXmlConfig.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/items.h"
#include "net/send.h"
#include "state/decompose.h"
#include "state/family.h"
#include "state/fightForce.h"
#include "state/formations.h"
#include "state/GameConfig.h"
#include "state/general_training.h"
#include "state/GlobelValue.h"
#include "state/ItemStore.h"
#include "state/recruiting.h"
#include "state/tavern.h"

using namespace Protocol;

namespace {

// Generals that are no longer in `generalMap`. Screens may still point to them, so they aren't deleted at once.
std::map<uint32_t, SGeneralInfo> formerGenerals;

// Writes a general's skill and name into the table of generals, which may contain different ones.
void writeIntoTable(uint32_t generalId, uint32_t skillId, const std::string& name) {
    const CCXMLData row = CCDataTools::getGeneralInfo(int(generalId));
    row.overwrite("skillId", std::to_string(skillId));
    row.overwrite("name", name);
}
void writeIntoTable(const SGeneralInfo& general) {
    writeIntoTable(general.generalId, general.skillId, general.name.str());
}

// Null if the general isn't in the player's list.
SGeneralInfo* listed(uint32_t generalId) {
    const auto found = std::ranges::find(G::generalList, generalId, &SGeneralInfo::generalId);
    return found == G::generalList.end() ? nullptr : *found;
}
void order() { std::ranges::sort(G::generalList, G::generalCmp); }

// Returns the general's record in `generalMap`. If there is none, first restores the former one, or adds a new one.
SGeneralInfo& restoreOrAdd(uint32_t generalId) {
    // Moving the node keeps the record's address, so a screen that still points to it sees the new
    // data. For an unknown id, `extract` returns an empty node, `insert` ignores it, and the line
    // below creates the record.
    if (!G::generalMap.contains(generalId)) G::generalMap.insert(formerGenerals.extract(generalId));
    return G::generalMap[generalId];
}
void retire(uint32_t generalId) {
    if (!G::generalMap.contains(generalId)) return;
    // A general who is only for hire isn't in the list. Then `listed` returns null and nothing is
    // erased.
    std::erase(G::generalList, listed(generalId));
    // `insert` doesn't replace an existing key. With an older record in the way, the retired one
    // would be destroyed together with its node, so the older one has to go first.
    formerGenerals.erase(generalId);
    formerGenerals.insert(G::generalMap.extract(generalId));
}

void retireGenerals() {
    G::isloadGenerals = false;
    G::generalList.clear();
    // Deletes the records retired earlier. The swap then hands over the present ones without
    // moving them in memory and leaves `generalMap` empty, so pointers to them still work.
    formerGenerals.clear();
    formerGenerals.swap(G::generalMap);
}

// The server may split the list into several messages.
void allgeneral_info(const Packet_S2C_AllGeneralInfo& message) {
    // A message after a complete list starts a new one. `retireGenerals` clears the flag, so the
    // remaining parts are added to the first instead of replacing it.
    if (G::isloadGenerals) retireGenerals();
    for (const SGeneralInfo& general : message.generals) {
        SGeneralInfo& kept = restoreOrAdd(general.generalId);
        if (!listed(general.generalId)) G::generalList.push_back(&kept);
        kept = general;
        writeIntoTable(general);
    }
    // 255 marks the last part. Until it arrives, the list is unsorted and counts as not loaded.
    if (message.listEnd != 255) return;
    order();
    G::isloadGenerals = true;
}

// Stores a general's data. He may still be for hire, so this doesn't add him to the player's list.
void generalinfos(const Packet_S2C_GeneralInfo& message) {
    restoreOrAdd(message.general.generalId) = message.general;
    writeIntoTable(message.general);
    // New data can change the place of a general who is already in the list.
    order();
}
void cruitegenralids(const Packet_S2C_CruiteGeneralIds& message) {
    G::recruitGeneralList.clear();
    for (const auto& [id, unknown] : message.generals) {
        if (!CCDataTools::getGeneralInfo(id)) continue;
        // A child who is for hire may have no record yet, so his name and skill are put into the
        // table from the list of children.
        for (const GeneralSchoolChild& child : G::generalSchoolChildren.children)
            if (child.generalId == id) writeIntoTable(id, child.skillId, child.name.str());
        G::recruitGeneralList.push_back(id);
    }
    G::isloadRecruitGenerals = true;
}
void cruitegeneral_res(const Packet_S2C_CruiteGeneral_Res& message) {
    const auto recruited = G::generalMap.find(message.generalId);
    if (message.result == 0) std::erase(G::recruitGeneralList, message.generalId);
    // Nothing is built from the answer itself: the record must already be in the map, for example
    // through `generalinfos`. A general who is already listed isn't added a second time.
    if (message.result != 0 || recruited == G::generalMap.end() || listed(message.generalId)) return;
    G::generalList.push_back(&recruited->second);
    order();
}

void dismissgeneral_res(const Packet_S2C_DismissGeneralRes& message) {
    const uint32_t id = message.generalId;
    if (message.result != 0 || !listed(id)) return;
    retire(id);
    reloadFormations();
    if (std::erase(G::s_autoTavernConfigInfo.gList, int32_t(id))) G::sendGameConfig();
    if (G::allGeneralInfo.mainGeneralId == id) G::allGeneralInfo.mainGeneralId = 0;
    // He can be hired again, so his id goes back to the list for hire, but only once.
    if (!std::ranges::count(G::recruitGeneralList, id)) G::recruitGeneralList.push_back(id);
}

void general_limit_soldier_num(const Packet_S2C_GeneralLimitSoldierNum& message) {
    const auto known = G::generalMap.find(message.generalId);
    if (known == G::generalMap.end()) return;
    SGeneralInfo& general = known->second;
    general.soldierLimit = message.limit;
    // With a limit of 500, 800 soldiers become 500 and 300 stay. A limit of 0 is stored but takes
    // no soldiers away.
    if (message.limit > 0) general.curSoldiers = std::min(general.curSoldiers, message.limit);
}

// The general turns into another one, who takes his place.
void general_epiphany(const Packet_S2C_GeneralEpiphany& message) {
    if (SGeneralInfo* const general = listed(message.formerId)) {
        const uint32_t id = message.general.generalId;
        // The new general may already have a record, for instance as one for hire. It has to leave
        // the map, because a node can't be inserted under a key that exists.
        if (id != message.formerId) retire(id);
        auto node = G::generalMap.extract(message.formerId);
        *general = message.general;
        // A key can be changed only while its node is outside the map. The record keeps its
        // address, so the pointer in `generalList` now leads to the new general without being
        // touched.
        node.key() = id;
        G::generalMap.insert(std::move(node));
        G::allGeneralInfo.mainGeneralId = message.mainGeneralId;
        writeIntoTable(message.general);
        // Items, children and the tavern list refer to the general by id, so they have to follow
        // him to the new one.
        for (ItemData* item : G::getGeneralItems(message.formerId)) item->generalId = uint16_t(id);
        for (GeneralSchoolChild& child : G::generalSchoolChildren.children)
            if (child.generalId == message.formerId) child.generalId = id;
        auto& pupils = G::s_autoTavernConfigInfo.gList;
        if (const auto pupil = std::ranges::find(pupils, int32_t(message.formerId)); pupil != pupils.end()) {
            *pupil = int32_t(id);
            G::sendGameConfig();
        }
        order();
    }
    reloadFormations();
}

void creincarnation_res(const Packet_S2C_ReincarnationRes& message) {
    SGeneralInfo* const general = listed(message.generalId);
    if (!general) return;
    // If the general's record already has the new count, its level is new, too, and must not be reset.
    if (message.kind <= 2 && message.count != general->reincarnationCount) {
        general->exp = 0;
        // Kind 0 starts again at level 1. Kinds 1 and 2 start at the stored `reincarnationLevel`,
        // which must be read before `nextLevel` replaces it below.
        general->level = message.kind == 0 ? 1 : general->reincarnationLevel;
    }
    general->reincarnationCount = message.count;
    general->reincarnationLevel = message.nextLevel;
    const CCXMLData row = CCDataTools::getGeneralInfo(int(message.generalId));
    const auto grown = [&](const char* base, const char* growth) {
        // With a base of 80, a growth of 2.5 and a count of 3, the sum is 87.5 and the result 87.
        // Starting from the table, not from the old ability, keeps a repeated message from raising
        // it again.
        return uint16_t(int(float(message.count) * float(row.decimal(growth)) + float(row.decimal(base))));
    };
    general->leader = grown("leader", "leaderIncrease");
    general->strength = grown("strength", "strengthIncrease");
    general->intellect = grown("intellect", "intellectIncrease");
}

void update_generalinfo(const Packet_S2C_UpdateGeneralInfo& message) {
    G::updateGeneralTag = 0;
    // A change for an unlisted general or of an unknown kind is skipped, and the rest still apply.
    for (const auto& [id, kind, value] : message.changes) {
        SGeneralInfo* const general = listed(id);
        if (!general) continue;
        using Update = Packet_S2C_UpdateGeneralInfo;
        switch (kind) {
            case Update::Exp: general->exp = int32_t(value); break;
            case Update::Level: general->level = uint16_t(value); break;
            case Update::Leader: general->leader = uint16_t(value); break;
            case Update::Strength: general->strength = uint16_t(value); break;
            case Update::Intellect: general->intellect = uint16_t(value); break;
            case Update::CurSoldiers: general->curSoldiers = int32_t(value); break;
            case Update::MaxSoldiers:
                general->maxSoldiers = int32_t(value);
                G::updateGeneralTag = 1;
                break;
            case Update::BattleSoldierType: general->battleSoldierType = value; break;
            case Update::SeaExp: general->seaExp = int32_t(value); break;
            case Update::SeaLevel: general->seaLevel = int32_t(value); break;
        }
    }
}

void general_Skill_Level_Up(const Packet_S2C_GeneralSkillLevelUp& message) {
    if (SGeneralInfo* const general = listed(message.generalId)) general->skillLevel = message.skillLevel;
}

void add_general_nums(const Packet_S2C_AddGeneralNums& message) { G::charInfo.extraGenerals = uint8_t(message.most); }

// Training

uint8_t& trainCountOf(uint8_t kind) {
    // Any kind except `SeaTraining` means land, so the callers first refuse kinds above it.
    return kind == SeaTraining ? G::charInfo.seaTrainCount : G::charInfo.landTrainCount;
}
void add_general_res(const Packet_S2C_AddGeneralRes& message) {
    SGeneralInfo* const general = listed(message.generalId);
    if (!general || message.kind > SeaTraining) return;
    // The screen that requested the training has stored its length, but the countdown starts only now. If a new record
    // of the general has arrived meanwhile, `startsTraining` is false, and the countdown isn't started again.
    CoolDown& timeLeft = trainingOf(*general, message.kind).timeLeft;
    if (std::exchange(general->startsTraining, false)) timeLeft.start(timeLeft.value);
    trainCountOf(message.kind) = message.trainCount;
}
void over_general_res(const Packet_S2C_OverGeneralRes& message) {
    SGeneralInfo* const general = listed(message.generalId);
    if (!general || message.result != 0 || message.kind > SeaTraining) return;
    trainingOf(*general, message.kind).timeLeft = {};
    // It stops at 0, because a `uint8_t` would go on to 255.
    if (uint8_t& count = trainCountOf(message.kind); count > 0) --count;
}

// Soldiers

void reinforced_soldier(const Packet_S2C_ReinforcedSoldier& message) {
    const auto done = G::generalReinforcedSoliderInfo.find(int32_t(message.generalId));
    if (done != G::generalReinforcedSoliderInfo.end()) done->second.push_back(int32_t(message.formerType));
    SGeneralInfo* const general = listed(message.generalId);
    if (!general) return;
    if (general->battleSoldierType == message.formerType) general->battleSoldierType = message.type;
    for (uint32_t* type : {&general->soldierType1, &general->soldierType2}) {
        // Only the first match is replaced. With types 11 and 12 and a change from 12 to 22, the
        // first is passed over and the second becomes 22.
        if (*type != message.formerType) continue;
        *type = message.type;
        return;
    }
}
void rebuild_soldier_res(const Packet_S2C_RebuildRes& message) {
    SGeneralInfo* const general = listed(message.generalId);
    if (!general || message.result != 0) return;
    // The general leads one of his two types of soldiers. Now he leads the new type that replaces it.
    uint32_t& leads = general->battleSoldierType;
    // Compares with the former types, so it must come before they are overwritten below. If he
    // leads 12 out of 11 and 12 and the new types are 21 and 22, he then leads 22. If he leads
    // neither, nothing changes here.
    if (leads == general->soldierType2)
        leads = message.soldierType2;
    else if (leads == general->soldierType1)
        leads = message.soldierType1;
    general->soldierType1 = message.soldierType1;
    general->soldierType2 = message.soldierType2;
    general->rebuildType1 = general->rebuildType2 = 0;
}
void rebuild_soldier_ids(const Packet_S2C_RebuildSoldierIds& message) {
    if (SGeneralInfo* const general = listed(message.generalId)) {
        general->rebuildType1 = message.rebuildType1;
        general->rebuildType2 = message.rebuildType2;
    }
    // `exchange` returns the former value. The first rebuild after a new day finds 0 and only sets
    // the flag, the second makes `paidRebuildCount` 1, the third 2.
    if (std::exchange(G::allGeneralInfo.freeRebuildUsed, uint8_t(1))) ++G::allGeneralInfo.paidRebuildCount;
}
void transfer_soldier_res(const Packet_S2C_TransferRes& message) {
    // Stored before the checks, so the result of a failed transfer is kept, too.
    G::transferRes = message.transferResult;
    SGeneralInfo* const general = listed(message.generalId);
    if (!general || message.result != 0) return;
    // Don't count the transfer again if the general's record already has the new types.
    if (general->soldierType1 != message.soldierType1 || general->soldierType2 != message.soldierType2)
        ++general->transferCount;
    // Must be read before the types change. A general who doesn't lead the first type is taken to
    // lead the second.
    const bool usesFirst = general->battleSoldierType == general->soldierType1;
    general->battleSoldierType = usesFirst ? message.soldierType1 : message.soldierType2;
    general->soldierType1 = message.soldierType1;
    general->soldierType2 = message.soldierType2;
}

// Resetting generals

// Clears the stored generals and formations, and requests them again.
void reloadGenerals() {
    // The answer to the request comes to `allgeneral_info`, which then finds the flag cleared and
    // fills the empty map, restoring former records where the ids match.
    retireGenerals();
    G::generalReinforcedSoliderInfo.clear();
    send(Packet_C2S_AllGeneralInfo());
    reloadFormations();
}
void rebuild_General(const Packet_S2C_RebuildGeneral&) { reloadGenerals(); }
void rebuildGeneralByItem(const Packet_S2C_RebuildGeneralByItem& message) {
    ItemStore::remove(message.itemId);
    reloadGenerals();
}

// Other messages

void sworn_condition_info(const Packet_S2C_SwornConditionInfo& message) {
    G::s_sAllGeneralLinkData[message.generalId] = G::s_swornConditionInfo = message;
}
void rank_power_attri_info(const Packet_S2C_RankPowerAttriInfo&) { CCDataTools::adjustToServersForce(); }

void add_general_cruited(const Packet_S2C_AddCruitedGenaral& message) {
    if (!CCDataTools::getGeneralInfo(int(message.generalId))) return;
    // Before the list has been loaded nothing is added, since `cruitegenralids` replaces the whole
    // list.
    if (G::isloadRecruitGenerals && !std::ranges::count(G::recruitGeneralList, message.generalId))
        G::recruitGeneralList.push_back(message.generalId);
    G::addres = message;
    // The handler is registered as `unmarked`, so it sets the mark itself, and a general without a
    // row in the table leaves it unset.
    G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED] = true;
}

const Handlers NAMELESS{
    unmarked(keep<&G::allGeneralInfo, allgeneral_info>(S_2_C_ALLGENERAL_INFO)),
    take<transfer_soldier_res>(S_2_C_TRANSFER_SOLDIER_RES),
    take<rebuild_soldier_ids>(S_2_C_REBUILD_SOLDIER_IDS),
    take<rebuild_soldier_res>(S_2_C_REBUILD_SOLDIER_RES),
    take<creincarnation_res>(S_2_CREINCARNATION_RES),
    take<cruitegenralids>(S_2_C_CRUITEGENRALIDS),
    take<cruitegeneral_res>(S_2_C_CRUITEGENERAL_RES),
    take<dismissgeneral_res>(S_2_C_DISMISSGENERAL_RES),
    take<generalinfos>(S_2_C_GENERALINFOS),
    take<update_generalinfo>(S_2_C_UPDATE_GENARALINFO),
    keep<&G::s_addTrainRes, add_general_res>(S_2_C_ADD_GENERAL_RES),
    take<over_general_res>(S_2_C_OVER_GENERAL_RES),
    take<add_general_nums>(S_2_C_ADD_GENERAL_NUMS),
    take<general_epiphany>(S_2_C_GENERAL_EPIPHANY),
    keep<&G::reinforcedSolider, reinforced_soldier>(S_2_C_REINFORCED_SOLDIER),
    take<sworn_condition_info>(S_2_C_SWORN_CONDITION_INFO),
    unmarked(keep<&G::selfRankPowerInfo>(S_2_C_RANK_POWER_SELF_INFO)),
    keep<&G::rankPowerAtriInfo, rank_power_attri_info>(S_2_C_RANK_POWER_ATTRI_INFO),
    keep<&G::s_generalSkillLevelUp, general_Skill_Level_Up>(S_2_C_GENERAL_SKILL_LEVEL_UP),
    take<general_limit_soldier_num>(S_2_C_GENERAL_LIMIT_SOLDIER_NUM),
    unmarked(take<add_general_cruited>(S_2_C_ADD_GENARAL_CRUITED)),
    keep<&G::allReinforcedSoliderInfo>(S_2_C_REINFORCED_SOLDIER_INFO),
    keep<&G::g_RewardGeneralInfo>(S_2_C_LOAD_REWARD_GENERAL_INFO),
    keep<&G::s_rebuildGeneralByItem, rebuildGeneralByItem>(S_2_C_REBUILD_GENERAL_BY_ITEM),
    keep<&G::s_rebuildGeneralInfo>(S_2_C_REBUILD_GENERAL_INFO),
    keep<&G::s_rebuildGeneral, rebuild_General>(S_2_C_REBUILD_GENERAL),
};

// The list points into the map, so the two have to be cleared together.
const Until NAMELESS(EachLogin, G::transferRes, G::isloadGenerals, G::allGeneralInfo, G::generalList, G::generalMap,
                     G::isloadRecruitGenerals, G::recruitGeneralList);
// `writeIntoTable` has filled rows with one player's names and skills, which mustn't show up for
// another role.
const Until NAMELESS(AnotherRole, [] { CCGameXmlConfig::getRootData(XML_NAME::General).restoreTable(); });
const Until NAMELESS(AnotherRole, G::s_sAllGeneralLinkData, G::s_swornConditionInfo, formerGenerals);
const Until NAMELESS(NewDay, G::allGeneralInfo.freeRebuildUsed, G::allGeneralInfo.paidRebuildCount,
                     G::allGeneralInfo.goldFlightCount);

}  // namespace
