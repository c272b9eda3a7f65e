// Lists the shared victories that were loaded last.
#pragma once
#include "features/walkthroughs/ClearReport.h"
#include "ui/CCDialogViewUiExt.h"

class CReportView : public CCDialogViewUiExt {
public:
    static constexpr ccColor3B Ink{251, 255, 149};
    CCSize OnInit() override;
    void OnUninit() override;

private:
    void createItem(const ClearReport& report, CCPoint at);
    void replay(const ClearReport& report);
    void openComments(const ClearReport& report);
    void showFormation(const ClearReport& report);

    Weak<CCNode> m_formation;  // the open formation; it is removed together with this list
};
