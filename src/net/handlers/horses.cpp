#include "net/messages/horses.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_HorseInfo GlobelValue::s_horseInfo;

static const Handlers horses{keep<&GlobelValue::s_horseInfo>(S_2_C_HORSE_INFO)};
static const Relogin forgetHorses{[] { forget(GlobelValue::s_horseInfo, GlobelValue::s_horseSumEffect); }};
