// Chat lines and reports can contain mark-up: <font color='#20EF4C'>…</font> for colours, <a href='event:…'>…</a> for
// links.
#pragma once
#include <string>
#include <vector>

// A part of a text with one colour and one link. Both can be empty.
struct ChatCont {
    std::string color, text, link;
    bool operator==(const ChatCont&) const = default;
};

namespace CCDataTools {
// Call this for names and words of players before you put them into a text with mark-up. Otherwise players could add
// mark-up themselves.
std::string escapeMarkup(std::string text);
// Splits a text into its parts. If the mark-up is malformed, returns the parts before the mistake.
std::vector<ChatCont> getChatXmlData(std::string text, bool* isWellFormed = nullptr);
// Creates the chat line for a battle report, with a link that opens the report.
std::vector<ChatCont> getReportData(const std::string& sender, std::string text, int linkKind);
}  // namespace CCDataTools
