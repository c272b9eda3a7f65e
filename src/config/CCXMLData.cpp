/*
 * Looks up elements and attributes in a parsed table. The elements lie in one array, each before
 * its descendants, and a handle is only the table's pointer and an index into that array. Searches
 * by attribute walk through the children of small elements. For large ones, they use an index that
 * is sorted at the first search and then kept in the table. Overwritten values are kept apart from
 * the original ones, so they don't make an index outdated.
 */
#include "config/CCXMLData.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <cstring>

#include "config/Table.h"

// To search by attribute, child() and lastChild() create an index, unless the element contains fewer elements than
// this.
constexpr uint32_t large = 16;

// Numbers beyond the range of int become the nearest limit, so "99999999999" gives INT_MAX. Text
// that doesn't begin with a number gives 0.
static int toNumber(const char* text) {
    return int(std::clamp<long>(std::strtol(text, nullptr, 10), INT_MIN, INT_MAX));
}

std::string CCXMLData::name() const { return m_table ? m_table->nameOf(m_element) : ""; }
std::string CCXMLData::text(std::string_view attribute, const char* missing) const {
    return m_table ? m_table->value(m_element, attribute) : missing;
}
int CCXMLData::number(std::string_view attribute, int missing) const {
    return m_table ? toNumber(m_table->value(m_element, attribute)) : missing;
}
double CCXMLData::decimal(std::string_view attribute, double missing) const {
    return m_table ? std::strtod(m_table->value(m_element, attribute), nullptr) : missing;
}
void CCXMLData::overwrite(std::string_view attribute, const std::string& value) const {
    // Setting the same value again must not store another text, because `changedTexts` only grows.
    if (!m_table || text(attribute) == value) return;
    std::lock_guard lock(m_table->door);
    // `changes` holds just a pointer to the text. Neither a second overwrite nor restoring removes
    // the old text from `changedTexts`, so a reader that still uses the old pointer isn't left
    // with freed memory.
    m_table->changes[{m_element, std::string(attribute)}] = m_table->changedTexts.emplace_front(value).c_str();
    m_table->isChanged = true;
}

void CCXMLData::restore(std::string_view attribute) const {
    if (!m_table) return;
    std::lock_guard lock(m_table->door);
    m_table->changes.erase({m_element, std::string(attribute)});
}
void CCXMLData::restoreTable() const {
    if (!m_table) return;
    std::lock_guard lock(m_table->door);
    m_table->changes.clear();
}

CCXMLData CCXMLData::parent() const {
    const uint32_t parent = m_table ? m_table->elements[m_element].parent : Table::none;
    return parent == Table::none ? CCXMLData() : CCXMLData(m_table, parent);
}

// Calls `look` for each child with this name until `look` returns true. An empty name matches all children.
template <class Look>
static void walk(const Table& table, uint32_t parent, std::string_view name, Look look) {
    // The first child directly follows its parent, and `end` is the index after an element's last
    // descendant. If the parent 0 ends at 5 and its child 1 ends at 4, the loop visits 1 and 4 and
    // skips the grandchildren 2 and 3.
    for (uint32_t child = parent + 1; child < table.elements[parent].end; child = table.elements[child].end)
        if ((name.empty() || table.nameOf(child) == name) && look(child)) return;
}

// The type of `value` decides how to compare: an attribute "007" equals the number 7, but not the
// text "7".
static bool equals(const Table& table, uint32_t element, std::string_view attribute, const CCXMLData::Value& value) {
    const char* text = table.published(element, attribute);
    return value.isNumber ? toNumber(text) == value.number : text == value.text;
}

std::vector<CCXMLData> CCXMLData::children(std::string_view name) const {
    std::vector<CCXMLData> found;
    if (m_table)
        walk(*m_table, m_element, name, [&](uint32_t child) { return found.emplace_back(m_table, child), false; });
    return found;
}
std::vector<CCXMLData> CCXMLData::children(std::string_view name, std::string_view attribute, Value value) const {
    auto found = children(name);
    // For an empty handle, `found` is empty, so `m_table` isn't dereferenced.
    std::erase_if(found, [&](const CCXMLData& one) { return !equals(*m_table, one.m_element, attribute, value); });
    return found;
}
CCXMLData CCXMLData::child(std::string_view name) const {
    CCXMLData found;
    if (m_table) walk(*m_table, m_element, name, [&](uint32_t child) { return found = {m_table, child}, true; });
    return found;
}

CCXMLData CCXMLData::childAt(std::string_view name, int position) const {
    // Counts down with each child of this name: position 2 rejects two children and accepts the
    // third.
    return child(name, [&](const CCXMLData&) { return position-- == 0; });
}

// Only equal ranks matter, not their order. Different texts can have the same hash, so find() must
// still compare each candidate with equals().
static uint64_t rank(const CCXMLData::Value& value) {
    return value.isNumber ? uint32_t(value.number) : std::hash<std::string_view>()(value.text);
}

// The lock is held until the index is complete, so no other thread can see a half-filled one.
static const Table::Sorted& sorted(const Table& table, const Table::Order& order) {
    std::lock_guard lock(table.door);
    const auto [found, isNew] = table.orders.try_emplace(order);
    if (isNew) {
        walk(table, order.parent, order.name, [&](uint32_t child) {
            const char* text = table.published(child, order.attribute);
            return found->second.emplace_back(order.isNumber ? rank(toNumber(text)) : rank(text), child), false;
        });
        // Pairs with the same rank are sorted by element, which keeps them in the order of the
        // table. find() needs this to tell the first match from the last.
        std::sort(found->second.begin(), found->second.end());
    }
    return found->second;
}

// Finds the first matching child, or the last one if `isLast` is true.
static CCXMLData find(const Table* table, uint32_t parent, std::string_view name, std::string_view attribute,
                      const CCXMLData::Value& value, bool isLast) {
    CCXMLData found;
    if (!table) return found;
    const auto look = [&](uint32_t child) {
        if (!equals(*table, child, attribute, value)) return false;
        found = {table, child};
        return !isLast;
    };
    // The difference includes the parent itself: with 15 descendants it is 16, and the children
    // are still walked.
    if (table->elements[parent].end - parent <= large) {
        walk(*table, parent, name, look);
        return found;
    }
    const Table::Sorted& all = sorted(*table, {parent, std::string(name), std::string(attribute), value.isNumber});
    // 0 is lower than the index of any child, so the search begins at the first pair with this
    // rank. look() stops the loop at the first match, or lets it run on so that the last match
    // remains in `found`.
    for (auto same = std::lower_bound(all.begin(), all.end(), std::pair(rank(value), 0u));
         same != all.end() && same->first == rank(value) && !look(same->second); ++same) {
    }
    return found;
}
CCXMLData CCXMLData::child(std::string_view name, std::string_view attribute, Value value) const {
    return find(m_table, m_element, name, attribute, value, false);
}
CCXMLData CCXMLData::lastChild(std::string_view name, std::string_view attribute, Value value) const {
    return find(m_table, m_element, name, attribute, value, true);
}
