#include "features/newbie_guides/CCNewBieGuide.h"

#include <set>
#include <utility>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "state/newbie_guides.h"

static const Opens<CCNewBieGuide> NAMELESS{[] {
    auto* guide = make<CCNewBieGuide>(true);
    guide->loadStep("77", 0, 7);
    guide->showRect({200, 40}, 1.2f, 0.6f, true);
    guide->showJT({200, 60}, 0);
    addToScene(guide)->beginShow();
}};

CCNewBieGuide::CCNewBieGuide(bool scalesToScreen) {
    if (scalesToScreen) scaleToScreen(this);
    m_panel = make<SpeakerPanel>(int(G::charInfo.generalId), Callback<CCObject*>(this, &CCNewBieGuide::ignoreCallback));
    addChild(m_panel, 1);
    m_nextIndicator = m_panel->addNextIndicator();
    m_panel->addTalkLabel();
    m_arrow = Guides::addArrow(this, 2);
    m_rect = addSprite(this, "UI/QT012_3.png", {});
    m_circle = addSprite(this, "UI/QT012_2.png", {});
    hideRect();
    hideCircle();
}
// The device stores 1 under this key when the player skips a guide, and under `keyOf` when he finishes that guide.
static constexpr const char* Skipped = "WorldCityFirstPlay";
static std::string keyOf(const std::string& guideId, int firstStep) {
    return Skipped + ("." + guideId) + "." + to_str(firstStep);
}
static std::set<std::string> s_begun;  // the guides that have begun since the last login
static const Until NAMELESS(EachLogin, s_begun);

bool CCNewBieGuide::takeFirstVisit(const std::string& guideId, int firstStep) {
    const std::string key = keyOf(guideId, firstStep);
    G::s_isZozuDariFirstPlay = CCGameSysTools::jniGetValue(Skipped) == 0;
    return G::s_isZozuDariFirstPlay && CCGameSysTools::jniGetValue(key) == 0 && s_begun.insert(key).second;
}

void CCNewBieGuide::loadStep(const std::string& guideId, int lessonNo, int stepIndex, CCPoint panelPosition,
                             float panelScale) {
    if (m_key.empty()) m_key = keyOf(guideId, stepIndex);
    const std::vector<CCXMLData> steps = CCDataTools::getStepXmlInfo(guideId, lessonNo);
    if (size_t(stepIndex) >= steps.size() || !steps[size_t(stepIndex)]) return;
    m_steps.push_back({steps[size_t(stepIndex)].child("Talk").text("TextValue"), panelPosition, panelScale});
}
void CCNewBieGuide::showJT(CCPoint position, float angle) {
    if (!m_steps.empty()) m_steps.back().arrow = {.visible = true, .position = position, .angle = angle};
}
void CCNewBieGuide::showCircle(CCPoint position, float scale, bool clickThrough) {
    if (!m_steps.empty()) m_steps.back().circle = {true, position, scale, scale, 0, clickThrough};
}
void CCNewBieGuide::showRect(CCPoint position, float scaleX, float scaleY, bool clickThrough) {
    if (!m_steps.empty()) m_steps.back().rect = {true, position, scaleX, scaleY, 0, clickThrough};
}

void CCNewBieGuide::beginShow(Callback<> done) {
    m_currentStep = 0;
    if (m_steps.empty()) return;
    showStep();
    m_done = std::move(done);
}

void CCNewBieGuide::showStep() {
    const Step& step = m_steps[m_currentStep];
    for (const auto& [sprite, mark] : {std::pair{m_arrow, step.arrow}, {m_rect, step.rect}, {m_circle, step.circle}}) {
        sprite->setVisible(mark.visible);
        sprite->setPosition(mark.position);
        sprite->setScale(mark.scaleX, mark.scaleY);
        sprite->setRotation(mark.angle);
    }
    m_panel->setPosition(step.panelPosition);
    m_panel->setScale(step.panelScale);
    m_panel->say(step.talk, 0, 1, [this] { m_nextIndicator->setVisible(true); });
}

void CCNewBieGuide::advance() {
    if (m_currentStep + 1 < m_steps.size()) {
        ++m_currentStep;
        return showStep();
    }
    CCGameSysTools::jniSetValue(m_key, 1);
    const Ref<CCNewBieGuide> alive = this;
    m_done();
    removeFromParent();
}

bool CCNewBieGuide::ccTouchBegan(CCTouch* touch) {
    if (Guides::isCovered(this)) return false;
    const bool wasTalking = m_panel->cutShort();
    bool needsHit = false, isHit = false;
    const auto test = [&](const CCSprite* sprite, const Mark& mark) {
        if (!mark.clickThrough) return;
        needsHit = true;
        const CCPoint at = sprite->convertToNodeSpace(touch->getLocation());
        const CCSize size = sprite->getContentSize();
        // With `max`, a highlight that is drawn smaller still reacts to taps on its whole area.
        isHit |= sprite->isVisible() && at.x > 0 && at.y > 0 &&
                 at.x < size.width * std::max(1.f, mark.scaleX * G::scaleX) &&
                 at.y < size.height * std::max(1.f, mark.scaleY * G::scaleY);
    };
    if (!m_steps.empty()) {
        test(m_circle, m_steps[m_currentStep].circle);
        test(m_rect, m_steps[m_currentStep].rect);
    }
    if (isHit) letThrough(touch);
    if (!wasTalking && !needsHit) advance();
    return !isHit;
}

void CCNewBieGuide::ignoreCallback() { Guides::askToSkip({this, &CCNewBieGuide::onOk}); }
void CCNewBieGuide::onOk() {
    const auto log = [] { debugLog("melko set WorldCityFirstPlay:%d", CCGameSysTools::jniGetValue(Skipped)); };
    log();
    CCGameSysTools::jniSetValue(Skipped, 1);
    log();
    G::s_isZozuDariFirstPlay = false;
    removeFromParent();
}
