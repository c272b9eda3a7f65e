#include "features/economy/CCStorageDialog.h"

#include <json/value.h>

#include <cmath>

#include "app/DebugLog.h"
#include "config/lookups/equipment.h"
#include "features/economy/CCLvlGift.h"
#include "features/economy/ItemSale.h"
#include "features/economy/ItemScroll1.h"
#include "features/general_growth/CCGeneralDemoteDialog.h"
#include "features/items/ItemInfoPanel.h"
#include "net/messages/equipment_draw.h"
#include "net/messages/smithy.h"
#include "state/equipment.h"
#include "state/general_growth.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/warehouse.h"
#include "ui/CCOKDialog.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const DialogTab<CCStorageDialog> NAMELESS{Tab::Storage};
static constexpr int PlacesForGift = 3;
static constexpr CCPoint BesideGrid{490, 200};

static int64_t freePlaces() { return int64_t(G::charInfo.storageSize) - G::charInfo.storageUsed; }
static bool isCellOpening() {
    return G::s_loadWarehouseCellInfo.cellId >= 1 && G::s_loadWarehouseCellInfo.cellId <= 50;
}
static int64_t enlargingPrice() {
    return G::s_getDiscountedValue(Discount::WarehouseCell,
                                   CCDataUitls::getEnlargeStoreCost(int32_t(G::charInfo.storageSize)));
}
static CCXMLData entryOf(const ItemData* item) { return item ? CCDataTools::getItemInfo(item->itemId) : CCXMLData(); }

CCStorageDialog::CCStorageDialog() {
    m_grid = add(this, make<ItemScroll1>(CCPoint{12, 60}, G::storageIndex), {12, 60});
    m_grid->setItemInfoPanel(add(this, make<ItemInfoPanel>(), {632, 60}));
    const auto addField = [&](const char* key, float y) {
        CCSprite* field = addSprite(this, "UI/a/a154.png", {124, y});
        addLabel(field, game_str(key), {38, 11});
        return addLabel(field, "", {125, 11});
    };
    m_sellPriceLabel = addField("price", 46);
    keepText(addField("sto.position", 22), [] { return outOf(G::charInfo.storageUsed, G::charInfo.storageSize); });
    m_cellPriceLabel = addLabel(this, "", {240, 34}, {255, 255, 99});

    auto* menu = add(this, make<MyMenuNotPass>(), {320, 34}, 1);
    const Frames plain{"c47", 3}, strong{"c48_1.png", "c48_2.png", "c47_3.png"};
    const auto addButton = [&](Tag tag, const Frames& frames, const char* key, float x) {
        CCMenuItem* button = addTextBtn(menu, {tag, frames, key, {x, 0}, Cream});
        getTextBtnLabel(button)->setPosition(58, 28);
        return button;
    };
    addButton(AddCell, plain, "add_sto", 0);
    m_drawButton = addButton(Draw, plain, "get", 130);
    m_drawAllButton = addButton(DrawAll, plain, "dialog.storage.oneKeyGet", 130);
    m_sellButton = addButton(Sell, strong, "sell", 260);
    m_degradeButton = addButton(Degrade, strong, "dialog.intensify.yjjj", 390);
    m_useButton = addButton(Use, strong, "useitem", 390);
    for (CCMenuItem* button : {m_drawAllButton, m_degradeButton, m_useButton}) show(button, false);
    m_notices = add(this, make<CCNoticeLayer>(), {}, 20);

    m_grid->setActionButton(m_degradeButton);
    m_grid->setOpenCell({this, &CCStorageDialog::doAddCell});
    m_grid->setFollower([this](uint32_t) { updateButtons(); });
    if (!G::isLoadItems) send(Packet_C2S_EquipmentLoadAll());
    when([] { return G::isLoadItems; }, &CCStorageDialog::updateItems);
    schedule(&CCStorageDialog::tickTime, 1);
    schedule(&CCStorageDialog::followCells, 0.2f);
    tickTime();
}
void CCStorageDialog::onExit() {
    G::storageIndex = m_grid->getSelectedIndex();
    CCDialogBase1::onExit();
}

