// JSON texts that come from outside, and back.
#pragma once
#include <json/value.h>

#include <string>
#include <string_view>

// Null where the text is malformed.
Json::Value readJson(std::string_view text);
// On one line.
std::string writeJson(const Json::Value& value);
// Services write numbers as texts or as numbers. Anything else is 0.
int32_t jsonNumber(const Json::Value& value);
