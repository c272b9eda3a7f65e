// Gifts that a button takes at once.
#include <cstdio>

#include "app/GlobelValue.h"
#include "config/lookups/activities.h"
#include "config/lookups/presentation.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "state/overlay.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace Openers {
using Hud = CCGamePublicWidget&;

void menuGolbaleRewardCallback(Hud hud) {
    const auto tell = [] {
        G::s_globalCompensationInfo.until = 0;
        int kind = 0;
        for (const int32_t amount : G::s_globalCompensationDraw.amounts) {
            if (++kind == 20) ++kind;  // that text begins the line
            if (amount <= 0) continue;
            char name[32];
            std::snprintf(name, sizeof name, "golbale.reward.text%d", kind);
            toast(game_str("golbale.reward.text20") + game_str(name) + "*" + std::to_string(amount));
        }
    };
    hud.request(Packet_C2S_GlobalCompensationDraw(), {S_2_C_GlOBAL_COMPENSATION_DRAW}, tell, EachTime);
}

// All levels that he has reached since the last time.
void vipLvlGiftCallback(Hud hud) {
    const auto tell = [] {
        toast(game_str("lvl.gift.text3"));
        uint32_t& taken = G::charInfo.levelGift;
        while (taken < G::charInfo.vipLevel)
            for (const CCXMLData& reward : CCDataTools::getVipGiftInfo(int(++taken)).children("Reward")) {
                const int value = reward.number("value");
                const auto texts =
                    CCDataTools::getRewardIconPathAndNameAndCount(reward.number("costType"), value, true);
                if (texts.size() < 4) continue;
                int amount = texts[3] == "1" ? reward.number("num") : value;
                if (reward.number("multiplyLv")) amount *= G::buildingLevel(0);
                toast(game_str("lvl.gift.text4") + texts[1] + "*" + std::to_string(amount));
            }
    };
    hud.request(Packet_C2S_DrawVipReward(), {S_2_C_DRAW_VIP_REWARD}, tell);
}
}  // namespace Openers
