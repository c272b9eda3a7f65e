/*
 * Shows the stable's help text in a scrolling view on a titled panel with a close button, all of
 * it described by the two settings passed to addHelp.
 */
#include "features/horses/HorseHelpDialog.h"

#include "ui/HelpText.h"

static const Opens<HorseHelpDialog> NAMELESS{[] { HorseHelpDialog::addDialogToScene(); }};

void HorseHelpDialog::OnInit() {
    addHelp(
        *this,
        {.panel = "UI/a/a158.png",
         .titleKey = "horse.info.text27",
         .titleDrop = 20,
         .titleColor = {250, 253, 179},
         .close = {595, 380},
         .closeOrigin = HelpFrame::OnPanel},
        {.view = {110, 60, 580, 340}, .paragraphs = {game_str("horse.info.text28")}, .at = {110, 10}, .width = 705});
}
