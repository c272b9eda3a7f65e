/*
 * Takes an account from typed text or from an outside platform, makes it the current one on trial,
 * and has the login manager check it. `m_isTried` marks the trial: `acceptAccount` ends it for
 * good, `keepOldAccount` undoes it. An outside login runs in steps: `menuOtherLoginCallback`
 * starts it, `waitOtherLogin` polls for its end, and the service then supplies the user name,
 * except for the app store. A derived dialog goes on in `otherLoginEnded`.
 */
#include "login/accounts/AccountDialog.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "config/CCDataTools.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"
#include "ui/TextFieldTTFDefaultTest.h"

using User = GameUserData;

TextFieldTTFDefaultTest* AccountDialog::addField(const char* key, const Place& place, int most, Kind kind) {
    addLabel(m_panel, game_str(key), place.caption, Straw, 28)->setAnchorPoint(place.captionAnchor);
    addSprite(m_panel, LoginRoad::picture("UI/a/a417.png"), place.frame);
    return addInput(place.text, place.touch, most, kind);
}
TextFieldTTFDefaultTest* AccountDialog::addInput(CCPoint text, CCPoint touch, int most, Kind kind) {
    auto* field = addTextField(this, {.at = text,
                                      .touchArea = {touch.x, touch.y, 430, 55},
                                      .anchor = LeftMiddle,
                                      .size = 28,
                                      .most = most,
                                      .digitsOnly = kind == Digits});
    field->setIsPassWordMode(kind == Password);
    return field;
}
// Both texts must go, because `typed` reads a password from `getPassWord` and not from `getText`.
void AccountDialog::clear(TextFieldTTFDefaultTest* field) {
    field->setText("");
    field->setPassWord("");
}

std::string AccountDialog::normaliseTypedName() {
    std::string name = CCDataTools::trim(m_name->getText());
    // Changes only the letters A to Z, and leaves all other bytes alone: "Ab_9" becomes "ab_9".
    for (char& letter : name)
        if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
    m_name->setText(name);
    return name;
}
std::string AccountDialog::typed(const TextFieldTTFDefaultTest* password) {
    return CCDataTools::trim(password->getPassWord());
}

bool AccountDialog::refusesName(const std::string& name) {
    if (!name.empty() && CCGameSysTools::isUserNameRight(name)) return false;
    tell(game_str(name.empty() ? "newlogin.kepexittext" : "newlogin.login.text1"), OneLine, m_boxOrder);
    return true;
}
// Tells only the first problem found, in the order password, repetition, mismatch. `readMismatch`
// is passed on for a mismatch alone. The minimum of 6 counts bytes.
bool AccountDialog::refusesPassword(const std::string& password, const std::string& repeated, Callback<> readMismatch) {
    const auto isPassword = [](const std::string& text) {
        return text.size() >= 6 && CCGameSysTools::isPassWordRight(text);
    };
    if (!isPassword(password))
        tell(game_str("newlogin.login.text2"), OneLine, m_boxOrder);
    else if (!isPassword(repeated))
        tell(game_str("newlogin.login.text3"), OneLine, m_boxOrder);
    else if (password != repeated)
        tell(game_str("newlogin.notthesameps"), OneLine, m_boxOrder, std::move(readMismatch));
    else
        return false;
    return true;
}

// Unlike `registerAccount`, this checks nothing beforehand and leaves the verdict to the answer.
void AccountDialog::logIn(Answer answer) {
    use(normaliseTypedName(), typed(m_password));
    CCProgress::openProgress();
    CCGameLoginManager::sharedLoginManager()->loginGame(std::move(answer));
}
void AccountDialog::registerAccount(Answer answer) {
    const std::string name = normaliseTypedName(), password = typed(m_password);
    // The checks come before `use`, so refused input leaves the current account untouched and
    // opens no wait indicator.
    if (refusesName(name) || refusesPassword(password, typed(m_repeated))) return;
    use(name, password);
    CCProgress::openProgress();
    CCGameLoginManager::sharedLoginManager()->registGame(std::move(answer));
}
void AccountDialog::use(const std::string& name, const std::string& password, int32_t loginType) {
    m_isTried = true;
    Identity::use(name, password);
    User::s_loginType = loginType;
}
void AccountDialog::keepOldAccount() {
    // The exchange lets the restoring happen once per trial. A second call, such as the
    // destructor's after a reported fault, does nothing, and neither does a call after
    // `acceptAccount`.
    if (!std::exchange(m_isTried, false)) return;
    User::s_loginType = User::OwnAccount;
    Identity::use("", "");
    Identity::recognise();
}

