// Small functions that read the game's state, for use in several screens.
#pragma once
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/profile.h"
#include "state/Season.h"

// Return how much more silver or food the player can store. Negative if he already has more than fits.
inline int64_t silverRoom() {
    return CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury)) - int64_t(G::charInfo.silver);
}
inline int64_t foodRoom() {
    return CCDataUitls::getMaxFood(G::buildingLevel(Building::Granary)) - int64_t(G::charInfo.food);
}
inline bool isStoreFull() { return G::charInfo.storageUsed >= G::charInfo.storageSize; }
inline int32_t soldierLimit() { return CCDataUitls::getMaxArmyCount(G::buildingLevel(Building::Barracks)); }
inline uint8_t harvestsOfADay() { return G::gameTime.season == Season::Autumn ? 7 : 5; }
// Empty if the server is unknown.
inline std::string nameOfServer(const std::string& serverId) {
    const auto known = G::gameServerNames.find(serverId);
    return known == G::gameServerNames.end() ? "" : known->second;
}
// The address from which a server's battle reports can be loaded. Empty if the server is unknown.
inline std::string hostOfServer(const std::string& serverId) {
    const auto known = G::gameServerAddress.find(serverId);
    return known == G::gameServerAddress.end() ? "" : known->second;
}
// Seconds until the player can request another code by text message.
inline int getCaptchaCDtime() { return int(G::s_mobileBindTimeCountBegin.left()); }
