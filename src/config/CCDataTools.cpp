/*
 * Finds entries in the XML tables. A lookup starts at the root that readRootData returns and
 * narrows it by element name and attribute; the type functions first step into a group of the
 * Types table.
 */
#include "config/CCDataTools.h"

#include "config/CCGameXmlConfig.h"

CCXMLData CCDataTools::getXMLRootData(XML_NAME table) { return CCGameXmlConfig::readRootData(table); }
CCXMLData CCDataTools::getEntry(XML_NAME table, std::string_view element, int id, std::string_view attribute) {
    return getXMLRootData(table).child(element, attribute, id);
}
std::vector<CCXMLData> CCDataTools::getEntriesUpTo(XML_NAME table, std::string_view element, std::string_view attribute,
                                                   int most) {
    auto entries = getXMLRootData(table).children(element);
    std::erase_if(entries, [&](const CCXMLData& one) { return one.number(attribute) > most; });
    return entries;
}
CCXMLData CCDataTools::getType(std::string_view group, int id) {
    return getXMLRootData(XML_NAME::Types).child(group).child("Type", "ident", id);
}
std::vector<CCXMLData> CCDataTools::getTypes(std::string_view group) {
    return getXMLRootData(XML_NAME::Types).child(group).children("Type");
}
CCXMLData CCDataTools::getTypeAround(std::string_view group, float value, std::string_view minimum,
                                     std::string_view maximum) {
    // Both limits belong to the range. They become float like `value`, because 0.1 as a double
    // differs from 0.1f, and a value exactly on a limit could miss its entry.
    return getXMLRootData(XML_NAME::Types).child(group).child("Type", [&](const CCXMLData& type) {
        return float(type.decimal(minimum)) <= value && value <= float(type.decimal(maximum));
    });
}
std::string CCDataTools::getXmlName(XML_NAME table) {
    const std::string& path = getXmlFileName(table);
    // Without a slash, rfind returns npos and adding 1 wraps to 0, so the name starts at the
    // front. "xml/Items.xml" gives start 4 and the 5 characters "Items".
    const size_t start = path.rfind('/') + 1;
    return path.substr(start, path.find('.', start) - start);
}
