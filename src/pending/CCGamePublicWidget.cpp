#include "hud/CCGamePublicWidget.h"

#include "app/GlobelValue.h"
#include "net/messages/generals.h"
#include "net/send.h"

// Dialogs that are opened from it find the player's generals.
CCGamePublicWidget::CCGamePublicWidget(bool) {
    if (!GlobelValue::isloadGenerals) Protocol::send(Protocol::Packet_C2S_AllGeneralInfo());
}
void CCGamePublicWidget::updateMenuBar1() {}
