// What the lists of the handbook share: one of their buttons is chosen and stays highlighted.
#pragma once
#include <map>

#include "ui/CCDialogViewUiExt.h"

class HandBookList : public CCDialogViewUiExt {
public:
    // A list that is built anew by news keeps what was chosen, if it still has it.
    void prefer(int ident) { m_preferred = ident; }
    // As far down as the one before, however long they are.
    void scrollAs(const CCScrollView& before) { m_down = before.getContentOffset().y - before.minOffset().y; }
    void onEnter() override;

protected:
    CCMenuItem* addChoice(int ident, const Frames& frames, CCPoint at);
    // Who may be preferred though he has no button of his own.
    void standFor(int ident, CCMenuItem* button) { m_itemMap.emplace(ident, button); }
    void chooseFirst();
    virtual void chosen(int ident) = 0;

private:
    void OnClick(int ident) final;

    CCMenu* m_menu = nullptr;
    std::map<int, CCMenuItem*> m_itemMap;
    CCMenuItem* m_selectedItem = nullptr;
    int m_first = 0, m_preferred = 0;
    float m_down = 0;
};

// A general's picture in the frame of his quality, and his name's colour.
CCSprite* addHandBookHead(CCNode* parent, CCXMLData general, CCPoint at, float side);
ccColor3B handBookColorOf(CCXMLData general);
// The star and the text on the plate of an evaluation tag.
void addEvaluationCaption(Widgets& widgets, CCNode* plate, const std::string& text);
