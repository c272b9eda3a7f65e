/*
 * Asks a question with a checkbox and two buttons, and stores the answer in two globals. Both
 * buttons end in `answer`, which reads the checkbox and then removes the dialog. Only consent
 * reaches the listener, which is null if the dialog is opened through `NAMELESS`.
 */
#include "web/CCDynamicDownloadDialog.h"

#include "state/web.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"

static const Opens<CCDynamicDownloadDialog> NAMELESS{[] { addToScene(make<CCDynamicDownloadDialog>(nullptr)); }};

CCDynamicDownloadDialog::CCDynamicDownloadDialog(OnOk* listener) : m_listener(listener) {
    addSprite(this, "UI/a/a386.png", {400, 240});
    addMultiLineLabel(this, game_str("dialog.dynamic.text4"), {370, 60}, {215, 315}, Cream, AlignLeft, 18, TopLeft);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    m_dontAskAgain = addCheckBox(*this, menu, {1, "c206", "", {260, 240}},
                                 [this] { tick(m_dontAskAgain, !isTicked(m_dontAskAgain)); });
    addLabel(this, game_str("dialog.dynamic.text1"), {280, 240}, Cream, AlignLeft, 18);
    addTextBtn(menu, {2, "c47", "dialog.dynamic.text2", {320, 190}}, {this, &CCDynamicDownloadDialog::menuOkCallback});
    addTextBtn(menu, {3, "c47", "dialog.dynamic.text3", {480, 190}},
               {this, &CCDynamicDownloadDialog::menuCloseCallback});
}

void CCDynamicDownloadDialog::answer(bool isAllowed) {
    // The checkbox counts for both buttons, so a ticked box also clears the flag after a refusal.
    G::isShowDownloadComfirm = !isTicked(m_dontAskAgain);
    G::isAllowedDownload = isAllowed;
    removeFromParent();
}
void CCDynamicDownloadDialog::menuOkCallback() {
    // The question opens by itself. Otherwise a tap that was meant for the map could agree to it.
    if (hasJustOpened(0.5)) return;
    // The listener runs before `answer`, so both globals still have their old values during
    // `onOk`.
    if (m_listener) m_listener->onOk(false);
    answer(true);
}
void CCDynamicDownloadDialog::menuCloseCallback(CCObject*) { answer(false); }
