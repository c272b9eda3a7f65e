// A page of the smithy, on which stones raise the extra attributes of a piece of equipment. The higher the attribute,
// the better the stone must be.
#pragma once
#include "features/items/SmithyPage.h"

class CCEquipAppend : public SmithyPage {
public:
    CCEquipAppend(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices);
    // Adds the gains from the stones to the stored attributes of the piece. Call it before the player leaves the page.
    // Otherwise other screens would show the old values.
    void updateCallback();

private:
    enum Tag { FirstAttribute = 1, Rebuild = FirstAttribute + 3, Update, Synthesis };
    void OnClick(int tag) override;
    void updateInfo() override;
    void showStones();  // shows the stone that each attribute needs, and how many the player has
    void showPiece(uint32_t uniqueId) override;
    bool awaitsDecision() const override { return isChanged(); }
    void tellToDecide() const override;
    bool isChanged() const;
    CCXMLData stoneFor(size_t attribute) const;  // empty if no stone is good enough, or the details are unknown
    void rebuildEQ();
    void rebuilt();
    void reloadPiece(Waiting how);

    std::array<CCMenuItemSprite*, 3> m_attributes;
    CCMenuItem *m_rebuildButton, *m_updateButton;
    size_t m_attribute = 0;
    // The player has used a stone on this piece, but the server hasn't answered yet. 0 if there is no such piece.
    uint32_t m_raised = 0;
    int32_t m_force = 0;  // the fight force before the last stone was used
};
