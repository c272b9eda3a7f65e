// The guide that a screen of the world war puts over itself at the first visit. Only the speech comes from the table;
// what is pointed at is the screen's business, and belongs to the step that was loaded last.
//
//     if (CCNewBieGuide::isFirstVisit()) {
//         auto* guide = make<CCNewBieGuide>(false);
//         guide->loadStep("77", 0, 7);
//         guide->showRect({200, 40}, 1.2f, 0.6f, true);
//         guide->showJT({200, 60}, 0);
//         add(this, guide, {}, 10001)->beginShow();
//     }
#pragma once
#include <source_location>

#include "config/CCXMLData.h"
#include "ui/Widgets.h"

class SpeakerPanel;

class CCNewBieGuide : public CCLayer {
public:
    // It scales itself to the screen unless its parent does.
    explicit CCNewBieGuide(bool scalesToScreen);
    // Whether the player has never been guided through the war on this device.
    static bool isNewcomer();
    // Turns the guides on for a newcomer, for this run alone: they count on one who has no armies yet.
    static void beginFirstVisit();
    // Whether a screen shows its guide now: each place that asks is told so once.
    static bool isFirstVisit(std::source_location place = std::source_location::current());

    // A step that the table lacks is left out.
    void loadStep(const std::string& guideId, int lessonNo, int stepIndex, CCPoint panelPosition = {400, 240},
                  float panelScale = 1);
    void showJT(CCPoint position, float angle);  // the arrow
    // A step with a click-through highlight waits for a tap on it, which also reaches the button below.
    void showCircle(CCPoint position, float scale, bool clickThrough);
    void showRect(CCPoint position, float scaleX, float scaleY, bool clickThrough);
    // `done` follows the last step, but not a skip.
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
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch* touch) override;
    void ignoreCallback();
    void onOk();

    std::vector<Step> m_steps;
    size_t m_currentStep = 0;
    Callback<> m_done;
    SpeakerPanel* m_panel;
    CCSprite *m_arrow, *m_nextIndicator, *m_rect, *m_circle;
};
