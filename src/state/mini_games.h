#pragma once
#include <list>

#include "net/messages/mini_games.h"

namespace GlobelValue {

// Jar game: the jar that the player has broken last, and the prize that was in it.
inline Protocol::Packet_S2C_PlayJarHit jarHit;
inline std::list<Protocol::PlayJarRecord> jarRecords;     // jar game: the last prizes that all players have won
inline std::list<Protocol::PlayJarRecord> myJarRecords;   // jar game: the last prizes that the player himself has won
inline Protocol::Packet_S2C_PlayJarBomb s_playJarBomb;    // never read
inline Protocol::Packet_S2C_PlayJarReset s_playJarReset;  // never read
// Jar game: the free hits that the player has left, and the jars that he has already broken.
inline Protocol::Packet_S2C_PlayJarInfo jarInfo;

}  // namespace GlobelValue
