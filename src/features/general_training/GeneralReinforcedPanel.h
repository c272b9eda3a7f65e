// Lists the types of soldiers that can be reinforced next for a general. Beside the list, the panel shows the better
// type that the selected one turns into, and the materials for it.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class GeneralReinforcedInfo;

class GeneralReinforcedList : public CCDialogViewUiExt {
public:
    GeneralReinforcedList(const std::vector<uint32_t>& soldierTypes, Callback<uint32_t> chosen);

private:
    CCSize OnInit() override;
    void OnClick(int soldierType) override { m_chosen(uint32_t(soldierType)); }

    const std::vector<uint32_t> m_soldierTypes;
    const Callback<uint32_t> m_chosen;
};

class GeneralReinforcedPanel : public CCLayer, public Widgets {
public:
    GeneralReinforcedPanel(uint32_t generalId, Callback<> closed);
    void UpdateReinforcedPanel(uint32_t generalId);

private:
    void onCancel();
    void Strength(uint32_t soldierType);
    void waitStrengRes(uint32_t generalId);
    void waitReinforcedRes();
    void updateReinforcedList(uint32_t chosenType = 0);  // 0 selects the first type

    uint32_t m_generalId = 0;
    const Callback<> m_closed;
    GeneralReinforcedList* m_list = nullptr;
    GeneralReinforcedInfo* m_info;
};
