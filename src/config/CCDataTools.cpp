#include "config/CCDataTools.h"

#include "config/CCGameXmlConfig.h"

CCXMLData CCDataTools::getXMLRootData(XML_NAME table) { return CCGameXmlConfig::readRootData(table); }
CCXMLData CCDataTools::getEntry(XML_NAME table, std::string_view element, int id, std::string_view attribute) {
    return getXMLRootData(table).child(element, attribute, id);
}
CCXMLData CCDataTools::getType(std::string_view group, int id) {
    return getXMLRootData(XML_NAME::Types).child(group).child("Type", "ident", id);
}
std::string CCDataTools::getXmlName(XML_NAME table) {
    const std::string& path = getXmlFileName(table);
    const size_t start = path.rfind('/') + 1;
    return path.substr(start, path.find('.', start) - start);
}
