// JSON texts that come from outside, and back.
#pragma once
#include <json/value.h>

#include <string>
#include <string_view>

// Null where the text is malformed.
Json::Value readJson(std::string_view text);
// On one line.
std::string writeJson(const Json::Value& value);
// Null where the value is no object, or has no such field.
const Json::Value& jsonField(const Json::Value& object, const char* name);
// Services write numbers as texts or as numbers. Anything else is `otherwise`.
int32_t jsonNumber(const Json::Value& value, int32_t otherwise = 0);
// A text as it is, a whole number in decimal, anything else empty.
std::string jsonText(const Json::Value& value);
