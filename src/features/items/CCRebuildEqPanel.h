// The page of the smithy that recasts the extra attributes of a piece of equipment. The player then accepts or rejects
// the result.
#pragma once
#include "features/items/SmithyPage.h"

class CCRebuildEqType;

class CCRebuildEqPanel : public SmithyPage {
public:
    CCRebuildEqPanel(IntensifyItemScroll* items, ItemInfoPanel* card, CCNoticeLayer* notices);
    void load(bool skipsLocked) override;
    static std::string textOf(int kind, int times = 1);  // a kind of recasting, and its price in silver or gold, if any
    void updateChooseType(int kind);                     // asks the server to switch to this kind

private:
    enum Tag { ChooseMaterial = 1, ChooseKind, Rebuild, Remain, Update };
    void OnClick(int tag) override;
    void updateInfo() override;
    void showPiece(uint32_t uniqueId) override { m_card->updateInfos(uniqueId, true, !m_info.hasResults()); }
    bool awaitsDecision() const override { return m_info.hasResults(); }
    void choose(ItemSlot* slot) override;
    void updateToggles();
    void confirmMaterial();
    void confirmKind();
    void updateButtons();
    void updateCost(float = 0);
    void toggleChooser();
    CCMenuItemSprite* addToggle(int tag, const char* key, const char* hintKey, float y);

    int64_t price() const;
    bool hasFree() const;
    void rebuildEQ();
    void rebuilt();
    void answered();

    CCLabel* m_costLabel;
    CCMenuItemSprite *m_materialToggle, *m_kindToggle;
    CCMenuItem *m_rebuildButton, *m_remainButton, *m_updateButton;
    CCRebuildEqType* m_chooser = nullptr;
    int m_wantedKind = 0;
};
