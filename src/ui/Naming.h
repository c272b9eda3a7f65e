// Checks and suggests names for players and their children.
//
//     request(Packet_C2S_RandName(), {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
//     if (refusesNewName(*this, m_name)) return;
#pragma once
#include "net/Message.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "ui/Widgets.h"

// True if the typed text can't be a name.
bool refusesNewName(Widgets& screen, TextFieldTTFDefaultTest* field);
// Returns a callback for the reply with a suggested name. It enters the name, unless the player has typed something
// else since the request.
Callback<> suggestion(TextFieldTTFDefaultTest* field, const Text<36>& name);
