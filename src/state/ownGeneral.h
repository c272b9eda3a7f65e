#pragma once
#include <algorithm>

#include "net/messages/generals.h"
#include "state/GlobelValue.h"

// True if the player has hired the general.
inline bool isHired(uint32_t generalId) {
    return std::ranges::count(G::generalList, generalId, &Protocol::SGeneralInfo::generalId) > 0;
}
// Returns null if `G::generalMap` doesn't contain the general. The map can also contain generals that the player hasn't
// hired. Don't keep the pointer: a later message may delete the general.
inline Protocol::SGeneralInfo* ownGeneral(uint32_t generalId) {
    const auto found = G::generalMap.find(generalId);
    return found == G::generalMap.end() ? nullptr : &found->second;
}
