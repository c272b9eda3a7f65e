// `Protocol::send(Packet_C2S_AthleticsSave{generalId})` queues a message for the server. Without a connection, the
// message is dropped.
#pragma once
#include "net/Message.h"

namespace Protocol {

// A request without a reply counts as lost after this time.
constexpr double SecondsUntilLost = 30;

void sendWritten(Rorize::Buffer message);

template <class Message>
Rorize::Buffer written(const Message& message) {
    Rorize::Buffer buffer;
    message >> buffer;
    return buffer;
}
template <class Message>
void send(const Message& message) {
    sendWritten(written(message));
}

}  // namespace Protocol
