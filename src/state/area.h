#pragma once
#include <map>

#include "net/messages/area.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_AreaMaxSeqNo areaMaxSeqNo;
extern Protocol::Packet_S2C_AreaPlayerDel areaPlayerDel;
extern Protocol::Packet_S2C_AreaZoneAdd areaZoneAdd;
inline std::map<uint32_t, std::map<uint32_t, bool>> areaFlag;
extern std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaPartInfo>> areaPartInfos;
extern Protocol::Packet_S2C_AreaZoneInfo areaZoneInfo;
extern Protocol::Packet_S2C_FollowerInfo followerInfo;
extern Protocol::Packet_S2C_CitySkinInfo s_citySkinInfo;
extern Protocol::Packet_S2C_AreaPartInfo areaPartInfo;
extern Protocol::Packet_S2C_WorkHourseInfo workHouseInfo;
extern Protocol::Packet_S2C_WorkHourseSaleItemRes workHouseSaleItemRes;
inline int32_t areaIndex = 0;
extern Protocol::Packet_S2C_UpdateResNums updateResNums;
extern Protocol::Packet_S2C_KickPlayer kickPlayer;
extern Protocol::Packet_S2C_CitySkinAdd s_citySkinAdd;

}  // namespace GlobelValue
