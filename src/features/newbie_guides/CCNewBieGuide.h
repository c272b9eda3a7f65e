// Guides a newcomer through the war for the world, from the icon that opens the war to its screens. The speech comes
// from a table. The screen adds the arrow and the highlights, which belong to the step loaded before them:
//
//     if (CCNewBieGuide::takeFirstVisit("77", 7)) {
//         auto* guide = make<CCNewBieGuide>(false);
//         guide->loadStep("77", 0, 7);
//         guide->showRect({200, 40}, 1.2f, 0.6f, true);
//         guide->showJT({200, 60}, 0);
//         add(this, guide, {}, 10001)->beginShow();
//     }
#pragma once
#include "features/newbie_guides/SpeakerPanel.h"

class CCNewBieGuide : public GuideLayer {
public:
    // Pass false if the parent is already scaled to the screen.
    explicit CCNewBieGuide(bool scalesToScreen);
    // True if the screen should now show the guide that begins with this step. Until the player has finished the guide,
    // the result is true once after each login. After he has skipped any of these guides, it is always false.
    static bool takeFirstVisit(const std::string& guideId, int firstStep);

    // Adds a step. Does nothing if the table doesn't contain it.
    void loadStep(const std::string& guideId, int lessonNo, int stepIndex, CCPoint panelPosition = {400, 240},
                  float panelScale = 1);
    void showJT(CCPoint position, float angle);  // shows the arrow
    // With `clickThrough`, the step waits until the player presses the button below the highlight.
    void showCircle(CCPoint position, float scale, bool clickThrough);
    void showRect(CCPoint position, float scaleX, float scaleY, bool clickThrough);
    // Starts the guide. `done` runs after the last step, but not if the player skips the guide.
    void beginShow(Callback<> done = nullptr);

    void hideJT() { m_arrow->setVisible(false); }
    void hideCircle() { m_circle->setVisible(false); }
    void hideRect() { m_rect->setVisible(false); }

private:
    struct Mark {
        bool visible = false;
        CCPoint position{};
        float scaleX = 1, scaleY = 1, angle = 0;
        bool clickThrough = false;
    };
    struct Step {
        std::string talk;
        CCPoint panelPosition;
        float panelScale;
        Mark arrow{}, circle{}, rect{};
    };

    void showStep();
    void advance();
    bool ccTouchBegan(CCTouch* touch) override;
    void highlightPressed() override { advance(); }
    void ignoreCallback();
    void onOk();

    std::string m_key;  // remembers on the device that the player has finished this guide
    std::vector<Step> m_steps;
    size_t m_currentStep = 0;
    Callback<> m_done;
    SpeakerPanel* m_panel;
    CCSprite *m_arrow, *m_nextIndicator, *m_rect, *m_circle;
};
