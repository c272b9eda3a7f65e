#include "config/TableParser.h"

#include <algorithm>
#include <cstring>

#include "app/Cipher.h"
#include "config/Table.h"
#include "engine/XmlParser.h"

namespace {
// Appends each element to the table.
struct TableBuilder : XmlHandler {
    std::unique_ptr<Table> table = std::make_unique<Table>();
    std::vector<uint32_t> open;      // the elements around the parser's position, the root first
    std::vector<std::string> texts;  // the texts of these elements
    size_t kind = 0;                 // the kind of the latest element
    bool isTooDeep = false;

    uint32_t keep(const char* value) {
        const auto at = uint32_t(table->text.size());
        table->text.insert(table->text.end(), value, value + std::strlen(value) + 1);
        return at;
    }
    // Finds the kind with this name and these attributes, or adds it. Starts with the latest one, because most rows of
    // a table are of the same kind.
    void findKind(const char* name, const char** attributes) {
        const auto fits = [&](const Table::Kind& one) {
            const char** attribute = attributes;
            const auto isNext = [&](const std::string& expected) {
                const bool isSame = attribute && *attribute && expected == *attribute;
                if (isSame) attribute += 2;
                return isSame;
            };
            return one.name == name && std::ranges::all_of(one.attributes, isNext) && !(attribute && *attribute);
        };
        std::vector<Table::Kind>& kinds = table->kinds;
        if (kind < kinds.size() && fits(kinds[kind])) return;
        kind = size_t(std::ranges::find_if(kinds, fits) - kinds.begin());
        if (kind < kinds.size()) return;
        kinds.push_back({name, {}});
        for (; attributes && *attributes; attributes += 2) kinds.back().attributes.emplace_back(*attributes);
    }

    void startElement(const char* name, const char** attributes) override {
        if (open.size() == Table::deepest) isTooDeep = true;
        findKind(name, attributes);
        const auto element = uint32_t(table->elements.size()), values = uint32_t(table->text.size());
        for (; attributes && *attributes; attributes += 2) keep(attributes[1]);
        table->elements.push_back({uint32_t(kind), open.empty() ? Table::none : open.back(), element + 1, values, 0});
        open.push_back(element);
        texts.emplace_back();
    }
    void endElement(const char*) override {
        Table::Element& element = table->elements[open.back()];
        element.end = uint32_t(table->elements.size());
        if (!texts.back().empty()) element.text = keep(texts.back().c_str());
        open.pop_back();
        texts.pop_back();
    }
    void characters(const std::string& text) override {
        std::ranges::copy_if(text, std::back_inserter(texts.back()), [](char c) { return !std::strchr("\n\r\t", c); });
    }
};
}  // namespace

std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault) {
    TableBuilder builder;
    builder.table->text.push_back(0);  // elements without text refer to this byte
    const bool isWhole = parseXml(xml, builder, &fault);
    if (builder.isTooDeep) fault = "nests too deeply";
    if (!isWhole || builder.isTooDeep) return nullptr;
    builder.table->text.shrink_to_fit();  // tables stay in memory until the game ends
    builder.table->elements.shrink_to_fit();
    return std::move(builder.table);
}

std::unique_ptr<Table> openTable(std::string bytes, const char*& fault) {
    thread_local Cipher cipher;
    size_t length = bytes.size();
    const bool whole = cipher.decipher(bytes.data(), length);
    bytes.resize(length);
    if (whole) return parseTable(bytes, fault);
    fault = "cannot be deciphered";
    return nullptr;
}
