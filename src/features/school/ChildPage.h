// What the pages of a child's training begin with: the panel on the right of the school with the player's gold, the
// child's record, and the tip that is shown while a finger is down.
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
    CCSprite* clear();  // answers the frame of the empty panel
    const School::Child& child() const { return School::child(m_index); }
    void change(auto School::Child::*member, auto value) const {
        if (School::Child* pupil = School::find(m_index)) pupil->*member = value;
    }
    void goldListener(float);
    // What there is to tell where the finger is, or null.
    virtual CCNode* addTipAt(CCPoint finger) = 0;

    using Rebuild = Protocol::Packet_C2S_GeneralSchoolChildRebuild;
    void studyAnew(Rebuild::Kind kind);
    // Where an answer is lost: the server may have booked what it has not answered. So that nothing is paid for twice,
    // or for something else, the child is shown anew.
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
