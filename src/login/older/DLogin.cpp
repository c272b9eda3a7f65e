/*
 * Logs in to an account and links the current role to it. The path runs from `toLogin` through
 * `checked` to `listed`, which either finishes or calls `bindLogin`. After a successful binding,
 * `bound` fetches the list again and so reaches `listed` a second time. The login name, server and
 * role list are static, so they outlive the form and let `loginSingleAcc` work without one.
 */
#include "login/older/DLogin.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/older/DForgetPw.h"
#include "login/older/DRegist.h"
#include "login/older/DUserMsg.h"
#include "net/MyThread.h"
#include "ui/CCProgress.h"
#include "web/requests.h"

static const Opens<DLogin> NAMELESS{[] { addToScene(make<DLogin>(MyThread::username, MyThread::SERVER_ID)); }};

DLogin::DLogin(const std::string& loginName, const std::string& serverId)
    : AccountForm(
          {"d463.png", "d442.png", "d438.png"}, [this] { login(); },
          [this] {
              addToScene(make<DRegist>(curLoginId, curServerId));
              removeFromParent();
          }) {
    curLoginId = loginName;
    curServerId = serverId;
    m_account = addField("d435.png", 111);
    m_password = addField("d436.png", 176, MyText::Password);
    addTextBtn(m_menu, {0, {"d437.png", "d437.png"}, "", at(505, 226)}, [this] {
        addToScene(make<DForgetPw>());
        removeFromParent();
    });

    m_account->fill(CCGameSysTools::getInfo("getVornId"));
    // Without a remembered account there is nothing to try, so the form waits for the player.
    if (m_account->typed().empty()) {
        islogined = isBindRight = false;
        return;
    }
    m_password->fill(CCGameSysTools::getInfo("getVornPw"));
    // Put off until after the constructor, because `loginAgain` may remove the form, which has no
    // parent yet.
    scheduleOnce(&DLogin::loginAgain);
}

void DLogin::loginAgain(float) {
    // An earlier login still counts, so the account panel opens without asking the server again.
    if (!islogined) return toLogin();
    setServer(&ServerData::login_name, curLoginId);
    showAccount();
    removeFromParent();
}
void DLogin::login() {
    if (m_account->typed().empty()) return setAlert("user.alert1");
    if (m_password->typed().empty()) return setAlert("user.alert2");
    toLogin();
}

void DLogin::toLogin() {
    setAlert("user.alert11");
    if (!takeAccount()) return;
    m_hasBound = false;
    CCProgress::openProgress();
    m_http.setBasic(m_name, m_secret);
    m_http.httpGet(compose("/rest/player/%s?agent=%s", m_name, G::current_chanel_flag), {this, &DLogin::checked});
}
void DLogin::checked(int32_t code, const std::string&) {
    if (code == UserHttp::Done) return m_http.getServerList({this, &DLogin::listed});
    setAlert(code == UserHttp::WrongPassword ? "user.alert27" : "user.alert4");
    CCProgress::closeProgress();
}

// Binds the player's current role to the account, if it isn't bound yet and the account has room for another role on
// the role's server.
void DLogin::listed(int32_t code, const std::vector<ServerData>& bindings) {
    if (code != UserHttp::Done) {
        setAlert("user.alert4");
        return CCProgress::closeProgress();
    }
    constexpr int most = 5;
    // The login counts from here on, even if the binding below fails or is refused.
    islogined = true;
    remember();
    vServerData = bindings;
    setServer(&ServerData::login_name, curLoginId);
    // `m_hasBound` ends the second pass even if the new list doesn't show the role. Otherwise the
    // role would be bound again and again.
    isBindRight = m_hasBound || std::ranges::count(vServerData, curLoginId, &ServerData::login_name) > 0;
    if (isBindRight) return finish(nullptr);
    if (std::ranges::count(vServerData, curServerId, &ServerData::server_id) > most) return finish("user.alert30");
    bindLogin(curServerId, curLoginId, {this, &DLogin::bound});
}
void DLogin::bound(int32_t code, const std::string&) {
    if (code != UserHttp::Done) return finish("user.alert29");
    m_hasBound = true;
    m_http.getServerList({this, &DLogin::listed});
}
void DLogin::finish(const char* notice) {
    CCProgress::closeProgress();
    showAccount();
    if (notice) tell(game_str(notice), WrappedInBox, 55);
    removeFromParent();
}

// Writes the server of the first matching entry into the front entry. With servers 7, 8 and 9 and
// a match on the second, the front entry gets 8. Without a match it gets its own 7.
void DLogin::setServer(std::string ServerData::*field, const std::string& value) {
    if (vServerData.empty()) return;
    const auto found = std::ranges::find(vServerData, value, field);
    vServerData.front().cur_server_id = (found == vServerData.end() ? vServerData.begin() : found)->server_id;
}
void DLogin::showAccount() {
    vServerData.empty() ? (void)addToScene(make<DUserMsg2>()) : (void)addToScene(make<DUserMsg>());
}

// A list that is already loaded is used as it is. Otherwise the servers are fetched, and `show`
// runs whatever the status code is. If the list is still empty then, `showAccount` opens
// `DUserMsg2`.
void DLogin::loginSingleAcc(const std::string& loginName, const std::string& serverId, Callback<> shown) {
    curLoginId = loginName;
    curServerId = serverId;
    const auto show = [shown] {
        setServer(&ServerData::server_id, curServerId);
        CCProgress::closeProgress();
        showAccount();
        shown();
    };
    CCProgress::openProgress();
    if (!vServerData.empty()) return show();
    UserHttp().getMobileServer(loginName, [show](int32_t, const std::vector<ServerData>& servers) {
        vServerData = servers;
        for (ServerData& server : vServerData) server.login_name = curLoginId;
        show();
    });
}
