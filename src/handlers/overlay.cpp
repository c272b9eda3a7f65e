#include "state/overlay.h"

#include "net/Handlers.h"

using namespace Protocol;

namespace {

// The player has got gifts. If he hasn't seen the gifts of an earlier message yet, adds the new ones to them.
void activity_broadcast(const Packet_S2C_ActivityBroadCast& message) {
    auto& rewards = G::s_activityBroadCast.rewards;
    if (!G::s2c_msg[S_2_C_ACTIVITY_BROADCAST]) rewards.clear();
    rewards.insert(rewards.end(), message.rewards.begin(), message.rewards.end());
}

const Handlers NAMELESS{
    keep<&G::s_globalCompensationInfo>(S_2_C_GlOBAL_COMPENSATION_INFO),
    keep<&G::s_globalCompensationDraw>(S_2_C_GlOBAL_COMPENSATION_DRAW),
    mark(S_2_C_DRAW_VIP_REWARD),
    take<activity_broadcast>(S_2_C_ACTIVITY_BROADCAST),
};
const Until NAMELESS(EachLogin, G::broadPoint, G::broadMsgNums, G::s_isShowVipUPLvl, G::s_isGetDiscountInfo,
                     G::s_globalCompensationInfo);
const Until NAMELESS(AnotherRole, G::broadMsgInterval, G::s_isFoodNotice, G::s_isGesteNotice, G::s_isMoneyMaxNotice);

}  // namespace
