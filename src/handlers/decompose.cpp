#include "state/decompose.h"

#include <algorithm>

#include "net/Handlers.h"
#include "net/messages/items.h"
#include "state/ItemStore.h"

using namespace Protocol;

namespace {

void rebuild_General(const Packet_S2C_RebuildGeneral&) { reloadGenerals(); }
void rebuildGeneralByItem(const Packet_S2C_RebuildGeneralByItem& message) {
    ItemStore::remove(message.itemId);
    reloadGenerals();
}

const Handlers NAMELESS{
    keep<&G::allReinforcedSoliderInfo>(S_2_C_REINFORCED_SOLDIER_INFO),
    keep<&G::g_RewardGeneralInfo>(S_2_C_LOAD_REWARD_GENERAL_INFO),
    keep<&G::s_rebuildGeneralByItem, rebuildGeneralByItem>(S_2_C_REBUILD_GENERAL_BY_ITEM),
    keep<&G::s_rebuildGeneralInfo>(S_2_C_REBUILD_GENERAL_INFO),
    keep<&G::s_rebuildGeneral, rebuild_General>(S_2_C_REBUILD_GENERAL),
};

}  // namespace
