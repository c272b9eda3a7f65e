// The page of the smithy that raises or lowers the level of a piece of equipment.
#pragma once
#include "ui/Widgets.h"

class CCLabelBMFont;
class CCNoticeLayer;
class IntensifyItemScroll;

// Works on the piece that was last passed to updateCost and doesn't ask the grid for its
// selection. The grid and the notice layer are only borrowed, so both must outlive this panel.
class IntensifyPanel : public CCLayer, public Widgets {
public:
    IntensifyPanel(IntensifyItemScroll* items, CCNoticeLayer* notices);
    void updateCost(uint32_t uniqueId);

private:
    // These values are the buttons' tags and also go into the packet unchanged, so don't renumber
    // them.
    enum Action : uint8_t { Strengthen = 1, Degrade, DegradeAll };
    void OnClick(int action) override;
    void strengthen(int level);
    void degrade(Action action, int level);
    void act(Action action, uint32_t uniqueId);
    void acted();
    void refuse(const char* key);
    void tellResult(const CCXMLData& item);

    CCLabelBMFont* addRow(const char* key, float y);

    IntensifyItemScroll* m_items;
    CCNoticeLayer* m_notices;
    uint32_t m_shown = 0, m_cost = 0, m_return = 0;
    CCLabelBMFont *m_costValue, *m_jadeValue, *m_returnValue;
    CCMenuItem *m_degradeButton, *m_degradeAllButton;
};
