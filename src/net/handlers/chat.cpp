/*
 * Gathers broadcast messages in the order of their arrival and empties both message lists before a
 * new login.
 */
#include "net/messages/chat.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_ChatMsg GlobelValue::chatMsg;
std::list<Protocol::Packet_S2C_ChatMsg> GlobelValue::chatMsgs;

std::list<Protocol::Packet_S2C_BroadMsg> GlobelValue::broadMsgs;

// Appends rather than replaces, so several broadcasts can wait; nothing is dropped here, whatever
// the length.
static void broad_msg(const Protocol::Packet_S2C_BroadMsg& message) { GlobelValue::broadMsgs.push_back(message); }

static const Handlers chat{unmarked(take<broad_msg>(2133))};
static const Relogin forgetChat{[] { forget(GlobelValue::chatMsgs, GlobelValue::broadMsgs); }};
