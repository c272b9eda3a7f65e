// What a guest of the tavern has said, and what it brings.
#pragma once
#include "features/tavern/Tavern.h"
#include "net/messages/tavern.h"
#include "ui/Dialog.h"

class CCTarvernDialog;

class TalkDialogExt : public Dialog {
public:
    // With the tavern, a lesson is given to a general next.
    TalkDialogExt(const Protocol::TavernNpcInfo& talk, CCTarvernDialog* tavern, CCPoint at = {400, 240});

private:
    std::string rewardOf(const CCXMLData& npc, const Protocol::TavernNpcInfo& talk);
    std::string eventRewardsOf(int npcId);
    void menuCallback();

    const Weak<CCTarvernDialog> m_tavern;
    Tavern::Lesson m_lesson;
};
