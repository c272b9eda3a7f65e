// Shows what a battle has brought, in floating lines.
#pragma once

namespace Protocol {
struct Packet_S2C_BattleDropedInfo;
}

namespace BattleGains {
void show(int merit, int kind, int id);  // `kind` and `id` name a further reward; 0 for none
void show(const Protocol::Packet_S2C_BattleDropedInfo& drop, bool isHard);
}  // namespace BattleGains
