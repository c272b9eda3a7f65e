// What lies over the fields of both wars.
#pragma once
#include "ui/Dialog.h"

void addInspireButtons(Widgets& screen, CCMenu* menu, int plainTag, int goldTag);

// The best ten, and the player below them.
struct RankLine {
    std::string value, name;
    int country;
};
void addRankLines(Widgets& screen, CCNode* board, const std::vector<RankLine>& lines, int64_t ownRank,
                  const std::string& ownValue);

// All of a dialog whose lines replay a fight. It follows what `fights` answers.
struct FightLine {
    bool operator==(const FightLine&) const = default;
    std::string text;
    uint64_t reportId;
    std::string host;
};
void showFights(Dialog* dialog, std::vector<FightLine> (*fights)());
