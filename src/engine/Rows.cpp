/*
 * Turns shorthand lines into rows with regular expressions. In each line, lists are written out
 * first; then the first range repeats the line, and `withNumber` fills in the formulas of each
 * copy. Both kinds of formula are worked out by `valueOf`.
 */
#include "engine/Rows.h"

#include <cstdlib>
#include <regex>
#include <sstream>

// The result of a formula such as "10n+20". The factor and the offset may be empty.
static std::string valueOf(const std::string& factor, const std::string& offset, int n) {
    // An empty factor counts as 1 and an empty offset as 0. With n = 3, "10n+20" gives 50 and "n"
    // gives 3.
    return std::to_string((factor.empty() ? 1 : std::atoi(factor.c_str())) * n + std::atoi(offset.c_str()));
}
std::string withNumber(std::string text, int n) {
    static const std::regex value(R"(\{(\d*)n([+-]\d+)?\})");
    for (std::smatch found; std::regex_search(text, found, value);)
        text = found.prefix().str() + valueOf(found[1], found[2], n) + found.suffix().str();
    return text;
}

std::string unfolded(const std::string& table) {
    static const std::regex list(R"(\{(\d*)n([+-]\d+)?\|(\d+)-(\d+)\})"), rows(R"(\{(\d+)-(\d+)\})");
    std::istringstream in(table);
    std::string out;
    std::smatch found;
    for (std::string line; std::getline(in, line);) {
        while (std::regex_search(line, found, list)) {
            std::string values;
            for (int n = std::stoi(found[3]); n <= std::stoi(found[4]); ++n)
                values += (values.empty() ? "" : "|") + valueOf(found[1], found[2], n);
            line = found.prefix().str() + values + found.suffix().str();
        }
        // Without a range there is no number to fill in, so a "{n}" in such a line stays as it is.
        if (!std::regex_search(line, found, rows)) {
            out += line + '\n';
            continue;
        }
        const std::string before = found.prefix(), after = found.suffix();
        for (int n = std::stoi(found[1]), last = std::stoi(found[2]); n <= last; ++n)
            out += withNumber(before + std::to_string(n) + after, n) + '\n';
    }
    return out;
}
