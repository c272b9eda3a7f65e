/*
 * Maps the number of a table to its file. `listFiles` fills one array from the list in the .inc
 * file and from the numbered tower and campaign maps, and `getXmlFileName` builds it at the first
 * call and then only reads it. `campaignMap` gives the table numbers for both.
 */
#include "config/XML_NAME.h"

#include <array>

constexpr int tables = int(XML_NAME::End);

// Returns `End` for a campaign without a map, such as 6. With a step of 2, two runs share a range
// in turns: 100 and 101 give 474 and 476, while 10042 and 10043 give 475 and 477.
XML_NAME campaignMap(int campaignId) {
    static constexpr struct {
        int first, last, table, step;
    } runs[] = {
        {1, 5, 335, 1},         {7, 29, 340, 1},        {30, 30, 365, 1},       {31, 32, 363, 1},
        {33, 52, 366, 1},       {53, 53, 396, 1},       {54, 55, 386, 1},       {56, 56, 404, 1},
        {57, 58, 388, 1},       {59, 59, 405, 1},       {60, 65, 390, 1},       {66, 66, 397, 1},
        {67, 68, 402, 1},       {69, 69, 408, 1},       {70, 70, 398, 1},       {71, 71, 401, 1},
        {72, 72, 399, 1},       {73, 73, 406, 1},       {74, 74, 400, 1},       {75, 75, 407, 1},
        {76, 76, 409, 1},       {77, 77, 413, 1},       {78, 80, 410, 1},       {81, 99, 414, 1},
        {100, 103, 474, 2},     {147, 150, 481, 2},     {151, 162, 488, 2},     {163, 163, 511, 1},
        {164, 165, 513, 1},     {10001, 10041, 433, 1}, {10042, 10044, 475, 2}, {10045, 10047, 482, 2},
        {10048, 10058, 489, 2}, {10059, 10059, 512, 1}, {10060, 10061, 515, 1},
    };
    for (const auto& run : runs)
        if (campaignId >= run.first && campaignId <= run.last)
            return XML_NAME(run.table + (campaignId - run.first) * run.step);
    return XML_NAME::End;
}

static std::array<std::string, tables> listFiles() {
    std::array<std::string, tables> files;
#define TABLE(number, name, folder, file) files[number] = std::string(folder) + file;
#include "config/XML_NAME.inc"
#undef TABLE
    const std::string maps = mapPath;
    for (int floor = 1; floor <= 250; ++floor)
        files[size_t(XML_NAME::TowerFloor) + size_t(floor) - 1] = maps + "Tower/lv_" + std::to_string(floor) + ".xml";
    for (int id = 1; id <= 165; ++id)
        if (const XML_NAME map = campaignMap(id); map != XML_NAME::End)
            files[size_t(map)] = maps + "Campaign/campaign" + std::to_string(id) + ".xml";
    // The runs must cover all of 10001 to 10061, because `End` would be an index behind the array.
    for (int id = 1; id <= 61; ++id)
        files[size_t(campaignMap(10000 + id))] = maps + "Campaign/campaign" + std::to_string(id) + "_1.xml";
    return files;
}

const std::string& getXmlFileName(XML_NAME table) {
    static const std::array<std::string, tables> files = listFiles();
    static const std::string none;
    // `End` and larger numbers give an empty name. Both strings are static, so the reference stays
    // valid.
    return size_t(table) < files.size() ? files[size_t(table)] : none;
}
