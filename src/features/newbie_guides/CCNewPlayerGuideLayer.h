// An older kind of guide. The game itself never opens it. Only tests and scripts for `./play --do` can. The guide draws
// red outlines, and reports the player's progress to the server.
#pragma once
#include "features/newbie_guides/SpeakerPanel.h"
#include "ui/WaitsForProgress.h"

class CCNewPlayerGuideLayer : public CCLayer, public WaitsForProgress {
public:
    CCNewPlayerGuideLayer();
    void progressClosed() override;

private:
    void onEnter() override;
    void onExit() override;
    void draw() override;

    void initTourist();
    void GuideListener(float);
    void begin(int guide, int lesson);
    void GuideRunBegin(float);
    void GuideRunStep(float);
    bool moveMap(const CCXMLData& step);
    void addOutline(const CCXMLData& record, bool isMove);
    void GuideRunEnd(float);

    bool ccTouchBegan(CCTouch* touch) override;
    void disableTouch();  // lets the guide decide which touches reach the screen below
    void enableTouch();
    void runStepInfo();
    void menuCallback();
    void finish();

    CCXMLData lesson(int further = 0) const;
    bool isLastStep() const { return !lesson().childAt("Step", m_stepIdx + 1); }
    void report(int nextLesson);

    std::vector<CCXMLData> m_pending;  // the first seven guides, without the finished ones
    int m_curGuideId = 0, m_curStep = 0, m_lessonIdx = 0, m_stepIdx = 0;
    bool m_waitLoad = false, m_stepWaitsForLoad = false, m_clickStep = false;
    CCRect m_clickRect;  // the area to tap, in pixels of the screen, like the position of a touch
    std::vector<std::vector<CCPoint>> m_outlines;

    SpeakerPanel* m_panel;
    CCLabel* m_hintLabel;
    CCSprite* m_arrow;
};
