#include "net/messages/login.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_KeepActive GlobelValue::s_keepActive;
