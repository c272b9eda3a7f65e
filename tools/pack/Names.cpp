/*
 * Collects the names of pictures, sounds and other files that sources and tables mention, each
 * with the place it came from. readSource() scans a source for string literals, and readTable()
 * takes the attributes of an XML file. Both hand every candidate to add(), which drops what
 * doesn't look like a file and sorts the rest into patterns, frames and files. Sources also yield
 * text keys and the attributes they read, tables the values per attribute and faults. follows()
 * tests a name against a pattern with placeholders.
 */
#include "Names.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iterator>

#include "engine/XmlParser.h"

// A file that can't be opened gives an empty string and no error.
std::string readWhole(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

// Editors put such files beside an open or changed file: .area.txt.swp, #area.txt#, area.txt~
static bool isOfEditor(const std::string& name) { return std::strchr(".#", name[0]) || name.ends_with('~'); }

// A missing folder gives an empty list. The sorting is needed because the file system lists
// entries in no fixed order.
std::vector<fs::path> filesBelow(const fs::path& folder) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && !isOfEditor(entry.path().filename())) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

bool follows(std::string_view name, std::string_view pattern) {
    // Compares letter by letter up to the first placeholder. The rest is left to the recursion
    // below.
    while (!pattern.empty() && pattern[0] != '*' && pattern[0] != '%') {
        if (name.empty() || name[0] != pattern[0]) return false;
        name.remove_prefix(1), pattern.remove_prefix(1);
    }
    if (pattern.empty()) return name.empty();
    // "%d", "%i" and "%u" accept digits only, "%s" and "*" any text. "c%d_2.png" fits "c7_2.png"
    // but not "cx_2.png".
    const bool digits = pattern[0] == '%' && pattern.find_first_of("sdiu") < pattern.size() &&
                        pattern[pattern.find_first_of("sdiu")] != 's';
    // Removes the placeholder up to its letter, so "%02d" goes as a whole. A % without such a
    // letter takes the rest of the pattern with it.
    pattern.remove_prefix(pattern[0] == '*' ? 1 : std::min(pattern.find_first_of("sdiu"), pattern.size() - 1) + 1);
    // Tries ever longer texts for the placeholder. A number needs at least one digit; the others
    // may stay empty.
    for (size_t taken = 0; taken <= name.size(); ++taken) {
        if (follows(name.substr(taken), pattern)) return taken > 0 || !digits;
        if (taken < name.size() && digits && !std::isdigit(uint8_t(name[taken]))) return false;
    }
    return false;
}

static bool endsInOneOf(const std::string& name, std::initializer_list<const char*> ends) {
    return std::ranges::any_of(ends, [&](const char* end) { return name.ends_with(end); });
}

void Names::add(const std::string& name, const std::string& from) {
    if (name.empty() || name[0] == '.' || name[0] == '/' || name.find_first_of("\n\\:") != std::string::npos) return;
    // The new name contains a slash, so the second call doesn't come back here.
    if (name.ends_with(".mp3") && name.find('/') == std::string::npos) return add("Sound/" + name, from);
    if (const std::vector<std::string> names = expanded(name); names.size() > 1) {
        for (const std::string& one : names) add(one, from);
        return;
    }
    const bool isPicture = endsInOneOf(name, {".png", ".jpg"});
    if (!isPicture && !endsInOneOf(name, {".plist", ".pvr.ccz", ".fnt", ".mp3"})) return;
    // This test comes first, so a name with a placeholder isn't taken for an exact file.
    if (name.find('%') != std::string::npos)
        patterns.emplace(name, from);
    else if (isPicture && name.find('/') == std::string::npos)
        frames.emplace(name, from);
    else
        files.emplace(name, from);
}

// Returns how many pictures a button has. "c208" stands for c208_1.png and c208_2.png, and {"c68", 3} for three
// pictures.
static int looksOf(const std::string& stem, const std::string& text, size_t close) {
    // Accepts one small letter followed by digits and underscores, after any folder: "ui/c208"
    // passes, "cc208" doesn't.
    const size_t letter = stem.rfind('/') + 1, digit = letter + 1;
    if (stem.size() <= digit || !std::islower(uint8_t(stem[letter])) ||
        stem.find_first_not_of("0123456789_", digit) != std::string::npos || stem.back() == '_')
        return 0;
    return text.compare(close + 1, 4, ", 3}") == 0 ? 3 : 2;
}

// Returns how many frames an animation has. The sources write this number before or after the prefix of the frames'
// names, as in createAnimal(11, "QT155_") or playFrames("QT108_00", 12, 0.8f).
static int framesOf(const std::string& stem, const std::string& text, size_t open, size_t close) {
    if (stem.size() < 3 || (stem.back() != '_' && !stem.ends_with("00"))) return 0;
    if (std::ranges::any_of(stem, [](char c) { return !std::isalnum(uint8_t(c)) && c != '_'; })) return 0;
    // Looks first behind the literal, up to the end of the call, and skips other strings. The
    // limit of 60 keeps a large number that means something else from adding masses of names.
    for (size_t at = close + 1; at < text.size() && !std::strchr(");}", text[at]); ++at) {
        if (text[at] == '"') at = text.find('"', at + 1);
        if (text[at] == ' ' && std::isdigit(uint8_t(text[at + 1]))) return std::min(std::atoi(&text[at + 1]), 60);
    }
    // Otherwise the number must stand right before the literal, separated by a comma and a space.
    // open - 3 is its last digit.
    const size_t digits = open >= 3 ? text.find_last_not_of("0123456789", open - 3) + 1 : open;
    return text.compare(open - 2, 2, ", ") == 0 && digits < open - 2 ? std::min(std::atoi(&text[digits]), 60) : 0;
}

