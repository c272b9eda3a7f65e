/*
 * Offers a choice of three kinds of report with a title and a text, and posts them through
 * `UserHttp`. `send` refuses an empty title or text, opens the progress display and passes `sent`
 * as the callback. `sent` closes that display and shows the outcome, so the two must stay paired.
 */
#include "login/accounts/BugSubmit.h"

#include "app/Settings.h"
#include "features/profile/CCSysDialog.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "ui/CCProgress.h"
#include "web/UserHttp.h"

// The constructor copies both strings into const members, so a report carries the role and the
// server that were current when the form was opened.
static const Opens<BugSubmit> NAMELESS{
    [] { addToScene(make<BugSubmit>(G::accinfo.roleName.str(), G::localServerId.serverId)); }};

BugSubmit::BugSubmit(const std::string& roleName, const std::string& serverId)
    : m_roleName(roleName), m_serverId(serverId) {
    m_panel = LoginRoad::addFrame(this);
    m_menu = add(m_panel, make<MyMenuNotPass>(), {}, 1);
    addSpriteFrame(this, "d671.png", {400, 424});
    addSpriteFrame(m_panel, "d661.png", at(52, 105));
    addSpriteFrame(m_panel, "d656.png", at(322, 105));
    addSpriteFrame(m_panel, "d662.png", at(52, 147));
    addSpriteFrame(m_panel, "d663.png", at(52, 189));
    addSpriteFrame(m_panel, "d657.png", at(637, 232));
    addSprite(m_panel, "UI/a/a353.png", at(637, 422));
    constexpr ccColor3B pale{255, 255, 160};
    const std::string &contact = Settings::get("contact_word"), &site = Settings::get("official_site");
    addLabel(m_panel, game_str("user.alert16") + contact, at(637, 402), pale, 16);
    addLabel(m_panel, game_str("user.alert17") + contact, at(637, 422), pale, 16);
    addLabel(m_panel, game_str("user.alert18") + site, at(637, 442), pale, 16);

    m_kinds = add(m_panel, make<MyRadioMenu>());
    int kind = 0;
    for (const char* key : {"user.alert13", "user.alert14", "user.alert15"}) {
        ++kind;
        // `kind` runs from 1 to 3, which puts the boxes at x = 120, 260 and 400.
        auto* box = addTextBtn(m_kinds, {kind, "d658", "", at(float(140 * kind - 20), 105)}, [] {});
        // Widen the check box so that a tap on its caption works, too.
        CCLabel* caption = addLabel(box, game_str(key), {}, pale, AlignLeft, 20);
        const CCSize size = box->getContentSize();
        caption->setPosition(size.width, size.height / 2);
        const float wider = caption->getContentSize().width;
        box->setContentSize({size.width + wider, size.height});
        // The box grows around its centre, so it moves right by half the growth to keep its left
        // edge in place. A box 40 wide with a caption of 100 becomes 140 wide and moves by 50.
        box->setPosition(box->getPosition() + CCPoint{wider / 2, 0});
        if (kind > 1) continue;
        // The first kind is chosen in advance, because `send` uses the selected item without
        // checking that there is one.
        m_kinds->setOnSelectItem(box);
        box->selected();
    }
    m_title = addText("UI/a/a351.png", at(303, 151), MyText::Line, 20);
    m_text = addText("UI/a/a352.png", at(303, 295), MyText::Block, 150, 420);
    addPictureBtn(m_menu, "c66", "d659.png", at(203, 433), [this] { removeFromParent(); });
    addPictureBtn(m_menu, "c66", "d660.png", at(403, 433), [this] { send(); });
    addAlert(middle(m_panel));
}

void BugSubmit::send() {
    if (m_title->typed().empty()) return setAlert("user.alert21");
    if (m_text->typed().empty()) return setAlert("user.alert22");
    CCProgress::openProgress();
    UserHttp::sendBug(m_kinds->getOnSelectItem()->getTag(), m_serverId, m_roleName, m_title->typed(), m_text->typed(),
                      {this, &BugSubmit::sent});
}
void BugSubmit::sent(bool isTaken) {
    CCProgress::closeProgress();
    setAlert(isTaken ? "user.alert19" : "user.alert20");
    // After a failure the typed texts stay, so the player can send them again. After a success the
    // empty title stops a second tap from sending the same report twice.
    if (!isTaken) return;
    m_title->fill("");
    m_text->fill("");
}
void BugSubmit::menuCloseCallback(CCObject*) {
    addToScene(make<CCSysDialog>());
    removeFromParent();
}
