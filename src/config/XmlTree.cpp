/*
 * Builds a tree of XMLNode objects while parseXml() reports the elements of a text to XMLParser.
 * `m_open` marks the current position: a start tag adds a node below it and moves down, and an end
 * tag moves back to the father. Nodes are linked as soon as they start, so a text that breaks off
 * still leaves a usable tree under `m_root`.
 */
#include "config/XmlTree.h"

#include <algorithm>

#include "app/DebugLog.h"

namespace DL {

// Other code may hold a reference to a child and so keep it longer than its parent. Clearing the
// pointer stops getFatherNode() from returning a deleted node.
XMLNode::~XMLNode() {
    for (XMLNode* child : m_children) child->m_father = nullptr;
}

std::string XMLNode::getPropertyByName(const std::string& name) const {
    const auto found = m_properties.find(name);
    return found == m_properties.end() ? "" : found->second;
}

void XMLNode::addChild(XMLNode* child) {
    m_children.emplace_back(child);
    child->m_father = this;
}
XMLNode* XMLNode::getChildrenNode(int index) const {
    return index >= 0 && index < getChildrenNodesSize() ? m_children[size_t(index)].get() : nullptr;
}
int XMLNode::getChildrenNodesSizeByTag(std::string_view name) const {
    return int(std::count_if(m_children.begin(), m_children.end(), [&](XMLNode* one) { return one->m_name == name; }));
}
XMLNode* XMLNode::getChildrenNodeByTag(std::string_view name, int index) const {
    // `index` counts down only on children with the right name. With the children a, b, a and
    // index 1, the first "a" lowers it to 0, "b" leaves it alone, and the second "a" is returned.
    for (XMLNode* child : m_children)
        if (child->m_name == name && index-- == 0) return child;
    return nullptr;
}

bool XMLParser::parserFile() {
    const bool whole = parseXml(m_text, *this);
    if (!m_root) debugLog("no element in an XML text of %zu bytes", m_text.size());
    return whole;
}
void XMLParser::startElement(const char* name, const char** attributes) {
    auto* element = make<XMLNode>(name);
    // The array holds names and values in turn and ends with a null pointer.
    for (; attributes && *attributes; attributes += 2) element->addProperty(attributes[0], attributes[1]);
    if (m_open)
        m_open->addChild(element);
    else
        m_root = element;
    m_open = element;
}
// The root has no father, so `m_open` is null again after the root's end tag.
void XMLParser::endElement(const char*) { m_open = m_open->getFatherNode(); }
void XMLParser::characters(const std::string& text) { m_open->setText(StringUtils::trimUnUsedChar(text)); }

std::vector<std::string> StringUtils::splitLua(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces = split(text, separator);
    std::erase(pieces, "");
    return pieces;
}
std::string StringUtils::trimUnUsedChar(std::string text) {
    // This also removes characters inside the text, without putting a space there: "a\n\tb"
    // becomes "ab".
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; });
    return text;
}

}  // namespace DL
