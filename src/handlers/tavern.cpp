#include "state/tavern.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"

using namespace Protocol;

int32_t SGeneralInfo::*tavernBonus(int attribute) {
    switch (attribute) {
        case TavernSoldiers: return &SGeneralInfo::addSoldiers;
        case TavernLeader: return &SGeneralInfo::addLeader;
        case TavernStrength: return &SGeneralInfo::addStrength;
        case TavernIntellect: return &SGeneralInfo::addIntellect;
    }
    return nullptr;
}

namespace {

// Returns a general's tavern bonus. Null if the player doesn't have the general, or if the attribute is unknown.
int32_t* bonusOf(uint32_t generalId, uint32_t attribute) {
    const auto bonus = tavernBonus(int(attribute));
    const auto general = std::ranges::find(G::generalList, generalId, &SGeneralInfo::generalId);
    return bonus && general != G::generalList.end() ? &((*general)->*bonus) : nullptr;
}

void tavern_flash_res(const Packet_S2C_TavernFlashRes& guest) {
    G::charInfo.tavernState = guest.kind;
    G::charInfo.tavernValue = guest.id;
}
// Sets `G::s2c_msg` only if there was a talk. Otherwise waiting screens would take a refusal for a success.
void tavern_task_res(const Packet_S2C_TavernTalkRes& talk) {
    if (talk.result != 0) return;
    G::charInfo.tavernCount = uint8_t(talk.talksUsed);
    G::s2c_msg[S_2_C_TAVERN_TALK_RES] = true;
}

void tavern_Load_Tavern_Info(const Packet_S2C_TavernLoadTavernInfo& message) {
    G::charInfo.tavernCount = uint8_t(message.talksUsed);
}
void tavern_Talk_With_Npc(const Packet_S2C_TavernTalkWithNpc& message) {
    G::charInfo.tavernCount = uint8_t(message.talksUsed);
}

void tavern_Allocate_Points(const Packet_S2C_TavernAllocatePoints& message) {
    G::charInfo.tavernCount = uint8_t(message.talksUsed);
    if (int32_t* bonus = bonusOf(message.generalId, message.attribute)) *bonus = message.bonus;
}
void tavern_Attri_Add(const Packet_S2C_TavernAttriAdd& message) {
    if (int32_t* bonus = bonusOf(message.generalId, message.attribute)) *bonus += message.amount;
    const auto pool = G::s_mapGeneralAttAdd.find(int32_t(message.attribute));
    if (pool != G::s_mapGeneralAttAdd.end() && (pool->second -= message.amount) <= 0) G::s_mapGeneralAttAdd.erase(pool);
}
void general_tavern_attri(const Packet_S2C_GeneralTavernAttriAdd& pool) {
    G::s_mapGeneralAttAdd = {{TavernSoldiers, pool.soldiers},
                             {TavernLeader, pool.leader},
                             {TavernStrength, pool.strength},
                             {TavernIntellect, pool.intellect}};
    std::erase_if(G::s_mapGeneralAttAdd, [](const auto& points) { return points.second <= 0; });
}

const Handlers NAMELESS{
    take<tavern_flash_res>(S_2_C_TAVERN_FLASH_RES),
    unmarked(take<tavern_task_res>(S_2_C_TAVERN_TALK_RES)),
    keep<&G::s_tavernLoadTavernInfo, tavern_Load_Tavern_Info>(S_2_C_TAVERN_LOAD_TAVERN_INFO),
    keep<&G::s_tavernLookForOtherCity>(S_2_C_TAVERN_LOOK_FOR_OTHER_CITY),
    keep<&G::s_tavernTalkWithNpc, tavern_Talk_With_Npc>(S_2_C_TAVERN_TALK_WITH_NPC),
    keep<&G::s_tavernInviteForDrink>(S_2_C_TAVERN_INVITE_FOR_DRINK),
    keep<&G::s_tavernAllocatePoints, tavern_Allocate_Points>(S_2_C_TAVERN_ALLOCATE_POINTS),
    keep<&G::s_tavernAttriAdd, tavern_Attri_Add>(S_2_C_TAVERN_ATTRI_ADD),
    keep<&G::s_tavernFreeExpireTime>(S_2_C_TAVERN_FREE_EXPIRE_TIME),
    keep<&G::s_tavernRequestImmortal>(S_2_C_TAVERN_REQUEST_IMMORTAL),
    keep<&G::s_generaltavernAttriAdd, general_tavern_attri>(S_2_C_GENERAL_SOUL_TAVERN_ATTRI),
};
const Until NAMELESS(EachLogin, G::g_autoTalking, G::g_autoTalkingCount);
const Until NAMELESS(AnotherRole, G::s_mapGeneralAttAdd, G::s_autoTavernConfigInfo);
const Until NAMELESS(NewDay, G::s_tavernFreeExpireTime);

}  // namespace
