/*
 * Drops the map's pointers before the formations they point to, then requests new ones.
 */
#include "state/formations.h"

#include "net/send.h"
#include "state/GlobelValue.h"

void reloadFormations() {
    G::isloadFormationInfo = false;
    G::formations.clear();
    G::allFormationInfo.formations.clear();
    Protocol::send(Protocol::Packet_C2S_AllFormationInfo());
}
