#include "state/equipment_draw.h"

#include "net/Handlers.h"
#include "net/send.h"

using namespace Protocol;

// Stores which draws are free now. If the reply has no rewards, the server has refused the draw, so the player gets the
// price back. The dialog can't do this, because he may have closed it.
static void appoint_item(const Packet_S2C_AppointItem_Result& message) {
    if (message.rewards.empty()) G::drawPayment.giveBack();
    G::drawPayment = {};
    G::appointInfo = {message.freeSilverUsed, message.goldWait};
}

static const Handlers NAMELESS{keep<&G::appointItemsInfo, appoint_item>(S_2_C_APPOINT_ITEM),
                               keep<&G::appointInfo>(S_2_C_LOAD_APPOINT_INFO)};
static const Until NAMELESS(EachLogin, G::drawPayment);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadAppointInfo()); });
