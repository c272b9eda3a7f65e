// The player's medals. He can wear up to seven.
#pragma once
#include <optional>

#include "features/medals/Medals.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCMedalDialog : public CCDialogBase1 {
public:
    CCMedalDialog();

private:
    static constexpr int SlotCount = 7;
    enum { TakeOff = 20, Strengthen, List };  // the tags 1 to 7 belong to the slots

    void initUI();
    void updateInfos();
    void addSlot(int slot);
    void OnClick(int tag) override;
    void choose(int slot);
    void askForSlot(int slot);
    void waitBuyPosRes();
    void takeOff(int slot);
    void ShowList(int slot);
    void waitRes();

    std::optional<MedalSheets> m_sheets;
    SoundInUse m_adornSound{"Sound/26-Adorn.mp3"};
    CCMenu* m_menu = nullptr;
    CCNode* m_slots = nullptr;
    int m_selected = 0;
};
