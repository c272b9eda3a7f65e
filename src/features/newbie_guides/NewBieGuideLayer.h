// Plays one lesson of a guide over the running scene. Once the speech is complete, a tap anywhere leads to the next
// step. But if the table gives a highlight the attribute "click", the player must press the button below it.
#pragma once
#include <optional>

#include "features/newbie_guides/SpeakerPanel.h"

class NewBieGuideLayer : public GuideLayer {
public:
    NewBieGuideLayer(std::vector<CCXMLData> steps, int guideId, int lessonNo, int startStep);
    // Opens a lesson on the running scene. False if the table doesn't contain the lesson or the step.
    static bool open(int guideId, int lessonNo = 0, int startStep = 0);
    // False if the lesson begins on the map of another scene.
    static bool belongsHere(int guideId, int lessonNo);
    // While this is true, a dialog that opens by itself must wait. Otherwise it would cover the highlighted button, but
    // the guide would take the taps on the dialog.
    static bool isAnyOpen();

private:
    void parseStep();
    void panMap(const CCXMLData& step);
    void drawHighlight(const CCXMLData& record, bool awaitsTap);
    void runAnimations();

    bool ccTouchBegan(CCTouch* touch) override;
    void highlightPressed() override { nextStepCallback(true); }
    void tappedInVain() override;
    void nextStepCallback(bool byHighlight);
    void endLesson(bool byHighlight);
    void recordLesson();
    bool isLastLesson() const { return m_lessonNo + 1 >= m_lessonCount; }
    // True if the lesson ends with a tap that opens another scene.
    bool waitsForLoad() const { return m_steps.back().text("wait4Load") == "true"; }
    void ignoreCallback();
    void onOk();

    const std::vector<CCXMLData> m_steps;
    const int m_guideId, m_lessonNo, m_startStep, m_lessonCount;
    int m_currentStep;

    SpeakerPanel* m_panel;
    CCSprite *m_arrow, *m_nextIndicator;
    CCNode* m_highlights;
    std::vector<CCSprite*> m_tappable;
    std::optional<SheetInUse> m_storySheet;

    bool m_tapAnywhere = false;
    // How far the map's position differs from the one that a step wanted, because the map stops at its edges.
    CCPoint m_overshoot;
};
