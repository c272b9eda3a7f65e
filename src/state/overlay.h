#pragma once
#include "engine/geometry.h"
#include "net/CoolDown.h"
#include "net/messages/overlay.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ActivityBroadCast s_activityBroadCast;
inline Protocol::Packet_S2C_GlobalCompensationInfo s_globalCompensationInfo;
inline CoolDown broadMsgInterval;
inline int32_t broadMsgNums = 0;
// The position from which an interrupted announcement continues, or zero if there is none.
inline CCPoint broadPoint;
inline bool isExit = false;
inline bool s_isFoodNotice = false;
inline bool s_isGesteNotice = false;
inline bool s_isGetDiscountInfo = false;
inline bool s_isMoneyMaxNotice = false;
inline bool s_isShowVipUPLvl = false;
inline Protocol::Packet_S2C_GlobalCompensationDraw s_globalCompensationDraw;
inline bool s_isTopWidgetShow = true;

}  // namespace GlobelValue
