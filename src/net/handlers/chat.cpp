#include "net/messages/chat.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_ChatMsg GlobelValue::chatMsg;
std::list<Protocol::Packet_S2C_ChatMsg> GlobelValue::chatMsgs;
