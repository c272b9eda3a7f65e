// The board of one formation: nine places, some of which its level opens, and who stands on them. One is chosen.
#pragma once
#include <array>

#include "config/CCXMLData.h"
#include "ui/Widgets.h"

class MyMenu;
namespace Protocol {
struct Formation_Info;
}

class FormationArrangement : public CCLayer, Widgets {
public:
    // Gets who stands on the place that the player has tapped.
    explicit FormationArrangement(Callback<uint32_t> chosen);

    // The one that fights is a general, or a confidant.
    static CCXMLData rowOf(uint32_t id, bool isFriend);
    void updateFormationArrangement(const Protocol::Formation_Info& formation, bool ofFriends);

    int getSelectedSlot() const { return m_selected; }  // 1 to 9, 0 for none
    int slotAt(CCPoint onScreen) const;                 // an open one, 0 for none
    uint32_t occupantOf(int slot) const { return slot ? m_slots[size_t(slot) - 1].occupant : 0; }

private:
    void OnClick(int slot) override;
    void select(int slot);

    struct Slot {
        CCMenuItem* button = nullptr;
        bool isOpen = false;
        uint32_t occupant = 0;
    };
    std::array<Slot, 9> m_slots;
    uint32_t m_formationId = 0;
    int m_selected = 0;
    const Callback<uint32_t> m_chosen;
    MyMenu* m_menu;
    CCLabel *m_nameLabel, *m_levelLabel, *m_effectLabel, *m_countLabel;
};
