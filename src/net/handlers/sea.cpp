/*
 * Stores the state of the pirates' attack and announces its start in the system chat.
 */
#include "net/messages/sea.h"

#include "app/CCDataUitls.h"
#include "config/CCDataTools.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_SeaAggressionState GlobelValue::seaAggressionState;

static void sea_Aggression_State(const Protocol::Packet_S2C_SeaAggressionState& message) {
    GlobelValue::seaAggressionState = message;
    // State 1 sets the flag and 2 clears it; 3 leaves it as it was.
    if (message.state <= 2) GlobelValue::s_isPirate = message.state == 1;
    if (message.state == 1) CCDataUitls::addSystemChatMsg(CCDataTools::getGameString("dialog.pirate.start.tip"));
}

static const Handlers sea{unmarked(take<sea_Aggression_State>(S_2_C_SEA_AGGRESSION_STATE))};
