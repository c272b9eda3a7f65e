/*
 * Remembers the hosts that messages have named, without the web port, so that a host matches with
 * or without it.
 */
#include "net/ReportHost.h"

#include <set>

static std::set<std::string>& hosts() {
    // Never freed, so the set also outlives all static objects.
    static auto* all = new std::set<std::string>;
    return *all;
}
static std::string withoutPort(const std::string& host) {
    constexpr std::string_view port = WebPort;
    return host.substr(0, host.size() - (host.ends_with(port) ? port.size() : 0));
}

void ReportHost::name(const std::string& host) {
    if (!host.empty()) hosts().insert(withoutPort(host));
}
bool ReportHost::isNamed(const std::string& host) { return hosts().contains(withoutPort(host)); }
