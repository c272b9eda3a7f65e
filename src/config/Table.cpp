/*
 * Looks up an attribute's value, first among the overwritten values and then in the table's text.
 */
#include "config/Table.h"

#include <algorithm>
#include <cstring>

const char* Table::value(uint32_t element, std::string_view attribute) const {
    // Tables without changes need no lock.
    if (isChanged) {
        std::lock_guard lock(door);
        const auto found = changes.find({element, std::string(attribute)});
        if (found != changes.end()) return found->second;
    }
    return published(element, attribute);
}

const char* Table::published(uint32_t element, std::string_view attribute) const {
    const Element& its = elements[element];
    if (attribute == ownText) return &text[its.text];
    // Only the first value's position is stored, so each name that doesn't match skips one
    // zero-terminated text.
    const char* value = &text[its.values];
    for (const std::string& name : kinds[its.kind].attributes) {
        if (name == attribute) return value;
        value += std::strlen(value) + 1;
    }
    return "";
}
