/*
 * Builds the content of a help dialog. addHelp sets up the panel, title and close button, then
 * hands the text to addHelpText, whose view stacks the paragraphs from top to bottom and returns
 * the total height for scrolling.
 */
#include "ui/HelpText.h"

#include "ui/CCDialogViewUiExt.h"

namespace {

class HelpTextView : public CCDialogViewUiExt {
public:
    explicit HelpTextView(HelpText text) : m_text(std::move(text)) {
        // Reads m_text, because the parameter has already been moved from.
        setInitInfo(true, {}, m_text.view.origin, m_text.view.size);
    }

private:
    CCSize OnInit() override {
        float height = 0;
        for (const std::string& paragraph : m_text.paragraphs) {
            // No gap goes above the first paragraph. Heights of 40 and 20 with a gap of 5 put the
            // second one 45 below the first, and with an extra of 35 the content is 100 high.
            if (height > 0) height += m_text.gap;
            const CCLabel* label =
                addMultiLineLabel(m_content, paragraph, {m_text.width, 0}, m_text.at - CCPoint{0, height}, m_text.color,
                                  AlignLeft, m_text.size, TopLeft);
            height += label->getContentSize().height;
        }
        return {0, height + m_text.extra};
    }

    const HelpText m_text;
};

}  // namespace

CCNode* addHelpText(CCNode* parent, HelpText text, int z) {
    auto* view = make<HelpTextView>(std::move(text));
    view->InitUi();
    parent->addChild(view, z);
    return view;
}

void addHelp(Dialog& dialog, const HelpFrame& frame, HelpText text) {
    CCSprite* panel = addSprite(&dialog, frame.panel, {400, 240});
    const CCSize size = panel->getContentSize();
    dialog.addLabel(panel, game_str(frame.titleKey), {size.width / 2, size.height - frame.titleDrop}, frame.titleColor);

    // frame.close is measured from the parent of the menu, so closeOrigin decides whether it
    // counts from the dialog or from the panel.
    CCNode* below = frame.closeOrigin == HelpFrame::OnScreen ? static_cast<CCNode*>(&dialog) : panel;
    dialog.addTextBtn(add(below, make<MyMenuNotPass>(), {}, 50), {1, "c272", "", frame.close},
                      {&dialog, &Dialog::menuCloseCallback});
    addHelpText(&dialog, std::move(text));
}
