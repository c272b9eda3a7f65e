// Lists medals that the player isn't wearing. He can put one on, buy one, or show one in the chat.
#pragma once
#include "ui/CCDialogViewUiExt.h"
#include "ui/PanelDialog.h"

class CCMedalShowArea;

class MedalList : public CCDialogViewUiExt {
public:
    MedalList(CCRect view, Callback<int> chosen, Callback<int> shown);

private:
    CCSize OnInit() override;
    void OnClick(int medalId) override;
    void addRow(int medalId, CCPoint at);

    const CCRect m_area;
    const Callback<int> m_chosen, m_shown;
    CCMenu* m_menu = nullptr;
    CCNode* m_frame = nullptr;
};

class MedalListPanel : public PanelDialog {
public:
    // `slot` is the slot to fill, from 1 to 7. With 0, the player can only buy medals, or show them in the chat.
    explicit MedalListPanel(int slot);

private:
    void updateInfos();
    void choose(int medalId);
    void menuEquipCallback(CCObject*);
    bool refusesForLevel(const CCXMLData& medal);
    void askToBuy();
    void buy(int medalId);
    void waitBuyMedal();

    const int m_slot;
    int m_medalId = 0;
    MedalList* m_list = nullptr;
    CCMenuItem* m_actionButton;
    CCMedalShowArea* m_showArea;
};
