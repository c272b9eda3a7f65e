// Makes the application's package for the sample world: pack CONTENT SOURCES PACKAGE. With --check as the first
// argument it only reports what is missing or defined twice. With --lists it writes the lists of a package's files.
#include <algorithm>
#include <cstdio>
#include <cstring>

#include "FileLists.h"
#include "Sheets.h"
#include "Tables.h"

namespace {

bool isOfLogin(const std::string& source) { return source.starts_with("src/ui/") || source.starts_with("src/login/"); }
// Chooses the sprite sheet of a frame if content/art/ doesn't name one. For example, QT146_0001.png goes into
// QT146.plist if there is such a sheet. Frames that src/login/ or src/ui/ mentions go into b.plist, because the game
// loads this sheet before the login. All others go into sheets that stay loaded.
std::string usualSheet(const std::string& frame, const std::string& source,
                       const std::map<std::string, std::vector<Art>>& sheets) {
    std::string best;
    size_t longest = 0;
    for (const auto& [sheet, frames] : sheets) {
        const std::string stem = fs::path(sheet).stem().string();
        if (stem.size() > longest && frame.size() > stem.size() && frame[stem.size()] == '_' &&
            strncasecmp(frame.c_str(), stem.c_str(), stem.size()) == 0)
            best = sheet, longest = stem.size();
    }
    if (!best.empty()) return best;
    if (isOfLogin(source)) return "UI/b.plist";
    if (!std::isdigit(uint8_t(frame[1]))) return "UI/MainUI.plist";
    return frame[0] == 'c'   ? "UI/c_1.plist"
           : frame[0] == 'd' ? "UI/d_1.plist"
           : frame[0] == 'b' ? "UI/b.plist"
                             : "UI/MainUI.plist";
}

void addArt(Package& package, const Names& names, const ArtList& list) {
    std::map<std::string, std::vector<Art>> sheets;
    for (const char* name :
         {"UI/c_1.plist", "UI/c_2.plist", "UI/d_1.plist", "UI/d_2.plist", "UI/b.plist", "UI/MainUI.plist"})
        sheets[name];
    for (const auto& [name, from] : names.files) {
        if (name.ends_with(".plist"))
            sheets[name];
        else if (name.ends_with(".mp3"))
            addSound(package, name);
        else if (name.ends_with(".fnt"))
            addFont(package, name, list.find(name));
    }
    for (const auto& [name, from] : names.frames) {
        const std::string& named = list.sheetOf(name);
        Art art = list.find(name);
        if (named == ".") {
            addPicture(package, art.name, art);
            continue;
        }
        for (const std::string& sheet : expanded(named.empty() ? usualSheet(name, from, sheets) : named)) {
            art.sheet = sheet;
            sheets[sheet].push_back(art);
        }
    }
    for (const auto& [plist, frames] : sheets) addSheet(package, plist, frames);
    for (const auto& [name, from] : names.files)
        if ((name.ends_with("g") || name.ends_with(".ccz")) && !package.has(name))
            addPicture(package, name, list.find(name));
}

// The sources read these attributes, but the tables of the sample world don't have them.
const std::set<std::string> attributesElsewhere = {
    "TextValue",            // the text between an element's tags
    "onDemand", "version",  // these belong to resfiles.xml, which `writeFileLists` makes
    // Only the real tables use these.
    "bindObjectId", "countryType", "fillin", "flipx", "funcType", "iconId", "initLevel", "isScale", "limitCareer",
    "passStatus", "rocSoul", "season", "shiftX", "shiftY", "year",
    // These belong to a report of a web service (src/features/walkthroughs/ClearReport.h).
    "formation", "headImgId", "headImgType", "reporturl", "serverName", "sword", "tid", "username", "warid"};

int tellFaults(const Names& names, const std::vector<Text>& texts) {
    int faults = int(names.faults.size());
    for (const std::string& fault : names.faults) std::printf("%s\n", fault.c_str());
    std::set<std::string> keys;
    // Some texts are not in content/texts/, but in tables, as elements with the name HyperText.
    if (const auto longer = names.attributes.find("HyperText@ident"); longer != names.attributes.end())
        keys = longer->second;
    for (const Text& text : texts)
        if (!keys.insert(text.key).second)
            std::printf("content/texts/ has two lines for the key %s\n", text.key.c_str()), ++faults;
    for (const auto& [key, from] : names.textKeys) {
        const bool found = key.find('%') == std::string::npos
                               ? keys.contains(key)
                               : std::ranges::any_of(keys, [&](const std::string& one) { return follows(one, key); });
        if (!found)
            std::printf("%s uses the key %s: add a line for it to content/texts/\n", from.c_str(), key.c_str()),
                ++faults;
    }
    std::set<std::string> attributes = attributesElsewhere;
    for (const auto& [name, values] : names.attributes) attributes.insert(name.substr(name.find('@') + 1));
    for (const auto& [name, from] : names.readAttributes)
        if (!attributes.contains(name))
            std::printf("%s reads the attribute %s, but no table has it. Is it misspelt?\n", from.c_str(),
                        name.c_str()),
                ++faults;
    for (const auto& [pattern, from] : names.patterns) {
        const auto fits = [&](const auto& entry) { return follows(entry.first, pattern); };
        if (!std::ranges::any_of(names.frames, fits) && !std::ranges::any_of(names.files, fits))
            std::printf("%s puts together names like %s: list these pictures in content/art/\n", from.c_str(),
                        pattern.c_str()),
                ++faults;
    }
    return faults;
}

}  // namespace

int main(int count, char** arguments) try {
    const bool check = count > 1 && !std::strcmp(arguments[1], "--check");
    if (count != 4) {
        std::fprintf(
            stderr, "usage: pack CONTENT SOURCES PACKAGE, pack --check CONTENT SOURCES, or pack --lists WHOLE SMALL\n");
        return 2;
    }
    if (!std::strcmp(arguments[1], "--lists")) {
        writeFileLists(arguments[2], arguments[3]);
        return 0;
    }
    const fs::path content = arguments[1 + check], sources = arguments[2 + check];

    // Read the sources of the login first. Otherwise `usualSheet` could put a picture of the login screens into a sheet
    // that the game loads only after the login.
    Names names;
    for (const bool ofLogin : {true, false})
        for (const fs::path& file : filesBelow(sources)) {
            const std::string shown = "src" / fs::relative(file, sources);
            if (isOfLogin(shown) == ofLogin) names.readSource(file, shown);
        }
    for (const char* folder : {"Xml", "StaticData", "Map"})
        for (const fs::path& file : filesBelow(content / folder))
            names.readTable(file, fs::relative(file, content).string());
    ArtList list;
    for (const fs::path& file : filesBelow(content / "art")) list.read(file, names.attributes);
    for (const std::string& name : list.always()) names.add(name, "content/art");
    names.faults.insert(names.faults.end(), list.faults().begin(), list.faults().end());
    const std::vector<Text> texts = readTexts(content / "texts");
    if (check) return tellFaults(names, texts) > 0;

    Package package(arguments[3]);
    addArt(package, names, list);
    addTables(package, content, texts);
    package.write();
} catch (const std::exception& fault) {
    std::fprintf(stderr, "pack: %s\n", fault.what());
    return 1;
}
