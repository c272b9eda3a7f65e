/*
 * Builds a tree of values from property-list XML and reads values from it. While the parser runs,
 * `ListReader` keeps a stack of the open containers. A finished `key` element is remembered and
 * gives the next value its place.
 */
#include "engine/PropertyList.h"

#include <cstdlib>
#include <cstring>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/XmlParser.h"

namespace {
struct ListReader : XmlHandler {
    PropertyList root;
    // The pointers stay valid, because a list grows only while none of its own items is open, and
    // a map doesn't move its entries.
    std::vector<PropertyList*> open;
    std::string key, text;

    // With a key, the value goes into the dictionary, without one to the end of the list. The
    // outermost container is the root itself.
    PropertyList* place() {
        if (open.empty()) return &root;
        return key.empty() ? &open.back()->items.emplace_back() : &open.back()->entries[key];
    }
    void startElement(const char* name, const char**) override {
        text.clear();
        if (std::strcmp(name, "dict") && std::strcmp(name, "array")) return;
        PropertyList* value = place();
        key.clear();
        open.push_back(value);
    }
    void endElement(const char* name) override {
        const std::string_view kind = name;
        if (kind == "plist") return;
        if (kind == "dict" || kind == "array") {
            open.pop_back();
        } else if (kind == "key") {
            key = text;
        } else {
            place()->text = kind == "true" || kind == "false" ? std::string(kind) : text;
            key.clear();
        }
    }
    void characters(const std::string& all) override { text = all; }
};
}  // namespace

std::optional<PropertyList> PropertyList::parse(std::string_view xml) {
    ListReader reader;
    // A web page can be well-formed XML, too.
    if (xml.find("<plist") == xml.npos || !parseXml(xml, reader)) return std::nullopt;
    return std::move(reader.root);
}

std::optional<PropertyList> PropertyList::read(const std::string& file) {
    const auto bytes = Files::read(file);
    if (!bytes) return std::nullopt;
    auto list = parse(*bytes);
    if (list) return list;
    logLine("property list %s is damaged", file.c_str());
    return Files::removeStored(file) ? read(file) : std::nullopt;
}

const PropertyList& PropertyList::operator[](const std::string& name) const {
    // Static, so that the reference stays valid and lookups such as `list["a"]["b"]` work without
    // a check for each step.
    static const PropertyList none;
    const auto found = entries.find(name);
    return found == entries.end() ? none : found->second;
}

float PropertyList::number() const { return std::strtof(text.c_str(), nullptr); }

std::vector<float> PropertyList::numbers() const {
    std::vector<float> found;
    for (const char* at = text.c_str(); *at;) {
        char* end;
        const float value = std::strtof(at, &end);
        if (end != at) found.push_back(value);
        // If no number starts here, skip one character. In "{{2,3}", two braces are skipped, then
        // 2 is read, the comma skipped and 3 read.
        at = end == at ? at + 1 : end;
    }
    return found;
}
