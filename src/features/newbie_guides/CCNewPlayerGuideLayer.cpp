#include "features/newbie_guides/CCNewPlayerGuideLayer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/progress.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/newbie_guides.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/campaign.h"
#include "state/newbie_guides.h"
#include "ui/CCProgress.h"

static const Opens<CCNewPlayerGuideLayer> NAMELESS{
    [] { addToScene(make<CCNewPlayerGuideLayer>(), 1010)->setTag(Guides::Tag); }};

// Special values in `G::tutorialMap`: the key that stores which guide was played last, and the lesson number of a
// finished guide.
static constexpr int LastPlayed = -1, Finished = -1;

template <class Scene>
static bool isReadyOn() {
    const MapLayer* map = Guides::mapOf<Scene>();
    return map && map->m_isReady;
}
static bool isDue(const CCXMLData& guide) {
    enum { ByBuilding = 2, ByScene, ByArmy };
    const int type = guide.number("type");
    if (type == ByBuilding) {
        const auto building = uint32_t(guide.number("buildingType"));
        return isReadyOn<CCMainCtiyScene>() && building < std::size(G::buildings) && G::buildings[building] &&
               G::buildingLevel(building) >= guide.number("level");
    }
    if ((type != ByScene && type != ByArmy) || !isReadyOn<CCGameCampainSence>()) return false;
    return (type == ByScene && guide.number("sceneType") == 3) ||
           (int(G::instanceinfo.campaignId) == guide.number("campaignId") &&
            std::ranges::count(G::instanceinfo.passed, uint32_t(guide.number("npcId"))));
}

CCNewPlayerGuideLayer::CCNewPlayerGuideLayer() {
    scaleToScreen(this);
    const Callback<CCObject*> skip(this, &CCNewPlayerGuideLayer::menuCallback);
    m_panel = add(this, make<SpeakerPanel>(int(G::charInfo.generalId), skip, -256), {400, 240});
    m_panel->setVisible(false);
    m_panel->addTalkLabel(140, 330, Cream);
    m_hintLabel = m_panel->addLabel(m_panel, game_str("newplyer.guide.text1"), {410, 20}, Yellow);
    m_hintLabel->setVisible(false);
    m_arrow = Guides::addArrow(this, 0, 0.3f);
}
void CCNewPlayerGuideLayer::onEnter() {
    CCLayer::onEnter();
    initTourist();
    schedule(&CCNewPlayerGuideLayer::GuideListener, 0.1f);
}
void CCNewPlayerGuideLayer::onExit() {
    enableTouch();
    CCLayer::onExit();
}
void CCNewPlayerGuideLayer::draw() {
    for (const auto& corners : m_outlines) Renderer::shared().outline(corners, {255, 0, 0, 255}, 3);
}

void CCNewPlayerGuideLayer::initTourist() {
    m_clickStep = m_waitLoad = m_stepWaitsForLoad = false;
    m_lessonIdx = 0;
    m_curGuideId = G::tutorialMap.empty() ? 0 : G::tutorialMap[LastPlayed];
    m_curStep = m_curGuideId ? G::tutorialMap[m_curGuideId] : 0;
    debugLog("curGuideId=%d", m_curGuideId);
    debugLog("curStep=%d", m_curStep);
    m_pending = CCDataTools::getNewBieGuides();
    std::erase_if(m_pending, [](const CCXMLData& guide) {
        const auto known = G::tutorialMap.find(guide.number("ident"));
        return guide.number("ident") > 7 || (known != G::tutorialMap.end() && known->second == Finished);
    });
}

void CCNewPlayerGuideLayer::GuideListener(float) {
    if (m_pending.empty()) return removeFromParent();
    if (G::tutorialMap.empty()) return begin(1, 0);
    if (m_curStep == Finished) {
        for (const CCXMLData& guide : m_pending)
            if (isDue(guide)) begin(guide.number("ident"), 0);  // if several guides are due, the last one begins
    } else if (isReadyOn<CCGameCampainSence>() || isReadyOn<CCMainCtiyScene>()) {
        begin(m_curGuideId, m_curStep);
    }
}
void CCNewPlayerGuideLayer::begin(int guide, int lesson) {
    unschedule(&CCNewPlayerGuideLayer::GuideListener);
    m_curGuideId = guide;
    m_lessonIdx = lesson;
    scheduleOnce(&CCNewPlayerGuideLayer::GuideRunBegin, 0.1f);
}
void CCNewPlayerGuideLayer::GuideRunBegin(float) {
    m_stepIdx = 0;
    disableTouch();
    schedule(&CCNewPlayerGuideLayer::GuideRunStep);
}

CCXMLData CCNewPlayerGuideLayer::lesson(int further) const {
    return CCDataTools::getGameGuide(m_curGuideId).childAt("Lesson", m_lessonIdx + further);
}

void CCNewPlayerGuideLayer::GuideRunStep(float) {
    if (CCProgress::isOpen()) return;
    unschedule(&CCNewPlayerGuideLayer::GuideRunStep);
    const CCXMLData step = lesson().childAt("Step", m_stepIdx);
    const std::vector<CCXMLData> records = Guides::highlightsOf(step);
    const bool isMove = !step.text("movedx").empty();
    debugLog("isMove=%d", isMove);
    const bool isTooNarrow = !records.empty() && CCDirector::shared().getWinSize().width < 800;
    if (!step || (isMove && (!moveMap(step) || isTooNarrow))) return removeFromParent();

    m_stepWaitsForLoad = step.text("wait4Load") == "true";
    m_panel->setPosition(step.text("panelmovex").empty() ? CCPoint{400, 240}
                                                         : Guides::pointOf(step, "panelmovex", "panelmovey"));
    m_outlines.clear();
    m_clickStep = false;
    for (const CCXMLData& record : records) addOutline(record, isMove);
    m_arrow->setVisible(m_clickStep);
    if (auto* overlay = CCGamePublicWidget::ofRunningScene()) m_clickStep ? overlay->openMenu() : overlay->closeMenu();

    m_panel->setVisible(true);
    m_hintLabel->setVisible(false);
    m_panel->say(step.child("Talk").text("TextValue"), 0.1f, 3, [this] { m_hintLabel->setVisible(true); });
}

