#include "state/equipment_draw.h"

#include "net/Handlers.h"
#include "net/send.h"

using namespace Protocol;

// Stores the free draws even if the player has closed the dialog meanwhile.
static void appoint_item(const Packet_S2C_AppointItem_Result& message) {
    if (message.rewards.empty()) G::drawPayment.giveBack();
    G::drawPayment = {};
    G::appointInfo = {message.freeSilverUsed, message.goldWait};
}

static const Handlers NAMELESS{keep<&G::appointItemsInfo, appoint_item>(S_2_C_APPOINT_ITEM),
                               keep<&G::appointInfo>(S_2_C_LOAD_APPOINT_INFO)};
static const Until NAMELESS(EachLogin, G::drawPayment);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadAppointInfo()); });
