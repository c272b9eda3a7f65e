#pragma once
#include "engine/geometry.h"
#include "net/CoolDown.h"
#include "net/messages/overlay.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ActivityBroadCast s_activityBroadCast;  // gifts that an event has just given to the player
// Deadline for claiming the gift that players get after an interruption of the game.
inline Protocol::Packet_S2C_GlobalCompensationInfo s_globalCompensationInfo;
inline CoolDown broadMsgInterval;  // time until the next announcement can begin
inline int32_t broadMsgNums = 0;   // index in `broadMsgs` of the announcement that runs across the screen next
// The position from which an interrupted announcement continues, or zero if there is none.
inline CCPoint broadPoint;
inline bool isExit = false;               // unused
inline bool s_isFoodNotice = false;       // true after the game has told the player that his food is at its limit
inline bool s_isGesteNotice = false;      // true after the game has told the player that his merit is at its limit
inline bool s_isGetDiscountInfo = false;  // true after the game has requested the prices of the event `Discounts`
inline bool s_isMoneyMaxNotice = false;   // true after the game has told the player that his silver is at its limit
inline bool s_isShowVipUPLvl = false;     // true while an icon announces that the player's VIP level has risen
// The gift that the player has got for an interruption of the game.
inline Protocol::Packet_S2C_GlobalCompensationDraw s_globalCompensationDraw;
inline bool s_isTopWidgetShow = true;  // true if the event icons at the top are unfolded

}  // namespace GlobelValue
