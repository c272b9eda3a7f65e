// The generals who learn in the tavern when it talks by itself: up to five, the first one first.
#pragma once
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class CCAutoTavernGeneralList;

class CCAutoTavernGrantDialog : public Dialog {
public:
    explicit CCAutoTavernGrantDialog(Callback<> chosen);
    void menuCloseCallback(CCObject* sender = nullptr) override;  // which keeps the choice
    bool addHeroFromList(uint32_t generalId);

private:
    void clickRightMenuCallback(uint32_t generalId);
    void remove();
    void showChosen();

    const Callback<> m_whenChosen;
    std::vector<int32_t> m_chosen;
    uint32_t m_marked = 0;  // to be removed
    CCMenu* m_chosenMenu;
    CCAutoTavernGeneralList* m_list;
};

class CCAutoTavernGeneralList : public CCDialogViewUiExt {
public:
    explicit CCAutoTavernGeneralList(CCAutoTavernGrantDialog* dialog) : CCDialogViewUiExt(0, 0), m_dialog(dialog) {}
    void tick(uint32_t generalId, bool isOn);

private:
    CCSize OnInit() override;
    void OnClick(int generalId) override;

    CCAutoTavernGrantDialog* const m_dialog;
    CCMenu* m_menu = nullptr;
    CCNode* m_highlight = nullptr;
};
