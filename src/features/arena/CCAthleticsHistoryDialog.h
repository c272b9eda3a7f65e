// The player's own battles in the arena and those of its best three, side by side.
#pragma once
#include "net/messages/arena.h"
#include "ui/Dialog.h"

class CCAthleticsDialog;
class CCItemReportArea;

class CCAthleticsHistoryDialog : public Dialog {
public:
    // The arena shows the way here again when this closes.
    explicit CCAthleticsHistoryDialog(CCAthleticsDialog* arena = nullptr);
    void menuCloseCallback(CCObject* sender = nullptr) override;

    // Offers to show a battle to others, or takes the offer back.
    void share(const Protocol::AthleticsBattleInfo& battle);

private:
    CCSprite* addFrame(CCPoint at, const char* titleKey);
    void listOwnBattles();

    Weak<CCAthleticsDialog> m_arenaDialog;
    CCNode* m_ownBattles = nullptr;
    CCItemReportArea* m_reportArea;
};
