/*
 * Shows all servers in two columns, and above them the cards of the account's roles on the chosen
 * server, `m_server`. The constructor requests one server to start with, then `takeServer`
 * requests all of them. `waitAllServicer` builds the content once and asks for the roles, and
 * `waitPlayerInfo` fills the card menu, again after each choice of a server. A card sets the login
 * name, then `enter` stores the server and either connects or changes the player of the running
 * game. The role menu doesn't exist before `waitAllServicer` has built it.
 */
#include "login/servers/CCServicerScrollLayer.h"

#include <algorithm>

#include "login/accounts/CCLoginAccountDialog.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "login/servers/CCGameStateNotice.h"
#include "state/Identity.h"
#include "state/web.h"
#include "ui/CCProgress.h"
#include "ui/Lists.h"
#include "ui/PanelDialog.h"

using User = GameUserData;

static constexpr float width = 750, rowHeight = 55;

// True if the player's channel lets him create up to three roles on a server. In all other channels, this list lets him
// create only one.
static bool hasSeveralRoles() { return G::current_chanel_flag == "kepvinq"; }

CCServicerScrollLayer::CCServicerScrollLayer(CCPoint position, float height, CCExchangeServiverDialog* owner,
                                             bool accountManager)
    : CCScrollView({width * G::scaleX, height * G::scaleY}), m_owner(owner) {
    setAnchorPoint(BottomLeft);
    setPosition(position);
    setDivisors(G::scaleX, G::scaleY);
    setDirection(Vertical);
    // This mark is shared, not a member. `waitAllServicer` reads it later to set up long presses
    // on the role cards and to leave out the bulletins during the game.
    User::s_accountManager = accountManager;
    CCProgress::openProgress();
    if (User::s_isLogined)
        loginManager().loadLastLoginGameServer({this, &CCServicerScrollLayer::waitLastServicer});
    else
        loginManager().loadRecommondGameServer({this, &CCServicerScrollLayer::waitRecommandServicer});
}

void CCServicerScrollLayer::waitLastServicer(int32_t code, const std::vector<GameServerInfo>& servers) {
    // Here 0 means failure, as in the next two answers.
    code == 0 ? giveUp("newlogin.servicer.getlasterror", 60) : takeServer(servers);
}
void CCServicerScrollLayer::waitRecommandServicer(int32_t code, const std::vector<GameServerInfo>& servers) {
    code == 0 ? giveUp("newlogin.servicer.getrecerror", 50) : takeServer(servers);
}
void CCServicerScrollLayer::takeServer(const std::vector<GameServerInfo>& servers) {
    // This is only a first choice. For a player who is logged in, `waitAllServicer` may replace
    // it.
    if (!servers.empty()) m_server = servers.front();
    loginManager().loadAllGameServer({this, &CCServicerScrollLayer::waitAllServicer});
}
void CCServicerScrollLayer::giveUp(const char* error, int z) {
    CCProgress::closeProgress();
    // The box gets this list as its target, so confirming it leads to `onComfirm`.
    addToScene(make<CCComfirmDialog>(this)->setStr(game_str(error)), z);
}
void CCServicerScrollLayer::onComfirm() {
    if (!m_owner->isOnLoginRoad()) return m_owner->removeFromParent();  // the player continues with his current role
    // On the way in there is no current role to return to, so offer the login with an account. The
    // dialog takes over the login scene from the chooser.
    auto* dialog = make<CCLoginAccountDialog>();
    dialog->setNewLoginLayer(m_owner->getNewLoginLayer());
    addToScene(dialog);
    removeFromParent();
}

// Two servers share a row, and an odd one needs a row of its own. Five servers give 6 * 55 / 2 =
// 165, exactly three rows. Four give 137, which is two rows and some space below.
static float heightOf(size_t servers) { return float((servers + 1) * size_t(rowHeight) / 2); }

