/*
 * Registers a phone number in two stages that share one timer of 60 seconds. `menuMobilCallback`
 * requests the code and starts the timer, and a polling method records in `m_isCodeSent` whether
 * the code went out. `menuCallback` then accepts the form only after that success and while the
 * timer still runs.
 */
#include "login/accounts/CCMobileRegisterDialog.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "login/accounts/CCLoginAccountDialog.h"
#include "login/road/CCGameLoginManager.h"
#include "state/PlayerQueries.h"
#include "state/profile.h"
#include "ui/CCProgress.h"
#include "ui/TextFieldTTFDefaultTest.h"

static const Opens<CCMobileRegisterDialog> NAMELESS;

CCMobileRegisterDialog::CCMobileRegisterDialog() {
    m_name = addField("newlogin.text4", row(380), 16, Digits);
    m_code = addField("newlogin.text5", row(310), 6, Digits);
    m_password = addField("newlogin.text2", row(240), 16, Password);
    m_repeated = addField("newlogin.text3", row(170), 16, Password);
    addTextBtn(m_menu, {0, "c249", "newlogin.back", {175, 82}, Straw, 28, {0, -5}},
               [this] { handOver<CCLoginAccountDialog>(); });
    addTextBtn(m_menu, {0, "c249", "newlogin.text6", {625, 82}, Straw, 28, {0, -5}},
               {this, &CCMobileRegisterDialog::menuMobilCallback});
    addTextBtn(m_menu, {0, "c248", "newlogin.registeraccount", {400, 83}, Straw, 28, {-3, -5}},
               {this, &CCMobileRegisterDialog::menuCallback})
        ->setScale(0.8f);
}

static std::string trimField(TextFieldTTFDefaultTest* digits) {
    // The trimmed text is written back, so the field shows exactly what is sent.
    digits->setText(CCDataTools::trim(digits->getText()));
    return digits->getText();
}

void CCMobileRegisterDialog::menuMobilCallback() {
    const std::string phone = trimField(m_name);
    if (phone.empty()) return tell(game_str("newlogin.error.text3"), OneLine, 60);
    // While the timer runs, the last code can still be entered and no new one is requested. At 0
    // this is reversed: `menuCallback` refuses the code, and a new one can be requested.
    if (getCaptchaCDtime() > 0) return toast(game_str("newlogin.error.text7"), Red);
    // Both flags are reset before the request. A response flag left from an earlier request would
    // end the polling at once, with the old status.
    m_isCodeSent = CCGameHttp::s_MobileResponse = false;
    if (!CCGameHttp::sharedGameHttp()->getPhoneCaptcha(phone)) return refuse("newlogin.error.text6");
    // Reached only when the request could be started, so a failure above does not make the player
    // wait for a new attempt.
    G::s_mobileBindTimeCountBegin.start(60);
    schedule(&CCMobileRegisterDialog::waitGetBindPhoneCaptcha);
}
void CCMobileRegisterDialog::waitGetBindPhoneCaptcha(float) {
    if (!CCGameHttp::s_MobileResponse) return;
    unschedule(&CCMobileRegisterDialog::waitGetBindPhoneCaptcha);
    // Status 0 means that the code was sent; any other value leaves the form locked.
    m_isCodeSent = CCGameHttp::s_MobileStatus == 0;
    if (!m_isCodeSent) refuse("newlogin.error.text6");
}

void CCMobileRegisterDialog::menuCallback() {
    const std::string phone = trimField(m_name), code = trimField(m_code), password = typed(m_password);
    if (!m_isCodeSent) return tell(game_str("newlogin.error.text5"), OneLine, 60);
    if (getCaptchaCDtime() == 0) return refuse("newlogin.error.text9");
    if (phone.empty()) return tell(game_str("newlogin.error.text3"), OneLine, 60);
    if (code.empty()) return tell(game_str("newlogin.error.text1"), OneLine, 60);
    if (refusesPassword(password, typed(m_repeated))) return;
    // The account and the code are put in place before the request, which itself receives nothing
    // but the callback.
    use(phone, password);
    GameUserData::s_mobileCode = code;
    CCProgress::openProgress();
    CCGameLoginManager::sharedLoginManager()->mobileRegistGame({this, &CCMobileRegisterDialog::waitRegisterRes});
}
