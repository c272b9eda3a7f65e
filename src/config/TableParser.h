// Reads the XML text of a table. Far faster than a general parser, since a table's values are all that is kept.
#pragma once
#include <memory>
#include <string>

struct Table;

// Deciphers and parses the bytes of a file. Null where they are no table; `fault` then says why. Any thread may call
// these.
std::unique_ptr<Table> openTable(std::string bytes, const char*& fault);
std::unique_ptr<Table> parseTable(const std::string& xml, const char*& fault);
