#include "features/general_training/CCGeneralsPanel.h"

#include <utility>

#include "app/GlobelValue.h"
#include "app/Relogin.h"
#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "net/messages/generals.h"
#include "ui/CCDialogBase1.h"
#include "web/CCReourceManager.h"

static constexpr int StatusTag = 520, WornTag = 521;

// The choice that goes along. A column that closes still tells how far it was scrolled, hence the mark.
static int s_index = 0;
static CCPoint s_offset;
static bool s_startsAtTop = true;
static void forgetChoice() {
    s_index = 0;
    s_startsAtTop = true;
}
static const DialogClosed whenClosed{forgetChoice};
static const Relogin whenLoggedInAnew{forgetChoice};

CCGeneralsPanel::CCGeneralsPanel(CCPoint at, bool isMain) : m_at(at), m_isMain(isMain), m_selectedIndex(s_index) {
    if (isMain) pThis = this;
    const CCSprite* back = addSprite(this, "UI/a/a108.png", {}, BottomLeft);
    addLabel(this, game_str("general.generallist"), {middle(back).x, 414}, Straw, 14);
}
CCGeneralsPanel::~CCGeneralsPanel() {
    if (pThis == this) pThis = nullptr;
}
void CCGeneralsPanel::onExit() {
    if (m_grid && m_isMain) s_offset = m_grid->getContentOffset();
    CCLayer::onExit();
}

void CCGeneralsPanel::updateGenerals(const std::vector<Protocol::SGeneralInfo*>& generals) {
    const bool isFirst = !m_grid;
    m_mainMark = nullptr;
    m_grid = IconGrid::replace(m_grid, this,
                               {.panel = m_at, .view = {{17, 7}, {100, 396}}, .cell = {85, 96}, .frame = "d385.png"},
                               [&](IconGrid& grid) {
                                   for (const Protocol::SGeneralInfo* general : generals)
                                       addCell(grid, general->generalId);
                               },
                               {this, &CCGeneralsPanel::choose});
    if (isFirst && !std::exchange(s_startsAtTop, false)) m_grid->keepOffset(s_offset);
    for (const Protocol::SGeneralInfo* general : generals) setGeneralEqNumIconStatus(general->generalId);
    m_grid->choose(m_selectedIndex);
}
void CCGeneralsPanel::addCell(IconGrid& grid, uint32_t generalId) {
    const CCXMLData row = CCDataTools::getGeneralInfo(int(generalId));
    const auto portrait = [&] { return CCReourceManager::spriteWithFile("Image/" + row.text("icon"), "d756.png"); };
    CCMenuItem* cell = grid.addCell(portrait(), portrait(), generalId);
    IconGrid::addName(cell, row);
    // Epic generals have the frame of rare ones.
    const int quality = row.number("qualityType");
    if (quality >= 1 && quality <= 5)
        addSpriteFrame(cell, "d1008_" + to_str(quality > 3 ? quality - 1 : quality) + ".png", middle(cell), Middle, 55);
    addSpriteFrame(cell, "d470.png", {85, 5}, Middle, 56)->setTag(StatusTag);
    cell->getChildByTag(StatusTag)->setVisible(false);
}

void CCGeneralsPanel::choose(int index) {
    m_selectedIndex = index;
    m_selected = m_grid->idAt(index);
    if (m_isMain) s_index = index;
    updateGeneralInfo();
}
void CCGeneralsPanel::updateGeneralInfo() {
    for (const auto& follower : m_followers) follower(m_selected);
}

void CCGeneralsPanel::setGeneralStatus(uint32_t generalId, bool isMarked) {
    if (CCNode* cell = m_grid ? m_grid->cellOf(generalId) : nullptr)
        cell->getChildByTag(StatusTag)->setVisible(isMarked);
}
void CCGeneralsPanel::setGeneralEqNumIconStatus(uint32_t generalId) {
    CCNode* cell = m_grid ? m_grid->cellOf(generalId) : nullptr;
    if (!cell) return;
    cell->removeChildByTag(WornTag);
    const int worn = CCDataTools::getEquipmenNumByGeneralId(int(generalId));
    if (worn == 0) return;
    const char* mark = worn <= 2 ? "d1061_1.png" : worn <= 5 ? "d1061_2.png" : "d1061_3.png";
    addSpriteFrame(cell, mark, {18, 15}, Middle, 56)->setTag(WornTag);
}
void CCGeneralsPanel::setMainGeneral(uint32_t generalId) {
    CCNode* cell = m_grid ? m_grid->cellOf(generalId) : nullptr;
    if (!cell) return;
    if (m_mainMark) m_mainMark->removeFromParent();
    m_mainMark = addSpriteFrame(cell, "d303.png", {0, 80}, Middle, 56);
    addLabel(m_mainMark, game_str("general.main"), middle(m_mainMark), White, 15);
}
