#include "ui/CCDialogBase1.h"

#include <algorithm>

#include "engine/CCDirector.h"
#include "net/messages/generals.h"
#include "state/campaign.h"
#include "state/events.h"

DialogTabRow::DialogTabRow(int number, CCDialogBase1* (*build)()) : m_number(number), m_build(build), m_next(s_all) {
    s_all = this;
}
CCDialogBase1* DialogTabRow::make(int number) {
    for (const DialogTabRow* row = s_all; row; row = row->m_next)
        if (row->m_number == number) return row->m_build();
    return nullptr;
}

static std::vector<void (*)()>& closings() {
    static std::vector<void (*)()> calls;
    return calls;
}
DialogClosed::DialogClosed(void (*call)()) { closings().push_back(call); }

CCDialogBase1::CCDialogBase1(bool asksForGenerals) : m_closeMenu(make<MyMenuNotPass>()) {
    addSprite(this, "UI/a/a107.png", {400, 240});
    add(this, m_closeMenu, {}, 10000);
    auto* close = addTextBtn(m_closeMenu, {0, "c52", "", {769, 449}}, {this, &CCDialogBase1::menuCloseCallback});
    m_closeMenu->reorderChild(close, 10000);
    // What the player has spent since then, and whom he has given up.
    if (asksForGenerals && (G::s_demoteState || G::s_demoteStateExt)) {
        G::s2c_msg[S_2_C_REBUILD_GENERAL_INFO] = false;
        Protocol::send(Protocol::Packet_C2S_RebuildGeneralInfo());
    }
    if (s_bNeedRecordDlg) s_recorded.push_back(this);
}
CCDialogBase1::~CCDialogBase1() { std::erase(s_recorded, this); }

void CCDialogBase1::menuCloseCallback(CCObject*) {
    for (auto* call : closings()) call();
    removeFromParent();
}

void CCDialogBase1::setDialogTopTag(const std::vector<std::string>& menuIds, const std::string& current) {
    setTag(getUserDefTag());
    m_menuIds = menuIds;
    m_current = current;
    const CCXMLData table = CCDataTools::getXMLRootData(XML_NAME::MainCityDialogConfig);
    int shown = 0;
    for (const std::string& id : menuIds) {
        const CCXMLData item = table.child("MenuItem", "id", id);
        const int campaign = item.number("passcam");
        if (!item || item.number("lvlLimit") > G::mainLevel()) continue;
        if (campaign && !G::isPassInstance(campaign)) continue;
        const float step = campaign ? 110 : 102;
        const std::string color = item.text("color");
        auto* tab = addTextBtn(m_closeMenu,
                               {.tag = item.number("id"),
                                .frames = {"c200_1.png", "c201_1.png", "c201_1.png"},
                                .key = "",
                                .at = {67 + step * float(shown), 455},
                                .color = color.empty() ? White : CCDataTools::getColorCCC3(color)},
                               {this, &CCDialogBase1::menuItemCallback});
        getTextBtnLabel(tab)->setString(item.text("label"));
        tab->setEnabled(id != current);
        m_closeMenu->reorderChild(tab, shown++);
    }
}

// The next dialog takes the place of this one, or a higher one than usual with it.
static void replaceBy(CCDialogBase1* next, CCDialogBase1* old) {
    const int z = std::max(50, old->getZOrder());
    old->removeFromParent();
    addToScene(next, z);
}

void CCDialogBase1::menuItemCallback(CCObject* sender) {
    const int number = static_cast<CCNode*>(sender)->getTag();
    CCDialogBase1* next = DialogTabRow::make(number);
    if (!next) return;
    next->setDialogTopTag(m_menuIds, std::to_string(number));
    replaceBy(next, this);
}

void CCDialogBase1::openTab(const std::string& current, const std::vector<std::string>& menuIds, int z) {
    CCDialogBase1* dialog = DialogTabRow::make(std::stoi(current));
    if (!dialog) return;
    dialog->setDialogTopTag(menuIds, current);
    addToScene(dialog, z);
}
std::vector<std::string> CCDialogBase1::tabsOfGenerals() {
    std::vector<std::string> tabs{"13", "14", "0", "15", "16", "17"};
    if (G::mainLevel() >= 100) tabs.push_back("53");
    return tabs;
}
std::vector<std::string> CCDialogBase1::tabsOfItems() {
    std::vector<std::string> tabs{"1", "63", "3", "5", "6", "4"};
    if (G::s_isSpecialVersion) std::erase(tabs, "3");  // the mall
    return tabs;
}
void CCDialogBase1::reloadView() {
    menuCloseCallback();
    CCDialogBase1* generals = DialogTabRow::make(13);
    if (!generals) return;
    generals->setDialogTopTag(tabsOfGenerals(), "13");
    addToScene(generals);
}

void CCDialogBase1::beginRecordDlg() {
    s_recorded.clear();
    s_bNeedRecordDlg = true;
}
void CCDialogBase1::endRecordDlg() { s_bNeedRecordDlg = false; }
void CCDialogBase1::destroyRecordDlgs() {
    for (CCDialogBase1* dialog : std::exchange(s_recorded, {})) dialog->removeFromParent();
}
