/*
 * Puts the game widget, the socket error layer and the public chat over a map, the chat highest.
 */
#include "scenes/maps/MapScene.h"

#include "features/chat/CCPublicChatLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/CCSocketErrorLayer.h"

void MapScene::addOverlay() {
    addChild(make<CCGamePublicWidget>(false), 3, CCGamePublicWidget::Tag);
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCPublicChatLayer>(false, false), 48, 30);
}
