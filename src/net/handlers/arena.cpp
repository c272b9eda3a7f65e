#include "net/messages/arena.h"

#include "app/Relogin.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_AthleticsStatus GlobelValue::s_athleticsStatus[2];

namespace {

void athletics_status(uint32_t id, Rorize::Buffer& in) {
    Protocol::Packet_S2C_AthleticsStatus status;
    status << in;
    GlobelValue::s_athleticsStatus[status.kind == 1 ? 0 : 1] = status;
    GlobelValue::s2c_msg[id] = true;
}

const Handlers arena{{3683, 3683, athletics_status}};
const Relogin freshArena{[] {
    for (auto& status : GlobelValue::s_athleticsStatus) status = {0, 1, {}};
}};

}  // namespace
