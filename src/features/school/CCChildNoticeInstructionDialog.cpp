/*
 * Hands two callbacks to buildWith: one fills the page with a title and a single paragraph, the
 * other closes the dialog.
 */
#include "features/school/CCChildNoticeInstructionDialog.h"

#include "ui/HelpText.h"

static const Opens<CCChildNoticeInstructionDialog> NAMELESS{[] { CCChildNoticeInstructionDialog::addDialogToScene(); }};

void CCChildNoticeInstructionDialog::OnInit() {
    const auto build = [this] {
        addHelp(*this, {.titleKey = "generalsoul.instruction2"},
                {.paragraphs = {game_str("wifeandson.childNotice.instruction")}});
    };
    buildWith({"UI/a/a654.png"}, build, [this] { Close(); });
}
