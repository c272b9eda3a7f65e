#include "state/patrol.h"

#include "net/Handlers.h"
#include "net/send.h"

namespace {

void patrol_refresh(const Protocol::Packet_S2C_PatrolRefresh& message) {
    if (message.position == 0) G::patrolInfo.areaId = message.newId;
    if (message.position == 1) G::patrolInfo.locationId = message.newId;
    if (message.position == 2) G::patrolInfo.personId = message.newId;
    G::refreshPos = int32_t(message.position);
}

const Handlers NAMELESS{
    keep<&G::patrolInfo>(S_2_C_PATROL_INFO),
    take<patrol_refresh>(S_2_C_PATROL_REFRESH),
};
const Until NAMELESS(EachLogin, G::s_autoPatrolConfig, G::g_patrolAutoCount, G::g_patrolAutoTypes);
const Until NAMELESS(NewDay, [] { send(Protocol::Packet_C2S_LoadPatrolInfo()); });

}  // namespace
