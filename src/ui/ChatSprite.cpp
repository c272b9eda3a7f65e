/*
 * Turns chat runs into rows of menu items, one item for each piece of a run between two line
 * breaks. The same x goes into each breakText call, so that a run can continue on the row where
 * the one before it ended.
 */
#include "ui/ChatSprite.h"

#include "config/CCDataTools.h"
#include "engine/CCLabel.h"
#include "engine/CCSprite.h"
#include "engine/TextRows.h"
#include "ui/MyMenu.h"

CCNode* CCDataTools::getChatSprite(const std::vector<ChatCont>& runs, float fontSize,
                                   const Callback<const std::string&>& tapped, float width, float lineGap,
                                   ccColor3B color, float indent) {
    auto* sprite = make<CCSprite>();
    auto* menu = make<MyMenu>();
    sprite->addChild(menu);
    std::vector<std::vector<CCNode*>> rows(1);
    float x = 0;
    for (const ChatCont& run : runs) {
        const auto pieces = breakText(run.text, fontSize, x, width, indent);
        for (size_t i = 0; i < pieces.size(); ++i) {
            // The first piece stays on the current row, and each later one opens a new row, even
            // if it is empty.
            if (i > 0) rows.emplace_back();
            if (pieces[i].empty()) continue;
            auto* label = make<CCLabel>(std::string(pieces[i]), fontSize);
            // Skips the first character of the colour: "#ff8000" becomes "0xff8000".
            label->setColor(run.color.empty() ? color : getColorCCC3("0x" + run.color.substr(1, 6)));
            auto* item = make<CCMenuItemLabel>(label, hrefDispatcher{run.link, tapped});
            // Plain text is also a menu item, but a disabled one.
            item->setEnabled(!run.link.empty());
            menu->addChild(item);
            rows.back().push_back(item);
        }
    }
    sprite->setContentSize(layRows(rows, lineGap, indent));
    return sprite;
}
