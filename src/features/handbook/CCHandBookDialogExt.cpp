/*
 * Hands the picture names to `buildWith` with two callbacks: one goes on to the handbook, the
 * other only closes this dialog.
 */
#include "features/handbook/CCHandBookDialogExt.h"

#include "features/handbook/CCHandBookDialog.h"

static const Opens<CCHandBookDialogExt> NAMELESS{[] { CCHandBookDialogExt::addDialogToScene(); }};

void CCHandBookDialogExt::OnInit() {
    // The list also covers pictures of the popularity list and the evaluation dialog, which are
    // opened from the handbook.
    buildWith({"UI/a/a814_1.png", "UI/a/a846.png", "UI/a/a113.png", "UI/a/a815_1.png", "UI/a/a821.png", "UI/a/a816.png",
               "UI/a/a817_2.png", "UI/a/a818.png", "UI/a/a819.png", "UI/a/a820.png", "UI/a/a820_3.png",
               "UI/a/a820_2.png", "UI/a/a820_4.png", "UI/a/a822_{1-3}.png", "UI/a/a817_1.png"},
              {this, &CCHandBookDialogExt::OnInitUI}, [this] { Close(); });
}
void CCHandBookDialogExt::OnInitUI() {
    CCHandBookDialog::addDialogToScene();
    Close();
}
