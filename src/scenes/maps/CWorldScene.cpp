/*
 * Shows the map first and then requests the data that CWorldLayer needs to reveal the cities.
 */
#include "scenes/maps/CWorldScene.h"

#include "net/messages/world.h"
#include "net/send.h"
#include "scenes/maps/CWorldLayer.h"

static const Opens<CWorldScene> NAMELESS{CWorldScene::enter};

CWorldScene::CWorldScene() {
    addChild(make<CWorldLayer>(this), 1, MapTag);
    addOverlay();
}
void CWorldScene::enter() {
    enterScene(make<CWorldScene>());
    Protocol::send(Protocol::Packet_C2S_WorldData{});
}
