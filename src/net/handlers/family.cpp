/*
 * Keeps what the server tells of the player's women and children. One message updates a single
 * woman in the map and in the copy of the latest one, the other replaces the family's totals and
 * notices when the number of children changes.
 */
#include "net/messages/family.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_BosomFriendPersonalInfo G::bosomFriendPersonalInfo;
std::map<int32_t, Packet_S2C_BosomFriendPersonalInfo> G::s_idBosomFriendPersonalInfo;
Packet_S2C_BosomFriendSysInfo G::bosomFriendSysInfo;

namespace {

void bosom_personal_info(const Packet_S2C_BosomFriendPersonalInfo& message) {
    const auto woman = int32_t(message.womanId);
    G::s_NpcIdAndHappyLv[woman] = int32_t(message.happyLevel);
    G::s_idBosomFriendPersonalInfo[woman] = G::bosomFriendPersonalInfo = message;
    G::s_refreshFriendPersonalInfo = true;
}

// Without this, the first message after a login would be compared with an empty record, and
// children who were there already would count as new.
bool isFamilyKnown = false;
void bosom_friend_sys_info(const Packet_S2C_BosomFriendSysInfo& message) {
    // Must run before the new message is stored, because it needs the former count.
    if (isFamilyKnown && message.childCount != G::bosomFriendSysInfo.childCount) G::isHasNewChild = 1;
    isFamilyKnown = true;
    G::bosomFriendSysInfo = message;
}

const Handlers family{take<bosom_personal_info>(3189), take<bosom_friend_sys_info>(3195)};
const Relogin forgetFamily{
    [] { forget(G::bosomFriendPersonalInfo, G::s_idBosomFriendPersonalInfo, G::bosomFriendSysInfo, isFamilyKnown); }};

}  // namespace
