/*
 * Converts chat lines and battle reports into runs, each with one colour and one link. Chat lines
 * are parsed as XML, and a stack of looks tells which colour and link apply to the current text.
 * Reports contain no mark-up: their comma-separated fields are put together directly with
 * translated texts.
 */
#include "config/ChatCont.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "config/CCDataTools.h"
#include "config/ReportKind.h"
#include "config/XmlTree.h"

namespace {
struct Runs : XmlHandler {
    std::vector<ChatCont> runs;
    std::vector<ChatCont> looks;  // one for each open element; inner elements start with a copy of the outer one

    // The element's name doesn't matter: "color" and "href" count in any element.
    void startElement(const char*, const char** attributes) override {
        ChatCont look = looks.empty() ? ChatCont() : looks.back();
        for (; attributes && *attributes; attributes += 2) {
            // An empty value counts as missing, so the outer element's value remains.
            if (!attributes[1][0]) continue;
            if (!std::strcmp(attributes[0], "color")) look.color = attributes[1];
            if (!std::strcmp(attributes[0], "href")) look.link = attributes[1];
        }
        looks.push_back(std::move(look));
    }
    void endElement(const char*) override { looks.pop_back(); }
    void characters(const std::string& text) override {
        // The stack can't be empty here, because getChatXmlData() puts an element around the whole
        // text.
        ChatCont run = looks.back();
        run.text = DL::StringUtils::trimUnUsedChar(text);
        if (!run.text.empty()) runs.push_back(std::move(run));
    }
};
}  // namespace

// Replaces u and a combining tilde by the single character ũ.
static void composeLetters(std::string& text) { CCDataTools::replaceStr(text, "u\u0303", "\u0169"); }

std::string CCDataTools::escapeMarkup(std::string text) {
    // "&" must come first. Otherwise, the "&" of a new "&lt;" would be replaced too, and "<" would
    // end up as "&amp;lt;".
    for (const auto& [sign, name] : {std::pair{"&", "&amp;"}, {"<", "&lt;"}, {">", "&gt;"}})
        replaceStr(text, sign, name);
    return text;
}

std::vector<ChatCont> CCDataTools::getChatXmlData(std::string text, bool* isWellFormed) {
    composeLetters(text);
    Runs reader;
    // XML needs exactly one outermost element, but a chat line can be plain text or have several
    // elements side by side.
    const bool isWhole = parseXml("<Chat>" + text + "</Chat>", reader);
    if (isWellFormed) *isWellFormed = isWhole;
    return std::move(reader.runs);
}

// `text` has the addresses of one or two reports, the names of both opponents and sometimes more, separated by commas.
std::vector<ChatCont> CCDataTools::getReportData(const std::string& sender, std::string text, int linkKind) {
    constexpr char green[] = "#20EF4C", white[] = "#FFFFFF", red[] = "#FF0000";
    const bool isArena = linkKind == ReportKind::Arena, isOwn = sender.empty();
    // `names` is the index of the first name, which follows one or two addresses. `most` is the
    // number of fields without a label: two addresses, two names and a result for an arena fight,
    // otherwise one address and two names.
    const size_t names = isArena ? 2 : 1, most = isArena ? 5 : 3;
    composeLetters(text);
    std::vector<std::string> fields = mySplitStr(text, ",");
    // If `sender` is empty, `text` can begin with a label, and for an arena fight, it can also end with the result.
    std::string label = sender;
    // With six fields, an arena text has a label. Removing it leaves five, so the text also has a
    // result.
    if (isOwn && fields.size() > most) {
        label = fields.front();
        fields.erase(fields.begin());
    }
    const bool isResult = isArena && isOwn && fields.size() == most;
    // Adds empty fields so that the indices up to 4 exist even for a short text. This must happen
    // before the references below are taken, as resizing can move the strings.
    fields.resize(std::max<size_t>(fields.size(), 5));
    const std::string &first = fields[names], &second = fields[names + 1];

    std::vector<ChatCont> runs;
    const auto add = [&](const char* color, const std::string& piece, const std::string& link = "") {
        if (!piece.empty()) runs.push_back({color, piece, link});
    };
    add("", (isResult ? "" : label) + "[");
    add(green, first);
    add(white, getGameString(isResult ? "athletics.topthree.text1" : "chat.battle"));
    add(green, second);
    if (isResult) {
        static constexpr const char* outcomes[] = {"athletics.topthree.text2", "athletics.topthree.text3",
                                                   "athletics.topthree.text4"};
        // "1" to "3" become the indices 0 to 2. For "0" or text that isn't a number, the
        // subtraction wraps to a huge value, which fails the check below, and only the comma is
        // shown.
        const size_t outcome = size_t(std::atoi(fields[4].c_str())) - 1;
        add(white, "," + (outcome < std::size(outcomes) ? getGameString(outcomes[outcome]) : ""));
    }
    add("", "]");
    const char* key = isResult ? "athletics.topthree.text5" : isArena ? "tower.enter.notice38" : "tower.enter.notice34";
    add("", getGameString(key),
        "event:" + std::to_string(linkKind) + "," + fields[0] + (isArena ? "," + fields[1] : ""));
    // A report without both names still gets its link, but also a note in red.
    if (first.empty() || second.empty()) {
        add("", "(");
        add(red, getGameString("chat.battleerror"));
        add("", ")");
    }
    return runs;
}
