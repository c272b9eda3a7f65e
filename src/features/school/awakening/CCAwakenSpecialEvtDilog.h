// A special event during a child's awakening, told page by page. The end depends on the child's temperament.
#pragma once
#include "features/school/School.h"
#include "ui/Dialog.h"

class CCAwakenSpecialEvtDilog : public Dialog {
public:
    CCAwakenSpecialEvtDilog(int eventId, const School::Child& child, Callback<> ended);

private:
    void ccTouchEnded(CCTouch*) override { turnPage(); }
    void turnPage(float = 0);
    void animationEnd();

    const Callback<> m_ended;
    const std::string m_portrait;
    std::vector<CCXMLData> m_pages;
    CCXMLData m_outcome;
    size_t m_next = 0;
    CCSprite* m_frame;
    CCLabel* m_text;
};
