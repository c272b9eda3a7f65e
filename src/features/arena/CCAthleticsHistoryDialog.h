// Lists the player's own battles in the arena, and beside them the battles of the three best players.
#pragma once
#include "net/messages/arena.h"
#include "ui/Dialog.h"

class CCAthleticsDialog;
class CCItemReportArea;

class CCAthleticsHistoryDialog : public Dialog {
public:
    // When this dialog closes, `arena` shows its history button again.
    explicit CCAthleticsHistoryDialog(CCAthleticsDialog* arena = nullptr);
    void menuCloseCallback(CCObject* sender = nullptr) override;

    // Opens the panel that shares a battle in the chat, or closes it if it is open.
    void share(const Protocol::AthleticsBattleInfo& battle);

private:
    CCSprite* addFrame(CCPoint at, const char* titleKey);
    void listOwnBattles();

    Weak<CCAthleticsDialog> m_arenaDialog;
    CCNode* m_ownBattles = nullptr;
    CCItemReportArea* m_reportArea;
};
