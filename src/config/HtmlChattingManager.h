// Texts with elements that each kind of label chooses for itself, broken into lines of runs:
// "a <font color='0xff0000'>b</font><br/>c". Chat lines and reports have looks that are fixed: `ChatCont`.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// An element that gives its text something.
struct HtmlNode {
    struct Attribute {
        std::string name;
        bool isInherited;  // by the text of the elements inside
    };
    std::string name;
    std::vector<Attribute> attributes;
};

// Text of one look.
struct RichText {
    std::string text;
    std::vector<std::pair<std::string, std::string>> attributes;  // {"font_color", "0xff0000"}
    float fontSize = 0;
    float width = 0;       // the room that it asks for
    bool isBreak = false;  // ends its line

    std::string value(std::string_view attribute) const;  // "" where there is none
};

using HtmlRichText = std::vector<std::vector<RichText>>;

class HtmlChattingManager {
public:
    static HtmlChattingManager& sharedChattingManager();

    void setRichTextSize(float size) { m_fontSize = size; }  // of text that has none of its own
    // "font,color:true,size:true;img,href:false": the elements, their attributes, and whether these are inherited.
    void addHtmlDefinition(std::string_view schema);
    // Of malformed text, what came before the mistake.
    HtmlRichText getHtmlRichTexts(std::string markup, float width) const;

private:
    std::vector<HtmlNode> m_definitions;
    float m_fontSize = 16;
};
