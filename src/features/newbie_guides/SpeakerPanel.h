// Parts that the guides of this folder share: a panel with a speaker and a skip button, and an arrow that points at
// things.
#pragma once
#include "config/CCXMLData.h"
#include "scenes/MapLayer.h"
#include "ui/Overlay.h"
#include "ui/ScreenMedia.h"
#include "ui/WaitsForProgress.h"
#include "ui/Widgets.h"

class SpeakerPanel : public CCNode, public Widgets {
public:
    // At first, the panel is in the middle of the screen. If the table doesn't contain the general, the frame of the
    // portrait stays empty.
    SpeakerPanel(int generalId, Callback<CCObject*> skip, int skipPriority = -128);

    void setSpeaker(const std::string& icon, const std::string& name, ccColor3B color = White);
    // Adds a hand that invites the player to tap. It is hidden at first.
    CCSprite* addNextIndicator();
    void addTalkLabel(float left = 150, float width = 310, ccColor3B color = White);
    // Types the speech on the label. Each step adds about `bytesPerStep` bytes, but never a part of a character. `said`
    // runs at the end.
    void say(const std::string& speech, float secondsPerStep, size_t bytesPerStep = 1, Callback<> said = nullptr);
    // Shows the rest of the speech at once. Call it when the player taps. False if the speech was already complete.
    bool cutShort();

private:
    void talk(float = 0);

    const SheetInUse m_sheet{"UI/XSZYSZ.plist"};
    CCSprite *m_frame, *m_portrait = nullptr;
    CCLabel *m_name, *m_talkLabel = nullptr;
    std::string m_speech;
    size_t m_typed = 0, m_bytesPerStep = 1;
    Callback<> m_said;
};

// The base class of guides that highlight buttons. A tap on a highlight also reaches the button below it, and only
// counts if this button takes the tap (`Notifications::TapTaken`). Otherwise the guide would go on without the player,
// for example while the page still waits for the server and has no buttons yet.
class GuideLayer : public CCLayer {
public:
    GuideLayer();
    void registerWithTouchDispatcher() override;

protected:
    // Call it from `ccTouchBegan`, and return false there, if the touch lies on a highlight.
    void letThrough(const CCTouch* touch);
    // Runs when the highlighted button has taken a tap, but before the button reacts to it.
    virtual void highlightPressed() = 0;
    // Runs after a tap on the highlight if nothing has taken this tap and all others for eight seconds. Otherwise the
    // player would be stuck if he lacks the button, for example because all his armies are fighting.
    virtual void tappedInVain() { highlightPressed(); }

private:
    friend class DragStopper;

    void judgeTap(float);

    double m_letThroughAt = -1;  // when the last touch on a highlight began
    double m_firstTryAt = -1;    // when the first touch on the present highlight began
};

namespace Guides {
// The tag of a guide on its scene. A `CCNewBieGuide` has no tag.
constexpr int Tag = WaitsForProgress::Tag;
constexpr int TouchPriority = -128;

// Returns the map of the running scene, or null if another kind of scene is running.
template <class Scene>
MapLayer* mapOf(int tag = MapLayer::Tag) {
    auto* scene = dynamic_cast<Scene*>(CCDirector::shared().getRunningScene());
    return scene ? findOverlay<MapLayer>(tag, scene) : nullptr;
}
// Returns the highlights of a step, first the rectangles, then the circles.
std::vector<CCXMLData> highlightsOf(const CCXMLData& step);
CCPoint pointOf(const CCXMLData& node, const char* x = "x", const char* y = "y");

// Adds an arrow, which is hidden at first. Its position is that of the arrowhead or, if the arrow is flipped, that of
// the other end.
CCSprite* addArrow(CCNode* guide, int z, float seconds = 0.5f);
void askToSkip(Callback<> agreed);
// True if a dialog lies above the guide, or if the lobby of the cross-server plunder is open. The guide then ignores
// touches.
bool isCovered(const CCNode* guide);
}  // namespace Guides
