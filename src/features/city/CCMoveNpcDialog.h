// A person who walks around in the city tells a story and asks the player what to do.
#pragma once
#include "ui/Dialog.h"

class CCMoveNpcDialog : public Dialog {
public:
    explicit CCMoveNpcDialog(size_t npcIndex);  // an index of `G::patrolNpcInfos`

private:
    void showEvent();
    void OnClick(int choice) override;
    void rewarded();

    const size_t m_index;
    CCLabel* m_story;
    CCMenuItem* m_answers[2];
};
