// The rules of the soul beasts.
#pragma once
#include "ui/CCDialogUiExt.h"
#include "ui/HelpText.h"

class CCNewGeneralSoulInstructionDialog : public CCDialogUiExt<CCNewGeneralSoulInstructionDialog> {
    void OnInit() override {
        PauseOpener();
        addHelp(*this, {.panel = "UI/a/a654.png", .titleKey = "generalsoul.instruction2", .close = {768, 423}},
                {.view = {40, 60, 725, 340},
                 .paragraphs = {game_str("generalsoul.instruction1")},
                 .at = {30, 10},
                 .width = 705});
    }
};
