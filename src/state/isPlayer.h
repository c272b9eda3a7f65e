#pragma once
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/GlobelValue.h"

// True if the text is the id or the name of the player's own server.
inline bool isOwnServer(const std::string& server) {
    const auto& [id, name] = G::localServerId;
    return server == id || server == name;
}

// True for the player himself. If a message is about several servers, pass the server, too. Otherwise a player with the
// same name on another server would match.
inline bool isPlayer(const Text<36>& name) { return name == G::accinfo.roleName; }
template <size_t N>
bool isPlayer(const Text<36>& name, const Text<N>& server) {
    return isPlayer(name) && isOwnServer(server.str());
}
template <size_t N>
bool isPlayer(uint64_t characterId, const Text<N>& server) {
    return characterId == G::charInfo.characterId && isOwnServer(server.str());
}
