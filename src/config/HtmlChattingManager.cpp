/*
 * Turns mark-up into lines of text runs that fit a given width. The definitions say which
 * attributes a run takes from the elements around it, so they must be added before a text is
 * converted. The parser first creates a flat list of runs and breaks, then getHtmlRichTexts()
 * gives them font sizes and distributes them over lines.
 */
#include "config/HtmlChattingManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "config/XmlTree.h"
#include "engine/TextRows.h"

std::string RichText::value(std::string_view attribute) const {
    for (const auto& [name, value] : attributes)
        if (name == attribute) return value;
    return "";
}

HtmlChattingManager& HtmlChattingManager::sharedChattingManager() {
    static HtmlChattingManager manager;
    return manager;
}

// In "font,size:true,color;a,href", "font" has an inherited size and a colour that only applies to
// text directly inside it. Defining an element again adds attributes or changes whether they are
// inherited.
void HtmlChattingManager::addHtmlDefinition(std::string_view schema) {
    for (const std::string& definition : DL::StringUtils::split(schema, ";")) {
        const std::vector<std::string> parts = DL::StringUtils::split(definition, ",");
        auto node = std::ranges::find(m_definitions, parts[0], &HtmlNode::name);
        if (node == m_definitions.end()) node = m_definitions.insert(node, HtmlNode{parts[0], {}});
        for (size_t i = 1; i < parts.size(); ++i) {
            // Without a colon, find() returns npos, and substr() then takes the whole part.
            const std::string name = parts[i].substr(0, parts[i].find(':'));
            const bool isInherited = parts[i].ends_with(":true");
            const auto known = std::ranges::find(node->attributes, name, &HtmlNode::Attribute::name);
            if (known == node->attributes.end())
                node->attributes.push_back({name, isInherited});
            else
                known->isInherited = isInherited;
        }
    }
}

namespace {
class HtmlChattingParser : public DL::XMLParser {
public:
    HtmlChattingParser(std::string text, const std::vector<HtmlNode>& definitions)
        : XMLParser(std::move(text)), m_definitions(definitions) {}

    std::vector<RichText> runs;

private:
    void endElement(const char* name) override {
        // This run gets no attributes, so the layout gives it the default font size.
        if (m_open->getName() == "br") runs.emplace_back().isBreak = true;
        XMLParser::endElement(name);
    }
    void characters(const std::string& text) override {
        XMLParser::characters(text);
        RichText& run = runs.emplace_back();
        run.text = m_open->getText();
        for (const HtmlNode& definition : m_definitions)
            for (const DL::XMLNode* element = m_open; element; element = element->getFatherNode())
                if (element->getName() == definition.name) take(run, definition, *element);
    }
    // Adds the attributes that a part of the text gets from this element. They don't replace values from inner
    // elements.
    void take(RichText& run, const HtmlNode& definition, const DL::XMLNode& element) const {
        for (const auto& [name, isInherited] : definition.attributes) {
            // The key joins both names, so "size" of "font" becomes "font_size", which the layout
            // looks up.
            const std::string value = element.getPropertyByName(name), key = definition.name + '_' + name;
            const bool isOwn = &element == m_open;
            if (value.empty() || !(isOwn || isInherited) || !run.value(key).empty()) continue;
            run.attributes.emplace_back(key, value);
            // A width applies only to text directly inside the element, even if the attribute is
            // inherited.
            if (isOwn && name == "width") run.width = std::strtof(value.c_str(), nullptr);
        }
    }

    const std::vector<HtmlNode>& m_definitions;
};
}  // namespace

HtmlRichText HtmlChattingManager::getHtmlRichTexts(std::string markup, float width) const {
    DL::StringUtils::replaceStr(markup, "\n", "<br/>");
    HtmlChattingParser parser("<ChatCont>" + markup + "</ChatCont>", m_definitions);
    parser.parserFile();

    // Even an empty text gives one line.
    HtmlRichText lines(1);
    float x = 0;
    for (RichText& run : parser.runs) {
        const float size = float(std::strtol(run.value("font_size").c_str(), nullptr, 10));
        run.fontSize = size > 0 ? size : m_fontSize;
        if (run.isBreak) {
            // The break stays at the end of its line as a run of its own. A copy without the mark
            // then begins the next line.
            lines.back().push_back(run);
            run.isBreak = false;
            lines.push_back({run});  // gives an empty line the normal height
            x = 0;
            continue;
        }
        const bool hasWidth = run.width > 0;
        // With a line width of 300 and `x` at 250, a run of width 80 doesn't fit into the
        // remaining 50 and starts a new line.
        if (hasWidth && run.width > width - x) {
            lines.emplace_back();
            x = 0;
        }
        // `run` serves as a template for all pieces and its text is overwritten below, so the
        // whole text is taken out first.
        const std::string text = std::move(run.text);
        // A run with its own width isn't broken at the end of the line.
        const auto pieces = breakText(text, run.fontSize, x, hasWidth ? INFINITY : width);
        for (size_t i = 0; i < pieces.size(); ++i) {
            // The first piece continues the current line, and each further one begins a new line.
            if (i > 0) lines.emplace_back();
            run.text = pieces[i];
            lines.back().push_back(run);
        }
    }
    return lines;
}
