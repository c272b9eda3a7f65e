#include "net/messages/server.h"

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "state/GlobelValue.h"
#include "state/server.h"

static void peer_state(const Protocol::Packet_S2C_PeerState& peer) {
    const std::string id = peer.serverId.str(), name = peer.serverName.str(), address = peer.reportAddress.str();
    G::gameServerNames[id] = name;
    G::gameServerAddress[id] = address;
    if (peer.kind == 3) G::gameServerCorpsBattleAddress = address;
    debugLog("peerState.serverId=%s", id.c_str());
    debugLog("peerState.serverName=%s", name.c_str());
    debugLog("peerState.report_address=%s", address.c_str());
}

static const Handlers NAMELESS{unmarked(take<peer_state>(S_2_C_PEER_STATE))};
static const Until NAMELESS(EachLogin, G::gameServerNames, G::gameServerAddress);
