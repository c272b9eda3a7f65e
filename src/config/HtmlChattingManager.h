// Breaks a text with mark-up, like "a <font color='0xff0000'>b</font><br/>c", into lines. Only the attributes that
// addHtmlDefinition() has added are read. For chat lines and reports, use `ChatCont`.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// An element that a label supports, with its attributes.
struct HtmlNode {
    struct Attribute {
        std::string name;
        bool isInherited;  // true if the elements inside also get this attribute
    };
    std::string name;
    std::vector<Attribute> attributes;
};

// A part of a line with the same attributes everywhere.
struct RichText {
    std::string text;
    std::vector<std::pair<std::string, std::string>> attributes;  // {"font_color", "0xff0000"}
    float fontSize = 0;
    float width = 0;       // the value of the attribute "width", or 0
    bool isBreak = false;  // true for a line break

    std::string value(std::string_view attribute) const;  // returns "" if there is no such attribute
};

using HtmlRichText = std::vector<std::vector<RichText>>;

class HtmlChattingManager {
public:
    static HtmlChattingManager& sharedChattingManager();

    void setRichTextSize(float size) { m_fontSize = size; }  // the size of texts without a size of their own
    // Adds supported elements and their attributes, like "font,color:true,size:true;img,href:false". True means that
    // the elements inside inherit the attribute.
    void addHtmlDefinition(std::string_view schema);
    // If the mark-up is malformed, returns the text before the mistake.
    HtmlRichText getHtmlRichTexts(std::string markup, float width) const;

private:
    std::vector<HtmlNode> m_definitions;
    float m_fontSize = 16;
};
