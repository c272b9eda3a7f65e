#include "config/lookups/activities.h"

#include <algorithm>

#include "app/gameDay.h"
#include "config/CCDataTools.h"
#include "engine/Clock.h"
#include "state/activities.h"
#include "state/auctions.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"

namespace CCDataTools {

CCXMLData getBuiltInCfg(int ident) { return getEntry(XML_NAME::BuiltIn, "BuiltIn", ident); }
CCXMLData getSevenLoginInfo(int day) { return getEntry(XML_NAME::SevenLogin, "SevenLogin", day, "day"); }
CCXMLData getShareNodeProperty(int shareId) { return getEntry(XML_NAME::Shared, "Share", shareId); }

static CCXMLData backActivity(const char* group) { return getXMLRootData(XML_NAME::BackActivity).child(group); }
std::vector<CCXMLData> getBackActivityCheckin() { return backActivity("CheckinList").children("Checkin"); }
CCXMLData getBackActivityCheckinInfoByDays(int days) {
    return backActivity("CheckinList").child("Checkin", "days", days);
}
std::vector<CCXMLData> getBackActivityItems() { return backActivity("ItemList").children("Item"); }
CCXMLData getBackActivityItemsInfoById(int id) { return backActivity("ItemList").child("Item", "ident", id); }

CCXMLData getVipGiftInfo(int vipLevel) { return getEntry(XML_NAME::VipGift, "VipGift", vipLevel, "viplevel"); }
CCXMLData getVipShopGiftByVipLevelConf(int vipLevel) {
    return getEntry(XML_NAME::VipShopGift, "VipGift", vipLevel, "viplevel");
}
CCXMLData getLoginGiftInfoByLvl(int level) {
    return getXMLRootData(XML_NAME::LegionGift).child("LegionGift", [&](const CCXMLData& gift) {
        return gift.number("giftLevel") >= level;
    });
}
CCXMLData getShopItemInfoById(int itemId) { return getEntry(XML_NAME::ShopItem, "Item", itemId); }
std::vector<CCXMLData> getMaterialExchangeInfo() { return getXMLRootData(XML_NAME::Exchange).children("Item"); }
CCXMLData getSingleMaterialExchangeInfo(int id) { return getEntry(XML_NAME::Exchange, "Item", id); }

int getRedEnvelopeRewardInfoByIndex(int round) {
    for (const auto& reward : G::s_redPacketsRewardInfo.rewards)
        if (int(reward.round) == round) return int(reward.amount);
    return 0;
}
int getRedEnvelopeInfoNumByIndex(int round) {
    const auto& rounds = G::s_redPacketsInfo.rounds;
    return round >= 0 && round < int(rounds.size()) ? int(rounds[size_t(round)].taken) : 0;
}
std::vector<int> getRedEnvelopeConfigByIndex(int round) {
    const auto& rounds = G::s_redPacketsConfigInfo;
    if (round < 0 || round >= int(rounds.size())) return {};
    const auto& [begin, settings] = *std::next(rounds.begin(), round);
    std::vector<int> all(settings.begin(), settings.end());
    all.resize(3);
    all.push_back(int(begin - CCDataUitls::serverTime()));
    return all;
}
RedEnvelopeState getRedEnvelopeState(int& round) {
    using enum RedEnvelopeState;
    constexpr int duration = 600, soon = 120;
    const int rounds = int(G::s_redPacketsConfigInfo.size());
    if (rounds == 0) return NoRounds;
    bool hasHis = false;  // true if the previous round is still open and the player has an envelope of it
    for (round = 0; round < rounds; ++round) {
        const auto settings = getRedEnvelopeConfigByIndex(round);
        const int number = settings[2], wait = settings[3];
        if (wait > 0) {
            // If the player has an envelope of the previous round, return that round until it ends. But in the last two
            // minutes before the next round begins, return the next round.
            if (!hasHis || wait <= soon) return Coming;
            --round;
            return Received;
        }
        const bool isOpen = wait > -duration;
        hasHis = isOpen && getRedEnvelopeRewardInfoByIndex(round);
        if (isOpen && !hasHis && getRedEnvelopeInfoNumByIndex(round) < number) return Open;
    }
    round = -1;
    return Over;
}

template <class Bid>
static const Bid* bidFor(const std::vector<Bid>& bids, int itemId) {
    const auto found = std::ranges::find(bids, uint32_t(itemId), &Bid::itemId);
    return found == bids.end() ? nullptr : &*found;
}
const Protocol::AuctionOtherInfo* getAuctionOtherInfoById(int id) {
    return bidFor<Protocol::AuctionOtherInfo>(G::s_crossServerShopAuctionOtherInfo.bids, id);
}
const Protocol::AuctionSelfInfo* getAuctionSelfInfoById(int id) {
    return bidFor<Protocol::AuctionSelfInfo>(G::s_crossServerShopAuctionSelfInfo.bids, id);
}
bool getStateIsHaveOneDay(int64_t time) { return gameDay(time) == gameDay(CCDataUitls::serverTime()); }

}  // namespace CCDataTools
