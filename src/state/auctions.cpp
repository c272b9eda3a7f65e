/*
 * Finds bids by item id with one linear search over the stored auction messages. The result points
 * into the stored list, so don't keep it after that list changes.
 */
#include "state/auctions.h"

#include <algorithm>

template <class Bid>
static const Bid* bidFor(const std::vector<Bid>& bids, int itemId) {
    const auto found = std::ranges::find(bids, uint32_t(itemId), &Bid::itemId);
    return found == bids.end() ? nullptr : &*found;
}
const Protocol::AuctionOtherInfo* CCDataTools::getAuctionOtherInfoById(int id) {
    return bidFor<Protocol::AuctionOtherInfo>(GlobelValue::s_crossServerShopAuctionOtherInfo.bids, id);
}
const Protocol::AuctionSelfInfo* CCDataTools::getAuctionSelfInfoById(int id) {
    return bidFor<Protocol::AuctionSelfInfo>(GlobelValue::s_crossServerShopAuctionSelfInfo.bids, id);
}
