// Base class of `ChooseTeacherBefore` and `GraduatePage`, two pages on the right side of the school.
#pragma once
#include "features/school/School.h"

class SchoolDialog;

class ChildPage : public CCLayer, public Widgets {
public:
    void makeGeneral();

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override { hideTip(); }
    void ccTouchCancelled(CCTouch*) override { hideTip(); }

protected:
    ChildPage(SchoolDialog& school, uint32_t index);
    CCSprite* clear();  // clears the page, and returns the frame of the new panel
    const School::Child& child() const { return School::child(m_index); }
    void change(auto School::Child::*member, auto value) const {
        if (School::Child* pupil = School::find(m_index)) pupil->*member = value;
    }
    void goldListener(float);
    // Adds the tip for the place under the finger. Returns null if there is none.
    virtual CCNode* addTipAt(CCPoint finger) = 0;

    using Rebuild = Protocol::Packet_C2S_GeneralSchoolChildRebuild;
    void studyAnew(Rebuild::Kind kind);
    // Call it if a reply got lost: the server may have charged the player anyway. The function loads the child again
    // and opens the page for its stage. Otherwise the player could pay twice.
    void giveUp();

    SchoolDialog& m_school;
    const uint32_t m_index;
    CCSprite* m_background = nullptr;
    CCMenu* m_menu = nullptr;

private:
    void hideTip();
    void backAtSchool(const School::Child& before);

    CCLabel* m_gold = nullptr;
    Weak<CCNode> m_tip;
};
