#include "features/school/CCChildNoticeInstructionDialog.h"

#include "ui/HelpText.h"

static const Opens<CCChildNoticeInstructionDialog> NAMELESS{[] { CCChildNoticeInstructionDialog::addDialogToScene(); }};

void CCChildNoticeInstructionDialog::OnInit() {
    const auto build = [this] {
        addHelp(*this, {.panel = "UI/a/a654.png", .titleKey = "generalsoul.instruction2", .close = {768, 423}},
                {.view = {40, 60, 725, 340},
                 .paragraphs = {game_str("wifeandson.childNotice.instruction")},
                 .at = {30, 10},
                 .width = 705});
    };
    buildWith({"UI/a/a654.png"}, build, [this] { Close(); });
}
