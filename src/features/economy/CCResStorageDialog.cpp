#include "features/economy/CCResStorageDialog.h"

#include "config/numberedKey.h"
#include "features/arena/CCAthleticsExchangeDialog.h"
#include "features/economy/ResourceStock.h"
#include "features/economy/ResStorageItemInfoPanel.h"
#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "features/shops/CCSuperBusinessDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/economy.h"
#include "ui/IconGrid.h"
#include "ui/MyMenu.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using G = GlobelValue;

static const DialogTab<CCResStorageDialog> NAMELESS{63};

static constexpr ccColor3B Paper{250, 239, 211};

CCResStorageDialog::CCResStorageDialog() {
    CCSprite* back = addSprite(this, "UI/a/a200.png", {12, 60}, BottomLeft);
    addLabel(back, game_str("shop.res.title"), {middle(back).x, 365}, Straw);
    m_card = add(this, make<ResStorageItemInfoPanel>(), {632, 60});
    addLabel(this, game_str("shop.res.tip"), {180, 35}, {255, 70, 70});
    addTextBtn(add(this, make<MyMenuNotPass>(), {320, 34}, 1),
               {1, {"c48_1.png", "c48_2.png", "c47_3.png"}, "shop.res.use", {240, 0}, Cream});
    await({S_2_C_RESOURCES_INFO}, &CCResStorageDialog::loadRes, EachTime);
    // All but the first are for the arena's shop, which is opened from here.
    buildWith({"UI/a/a640.png", "UI/a/a656.png", "UI/a/a657.png", "UI/a/a658.png", "UI/a/a542_01.png"},
              {this, &CCResStorageDialog::loadRes}, [] {});  // without them it stays, empty
}
void CCResStorageDialog::onExit() {
    if (m_grid) s_scrolled = m_grid->scrolled();
    CCDialogBase1::onExit();
}

void CCResStorageDialog::loadRes() {
    request(Packet_C2S_Load_Resourece_Warehouse(), {S_2_C_LOAD_RESOURCE_WAREHOUSE}, &CCResStorageDialog::updateList,
            Quietly);
}
void CCResStorageDialog::updateList() {
    initResourceWarehouseStruct();
    const bool isFirst = !m_grid;
    m_grid = IconGrid::replace(m_grid, this,
                               {.view = {{20, 70}, {592, 339}}, .columns = 7, .cell = {85, 85}, .frameSide = 86.4f},
                               [this](IconGrid& grid) { fill(grid); }, {this, &CCResStorageDialog::choose});
    if (isFirst) m_grid->scrollTo(s_scrolled);
    if (G::resStorageIndex < m_grid->size()) m_grid->choose(G::resStorageIndex);
}
void CCResStorageDialog::fill(IconGrid& grid) {
    m_items.clear();
    for (const auto& [category, items] : G::s_loadResourceWarehouse) {
        grid.addTitle("UI/a/a640.png", game_str(numberedKey("shop.res.text%d", category)), Paper);
        for (const auto& item : items) {
            m_items.push_back(&item);
            const auto icon = [&] { return CCReourceManager::spriteWithFile(item.iconPath, "d756.png"); };
            CCMenuItem* cell = grid.addCell(icon(), icon());
            const CCSize size = cell->getContentSize();
            addMultiLineLabel(cell, "*" + to_str(item.count), {72, 25}, {size.width * 0.45f, size.height * 0.13f},
                              Paper, AlignRight)
                ->setScale(1 / cell->getScale());
            cell->setCallback([this, &grid, index = grid.size() - 1] {
                if (!grid.isTouchInView()) return;
                grid.choose(index);
                if (m_taps.isSecond(0)) JumpToUse();
            });
        }
    }
}
void CCResStorageDialog::choose(int index) {
    G::resStorageIndex = index;
    const auto& item = *m_items[size_t(index)];
    m_card->updateLocalInfosExt(item.iconPath, item.name, item.count, item.isAttStone ? item.ident : 0);
}

// Using things

static bool hasReached(int level) {
    if (G::buildingLevel(0) >= level) return true;
    toast(game_str("fight.force.text21"), Red);
    return false;
}
static void openFrom(int level, const char* tab, const std::vector<std::string>& tabs) {
    if (hasReached(level)) CCDialogBase1::openTab(tab, tabs);
}

void CCResStorageDialog::JumpToUse() {
    if (size_t(G::resStorageIndex) >= m_items.size()) return;
    const auto& item = *m_items[size_t(G::resStorageIndex)];
    if (item.isSkillCard) {
        openFrom(120, "13", tabsOfGenerals());
        menuCloseCallback();
    } else if (item.isAttStone) {
        if (!hasReached(110)) return;
        openTab("5", tabsOfItems());
        removeFromParent();
    } else if (item.materialType == 34) {
        openFrom(120, "13", tabsOfGenerals());
    } else if (item.materialType == 24) {
        openFrom(130, "40", {"40", "41", "42", "43"});
    } else if (item.materialType == 0) {
        spend(item.ident);
    }
}
void CCResStorageDialog::spend(int type) {
    CCGamePublicWidget* hud = CCGamePublicWidget::ofRunningScene();
    switch (type) {
        case 11: return openFrom(75, "19", {"18", "19", "20"});
        case 12:
        case 18:
        case 19:
        case 20:
        case 21:
            if (hasReached(120)) CCNewGeneralSoulDialog::addDialogToScene();
            return;
        case 13: return openFrom(75, "18", {"18", "19", "20"});
        case 15:
        case 16:
            if (!G::isPassInstance(18)) return toast(game_str("fight.force.text21"), Red);
            addToScene(make<CCSuperBusinessDialog>());
            return;
        case 33:
            if (G::s_isSpecialVersion || !hasReached(80) || !hud) return;
            shouldAutoPopUp = true;
            return Openers::menuCityBattleEnter(*hud);
        case 36: return openFrom(120, "53", tabsOfGenerals());
        case 37: return openFrom(120, "17", tabsOfGenerals());
        case 43:
        case 44:
        case 45:
        case 46:
            if (hud) Openers::loadTavernRes(*hud);
            return;
        case 51: addToScene(make<CCAthleticsExchangeDialog>(), 58); return;
        case 58:
            return request(Packet_C2S_UseCashGift(), {S_2_C_USE_CASH_GIFT}, &CCResStorageDialog::waitUseVipExp,
                           Quietly);
        default: return openFrom(120, "13", tabsOfGenerals());
    }
}
void CCResStorageDialog::waitUseVipExp() {
    toast(game_str("shop.res.text13", G::s_useCashGift.amount, G::s_useCashGift.vipLevel), Red);
    loadRes();
}
