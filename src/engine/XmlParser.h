// Reads an XML text and tells its owner what comes, in the order of the text.
#pragma once
#include <string>
#include <string_view>

struct XmlHandler {
    virtual ~XmlHandler() = default;
    // `attributes` are name and value in turn, then null. The list itself is null where there are none.
    virtual void startElement(const char* name, const char** attributes) = 0;
    virtual void endElement(const char* name) = 0;
    virtual void characters(const std::string& text) = 0;  // all up to the next tag, white space included
};

// True when the whole text was well formed. On an error the calls made so far stand. Elements nested more than 64 deep,
// which no honest text has, are an error.
bool parseXml(std::string_view text, XmlHandler& handler);
