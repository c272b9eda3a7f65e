/*
 * Supplies what differs from one elite map to the next: pictures, the wording of messages, the
 * card price and the card stock. Pictures and text numbers come from fixed tables with one entry
 * per map, while price and stock combine the configuration with the server's last replies. Price
 * and stock may refer to different maps, since the price follows the map of
 * `G::s_eliteInstanceInfo` and the stock follows the displayed one.
 */
#include "features/battle_activities/elite_campaign/EliteMaps.h"

#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/sea_trade.h"
#include "config/numberedKey.h"
#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"
#include "state/elite_campaign.h"
#include "state/rewards.h"

namespace EliteMaps {

// Map numbers start at 1 and indexes at 0. Map 0 is raised to 1 and gives the first entry, and map
// 9 is lowered to 6 and gives the last.
const Looks& looksOf(int map) {
    // clang-format off
    static constexpr Looks looks[Count] = {
        {20, "UI/a/a523.png", "c274", "Image/Material/BZQH001.jpg", {"c194_1.png", "c194_2.png", "c194_3.png"}, "c193_3.png", "c193_2.png"},
        {32, "UI/a/a557.png", "c283", "Image/Material/BZQH013.png", {"c285_2.png", "c285_1.png", "c285_2.png"}, "c284_2.png", "c284_1.png"},
        {50, "UI/a/a637.png", "c309", "Image/Material/BZQH025.jpg", {"c311_1.png", "c311_2.png", "c311_1.png"}, "c310_1.png", "c310_2.png"},
        {51, "UI/a/a760.png", "c325", "Image/Material/BZQH026.jpg", {"c327_1.png", "c327_2.png", "c327_1.png"}, "c326_1.png", "c326_2.png"},
        {52, "UI/a/a826.png", "c353", "Image/Material/BZQH027.jpg", {"c349_1.png", "c349_2.png", "c349_1.png"}, "c348_1.png", "c348_2.png"},
        {54, "UI/a/hnssd05.jpg", "c367", "Image/Material/BZQH028.png", {"c366_1.png", "c366_2.png", "c366_1.png"}, "c365_1.png", "c365_2.png"},
    };
    // clang-format on
    return looks[std::clamp(map, 1, Count) - 1];
}

std::string text(Wording wording, int map, int64_t first, int64_t second) {
    // The rows must keep the order of `Wording`, which is used as the index. `DrawQuestion` is 4,
    // so for map 3 the fifth row and third column give 56 and the key
    // "dialog.supercampaign.text56".
    static constexpr int numbers[][Count] = {
        {16, 40, 50, 59, 68, 77},  // Title
        {17, 41, 51, 60, 69, 78},  // StockLine
        {19, 42, 52, 61, 70, 79},  // PriceLine
        {21, 43, 53, 62, 71, 80},  // BuyQuestion
        {29, 46, 56, 65, 74, 83},  // DrawQuestion
        {33, 47, 57, 66, 75, 84},  // CardWon
        {37, 48, 58, 67, 76, 85},  // NoCards
    };
    if (map < 1 || map > Count) return "";
    return game_str(numberedKey("dialog.supercampaign.text%d", numbers[wording][map - 1]), first, second);
}

int toldMap() { return int(G::s_eliteInstanceInfo.eliteId); }
int64_t cardPrice() { return G::s_getDiscountedValue(Discount::EliteCard, CCDataTools::getCardPriceById(toldMap())); }
// `getLeftNumStr` returns "0" for a map that isn't listed, so the stock is then 0.
int cardStock() { return atoi(CCSuperCampaignDialog::getLeftNumStr(G::s_eliteCardsInfo.cardInfo).c_str()); }

std::string materialCaption(int id, int count) { return "[" + CCDataTools::getMaterialName(id) + "]*" + to_str(count); }

void announce(const Protocol::EliteReward& reward) {
    const auto say = [](const char* key, const std::string& what) { toast(game_str(key) + what, White); };
    // A reward of another type passes through the switch without a message.
    switch (reward.type) {
        case Reward::Silver: return say("dialog.supercampaign.text23", to_str(reward.amount));
        case Reward::Merit:
            return say("dialog.supercampaign.text24",
                       to_str(CCDataTools::getBuildRewardValue(Reward::Merit, reward.amount)));
        case Reward::RareMaterial: return say("dialog.supercampaign.text25", materialCaption(reward.id, reward.amount));
    }
}

}  // namespace EliteMaps
