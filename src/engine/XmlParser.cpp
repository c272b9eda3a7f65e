#include "engine/XmlParser.h"

#include <expat.h>

namespace {
struct Reader {
    static constexpr int deepest = 64;
    XmlHandler& handler;
    XML_Parser parser;
    std::string text = {};
    int depth = 0;

    void tellText() {
        if (!text.empty()) handler.characters(text);
        text.clear();
    }
    void start(const char* name, const char** attributes) {
        tellText();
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

const char* nameOf(XML_Error error) {
    switch (error) {
        case XML_ERROR_NO_ELEMENTS:
        case XML_ERROR_UNCLOSED_TOKEN:
        case XML_ERROR_UNCLOSED_CDATA_SECTION:
        case XML_ERROR_PARTIAL_CHAR: return "is cut short";
        case XML_ERROR_JUNK_AFTER_DOC_ELEMENT: return "has more than one root";
        case XML_ERROR_ABORTED: return "nests too deeply";
        default: return "is not well-formed";
    }
}
}  // namespace

bool parseXml(std::string_view text, XmlHandler& handler, const char** fault) {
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
    if (!whole && fault) *fault = nameOf(XML_GetErrorCode(parser));
    XML_ParserFree(parser);
    reader.tellText();
    return whole;
}
