/*
 * Stores the legion's members and the player's own standing in it, and raises flags once the lists
 * have arrived.
 */
#include "net/messages/legion.h"

#include "app/Relogin.h"
#include "net/Handlers.h"
#include "net/messages/character.h"

Protocol::Packet_S2C_LoadAllCropsMemberId GlobelValue::cropsMemberIds;
Protocol::Packet_S2C_LoadCropsPersonInfo GlobelValue::loadCropsPersonInfo;

namespace {

// Takes the message by a mutable reference, because it reorders the ids and then moves them out.
// The leader is removed and put in front, so he appears once: leader 7 with 3, 7, 9 gives 7, 3, 9.
void load_all_crops_menber_id(Protocol::Packet_S2C_LoadAllCropsMemberId& legion) {
    std::erase(legion.memberIds, legion.leaderId);
    legion.memberIds.insert(legion.memberIds.begin(), legion.leaderId);
    GlobelValue::cropsMemberIds = std::move(legion);
    GlobelValue::isLoadCropsMemberIds = true;
}
void load_crops_person_info(const Protocol::Packet_S2C_LoadCropsPersonInfo& member) {
    GlobelValue::loadCropsPersonInfo = member;
    // The character's record has its own copy of this state, which must follow.
    GlobelValue::charInfo.legionState = member.state;
}
void load_all_crops_id_name_end(uint32_t, Rorize::Buffer&) { GlobelValue::isLoadCrops = true; }

const Handlers legion{
    unmarked(take<load_all_crops_menber_id>(S_2_C_LOAD_ALL_CROPS_MEMBER_ID)),
    take<load_crops_person_info>(S_2_C_LOAD_CROPS_PERSON_INFO),
    unmarked(takeBytes<load_all_crops_id_name_end>(S_2_C_LOAD_ALL_CROPS_ID_NAME_END)),
};
const Relogin forgetLegion{[] { forget(GlobelValue::cropsMemberIds, GlobelValue::loadCropsPersonInfo); }};

}  // namespace
