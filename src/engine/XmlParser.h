// Reads an XML text, and calls the handler for each tag and each text in it.
#pragma once
#include <string>
#include <string_view>

struct XmlHandler {
    virtual ~XmlHandler() = default;
    // `attributes` has names and values in turn, then a null pointer. It is null if the element has none.
    virtual void startElement(const char* name, const char** attributes) = 0;
    virtual void endElement(const char* name) = 0;
    virtual void characters(const std::string& text) = 0;  // the whole text up to the next tag, with white space
};

// True if the whole text is well formed, and its elements are nested at most 64 levels deep. Otherwise the handler was
// called only for the part before the error.
bool parseXml(std::string_view text, XmlHandler& handler);
