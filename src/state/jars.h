/*
 * Declares the jar game's results and prize lists without defining them; the definitions, and
 * `jarInfo`, are in `state/mini_games.h`.
 */
#pragma once
#include <list>

#include "net/messages/jars.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_PlayJarHit jarHit;
extern std::list<Protocol::PlayJarRecord> jarRecords;
extern std::list<Protocol::PlayJarRecord> myJarRecords;
extern Protocol::Packet_S2C_PlayJarBomb s_playJarBomb;
extern Protocol::Packet_S2C_PlayJarReset s_playJarReset;

}  // namespace GlobelValue
