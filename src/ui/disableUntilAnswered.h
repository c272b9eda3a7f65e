// Disables a button until its request has been answered or refused, but for at most half a minute:
//     request(Packet_C2S_KickPlayer{cityId, owner}, {S_2_C_KICK_PLAYER}, &CAreaDialog::kicked, Quietly);
//     disableUntilAnswered(m_buttons[Kick], S_2_C_KICK_PLAYER);
// If the button should stay disabled, disable it again in the request's callback.
#pragma once
#include <cstdint>

class CCMenuItem;

void disableUntilAnswered(CCMenuItem* button, uint32_t reply);
