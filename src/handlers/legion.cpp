/*
 * Keeps the list of all legions, the player's own membership, the members of the legion and its
 * technologies. Names live in a map, and a vector of pointers into that map gives their order, so
 * both must change together through `listLegion` and `unlistLegion`. Lists arrive in parts, and
 * flags such as `isLoadCrops` and `isLoadCropsMemberIds` show when later changes may be applied to
 * them. Joining, leaving and promotions then update the lists and the player's own record side by
 * side.
 */
#include "state/legion.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/send.h"
#include "state/isPlayer.h"

using namespace Protocol;

namespace {

void unlistLegion(uint32_t id) {
    // The vector goes first, because the test reads each legion through its pointer. Erasing from
    // the map first would leave one of those pointers dangling.
    std::erase_if(G::cropsIdNamesVector, [&](const CropsIdName* one) { return one->id == id; });
    G::cropsIdNamesMap.erase(id);
}
// The legion is passed by value on purpose. `confirm_apply` passes an entry of the map, which
// `unlistLegion` erases before it is stored again.
void listLegion(CropsIdName legion, bool isFirst) {
    unlistLegion(legion.id);
    auto& list = G::cropsIdNamesVector;
    // The pointer refers to the copy inside the map, which stays in place while other entries come
    // and go.
    list.insert(isFirst ? list.begin() : list.end(), &(G::cropsIdNamesMap[legion.id] = legion));
}
void load_all_crops_id_name_begin(uint32_t, Rorize::Buffer&) { forget(G::cropsIdNamesVector, G::cropsIdNamesMap); }
void load_all_crops_id_name(const Packet_S2C_LoadAllCropsIdName& legions) {
    // The player's own legion goes to the front, and the others follow in the order of arrival.
    for (const CropsIdName& one : legions) listLegion(one, one.id == G::charInfo.legionId);
}
void load_all_crops_id_name_end(uint32_t, Rorize::Buffer&) { G::isLoadCrops = true; }
void load_crops_info_per_page(const Packet_S2C_LoadCropsInfoPerPage& legions) {
    for (const CropsInfo& one : legions) G::cropsInfos[one.id] = one;
}
void create_crops(const Packet_S2C_CreateCrops& made) {
    // True only if the player is the leader of the new legion. The message also reports legions
    // that others have founded.
    G::isCreateCrops = G::isLoadCrops && isPlayer(made.leader);
    if (!G::isLoadCrops) return;
    if (G::isCreateCrops) {
        // Set before the legion is listed, so the player's record already names it.
        G::charInfo.legionId = made.id;
        G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::Member;
        G::loadCropsPersonInfo.post = 0;  // 0 is the leader
    }
    listLegion({made.id, made.name}, G::isCreateCrops);
    // The values are given by position, so their order must match the fields of `CropsInfo`.
    G::cropsInfos[made.id] = {made.id,          made.leader,  made.level,       made.country,
                              made.rank,        made.members, made.mostMembers, made.declaration.str(),
                              made.notice.str()};
}
void disband_crops(const Packet_S2C_DisbandCrops& message) {
    if (G::isLoadCrops) unlistLegion(message.legionId);
}

void load_crops_person_info(const Packet_S2C_LoadCropsPersonInfo& member) { G::charInfo.legionState = member.state; }
void apply_exite_crops(const Packet_S2C_ApplyExitCrops& message) {
    // Only a successful reply of kind 0 or 1 ends the membership or application. Other kinds leave
    // the state as it is.
    if (message.result == 0 && message.kind <= 1) G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::None;
}
void exit_props(const Packet_S2C_ExitCrops& message) {
    if (message.result != 0) return;
    // Clears everything that describes the former legion, including the flag for the list of
    // members. Member changes are then ignored until a new list arrives.
    forget(G::isLoadCropsMemberIds, G::cropsMemberInfoMap, G::cropsMemberIds.memberIds, G::charInfo.legionState,
           G::loadCropsPersonInfo, G::updateDisbandInfo);
    // Starts the wait before the player may join a legion again.
    G::charTimeInfo[Packet_S2C_CharTimeInfo::LegionRejoin].start(message.rejoinSeconds);
    // -1 stands for no legion. `confirm_apply` reads the id as signed, so it treats both 0 and -1
    // that way.
    G::charInfo.legionId = uint32_t(-1);
    G::exitCrops = message;
}
// Updates the number of members in the legion's record. While it is above 1, the leader can't disband the legion.
void countMembers() {
    const auto own = G::cropsInfos.find(G::charInfo.legionId);
    // The record may not have been loaded yet, in which case there is nothing to update.
    if (own != G::cropsInfos.end()) own->second.members = uint32_t(G::cropsMemberIds.memberIds.size());
}
void confirm_apply(const Packet_S2C_ConfirmApply& message) {
    // The game may not have loaded the list of legions yet.
    const auto known = G::cropsIdNamesMap.find(message.legionId);
    // Lists the legion again at the front. This erases the entry that `known` points to, so
    // `known` must not be used afterwards.
    if (known != G::cropsIdNamesMap.end()) listLegion(known->second, true);
    const CropsMemberInfo& member = message.member;
    // Before the list of members is loaded, a single member must not be added, as the list would
    // look complete with only that one in it.
    if (G::isLoadCropsMemberIds) {
        auto& ids = G::cropsMemberIds.memberIds;
        // The same member may be reported twice. A double id would raise the number of members too
        // far.
        if (!std::ranges::count(ids, member.id)) ids.push_back(member.id);
        // The map uses only the low 32 bits of the id as its key, so each access has to shorten
        // the id in the same way.
        G::cropsMemberInfoMap[uint32_t(member.id)] = member;
        countMembers();
    }
    // A legion id that is already set is kept.
    if (int32_t(G::charInfo.legionId) <= 0) G::charInfo.legionId = message.legionId;
    // The server also sends this message to the officer who has accepted the new member. The post in it is the new
    // member's, so the officer keeps his own.
    if (!isInLegion() || isPlayer(member.name)) G::loadCropsPersonInfo.post = member.post;
    G::charInfo.legionState = Packet_S2C_LoadCropsPersonInfo::Member;
    // The member has been accepted and no longer belongs among the applicants.
    std::erase(G::loadAllCropsApplyMemberId.ids, member.id);
}

void load_all_crops_menber_id(Packet_S2C_LoadAllCropsMemberId& legion) {
    // The player's own id is removed and then put in front, so it appears exactly once. With own
    // id 9, the list 7, 3, 9 becomes 9, 7, 3.
    std::erase(legion.memberIds, legion.ownId);
    legion.memberIds.insert(legion.memberIds.begin(), legion.ownId);
    G::cropsMemberIds = std::move(legion);
    G::isLoadCropsMemberIds = true;
}
void load_crops_member_info_per_page(const Packet_S2C_LoadCropsMemberInfoPerPage& page) {
    for (const CropsMemberInfo& one : page.members) G::cropsMemberInfoMap[uint32_t(one.id)] = one;
}
void delete_crops_member(const uint64_t& id) {
    // `erase` returns how many ids it removed. With 0 the member was already gone, so a second
    // message about the same member changes nothing.
    if (!G::isLoadCropsMemberIds || !std::erase(G::cropsMemberIds.memberIds, id)) return;
    G::cropsMemberInfoMap.erase(uint32_t(id));
    countMembers();
}
// True if the id is the player's own. `ownId` is 0 until the list of members has been loaded.
bool isOwnMember(uint64_t id) {
    return id == (G::cropsMemberIds.ownId ? G::cropsMemberIds.ownId : G::charInfo.characterId);
}
// The two updates are independent. The player's own post changes even if the page with his member
// record hasn't been loaded.
void giveLegionPost(uint64_t memberId, uint8_t post) {
    const auto known = G::cropsMemberInfoMap.find(uint32_t(memberId));
    if (known != G::cropsMemberInfoMap.end()) known->second.post = post;
    if (isOwnMember(memberId)) G::loadCropsPersonInfo.post = post;
}
void advance_position(const Packet_S2C_AdvancePosition& message) {
    for (const auto& [memberId, post] : message.changes) giveLegionPost(memberId, post);
}
void transfer_crops_position(const Packet_S2C_TransferCropsPosition& message) {
    // The former leader gets the post named in the message, and the new one gets 0, the leader's
    // post. If the player is one of the two, his own post follows.
    giveLegionPost(message.formerLeaderId, message.post);
    giveLegionPost(message.leaderId, 0);
}

void default_contribute(const uint32_t& techId) { G::cropsTech.defaultId = techId; }
void contribute(const CropsTechnology& raised) {
    const auto known = std::ranges::find(G::cropsTech.technologies, raised.id, &CropsTechnology::id);
    // A technology that isn't in the list is ignored, so this can only update what `cropsTech`
    // already holds.
    if (known != G::cropsTech.technologies.end()) *known = raised;
}

void load_single_member_from_muti_battle(const Packet_S2C_LoadSingleMemberFromMutiBattle& one) {
    // The values are given by position. The two zeros fill fields for which this message has no
    // value.
    G::g_cropsMemberInfo = {one.id,   one.name, one.post,    one.level, one.contribution,
                            one.rank, 0,        one.worldId, one.area,  0};
}
void get_crops_name(const Text<30>& name) { G::g_getCropsName = name.str(); }

const Handlers NAMELESS{
    unmarked(takeBytes<load_all_crops_id_name_begin>(S_2_C_LOAD_ALL_CROPS_ID_NAME_BEGIN)),
    unmarked(take<load_all_crops_id_name>(S_2_C_LOAD_ALL_CROPS_ID_NAME)),
    unmarked(takeBytes<load_all_crops_id_name_end>(S_2_C_LOAD_ALL_CROPS_ID_NAME_END)),
    unmarked(take<load_crops_info_per_page>(S_2_C_LOAD_CROPS_INFO_PER_PAGE)),
    mark(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END),
    take<create_crops>(S_2_C_CREATE_CROPS),
    take<disband_crops>(S_2_C_DISBAND_CROPS),
    keep<&G::updateDisbandInfo>(S_2_C_UPDATE_DISBAND_INFO),
    keep<&G::loadCropsPersonInfo, load_crops_person_info>(S_2_C_LOAD_CROPS_PERSON_INFO),
    take<apply_exite_crops>(S_2_C_APPLY_EXIT_CROPS),
    take<exit_props>(S_2_C_EXIT_CROPS),
    take<confirm_apply>(S_2_C_CONFIRM_APPLY),
    mark(S_2_C_APPLY_JOIN_CROPS),
    mark(S_2_C_REFUSE_APPLY),
    keep<&G::loadAllCropsApplyMemberId>(S_2_C_LOAD_ALL_CROPS_APPLY_MEMBER_ID),
    keep<&G::loadCropsApplyMemberInfoPerPage>(S_2_C_LOAD_CROPS_APPLY_MEMBER_INFO_PER_PAGE),
    keep<&G::g_cropsAutoJionSetting>(S_2_C_CROPS_AUTO_JION_SETTING),
    unmarked(take<load_all_crops_menber_id>(S_2_C_LOAD_ALL_CROPS_MEMBER_ID)),
    take<load_crops_member_info_per_page>(S_2_C_LOAD_CROPS_MEMBER_INFO_PER_PAGE),
    take<delete_crops_member>(S_2_C_DELETE_CROPS_MEMBER),
    take<delete_crops_member>(S_2_C_FIRE_MEMBER),
    take<advance_position>(S_2_C_ADVANCE_POSITION),
    take<transfer_crops_position>(S_2_C_TRANSFER_CROPS_POSITION),
    keep<&G::cropsTech>(S_2_C_LOAD_CROPS_TECHNOLOGY),
    take<default_contribute>(S_2_C_DEFAULT_CONTRIBUTE),
    take<contribute>(S_2_C_CONTRIBUTE),
    keep<&G::perDatContribute>(S_2_C_PER_DAY_CONTRIBUTE),
    keep<&G::g_handleJoinOrQuitRes>(S_2_C_HANDLE_JOIN_OR_QUIT_RES),
    keep<&G::g_addMemberMutilBattle>(S_2_C_ADD_MEMBER_MUTI_BATTLE),
    keep<&G::g_delMemberMutiBattle>(S_2_C_DEL_MEMBER_MUTI_BATTLE),
    keep<&G::g_loadMemberInfoFromMuilBattle>(S_2_C_LOAD_MEMBER_INFO_FROM_MUTI_BATTLE),
    take<load_single_member_from_muti_battle>(S_2_C_LOAD_SINGLE_MEMBER_FROM_MUTI_BATTLE),
    keep<&G::g_getMutiBattleLimit>(S_2_C_GET_MUTI_BATTLE_LIMIT),
    keep<&G::g_hasApplyedMutiBattle>(S_2_C_HAS_APPLYED_MUTI_BATTLE),
    take<get_crops_name>(S_2_C_GET_CROPS_NAME),
};
// Lists and their loading flags are dropped together. A flag that stayed set would make an empty
// list look loaded.
const Until NAMELESS(EachLogin, G::isLoadCrops, G::cropsInfos, G::cropsIdNamesVector, G::cropsIdNamesMap,
                     G::isLoadCropsMemberIds, G::cropsMemberIds, G::cropsMemberInfoMap, G::cropsTech,
                     G::updateDisbandInfo);
const Until NAMELESS(AnotherRole, G::cropsMemberPage, G::cropsWorldPage);
const Until NAMELESS(NewDay, [] {
    // The contribution is counted per day, so it is requested again, but only for a player who has
    // a legion.
    if (isInLegion()) send(Packet_C2S_PerDayContribute());
});

}  // namespace
