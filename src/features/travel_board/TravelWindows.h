// Windows of the board game that inform the player: about a person, the rewards for a lap, the rules, and battles.
#pragma once
#include "ui/Dialog.h"

// Shows a person whom the traveller meets.
class showLayer2 : public Dialog {
public:
    showLayer2(const std::string& iconPath, const std::string& name, const std::string& words);
};

// Lists the rewards for a lap.
class CTravelOverResult : public Dialog {
public:
    explicit CTravelOverResult(const std::vector<std::string>& lines);
};

// Shows the rules, or the list of battles for black inns.
class CTravelPromptLayer : public Dialog {
public:
    struct Line {
        std::string text, reportId;  // if `reportId` isn't empty, the line has a button that replays the battle
    };
    CTravelPromptLayer(const std::string& title, const std::vector<Line>& lines);
};
