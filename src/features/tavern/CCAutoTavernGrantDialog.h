// The player selects up to five generals who learn during automatic talks. The order matters: the first one who can
// learn a lesson gets it.
#pragma once
#include "ui/CCDialogViewUiExt.h"
#include "ui/Dialog.h"

class CCAutoTavernGeneralList;

class CCAutoTavernGrantDialog : public Dialog {
public:
    explicit CCAutoTavernGrantDialog(Callback<> chosen);
    void menuCloseCallback(CCObject* sender = nullptr) override;  // also saves the selection
    bool addHeroFromList(uint32_t generalId);

private:
    void clickRightMenuCallback(uint32_t generalId);
    void remove();
    void showChosen();

    const Callback<> m_whenChosen;
    std::vector<int32_t> m_chosen;
    uint32_t m_marked = 0;  // the general whom the remove button will remove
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
