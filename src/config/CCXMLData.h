// An element of a configuration table. It is a small handle: pass it by value, and keep it as long as you like. Any
// thread may read it.
//
// If an element doesn't exist, its handle is empty: it converts to false, has no children and returns default values.
// So a chain of calls needs no checks. This returns -1 if there is no such ship:
//     return getXMLRootData(XML_NAME::Ship).child("Ship", "ident", shipId).number("skillId", -1);
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Table;

class CCXMLData {
public:
    struct Value {
        Value(int number) : number(number), isNumber(true) {}
        template <class Text>
        requires std::convertible_to<Text, std::string_view> Value(const Text& text) : text(text) {}
        std::string_view text;
        int number = 0;
        bool isNumber = false;
    };

    CCXMLData() = default;
    CCXMLData(const Table* table, uint32_t element) : m_table(table), m_element(element) {}
    explicit operator bool() const { return m_table; }
    bool operator==(const CCXMLData&) const = default;

    std::string name() const;
    // Return an attribute. The text between an element's tags is the attribute "TextValue". If the element lacks the
    // attribute, the result is "" or 0. If the element itself doesn't exist, the functions return `missing`.
    // Numbers end at the first character that doesn't belong to them: "12abc" is 12.
    std::string text(std::string_view attribute, const char* missing = "") const;
    int number(std::string_view attribute, int missing = 0) const;
    double decimal(std::string_view attribute, double missing = 0) const;
    // Replaces an attribute's value until it is restored. Searches by attribute still compare the original value.
    void overwrite(std::string_view attribute, const std::string& value) const;
    void restore(std::string_view attribute) const;
    void restoreTable() const;

    CCXMLData parent() const;
    // All children with this name, in the order of the table. An empty name matches all.
    std::vector<CCXMLData> children(std::string_view name = "") const;
    std::vector<CCXMLData> children(std::string_view name, std::string_view attribute, Value value) const;
    CCXMLData child(std::string_view name = "") const;
    CCXMLData child(std::string_view name, std::predicate<CCXMLData> auto fits) const {
        for (const CCXMLData& one : children(name))
            if (fits(one)) return one;
        return {};
    }
    CCXMLData childAt(std::string_view name, int position) const;  // the first one has the position 0
    // The first or the last child whose attribute has this value.
    CCXMLData child(std::string_view name, std::string_view attribute, Value value) const;
    CCXMLData lastChild(std::string_view name, std::string_view attribute, Value value) const;

private:
    const Table* m_table = nullptr;
    uint32_t m_element = 0;
};
