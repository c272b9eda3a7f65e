// The content of a help dialog: a panel, a title, a close button and a scrolling text.
//
//     void CCCrossPlunderInstructionDialog::OnInit() {
//         PauseOpener();
//         addHelp(*this, {.titleKey = "crossplunder.instruction1"},
//                 {.paragraphs = {game_str("crossplunder.instruction2")}});
//     }
#pragma once
#include "ui/Dialog.h"

struct HelpFrame {
    enum Origin { OnScreen, OnPanel };

    const char* panel = "UI/a/a654.png";  // in the middle of the screen
    const char* titleKey;
    float titleDrop = 13;  // distance from the panel's upper edge
    ccColor3B titleColor = Sand;
    CCPoint close{768, 423};
    Origin closeOrigin = OnScreen;
};

struct HelpText {
    CCRect view{40, 60, 725, 340};  // the visible part of the text, in points of the 800×480 layout
    std::vector<std::string> paragraphs;
    CCPoint at{30, 10};  // upper left corner of the first paragraph in `m_content` (ui/CCDialogViewUiExt.h)
    float width = 705;   // the paragraphs wrap at this width
    ccColor3B color = White;
    float size = 16;
    float gap = 0;     // space between paragraphs
    float extra = 35;  // the scrolling content is at least this much higher than its paragraphs
};

void addHelp(Dialog& dialog, const HelpFrame& frame, HelpText text);
// Adds only the scrolling text, without the panel.
CCNode* addHelpText(CCNode* parent, HelpText text, int z = 1000);
