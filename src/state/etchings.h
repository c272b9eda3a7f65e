#pragma once
#include "net/messages/etchings.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_EtchedHouseBrand etchedHouseBrand;
extern Protocol::Packet_S2C_EtchedHouseMix etchedHouseMix;
extern Protocol::Packet_S2C_EtchedHouseUnBrand etchedHouseUnBrand;
extern std::vector<Protocol::EtchedInfo> etchedsStorageAll;
extern Protocol::Packet_S2C_EtchedHouseAutoUpgrade s_etchedHouseAutoUpgrade;
extern Protocol::Packet_S2C_EtchedHouseStampCombine s_etchedHouseStampCombine;
extern Protocol::Packet_S2C_EtchedHouseStampDegrade s_etchedHouseStampDegrade;

}  // namespace GlobelValue
