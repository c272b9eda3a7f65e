// Shows the equipment that a general wears, in seven places: one for each type of equipment.
#pragma once
#include "ui/Widgets.h"

class ItemInfoPanel;
class MyMenu;

class MenuLayer : public CCLayer, public Widgets {
public:
    MenuLayer();
    void setItemInfoPanel(ItemInfoPanel* card) { m_card = card; }
    // `chosen` runs when the player taps a place. Its argument is the type of equipment for this place.
    void setOnType(Callback<int> chosen) { m_onType = std::move(chosen); }

    // Shows the equipment of this general. The selected piece stays selected if he wears it.
    void updateGeneralItems(uint32_t generalId);
    uint32_t getSelected() const { return m_selected; }  // unique id of the selected equipment, 0 for none
    int getType() const { return m_type; }               // 0 if no place is selected
    uint32_t getOnSelectItem() const;                    // unique id of the equipment under the finger, 0 for none

private:
    void OnClick(int place) override;
    void choose(int place);

    MyMenu* m_menu;
    CCLabel *m_nameLabel, *m_levelLabel;
    CCNode* m_frame = nullptr;
    ItemInfoPanel* m_card = nullptr;
    Callback<int> m_onType;
    std::array<uint32_t, 7> m_worn{};
    uint32_t m_selected = 0;
    int m_type = 0;
};
