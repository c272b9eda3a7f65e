#include "state/smithy.h"

#include "config/lookups/skills.h"
#include "net/Handlers.h"
#include "state/EffectType.h"
#include "state/equipment.h"

using namespace Protocol;

namespace {

void rebuild_equipment_reset_ret(const Packet_S2C_ResetRebuild& message) {
    G::RebuildResetRes = message.result == 0;
    if (message.result == 0) G::rebuildEqInfo.results = Packet_S2C_LoadRebuildInfo().results;
}
void rebuild_equipment_put_ret(const Packet_S2C_PutRebuildEquip& message) { G::RebuildPutInRes = message.result == 0; }
void rebuild_equipment_unload_ret(const Packet_S2C_UnloadRebuildEquip& message) {
    G::RebuildGetOutRes = message.result == 0;
}
void rebuild_equipment_change_type_ret(const Packet_S2C_RebuildChangeType& message) {
    G::RebuildTypeChooseRes = message.result == 0;
}
void rebuild_equipment_att_stone(const Packet_S2C_RebuildEqAttStone& message) {
    const int attribute =
        CCDataTools::getAttStoneInfoById(int(message.stoneId)).number("effectType") - EffectType::FirstExtra;
    if (attribute >= 0 && attribute < 3) G::raiseWearer(message.uniqueId, {G::FirstExtra + size_t(attribute)}, 1);
}
void show_jades_num(const Packet_S2C_ShowJadesNum& message) {
    if (message.counts.size() < 2) return;
    G::clientPurpleNum = int32_t(message.counts[0]);
    G::clientOrangeNum = int32_t(message.counts[1]);
}

const Handlers NAMELESS{
    keep<&G::s_attStone>(S_2_C_BUY_BUSSINESS_MAN),
    take<show_jades_num>(S_2_C_SHOW_JADES_NUM),
    take<rebuild_equipment_reset_ret>(S_2_C_REBUILD_EQUIPMENT_RESET_RET),
    take<rebuild_equipment_put_ret>(S_2_C_REBUILD_EQUIPMENT_PUT_RET),
    take<rebuild_equipment_unload_ret>(S_2_C_REBUILD_EQUIPMENT_UNLOAD_RET),
    take<rebuild_equipment_change_type_ret>(S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET),
    keep<&G::s_rebuildEqAttStone, rebuild_equipment_att_stone>(S_2_C_REBUILD_EQUIPMENT_ATT_STONE),
};
const Until NAMELESS(AnotherRole, G::rebuildEqInfo, G::clientPurpleNum, G::clientOrangeNum, G::s_isLockAttri1,
                     G::s_isLockAttri2, G::s_isLockAttri3, G::s_lockAttriCount);
const Until NAMELESS(NewDay, G::rebuildEqInfo.freeUsed);

}  // namespace