// Moves the map to where the step needs it. False if the step belongs to another scene.
bool CCNewPlayerGuideLayer::moveMap(const CCXMLData& step) {
    const int type = step.number("movetype");
    if (type != 1 && type != 2) return true;
    MapLayer* map = type == 1 ? Guides::mapOf<CCMainCtiyScene>() : Guides::mapOf<CCGameCampainSence>();
    if (map) map->moveCampagin(Guides::pointOf(step, "movedx", "movedy"));
    return map;
}

// Adds the red outline of a highlight. The table gives some highlights in points of the 800×480 layout, and others in
// pixels of the screen.
void CCNewPlayerGuideLayer::addOutline(const CCXMLData& record, bool isMove) {
    const bool isCircle = record.name() == "Circle", isClick = record.text("click") == "true";
    const bool isOfScreen = isMove && (isClick || record.text("fillin") == "true");
    CCPoint at = Guides::pointOf(record);
    CCPoint size = isCircle ? Guides::pointOf(record, "radius", "radius") : Guides::pointOf(record, "width", "height");
    if (isClick || isOfScreen) {
        const CCPoint corner = isCircle ? at - size * 0.5f : at;
        const float x = isMove ? 1 : G::scaleX, y = isMove ? 1 : G::scaleY;
        m_clickRect = {{corner.x * x, corner.y * y}, {size.x * x, size.y * y}};
    }
    if (isOfScreen || record.text("isScale") == "true") {
        at = inDesignPoints(at);
        size = inDesignPoints(size);
    }

    std::vector<CCPoint>& outline = m_outlines.emplace_back();
    if (!isCircle) outline = {at, {at.x, at.y + size.y}, at + size, {at.x + size.x, at.y}};
    for (int segment = 0; isCircle && segment < 100; ++segment) {
        const float angle = float(segment) * std::numbers::pi_v<float> / 50;
        outline.push_back(at + CCPoint{std::cos(angle), std::sin(angle)} * size.x);
    }
    if (!isClick) return;
    m_clickStep = true;
    const bool isFromBelow = record.text("flipx") == "true";
    const float top = at.y + (isCircle ? size.x : size.y), bottom = isCircle ? at.y - size.x : at.y;
    m_arrow->setFlipY(isFromBelow);
    m_arrow->setPosition(isCircle ? at.x : at.x + size.x / 2,
                         isFromBelow ? bottom - m_arrow->getContentSize().height : top);
}

void CCNewPlayerGuideLayer::disableTouch() { TouchDispatcher::shared().addTargeted(this, -129, true); }
void CCNewPlayerGuideLayer::enableTouch() {
    m_arrow->setVisible(false);
    m_outlines.clear();
    TouchDispatcher::shared().remove(this);
}

bool CCNewPlayerGuideLayer::ccTouchBegan(CCTouch* touch) {
    // The next step isn't visible yet, so ignore the tap.
    if (isScheduled(&CCNewPlayerGuideLayer::GuideRunStep)) return true;
    if (m_panel->cutShort()) return true;
    if (m_clickStep && !m_clickRect.contains(touch->getLocation())) return true;
    if (!m_clickStep || !m_stepWaitsForLoad) {
        runStepInfo();
        return !m_clickStep;
    }
    m_panel->setVisible(false);
    m_waitLoad = true;
    enableTouch();
    if (isLastStep() && lesson(1)) {
        report(++m_lessonIdx);
        m_stepIdx = -1;  // `runStepInfo` then begins with step 0
    } else if (isLastStep()) {
        report(Finished);
    }
    return false;
}
void CCNewPlayerGuideLayer::progressClosed() {
    if (!m_waitLoad) return;
    m_waitLoad = false;
    disableTouch();
    runStepInfo();
}

void CCNewPlayerGuideLayer::runStepInfo() {
    if (!lesson().child("Step")) return;
    if (!isLastStep()) {
        ++m_stepIdx;
    } else if (lesson(1)) {
        report(++m_lessonIdx);
        m_stepIdx = 0;
    } else {
        return finish();
    }
    schedule(&CCNewPlayerGuideLayer::GuideRunStep, 0.1f);
}
void CCNewPlayerGuideLayer::menuCallback() {
    if (!m_panel->cutShort()) finish();
}
void CCNewPlayerGuideLayer::finish() {
    report(Finished);
    m_panel->setVisible(false);
    unschedule(&CCNewPlayerGuideLayer::GuideRunStep);
    scheduleOnce(&CCNewPlayerGuideLayer::GuideRunEnd);
}
void CCNewPlayerGuideLayer::GuideRunEnd(float) {
    enableTouch();
    initTourist();
    schedule(&CCNewPlayerGuideLayer::GuideListener, 0.5f);
}

void CCNewPlayerGuideLayer::report(int nextLesson) {
    for (const auto& [key, value] : {std::pair{m_curGuideId, nextLesson}, {LastPlayed, m_curGuideId}}) {
        Protocol::send(Protocol::Packet_C2S_UpdateTutorialStep{uint8_t(key), uint8_t(value)});
        G::tutorialMap[key] = value;
    }
}
