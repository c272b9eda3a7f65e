#pragma once
#include <list>

#include "net/messages/mini_games.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_PlayJarHit jarHit;
inline std::list<Protocol::PlayJarRecord> jarRecords;
inline std::list<Protocol::PlayJarRecord> myJarRecords;
inline Protocol::Packet_S2C_PlayJarBomb s_playJarBomb;
inline Protocol::Packet_S2C_PlayJarReset s_playJarReset;
inline Protocol::Packet_S2C_PlayJarInfo jarInfo;

}  // namespace GlobelValue
