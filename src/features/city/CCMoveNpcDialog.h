// One of the people who walk about in the city tells of something and asks the player what to do.
#pragma once
#include "ui/Dialog.h"

class CCMoveNpcDialog : public Dialog {
public:
    explicit CCMoveNpcDialog(size_t npcIndex);  // in G::patrolNpcInfos

private:
    void showEvent();
    void OnClick(int choice) override;
    void rewarded();

    const size_t m_index;
    CCLabel* m_story;
    CCMenuItem* m_answers[2];
};
