// A scrolling list. Subclasses draw it in one go:
//
//     CCSize CropTechView::OnInit() {
//         float y = 0;
//         for (auto& row : rows) addLabel(m_content, row.name, {110, -(y += 30)}, Straw);
//         return {0, y};
//     }
#pragma once
#include "engine/CCScrollView.h"
#include "ui/CCDialogUiExtTools.h"
#include "ui/Widgets.h"

class CCDialogViewUiExt : public CCScrollView, public Widgets, public CCDialogUiExtTools {
public:
    explicit CCDialogViewUiExt(float labelBox = 700, int labelOrder = 5) : Widgets(labelBox, labelOrder) {}

    // The place is the lower left corner, in design points of the dialog. A vertical list shows its top first, others
    // and those that are told so begin at `offset`.
    void setInitInfo(bool fromTop, CCPoint offset, CCPoint at, CCSize view, Direction direction = Vertical);
    void InitUi();

    // Answers how large the content is. Where it is smaller than the view it does not scroll.
    virtual CCSize OnInit() = 0;
    // Before the list is taken down to be drawn anew.
    virtual void OnUninit() {}
    // Buttons that are scrolled out of sight do not count.
    void menuBtnCallback(CCObject* sender) override;

protected:
    // What the list is drawn on, from its top downwards. Its origin lies at x 20 of the dialog, whatever the place of
    // the list, and 40 points above the height of the view.
    CCNode* m_content = nullptr;

private:
    bool m_fromTop = true;
    CCPoint m_offset, m_at;
    CCSize m_view;
};
