/*
 * Binds the player to an account in one of two ways, each a request with a callback. `bindPlayer`
 * leads to `waitBindRes`, which keeps the new account or restores the old one. `changeName_quolta`
 * leads to `waitChangeNameRes`, where the player chooses between connecting anew with the
 * publisher's account and dropping it.
 */
#include "login/accounts/BindDialog.h"

#include "app/CCGameSysTools.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "state/Identity.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"

using User = GameUserData;

BindDialog::BindDialog(const char* title) {
    addSpriteFrame(this, title, {400, 425});
    if (G::current_chanel_flag != "tandro") addPlatforms();
}
void BindDialog::addPlatforms() {
    addSpriteFrame(this, "d793.png", {400, 50});
    addLabel(this, game_str("newlogin.accounttype"), {130, 50}, Straw, 24);
    static constexpr const char* pictures[] = {"d795_1.png", "d795_2.png", "d795_3.png", "UI/d795_6.png"};
    for (int i = 1; i <= (LoginRoad::hasStoreLogin() ? 4 : 3); ++i) {
        const char* picture = pictures[i - 1];
        CCSprite* pressed = makeSprite(picture);
        pressed->setOpacity(100);
        auto* button = make<CCMenuItemSprite>(makeSprite(picture), pressed, [this, i] { menuOtherLoginCallback(i); });
        // The buttons stand 95 apart, the first at x = 455 and a fourth at 740.
        add(m_menu, button, {455 + 95 * float(i - 1), 50});
    }
}

void BindDialog::bindPlayer() {
    CCProgress::openProgress();
    User::s_loginType = User::OwnAccount;
    loginManager().bindGamePlayer({this, &BindDialog::waitBindRes});
}
void BindDialog::waitBindRes(bool succeeded, int32_t) {
    CCProgress::closeProgress();
    const auto close = [this] { removeFromParent(); };
    if (succeeded) {
        // Ends the trial before the dialog closes. Otherwise the destructor would restore the old
        // account.
        acceptAccount();
        Identity::takeGuestsRoles();  // He is a guest, so he has made them.
        LoginRoad::keepAccount();
        tell(game_str("accountmanager.bind.success"), OneLine, 60, close);
    } else {
        tellReason(bindFault(), close);
        keepOldAccount();
    }
}

// Passes the publisher's account to the platform layer, and then has the login manager set the
// login name.
static void keepPublishersAccount() {
    CCGameSysTools::setInfo("setQuoltaAcc", User::s_quoltaId);
    CCGameSysTools::setInfo("setQuoltaPwd", User::s_quoltaPw);
    loginManager().setLoginName();
}
void BindDialog::changeName_quolta(float) {
    loginManager().changeName_quolta(User::s_loginname, User::s_quoltaId, {this, &BindDialog::waitChangeNameRes});
}
void BindDialog::waitChangeNameRes(bool succeeded, int32_t) {
    // `changeName_quolta` doesn't open the indicator that is closed here, so that is up to its
    // caller.
    CCProgress::closeProgress();
    // After a failure the dialog stays open, and the publisher's account isn't passed on.
    if (!succeeded) return tell(game_str("user.alert39"), OneLine, 60);
    keepPublishersAccount();
    ask({this, &BindDialog::onOk})->setStr(game_str("accountmanager.bind.success"))->setOnCancel([this] {
        onCancel();
    });
}
void BindDialog::onOk() {
    keepPublishersAccount();
    CCGameChanglePlayerSence::enter();
}
// Empties the current identity and the publisher's account, so neither stays in use after the
// dialog has closed.
void BindDialog::onCancel() {
    Identity::use("", "");
    User::s_quoltaId = User::s_quoltaPw = "";
    removeFromParent();
}
