/*
 * Sends a new name for one role to the server and reacts to the answer. The confirm button runs
 * `makeSure`, whose request leads to `renamed`; that reads `G::changeNameInfo` and either leaves
 * the dialog open for another name or passes the name to the owner and closes. `m_unanswered`
 * carries the sent name from one attempt to the next.
 */
#include "login/servers/NameChangeDialog.h"

#include "engine/CCSprite.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/servers/CCMultiLoginDialog.h"
#include "state/login.h"
#include "ui/CCProgress.h"
#include "ui/Naming.h"

using namespace Protocol;

NameChangeDialog::NameChangeDialog(uint64_t role, CCMultiLoginDialog* owner, const std::string& name)
    : m_role(role), m_owner(owner) {
    SpriteFrameCache::shared().addSheet("Image/createCharacter.plist");
    CCSprite* panel = addSprite(this, "UI/a/a224.png", {400, 240});
    addSprite(panel, "UI/a/a318.png", {200, 150});
    const float centre = middle(panel).x;
    auto* menu = add(panel, make<MyMenuNotPass>());
    for (auto* button :
         {addTextBtn(menu, {0, "c47", "seatrade.sure", {centre - 100, 50}, White}, [this] { makeSure(); }),
          addTextBtn(menu, {0, "c48", "seatrade.nosure", {centre + 100, 50}, White},
                     {this, &Dialog::menuCloseCallback})})
        getTextBtnLabel(button)->setPosition(60, 27);
    addTextBtn(menu, {0, "c211", "", {400, 150}}, [this] { menuRandomCallBack(); });
    m_name = addTextField(
        panel, {.at = {200, 150}, .touchArea = {66, 120, 281, 46}, .text = name, .size = 24, .most = 8}, nullptr, 10);
}

void NameChangeDialog::makeSure() {
    if (refusesNewName(*this, m_name)) return;
    const std::string& name = m_name->getText();
    CCProgress::openProgress();
    // Stores the new name and compares the previous one with it. If "Ann" got no answer and is
    // sent again, this is true; after an answer `m_unanswered` is empty, so a fresh "Ann" gives
    // false. The callback copies both values, because the text field can change before the answer
    // comes.
    const bool isAgain = std::exchange(m_unanswered, name) == name;
    request(
        Packet_C2S_AccountChangeName{m_role, name}, {S_2_C_ACCOUNT_CHANGENAME},
        [this, name, isAgain] { renamed(name, isAgain); }, Quietly);
}
void NameChangeDialog::renamed(const std::string& name, bool isAgain) {
    const bool isTaken = G::changeNameInfo.result == 2;
    CCProgress::closeProgress();
    m_unanswered.clear();
    // The name may already belong to this role, if the answer to the previous attempt was lost. Log in again to load
    // the current names.
    if (isTaken && isAgain) return CCGameChanglePlayerSence::enter();
    if (isTaken) return toast(game_str("createAccount.notice.name"), Red, {400, 220});
    toast(game_str("hefudenglu.success"), Green, {400, 220});
    m_owner->changeNameShow(m_role, name);
    m_owner->enter(name);
    // Must come last: it can destroy this object, and the calls above still use `m_owner` and
    // `m_role`.
    removeFromParent();
}

void NameChangeDialog::menuRandomCallBack() {
    request(Packet_C2S_RandName{}, {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
}
