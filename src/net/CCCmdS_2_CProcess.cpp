#include "net/CCCmdS_2_CProcess.h"

#include <algorithm>

#include "net/Handlers.h"

namespace {
struct Name {
    uint32_t id;
    const char* text;
};
constexpr Name names[] = {
#define COMMAND(id, name) {id, #name},
#include "net/commands.inc"
#undef COMMAND
};
static_assert(std::ranges::is_sorted(names, {}, &Name::id));
constexpr uint32_t firstOfServer = 2112;
}  // namespace

const char* CCCmdS_2_CProcess::cmdName(uint32_t id) {
    const Name* found = std::ranges::lower_bound(names, id, {}, &Name::id);
    return found != std::end(names) && found->id == id ? found->text : "";
}

std::vector<uint32_t> CCCmdS_2_CProcess::unhandled() {
    std::vector<uint32_t> ids;
    for (const Name& name : names)
        if (name.id >= firstOfServer && name.text[0] == 'S' && !Handlers::find(name.id)) ids.push_back(name.id);
    return ids;
}
