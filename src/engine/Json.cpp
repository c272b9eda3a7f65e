#include "engine/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <memory>

Json::Value readJson(std::string_view text) {
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value value;
    try {  // thrown where a text nests too deep
        if (reader->parse(text.data(), text.data() + text.size(), &value, nullptr)) return value;
    } catch (const Json::Exception&) {
    }
    return {};
}

std::string writeJson(const Json::Value& value) {
    Json::StreamWriterBuilder compact;
    compact["indentation"] = "";
    compact["emitUTF8"] = true;
    return Json::writeString(compact, value);
}

int32_t jsonNumber(const Json::Value& value) {
    if (value.isString()) return int32_t(std::strtol(value.asCString(), nullptr, 10));
    return value.isInt() ? value.asInt() : 0;
}
