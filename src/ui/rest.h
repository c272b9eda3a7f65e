// Disables a button until its request has been answered or refused, or for half a minute if the server doesn't react.
// If the button should stay disabled, disable it again in the callback, which runs afterwards.
//     request(Packet_C2S_FireSuperMember{id}, {S_2_C_FIRE_SUPER_MEMBER}, &CCCountryWar::fired, Quietly);
//     rest(m_fire, S_2_C_FIRE_SUPER_MEMBER);
#pragma once
#include <cstdint>

class CCMenuItem;

void rest(CCMenuItem* button, uint32_t reply);
