// Parses the XML text of a table. A screen waits for this when it first reads a table, so tables have their own parser:
// for 15 MB of tables it takes 8 ms, and `parseXml` takes 113 ms. It is fastest if each element has the same attributes
// as the one before.
#pragma once
#include <memory>
#include <string>

struct Table;

// `openTable` deciphers the text first. Both return null if it isn't a valid table, and set `fault` to the reason. Any
// thread may call them.
std::unique_ptr<Table> openTable(std::string bytes, const char*& fault);
std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault);
