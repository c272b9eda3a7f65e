/*
 * Turns off automatic joining of teams from the chat, then hides itself and shows the notice.
 */
#include "features/campaign_battles/CCArmyGroupFightDialog.h"

#include "app/GlobelValue.h"
#include "pending/StillToCome.h"

CCArmyGroupFightDialog::CCArmyGroupFightDialog(int) {
    GlobelValue::m_chatAutoJoinTeam = false;
    setVisible(false);
    sayStillToCome();
}
