// The whole of a dialog that explains a feature: a panel, its title, its close button and a text that scrolls.
//
//     void CCCrossPlunderInstructionDialog::OnInit() {
//         PauseOpener();
//         addHelp(*this, {.titleKey = "crossplunder.instruction1"},
//                 {.paragraphs = {game_str("crossplunder.instruction2")}});
//     }
//
// Without other places it fills the screen.
#pragma once
#include "ui/Dialog.h"

struct HelpFrame {
    enum Origin { OnScreen, OnPanel };

    const char* panel = "UI/a/a654.png";  // in the middle of the screen
    const char* titleKey;
    float titleDrop = 13;  // from the panel's upper edge
    ccColor3B titleColor = Sand;
    CCPoint close{768, 423};
    Origin closeOrigin = OnScreen;
};

struct HelpText {
    CCRect view{40, 60, 725, 340};  // on the screen
    std::vector<std::string> paragraphs;
    CCPoint at{30, 10};  // the upper left corner of the first, in the content of the list
    float width = 705;   // at which they wrap
    ccColor3B color = White;
    float size = 16;
    float gap = 0;     // between them
    float extra = 35;  // by which the content is higher than they are
};

void addHelp(Dialog& dialog, const HelpFrame& frame, HelpText text);
// The scrolling text alone.
CCNode* addHelpText(CCNode* parent, HelpText text, int z = 1000);
