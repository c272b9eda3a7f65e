// Widgets that the city battle and the battle between servers share.
#pragma once
#include "ui/Dialog.h"

void addInspireButtons(Widgets& screen, CCMenu* menu, int plainTag, int goldTag);

// A line of a ranking. `addRankLines` shows the best players, and the player himself below them.
struct RankLine {
    std::string value, name;
    int country;
};
void addRankLines(Widgets& screen, CCNode* board, const std::vector<RankLine>& lines, int64_t ownRank,
                  const std::string& ownValue);

// A line in a list of fights. A tap on it replays the fight. `showFights` fills a dialog with the list, and rebuilds it
// when `fights` returns something else.
struct FightLine {
    bool operator==(const FightLine&) const = default;
    std::string text;
    uint64_t reportId;
    std::string host;
};
void showFights(Dialog* dialog, std::vector<FightLine> (*fights)());
