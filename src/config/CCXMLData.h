// One element of a configuration table: a light handle that is passed by value and stays good for the whole run. Any
// thread may read.
//
// An element that was not found is an empty handle: it is false, has no children and answers neutrally. So a look-up
// needs no checks on its way:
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
    // Attributes; an element's own text is its attribute "TextValue". One that the element lacks reads as "" and 0, a
    // number as far as its leading digits go. `missing` is the answer where there is no element at all.
    std::string text(std::string_view attribute, const char* missing = "") const;
    int number(std::string_view attribute, int missing = 0) const;
    double decimal(std::string_view attribute, double missing = 0) const;
    // Holds until it is restored. For the game thread alone.
    void overwrite(std::string_view attribute, const std::string& value) const;
    void restore(std::string_view attribute) const;
    void restoreTable() const;

    CCXMLData parent() const;
    // In the order of the table. An empty name stands for any.
    std::vector<CCXMLData> children(std::string_view name = "") const;
    std::vector<CCXMLData> children(std::string_view name, std::string_view attribute, Value value) const;
    CCXMLData child(std::string_view name = "") const;
    CCXMLData child(std::string_view name, std::predicate<CCXMLData> auto fits) const {
        for (const CCXMLData& one : children(name))
            if (fits(one)) return one;
        return {};
    }
    CCXMLData childAt(std::string_view name, int position) const;  // from 0
    // The first child, or the last, whose attribute equals a number or a text. Large tables are not walked.
    CCXMLData child(std::string_view name, std::string_view attribute, Value value) const;
    CCXMLData lastChild(std::string_view name, std::string_view attribute, Value value) const;

private:
    const Table* m_table = nullptr;
    uint32_t m_element = 0;
};
