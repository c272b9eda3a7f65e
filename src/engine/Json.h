// Reads and writes JSON texts. In a text from a server, any field may be missing or have an unexpected type.
#pragma once
#include <json/value.h>

#include <string>
#include <string_view>

// The result is null if the text can't be parsed.
Json::Value readJson(std::string_view text);
// Writes the value on one line.
std::string writeJson(const Json::Value& value);
// Null if the value is no object or has no such field.
const Json::Value& jsonField(const Json::Value& object, const char* name);
// Accepts a number that fits into 32 bits, a text that begins with a number, and `true` as 1. Returns `otherwise` for
// anything else.
int32_t jsonNumber(const Json::Value& value, int32_t otherwise = 0);
// Returns a text unchanged, a whole number as digits, and "" for anything else.
std::string jsonText(const Json::Value& value);
