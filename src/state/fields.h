#pragma once
#include <map>

#include "net/messages/fields.h"

namespace GlobelValue {

// Players can own fields outside the cities. The map of these fields has several pages. This is the page that is on the
// screen.
inline Protocol::Packet_S2C_AreaResInfo areaResInfo;
// The map of fields has several pages. An entry is true if the game has loaded the page. The first key is the city of
// the world map to which the fields belong. The second key is the page number, from 1.
inline std::map<uint32_t, std::map<uint32_t, bool>> resourceFlag;
// The map of fields has several pages. These are the pages that the game has loaded, with the owner of each field. The
// first key is the city of the world map to which the fields belong. The second key is the page number, from 1.
inline std::map<uint32_t, std::map<uint32_t, Protocol::Packet_S2C_AreaResInfo>> resourceInfos;
// How much each field on the screen yields. The key is the field's position on its page, from 0.
inline std::map<int32_t, int32_t> resYields;
// Result of the player's last attempt to plunder a field: 0 in `result` if successful, and what he has robbed.
inline Protocol::Packet_S2C_PlunderRes plunderRes;
// The kind of field at each position of a page: 2 for farmland, 3 for a silver mine. The key is the position, from 0.
inline std::map<int32_t, int32_t> resTypes;
// The 20 fields on the first page of the map of fields. Each number is an id in the table of resources, which says how
// much the field yields.
inline int32_t resPageYields1[20] = {111, 109, 108, 107, 106, 104, 6, 4, 6, 5, 3, 8, 8, 8, 101, 102, 103, 105, 2, 1};
// The 20 fields on every later page of the map of fields. Each number is an id in the table of resources, which says
// how much the field yields.
inline int32_t resPageYields2[20] = {120, 119, 118, 117, 116, 114, 7, 8, 8, 8, 8, 8, 8, 8, 103, 105, 113, 115, 5, 4};
// The map of fields has several pages. This is the number of the page that is on the screen, from 1.
inline int32_t resourcePage = 1;

// Opens a page of the map of the resource fields. Requests the page only if the game doesn't have it yet.
void openResourcePage(int32_t page);
int32_t getResType(int32_t id);
int32_t getResYield(int32_t id);
int32_t getMaxResPage(int32_t ident);  // -1 if the table of the world map doesn't contain this place

}  // namespace GlobelValue
