/*
 * Keeps what it was opened with and shows the notice. Clicks do nothing, so no general is
 * decomposed.
 */
#include "features/general_panels/CCDecomposeGeneralDialog.h"

#include "pending/StillToCome.h"
#include "ui/CCDialogBase1.h"

CCDecomposeGeneralDialog::CCDecomposeGeneralDialog(int generalId, CCDialogBase1* opener, bool byActivity, int itemId)
    : m_generalId(generalId), m_opener(opener), m_byActivity(byActivity), m_itemId(uint32_t(itemId)) {
    sayStillToCome();
}
void CCDecomposeGeneralDialog::OnClick(int) {}
