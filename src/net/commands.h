// The ids of the commands, as constants: S_2_C_ATHLETICS_SAVE. Every message header brings them along.
#pragma once
#include <cstdint>

#define COMMAND(id, name) constexpr uint32_t name = id;
#include "net/commands.inc"
#undef COMMAND
