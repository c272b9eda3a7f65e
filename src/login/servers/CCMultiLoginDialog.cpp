/*
 * Lets the player pick a role, make it the default, rename it, or enter the game with it. The
 * roles are in `G::multiInfo`, which must be filled before the dialog is built. `RoleList` holds
 * the selection, and the methods read it again at each press. Entering takes two requests: `enter`
 * sends the role's name, then `loadCharInfo` checks the answer and asks for the role's data, after
 * which the city opens.
 */
#include "login/servers/CCMultiLoginDialog.h"

#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/LoginRoad.h"
#include "login/servers/NameChangeDialog.h"
#include "login/servers/RoleList.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/login.h"
#include "ui/CCProgress.h"

using namespace Protocol;

static const Opens<CCMultiLoginDialog> NAMELESS{LoginRoad::showRoleChoice};

static constexpr ccColor3B Lemon{250, 255, 2};

// A merge of servers adds "--" and a number to names that several players have. Such a role needs a new name.
static bool needsNewName(const AccountInfo& role) {
    const std::string name = role.roleName.str();
    // The last mark counts, and only digits may follow it. "Ann--12" has its mark at 3, and the
    // search from 5 finds nothing but digits, so it needs a new name. "Ann--b" doesn't.
    const size_t mark = name.rfind("--");
    return mark != std::string::npos && name.find_first_not_of("0123456789", mark + 2) == std::string::npos;
}

CCMultiLoginDialog::CCMultiLoginDialog(const std::string& background) {
    // Copies `background`, because the pictures may have to be downloaded first, and `init` may
    // then run after the constructor's argument is gone.
    const auto build = [this, background] { init(background); };
    // If the pictures can't be downloaded, begin the login again, because the player can't continue without this
    // dialog.
    const auto failed = [this] {
        tell(game_str("download.texttext1"), OneLine, 100, [] { CCGameChanglePlayerSence::enter(); });
    };
    buildWith({"UI/a/a470_1.png", "UI/a/a470_2.png"}, build, failed);
}
void CCMultiLoginDialog::init(const std::string& background) {
    CCSprite* panel = addSprite(this, background, {400, 240});
    addLabel(panel, game_str("hefudenglu.choose"), {middle(panel).x, panel->getContentSize().height - 55}, Lemon, 24);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    const auto addButton = [&](const char* key, float x, void (CCMultiLoginDialog::*pressed)()) {
        return addTextBtn(menu, {0, "c249", key, {x, 42}, Lemon, 24, {5, -5}}, [this, pressed] { (this->*pressed)(); });
    };
    addButton("hefudenglu.enter", 150, &CCMultiLoginDialog::enterGame);
    m_default = addButton("hefudenglu.moren", 400, &CCMultiLoginDialog::chooseRole);
    m_rename = addButton("hefudenglu.change", 650, &CCMultiLoginDialog::changeRoleName);

    // Two roles take 260. Three would take 390, so from there on the height stays at 330.
    const float height = std::min(130 * float(G::multiInfo.roles.size()), 330.f);
    m_roles = make<RoleList>([this] { showButtons(); });
    addList(m_roles, {20, 75}, {760, height}, 100);
    // `showButtons` reads the list and both buttons, so call it only when all three exist.
    showButtons();
}

void CCMultiLoginDialog::showButtons() {
    const AccountInfo* role = m_roles->chosen();
    show(m_default, !role || m_roles->chosenIndex() != G::morenRole);
    show(m_rename, role && needsNewName(*role));
}

void CCMultiLoginDialog::chooseRole() {
    const AccountInfo* role = m_roles->chosen();
    if (!role) return;
    // Keeps the index from the time of the request, because the selection may change before the
    // answer arrives.
    const auto answered = [index = m_roles->chosenIndex()] {
        CCProgress::closeProgress();
        if (G::updateAccount.result != 0) return;
        G::morenRole = index;
        toast(game_str("hefudenglu.success"), Red);
    };
    CCProgress::openProgress();
    request(Packet_C2S_UpdateDefaultAccount{role->roleName}, {S_2_C_UPDATE_DEFAULT_ACCOUNT}, answered, Quietly);
}

void CCMultiLoginDialog::changeRoleName() {
    if (const AccountInfo* role = m_roles->chosen())
        addToScene(make<NameChangeDialog>(role->roleId, this, role->roleName.str()), 56);
}
void CCMultiLoginDialog::changeNameShow(uint64_t id, const std::string& name) {
    for (AccountInfo& role : G::multiInfo.roles)
        if (role.roleId == id) role.roleName = name;
    m_roles->showName(name);
    show(m_rename, false);
}

void CCMultiLoginDialog::enterGame() {
    const AccountInfo* role = m_roles->chosen();
    if (!role) return;
    // A role with a merged name can't enter. The player gets a message and the dialog for a new
    // name instead.
    if (!needsNewName(*role)) return enter(role->roleName);
    toast(game_str("hefudenglu.needchangename"), Red);
    changeRoleName();
}
void CCMultiLoginDialog::enter(const Text<36>& role) {
    // The indicator stays open through both requests. In this class, only a refusal closes it
    // again.
    CCProgress::openProgress();
    if (const AccountInfo* chosen = m_roles->chosen())
        roleEnters(MyThread::username, MyThread::SERVER_ID, chosen->roleId);
    // `roleEnters` may have cleared this mark. Without the mark, `LoginWatch` could report a lost connection.
    G::s2c_msg[S_2_C_ACCOUNT_MULTI_INFO] = true;
    request(Packet_C2S_EnterGame{role}, {S_2_C_ENTER_GAME}, &CCMultiLoginDialog::loadCharInfo, Quietly);
}
void CCMultiLoginDialog::loadCharInfo() {
    if (G::enterGameInfo.result != 0) {
        CCProgress::closeProgress();
        return refuse("newlogin.loginfaith");
    }
    // The account is stored only here, when the role's data has arrived, so a refused login
    // doesn't replace what the device remembers.
    const auto loaded = [] {
        LoginRoad::showCity();
        LoginRoad::keepAccount();
    };
    request(Packet_C2S_LoadCharInfo{}, {S_2_C_CHAR_LOAD_END}, loaded, Quietly);
}
