// Shows a player of the arena and the formation that defends his rank. If he is one of the best fifty, others can't see
// which generals stand in the formation.
#pragma once
#include "net/messages/arena.h"
#include "ui/Dialog.h"

class CCAthleticsTipsDialog : public Dialog {
public:
    using Player = Protocol::Packet_S2C_LoadAthleticsRankPlayerInfo;

    // If `isModal`, this is a dialog that the player closes. Otherwise it is a panel that its creator must remove.
    CCAthleticsTipsDialog(const Player& player, bool isModal, bool isOwn = false);
    // Requests the player's data from the server, then opens the dialog.
    static void openFor(Widgets* asker, const Protocol::AthleticsPlayer& player);

private:
    void addGeneral(CCNode* slot, uint32_t generalId, bool isSecret);
};
