#pragma once
#include <map>

#include "net/messages/fields.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AreaResInfo areaResInfo;  // the page of fields that is on the screen
// Map of the fields: true for each page that the game has loaded; by city of the world map, and page number.
inline std::map<uint32_t, std::map<uint32_t, bool>> resourceFlag;
// Map of the fields: the loaded pages; by city of the world map, and page number.
inline std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaResInfo>> resourceInfos;
inline std::map<int32_t, int32_t> resYields;        // yield of each field on the screen, by its position
inline Protocol::Packet_S2C_PlunderRes plunderRes;  // result of the player's last attempt to plunder a field
inline std::map<int32_t, int32_t> resTypes;         // type of each field on the map, by its position
// First page of the map of fields: the yield of each field, as an id in the table of resources.
inline int32_t resPageYields1[20] = {111, 109, 108, 107, 106, 104, 6, 4, 6, 5, 3, 8, 8, 8, 101, 102, 103, 105, 2, 1};
// All other pages of the map of fields: the yield of each field, as an id in the table of resources.
inline int32_t resPageYields2[20] = {120, 119, 118, 117, 116, 114, 7, 8, 8, 8, 8, 8, 8, 8, 103, 105, 113, 115, 5, 4};
inline int32_t resourcePage = 1;  // the page of fields that is on the screen, from 1

// Opens a page of the map of the resource fields. Requests the page only if the game doesn't have it yet.
void openResourcePage(int32_t page);
int32_t getResType(int32_t id);
int32_t getResYield(int32_t id);
int32_t getMaxResPage(int32_t ident);  // -1 if the table of the world map doesn't contain this place

}  // namespace GlobelValue