// The grid must be filled again when the result of this function changes.
static std::vector<std::pair<uint32_t, bool>> shownCells() {
    std::vector<std::pair<uint32_t, bool>> cells{{G::charInfo.storageSize, isCellOpening()}};
    for (const ItemData* item : G::getStorageItems()) cells.emplace_back(item->uniqueId, item->countdown.left() == 0);
    return cells;
}
// Runs regularly, because the cells and items can change at any time.
void CCStorageDialog::followCells(float) {
    if (G::isLoadItems && shownCells() != m_shownCells) updateItems();
}
void CCStorageDialog::updateItems() {
    m_shownCells = shownCells();
    const uint32_t selected = m_grid->getSelected();
    m_grid->updateItemList(G::getStorageItems());
    const ItemData* item = ItemStore::find(m_grid->getSelected());
    if (item && item->uniqueId != selected) m_next.chosen(item->itemId);
    updateButtons();
    tickTime();
}
void CCStorageDialog::updateButtons() {
    const ItemData* item = ItemStore::find(m_grid->getSelected());
    const CCXMLData entry = entryOf(item);
    if (!entry) return;
    const bool isUsed = entry.number("type") == ItemType::Chest || entry.number("type") == ItemType::Voucher;
    const bool isGift = entry.number("boxType") == 1, isStored = item->countdown.left() == 0;
    m_sellPriceLabel->setString(to_str(entry.number("sell")));
    m_useButton->setVisible(isUsed);
    m_useButton->setEnabled(isUsed && isStored);
    m_degradeButton->setVisible(!isUsed);
    m_sellButton->setEnabled(!isGift);
    getTextBtnLabel(m_useButton)->setString(game_str(isGift ? "useitemOpen" : "useitem"));
    show(m_drawButton, !isStored);
    show(m_drawAllButton, isStored);
}
void CCStorageDialog::tickTime(float) {
    const auto& cell = G::s_loadWarehouseCellInfo;
    m_cellPrice = 50;
    if (isCellOpening()) {
        const int64_t whole = 60 * ItemScroll1::getTimeByCellId(int(cell.cellId));
        const int64_t left = std::max<int64_t>(0, whole - cell.elapsed - (Arrived::now() - cell.arrived.at));
        m_cellPrice = int64_t(std::ceil(float(cell.price) * (float(left) / float(whole))));
    }
    m_cellPriceLabel->setString(to_str(m_cellPrice) + game_str("gold"));
}

void CCStorageDialog::notice(const char* key, const char* color, CCPoint at) { m_notices->showMsg(key, color, at); }
bool CCStorageDialog::refusesAsBusy() {
    if (!isAsking(m_asked)) return false;
    notice("notice.socket.error2", "0xffff00");
    return true;
}
// Sends only one request at a time, because each reply may change the warehouse.
template <class Message>
void CCStorageDialog::act(const Message& message, uint32_t reply, Callback<> done) {
    if (refusesAsBusy()) return;
    m_asked = reply;
    const auto answered = [this, done] {
        updateItems();
        done();
    };
    request(message, {reply}, answered, Quietly);
}

void CCStorageDialog::OnClick(int tag) {
    switch (tag) {
        case AddCell: return doAddCell();
        case Draw: return draw(ItemStore::find(m_grid->getSelected()), false);
        case DrawAll: return drawAll();
        case Sell: return offerSale();
        case Degrade: return offerDegrading();
        case Use: return use();
    }
}

// Cells of the warehouse

