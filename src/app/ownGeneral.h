#pragma once
#include "app/GlobelValue.h"
#include "net/messages/generals.h"

// Null where he is not in the player's service. The next message may take him away: a screen keeps the id.
inline Protocol::SGeneralInfo* ownGeneral(uint32_t generalId) {
    const auto found = G::generalMap.find(generalId);
    return found == G::generalMap.end() ? nullptr : &found->second;
}
