// Chat lines and battle reports are marked up: <font color='#20EF4C'>…</font> colours, <a href='event:…'>…</a> links.
#pragma once
#include <string>
#include <vector>

// A run of text with one look. A colour or link that it does not have is empty.
struct ChatCont {
    std::string color, text, link;
    bool operator==(const ChatCont&) const = default;
};

namespace CCDataTools {
// Of a text that is malformed, the runs before the mistake.
std::vector<ChatCont> getChatXmlData(std::string text);
}  // namespace CCDataTools
