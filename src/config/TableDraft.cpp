/*
 * Flattens a tree of drafts into the arrays of a `Table`. Each element comes before its children,
 * so the elements inside it are the ones from the next index up to its `end`.
 */
#include "config/TableDraft.h"

#include <algorithm>

#include "config/Table.h"

static uint32_t keep(std::vector<char>& all, const std::string& text) {
    const size_t place = all.size();
    all.insert(all.end(), text.c_str(), text.c_str() + text.size() + 1);
    return uint32_t(place);
}

static uint32_t kindOf(Table& table, const TableDraft& draft) {
    Table::Kind kind{draft.name, {}};
    // The map sorts the names, so drafts with the same name and attributes share a kind, whatever
    // the order in which they were set.
    for (const auto& [name, value] : draft.attributes)
        if (name != Table::ownText) kind.attributes.push_back(name);
    const auto found = std::find(table.kinds.begin(), table.kinds.end(), kind);
    const auto number = uint32_t(found - table.kinds.begin());
    if (found == table.kinds.end()) table.kinds.push_back(std::move(kind));
    return number;
}

static void add(Table& table, const TableDraft& draft, uint32_t parent) {
    const auto element = uint32_t(table.elements.size());
    // `end` and `text` are filled in later through the index, because adding children can move the
    // array.
    table.elements.push_back({kindOf(table, draft), parent, 0, uint32_t(table.text.size()), 0});
    // This must visit the same attributes in the same order as `kindOf`, since values are found by
    // counting names.
    for (const auto& [name, value] : draft.attributes)
        if (name != Table::ownText) keep(table.text, value);
    if (const auto text = draft.attributes.find(Table::ownText); text != draft.attributes.end())
        table.elements[element].text = keep(table.text, text->second);
    for (const auto& child : draft.children) add(table, *child, element);
    table.elements[element].end = uint32_t(table.elements.size());
}

std::unique_ptr<Table> TableDraft::finish() const {
    auto table = std::make_unique<Table>();
    table->text.push_back(0);  // elements without text refer to this byte
    add(*table, *this, Table::none);
    return table;
}
