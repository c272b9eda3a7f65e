// Base class of the lists in the handbook. It highlights the selected entry.
#pragma once
#include <map>

#include "ui/CCDialogViewUiExt.h"

class HandBookList : public CCDialogViewUiExt {
public:
    // Sets the entry that is selected first, if the list has it. So a rebuilt list can keep its selection.
    void prefer(int ident) { m_preferred = ident; }
    // Scrolls as far from the top as the previous list, or to the end if this list is shorter.
    void scrollAs(const CCScrollView& before) { m_down = before.getContentOffset().y - before.minOffset().y; }
    void onEnter() override;

protected:
    CCMenuItem* addChoice(int ident, const Frames& frames, CCPoint at);
    // Makes `prefer` select `button` for an entry that has no button of its own.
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

// Adds a general's picture, in a frame that shows his quality.
CCSprite* addHandBookHead(CCNode* parent, CCXMLData general, CCPoint at, float side);
// Returns the colour of a general's name, which depends on his quality.
ccColor3B handBookColorOf(CCXMLData general);
// Adds a star and the text to the plate of an evaluation tag.
void addEvaluationCaption(Widgets& widgets, CCNode* plate, const std::string& text);
