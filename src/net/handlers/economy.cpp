/*
 * Stores the workshop with its forced price already capped and discounted, and notes that it has
 * been loaded.
 */
#include "net/messages/economy.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_WorkShopInfo GlobelValue::workShopInfo;

static void load_workshop(Protocol::Packet_S2C_WorkShopInfo& workshop) {
    constexpr uint32_t highestPrice = 50;
    constexpr int32_t discount = 7;
    // The cap comes before the discount: 80 is first cut to 50, while 30 goes in as it is. The
    // message is changed in place and then moved, so it must not be read afterwards.
    workshop.forcedPrice =
        uint32_t(GlobelValue::s_getDiscountedValue(discount, int32_t(std::min(workshop.forcedPrice, highestPrice))));
    GlobelValue::workShopInfo = std::move(workshop);
    GlobelValue::isLoadWorkShop = true;
}

static const Handlers economy{unmarked(take<load_workshop>(2377))};
static const Relogin forgetEconomy{[] { forget(GlobelValue::workShopInfo); }};
