#include "net/messages/handbook.h"

#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_EpiphanyMaterialExchange GlobelValue::s_epiphanyMaterialExchange;

static const Handlers handbook{
    keep<&GlobelValue::s_epiphanyMaterialExchange>(S_2_C_EPIPHANY_MATERIAL_EXCHANGE),
};
