#include "net/Message.h"

#include "engine/Clock.h"

int64_t Arrived::now() { return Clock::now(); }
