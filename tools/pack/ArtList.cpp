/*
 * Reads text files that describe pictures and answers what a picture with a given name should look
 * like. read() stores each line under the names it expands to, apart for exact names and for
 * patterns with "*". Lookups go through linesFor(), which puts the most specific line first;
 * find() merges all matches, while sheetOf() takes the first that names a sheet.
 */
#include "ArtList.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <sstream>

// Replaces the attribute in a name such as "bz{Soldier@file}.png" by its values in the tables.
static std::string filledIn(std::string name, const std::map<std::string, std::set<std::string>>& attributes) {
    // With the values "a" and "b", the example becomes "bz{a,b}.png". Braces without "@" are left
    // as they are, and an unknown attribute leaves them empty.
    const size_t open = name.find('{'), close = name.find('}');
    if (name.find('@') >= close) return name;
    std::string values;
    if (const auto found = attributes.find(name.substr(open + 1, close - open - 1)); found != attributes.end())
        for (const std::string& value : found->second) values += (values.empty() ? "" : ",") + value;
    return name.replace(open + 1, close - open - 1, values);
}

// True for the name of a kind, like "sword", or for two names with a colon between them, like "round:sword".
static bool isKind(const std::string& word) {
    const size_t colon = word.find(':');
    return Painters::find(word.substr(0, colon)) &&
           (colon == std::string::npos || Painters::find(word.substr(colon + 1)));
}

// Reads "22x22+34+0" as width 22, height 22, left 34 and top 0.
static bool readPart(const std::string& word, Art::Part& part) {
    return std::sscanf(word.c_str(), "%dx%d+%d+%d", &part.width, &part.height, &part.left, &part.top) == 4;
}

void ArtList::read(const fs::path& file, const std::map<std::string, std::set<std::string>>& attributes) {
    std::istringstream in(readWhole(file));
    int number = 0;
    // Ends the program, so the code behind a call needs no way to go on.
    const auto refuse = [&](const std::string& word, const char* reason) {
        std::fprintf(stderr, "%s:%d: \"%s\" %s\n", file.c_str(), number, word.c_str(), reason);
        std::exit(1);
    };
    for (std::string text; std::getline(in, text);) {
        ++number;
        std::istringstream words(text);
        std::string name, word;
        if (!(words >> name) || name[0] == '#') continue;
        Line line;
        // Skips the spaces before it looks for "#", so a comment may follow the description, while
        // a "#" inside a word belongs to it.
        while (words >> std::ws && words.peek() != '#' && words >> word) {
            if (word[0] == '"') {
                std::string rest;
                // For "two words" the first word ends after "two", and the rest is read up to the
                // closing quote. A lone quote is both first and last character, hence the check of
                // the size.
                if (word.size() < 2 || word.back() != '"') std::getline(words, rest, '"');
                line.words = word.substr(1) + rest;
                if (line.words.ends_with('"')) line.words.pop_back();
            } else if (word == "in") {
                words >> line.sheet;
            } else if (word == "within" || word == "lit") {
                Art::Part& part = word == "lit" ? line.lit : line.within;
                words >> word;
                if (!readPart(word, part)) refuse(word, "is no part of a picture; write it like 22x22+34+0");
            } else if (word == "named") {
                line.isNamed = true;
            } else if (word == "look") {
                words >> line.look;
            } else if (std::sscanf(word.c_str(), "%dx%d", &line.width, &line.height) == 2) {
                continue;
            } else if (isKind(word)) {
                line.kind = word;
            } else if (Art::isTint(word)) {
                line.tint = word;
            } else {
                refuse(word, "is neither a kind of picture nor a colour; docs/sample-world.md shows examples");
            }
        }
        name = filledIn(name, attributes);
        const std::vector<std::string> names = expanded(name);
        for (size_t i = 0; i < names.size(); ++i) {
            // Treat the last braces in a name as the frame numbers of an animation.
            if (const size_t open = name.rfind('{'); open != std::string::npos) {
                // Relies on the last braces changing fastest in the expanded names: three frames
                // get the phases 0, 1/3 and 2/3, then 0 again.
                const size_t frames = expanded(name.substr(open)).size();
                line.phase = double(i % frames) / double(frames);
                m_always.push_back(names[i]);
            }
            auto& lines = names[i].find('*') == std::string::npos ? m_exact : m_patterns;
            // The later line replaces the earlier one, and the double entry is noted as a fault.
            if (!lines.insert_or_assign(names[i], line).second)
                m_faults.push_back("two lines in content/art/ describe " + names[i]);
        }
    }
}

// An exact name gets the highest rank, then longer patterns go before shorter ones: "ab*" before
// "a*". The pointers lead into the two maps, so they last only as long as the entries.
std::vector<const ArtList::Line*> ArtList::linesFor(const std::string& name) const {
    std::vector<std::pair<size_t, const Line*>> found;
    if (const auto exact = m_exact.find(name); exact != m_exact.end()) found.emplace_back(SIZE_MAX, &exact->second);
    for (const auto& [pattern, line] : m_patterns)
        if (follows(name, pattern)) found.emplace_back(pattern.size(), &line);
    std::ranges::stable_sort(found, std::greater(), [](const auto& one) { return one.first; });
    std::vector<const Line*> lines;
    for (const auto& one : found) lines.push_back(one.second);
    return lines;
}

Art ArtList::find(const std::string& name) const {
    Art art;
    art.name = name.substr(name.starts_with('~'));
    // "horse_2.png" gives the number 2, so look 2 and phase 2/8. "horse12.png" has no underscore
    // before its number, so it keeps look 1 and gets phase 4/8.
    const size_t end = name.rfind('.'), digits = name.find_last_not_of("0123456789", end - 1) + 1;
    const int number = digits < end ? std::atoi(&name[digits]) : 0;
    art.look = digits > 0 && name[digits - 1] == '_' && number >= 1 && number <= 3 ? number : 1;
    art.phase = number % 8 / 8.;
    const auto lines = linesFor(name);
    // Goes from the least to the most specific line, so the latter has the last word on each
    // property. A line without a value leaves the earlier one in place.
    for (auto at = lines.rbegin(); at != lines.rend(); ++at) {
        const Line& line = **at;
        if (!line.kind.empty()) art.kind = line.kind;
        if (!line.tint.empty()) art.tint = line.tint;
        if (!line.words.empty()) art.words = line.words, art.isNamed = line.isNamed;
        // The parts are measured within the picture, so they are taken from the same line as its
        // size.
        if (line.width) art.width = line.width, art.height = line.height, art.within = line.within, art.lit = line.lit;
        if (line.look) art.look = line.look;
        if (line.phase >= 0) art.phase = line.phase;
    }
    return art;
}

const std::string& ArtList::sheetOf(const std::string& frame) const {
    // Static, because the function returns a reference, which must outlive the call.
    static const std::string none;
    for (const Line* line : linesFor(frame))
        if (!line->sheet.empty()) return line->sheet;
    return none;
}
