// The icons of the player's formations, and a button below them.
#pragma once
#include <array>
#include <set>

#include "ui/Widgets.h"

class MyMenu;

class FormationList : public CCLayer, public Widgets {
public:
    // An icon's tag is its formation id, from 1 to Most. Its index in `m_formationItems` is one
    // less.
    static constexpr int Most = 10;

    // Neither callback gets an id. `chosen` can ask `getFormationId`, which is up to date by then.
    FormationList(Callback<> chosen, Callback<> pressed);
    void updateFormationList(const std::set<uint32_t>& owned);
    void choose(uint32_t formationId);
    void setButton(const std::string& caption, bool isShown);

    uint32_t getFormationId() const { return m_formationId; }
    uint32_t getOnTouchFomationId() const;  // 0 for none

private:
    void OnClick(int id) override;

    uint32_t m_formationId = 0;
    std::array<CCMenuItem*, Most> m_formationItems;
    CCNode* m_frame = nullptr;
    MyMenu* m_menu;
    CCMenuItem* m_button;
    const Callback<> m_chosen;
};
