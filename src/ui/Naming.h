// The names that players give themselves and their children.
//
//     request(Packet_C2S_RandName(), {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
//     if (!canBeName(*this, m_name)) return;
#pragma once
#include "net/Message.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/Widgets.h"

// Whether what has been typed can be a name. Where it cannot, the player is told so.
bool canBeName(Widgets& screen, TextFieldTTFDefaultTest* field);
// What is done with a name that the server suggests: it does not replace what has been typed since it was asked for.
Callback<> suggestion(TextFieldTTFDefaultTest* field, const Text<36>& name);
