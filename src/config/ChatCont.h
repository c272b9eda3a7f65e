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
// A name or somebody's words, to be put among mark-up.
std::string escapeMarkup(std::string text);
// Of a text that is malformed, the runs before the mistake.
std::vector<ChatCont> getChatXmlData(std::string text, bool* isWellFormed = nullptr);
// The line that the chat shows for a report: who sends it, who fought whom, and a link that opens it. Nobody sends
// those of the game itself.
std::vector<ChatCont> getReportData(const std::string& sender, std::string text, int linkKind);
}  // namespace CCDataTools