void CCServicerScrollLayer::waitAllServicer(int32_t code, const std::vector<GameServerInfo>& servers) {
    // Prefer the server where the player has played last, then the first of the list. If neither
    // exists, or he isn't logged in, the server from `takeServer` remains.
    if (User::s_isLogined) {
        if (const GameServerInfo* server = LoginRoad::lastServer(servers))
            m_server = *server;
        else if (!servers.empty())
            m_server = servers.front();
    }
    const char* error = "pretext.login.text12";
    if (m_server[GameServerInfo::Id].empty()) return giveUp(error, 60);
    // Continue after this message, because the game knows at least one server.
    if (code == 0) tell(game_str(error), OneLine, 60);
    std::vector<GameServerInfo> last = loginManager().getLoginServers();
    // Shows at most four. Without `std::min`, a shorter list would be filled up with empty
    // servers.
    last.resize(std::min<size_t>(last.size(), 4));
    // `waitPlayerInfo` needs this after a failure, to know whether the player has a server to tap.
    m_hasServers = !servers.empty() || !last.empty();

    // The 40 is room for the title of the last servers. Three of them take 110 + 40 = 150. With
    // five others, the height is 150 + 165 + 160 = 475. Without last servers it would be 325, less
    // than the view, so the content gets the view's height of 375.
    const float lastHeight = last.empty() ? 0 : heightOf(last.size()) + 40;
    const float viewHeight = getViewSize().height / G::scaleY;
    const float height = std::max(lastHeight + heightOf(servers.size()) + 160, viewHeight);
    // Everything is placed downwards from here: the role cards at 65, the titles at 142 and the
    // first row of servers at 177. The second group starts `lastHeight` lower, or in the place of
    // the first if that is empty.
    m_top = height - getPosition().y;

    auto* roles = make<MyMenuLongPress>();
    roles->setNeedLong(User::s_accountManager);
    m_roleMenu = add(this, roles, {}, 1);
    auto* menu = add(this, make<MyMenu>(), {}, 2);
    keptInView(m_roleMenu, this);
    keptInView(menu, this);
    addServers(menu, last, m_top, true);
    addServers(menu, servers, m_top - lastHeight, false);
    if (!last.empty()) addTitle("newlogin.servicer.lastServers", 283, m_top);
    addTitle("newlogin.servicer.otherser", 312, m_top - lastHeight);
    for (const float x : {32, 565}) addRule({x, m_top + 3}, 0.3f);
    m_serverLabel = addLabel(this, "", {370, m_top + 3}, Straw, 23);

    setContentSize({width * G::scaleX, height * G::scaleY});
    setContentOffset(minOffset());
    // The indicator from the constructor is still open. The answer to this request closes it.
    showRolesOf(m_server);
    if (CCGameHttp::s_getGameNoticeReponse && !User::s_accountManager)
        scheduleOnce(&CCServicerScrollLayer::showGameNotice);
}

void CCServicerScrollLayer::addTitle(const char* key, float x, float top) {
    addLabel(this, game_str(key), {x, top - 142}, Straw, 23)->setAnchorPoint(BottomLeft);
    for (const float side : {32, 445}) addRule({side, top - 127}, 0.55f);
}
void CCServicerScrollLayer::addRule(CCPoint at, float scale) {
    addSprite(this, LoginRoad::picture("UI/a/a150.png"), at, LeftMiddle)->setScale(scale);
}

// Returns the note about a server's state, which the list shows after the server's name.
static Widgets::Pieces stateOf(const GameServerInfo& server, bool showsOpen) {
    // The order matters. A server that doesn't take this client gets that note whatever its state
    // is. An open classic server has its own note in both groups, but other open servers get one
    // only if `showsOpen` is set. An unknown state gets none.
    const std::string& state = server[GameServerInfo::State];
    if (server[GameServerInfo::TakesThisClient] == "0") return {{"(不兼容)", Yellow}};
    if (state == GameServerInfo::Open && server[GameServerInfo::Classic] == "1") return {{"(怀旧)", {255, 102, 0}}};
    if (state == GameServerInfo::Open && showsOpen) return {{"(正常)", Green}};
    if (state == GameServerInfo::Stopped) return {{"(停服)", {0, 127, 207}}};
    if (state == GameServerInfo::UnderMaintenance) return {{"(维护)", Yellow}};
    return {};
}
void CCServicerScrollLayer::addServers(CCMenu* menu, const std::vector<GameServerInfo>& servers, float top,
                                       bool showsOpen) {
    for (size_t i = 0; i < servers.size(); ++i) {
        const GameServerInfo& server = servers[i];
        // Captures a copy of the server, because the button outlives the vector, which for the
        // last servers is a local variable of `waitAllServicer`.
        auto* button = makeButton("c250", "", Straw, 18, {}, [this, server] { chooseServer(server); });
        const bool isOpen =
            server[GameServerInfo::State] == GameServerInfo::Open && server[GameServerInfo::TakesThisClient] != "0";
        // The button is only dimmed and still reacts, so that a tap can tell the player why he
        // can't enter.
        if (!isOpen) button->setOpacity(100);
        Pieces caption = stateOf(server, showsOpen);
        caption.insert(caption.begin(), {server[GameServerInfo::Name], Straw});
        addRow(button, caption, middle(button), 18);
        // Even indexes go to the left column. Server 3 is on the right in row 1, at 177 + 55 = 232
        // below `top`.
        add(menu, button, {i % 2 ? 544.f : 194.f, top - 177 - rowHeight * float(i / 2)});
    }
}

