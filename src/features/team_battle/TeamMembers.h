// The members of a team, and the table that shows them.
#pragma once
#include "net/messages/team_battle.h"
#include "ui/Widgets.h"

namespace TeamBattle {

using Member = Protocol::CorpsPlayerInfo;
using Members = std::vector<Member>;

// The places of the formation are numbered row by row, from the front.
inline constexpr int Columns = 5, Rows = 6, NoPlace = -1;
inline bool isPlace(int pos) { return pos >= 0 && pos < Columns * Rows; }
std::string rowNameOf(int pos);
// Returns the names of the column and the row, like "A-Row 1". Empty if `pos` isn't a place.
std::string GetPosDesc(int pos);

inline bool isSame(const auto& one, const auto& other) {
    return one.accId == other.accId && one.serverId == other.serverId;
}
// Returns this member's entry in the list, or null.
inline auto* entryOf(auto& members, const Member& member) {
    const auto entry = std::ranges::find_if(members, [&](const Member& other) { return isSame(member, other); });
    return entry == members.end() ? nullptr : &*entry;
}

CCSprite* addMemberPanel(Widgets& screen, CCNode* parent, CCPoint at);
// `row` is counted from 0.
CCSprite* addMemberRow(Widgets& screen, CCNode* parent, const Member& member, size_t row);

}  // namespace TeamBattle
