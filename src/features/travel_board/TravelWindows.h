// The windows of the board game that only want to be read.
#pragma once
#include "ui/Dialog.h"

// Somebody whom the traveller meets.
class showLayer2 : public Dialog {
public:
    showLayer2(const std::string& iconPath, const std::string& name, const std::string& words);
};

// What a lap has brought.
class CTravelOverResult : public Dialog {
public:
    explicit CTravelOverResult(const std::vector<std::string>& lines);
};

// The rules, or the battles for black inns.
class CTravelPromptLayer : public Dialog {
public:
    struct Line {
        std::string text, reportId;  // with a report it has a button that replays it
    };
    CTravelPromptLayer(const std::string& title, const std::vector<Line>& lines);
};
