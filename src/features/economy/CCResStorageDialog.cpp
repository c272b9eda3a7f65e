#include "features/economy/CCResStorageDialog.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/numberedKey.h"
#include "features/arena/CCAthleticsExchangeDialog.h"
#include "features/economy/ResourceStock.h"
#include "features/economy/ResStorageItemInfoPanel.h"
#include "features/shops/CCSuperBusinessDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Entries.h"
#include "state/campaign.h"
#include "state/economy.h"
#include "state/login.h"
#include "ui/eachChange.h"
#include "ui/IconGrid.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CCResStorageDialog> NAMELESS{Tab::Resources};

static constexpr ccColor3B Paper{250, 239, 211};
static constexpr CCRect StockView{12, 70, 600, 339};
static constexpr int StockColumns = 7;
static constexpr float StockCell = 85, StockTitle = 30;

CCResStorageDialog::CCResStorageDialog() {
    CCSprite* back = addSprite(this, "UI/a/a200.png", {12, 60}, BottomLeft);
    addLabel(back, game_str("shop.res.title"), {middle(back).x, 365}, Straw);
    m_card = add(this, make<ResStorageItemInfoPanel>(), {632, 60});
    addLabel(this, game_str("shop.res.tip"), {180, 35}, {255, 70, 70});
    CCNode* use = addTextBtn(add(this, make<MyMenuNotPass>(), {320, 34}, 1),
                             {1, {"c48_1.png", "c48_2.png", "c47_3.png"}, "shop.res.use", {240, 0}, Cream});
    getTextBtnLabel(use)->setPosition(58, 28);
    await({S_2_C_RESOURCES_INFO}, &CCResStorageDialog::loadRes, EachTime);
    eachChange(this, amountsInStock, [this] { loadRes(); });
    // The first picture belongs to the warehouse, the others to the arena's shop, which opens from here.
    buildWith({"UI/a/a640.png", "UI/a/a656.png", "UI/a/a657.png", "UI/a/a658.png", "UI/a/a542_01.png"},
              // If the download fails, the dialog stays open.
              {this, &CCResStorageDialog::loadRes}, [] {});
}

void CCResStorageDialog::loadRes() {
    m_hasChanged = isAsking(S_2_C_LOAD_RESOURCE_WAREHOUSE);
    request(Packet_C2S_Load_Resourece_Warehouse(), {S_2_C_LOAD_RESOURCE_WAREHOUSE}, &CCResStorageDialog::updateList,
            Quietly);
}
void CCResStorageDialog::updateList() {
    initResourceWarehouseStruct();
    m_chosen.reset();
    m_taps = 0;
    unschedule(&CCResStorageDialog::updateDoubleDelay);
    m_grid = IconGrid::replace(m_grid, this,
                               {.view = StockView,
                                .columns = StockColumns,
                                .cell = {StockCell, StockCell},
                                .frameSide = 86.4f,
                                .first = CCPoint{42, -13}},
                               [this](IconGrid& grid) { fill(grid); }, {this, &CCResStorageDialog::choose});
    m_grid->scrollTo(s_scrolled);
    if (m_firstChoice < m_grid->size()) m_grid->choose(m_firstChoice);
    if (m_hasChanged) loadRes();
}
void CCResStorageDialog::fill(IconGrid& grid) {
    m_items.clear();
    // If the list doesn't fill the view, place it at the bottom by adding the remaining height above it.
    float room = StockView.size.height;
    for (const auto& [category, items] : G::s_loadResourceWarehouse)
        room -= StockTitle + StockCell * float((items.size() + StockColumns - 1) / StockColumns);
    grid.addGap(std::max(0.f, room));
    for (const auto& [category, items] : G::s_loadResourceWarehouse) {
        CCSprite* title = makeSprite("UI/a/a640.png");
        addLabel(title, game_str(numberedKey("shop.res.text%d", category)), middle(title) - CCPoint{0, 2}, Paper);
        grid.addGap(StockTitle, title);
        for (const auto& item : items) {
            m_items.push_back(item);
            const auto icon = [&] { return CCReourceManager::spriteWithFileExt(item.iconPath, "d756.png"); };
            CCMenuItem* cell = grid.addCell(icon(), icon());
            const CCSize size = cell->getContentSize();
            addMultiLineLabel(cell, "*" + to_str(item.count), {72, 25}, {size.width * 0.45f, size.height * 0.13f},
                              Paper, AlignRight)
                ->setScale(1 / cell->getScale());
            cell->setCallback([this, &grid, index = grid.size() - 1] {
                if (!grid.isTouchInView()) return;
                grid.choose(index);
                countTap();
            });
        }
    }
}
void CCResStorageDialog::choose(int index) {
    G::resStorageIndex = index;
    s_scrolled = m_grid->scrolled();
    m_chosen = m_items[size_t(index)];
    const auto& item = *m_chosen;
    m_card->setIconScale(1.08f * m_grid->cellAt(index)->getScale());
    m_card->updateLocalInfosExt(item.iconPath, item.name, item.count,
                                item.type == Reward::AttributeStone ? item.ident : 0);
}
// A double tap on a resource works like the button below the list.
void CCResStorageDialog::countTap() {
    if (m_taps++ == 0) scheduleOnce(&CCResStorageDialog::updateDoubleDelay, 0.25f);
}
void CCResStorageDialog::updateDoubleDelay(float) {
    if (std::exchange(m_taps, 0) >= 2) JumpToUse();
}

