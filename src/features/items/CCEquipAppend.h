// Sets stones into a piece. Each raises one of the extra attributes by one; which stone it takes depends on how high
// the attribute is. The server has raised it at once: here the player sees it, and takes note by a button.
#pragma once
#include "features/items/SmithyPage.h"

class CCEquipAppend : public SmithyPage {
public:
    CCEquipAppend(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices);
    void updateCallback();  // takes the change, where there is one: before the page is left, too

private:
    enum Tag { FirstAttribute = 1, Rebuild = FirstAttribute + 3, Update, Synthesis };
    void OnClick(int tag) override;
    void updateInfo() override;
    void showStones();  // how many the player has of those that the piece takes
    void showPiece(uint32_t uniqueId) override;
    bool isClosed() const override;
    bool isChanged() const;
    CCXMLData stoneFor(size_t attribute) const;  // none where it can't be raised any further
    void rebuildEQ();
    void rebuilt();
    void reloadPiece(Waiting how);

    std::array<CCMenuItemSprite*, 3> m_attributes;
    CCMenuItem *m_rebuildButton, *m_updateButton;
    size_t m_attribute = 0;
    uint32_t m_raised = 0;  // the piece that a stone has been sent for, until the answer
    int32_t m_force = 0;    // before it
};
