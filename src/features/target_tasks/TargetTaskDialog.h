// The next three goals of a new player. One that is open tells what to do and leads there; one that is reached pays.
#pragma once
#include "net/messages/events.h"
#include "ui/Dialog.h"

class TargetTaskDialog : public Dialog {
public:
    explicit TargetTaskDialog(const std::vector<Protocol::Packet_S2C_LoadNewTask::Task>& tasks);
    static void open();  // with the list that the server has sent last

    // Goes to where tasks of this type are done, or tells what the player lacks for it.
    void chooseDoTask(int taskType);

private:
    void chooseTask(int taskId);
    void chooseGift(int taskId);
    void giftArrived(int taskId);

    CCSprite* m_frame;
    CCLabel* m_headLabel;
    CCMenu* m_taskMenu;
};
