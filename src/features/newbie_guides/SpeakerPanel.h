// What all guides show: somebody who talks on a panel with a skip button, and the arrow that points at things.
#pragma once
#include "config/CCXMLData.h"
#include "scenes/MapLayer.h"
#include "ui/Overlay.h"
#include "ui/ScreenMedia.h"
#include "ui/Widgets.h"

class SpeakerPanel : public CCNode, public Widgets {
public:
    // In the middle of the screen. Without such a general the frame stays empty.
    SpeakerPanel(int generalId, Callback<CCObject*> skip, int skipPriority = -128);

    void setSpeaker(const std::string& icon, const std::string& name, ccColor3B color = White);
    // The hand that invites a tap anywhere. It is hidden at first.
    CCSprite* addNextIndicator();
    void addTalkLabel(float left = 150, float width = 310, ccColor3B color = White);
    // Types a speech on that label, at each step so many bytes and never half a character. `said` follows its end.
    void say(const std::string& speech, float secondsPerStep, size_t bytesPerStep = 1, Callback<> said = nullptr);
    // What a tap does while he talks: the rest of the speech is there at once. False where nothing was left of it.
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

namespace Guides {
constexpr int Tag = 22;  // of the guide that a scene shows
constexpr int TouchPriority = -128;

// The map of the running scene, if that is such a scene.
template <class Scene>
MapLayer* mapOf(int tag = 10) {
    auto* scene = dynamic_cast<Scene*>(CCDirector::shared().getRunningScene());
    return scene ? findOverlay<MapLayer>(tag, scene) : nullptr;
}
// The rectangles of a step, and then its circles.
std::vector<CCXMLData> highlightsOf(const CCXMLData& step);
CCPoint pointOf(const CCXMLData& node, const char* x = "x", const char* y = "y");

// Stands on its tip, and is hidden at first.
CCSprite* addArrow(CCNode* guide, int z, float seconds = 0.5f);
void askToSkip(Callback<> agreed);
// Whether a dialog lies over the guide, and gets all touches. The lobby of the cross-server plunder does wherever it
// lies.
bool isCovered(const CCNode* guide);
}  // namespace Guides
