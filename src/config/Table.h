// A parsed table. Elements with the same name and the same list of attribute names share a `Kind`.
#pragma once
#include <atomic>
#include <cstdint>
#include <forward_list>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

struct Table {
    struct Kind {
        std::string name;
        std::vector<std::string> attributes;
        bool operator==(const Kind&) const = default;
    };
    struct Element {
        uint32_t kind, parent;
        uint32_t end;  // the index after the last element inside this one
        // Positions in `Table::text`. The first attribute's value begins at `values`, and the other values follow it.
        // The text between the tags begins at `text`. Each of these texts ends with a zero byte.
        uint32_t values, text;
    };
    std::vector<Kind> kinds;
    std::vector<Element> elements;
    std::vector<char> text;

    static constexpr uint32_t none = ~0u;
    static constexpr char ownText[] = "TextValue";  // the text between an element's tags can be read as this attribute
    static constexpr int deepest = 10;
    const std::string& nameOf(uint32_t element) const { return kinds[elements[element].kind].name; }
    // `published` returns the original value, or "" if the element lacks the attribute. `value` returns the one that
    // `overwrite` has set. If there is none, it returns the same as `published`.
    const char* published(uint32_t element, std::string_view attribute) const;
    const char* value(uint32_t element, std::string_view attribute) const;

    // Identifies an index, which finds an element's children by one attribute.
    struct Order {
        uint32_t parent;
        std::string name, attribute;
        bool isNumber;
        auto operator<=>(const Order&) const = default;
    };
    using Sorted = std::vector<std::pair<uint64_t, uint32_t>>;
    mutable std::mutex door;
    mutable std::map<Order, Sorted> orders;
    // The values that `overwrite` has set. Replaced texts stay in memory, because another thread may still be reading
    // them.
    mutable std::map<std::pair<uint32_t, std::string>, const char*> changes;
    mutable std::forward_list<std::string> changedTexts;
    mutable std::atomic<bool> isChanged = false;

    std::unique_ptr<const Table> former;  // the table that this one has replaced. Handles may still refer to it.
};