void CCServicerScrollLayer::chooseServer(const GameServerInfo& server) {
    // Scrolls back to the top, where the role cards are.
    setContentOffset(minOffset());
    // After a refusal, the previous server stays chosen and its cards remain.
    if (LoginRoad::refuses(server)) return;
    m_server = server;
    CCProgress::openProgress();
    showRolesOf(m_server);
}
void CCServicerScrollLayer::showRolesOf(const GameServerInfo& server) {
    m_serverLabel->setString(game_str("newlogin.servicer.preservicer") + server[GameServerInfo::Name]);
    // Counts the request before it is sent, so the number is right even if the answer comes at
    // once. After two quick taps it is 2. The first answer lowers it to 1 and is ignored, the
    // second lowers it to 0 and is shown.
    ++m_unanswered;
    loginManager().getServerPlayers(server, {this, &CCServicerScrollLayer::waitPlayerInfo});
}

void CCServicerScrollLayer::waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    // Remove the old cards before all checks. Otherwise, after a failure, the cards of another
    // server would remain under the name of the new one.
    m_roleMenu->removeAllChildren();
    if (--m_unanswered) return;  // a later request is still unanswered, so ignore these roles
    CCProgress::closeProgress();
    // Don't offer to create a role after a failure. The player may have a role on this server.
    if (!CCGameHttp::hasAnsweredRoles(code)) {
        // If the list has no servers, the player can't choose one to try again. So load the list again.
        if (!m_hasServers) return tell(game_str("newlogin.linkerror"), OneLine, 60, [this] { m_owner->showServers(); });
        return LoginRoad::showConnectionError(code, 60);
    }
    // The cards carry only an index as their tag, and `menuRolesCallback` looks up the role here.
    m_roles = roles;
    const int count = int(roles.size());
    // Only roles for which `Identity::owns` is true count towards the limit. If the limit is 1 and
    // the list has two roles, neither of them owned, the player can still create one.
    const bool canCreate = std::ranges::count_if(roles, Identity::owns) < (hasSeveralRoles() ? 3 : 1);
    // `addCard` reads this, so set it before adding cards. A single card is placed at 307, unless
    // the channel allows several roles.
    m_isRow = hasSeveralRoles() || count + canCreate > 1;
    for (int i = 0; i < count; ++i) addRole(i, roles[size_t(i)]);
    if (canCreate) addCreateCard(count);
    // Only three cards fit side by side, so make them smaller if there are more.
    const float scale = std::min(1.f, 3.f / float(count + canCreate));
    // The positions shrink with the cards, so the gaps keep their proportion. With four cards the
    // scale is 0.75, and the last one moves from 751 to 563. There is at least one card here,
    // because an empty list of roles permits creating one.
    for (CCNode* card : m_roleMenu->getChildren()) {
        card->setScale(scale);
        card->setPosition(card->getPosition().x * scale, card->getPosition().y);
    }
}
CCMenuItemSprite* CCServicerScrollLayer::addCard(int index, const char* emblem, Callback<CCObject*> pressed) {
    const CCPoint at{m_isRow ? 85 + 222 * float(index) : 307, m_top - 65};
    auto* card = addPictureBtn(m_roleMenu, "c54", emblem, at, std::move(pressed));
    card->setTag(index);
    return card;
}
void CCServicerScrollLayer::addRole(int index, const GameBindPlayerInfo& role) {
    auto* card = addCard(index, LoginRoad::emblemOf(role[GameBindPlayerInfo::Country]),
                         {this, &CCServicerScrollLayer::menuRolesCallback});
    addLabel(card, LoginRoad::levelOf(role), {170, 45}, Straw, 21);
    addLabel(card, role[GameBindPlayerInfo::RoleName], {170, 75}, Straw, 21);
}
void CCServicerScrollLayer::addCreateCard(int index) {
    auto* card = addCard(index, "d446.png", {this, &CCServicerScrollLayer::menuCreateCallback});
    addLabel(card, game_str("newlogin.exchage.createplayer"), {140, 70}, Straw, 24);
    addLabel(card, game_str("newlogin.exchage.createplayer1"), {140, 40}, Straw, 24);
}

