// Gold ends a wait.
#pragma once
#include "ui/Widgets.h"

struct CoolDownFee {
    uint8_t kind;  // as in Packet_C2S_DeleteCDTime
    int notice;    // under which the player may decline to be asked again
    int64_t gold;
    const char *question, *tooPoor, *paid;  // keys of texts; the first may be empty
};
// `goOn` is called for a player who is not asked: he wanted something else than to pay. Whoever is asked decides anew.
void payCoolDown(Widgets* screen, const CoolDownFee& fee, Callback<> goOn);
