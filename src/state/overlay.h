#pragma once
#include "engine/geometry.h"
#include "net/CoolDown.h"
#include "net/messages/overlay.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ActivityBroadCast s_activityBroadCast;  // gifts that an event has just given to the player
// All players can claim a gift after an outage of the game. This is the server time until which they can claim it.
inline Protocol::Packet_S2C_GlobalCompensationInfo s_globalCompensationInfo;
inline CoolDown broadMsgInterval;  // time until the next announcement may run across the screen
// The announcement that will run across the screen next: its index in `broadMsgs`, which contains all current ones.
inline int32_t broadMsgNums = 0;
// Leaving a map interrupts the announcement that runs across the screen. It continues from this position on the next
// map; zero if there is none.
inline CCPoint broadPoint;
inline bool isExit = false;               // unused
inline bool s_isFoodNotice = false;       // true after the game has told the player that his food is at its limit
inline bool s_isGesteNotice = false;      // true after the game has told the player that his merit is at its limit
inline bool s_isGetDiscountInfo = false;  // true after the game has requested the prices of the event `Discounts`
inline bool s_isMoneyMaxNotice = false;   // true after the game has told the player that his silver is at its limit
inline bool s_isShowVipUPLvl = false;     // true while an icon announces that the player's VIP level has risen
// The gift that the player has received after an outage of the game.
inline Protocol::Packet_S2C_GlobalCompensationDraw s_globalCompensationDraw;
// True if the icons of the events at the top of the screen are visible. The player can fold them away.
inline bool s_isTopWidgetShow = true;

}  // namespace GlobelValue
