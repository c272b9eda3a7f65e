#include "net/Message.h"

#include <utility>

#include "engine/Clock.h"
#include "engine/Font.h"

int64_t Arrived::now() { return Clock::now(); }

namespace {
struct Range {
    char32_t first, last;
};
constexpr Range blanks[] = {{0, ' '},         {0x7f, 0xa0},     {0x1680, 0x1680}, {0x2000, 0x200a}, {0x2028, 0x2029},
                            {0x202f, 0x202f}, {0x205f, 0x205f}, {0x2800, 0x2800}, {0x3000, 0x3000}},
                unseen[] = {{0xad, 0xad},     {0x34f, 0x34f},   {0x61c, 0x61c},   {0x115f, 0x1160}, {0x17b4, 0x17b5},
                            {0x180b, 0x180f}, {0x200b, 0x200f}, {0x202a, 0x202e}, {0x2060, 0x206f}, {0x3164, 0x3164},
                            {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0xe0000, 0xe0fff}},
                emoji[] = {{0x203c, 0x2bff}, {0x1f000, 0x1faff}};

bool isIn(std::span<const Range> ranges, char32_t character) {
    return std::ranges::any_of(ranges,
                               [=](Range range) { return range.first <= character && character <= range.last; });
}
}  // namespace

size_t makeLine(std::span<char> text) {
    std::string_view rest(text.data(), text.size());
    char* end = text.data();
    char32_t before = 0;
    bool isSeen = false, isPlain = true;
    while (!rest.empty()) {
        const char* from = rest.data();
        char32_t character = nextCharacter(rest);
        isPlain &= character < 0x80;
        if (isIn(blanks, character)) {
            if (std::exchange(before, ' ') != ' ') *end++ = ' ';
            continue;
        }
        // An emoji may be made of several signs.
        const bool joins = character == 0x200d || character == 0xfe0f;
        if (joins ? !isIn(emoji, before) : isIn(unseen, character)) continue;
        if (!joins) before = character;
        end = std::copy(from, rest.data(), end);
        isSeen = true;
    }
    if (!isSeen && !isPlain) *(end = text.data())++ = '?';  // nobody's name is invisible
    return size_t(end - text.data());
}
std::string oneLine(std::string text) {
    text.resize(makeLine(text));
    return text;
}
