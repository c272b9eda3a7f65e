// Logins of other editions. They ask the Java application who has logged in.
#include "app/CCGameSysTools.h"
#include "login/accounts/CCLoginAccountDialog.h"
#include "ui/CCProgress.h"

namespace Tools = CCGameSysTools;
using User = GameUserData;

void CCLoginAccountDialog::waitAutoClickDorlim(float) { menuOtherLoginCallback(4); }
void CCLoginAccountDialog::menuFacebookCallback() {
    Tools::setInfo("faceBookLogin", "__");
    CCProgress::openProgress();
    // The login runs in the Java application and has no callback into this class, so its end is
    // found by polling.
    schedule(&CCLoginAccountDialog::waitFaceBookloginRes);
}
void CCLoginAccountDialog::menuJapanMultiCallback() {
    CCProgress::openProgress();
    Tools::callFunctionReturnVoid("Kep_Vorn", "getWebLoginAccount");
    schedule(&CCLoginAccountDialog::waitJapanMultiloginRes);
}

void CCLoginAccountDialog::takePlatformAccount(const std::string& name) {
    // The name and the password must be in use before `chooseServer` continues with this account.
    use(name, Tools::useJavaMethod("getAccpwd"));
    CCProgress::closeProgress();
    chooseServer();
}
void CCLoginAccountDialog::waitFaceBookloginRes(float) {
    if (!Tools::isTrue("getIsLoginEnd")) return;
    // Stops the polling first; otherwise the account would be taken again at the next tick.
    unschedule(&CCLoginAccountDialog::waitFaceBookloginRes);
    const std::string account = Tools::getInfo("getAccountInfo");
    // The Java side learns the name before `takePlatformAccount` asks it for the password.
    Tools::useJavaMethod("setAccname", account);
    takePlatformAccount(account);
}
void CCLoginAccountDialog::waitJapanMultiloginRes(float) {
    if (!Tools::isTrue("getIsLoginEnd")) return;
    unschedule(&CCLoginAccountDialog::waitJapanMultiloginRes);
    takePlatformAccount(Tools::useJavaMethod("getAccname"));
}
// Waits for a login through a social network. A text in `s_errorMsg` means that the login has failed.
void CCLoginAccountDialog::taiwanScheduel(float) {
    // Either sign ends the wait: the flag or an error text. If both are set, the error text
    // decides, and no account is taken.
    if (!User::s_taiwanfaced && User::s_errorMsg.empty()) return;
    unschedule(&CCLoginAccountDialog::taiwanScheduel);
    if (User::s_errorMsg.empty()) return takePlatformAccount(Tools::useJavaMethod("getAccname"));
    CCProgress::closeProgress();
    // The exchange empties the shared text while passing it on. If it stayed, the next attempt
    // would end at once with the old message.
    tell(std::exchange(User::s_errorMsg, ""));
}
