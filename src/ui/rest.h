// A button that rests until the answer to its request is in, also where that is a refusal or, after half a minute,
// silence. A callback that wants it to stay disabled says so: it runs afterwards.
//     request(Packet_C2S_FireSuperMember{id}, {S_2_C_FIRE_SUPER_MEMBER}, &CCCountryWar::fired, Quietly);
//     rest(m_fire, S_2_C_FIRE_SUPER_MEMBER);
#pragma once
#include <cstdint>

class CCMenuItem;

void rest(CCMenuItem* button, uint32_t reply);
