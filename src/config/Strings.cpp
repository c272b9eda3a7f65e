/*
 * Cuts, counts and rewrites short texts. The splitters build on one another: `splitNumbers` calls
 * `mySplit`, which drops the empty pieces that `mySplitStr` returns. Functions that count
 * characters step through the text with `nextCharacter`, so their positions and lengths aren't in
 * bytes. Nothing is kept between calls.
 */
#include <charconv>
#include <cstdio>
#include <cstdlib>

#include "config/CCDataTools.h"
#include "config/game_str.h"
#include "engine/Font.h"

int CCDataTools::replaceStr(std::string& text, const std::string& from, const std::string& to) {
    if (from.empty()) return 0;
    int replaced = 0;
    // The search goes on behind the inserted text, so replacing "a" with "aa" ends although the
    // new text contains the old one.
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size(), ++replaced)
        text.replace(at, from.size(), to);
    return replaced;
}

std::string CCDataTools::trim(std::string text) {
    // This removes blanks everywhere, not just at the ends: " a b" becomes "ab". Tabs stay.
    std::erase_if(text, [](char c) { return c == ' ' || c == '\n' || c == '\r'; });
    return text;
}
std::string CCDataTools::trimChar(std::string text, char character) {
    std::erase(text, character);
    return text;
}

std::vector<std::string> CCDataTools::mySplit(std::string_view text, char separator) {
    std::vector<std::string> pieces = mySplitStr(text, {&separator, 1});
    std::erase(pieces, "");
    return pieces;
}
// Keeps empty pieces, so an empty text gives one empty piece. An empty separator gives the whole
// text as one piece.
std::vector<std::string> CCDataTools::mySplitStr(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    for (size_t at; !separator.empty() && (at = text.find(separator)) != text.npos;) {
        pieces.emplace_back(text.substr(0, at));
        text.remove_prefix(at + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}
std::vector<int> CCDataTools::splitNumbers(std::string_view text, char separator) {
    std::vector<int> numbers;
    // A piece that doesn't begin with a number becomes 0, but an empty one is left out: "1,,x"
    // gives 1 and 0.
    for (const std::string& piece : mySplit(text, separator)) numbers.push_back(std::atoi(piece.c_str()));
    return numbers;
}
std::vector<std::string> CCDataTools::getStrByTwoChar(std::string_view text, std::string_view open,
                                                      std::string_view close) {
    std::vector<std::string> pieces;
    if (open.empty() || close.empty()) return pieces;
    size_t begin = text.find(open), end = text.find(close);
    while (begin != text.npos && end != text.npos) {
        begin += open.size();
        // Pairs the first opening mark with the first closing mark, the second with the second,
        // and so on. Nested marks aren't matched, and an empty pair gives no piece.
        if (end > begin) pieces.emplace_back(text.substr(begin, end - begin));
        begin = text.find(open, begin);
        end = text.find(close, end + close.size());
    }
    return pieces;
}

std::vector<std::string> CCDataTools::parseUTF8String(std::string_view text) {
    std::vector<std::string> characters;
    while (!text.empty()) {
        const std::string_view before = text;
        nextCharacter(text);
        characters.emplace_back(before.substr(0, before.size() - text.size()));
    }
    return characters;
}
int CCDataTools::getStrLen(std::string_view text) {
    int length = 0;
    for (; !text.empty(); ++length) nextCharacter(text);
    return length;
}
std::string CCDataTools::substr(std::string_view text, int first, int count) {
    while (first-- > 0 && !text.empty()) nextCharacter(text);
    std::string_view rest = text;
    while (count-- > 0 && !rest.empty()) nextCharacter(rest);
    return std::string(text.substr(0, text.size() - rest.size()));
}

std::string CCDataTools::getSpecialDesByIdAndTag(std::string text) {
    for (const std::string& group : getStrByTwoChar(text, "(", ")")) {
        const auto parts = mySplit(group, '+');
        if (parts.size() != 2) continue;
        const std::string value = to_str(std::atoi(parts[1].c_str()) / 5.f);
        // "(x+10)" becomes "(x+2)", and "(x+7)" becomes "(x+1.4)". The search text includes the
        // bracket, so that "x+1" can't match the beginning of "x+10".
        replaceStr(text, parts[0] + '+' + parts[1] + ')', parts[0] + '+' + value + ')');
    }
    return text;
}

std::string to_str(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%g", number);
    return text;
}

std::string fillText(std::string text, std::initializer_list<std::string> values) {
    std::string filled;
    std::string_view rest = text;
    for (size_t open; (open = rest.find('{')) != rest.npos;) {
        const char *const digits = rest.data() + open + 1, *const last = rest.data() + rest.size();
        // `from_chars` leaves `number` alone if there are no digits. This start value then fails
        // the range check below.
        size_t number = values.size();
        const char* const end = std::from_chars(digits, last, number).ptr;
        const bool isPlace = number < values.size() && end != last && *end == '}';
        // A brace that begins no valid place is copied as it is, and the search resumes right
        // behind it: "{{0}" with the value "a" gives "{a". Inserted values aren't searched for
        // places.
        filled += rest.substr(0, isPlace ? open : open + 1);
        if (isPlace) filled += values.begin()[number];
        rest.remove_prefix(isPlace ? size_t(end - rest.data()) + 1 : open + 1);
    }
    return filled.append(rest);
}
