#pragma once
#include "app/GlobelValue.h"
#include "net/messages/generals.h"

// Returns the general's record, or null if the game has none. Store the id, not the pointer: the next message may delete
// the general.
inline Protocol::SGeneralInfo* ownGeneral(uint32_t generalId) {
    const auto found = G::generalMap.find(generalId);
    return found == G::generalMap.end() ? nullptr : &found->second;
}
