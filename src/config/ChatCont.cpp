#include "config/ChatCont.h"

#include <cstring>

#include "config/CCDataTools.h"
#include "engine/XmlParser.h"

namespace {
struct Runs : XmlHandler {
    std::vector<ChatCont> runs;
    std::vector<ChatCont> looks;  // of the open elements; each begins with that of the one around it
    bool isNewRun = true;

    void startElement(const char*, const char** attributes) override {
        ChatCont look = looks.empty() ? ChatCont() : looks.back();
        for (; attributes && *attributes; attributes += 2) {
            if (!attributes[1][0]) continue;
            if (!std::strcmp(attributes[0], "color")) look.color = attributes[1];
            if (!std::strcmp(attributes[0], "href")) look.link = attributes[1];
        }
        looks.push_back(std::move(look));
        isNewRun = true;
    }
    void endElement(const char*) override {
        looks.pop_back();
        isNewRun = true;
    }
    void characters(const char* piece, int length) override {
        std::string text(piece, size_t(length));
        std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; });
        if (text.empty()) return;
        if (isNewRun) runs.push_back(looks.back());
        isNewRun = false;
        runs.back().text += text;
    }
};
}  // namespace

std::vector<ChatCont> CCDataTools::getChatXmlData(std::string text) {
    replaceStr(text, "u\u0303", "\u0169");  // the font has the letter, but not the tilde alone
    Runs reader;
    parseXml("<Chat>" + text + "</Chat>", reader);
    return std::move(reader.runs);
}
