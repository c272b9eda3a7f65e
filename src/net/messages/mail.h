// Letters and reports in the mail box.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_MailInfo {
    static constexpr uint32_t cmdId = 154;
};

struct Packet_S2C_GetRewardReply {
    uint64_t mailId{};
    uint8_t result{};  // 1 taken
};

}  // namespace Protocol
