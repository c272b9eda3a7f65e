// Small questions that several screens put to the global state.
#pragma once
#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "net/messages/character.h"
#include "state/profile.h"

// How much more the player can take; below 0 where he has too much already.
inline int64_t silverRoom() {
    return CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury)) - int64_t(G::charInfo.silver);
}
inline int64_t foodRoom() {
    return CCDataUitls::getMaxFood(G::buildingLevel(Building::Granary)) - int64_t(G::charInfo.food);
}
inline int32_t soldierLimit() { return CCDataUitls::getMaxArmyCount(G::buildingLevel(Building::Barracks)); }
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
inline int getCaptchaCDtime() { return int(G::s_mobileBindTimeCountBegin.left()); }
