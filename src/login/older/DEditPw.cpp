/*
 * Checks three password fields, sends the change to the web server and keeps the new password if
 * the server agrees. `change` stops at the first failed check with a message and sends nothing.
 * The answer arrives in `changed`, which leaves the form open in either case, and closing it leads
 * back to the account panel.
 */
#include "login/older/DEditPw.h"

#include "app/CCGameSysTools.h"
#include "login/older/DLogin.h"
#include "login/road/CCGameLoginManager.h"
#include "state/Identity.h"
#include "ui/CCProgress.h"
#include "web/requests.h"

static const Opens<DEditPw> NAMELESS;

DEditPw::DEditPw() {
    addForm();
    const float centre = middle(m_panel).x;
    addSpriteFrame(m_panel, "d429.png", at(centre, 45));
    const auto addField = [this](const char* caption, float down) {
        addSpriteFrame(m_panel, caption, at(223, down), RightMiddle);
        return addText("UI/a/a187.png", at(393, down), MyText::Password);
    };
    m_old = addField("d432.png", 111);
    m_new = addField("d434.png", 171);
    m_repeated = addField("d433.png", 231);
    addPictureBtn(m_menu, "c57", "d425.png", at(centre, 328), [this] { change(); });
    addAlert(at(centre, 298));
}

void DEditPw::change() {
    // All three fields must pass this check before the more specific messages for empty or unequal
    // fields are reached.
    for (const MyText* field : {m_old, m_new, m_repeated})
        if (!CCGameSysTools::isPassWordRight(field->typed())) return tell(game_str("user.alert33"), WrappedInBox, 55);
    if (m_old->typed().empty()) return setAlert("user.alert6");
    if (m_new->typed().empty() || m_repeated->typed().empty()) return setAlert("user.alert7");
    if (m_new->typed() != m_repeated->typed()) return setAlert("user.alert8");
    const std::string account = CCGameSysTools::getInfo("getVornId");
    // Kept for `changed`, which must store the password that was sent, whatever the field holds by
    // then.
    m_sent = m_new->typed();
    CCProgress::openProgress();
    UserHttp http;
    // The old password serves as the credentials of the request and is also sent in its body.
    http.setBasic(account, m_old->typed());
    http.httpPut(compose("/rest/player/%s?agent=%s", account, G::current_chanel_flag),
                 compose("password=%s&oldpwd=%s", m_sent, m_old->typed()), {this, &DEditPw::changed});
}
void DEditPw::changed(int32_t code, const std::string&) {
    CCProgress::closeProgress();
    if (code != UserHttp::Done) return setAlert("user.alert9");
    // Runs after success only, so a refused change leaves the remembered password as it was.
    Identity::use(GameUserData::s_vornId, m_sent);
    loginManager().setVornpwd();
    for (MyText* field : {m_old, m_new, m_repeated}) field->fill("");
    setAlert("user.alert10");
}
void DEditPw::menuCloseCallback(CCObject*) {
    DLogin::showAccount();
    removeFromParent();
}
