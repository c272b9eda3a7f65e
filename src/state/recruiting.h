#pragma once
#include <vector>

#include "net/messages/recruiting.h"

namespace GlobelValue {

inline int32_t recruitGeneralIndex = 0;           // unused
inline std::vector<uint32_t> recruitGeneralList;  // ids of the generals whom the player can hire now
inline int32_t curRecruitPage = 1;  // the page of the list of generals for hire that is on the screen, from 1
inline Protocol::Packet_S2C_AddCruitedGenaral addres;  // the general who has last become available for hire

}  // namespace GlobelValue
