// Floating lines that tell what a battle has brought.
#pragma once

namespace Protocol {
struct Packet_S2C_BattleDropedInfo;
}

namespace BattleGains {
void show(int merit, int kind, int id);  // with a further gain; 0 for none
void show(const Protocol::Packet_S2C_BattleDropedInfo& drop, bool isHard);
}  // namespace BattleGains
