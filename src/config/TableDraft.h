// A table that is still being put together, and can be changed everywhere.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

struct Table;

struct TableDraft {
    std::string name;
    std::map<std::string, std::string> attributes;  // its own text is "TextValue"
    std::vector<std::unique_ptr<TableDraft>> children;

    std::unique_ptr<Table> finish() const;
};
