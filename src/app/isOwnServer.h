// The own server has two texts, an id and a name. Records with room for 48 bytes may know it by either; the shorter
// ones carry the id.
#pragma once
#include "app/GlobelValue.h"
#include "net/messages/server.h"

inline bool isOwnServer(const std::string& server) {
    const auto& [id, name] = G::localServerId;
    return server == id || server == name;
}
