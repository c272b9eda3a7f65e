// The configuration tables of the content package by number.
#pragma once
#include <string>

enum class XML_NAME : int {
#define TABLE(number, name, folder, file) name = number,
#include "config/XML_NAME.inc"
#undef TABLE
    TowerFloor = 85,  // the first of 250
    Campaign = 335,   // the first of 182 maps; `campaignMap` knows which is whose
    End = 569
};

inline constexpr char xmlPath[] = "Xml/Xml_zh_CN/";                       // texts and screen layouts
inline constexpr char staticDataPath[] = "StaticData/StaticData_zh_CN/";  // game tables
inline constexpr char mapPath[] = "Map/Map_zh_CN/";

// The path in the package, or an empty text where there is no such table.
const std::string& getXmlFileName(XML_NAME table);
// The map of a normal campaign (from 1) or a hard one (from 10001); `End` where it has none.
XML_NAME campaignMap(int campaignId);