static bool isTextKey(const std::string& literal) {
    // A key has a dot inside, as in "army.title". Endings of files are ruled out below, or
    // "map.png" would count too.
    const size_t dot = literal.find('.');
    if (dot == std::string::npos || dot == 0 || literal.back() == '.' || !std::isalpha(uint8_t(literal[0])))
        return false;
    if (endsInOneOf(literal, {".png", ".jpg", ".plist", ".ccz", ".fnt", ".mp3", ".xml", ".lua", ".ini", ".txt", ".apk",
                              ".json", ".dat", ".zip", ".com", ".out"}))
        return false;
    return std::ranges::all_of(literal,
                               [](char c) { return std::isalnum(uint8_t(c)) || c == '.' || c == '_' || c == '%'; });
}

// True if the sources read this attribute of a table, like row.number("costType"). Some reads append a number to the
// name. They don't count.
static bool isAttribute(const std::string& text, size_t open, size_t close) {
    const std::string_view before = std::string_view(text).substr(0, open);
    return close + 1 < text.size() && std::strchr("),", text[close + 1]) &&
           (before.ends_with(".number(") || before.ends_with(".text(") || before.ends_with(".decimal("));
}

void Names::readSource(const fs::path& file, const std::string& shownName) {
    const std::string text = readWhole(file);
    // Each branch leaves at on the last character of what it skipped, and the loop then steps past
    // it. Comments go first, so quotes inside them don't open a string.
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '/' && text.compare(at, 2, "//") == 0) {
            at = std::min(text.find('\n', at), text.size());
        } else if (text[at] == '\'' && at + 2 < text.size() && !std::isalnum(uint8_t(text[at ? at - 1 : 0]))) {
            // A quote in a character literal would otherwise start a string. An escaped character
            // needs a later start, or the search would stop at the quote in '\''.
            at = std::min(text.find('\'', text[at + 1] == '\\' ? at + 3 : at + 2), text.size());
        } else if (text.compare(at, 9, "#include ") == 0) {
            at = std::min(text.find('\n', at), text.size());
        } else if (text[at] == '"') {
            size_t close = at + 1;
            while (close < text.size() && text[close] != '"') close += text[close] == '\\' ? 2 : 1;
            const std::string literal = text.substr(at + 1, close - at - 1);
            add(literal, shownName);
            if (isTextKey(literal)) textKeys.emplace(literal, shownName);
            if (isAttribute(text, at, close)) readAttributes.emplace(literal, shownName);
            for (int look = looksOf(literal, text, close); look > 0; --look)
                add(literal + "_" + std::to_string(look) + ".png", shownName);
            // Frames have two digits: "QT155_" with 11 frames gives QT155_01.png to QT155_11.png.
            for (int frame = framesOf(literal, text, at, close); frame > 0; --frame)
                add(literal + (frame < 10 ? "0" : "") + std::to_string(frame) + ".png", shownName);
            at = close;
        }
    }
}

namespace {
struct TableReader : XmlHandler {
    Names& names;
    std::string from;
    std::set<std::string> groups;
    int depth = 0;
    TableReader(Names& all, std::string file) : names(all), from(std::move(file)) {}

    void startElement(const char* element, const char** attributes) override {
        // ++depth stands first so that it runs for every element and matches endElement(). Depth 2
        // is directly below the root.
        const bool isGroup = ++depth == 2 && (!attributes || !*attributes);
        if (isGroup && !groups.insert(element).second)
            names.faults.push_back(from + ": there are two groups " + element +
                                   ". The game only finds the first, so join them.");
        // Names and values alternate in this list, and a null ends it.
        for (; attributes && *attributes; attributes += 2) {
            names.attributes[std::string(element) + '@' + attributes[0]].insert(attributes[1]);
            names.add(placed(attributes[1]), from);
        }
    }
    void endElement(const char*) override { --depth; }
    void characters(const std::string&) override {}

    // Adds the folder "Image/" to a path, because most tables leave it out.
    static std::string placed(const std::string& name) {
        // "hero/a.png" becomes "Image/hero/a.png". A path that starts with one of these folders
        // stays, and so does a bare name, which add() takes for a frame.
        static const std::initializer_list<const char*> roots = {"Image/", "UI/", "maincity/", "fonts/", "Sound/"};
        const bool isPlaced = name.find('/') == std::string::npos ||
                              std::ranges::any_of(roots, [&](const char* root) { return name.starts_with(root); });
        return isPlaced ? name : "Image/" + name;
    }
};
}  // namespace

void Names::readTable(const fs::path& file, const std::string& shownName) {
    // Each file gets its own reader, so equal groups in two different files are no fault.
    TableReader reader(*this, shownName);
    parseXml(readWhole(file), reader);
}
