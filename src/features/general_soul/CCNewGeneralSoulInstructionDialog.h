// Explains the rules of the soul beasts.
#pragma once
#include "ui/CCDialogUiExt.h"
#include "ui/HelpText.h"

class CCNewGeneralSoulInstructionDialog : public CCDialogUiExt<CCNewGeneralSoulInstructionDialog> {
    void OnInit() override {
        PauseOpener();
        addHelp(*this, {.titleKey = "generalsoul.instruction2"},
                {.paragraphs = {game_str("generalsoul.instruction1")}});
    }
};
