// Events, gifts, shops, red envelopes and auctions.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Protocol {
struct AuctionOtherInfo;
struct AuctionSelfInfo;
}  // namespace Protocol

namespace CCDataTools {
CCXMLData getBuiltInCfg(int ident);
CCXMLData getSevenLoginInfo(int day);
CCXMLData getShareNodeProperty(int shareId);
std::vector<CCXMLData> getBackActivityCheckin();
CCXMLData getBackActivityCheckinInfoByDays(int days);
std::vector<CCXMLData> getBackActivityItems();
CCXMLData getBackActivityItemsInfoById(int id);

CCXMLData getVipGiftInfo(int vipLevel);
CCXMLData getVipShopGiftByVipLevelConf(int vipLevel);
CCXMLData getLoginGiftInfoByLvl(int level);  // of the legion, for members up to a level
CCXMLData getShopItemInfoById(int itemId);
std::vector<CCXMLData> getMaterialExchangeInfo();
CCXMLData getSingleMaterialExchangeInfo(int id);

// Red envelopes are thrown in rounds, which are counted from 0.
int getRedEnvelopeRewardInfoByIndex(int round);           // what the player got
int getRedEnvelopeInfoNumByIndex(int round);              // how many are taken
std::vector<int> getRedEnvelopeConfigByIndex(int round);  // type, amount, number, seconds until it begins
enum class RedEnvelopeState { NoRounds, Coming, Open, Received, Over };
// Of the whole day; `round` becomes the one that it is about, or -1 once they are over.
RedEnvelopeState getRedEnvelopeState(int& round);

// The leading bid for a thing, and the player's own; null where there is none.
const Protocol::AuctionOtherInfo* getAuctionOtherInfoById(int id);
const Protocol::AuctionSelfInfo* getAuctionSelfInfoById(int id);
// Whether a time lies on this day of the game, which lasts until four in the morning.
bool getStateIsHaveOneDay(int64_t time);
}  // namespace CCDataTools
