#pragma once
#include <map>

#include "net/messages/area.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AreaMaxSeqNo areaMaxSeqNo;
inline Protocol::Packet_S2C_AreaPlayerDel areaPlayerDel;
inline Protocol::Packet_S2C_AreaZoneAdd areaZoneAdd;
inline std::map<uint32_t, std::map<uint32_t, bool>> areaFlag;
inline std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaPartInfo>> areaPartInfos;
inline Protocol::Packet_S2C_AreaZoneInfo areaZoneInfo;
inline Protocol::Packet_S2C_FollowerInfo followerInfo;
inline Protocol::Packet_S2C_CitySkinInfo s_citySkinInfo;
inline Protocol::Packet_S2C_AreaPartInfo areaPartInfo;
inline Protocol::Packet_S2C_WorkHourseInfo workHouseInfo;
inline Protocol::Packet_S2C_WorkHourseSaleItemRes workHouseSaleItemRes;
inline int32_t areaIndex = 0;  // of the touched city in `areaPartInfo.cities`; -1 if this city is gone
inline Protocol::Packet_S2C_UpdateResNums updateResNums;
inline Protocol::Packet_S2C_KickPlayer kickPlayer;
inline Protocol::Packet_S2C_CitySkinAdd s_citySkinAdd;

void setCityFlag(uint32_t slot, const std::string& text);  // only for cities on the page that the area map shows

}  // namespace GlobelValue
