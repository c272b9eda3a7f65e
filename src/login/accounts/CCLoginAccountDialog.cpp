/*
 * Takes a name and a password, logs in and goes on to the choice of a server. A login by another
 * route ends in `otherLoginEnded` and joins the same path there.
 */
#include "login/accounts/CCLoginAccountDialog.h"

#include "login/accounts/CCRegisterDialog.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"

static const Opens<CCLoginAccountDialog> NAMELESS;

CCLoginAccountDialog::CCLoginAccountDialog() {
    m_name = addField("newlogin.vornpass", {{180, 305}, {480, 300}, {288, 303}, {284, 280}}, 20);
    m_password = addField("newlogin.password", {{180, 230}, {480, 225}, {288, 223}, {284, 200}}, 30, Password);
    addTextBtn(m_menu, {0, "c249", "newlogin.back", {175, 377}, Straw, 28, {0, -5}},
               {this, &CCLoginAccountDialog::leave});
    addTextBtn(m_menu, {0, "c249", "newlogin.register", {625, 377}, Straw, 28, {0, -5}},
               [this] { handOver<CCRegisterDialog>(); });
    addTextBtn(m_menu, {0, "c248", "newlogin.entergame", {400, 155}, Straw, 28, {-3, -5}}, [this] {
        logIn({this, &CCLoginAccountDialog::waitLoginRes});
    });
}

void CCLoginAccountDialog::waitLoginRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    if (succeeded) return chooseServer();
    // Only the password is cleared, so the player need not type the name again.
    tellLoginFault(code, [this] { clear(m_password); });
}

void CCLoginAccountDialog::otherLoginEnded() {
    CCProgress::closeProgress();
    // A login from outside reports the account here, before the player goes on to choose a server.
    LoginRoad::reportAccount();
    chooseServer();
}
