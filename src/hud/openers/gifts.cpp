// These openers claim a gift without a dialog. `News` shows the gift.
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "net/messages/overlay.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

void menuGolbaleRewardCallback(Hud hud) {
    hud.request(Packet_C2S_GlobalCompensationDraw(), {S_2_C_GlOBAL_COMPENSATION_DRAW});
}
void vipLvlGiftCallback(Hud hud) { hud.request(Packet_C2S_DrawVipReward(), {S_2_C_DRAW_VIP_REWARD}, nullptr); }
}  // namespace Openers
