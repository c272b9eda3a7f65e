/*
 * Keeps the latest mail reward reply; for 2175 nothing is stored here.
 */
#include "net/messages/mail.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_GetRewardReply GlobelValue::s_mailRewardReply;

static const Handlers mail{
    mark(2175),
    keep<&GlobelValue::s_mailRewardReply>(2189),
};
