/*
 * Lays out the panel that the account forms share and supplies their common steps. A derived form
 * creates its fields and assigns them to `m_account` and `m_password` before it calls
 * `takeAccount`, which reads both. `remember` stores what `takeAccount` has copied, so it has to
 * come later.
 */
#include "login/older/AccountForm.h"

#include "app/CCGameSysTools.h"
#include "state/Identity.h"
#include "web/requests.h"

AccountForm::AccountForm(const Pictures& pictures, Callback<CCObject*> act, Callback<CCObject*> goToOther) {
    addForm();
    const float centre = middle(m_panel).x;
    addSpriteFrame(m_panel, pictures.title, at(centre, 45));
    addPictureBtn(m_menu, "c57", pictures.action, at(centre, 328), std::move(act));
    addTextBtn(m_menu, {0, {pictures.other, pictures.other}, "", at(519, 365)}, std::move(goToOther));
    addAlert(at(centre, 298));
}
MyText* AccountForm::addField(const char* caption, float down, MyText::Kind kind) {
    addSpriteFrame(m_panel, caption, at(186, down));
    return addText("UI/a/a187.png", at(403, down), kind);
}

bool AccountForm::takeAccount() {
    constexpr size_t longest = 20;
    m_name = CCDataTools::trim(m_account->typed());
    m_secret = CCDataTools::trim(m_password->typed());
    // The first fault found decides the message. The limit counts bytes after trimming, so 20 pass
    // this test and 21 fail.
    const char* fault = m_name.empty() || m_name.size() > longest       ? "user.alert34"
                        : m_secret.empty() || m_secret.size() > longest ? "user.alert35"
                        : !CCGameSysTools::isUserNameRight(m_name)      ? "user.alert32"
                        : !CCGameSysTools::isPassWordRight(m_secret)    ? "user.alert33"
                                                                        : nullptr;
    if (fault) tell(game_str(fault), WrappedInBox, 55);
    return !fault;
}
void AccountForm::remember() const {
    Identity::use(m_name, m_secret);
    GameUserData::s_loginType = GameUserData::OwnAccount;
    Identity::store();
}
// Sends through `m_http`, so the caller sets the credentials there beforehand, as
// `DLogin::toLogin` does.
void AccountForm::bindLogin(const std::string& serverId, const std::string& loginName, UserHttp::Then then) const {
    m_http.httpPut(compose("/rest/server/%s?agent=%s", serverId, G::current_chanel_flag),
                   compose("login_name=%s", loginName), std::move(then));
}
