#pragma once
#include "net/messages/etchings.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EtchedHouseBrand etchedHouseBrand;  // never read
inline Protocol::Packet_S2C_EtchedHouseMix etchedHouseMix;      // never read
// The player has removed an etching from a piece of equipment. This is the notch in which it was.
inline Protocol::Packet_S2C_EtchedHouseUnBrand etchedHouseUnBrand;
inline std::vector<Protocol::EtchedInfo> etchedsStorageAll;  // all etchings that the player owns
// A change of the etching in a notch of a piece of equipment. Pass it to `askForNotch` before you send the request.
// Otherwise the game won't change the piece when the reply arrives. If `askForNotch` returns false, the same request is
// still unanswered.
struct AskedNotch {
    uint32_t itemUid{}, kind{}, etchId{};  // `etchId` 0 empties the notch
    bool operator==(const AskedNotch&) const = default;
};
bool askForNotch(const AskedNotch& notch);
// True if the details of the piece may be outdated, because a reply hasn't arrived yet or was lost.
bool isNotchUnderWay(uint32_t itemUid);
// Changes the piece for which the game has sent this request. Call it when the server has accepted the request.
void changeNotch(uint32_t kind, uint32_t etchId);
// The first notch is 0. `etchId` 0 empties the notch.
void setEtching(uint32_t itemUid, uint32_t notch, uint32_t etchId);
inline Protocol::Packet_S2C_EtchedHouseAutoUpgrade s_etchedHouseAutoUpgrade;    // never read
inline Protocol::Packet_S2C_EtchedHouseStampCombine s_etchedHouseStampCombine;  // never read
inline Protocol::Packet_S2C_EtchedHouseStampDegrade s_etchedHouseStampDegrade;  // never read

}  // namespace GlobelValue
