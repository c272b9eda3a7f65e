#include "config/Table.h"

#include <cstring>

const char* Table::value(uint32_t element, std::string_view attribute) const {
    if (isChanged) {
        std::lock_guard lock(door);
        const auto found = changes.find({element, std::string(attribute)});
        if (found != changes.end()) return found->second;
    }
    return published(element, attribute);
}

const char* Table::published(uint32_t element, std::string_view attribute) const {
    for (uint32_t i = elements[element].attributes; i < elements[element + 1].attributes; ++i)
        if (nameOf(attributes[i].name) == attribute) return &text[attributes[i].value];
    return "";
}

void TableBuilder::begin(size_t textRoom) {
    m_names.clear();
    m_attributes.clear();
    m_elements.clear();
    if (m_text.size() < textRoom) m_text.resize(textRoom);
    m_used = m_lastName = 0;
    m_open = Table::none;
    keep("");  // at place 0, for all that is empty
    number("TextValue");
}

uint32_t TableBuilder::keep(std::string_view text) {
    if (m_text.size() - m_used <= text.size()) m_text.resize(2 * m_text.size() + text.size() + 1);
    const size_t place = m_used;
    std::memcpy(&m_text[place], text.data(), text.size());
    m_text[place + text.size()] = 0;
    m_used += text.size() + 1;
    return uint32_t(place);
}

uint32_t TableBuilder::number(std::string_view name) {
    for (size_t i = 0; i < m_names.size(); ++i) {
        if (++m_lastName >= m_names.size()) m_lastName = 0;
        const Table::Name known = m_names[m_lastName];
        if (std::string_view(&m_text[known.place], known.size) == name) return uint32_t(m_lastName);
    }
    m_lastName = m_names.size();
    m_names.push_back({keep(name), uint32_t(name.size())});
    return uint32_t(m_lastName);
}

void TableBuilder::open(uint32_t name) {
    const auto element = uint32_t(m_elements.size());
    m_elements.push_back({name, m_open, 0, uint32_t(m_attributes.size())});
    m_attributes.push_back({Table::ownText, 0});
    m_open = element;
}

void TableBuilder::attribute(uint32_t name, uint32_t value) {
    if (name == Table::ownText)
        m_attributes[m_elements[m_open].attributes].value = value;
    else
        m_attributes.push_back({name, value});
}

std::unique_ptr<Table> TableBuilder::finish() {
    m_elements.push_back({0, 0, 0, uint32_t(m_attributes.size())});
    auto table = std::make_unique<Table>();
    table->names = m_names;
    table->attributes = m_attributes;
    table->elements = m_elements;
    table->text.assign(m_text.begin(), m_text.begin() + std::ptrdiff_t(m_used));
    return table;
}
