// An element of a table that is being created.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

struct Table;

struct TableDraft {
    std::string name;
    std::map<std::string, std::string> attributes;  // the text between the tags is the attribute "TextValue"
    std::vector<std::unique_ptr<TableDraft>> children;

    std::unique_ptr<Table> finish() const;
};
