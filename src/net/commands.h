// Defines the message ids of commands.inc as constants, like S_2_C_ATHLETICS_SAVE.
#pragma once
#include <cstdint>

#define COMMAND(id, name) constexpr uint32_t name = id;
#include "net/commands.inc"
#undef COMMAND
