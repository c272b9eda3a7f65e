/*
 * Binds a guest's role to an account in two steps: first the account is registered or logged in,
 * then `bindPlayer` of the base class makes the bond. The two dialogs differ in the first step and
 * in the message that `bindFault` supplies. Each has a button that replaces it with the other, so
 * only one of the pair stays open after a switch.
 */
#include "login/accounts/CCLoginBindDialog.h"

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "login/road/CCGameLoginManager.h"
#include "ui/CCProgress.h"

using User = GameUserData;

static const Opens<CCLoginBindDialog> NAMELESS;
static const Opens<CCBindOldAccountDialog> NAMELESS;

CCLoginBindDialog::CCLoginBindDialog() : BindDialog("d798.png") {
    addLabel(this, game_str("accountmanager.noticebind"), {400, 375}, {204, 255, 0}, 18);
    addNewAccountFields();
    addPictureBtn(m_menu, "c61", "d440.png", {400, 115}, [this] {
        registerAccount({this, &CCLoginBindDialog::waitRegisterRes});
    });
    addTextBtn(m_menu, {0, {"d439.png", "d439.png"}, "", {625, 115}}, [this] { switchTo<CCBindOldAccountDialog>(); });
}
void CCLoginBindDialog::waitRegisterRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    // The account exists from here on, even if the binding that follows fails.
    if (succeeded) return bindPlayer();
    tellRegisterFault(code);
}
const char* CCLoginBindDialog::bindFault() const {
    // The message depends on how the guest logged in; a login type without its own case gets the
    // general `error2`.
    switch (User::s_loginType) {
        case User::Messenger: return "accountmanager.bind.error3";
        case User::Microblog: return "accountmanager.bind.error4";
        case User::SecondMessenger: return "accountmanager.bind.error9";
        default: return "accountmanager.bind.error2";
    }
}
void CCLoginBindDialog::waitOtherSdkLogin(float) {
    // Polls the outside platform and returns until its login has ended.
    if (!CCGameSysTools::isTrue("getIsPeltoLoginEnd")) return;
    unschedule(&CCLoginBindDialog::waitOtherSdkLogin);
    // The account name and the token go into shared fields before the request starts. The answer
    // arrives in `waitChangeNameRes`, which the base class provides.
    User::s_tempAccname = CCGameSysTools::getInfo("getNickName");
    User::s_loginToken = Settings::get("platform_password");
    loginManager().bindGame_http({this, &CCLoginBindDialog::waitChangeNameRes});
}

CCBindOldAccountDialog::CCBindOldAccountDialog() : BindDialog("d463.png") {
    m_name = addField("newlogin.vornpass", {{180, 325}, {470, 320}, {278, 322}, {274, 308}}, 20);
    m_password = addField("newlogin.password", {{180, 250}, {470, 245}, {278, 242}, {274, 220}}, 16, Password);
    addPictureBtn(m_menu, "c61", "d442.png", {400, 140}, [this] {
        logIn({this, &CCBindOldAccountDialog::waitLoginRes});
    });
    addTextBtn(m_menu, {0, {"d438.png", "d438.png"}, "", {625, 140}}, [this] { switchTo<CCLoginBindDialog>(); });
}
void CCBindOldAccountDialog::waitLoginRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    if (succeeded) return bindPlayer();
    // After a failed login this dialog is removed by the callback that goes with the message.
    tellLoginFault(code, [this] { removeFromParent(); });
}
