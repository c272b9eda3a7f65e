/*
 * Wraps the JsonCpp library so that reading a text or field of the wrong kind gives null, a
 * default or an empty text instead of an exception.
 */
#include "engine/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <memory>

Json::Value readJson(std::string_view text) {
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value value;
    try {  // the library throws if the text is nested too deeply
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

// The result can refer to a part of `object`, so it mustn't be used after `object` is changed or
// gone.
const Json::Value& jsonField(const Json::Value& object, const char* name) {
    return object.isObject() ? object[name] : Json::Value::nullSingleton();
}

int32_t jsonNumber(const Json::Value& value, int32_t otherwise) {
    // `false` counts as a missing number and not as 0, because some services report success as 0.
    if (value.isBool()) return value.asBool() ? 1 : otherwise;
    // Null also counts as convertible to an integer, so `isNumeric` is what makes a missing field
    // give `otherwise`. A fraction is cut off: 3.7 gives 3.
    if (!value.isString())
        return value.isNumeric() && value.isConvertibleTo(Json::intValue) ? value.asInt() : otherwise;
    const char* text = value.asCString();
    char* end = nullptr;
    const long number = std::strtol(text, &end, 10);
    // `strtol` leaves `end` at `text` if it finds no number, so "abc" gives `otherwise`, while
    // "12px" gives 12.
    return end == text ? otherwise : int32_t(number);
}

std::string jsonText(const Json::Value& value) {
    const bool isNumber = value.type() == Json::intValue || value.type() == Json::uintValue;
    return value.isString() || isNumber ? value.asString() : "";
}
