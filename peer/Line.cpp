#include "peer/Line.h"

#include <linux/filter.h>
#include <sys/socket.h>

#include <algorithm>
#include <iterator>
#include <sstream>

bool Line::order(const std::string& words) {
    static constexpr const char* names[] = {"mend", "close", "reset", "refuse", "hang", "silence"};
    std::istringstream in(words);
    std::string name;
    size_t room = 0;
    in >> name >> room;
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names)) return false;
    m_fault = Fault(found - names);
    m_room = room;
    return true;
}

void Line::adjust(int socket) const {
    // During a silence, the filter drops every packet from the game, so the system doesn't even acknowledge it.
    sock_filter letsIn[] = {{BPF_RET | BPF_K, 0, 0, fault() == Silence ? 0 : UINT32_MAX}};
    const sock_fprog filter{1, letsIn};
    setsockopt(socket, SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof filter);
    const linger atOnce{fault() == Reset, 0};
    setsockopt(socket, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
}

// When `close` or `reset` has ended the connections, new connections work again.
void Line::endBriefFault() {
    if (fault() == Close || fault() == Reset) m_fault = None;
}
