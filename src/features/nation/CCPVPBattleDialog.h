// Lists the cities for which legions fight, and leads into their battles.
#pragma once
#include "ui/Dialog.h"

class CCPVPBattleDialog : public Dialog {
public:
    CCPVPBattleDialog();

private:
    void showCities();
    void OnClick(int worldId) override;

    CCMenu* m_cities;
};
