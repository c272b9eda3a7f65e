// Shows what a guest of the tavern says, and the reward for the talk.
#pragma once
#include "features/tavern/Tavern.h"
#include "net/messages/tavern.h"
#include "ui/Dialog.h"

class CCTarvernDialog;

class TalkDialogExt : public Dialog {
public:
    // If `tavern` isn't null and the guest has offered a lesson, the player selects a general for it next.
    TalkDialogExt(const Protocol::TavernNpcInfo& talk, CCTarvernDialog* tavern, CCPoint at = {400, 240});

private:
    // If the guest offers a lesson, these two functions also store it in `m_lesson`. `menuCallback` needs it to let the
    // player select a general.
    std::string describeRewardAndKeepLesson(const CCXMLData& npc, const Protocol::TavernNpcInfo& talk);
    std::string describeEventRewardsAndKeepLesson(int npcId);
    void menuCallback();

    const Weak<CCTarvernDialog> m_tavern;
    Tavern::Lesson m_lesson;
};
