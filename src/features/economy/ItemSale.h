// Functions for the dialogs that sell items.
#pragma once
#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/items.h"
#include "state/PlayerQueries.h"
#include "ui/CCNoticeLayer.h"

inline bool hasRoomForSilver(int64_t silver) { return silver <= silverRoom(); }
// Shows a notice that contains the item's name, in the colour of its quality, between two texts.
inline void tellOfItem(CCNoticeLayer* notices, int itemId, const char* before, const char* after, const char* color,
                       CCPoint at = {490, 200}) {
    const CCXMLData item = CCDataTools::getItemInfo(itemId);
    notices->showRoundMsg(before, after, "[" + item.text("name") + "]", color,
                          CCDataTools::getQualityColor(item.number("qualityType")), at);
}
inline void tellOfSale(CCNoticeLayer* notices, int itemId) {
    tellOfItem(notices, itemId, "lk.appiont.text3", G::saleEqRes ? "lk.appiont.text4" : "lk.appiont.text5", "0x00ff00");
}
