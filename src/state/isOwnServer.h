// True if the text is the id or the name of the player's own server.
#pragma once
#include "net/messages/server.h"
#include "state/GlobelValue.h"

inline bool isOwnServer(const std::string& server) {
    const auto& [id, name] = G::localServerId;
    return server == id || server == name;
}
