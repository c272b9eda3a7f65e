/*
 * Lets the player pick an account and a server, and takes him into the game. The constructor
 * builds the screen with the start button disabled and asks for the servers; `waitLastServicerVec`
 * chooses one and enables the button. From there each step's callback begins the next: account
 * login, roles on the server, then the connection. The same chain runs without a press if the
 * scene is covered and an account is known. Every step reads the chosen server from
 * `GameUserData`, so `menuStartCallback` must fill it first.
 */
#include "login/road/CCNewLoginScene.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "login/accounts/CCLoginAccountDialog.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/Identity.h"
#include "ui/BackKey.h"

static const Opens<CCNewLoginScene> NAMELESS{[] { CCDirector::shared().replaceScene(CCNewLoginScene::scene()); }};

using User = GameUserData;

CCScene* CCNewLoginScene::scene() {
    auto* scene = make<CCScene>();
    scene->addChild(make<CCNewLoginScene>());
    return scene;
}

CCNewLoginScene::CCNewLoginScene() {
    addChild(make<BackKey>([] { askToQuit("newlogin.kepexit", 19891005, 1005); }));
    scaleToScreen(this);
    CCSprite* background = addSprite(this, LoginRoad::background(), {400, 240});
    auto* menu = add(this, make<MyMenu>(), {}, 1);
    const Callback<CCObject*> pressed{this, &Widgets::menuBtnCallback};

    m_account = make<CCMenuItemSprite>(makeSprite(LoginRoad::picture("UI/a/a418.png")), nullptr, pressed);
    m_account->setTag(Account);
    add(menu, m_account, {370, 450});
    addSpriteFrame(m_account, "d794.png", {40, middle(m_account).y});
    m_welcome = addLabel(m_account, "", {70, 6}, Straw, 20);
    m_welcome->setAnchorPoint(BottomLeft);
    m_changeAccount = addLabelBtn(menu, ChangeAccount, game_str("newlogin.exchangeaccount"), {}, Green, 20);
    m_changeAccount->setAnchorPoint(BottomLeft);
    m_changeAccount->setEnabled(false);

    m_lastLogin = addLabel(background, game_str("newlogin.lastlogin"), {180, 200}, Straw, 28);
    m_lastLogin->setVisible(false);
    m_lastLogin->setAnchorPoint(BottomLeft);
    m_serverItem = addLabelBtn(menu, Server, "", {180 + m_lastLogin->getContentSize().width, 200}, Green, 28);
    m_serverItem->setAnchorPoint(BottomLeft);
    m_serverItem->setGrows(false);
    m_serverName = static_cast<CCLabel*>(m_serverItem->getLabel());

    m_start = makeButton("c248", game_str("newlogin.startgame"), Straw, 28, {0, -5},
                         {this, &CCNewLoginScene::menuStartCallback});
    // `setReady` enables it once `m_server` is filled. `OnClick` and `waitLastServicerVec` take
    // this state to mean that a server is shown, so don't enable it earlier.
    m_start->setEnabled(false);
    add(menu, m_start, {400, 140});

    const std::string& account = loginManager().getLastLoginAcc();
    User::s_serverId = loginManager().getServerId();
    greet(account.empty() ? game_str("newlogin.welcome1") : account);
    // The scene isn't running yet inside its own constructor, so the request has to wait.
    scheduleOnce(&CCNewLoginScene::loadServers);
}

// Call it only when this scene is running. Otherwise the scene could stay covered: the answer may come at once, and
// `LoginRoad::uncover` removes only the cover of the running scene.
void CCNewLoginScene::loadServers(float) {
    const CCGameLoginManager::ServersAnswer answer{this, &CCNewLoginScene::waitLastServicerVec};
    // Either sign is enough: a last server known to `Identity`, or servers from the last login
    // data. Such a player gets the full list, because his server may not be among the recommended
    // ones.
    const bool hasPlayed = !Identity::lastServer().empty() || !User::s_lastLoginData.empty();
    hasPlayed ? loginManager().loadAllGameServer(answer) : loginManager().loadRecommondGameServer(answer);
}

void CCNewLoginScene::greet(const std::string& words) {
    m_welcome->setString(game_str("newlogin.welcome") + words);
    // The label belongs to `m_account` but the button belongs to the menu, so the label's height
    // of 6 is counted from the bottom edge of `m_account`. If `middle` gives 30, y is 6 + 450 - 30
    // = 426. A text 200 wide puts the button at x = 270.
    m_changeAccount->setPosition(70 + m_welcome->getContentSize().width,
                                 6 + m_account->getPosition().y - middle(m_account).y);
}
// Another account may have another last server, so the list is loaded again. Until the answer
// comes, the start button keeps its state and the old server.
void CCNewLoginScene::welcome(const std::string& account) {
    greet(account);
    loadServers(0);
}

void CCNewLoginScene::onEnter() {
    CCLayer::onEnter();
    if (LoginRoad::hasStoreLogin()) scheduleOnce(&CCNewLoginScene::waitAutoChangeAccount, 0.5f);
}

