#include "net/Message.h"

#include "engine/Clock.h"

int64_t Arrived::now() { return Clock::now(); }

std::string oneLine(std::string text) {
    const auto isControl = [](char sign) { return uint8_t(sign) < ' '; };
    std::ranges::replace_if(text, isControl, ' ');
    return text;
}
