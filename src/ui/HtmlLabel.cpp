/*
 * Converts tagged text into coloured labels in rows. The shared manager parses the text into lines
 * of runs, each run becomes a child label, and layRows positions them.
 */
#include "ui/HtmlLabel.h"

#include "config/CCDataTools.h"
#include "config/HtmlChattingManager.h"
#include "engine/CCLabel.h"
#include "engine/TextRows.h"

HtmlLabel::HtmlLabel(const std::string& text, float fontSize, float width) {
    auto& manager = HtmlChattingManager::sharedChattingManager();
    // The manager is shared, so the font size and the tags are set again here before each parse.
    manager.setRichTextSize(fontSize);
    manager.addHtmlDefinition(
        "font,color:true,size:true;a,href:true;img,href:false,width:false;widget,name:false,param:false,width:false");

    std::vector<std::vector<CCNode*>> rows;
    if (width == 0) width = 800;
    for (const std::vector<RichText>& line : manager.getHtmlRichTexts(text, width)) {
        rows.emplace_back();
        for (const RichText& run : line) {
            auto* label = make<CCLabel>(run.text, run.fontSize);
            const std::string color = run.value("font_color");
            // A run with both a widget name and a parameter keeps the label's default colour.
            const bool isWidget = !run.value("widget_name").empty() && !run.value("widget_param").empty();
            if (!color.empty() && !isWidget) label->setColor(CCDataTools::getColorCCC3(color));
            addChild(label);
            rows.back().push_back(label);
        }
    }
    // The width is the one asked for, even if the text is narrower.
    setContentSize({width, layRows(rows).height});
}
