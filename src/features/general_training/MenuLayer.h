// What a general wears: seven places, one for each type of equipment. The chosen one decides which of the player's
// other pieces are listed beside it.
#pragma once
#include "ui/Widgets.h"

class ItemInfoPanel;
class MyMenu;

class MenuLayer : public CCLayer, public Widgets {
public:
    MenuLayer();
    void setItemInfoPanel(ItemInfoPanel* card) { m_card = card; }
    // Gets the type of the place that is chosen.
    void setOnType(Callback<int> chosen) { m_onType = std::move(chosen); }

    void updateGeneralItems(uint32_t generalId);         // a piece that he still wears stays chosen
    uint32_t getSelected() const { return m_selected; }  // what is worn there, 0 for nothing
    int getType() const { return m_type; }               // 0 while no place is chosen
    uint32_t getOnSelectItem() const;                    // under the finger, 0 for none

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
