// Parses an XML text into a tree of elements. For configuration tables, use `CCXMLData` instead.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "config/CCDataTools.h"
#include "engine/CCObject.h"
#include "engine/XmlParser.h"

namespace DL {

class XMLNode : public CCObject {
public:
    explicit XMLNode(std::string name = "") : m_name(std::move(name)) {}
    ~XMLNode() override;

    const std::string& getName() const { return m_name; }
    void setName(const std::string& name) { m_name = name; }
    const std::string& getText() const { return m_text; }
    void setText(const std::string& text) { m_text = text; }

    void addProperty(const std::string& name, const std::string& value) { m_properties[name] = value; }
    std::string getPropertyByName(const std::string& name) const;  // returns "" if there is no such attribute
    const std::map<std::string, std::string>& getProperties() const { return m_properties; }
    int getPropertiesNum() const { return int(m_properties.size()); }

    // A parent keeps its children in memory. Functions that return a node return null if it doesn't exist.
    void addChild(XMLNode* child);
    int getChildrenNodesSize() const { return int(m_children.size()); }
    XMLNode* getChildrenNode(int index) const;
    int getChildrenNodesSizeByTag(std::string_view name) const;
    XMLNode* getChildrenNodeByTag(std::string_view name, int index) const;
    XMLNode* getFatherNode() const { return m_father; }

private:
    std::string m_name, m_text;
    std::map<std::string, std::string> m_properties;
    std::vector<Ref<XMLNode>> m_children;
    XMLNode* m_father = nullptr;
};

class XMLParser : protected XmlHandler {
public:
    explicit XMLParser(std::string text) : m_text(std::move(text)) {}
    // True if the whole text could be parsed. Otherwise the tree contains only the elements before the error.
    bool parserFile();
    XMLNode* getParserRootData() const { return m_root; }  // null if the text contains no element

protected:
    void startElement(const char* name, const char** attributes) override;
    void endElement(const char* name) override;
    // If children divide the text of an element, only the last part is kept.
    void characters(const std::string& text) override;

    XMLNode* m_open = nullptr;  // the innermost element whose end hasn't been read yet

private:
    std::string m_text;
    Ref<XMLNode> m_root;
};

namespace StringUtils {
using CCDataTools::getStrLen;
using CCDataTools::replaceStr;
using CCDataTools::substr;
using CCDataTools::trimChar;
inline std::vector<std::string> split(std::string_view text, std::string_view separator) {
    return CCDataTools::mySplitStr(text, separator);
}
std::vector<std::string> splitLua(std::string_view text, std::string_view separator);  // omits empty pieces
std::string trimUnUsedChar(std::string text);                                          // removes line ends and tabs
}  // namespace StringUtils

}  // namespace DL
