/*
 * Lays out the system menu as a grid of buttons and turns a click into another dialog, a web page
 * or a notice. The numbers in `Entry` tie the parts together: they are the buttons' tags, they
 * index the table of icons and captions, and `OnClick` switches on them. An entry that opens a
 * dialog also removes the menu, while web pages and notices leave it open. The methods at the end
 * wait for flags that are set elsewhere.
 */
#include "features/profile/CCSysDialog.h"

#include <set>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "features/profile/CCertificationName.h"
#include "features/profile/CCMobileBindDialog.h"
#include "features/profile/CSysSettingDialog.h"
#include "features/profile/Sharing.h"
#include "features/shops/vip/CVIPPay.h"
#include "login/accounts/BugSubmit.h"
#include "login/accounts/CCAccountManagerDialog.h"
#include "login/older/DLogin.h"
#include "login/older/DUserMsg.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "net/messages/server.h"
#include "state/web.h"
#include "ui/CCProgress.h"
#include "web/CCGameHttp.h"

static const Opens<CCSysDialog> NAMELESS;

// The menu is added before the backdrop, so it relies on `z` to be drawn above it.
// `menuCloseCallback` is virtual, so the close button runs the override of a derived class.
SystemPage::SystemPage(CCMenu* menu, int z) : m_menu(add(this, menu, {}, z)) {
    addSprite(this, "UI/a/a416_2.png", {400, 240});
    addTextBtn(m_menu, {0, "c52", "", {769, 449}}, {this, &SystemPage::menuCloseCallback});
}

// Returns the entries that the channel hides, numbered from 0.
static std::set<int> hiddenEntries() {
    std::set<int> hidden;
    // The answer "false" means that nothing is hidden. Otherwise it is a list such as "2;4", which
    // hides the forum and the site, since the numbers are one less than the tags.
    if (const std::string state = CCGameSysTools::getInfo("getSysItemState"); state != "false")
        for (const std::string& number : CCDataTools::mySplit(state, ';')) hidden.insert(atoi(number.c_str()));
    return hidden;
}

CCSysDialog::CCSysDialog() : SystemPage(make<MyMenuNotPass>()) {
    // Indexed by `tag - 1`, so the rows must stay in the order of `Entry`. The table ends at
    // `Share`, and so does the loop below.
    const struct {
        const char* icon;
        CCPoint offset;
        std::string caption;
    } entries[] = {{"d655.png", {10, 15}, game_str("dialog.sys.text1")},
                   {"f65.png", {0, 12}, game_str("dialog.sys.text2")},
                   {"f103_1.png", {0, 12}, game_str("dialog.sys.text3")},
                   {"d621.png", {0, 2}, game_str("dialog.sys.text4")},
                   {"d809.png", {0, 12}, "个人中心"},
                   {"d810.png", {0, 12}, game_str("dialog.sys.text6")},
                   {"center.png", {0, 12}, "切换账号"}};
    addSpriteFrame(this, "d670.png", {400, 424}, Middle, 1);
    const std::set<int> hidden = hiddenEntries();
    // Counts just the buttons shown, so a hidden entry leaves no gap. Slot 5 is in column 1 of row
    // 1, at 150 + 163 = 313 and 315 - 120 = 195.
    int slot = 0;
    for (int tag = Account; tag <= Share; ++tag) {
        if (hidden.contains(tag - 1)) continue;
        const auto& entry = entries[tag - 1];
        CCMenuItem* button =
            addTextBtn(m_menu, {tag, "c55", "", {150 + 163 * float(slot % 4), 315 - 120 * float(slot / 4)}});
        const CCPoint at = middle(button) + entry.offset;
        CCSprite* icon = tag == Share ? addSprite(button, entry.icon, at) : addSpriteFrame(button, entry.icon, at);
        if (tag == BugReport) icon->setScale(0.8f);
        addLabel(button, entry.caption, middle(button) - CCPoint{0, 22}, Straw);
        ++slot;
    }
    addLabel(this, "V" + G::gameVersionName, {100, 35}, Straw, 20);
    if (G::current_chanel_flag == "ZIDevirez") addLabel(this, game_str("sysdialog.tex01"), {500, 60}, Red, 18);
}

// Removing the menu can destroy it, so this comes last, and callers return without touching a
// member.
void CCSysDialog::giveWayTo(CCNode* dialog) {
    addToScene(dialog);
    removeFromParent();
}

void CCSysDialog::OnClick(int entry) {
    const auto browse = [](const std::string& prefix, const std::string& address) {
        if (!address.empty()) CCGameSysTools::toPay(prefix + address);
    };
    switch (entry) {
        case Account: return giveWayTo(make<CCAccountManagerDialog>());
        case Settings: return giveWayTo(make<CSysSettingDialog>());
        case Forum: return browse("", ::Settings::get("forum_page"));
        case BugReport: return giveWayTo(make<BugSubmit>(G::accinfo.roleName.str(), G::localServerId.serverId));
        case Site: return browse("http://", ::Settings::get("official_site"));
        case Vip: return giveWayTo(make<CVIPPay>());
        case Share:
            if (CCSharedWeiBoDialog::isOffered()) giveWayTo(make<CCSharedWeiBoDialog>());
            return;
        case NotOpen: return toast(game_str("notice.not.open"), Yellow);
        case Certification: CCertificationName::addDialogToScene(); return removeFromParent();
    }
}

void CCSysDialog::waitCheckBindPhone() {
    const auto checked = [] {
        // Lower the flag, or the next wait would end at once with this old answer.
        CCGameHttp::s_BindResponse = false;
        if (CCGameHttp::s_BindStatus == 1) return refuse("mobile.bind.notice1");
        addToScene(make<CCMobileBindDialog>(), 100);
    };
    when([] { return CCGameHttp::s_BindResponse; }, checked, Quietly);
}

void CCSysDialog::getSingleAccInfoRes(float) {
    if (!G::isGetSingleAccInfoEnd) return;
    CCProgress::closeProgress();
    // An empty server list selects the other variant of the dialog.
    if (DLogin::vServerData.empty()) return giveWayTo(make<DUserMsg2>());
    giveWayTo(make<DUserMsg>());
}

// The end of the attempt and its success are separate flags. Both timers stop as soon as it has
// ended; after a failure the progress display closes and the menu stays.
void CCSysDialog::tulvaSwitchAccount(float) {
    if (!CCGameSysTools::isTrue("isSwithAccEnd")) return;
    unschedule(&CCSysDialog::tulvaSwitchAccount);
    unschedule(&CCSysDialog::tulvaCancelAccount);
    CCProgress::closeProgress();
    if (!CCGameSysTools::isTrue("isSwithSuc")) return;
    LoginRoad::changeChannelAccount();
}
void CCSysDialog::tulvaCancelAccount(float elapsed) {
    // A finished cancellation takes the same way out, which still waits for `isSwithAccEnd`.
    if (CCGameSysTools::isTrue("isCancelEnd")) tulvaSwitchAccount(elapsed);
}
