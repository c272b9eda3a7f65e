// Shows details about a player: addToScene(make<CFeudatoryInfoDialog>(name), 100).
#pragma once
#include "net/Message.h"
#include "ui/Dialog.h"

class CFeudatoryInfoDialog : public Dialog {
public:
    explicit CFeudatoryInfoDialog(const PlayerName& name);

private:
    // Reads `G::followerInfo`, so call it only after a reply has filled that.
    void loadInfo();

    CCSprite* m_portraitFrame;
    CCLabel* m_values[5];
};
