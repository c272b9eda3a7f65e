// Shows texts with mark-up. A tap on a link shows its address as a toast. The script command `open MarkupDialog` opens
// this dialog (docs/driving.md).
#include "state/chat.h"
#include "ui/ChatEmoji.h"
#include "ui/ChatSprite.h"
#include "ui/HtmlLabel.h"
#include "ui/PanelDialog.h"

namespace {

// Stacks three sample texts on one panel, from the top down. Each goes through a different
// renderer: nested font tags through `HtmlLabel`, a report with links through the chat sprite, and
// the `begin@`/`@end` notation through `CCMarkupLabel`.
class MarkupDialog : public PanelDialog {
public:
    MarkupDialog() {
        addPanel("UI/a/a656.png");
        const CCSize room = m_panel->getContentSize();
        const float left = 50, width = room.width - 2 * left;
        // The top edge of the next text, measured upwards from the bottom of the panel. Each text
        // lowers it by its own height and a gap of 15: from 400, a text 60 high leaves 325.
        float y = room.height - 50;
        const auto addBelow = [&](CCNode* text) {
            text->setAnchorPoint(TopLeft);
            add(m_panel, text, {left, y});
            y -= text->getContentSize().height + 15;
        };

        addBelow(
            make<HtmlLabel>("<font color='0xffcc00' size='24'>The siege of Riverbend</font>\n"
                            "<font color='0xffffcc'>Three armies stand before the gate: <font color='0x66ff00'>Zhao"
                            "</font> from the north, <font color='0xff6600'>Cao</font> from the river, and a third "
                            "that shows <font size='20'>no banner</font>.</font>",
                            16, width));

        const std::string report =
            "<font color='#FF9933'>Spring, 12:40</font> <font color='#20EF4C'>Zhao</font> has beaten "
            "<font color='#FF0000'>Cao</font> at the gate. <a href='event:21,7,1'><font color='#66CCFF'>Watch the "
            "battle</font></a> or <a href='event:9,2'><font color='#66CCFF'>look at the general who won it"
            "</font></a>.";
        addBelow(CCDataTools::getChatSprite(CCDataTools::getChatXmlData(report), 18, {this, &MarkupDialog::onHrefClick},
                                            width, 3));

        auto* chat = make<CCMarkupLabel>(
            "begin@font color=#ffff99@endZhao: begin@/font@endWell fought &12 &15 See you at the "
            "begin@font color=#ff6600 size=24@endriverbegin@/font@end &20",
            18, CCSize{width, 0}, AlignLeft);
        // This must come before `addBelow`, which reads the height only once. If the label grew
        // later, `y` would not follow.
        G::createChatEmoji(chat);
        addBelow(chat);
    }

private:
    void onHrefClick(const std::string& link) { toast(link); }
};
// The default function is enough, because the constructor takes no arguments.
const Opens<MarkupDialog> NAMELESS;

}  // namespace