void CCNewLoginScene::tell(const char* key, Confirm confirm) {
    addToScene(make<CCComfirmDialog>(this)->setStr(game_str(key)), 60);
    // All dialogs from `tell` return through the one `onComfirm`, which can tell them apart only
    // by this value.
    m_confirm = confirm;
}
void CCNewLoginScene::onComfirm() {
    if (m_confirm == Confirm::Login) openLoginDialog();
    if (m_confirm == Confirm::Quit) CCDirector::shared().end();
}

void CCNewLoginScene::OnClick(int item) {
    if (item == ChangeAccount || item == Account) openLoginDialog();
    // Also reached from `waitPlayerInfo`, which opens the server list as if the player had pressed
    // the server's name.
    if (item != Server || !m_start->isEnabled()) return;
    Identity::recognise();
    addToScene(CCExchangeServiverDialog::onTheWayIn(this));
}
CCLoginAccountDialog* CCNewLoginScene::openLoginDialog() {
    auto* dialog = make<CCLoginAccountDialog>();
    dialog->setNewLoginLayer(this);
    return addToScene(dialog);
}
void CCNewLoginScene::menuOtherLoginCallback(CCObject* sender) {
    openLoginDialog()->menuOtherLoginCallback(static_cast<CCNode*>(sender)->getTag());
}

void CCNewLoginScene::waitLastServicerVec(int32_t, const std::vector<GameServerInfo>& servers) {
    if (servers.empty() && m_start->isEnabled()) return;  // the player can still enter the server that is shown
    if (servers.empty()) return tell("pretext.login.text12", Confirm::Quit);
    // From here on the list has at least one entry, so `front()` is valid. With servers A and B, a
    // last server B is shown as the last login; if none is found, A is shown with the other
    // caption.
    const GameServerInfo* last = LoginRoad::lastServer(servers);
    showServer(last ? *last : servers.front(), last);
    setReady();

    // The cover means that the login begins by itself.
    if (!LoginRoad::isCovered()) return;
    // Without an account there is nothing to log in by itself, so the player gets the screen back.
    if (User::s_vornId.empty()) return LoginRoad::uncover();
    if (LoginRoad::hasStoreLogin()) {
        CCGameSysTools::getInfo("loginzarvo");
        schedule(&CCNewLoginScene::waitzarvoLoginRes);
    } else {
        scheduleOnce(&CCNewLoginScene::scheduleLogin);
    }
}
void CCNewLoginScene::showServer(const GameServerInfo& server, bool isLastOne) {
    m_server = server;
    m_lastLogin->setString(game_str(isLastOne ? "newlogin.lastlogin" : "newlogin.lastlogin1"));
    m_lastLogin->setVisible(true);
    m_serverName->setString(server[GameServerInfo::Name]);
    // The text was set on the label directly, so the item still has the size of the previous text.
    m_serverItem->setContentSize(m_serverName->getContentSize());
}
void CCNewLoginScene::setReady() {
    m_start->setEnabled(true);
    m_changeAccount->setEnabled(true);
}

void CCNewLoginScene::scheduleLogin(float) { menuStartCallback(); }
// Enters the chosen server. If the player has an account, logs it in first.
void CCNewLoginScene::menuStartCallback() {
    if (LoginRoad::refuses(m_server, this)) return LoginRoad::uncover();
    LoginRoad::openProgress();
    // `rolesOn` and `waitLoginRes` read the server from here, so store it before either path
    // begins.
    User::s_serverId = m_server[GameServerInfo::Id];
    User::s_serverInfo = m_server;
    Identity::recognise();
    if (!User::s_vornId.empty()) return loginManager().loginGame({this, &CCNewLoginScene::waitLoginRes});
    // Without an account there is no login step. The roles come from `Identity` and are passed on
    // with the success code, so both paths meet in `waitPlayerInfo`.
    waitPlayerInfo(Identity::rolesOn(User::s_serverId, {}, false), CCGameHttp::RolesLoaded);
}

void CCNewLoginScene::waitLoginRes(bool succeeded, int32_t) {
    // If the channel's account isn't registered yet, `getServerPlayers` does this.
    if (!succeeded && !Identity::isChannels()) {
        LoginRoad::closeProgress();
        LoginRoad::uncover();
        return tell("newlogin.relogin", Confirm::Login);
    }
    loginManager().getServerPlayers(User::s_serverInfo, {this, &CCNewLoginScene::waitPlayerInfo});
}
void CCNewLoginScene::waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    // If there are only guests' roles, ask him to choose, because only he knows whether he was the guest.
    if (!roles.empty() && std::ranges::none_of(roles, Identity::owns)) {
        LoginRoad::closeProgress();
        LoginRoad::uncover();
        return OnClick(Server);
    }
    // A role that can't be chosen ends like a failed connection, so both failures are handled in
    // one place.
    if (!LoginRoad::chooseRole(roles, code)) return waitConnectRes(false, CCGameHttp::NotConnected);
    LoginRoad::enterServer({this, &CCNewLoginScene::waitConnectRes});
}

void CCNewLoginScene::waitConnectRes(bool succeeded, int32_t code) { LoginRoad::connected(succeeded, code, 60); }
