#include "state/economy.h"

#include "net/Handlers.h"
#include "state/character.h"
#include "state/GlobelValue.h"
#include "state/overlay.h"

static void load_workshop(Protocol::Packet_S2C_WorkShopInfo& workshop) {
    constexpr uint32_t highestPrice = 50;
    workshop.forcedPrice =
        uint32_t(G::s_getDiscountedValue(Discount::Production, int32_t(std::min(workshop.forcedPrice, highestPrice))));
    G::workShopInfo = std::move(workshop);
    G::isLoadWorkShop = true;
}

static void use_cash_gift(const Protocol::Packet_S2C_UseCashGift& gift) {
    auto& account = G::accinfo;
    if (account.vipLevel != gift.vipLevel) {
        G::s_lastVipLvl = account.vipLevel;
        G::s_isShowVipUPLvl = true;
        account.vipLevel = G::charInfo.vipLevel = uint8_t(gift.vipLevel);
    }
    account.rechargeTotal += gift.amount;
}

static const Handlers NAMELESS{
    unmarked(take<load_workshop>(S_2_C_LOAD_WORKSHOP)),
    keep<&G::s_loadResourceWarehouseMsg>(S_2_C_LOAD_RESOURCE_WAREHOUSE),
    keep<&G::s_resourcesInfo>(S_2_C_RESOURCES_INFO),
    keep<&G::s_useCashGift, use_cash_gift>(S_2_C_USE_CASH_GIFT),
};
static const Until NAMELESS(EachLogin, G::techIndex, G::workShopInfo, G::isLoadWorkShop);
