// Small questions that several screens put to the global state.
#pragma once
#include <algorithm>

#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/profile.h"

// How much more the storehouse takes; below 0 where it is overfull.
inline int64_t silverRoom() {
    constexpr int Storehouse = 1;
    return CCDataUitls::getMaxCoin(G::buildingLevel(Storehouse)) - int64_t(G::charInfo.silver);
}
inline uint8_t harvestsOfADay() {
    constexpr int autumn = 2;
    return G::gameTime.season == autumn ? 7 : 5;
}
// Empty for an unknown server.
inline std::string nameOfServer(const std::string& serverId) {
    const auto known = G::gameServerNames.find(serverId);
    return known == G::gameServerNames.end() ? "" : known->second;
}
// Where another server keeps its battle reports; empty for an unknown one.
inline std::string hostOfServer(const std::string& serverId) {
    const auto known = G::gameServerAddress.find(serverId);
    return known == G::gameServerAddress.end() ? "" : known->second;
}
// Seconds until another code may be sent to the player's phone.
inline int getCaptchaCDtime() {
    const int64_t begin = G::s_mobileBindTimeCountBegin;
    return begin ? int(std::max<int64_t>(begin + 60 - Clock::now(), 0)) : 0;
}
