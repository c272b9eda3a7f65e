// In this dialog, the player resets a general to level 1 and gets a refund. This requires a certain item, or an event.
//
//     addToScene(make<CCDecomposeGeneralDialog>(generalId, this, true, 0), 60);
#pragma once
#include "ui/PanelDialog.h"

class CCDialogBase1;
struct GeneralDetails;

class CCDecomposeGeneralDialog : public PanelDialog {
public:
    // The player can reset the general `generalId` to level 1 here. If `byActivity` is set, an event allows this reset.
    // Afterwards, `opener` closes, and the dialog of the player's generals opens. If `byActivity` isn't set, the item
    // with the unique id `itemId` allows the reset.
    CCDecomposeGeneralDialog(int generalId, CCDialogBase1* opener, bool byActivity, int itemId);

private:
    enum { Decompose = 1, Explain };

    void addGeneral(const GeneralDetails& general);
    void setDecomposeNeedRateAndGold(int generalId);
    void updateLeftTime(float);
    void createReturnInfoList();
    void OnClick(int tag) override;
    void decomposeByActivity();
    void decomposeByItem();
    void waitRebuildGeneralMsg();
    void waitRebuildGeneralByItemMsg();

    const int m_generalId;
    const Weak<CCDialogBase1> m_opener;
    const bool m_byActivity;
    const uint32_t m_itemId;
    int m_goldCost = 0, m_returnRate = 0, m_missingAnswers = 3;
    std::string m_name, m_itemName;
    CCLabel* m_countdownLabel = nullptr;
};
