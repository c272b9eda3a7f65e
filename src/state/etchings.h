#pragma once
#include "net/messages/etchings.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EtchedHouseBrand etchedHouseBrand;
inline Protocol::Packet_S2C_EtchedHouseMix etchedHouseMix;
inline Protocol::Packet_S2C_EtchedHouseUnBrand etchedHouseUnBrand;
inline std::vector<Protocol::EtchedInfo> etchedsStorageAll;
// Before a piece's notch is changed, as the answers don't name the piece. False where the same is still under way.
struct AskedNotch {
    uint32_t itemUid{}, kind{}, etchId{};  // no etching empties it
    bool operator==(const AskedNotch&) const = default;
};
bool askForNotch(const AskedNotch& notch);
// Whether the piece may be another than its details say, as an answer is still to come or was lost.
bool isNotchUnderWay(uint32_t itemUid);
// Notches count from 0; an etching of 0 leaves one empty.
void setEtching(uint32_t itemUid, uint32_t notch, uint32_t etchId);
inline Protocol::Packet_S2C_EtchedHouseAutoUpgrade s_etchedHouseAutoUpgrade;
inline Protocol::Packet_S2C_EtchedHouseStampCombine s_etchedHouseStampCombine;
inline Protocol::Packet_S2C_EtchedHouseStampDegrade s_etchedHouseStampDegrade;

}  // namespace GlobelValue
