// The numbers of all configuration tables.
#pragma once
#include <algorithm>
#include <string>

enum class XML_NAME : int {
#define TABLE(number, name, folder, file) name = number,
#include "config/XML_NAME.inc"
#undef TABLE
    TowerFloor = 85,  // the first of 250 floors
    Campaign = 335,   // the first of 182 maps; use `campaignMap` to find the map of a campaign
    End = 1 + std::max({
#define TABLE(number, name, folder, file) number,
#include "config/XML_NAME.inc"
#undef TABLE
              })
};

inline constexpr char xmlPath[] = "Xml/Xml_zh_CN/";                       // mostly texts and screen layouts
inline constexpr char staticDataPath[] = "StaticData/StaticData_zh_CN/";  // game tables
inline constexpr char mapPath[] = "Map/Map_zh_CN/";

// The path in the package, or "" if there is no such table.
const std::string& getXmlFileName(XML_NAME table);
// Returns the map of a campaign, or `End` if there is none. The ids of normal campaigns begin at 1, those of hard ones
// at 10001.
XML_NAME campaignMap(int campaignId);