// Using the selected resource

static void openFrom(int level, Tab tab) {
    if (!Openers::refusesBelow(level)) CCDialogBase1::openTab(tab);
}

void CCResStorageDialog::JumpToUse() {
    if (!m_chosen) return;
    const auto& item = *m_chosen;
    debugLog("ResStorageList::JumpToUse item.name=%s,item.isMaterial=%d,item.ident=%d,item.materialType=%d",
             item.name.c_str(), item.materialType != 0, item.ident, item.materialType);
    if (item.type == Reward::SkillCard) {
        openFrom(120, Tab::Generals);
        menuCloseCallback();
    } else if (item.type == Reward::AttributeStone) {
        Openers::openSmithy([this] { removeFromParent(); });
    } else if (item.materialType == Reward::RareMaterial) {
        openFrom(120, Tab::Generals);
    } else if (item.materialType == Reward::Material) {
        openFrom(130, Tab::Shipyard);
    } else if (!Reward::isThing(item.type)) {
        spend(item.type);
    }
}
void CCResStorageDialog::spend(int type) {
    CCGamePublicWidget* hud = CCGamePublicWidget::ofRunningScene();
    if (type == Reward::Souls || Reward::isSoulMaterial(type)) return Openers::openSouls();
    if (Reward::isTavernPoint(type)) {
        if (hud) Openers::loadTavernRes(*hud);
        return;
    }
    switch (type) {
        case Reward::Crystals: return openFrom(75, Tab::TowerSouls);
        case Reward::TowerOrders: return openFrom(75, Tab::TrialsTower);
        case Reward::PurpleJade:
        case Reward::OrangeJade:
            if (!G::isPassInstance(18)) return refuse("fight.force.text21");
            addToScene(make<CCSuperBusinessDialog>());
            return;
        case Reward::DefencePoints:
            if (G::s_isSpecialVersion || Openers::refusesBelow(80) || !hud) return;
            // If the player leaves the map for the city defence, the next map opens the warehouse again. In the classic
            // edition, he doesn't leave the map, because the city defence only opens a shop.
            return Openers::enterCityDefence(*hud, [] { shouldAutoPopUp = !G::s_isClassicVersion; });
        case Reward::RewardOrders: return openFrom(120, Tab::GeneralRewards);
        case Reward::Feats: return openFrom(120, Tab::Medals);
        case Reward::ArenaPoints: addToScene(make<CCAthleticsExchangeDialog>(), 58); return;
        case Reward::CashGift:
            return request(Packet_C2S_UseCashGift(), {S_2_C_USE_CASH_GIFT}, &CCResStorageDialog::waitUseVipExp,
                           Quietly);
        case Reward::Bun:
        case Reward::Meat:
        case Reward::Wine:
        case Reward::Pearl:
        case Reward::Jade:
        case Reward::Censer:
        case Reward::Amber:
        case Reward::Sapphire:
        case Reward::LangyaJade: return openFrom(120, Tab::Generals);
    }
}
void CCResStorageDialog::waitUseVipExp() {
    toast(game_str("shop.res.text13", G::s_useCashGift.amount, G::s_useCashGift.vipLevel), Red);
    loadRes();
}
