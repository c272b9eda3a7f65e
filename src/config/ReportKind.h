// The kinds of battle reports. Chat lines, letters and links contain these numbers.
#pragma once

namespace ReportKind {
enum Kind {
    Battle = 6,
    GroupBattle,
    Duel,
    Arena = 27,  // a duel and the battle after it, with a link to both
    NewerGroupBattle
};
constexpr bool includes(int type) {
    return (type >= Battle && type <= Duel) || type == Arena || type == NewerGroupBattle;
}
}  // namespace ReportKind
