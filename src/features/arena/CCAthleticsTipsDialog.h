// A player of the arena with the formation of his defence. The generals of the best fifty are a secret to others.
#pragma once
#include "net/messages/arena.h"
#include "ui/Dialog.h"

class CCAthleticsTipsDialog : public Dialog {
public:
    using Player = Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo;

    // Either a dialog to be closed, or a panel that its opener takes away.
    CCAthleticsTipsDialog(const Player& player, bool isModal, bool isOwn = false);
    // Asks the server about a player and opens the dialog.
    static void openFor(Widgets* asker, const Protocol::AthleticsPlayer& player);

private:
    void addGeneral(CCNode* slot, uint32_t generalId, bool isSecret);
};
