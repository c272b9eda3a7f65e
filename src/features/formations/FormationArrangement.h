// The board of a formation. The formation's level decides which of the nine places are open.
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
    // `chosen` gets the id of the general or confidant whom the player has tapped.
    explicit FormationArrangement(Callback<uint32_t> chosen);

    // Returns the table row of a general, or that of a confidant if `isFriend` is set.
    static CCXMLData rowOf(uint32_t id, bool isFriend);
    void updateFormationArrangement(const Protocol::Formation_Info& formation, bool ofFriends);

    int getSelectedSlot() const { return m_selected; }  // 1 to 9, 0 for none
    int slotAt(CCPoint onScreen) const;                 // 0 for none or a closed place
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
