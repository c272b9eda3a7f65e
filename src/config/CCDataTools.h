// Everything that screens read of the configuration. This header has what all of them need: texts and colours by key,
// the tables, and small functions on texts. The look-ups of an area stand in the same namespace in lookups/<area>.h, so
// that areas neither wait for each other nor compile each other's lines.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "config/CCXMLData.h"
#include "config/XML_NAME.h"
#include "engine/geometry.h"

namespace CCDataTools {
// An empty text where the key is missing.
std::string getGameString(const std::string& key);
std::string getGameStringColor(const std::string& key);  // "0xffffff" where there is none
// "0x" and six hexadecimal digits. An empty text is white, any other that is malformed gives `otherwise`.
ccColor3B getColorCCC3(const std::string& text, ccColor3B otherwise = {});
std::string getColorStr(ccColor3B color);  // "#ff6600", as chat texts have it
// The data-loading script's way in. Safe while other threads read.
void setGameString(const std::string& key, const std::string& text);
void setGameStringColor(const std::string& key, const std::string& color);

// Answers how many it replaced.
int replaceStr(std::string& text, const std::string& from, const std::string& to);
std::string trim(std::string text);  // without any blank or line end, wherever it stands
std::string trimChar(std::string text, char character);
// The one leaves out empty pieces, the other keeps them.
std::vector<std::string> mySplit(std::string_view text, char separator);
std::vector<std::string> mySplitStr(std::string_view text, std::string_view separator);
// The pieces between an opening and a closing mark.
std::vector<std::string> getStrByTwoChar(std::string_view text, std::string_view open, std::string_view close);
// "3,12,40" as numbers.
std::vector<int> splitNumbers(std::string_view text, char separator);
// By characters, not by bytes.
std::vector<std::string> parseUTF8String(std::string_view text);
int getStrLen(std::string_view text);
std::string substr(std::string_view text, int first, int count);
// Divides the bonus in "attack(x+12)" by five.
std::string getSpecialDesByIdAndTag(std::string text);

// The root of a table, which is read at the first call: an empty handle where it cannot be read.
CCXMLData getXMLRootData(XML_NAME table);
// The first element of that kind whose number is `id`, wherever a table's root lists them.
CCXMLData getEntry(XML_NAME table, std::string_view element, int id, std::string_view attribute = "ident");
// Those whose attribute is not above `most`: what is open at a level.
std::vector<CCXMLData> getEntriesUpTo(XML_NAME table, std::string_view element, std::string_view attribute, int most);
// One entry in a group of Types.xml, then all of the group, then the first whose limits enclose the value.
CCXMLData getType(std::string_view group, int id);
std::vector<CCXMLData> getTypes(std::string_view group);
CCXMLData getTypeAround(std::string_view group, float value, std::string_view minimum = "minValue",
                        std::string_view maximum = "maxValue");
// The file's name without folder and ending: "Items".
std::string getXmlName(XML_NAME table);
}  // namespace CCDataTools
