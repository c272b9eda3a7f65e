#pragma once
#include "app/GlobelValue.h"
#include "net/messages/generals.h"

// Returns null if the player doesn't have this general. Don't keep the pointer: the next message may delete the
// general.
inline Protocol::SGeneralInfo* ownGeneral(uint32_t generalId) {
    const auto found = G::generalMap.find(generalId);
    return found == G::generalMap.end() ? nullptr : &found->second;
}