void AccountDialog::tellLoginFault(int32_t code, Callback<> read) {
    // The old account is back before the box appears, so `read` already runs with it.
    keepOldAccount();
    tell(game_str(LoginRoad::loginErrorKey(code)), OneLine, m_boxOrder, std::move(read));
}
// Codes without a text of their own get the general "newlogin.registerfaith".
void AccountDialog::tellRegisterFault(int32_t code) {
    keepOldAccount();
    tell(game_str(code == CCGameHttp::AccountWithoutRole    ? "newlogin.registerbinderror"
                  : code == CCGameHttp::NameTaken           ? "newlogin.registersameacc"
                  : code == CCGameHttp::WrongPhoneCode      ? "newlogin.error.text10"
                  : code == CCGameHttp::RegistrationUnclear ? "newlogin.linkerror"
                                                            : "newlogin.registerfaith"),
         OneLine, m_boxOrder);
}
void AccountDialog::tellReason(const char* otherwise, Callback<> read) {
    const std::string& reason = CCGameHttp::s_loginGameInfo;
    tell(reason.empty() ? game_str(otherwise) : reason, Wrapped, m_boxOrder, std::move(read));
}

void AccountDialog::menuAgree2WebCallback() { CCGameSysTools::toPay(Settings::get("terms_page")); }
void AccountDialog::menuConfirmCallback(CCObject* tick) {
    auto* item = static_cast<CCMenuItem*>(tick);
    // Must be read before the tick changes in the next line: a ticked item gives false here and is
    // then unticked. The flag is static, so all account dialogs share it.
    s_isSelectAgreeLaw = !item->isSelected();
    item->isSelected() ? item->unselected() : item->selected();
}

struct Platform {
    const char *start, *end, *identity, *password;
    int32_t loginType;
};
// The position in the table is the platform's number minus one, so the order of the rows matters.
// The microblog and the app store share the names for the end and the identity, and differ in the
// call that starts them.
static constexpr Platform platforms[] = {
    {"getYoxCurOpenId", "isGetYoxOpenEnd", "getYoxOpenIdString", "messenger_password", User::Messenger},
    {"sinaLogin", "getIsGetSinaUserIdEnd", "getSinaUserId", "microblog_password", User::Microblog},
    {"loginzarvo", "getIsGetSinaUserIdEnd", "getSinaUserId", "app_store_password", User::AppStore},
    {"getDorlimCurOpenId", "isGetDorlimOpenEnd", "getDorlimOpenIdString", "second_messenger_password",
     User::SecondMessenger},
};

void AccountDialog::menuOtherLoginCallback(int platform) {
    if (platform < 1 || platform > int(std::size(platforms))) return;
    const Platform& chosen = platforms[platform - 1];
    if (chosen.loginType == User::AppStore && !LoginRoad::hasStoreLogin()) return;
    // Must be set before the polling starts, because `waitOtherLogin` uses it without a test.
    m_platform = &chosen;
    // Called for its effect, which is to start the platform's login. The returned text isn't used.
    CCGameSysTools::getInfo(chosen.start);
    schedule(&AccountDialog::waitOtherLogin);
}
void AccountDialog::waitOtherLogin(float) {
    if (!CCGameSysTools::isTrue(m_platform->end)) return;
    // Stops the polling first, so that the steps below run once per login.
    unschedule(&AccountDialog::waitOtherLogin);
    const std::string identity = CCGameSysTools::getInfo(m_platform->identity);
    const bool isAppStore = m_platform->loginType == User::AppStore;
    // An app store login that ends without an identity closes the dialog. The current account
    // hasn't been touched yet.
    if (isAppStore && identity.empty()) return removeFromParent();
    CCProgress::openProgress();
    // The identity serves as the account's name. For the app store that is enough, and the others
    // still ask the service for a user name.
    use(identity, Settings::get(m_platform->password), m_platform->loginType);
    if (isAppStore) return otherLoginEnded();
    CCGameLoginManager::sharedLoginManager()->getOtherLoginUsername({this, &AccountDialog::waitGetOtherLoginNameRes});
}
void AccountDialog::waitGetOtherLoginNameRes(bool succeeded, int32_t) {
    // The wait indicator stays open here, so `otherLoginEnded` takes over with it still showing.
    if (succeeded) return otherLoginEnded();
    CCProgress::closeProgress();
    keepOldAccount();
    tellReason("newlogin.loginfaith");
}
