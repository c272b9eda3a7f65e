// A scrolling list. Subclasses create the rows in `OnInit`:
//
//     CCSize NamesList::OnInit() {
//         float height = 0;
//         for (const std::string& name : m_names) addLabel(m_content, name, {110, -(height += 30)}, Straw);
//         return {0, height};
//     }
#pragma once
#include "engine/CCScrollView.h"
#include "ui/CCDialogUiExtTools.h"
#include "ui/Widgets.h"

class CCDialogViewUiExt : public CCScrollView, public Widgets, public CCDialogUiExtTools {
public:
    explicit CCDialogViewUiExt(float labelBox = 700, int labelOrder = 5) : Widgets(labelBox, labelOrder) {}

    // `at` is the list's lower left corner on the 800×480 layout. At first, the list is scrolled to its top. If it is
    // horizontal, or `fromTop` is false, it is scrolled to `offset` instead.
    void setInitInfo(bool fromTop, CCPoint offset, CCPoint at, CCSize view, Direction direction = Vertical);
    void InitUi();

    // Returns the size of the content. A list whose content is smaller than the view doesn't scroll.
    virtual CCSize OnInit() = 0;
    // Called before the list is replaced, but not when `Refresh()` rebuilds the whole dialog.
    virtual void OnUninit() {}
    // Ignores buttons that are scrolled out of view.
    void menuBtnCallback(CCObject* sender) override;

protected:
    // The node for the rows. Its origin isn't at the list's corner: while the list is scrolled to its top, the origin
    // lies at {20, 40 + height of the view} in the list's parent.
    CCNode* m_content = nullptr;

private:
    bool m_fromTop = true;
    CCPoint m_offset, m_at;
    CCSize m_view;
};
