#pragma once
#include <list>

#include "net/messages/mini_games.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_PlayJarHit jarHit;            // the jar that the player has hit last, and its prize
inline std::list<Protocol::PlayJarRecord> jarRecords;     // the last prizes that any players have won in the jar game
inline std::list<Protocol::PlayJarRecord> myJarRecords;   // the player's own last prizes in the jar game
inline Protocol::Packet_S2C_PlayJarBomb s_playJarBomb;    // unused
inline Protocol::Packet_S2C_PlayJarReset s_playJarReset;  // unused
inline Protocol::Packet_S2C_PlayJarInfo jarInfo;  // the jar games: hits that the player has left, and the broken jars

}  // namespace GlobelValue
