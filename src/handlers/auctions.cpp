#include "state/auctions.h"

#include <algorithm>

#include "net/Handlers.h"

using namespace Protocol;

// Adds the bids to the list, which is sorted by item. A bid replaces the previous one for the same item.
static void leadingBids(const Packet_S2C_CrossServerShopAuctionOtherInfo& message) {
    auto& all = G::s_crossServerShopAuctionOtherInfo.bids;
    for (const AuctionOtherInfo& bid : message.bids) {
        const auto place = std::ranges::lower_bound(all, bid.itemId, {}, &AuctionOtherInfo::itemId);
        if (place != all.end() && place->itemId == bid.itemId)
            *place = bid;
        else
            all.insert(place, bid);
    }
}

static const Handlers NAMELESS{
    keep<&G::s_crossServerShopAuction>(S_2_C_CROSS_SERVER_SHOP_AUCTION),
    keep<&G::s_crossServerShopAuctionOther>(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER),
    keep<&G::s_crossServerShopAuctionSelfInfo>(S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO),
    take<leadingBids>(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO),
    mark(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO + 1, S_2_C_CROSS_SERVER_SHOP_AUCTION + 9),
};
static const Until NAMELESS(AnotherRole, G::s_crossServerShopAuctionOtherInfo);