void CCStorageDialog::doAddCell() {
    if (!isCellOpening())
        offerCell(CostNotice::WarehouseCell, "dialog.storage.addslot", "sysset.notice.text20", enlargingPrice,
                  [this] { enlarge(); });
    else if (m_cellPrice > 0)
        offerCell(
            CostNotice::CellAcceleration, "dialog.storage.accelerate_cell", "sysset.notice.text33",
            [this] { return m_cellPrice; }, [this] { accelerate(); });
    else
        ask([this] { unlock(); })->setStr(game_str("dialog.storage.unlock"));
}
void CCStorageDialog::offerCell(CostNotice question, const char* key, const char* paidKey,
                                std::function<int64_t()> price, Callback<> buy) {
    if (refusesAsBusy()) return;
    askOnce(question, std::move(buy), {.spent = {paidKey, price()}})
        ->buyNotice(key, price())
        ->whilePriced(price, {this, &CCStorageDialog::doAddCell});
}
void CCStorageDialog::enlarge() {
    if (G::charInfo.gold < enlargingPrice()) return notice("dialog.storage.error1", "0xFF0000", BesideGrid);
    act(Packet_C2S_AddWareHouseNum(), S_2_C_ADD_WAREHOUSE_NUM, [this] {
        if (!G::isAddSuc) return notice("dialog.storage.error2");
        notice("dialog.storage.text1", "0x33cc00");
        m_cellPriceLabel->setString(to_str(enlargingPrice()) + game_str("gold"));
    });
}
void CCStorageDialog::accelerate() {
    if (G::charInfo.gold < m_cellPrice) return notice("dialog.storage.error5", "0xFF0000", BesideGrid);
    act(Packet_C2S_Accelerate_Warehouse_Cell(), S_2_C_ACCELERATE_WAREHOUSE_CELL, [this] {
        if (G::s_accelerateWarehouseCell.result > 0) notice("dialog.storage.text3", "0x33cc00");
    });
}
void CCStorageDialog::unlock() { act(Packet_C2S_Unbind_Warehouse_Cell(), S_2_C_UNBIND_WAREHOUSE_CELL, nullptr); }

// Fetching items that wait outside the warehouse

void CCStorageDialog::draw(const ItemData* item, bool goesOn) {
    if (!item || item->countdown.left() == 0) return;
    if (freePlaces() <= 0) return notice("dialog.storage.error3");
    act(Packet_C2S_DrawEquipment{item->uniqueId}, S_2_C_DRAW_EQUIPMENT, [this, goesOn, drawn = item->uniqueId] {
        notice(G::drawItemRet ? "dialog.storage.text2" : "dialog.storage.error4", "0x33cc00");
        // Stop if the item's countdown still runs. The item is then still outside the warehouse, and `drawAll` would
        // request it again and again.
        const ItemData* after = ItemStore::find(drawn);
        if (goesOn && G::drawItemRet && (!after || after->countdown.left() == 0)) drawAll();
    });
}
void CCStorageDialog::drawAll() {
    if (freePlaces() <= 0) return notice("dialog.storage.error3");
    if (refusesAsBusy()) return;
    for (const auto& [uniqueId, item] : G::itemMap)
        if (item.countdown.left() > 0) return draw(&item, true);
}

// Selling and degrading

