// Gifts that a button takes at once.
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

// What he gets is told when it arrives, on whichever map.
void menuGolbaleRewardCallback(Hud) { send(Packet_C2S_GlobalCompensationDraw()); }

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
