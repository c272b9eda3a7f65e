/*
 * Feeds a text to expat and passes its callbacks on to an `XmlHandler`. `Reader` gathers character
 * data until a tag comes, and counts the depth.
 */
#include "engine/XmlParser.h"

#include <expat.h>

namespace {
struct Reader {
    static constexpr int deepest = 64;
    XmlHandler& handler;
    XML_Parser parser;
    std::string text = {};
    int depth = 0;

    // Expat may deliver one text in several pieces, so they are joined in `text` and passed on as
    // a whole.
    void tellText() {
        if (!text.empty()) handler.characters(text);
        text.clear();
    }
    void start(const char* name, const char** attributes) {
        tellText();
        // The 65th level stops the parser, which makes `parseXml` return false. `depth` stays at
        // 65, so `end` can recognise a closing call that expat still makes for an empty element.
        if (++depth > deepest)
            XML_StopParser(parser, false);
        else
            handler.startElement(name, *attributes ? attributes : nullptr);
    }
    void end(const char* name) {
        if (depth > deepest) return;  // the end of the element that was refused
        tellText();
        --depth;
        handler.endElement(name);
    }
};
}  // namespace

bool parseXml(std::string_view text, XmlHandler& handler) {
    if (text.empty()) return false;
    XML_Parser parser = XML_ParserCreate("UTF-8");
    if (!parser) return false;
    Reader reader{handler, parser};
    XML_SetUserData(parser, &reader);
    XML_SetElementHandler(
        parser,
        [](void* data, const char* name, const char** attributes) {
            static_cast<Reader*>(data)->start(name, attributes);
        },
        [](void* data, const char* name) { static_cast<Reader*>(data)->end(name); });
    XML_SetCharacterDataHandler(parser, [](void* data, const char* piece, int length) {
        static_cast<Reader*>(data)->text.append(piece, size_t(length));
    });
    const bool whole = XML_Parse(parser, text.data(), int(text.size()), true) == XML_STATUS_OK;
    XML_ParserFree(parser);
    // After an error, this delivers the text that was gathered since the last tag.
    reader.tellText();
    return whole;
}
