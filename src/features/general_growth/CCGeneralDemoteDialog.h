// The player chooses the general whom an item resets to level 1. The dialog's model must contain the item's unique id
// as "epDbId".
#pragma once
#include "net/messages/generals.h"
#include "ui/CCDialogUiExt.h"

class CCGeneralDemoteDialog : public CCDialogUiExt<CCGeneralDemoteDialog> {
private:
    enum { Leave = 1, Demote, Previous, Next, FirstGeneral = 1000 };
    static constexpr int PageSize = 16;

    void OnInit() override;
    void OnInitUi();
    void listGenerals();
    void OnConfirmDialog(int) override { Close(); }
    void OnClick(int tag) override;
    void refreshPage(int page);
    void updateGeneralPanel(size_t place);  // `place` is 0 for the first general on the page

    std::vector<Protocol::SGeneralInfo> m_generals;
    CCMenu* m_menu = nullptr;
    std::vector<CCMenuItem*> m_buttons;
    CCSprite* m_portraitFrame = nullptr;
    Weak<CCSprite> m_portrait, m_mark;
    std::array<CCLabel*, 4> m_values{};
    CCLabel* m_pageLabel = nullptr;
    int m_page = 1;
    uint32_t m_selected = 0;
};
