// Shows a trained child. The player can repeat its study, or start its awakening.
#pragma once
#include "features/school/ChildPage.h"

class GraduatePage : public ChildPage {
public:
    GraduatePage(SchoolDialog& school, uint32_t index);

private:
    CCNode* addTipAt(CCPoint finger) override;

    bool refusesFurtherStudy() const;  // true if the child can neither study again nor awaken
    void askToStudyAnew(Rebuild::Kind kind, const char* question, const char* refusal, Discount discount,
                        int64_t fullPrice);
    void awakenCallBack();

    CCLabel* m_skill;
};
