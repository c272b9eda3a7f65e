// Shows a type of soldiers, the better type that it can be reinforced into, and the materials for that.
#pragma once
#include "features/general_training/SoldierGrades.h"
#include "ui/NextChoice.h"

class MyTouchEventMenu;

class GeneralReinforcedInfo : public CCLayer, public Widgets {
public:
    GeneralReinforcedInfo(Callback<> back, Callback<uint32_t> strengthen);
    void updateGeneralSoldiers(uint32_t soldierType);  // 0 for none
    uint32_t getSoldierType() const { return m_soldierType; }
    // Call it if the list has selected these soldiers by itself.
    void ignoreHastyTaps() { m_next.chosen(m_soldierType); }

private:
    struct Side {
        CCLabel* name;
        SoldierGrades grades;
    };
    void OnClick(int tag) override;
    void show(Side& side, const CCXMLData& soldier, CCPoint at);
    void updateSoldierMaterials();
    void menuShowGeneral(CCObject* sender);
    void openEliteCampaign(int missing);

    const Callback<> m_back;
    const Callback<uint32_t> m_strengthen;
    uint32_t m_soldierType = 0;
    NextChoice<uint32_t> m_next;
    Side m_sides[2];
    MyTouchEventMenu* m_soldierMenu;
    CCNode* m_materials = nullptr;
};