void CCServicerScrollLayer::menuRolesCallback(CCObject* card) {
    // Check again here, because the server chosen at the start hasn't gone through `chooseServer`.
    if (LoginRoad::refuses(m_server)) return;
    const size_t role = size_t(static_cast<CCNode*>(card)->getTag());
    User::s_loginname = m_roles[role][GameBindPlayerInfo::LoginName];
    enter();
}
void CCServicerScrollLayer::menuCreateCallback() {
    if (LoginRoad::refuses(m_server)) return;
    // A new role needs a login name of its own on this server, so one is reserved before
    // connecting.
    User::s_loginname = Identity::reserveLoginName(m_server[GameServerInfo::Id]);
    enter();
}
void CCServicerScrollLayer::enter() {
    // The shared server changes only now, so looking through the servers during the game doesn't
    // affect the current one.
    User::s_serverInfo = m_server;
    if (m_owner->isOnLoginRoad()) {
        CCProgress::openProgress();
        LoginRoad::enterServer({this, &CCServicerScrollLayer::waitConnectRes});
    } else {
        CCGameChanglePlayerSence::enter();
    }
}
void CCServicerScrollLayer::autoEnterGame(float) {
    unschedule(&CCServicerScrollLayer::autoEnterGame);
    if (m_roleMenu && !m_roleMenu->getChildren().empty())
        static_cast<CCMenuItem*>(m_roleMenu->getChildren().front())->activate();
}
void CCServicerScrollLayer::waitConnectRes(bool succeeded, int32_t code) {
    LoginRoad::connected(succeeded, code, 60, "newlogin.binderror");
}

void CCServicerScrollLayer::showGameNotice(float) {
    // Each bulletin has its own mark, and a mark that is set leaves it out. If both appear, the
    // second covers the first, so the player closes them one after the other.
    if (!G::s_isGetGameActivityOver) addToScene(make<CCGameStateNotice>(G::s_getGameActivityContent), 51);
    if (!G::s_isGetGameNoticeOver) addToScene(make<CCGameStateNotice>(G::s_getGameNoticeContent), 51);
}

void CCServicerScrollLayer::onCancel() {
    // Clear the mark before the request, or `waitDeleteRole` could take the answer to an earlier
    // deletion for this one.
    CCGameHttp::s_deleteReponse = false;
    CCGameHttp::sharedGameHttp()->deleteGameRole(User::s_vornId, m_roleToDelete[GameBindPlayerInfo::LoginName],
                                                 m_roleToDelete[GameBindPlayerInfo::ServerId]);
    schedule(&CCServicerScrollLayer::waitDeleteRole);
}
void CCServicerScrollLayer::waitDeleteRole(float) {
    if (!CCGameHttp::s_deleteReponse) return;
    unschedule(&CCServicerScrollLayer::waitDeleteRole);
    // If the deletion has failed, the waiting ends and the list stays as it is.
    if (CCGameHttp::s_deleteStatus != 0) return;
    User::s_bindServerInfo.clear();
    // This discards the present list, so don't use its members afterwards. The new one requests
    // the roles again.
    m_owner->showServers();
}
