/*
 * Registers an account by name and password, and links the login form with the registration by
 * phone. Moving to another form goes through `handOver`, and a finished registration passes
 * through `registered` to the shared `waitRegisterRes`.
 */
#include "login/accounts/CCRegisterDialog.h"

#include "login/accounts/CCLoginAccountDialog.h"
#include "login/accounts/CCMobileRegisterDialog.h"
#include "login/road/LoginRoad.h"

static const Opens<CCRegisterDialog> NAMELESS;

CCRegisterDialog::CCRegisterDialog() {
    m_name = addField("newlogin.text1", row(310), 20);
    m_password = addField("newlogin.text2", row(240), 16, Password);
    m_repeated = addField("newlogin.text3", row(170), 16, Password);
    addTextBtn(m_menu, {0, "c249", "newlogin.back", {175, 377}, Straw, 28, {0, -5}},
               [this] { handOver<CCLoginAccountDialog>(); });
    addTextBtn(m_menu, {0, "c248", "newlogin.registeraccount", {400, 83}, Straw, 28, {-3, -5}}, [this] {
        registerAccount({this, &CCRegisterDialog::registered});
    })->setScale(0.8f);
}
void CCRegisterDialog::menuMobilCallback() { handOver<CCMobileRegisterDialog>(); }
void CCRegisterDialog::menuOtherCallback(int platform) {
    // `handOver` returns the new login form, and the platform login is started on that form, not
    // on this one.
    handOver<CCLoginAccountDialog>()->menuOtherLoginCallback(platform);
}

void CCRegisterDialog::registered(bool succeeded, int32_t code) {
    // Only a success is reported, while both outcomes go on to `waitRegisterRes`.
    if (succeeded) LoginRoad::reportAccount();
    waitRegisterRes(succeeded, code);
}
