#include "net/messages/chat.h"

#include "app/GlobelValue.h"
#include "app/Relogin.h"

Protocol::Packet_S2C_ChatMsg GlobelValue::chatMsg;
std::list<Protocol::Packet_S2C_ChatMsg> GlobelValue::chatMsgs;

static const Relogin chat{[] { forget(GlobelValue::chatMsgs); }};
