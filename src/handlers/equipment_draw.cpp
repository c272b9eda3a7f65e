#include "state/equipment_draw.h"

#include "net/Handlers.h"
#include "net/send.h"

using namespace Protocol;

// Stores which draws are free now. If the server has refused the draw, the reply has no rewards, and the player gets
// the price back. He also gets it back if the draw was free after all. The dialog can't do this, because he may have
// closed it.
static void appoint_item(const Packet_S2C_AppointItem_Result& message) {
    // Only a free draw starts the wait for the next one again. Ignore differences of a few seconds, because messages
    // can be late.
    const bool wasFree = message.goldWait.left() > G::appointInfo.goldWait.left() + 60;
    if (message.rewards.empty() || wasFree) G::drawPayment.giveBack();
    G::drawPayment = {};
    G::appointInfo = {message.freeSilverUsed, message.goldWait};
}

static const Handlers NAMELESS{keep<&G::appointItemsInfo, appoint_item>(S_2_C_APPOINT_ITEM),
                               keep<&G::appointInfo>(S_2_C_LOAD_APPOINT_INFO)};
static const Until NAMELESS(EachLogin, G::drawPayment);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadAppointInfo()); });
