// Texts and colours by key, the tables, and small functions for texts. Functions for one area of the game are in
// lookups/<area>.h, so that a change there doesn't recompile everything. Those that also use the player's data are in
// state/.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "config/CCXMLData.h"
#include "config/XML_NAME.h"
#include "engine/geometry.h"

namespace CCDataTools {
// Returns "" if the key is missing.
std::string getGameString(const std::string& key);
std::string getGameStringColor(const std::string& key);  // "0xffffff" if the text has no colour
// Converts a text like "0xff6600". An empty text is white. Any other text of the wrong length returns `otherwise`.
ccColor3B getColorCCC3(const std::string& text, ccColor3B otherwise = {});
std::string getColorStr(ccColor3B color);  // like "#ff6600", for chat texts
// It is safe to call these functions while other threads read texts.
void setGameString(const std::string& key, const std::string& text);
void setGameStringColor(const std::string& key, const std::string& color);

// Returns the number of replacements.
int replaceStr(std::string& text, const std::string& from, const std::string& to);
std::string trim(std::string text);  // removes all spaces and line ends, even inside the text
std::string trimChar(std::string text, char character);
// `mySplit` omits empty pieces, `mySplitStr` keeps them.
std::vector<std::string> mySplit(std::string_view text, char separator);
std::vector<std::string> mySplitStr(std::string_view text, std::string_view separator);
// Returns the pieces between opening and closing marks: "b" for "a(b)c".
std::vector<std::string> getStrByTwoChar(std::string_view text, std::string_view open, std::string_view close);
// Converts "3,12,40" to numbers.
std::vector<int> splitNumbers(std::string_view text, char separator);
// These functions work with characters, not bytes.
std::vector<std::string> parseUTF8String(std::string_view text);
int getStrLen(std::string_view text);
std::string substr(std::string_view text, int first, int count);
// Divides each bonus in a skill's description by five: "attack(x+12)" becomes "attack(x+2.4)".
std::string getSpecialDesByIdAndTag(std::string text);

// Returns the root element of a table, or an empty handle if the table can't be read.
CCXMLData getXMLRootData(XML_NAME table);
// Returns the first child of the table's root with this name whose `attribute` is `id`.
CCXMLData getEntry(XML_NAME table, std::string_view element, int id, std::string_view attribute = "ident");
// Returns all children of the root with this name whose attribute is at most `most`.
std::vector<CCXMLData> getEntriesUpTo(XML_NAME table, std::string_view element, std::string_view attribute, int most);
// Types.xml contains groups of entries. These functions return one entry of a group, all of them, or the first one
// whose limits contain `value`.
CCXMLData getType(std::string_view group, int id);
std::vector<CCXMLData> getTypes(std::string_view group);
CCXMLData getTypeAround(std::string_view group, float value, std::string_view minimum = "minValue",
                        std::string_view maximum = "maxValue");
// The name of the table's file without folder and ending, like "Items".
std::string getXmlName(XML_NAME table);
}  // namespace CCDataTools
