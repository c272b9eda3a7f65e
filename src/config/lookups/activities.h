// Events, gifts and shops.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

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

}  // namespace CCDataTools
