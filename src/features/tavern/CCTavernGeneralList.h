// Lists the generals who can still learn an attribute in the tavern. The player selects one of them.
#pragma once
#include <map>

#include "features/tavern/Tavern.h"
#include "ui/CCDialogViewUiExt.h"

class CCTavernGeneralList : public CCDialogViewUiExt {
public:
    explicit CCTavernGeneralList(int attribute) : CCDialogViewUiExt(0, 0), m_attribute(attribute) {}

    uint32_t getSelected() const { return m_selected; }  // 0 if the list is empty
    void select(uint32_t generalId);                     // does nothing if this general can't learn
    // Updates the values after a lesson. False if a listed general can't learn any more, or if the list is empty.
    bool RefreshInfo();

private:
    CCSize OnInit() override;
    void OnClick(int generalId) override;

    const int m_attribute;
    uint32_t m_selected = 0;
    CCNode* m_mark = nullptr;
    std::map<uint32_t, std::array<CCLabel*, 4>> m_values;
};