bool CCStorageDialog::refusesAsLocked(uint32_t uniqueId) {
    const bool isLocked = ItemStore::isLocked(*ItemStore::findDetails(uniqueId));
    if (isLocked) notice("eq.locking.error1", "0xFF0000", BesideGrid);
    return isLocked;
}
void CCStorageDialog::offerSale() {
    const uint32_t uniqueId = m_grid->getSelected();
    const ItemData* item = ItemStore::find(uniqueId);
    if (!item || !ItemStore::findDetails(uniqueId) || refusesAsLocked(uniqueId)) return;
    CCOKDialog* box = ask([this, uniqueId] { sell(uniqueId); });
    box->setItemOp("lk.appiont.text1", item->itemId, "lk.appiont.text2");
    constexpr int byTenLevels[] = {10, 20, 30, 50, 70};
    if (const int level = entryOf(item).number("needLevel"); level >= 120)
        box->OkNoticeExt2(game_str("lk.appiont.text8") + to_str(byTenLevels[std::min(4, (level - 120) / 10)]));
}
void CCStorageDialog::sell(uint32_t uniqueId) {
    const ItemData* item = ItemStore::find(uniqueId);
    const ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    if (refusesAsBusy() || !item || !details) return;
    if (details->strengthenLevel > 1) return notice("lk.appiont.error6", "0xff0000", {400, 400});
    if (!hasRoomForSilver(entryOf(item).number("sell"))) return notice("lk.appiont.error5", "0xff0000", {400, 400});
    act(Packet_C2S_SaleEquipmentFromWareHouse{uniqueId}, S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE,
        [this, itemId = item->itemId] {
            if (G::saleEqRes) m_coins.play();
            tellOfSale(m_notices, itemId);
        });
}
void CCStorageDialog::offerDegrading() {
    const uint32_t uniqueId = m_grid->getSelected();
    const ItemData* item = ItemStore::find(uniqueId);
    const ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    if (!item || !details) return;
    const float silver = CCDataTools::getStrengtheningCost(entryOf(item), details->strengthenLevel) * 0.8f;
    if (!hasRoomForSilver(int64_t(silver))) return notice("dialog.intensify.error3", "0xFF0000", BesideGrid);
    if (details->strengthenLevel <= 1) return notice("dialog.intensify.error7", "0xFF0000", BesideGrid);
    if (refusesAsLocked(uniqueId)) return;
    constexpr uint8_t toFirstLevel = 3;
    ask([this, uniqueId] {
        request(Packet_C2S_EquipmentAction{uniqueId, toFirstLevel}, {S_2_C_EQUIPMENT_ACTION},
                &CCStorageDialog::degraded);
    })->setStr(game_str("dialog.intensify.text19"));
}
void CCStorageDialog::degraded() {
    const ItemData* item = ItemStore::find(G::eqAct.uniqueId);
    if (item && G::eqAct.result != 0) {
        tellOfItem(m_notices, item->itemId, "dialog.intensify.text5", "dialog.intensify.text4", "0xff0000");
    } else if (item && (G::eqAct.action == 2 || G::eqAct.action == 3)) {
        tellOfItem(m_notices, item->itemId, "dialog.intensify.text5", "dialog.intensify.text6", "0x33cc00");
        m_notices->Intensify("dialog.intensify.text20", "dialog.intensify.text21", to_str(G::eqAct.silver), "0x33cc00",
                             "0xFFFFFF");
    }
    m_grid->updateItem();
}

// Using items

void CCStorageDialog::use() {
    const uint32_t uniqueId = m_grid->getSelected();
    const ItemData* item = ItemStore::find(uniqueId);
    const CCXMLData entry = entryOf(item);
    if (isAsking(m_asked) || !entry || m_next.noteHastyTap(item->itemId)) return;
    const int type = entry.number("type"), ident = entry.number("ident");
    const bool teachesTheLord = type == ItemType::Chest && ident >= 539 && ident <= 541;
    if (entry.number("boxType") == 1) {
        if (freePlaces() < PlacesForGift) return notice("dialog.storage.error3");
        addChild(make<CCLvlGift>(entry, [this, uniqueId] { userItem(uniqueId); }), 10);
    } else if (type == ItemType::Voucher) {
        Json::Value model;
        model["epDbId"] = uniqueId;
        CCGeneralDemoteDialog::addDialogToScene(nullptr, model, 50);
        menuCloseCallback();
    } else if (teachesTheLord && G::s_isFirstGetInfo) {
        notice("notice.socket.error2", "0xffff00");
    } else {
        useChest(uniqueId);
    }
}
void CCStorageDialog::userItem(uint32_t uniqueId) {
    debugLog("CCStorageDialog::userItem %u", uniqueId);
    if (freePlaces() < PlacesForGift) return notice("dialog.storage.error6");
    useChest(uniqueId);
}
void CCStorageDialog::useChest(uint32_t uniqueId) {
    act(Packet_C2S_UseChest{uniqueId}, S_2_C_ACTIVITY_USE_CHEST, [this] {
        for (const PatrolReward& reward : G::activityChest.rewards)
            m_notices->showReward(int(reward.type), int(reward.value), {400, 240}, CCNoticeLayer::AsTold,
                                  int(reward.count));
    });
}
