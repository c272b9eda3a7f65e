// Parses the XML text of a table.
#pragma once
#include <memory>
#include <string>

struct Table;

// `openTable` deciphers the text first. Both return null if it isn't a valid table, and set `fault` to the reason. Any
// thread may call them.
std::unique_ptr<Table> openTable(std::string bytes, const char*& fault);
std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault);
