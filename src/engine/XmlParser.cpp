#include "engine/XmlParser.h"

#include <expat.h>

bool parseXml(std::string_view text, XmlHandler& handler) {
    if (text.empty()) return false;
    XML_Parser parser = XML_ParserCreate("UTF-8");
    if (!parser) return false;
    XML_SetUserData(parser, &handler);
    XML_SetElementHandler(
        parser,
        [](void* data, const char* name, const char** attributes) {
            static_cast<XmlHandler*>(data)->startElement(name, *attributes ? attributes : nullptr);
        },
        [](void* data, const char* name) { static_cast<XmlHandler*>(data)->endElement(name); });
    XML_SetCharacterDataHandler(parser, [](void* data, const char* piece, int length) {
        static_cast<XmlHandler*>(data)->characters(piece, length);
    });
    const bool whole = XML_Parse(parser, text.data(), int(text.size()), true) == XML_STATUS_OK;
    XML_ParserFree(parser);
    return whole;
}
