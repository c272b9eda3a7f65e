// The content of a property-list file: nested dictionaries, lists and texts. Numbers and booleans are stored as texts.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct PropertyList {
    std::string text;
    std::map<std::string, PropertyList> entries;
    std::vector<PropertyList> items;

    static std::optional<PropertyList> parse(std::string_view xml);
    static std::optional<PropertyList> read(const std::string& file);

    const PropertyList& operator[](const std::string& key) const;  // empty if the key is missing
    float number() const;
    bool truth() const { return text == "true" || number() != 0; }
    // All numbers in the text, whatever stands between them: "{{2,3},{40,50}}" has four.
    std::vector<float> numbers() const;
};
