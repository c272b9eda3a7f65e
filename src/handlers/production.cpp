#include "state/production.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/send.h"
#include "state/economy.h"
#include "state/GlobelValue.h"

using namespace Protocol;

static void addProducts(uint8_t count, uint32_t price, bool isForced) {
    if (G::workShopInfo.items.empty()) return;
    WorkShopItemInfo& goods = G::workShopInfo.items[0];
    goods.stock = int32_t(int64_t(goods.stock) + count);
    goods.price = int32_t(price);
    if (isForced && goods.level >= G::buildingLevel(Building::Workshop)) return;
    const int64_t progress = int64_t(goods.progress) + count, needed = 2 * int64_t(goods.level);
    goods.progress = int32_t(progress < needed ? progress : progress - needed);
    if (progress >= needed) ++goods.level;
}
static void product(const Packet_S2C_WorkShopProduceRes& message) {
    G::charTimeInfo[Packet_S2C_CharTimeInfo::Workshop].start(message.produceCooldown);
    addProducts(message.madeCount, message.unitPrice, false);
    if (G::workShopInfo.productionsLeft > 0) --G::workShopInfo.productionsLeft;
    G::item_counts = message.madeCount;
}
static void force_product(const Packet_S2C_WorkShopForceProduceRes& message) {
    addProducts(message.madeCount, message.unitPrice, true);
    G::workShopInfo.forcedPrice =
        std::min(message.forceCost, uint32_t(G::s_getDiscountedValue(Discount::Production, 50)));
    G::force_item_counts = message.madeCount;
}
static void workshop_sale(const Packet_S2C_WorkShopSaleRes& message) {
    Packet_S2C_WorkShopSaleRes::wasSold = message.saleResult == 0;
    if (message.saleResult == 0 && !G::workShopInfo.items.empty()) G::workShopInfo.items[0].stock = 0;
}
static void workshop_select_crit(const Packet_S2C_WorkshopSelectCrit& message) {
    G::workShopSelectCrit = G::workShopInfo.crit = message.critChoice;
}

static void smelt_select_crit(const Packet_S2C_SmeltSelectCrit& message) { G::s_loadSmeltInfo.critOn = message.critOn; }
static void smelt_select_gold(const Packet_S2C_SmeltSelectGold& message) { G::s_loadSmeltInfo.goldOn = message.goldOn; }
static void do_smelt(const Packet_S2C_DoSmelt& smelt) {
    auto& state = G::s_loadSmeltInfo;
    G::s_smeltGain = 0;
    if (smelt.result == 0) return;
    for (size_t i = 0; i < std::min(smelt.stock.size(), state.stock.size()); ++i) {
        G::s_smeltGain += std::max<int64_t>(0, int64_t(smelt.stock[i]) - state.stock[i]);
        state.stock[i] = smelt.stock[i];
    }
    state.leftTimes = smelt.leftTimes;
    state.progress = smelt.progress;
    state.quality = smelt.quality;
}
static void smelt_buy_times(const Packet_S2C_SmeltBuyTimes& message) {
    G::s_loadSmeltInfo.leftTimes = message.leftTimes;
    G::s_loadSmeltInfo.buyPrice = int16_t(message.buyPrice);
}
static void sell_smelt(const Packet_S2C_SellSmelt& sale) {
    auto& stock = G::s_loadSmeltInfo.stock;
    const size_t metal = sale.isGold ? Packet_S2C_LoadSmeltInfo::Gold : Packet_S2C_LoadSmeltInfo::Iron;
    if (metal < stock.size()) stock[metal] = 0;
}

static void etched_house_caravan_dispatch(const Packet_S2C_EtchedHouseCaravanDispatch& message) {
    G::etchedDispatchList.push_back(message);
    if (G::etchedDispatchList.size() > message.Remembered) G::etchedDispatchList.pop_front();
    ++G::etchedHouseCaravanInfo.dispatchCount;
}

static const Handlers NAMELESS{
    take<product>(S_2_C_PRODUCT),
    take<force_product>(S_2_C_FORCE_PRODUCT),
    take<workshop_sale>(S_2_C_SALE),
    take<workshop_select_crit>(S_2_C_WORKSHOP_SELECT_CRIT),
    keep<&G::s_loadSmeltInfo>(S_2_C_LOAD_SMELT_INFO),
    keep<&G::s_smeltSelectCrit, smelt_select_crit>(S_2_C_SMELT_SELECT_CRIT),
    keep<&G::s_smeltSelectGold, smelt_select_gold>(S_2_C_SMELT_SELECT_GOLD),
    keep<&G::s_doSmelt, do_smelt>(S_2_C_DO_SMELT),
    keep<&G::s_smeltBuyTimes, smelt_buy_times>(S_2_C_SMELT_BUY_TIMES),
    keep<&G::s_sellSmelt, sell_smelt>(S_2_C_SELL_SMELT),
    keep<&G::loadTowerMeltInfo>(S_2_C_LOAD_TOWER_MELT_INFO),
    keep<&G::meltSoul>(S_2_C_MELT_SOUL),
    keep<&G::etchedHouseCaravanInfo>(S_2_C_ETCHED_HOUSE_CARAVAN_INFO),
    keep<&G::etchedHouseCaravanDispatch, etched_house_caravan_dispatch>(S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH),
};
static const Until NAMELESS(EachLogin, G::item_counts, G::force_item_counts, G::etchedHouseCaravanInfo);
static const Until NAMELESS(AnotherRole, G::etchedDispatchList);
static const Until NAMELESS(NewDay, [] {
    send(Packet_C2S_WorkShopInfo());
    send(Packet_C2S_LoadSmeltInfo());
    send(Packet_C2S_EtchedHouseCaravanDispatchInfo());
});
