#include "net/Message.h"

std::string oneLine(std::string text) {
    const auto isControl = [](char sign) { return uint8_t(sign) < ' '; };
    std::ranges::replace_if(text, isControl, ' ');
    return text;
}
