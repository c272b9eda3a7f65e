// A parsed table: its elements and attributes in flat arrays, in the order of the document, and all names and values in
// one block of text. Nothing changes once the table is published, but for what `overwrite` lays over it.
#pragma once
#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

struct Table {
    struct Name {
        uint32_t place, size;
    };
    struct Attribute {
        uint32_t name, value;  // numbers of a name and of a place in the text, where the value ends in a zero
    };
    struct Element {
        uint32_t name, parent;
        uint32_t end;         // the element behind this one's last descendant
        uint32_t attributes;  // the first, which is always its own text; they end where the next element's begin
    };
    std::vector<Name> names;
    std::vector<Attribute> attributes;
    std::vector<Element> elements;  // a last one closes the arrays
    std::vector<char> text;

    static constexpr uint32_t none = ~0u, ownText = 0;
    static constexpr int deepest = 10;
    std::string_view nameOf(uint32_t number) const { return {&text[names[number].place], names[number].size}; }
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
    mutable std::deque<std::string> changedTexts;
    mutable std::atomic<bool> isChanged = false;

    std::unique_ptr<const Table> former;  // the one whose place it took
};

// Gathers a table, element by element. One builder serves many tables and uses its memory again.
class TableBuilder {
public:
    TableBuilder() { begin(0); }
    void begin(size_t textRoom);
    // The search for a name goes on where the last one ended: rows mostly have the same names in the same order.
    uint32_t number(std::string_view name);
    uint32_t keep(std::string_view text);
    void open(uint32_t name);
    void attribute(uint32_t name, uint32_t value);
    void close() { m_elements[m_open].end = uint32_t(m_elements.size()), m_open = m_elements[m_open].parent; }
    std::unique_ptr<Table> finish();

protected:
    std::vector<Table::Name> m_names;
    std::vector<Table::Attribute> m_attributes;
    std::vector<Table::Element> m_elements;
    std::vector<char> m_text;
    size_t m_used = 0, m_lastName = 0;
    uint32_t m_open = Table::none;
};
