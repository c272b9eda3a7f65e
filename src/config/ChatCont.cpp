#include "config/ChatCont.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "config/CCDataTools.h"
#include "config/XmlTree.h"

namespace {
struct Runs : XmlHandler {
    std::vector<ChatCont> runs;
    std::vector<ChatCont> looks;  // of the open elements; each begins with that of the one around it

    void startElement(const char*, const char** attributes) override {
        ChatCont look = looks.empty() ? ChatCont() : looks.back();
        for (; attributes && *attributes; attributes += 2) {
            if (!attributes[1][0]) continue;
            if (!std::strcmp(attributes[0], "color")) look.color = attributes[1];
            if (!std::strcmp(attributes[0], "href")) look.link = attributes[1];
        }
        looks.push_back(std::move(look));
    }
    void endElement(const char*) override { looks.pop_back(); }
    void characters(const std::string& text) override {
        ChatCont run = looks.back();
        run.text = DL::StringUtils::trimUnUsedChar(text);
        if (!run.text.empty()) runs.push_back(std::move(run));
    }
};
}  // namespace

// The font has the whole letter, but not the tilde alone.
static void composeLetters(std::string& text) { CCDataTools::replaceStr(text, "u\u0303", "\u0169"); }

std::string CCDataTools::escapeMarkup(std::string text) {
    for (const auto& [sign, name] : {std::pair{"&", "&amp;"}, {"<", "&lt;"}, {">", "&gt;"}})
        replaceStr(text, sign, name);
    return text;
}

std::vector<ChatCont> CCDataTools::getChatXmlData(std::string text, bool* isWellFormed) {
    composeLetters(text);
    Runs reader;
    const bool isWhole = parseXml("<Chat>" + text + "</Chat>", reader);
    if (isWellFormed) *isWellFormed = isWhole;
    return std::move(reader.runs);
}

// Battle reports and the arena's results come as fields between commas: the sender, what the link opens, then the two
// names and, of a result, how it ended.
std::vector<ChatCont> CCDataTools::getReportData(std::string text, int linkKind) {
    constexpr int arena = 27;
    constexpr char green[] = "#20EF4C", white[] = "#FFFFFF", red[] = "#FF0000";
    composeLetters(text);
    std::vector<std::string> fields = mySplitStr(text, ",");
    if (fields.size() < 2) return text.empty() ? std::vector<ChatCont>() : std::vector<ChatCont>{{"", text, ""}};
    // A report that nobody has sent may bring a label of its own.
    if (fields[0].empty() && fields.size() > (linkKind == arena ? 6u : 4u)) fields.erase(fields.begin());
    // Only the game's own lines tell results. They name no sender, whose place a player's text could take.
    const bool isResult = linkKind == arena && fields.size() == 6 && fields[0] == "top3:";
    fields.resize(std::max<size_t>(fields.size(), 6));
    const size_t names = linkKind == arena ? 3 : 2;
    const std::string &first = fields[names], &second = fields[names + 1];

    std::vector<ChatCont> runs;
    const auto add = [&](const char* color, const std::string& piece, const std::string& link = "") {
        if (!piece.empty()) runs.push_back({color, piece, link});
    };
    add("", (isResult ? "" : fields[0]) + "[");
    add(green, first);
    add(white, getGameString(isResult ? "athletics.topthree.text1" : "chat.battle"));
    add(green, second);
    if (isResult) {
        static constexpr const char* outcomes[] = {"athletics.topthree.text2", "athletics.topthree.text3",
                                                   "athletics.topthree.text4"};
        const size_t outcome = size_t(std::atoi(fields[5].c_str())) - 1;
        add(white, "," + (outcome < std::size(outcomes) ? getGameString(outcomes[outcome]) : ""));
    }
    add("", "]");
    const char* key = isResult            ? "athletics.topthree.text5"
                      : linkKind == arena ? "tower.enter.notice38"
                                          : "tower.enter.notice34";
    add("", getGameString(key),
        "event:" + std::to_string(linkKind) + "," + fields[1] + (linkKind == arena ? "," + fields[2] : ""));
    if (first.empty() || second.empty()) {
        add("", "(");
        add(red, getGameString("chat.battleerror"));
        add("", ")");
    }
    return runs;
}
