// A parsed table: its elements in the order of the document, and all their values in one block of text. Elements with
// the same name and the same attributes share a kind. Nothing changes once the table is published, but for what
// `overwrite` lays over it.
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
        uint32_t end;  // the element behind this one's last descendant
        uint32_t values,
            text;  // places in the text; the values of the attributes follow each other, each ends in a zero
    };
    std::vector<Kind> kinds;
    std::vector<Element> elements;
    std::vector<char> text;

    static constexpr uint32_t none = ~0u;
    static constexpr char ownText[] = "TextValue";  // reads as an attribute
    static constexpr int deepest = 10;
    const std::string& nameOf(uint32_t element) const { return kinds[elements[element].kind].name; }
    // As the table was published; an empty text where the element lacks the attribute.
    const char* published(uint32_t element, std::string_view attribute) const;
    const char* value(uint32_t element, std::string_view attribute) const;

    // The children of one element in the order of an attribute, made when a large group is first searched by it.
    struct Order {
        uint32_t parent;
        std::string name, attribute;
        bool isNumber;
        auto operator<=>(const Order&) const = default;
    };
    using Sorted = std::vector<std::pair<uint64_t, uint32_t>>;
    mutable std::mutex door;
    mutable std::map<Order, Sorted> orders;
    // What `overwrite` laid over the values. Replaced texts are kept, since somebody may be reading them.
    mutable std::map<std::pair<uint32_t, std::string>, const char*> changes;
    mutable std::forward_list<std::string> changedTexts;
    mutable std::atomic<bool> isChanged = false;

    std::unique_ptr<const Table> former;  // the one whose place it took
};
