/*
 * Reads the texts and tables of the game and adds them to the package. Each XML file is checked by
 * parsing it, and is then packed through the game's own cipher function. The same parsing yields a
 * Lua version, which is gathered by folder for the tables that scripts need, together with the
 * texts. Bad input ends the program with a message, before `Package::write` can change anything
 * for these files.
 */
#include "Tables.h"

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Rows.h"
#include "engine/XmlParser.h"

// A line has the form "key colour: words", where the colour may be missing. In "Shop/Title gold:
// Buy now" the blank at 10 comes before the colon at 15, so the key is "Shop/Title" and the colour
// "gold". In "a:b: Hi" the first colon followed by a blank is at 3, before any blank, so the key
// is "a:b".
std::vector<Text> readTexts(const fs::path& folder) {
    std::vector<Text> texts;
    for (const fs::path& file : filesBelow(folder)) {
        std::istringstream in(readWhole(file));
        for (std::string line; std::getline(in, line);) {
            if (line.empty() || line[0] == '#') continue;
            // A key may contain colons, and a text may be empty.
            const size_t colon = (line + ' ').find(": "), blank = line.find(' ');
            if (colon == std::string::npos) {
                std::fprintf(stderr, "%s: the line \"%s\" needs a colon after its key\n", file.c_str(), line.c_str());
                std::exit(1);
            }
            // `std::min` keeps the start within the line if it ends with the colon, and the words
            // are then empty.
            Text text{line.substr(0, std::min(colon, blank)), line.substr(std::min(colon + 2, line.size())), {}};
            if (blank < colon) text.colour = line.substr(blank + 1, colon - blank - 1);
            for (size_t at; (at = text.words.find("\\n")) != std::string::npos;) text.words.replace(at, 2, "\n");
            texts.push_back(std::move(text));
        }
    }
    return texts;
}

// In a quoted Lua string, a backslash before a real line break stands for that line break, so all
// three characters can be escaped in the same way.
static std::string luaText(std::string_view words) {
    std::string out = "\"";
    for (const char c : words) {
        if (c == '"' || c == '\\' || c == '\n') out += '\\';
        out += c;
    }
    return out + '"';
}

// Writes an XML element as a Lua table. The key 0 holds the element's name, and `TextValue` its text. The keys of the
// attributes are their names, and the children are numbered from 1.
namespace {
// An element a with x="1" and an empty child b becomes {[0]="a",["x"]="1",{[0]="b",},}, apart from
// line breaks. A comma follows each table, so the output can be put into an outer table as it is.
struct LuaWriter : XmlHandler {
    std::string out;
    std::string text;
    void startElement(const char* name, const char** attributes) override {
        out += "{[0]=" + luaText(name);
        // The array holds names and values in turn and ends with a null pointer.
        for (; attributes && *attributes; attributes += 2)
            out += ",[" + luaText(attributes[0]) + "]=" + luaText(attributes[1]);
        out += ",\n";
        text.clear();
    }
    void endElement(const char*) override {
        if (text.find_first_not_of(" \n\r\t") != std::string::npos) out += "[\"TextValue\"]=" + luaText(text) + ',';
        text.clear();
        out += "},\n";
    }
    void characters(const std::string& words) override { text = words; }
};
}  // namespace

static std::string luaTexts(const std::vector<Text>& texts) {
    std::string out = "{\n";
    for (const Text& text : texts)
        out += '{' + luaText(text.key) + ',' + luaText(text.words) + ',' + luaText(text.colour) + "},\n";
    return out + "},\n";
}

void addTables(Package& package, const fs::path& content, const std::vector<Text>& texts) {
    // The script XmlManager.lua reads these tables. The key is their folder.
    std::map<std::string, std::string> scripted{{"Xml/Xml_zh_CN/", "Text=" + luaTexts(texts)},
                                                {"StaticData/StaticData_zh_CN/", ""}};
    const std::set<std::string> forScript{"CastleText", "CampaignCfg", "CastleMap", "MainCityDialogConfig",
                                          "Soldier",    "Items",       "Skill",     "General"};
    for (const char* folder : {"Xml", "StaticData", "Map"})
        for (const fs::path& file : filesBelow(content / folder)) {
            // A file with a brace in its name stands for several tables, one for each name that
            // `expanded` returns.
            const std::string pattern = fs::relative(file, content).string(), whole = unfolded(readWhole(file));
            const size_t brace = pattern.find('{');
            for (const std::string& name : expanded(pattern)) {
                std::string text = whole;
                // The name equals the pattern up to the brace, so the number starts there, and
                // `atoi` stops after its digits. With the brace at 9, "Map/level12.xml" gives 12.
                if (brace != std::string::npos) text = withNumber(text, std::atoi(&name[brace]));
                LuaWriter writer;
                // Tables that no script needs are parsed as well, to find mistakes in them. The
                // recipe below includes the cipher key, because the packed bytes change with it.
                if (!parseXml(text, writer)) {
                    std::fprintf(stderr, "%s is not valid XML\n", file.c_str());
                    std::exit(1);
                }
                package.add(name, Settings::get("cipher_key") + text,
                            [text] { return CCGameSysTools::AES_CBC_ENCRYPY(text); });
                const std::string stem = file.stem().string();
                if (forScript.contains(stem))
                    scripted[fs::relative(file, content).parent_path().string() + '/'] += stem + '=' + writer.out;
            }
        }
    // The two folders named above get a script even if none of their tables were found.
    for (const auto& [folder, tables] : scripted) {
        const std::string lua = "return {\n" + tables + "}\n";
        package.add(folder + "xmlTable.lua", lua, [lua] { return lua; });
    }
    // These files are packed unchanged, and their names don't include "files/".
    for (const fs::path& file : filesBelow(content / "files")) {
        const std::string whole = readWhole(file);
        package.add(fs::relative(file, content / "files").string(), whole, [whole] { return whole; });
    }
}
