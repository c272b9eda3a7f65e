/*
 * Asks for the old password and twice for the new one, and has the server make the change.
 * `menuCallback` checks the input and sends the request; `waitLoginRes` stores the new password
 * after a success or empties the fields after a failure. Closing the dialog leads back to the
 * account manager.
 */
#include "login/accounts/CCExchangePasswordsDialog.h"

#include "login/accounts/CCAccountManagerDialog.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "state/Identity.h"
#include "ui/CCProgress.h"

using User = GameUserData;

static const Opens<CCExchangePasswordsDialog> NAMELESS;

CCExchangePasswordsDialog::CCExchangePasswordsDialog() {
    m_boxOrder = 50;
    m_panel = LoginRoad::addFrame(this);
    m_menu = add(this, make<MyMenu>(), {}, 1);
    addSpriteFrame(m_panel, "d429.png", {middle(m_panel).x, m_panel->getContentSize().height - 100});
    addSpriteFrame(this, "d432.png", {170, 340});
    addSpriteFrame(this, "d434.png", {170, 265});
    addSpriteFrame(this, "d433.png", {170, 190});
    for (const float y : {335, 265, 195}) addSprite(this, "UI/a/a417.png", {460, y});
    m_old = addInput({268, 335}, {264, 315}, 20, Password);
    m_password = addInput({268, 265}, {264, 245}, 16, Password);
    m_repeated = addInput({268, 195}, {274, 175}, 16, Password);
    addPictureBtn(m_menu, "c61", "d425.png", {400, 100}, {this, &CCExchangePasswordsDialog::menuCallback});
}

void CCExchangePasswordsDialog::menuCallback() {
    const std::string old = typed(m_old);
    // Kept in a member because the answer arrives after this method has returned, and the text in
    // the field may have changed by then.
    m_new = typed(m_password);
    // An old password of 5 bytes is refused without a request; one of 6 goes on to the next check.
    if (old.size() < 6) return tell(game_str("newlogin.login.text2"), OneLine, 50);
    if (refusesPassword(m_new, typed(m_repeated), {this, &CCExchangePasswordsDialog::clearAll})) return;
    CCProgress::openProgress();
    CCGameLoginManager::sharedLoginManager()->modifyAccPwd(User::s_vornId, old, m_new,
                                                           {this, &CCExchangePasswordsDialog::waitLoginRes});
}
void CCExchangePasswordsDialog::waitLoginRes(bool succeeded, int32_t) {
    CCProgress::closeProgress();
    if (!succeeded)
        return tell(game_str("accountmanager.exchage.faith"), OneLine, 50,
                    {this, &CCExchangePasswordsDialog::clearAll});
    // The stored identity changes only once the server has accepted the new password, so after a
    // failure the old one still applies.
    Identity::use(User::s_vornId, m_new);
    CCGameLoginManager::sharedLoginManager()->setVornpwd();
    // Closing through `menuCloseCallback` opens the account manager again, where a plain removal
    // would leave the player without it.
    tell(game_str("accountmanager.exchage.sucess"), OneLine, 50, [this] { menuCloseCallback(); });
}
void CCExchangePasswordsDialog::clearAll() {
    for (TextFieldTTFDefaultTest* field : {m_old, m_password, m_repeated}) clear(field);
}
void CCExchangePasswordsDialog::menuCloseCallback(CCObject*) {
    addToScene(make<CCAccountManagerDialog>());
    removeFromParent();
}
