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
CCXMLData getLoginGiftInfoByLvl(int level);  // the gift for a victory in a team; `level` is that of the main building
CCXMLData getShopItemInfoById(int itemId);
std::vector<CCXMLData> getMaterialExchangeInfo();
CCXMLData getSingleMaterialExchangeInfo(int id);

// Red envelopes are handed out in rounds. The first round is 0.
int getRedEnvelopeRewardInfoByIndex(int round);  // how much the player has received in this round
int getRedEnvelopeInfoNumByIndex(int round);     // how many envelopes of this round have been taken
// Returns the type and the total amount of the reward, the number of envelopes, and the seconds until the round begins.
std::vector<int> getRedEnvelopeConfigByIndex(int round);
enum class RedEnvelopeState { NoRounds, Coming, Open, Received, Over };
// Returns the state of the rounds. Sets `round` to the round that this state refers to, or to -1 for `Over`. `NoRounds`
// doesn't change `round`.
RedEnvelopeState getRedEnvelopeState(int& round);

// The highest bid for an item, and the player's own bid. Null if the server hasn't sent such a bid.
const Protocol::AuctionOtherInfo* getAuctionOtherInfoById(int id);
const Protocol::AuctionSelfInfo* getAuctionSelfInfoById(int id);
// True if `time` is today. For the game, a day begins at four in the morning.
bool getStateIsHaveOneDay(int64_t time);
}  // namespace CCDataTools
