#include "state/equipment_draw.h"

#include "net/Handlers.h"
#include "net/send.h"

using namespace Protocol;

// Stores which draws are free now. If the server has refused the draw, the reply has no rewards, and the player gets
// the price back. He also gets it back if the draw was free after all. The dialog can't do this, because he may have
// closed it.
static void appoint_item(const Packet_S2C_AppointItem_Result& message) {
    // The game's countdown may end a little later than the server's. A draw between these moments is free, and the wait
    // starts again. Ignore differences of a few seconds, because messages can be late.
    const int64_t left = G::appointInfo.goldWait.left();
    const bool wasFree = G::drawPayment.canBeFree && left < 60 && message.goldWait.left() > left + 60;
    if (message.rewards.empty() || wasFree) G::drawPayment.giveBack();
    G::drawPayment = {};
    G::appointInfo = {message.freeSilverUsed, message.goldWait};
}

static const Handlers NAMELESS{keep<&G::appointItemsInfo, appoint_item>(S_2_C_APPOINT_ITEM),
                               keep<&G::appointInfo>(S_2_C_LOAD_APPOINT_INFO)};
static const Until NAMELESS(EachLogin, G::drawPayment);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadAppointInfo()); });
