#pragma once
#include <map>

#include "net/messages/area.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AreaMaxSeqNo areaMaxSeqNo;    // number of the last page of the area map
inline Protocol::Packet_S2C_AreaPlayerDel areaPlayerDel;  // unused
inline Protocol::Packet_S2C_AreaZoneAdd areaZoneAdd;      // unused
// Area map: true for each page that the game has loaded; by city of the world map, and page number.
inline std::map<uint32_t, std::map<uint32_t, bool>> areaFlag;
// Area map: the loaded pages; by city of the world map, and page number.
inline std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaPartInfo>> areaPartInfos;
// Details of the city that the player has touched on the area map.
inline Protocol::Packet_S2C_AreaZoneInfo areaZoneInfo;
inline Protocol::Packet_S2C_FollowerInfo followerInfo;  // the player whose card `CFeudatoryInfoDialog` shows
// The looks that the player owns for his city, and the one in use.
inline Protocol::Packet_S2C_CitySkinInfo s_citySkinInfo;
inline Protocol::Packet_S2C_AreaPartInfo areaPartInfo;  // the page of the area map that is on the screen
// Prices that another player pays for goods from the player's workshop.
inline Protocol::Packet_S2C_WorkHourseInfo workHouseInfo;
inline Protocol::Packet_S2C_WorkHourseSaleItemRes workHouseSaleItemRes;  // reply to the sale of goods to another player
// Index in `areaPartInfo.cities` of the city that the player has touched; -1 if it is gone.
inline int32_t areaIndex = 0;
// Number of farms and silver mines that the player owns on the map of the fields.
inline Protocol::Packet_S2C_UpdateResNums updateResNums;
// Reply when the player expels another player from the area: 0 if accepted.
inline Protocol::Packet_S2C_KickPlayer kickPlayer;
inline Protocol::Packet_S2C_CitySkinAdd s_citySkinAdd;  // the look that the player has just bought for his city

void setCityFlag(uint32_t slot, const std::string& text);  // only for cities on the page that the area map shows

}  // namespace GlobelValue
