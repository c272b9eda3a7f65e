#include "net/messages/handbook.h"

#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_EpiphanyMaterialExchange GlobelValue::s_epiphanyMaterialExchange;

static const Handlers handbook{
    keep<&GlobelValue::s_epiphanyMaterialExchange>(3601),
};
