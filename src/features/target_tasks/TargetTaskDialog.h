// The next goals of a new player. For an open goal, the dialog explains what to do, and has a button that opens the
// right screen. For a reached goal, the player gets a reward.
#pragma once
#include "net/messages/events.h"
#include "ui/Dialog.h"

class TargetTaskDialog : public Dialog {
public:
    static constexpr int Tag = 23;

    explicit TargetTaskDialog(const std::vector<Protocol::Packet_S2C_LoadNewTask::Task>& tasks);
    static void open();  // shows the player's current tasks

    // Opens the screen for tasks of this type, if the player already has access to it. Some types have no screen.
    void chooseDoTask(int taskType);

private:
    void chooseTask(int taskId);
    void chooseGift(int taskId);
    void giftArrived(int taskId);

    CCSprite* m_frame;
    CCLabel* m_headLabel;
    CCMenu* m_taskMenu;
};
