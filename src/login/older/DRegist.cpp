/*
 * Registers a new account over HTTP and binds the current login name to it. After a successful
 * registration, control passes from `registered` to `bound` to `listed`, each called with the
 * answer to the request before. The progress display opens with the first request and closes after
 * a failed registration or in `listed`, so a new step in between must still lead to one of these
 * ends.
 */
#include "login/older/DRegist.h"

#include "login/older/DLogin.h"
#include "net/MyThread.h"
#include "ui/CCProgress.h"
#include "web/requests.h"

static const Opens<DRegist> NAMELESS{[] { addToScene(make<DRegist>(MyThread::username, MyThread::SERVER_ID)); }};

DRegist::DRegist(const std::string& loginName, const std::string& serverId)
    : AccountForm(
          {"d462.png", "d440.png", "d439.png"}, [this] { toRegist(); },
          [=, this] {
              // The lambda holds copies of both arguments, because the references would no longer
              // be valid when the player goes back.
              addToScene(make<DLogin>(loginName, serverId));
              removeFromParent();
          }) {
    m_account = addField("d435.png", 111);
    m_password = addField("d436.png", 171, MyText::Password);
    m_repeated = addField("d433.png", 231, MyText::Password);
}

void DRegist::toRegist() {
    if (m_account->typed().empty()) return setAlert("user.alert1");
    if (m_password->typed().empty() || m_repeated->typed().empty()) return setAlert("user.alert2");
    if (m_password->typed() != m_repeated->typed()) return setAlert("user.alert3");
    setAlert("user.alert12");
    if (!takeAccount()) return;
    CCProgress::openProgress();
    m_http.httpPost(compose("/rest/player?agent=%s&regfrom=android", G::current_chanel_flag),
                    compose("name=%s&password=%s", m_name, m_secret), {this, &DRegist::registered});
}
void DRegist::registered(int32_t code, const std::string&) {
    if (code != UserHttp::Done) {
        setAlert(code == UserHttp::NameTaken ? "user.alert26" : "user.alert5");
        return CCProgress::closeProgress();
    }
    remember();
    m_http.setBasic(m_name, m_secret);
    bindLogin(MyThread::SERVER_ID, MyThread::username, {this, &DRegist::bound});
}
void DRegist::bound(int32_t code, const std::string&) {
    // A failed binding doesn't stop the chain. The account exists by now, so its list is loaded
    // anyway, and `listed` tells the player.
    m_isBound = code == UserHttp::Done;
    m_http.getServerList({this, &DRegist::listed});
}
void DRegist::listed(int32_t, const std::vector<ServerData>& bindings) {
    DLogin::vServerData = bindings;
    // `DServerList::openCurrent` reads the current server from the first entry, so it is set
    // there.
    if (!bindings.empty()) DLogin::vServerData.front().cur_server_id = MyThread::SERVER_ID;
    CCProgress::closeProgress();
    DLogin::showAccount();
    if (!m_isBound) tell(game_str("user.alert28"), WrappedInBox, 55);
    removeFromParent();
}
