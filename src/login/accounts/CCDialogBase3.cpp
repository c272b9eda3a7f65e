/*
 * Gives the derived account dialogs a common frame and a menu above it, and on request the three
 * fields for a new account. Derived constructors rely on `m_menu`, which is ready before their own
 * code runs.
 */
#include "login/accounts/CCDialogBase3.h"

#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"

CCDialogBase3::CCDialogBase3() {
    setTag(100);
    m_panel = LoginRoad::addFrame(this);
    m_menu = add(this, make<MyMenu>(), {}, 1);
}
void CCDialogBase3::addNewAccountFields() {
    m_name = addField("newlogin.text1", {{130, 325}, {470, 320}, {278, 323}, {274, 300}, LeftMiddle}, 20);
    m_password = addField("newlogin.text2", {{130, 255}, {470, 250}, {278, 250}, {274, 230}, LeftMiddle}, 16, Password);
    m_repeated = addField("newlogin.text3", {{130, 185}, {470, 180}, {278, 180}, {284, 160}, LeftMiddle}, 16, Password);
}
void CCDialogBase3::otherLoginEnded() {
    // The progress display may be absent, hence the check. The dialog is hidden, not removed, so
    // the object continues to exist.
    if (CCProgress* progress = CCProgress::getProgress()) progress->setText("accountmanager.bind.error6");
    setVisible(false);
}
