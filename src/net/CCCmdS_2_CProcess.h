// The names of the messages, for the log.
#pragma once
#include <cstdint>
#include <vector>

class CCCmdS_2_CProcess {
public:
    static const char* cmdName(uint32_t id);  // empty if the id has no name
    // Server messages that have a name but no handler.
    static std::vector<uint32_t> unhandled();
};
