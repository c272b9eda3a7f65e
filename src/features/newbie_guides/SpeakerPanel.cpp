#include "features/newbie_guides/SpeakerPanel.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/lastTouch.h"
#include "engine/Notifications.h"
#include "engine/Screen.h"
#include "ui/CCOKDialog.h"
#include "ui/colorOfQuality.h"
#include "ui/Dialog.h"
#include "ui/FrameAnimation.h"

SpeakerPanel::SpeakerPanel(int generalId, Callback<CCObject*> skip, int skipPriority) {
    setContentSize(addSprite(this, "UI/a/a326.png", {}, BottomLeft)->getContentSize());
    setAnchorPoint(Middle);
    setPosition(400, 240);
    auto* menu = add(this, make<CCMenu>(std::initializer_list<CCMenuItem*>{}, skipPriority), {}, 10);
    addTextBtn(menu, {0, "c212", "", middle(this) * 2}, std::move(skip));
    m_frame = addSprite(this, "UI/a/a113.png", {80, 90});
    m_frame->setScale(1.1f);
    m_name = addLabel(this, "", {80, 23});
    if (const CCXMLData general = CCDataTools::getGeneralInfo(generalId))
        setSpeaker(general.text("icon"), general.text("name"), colorOfQuality(general));
}

void SpeakerPanel::setSpeaker(const std::string& icon, const std::string& name, ccColor3B color) {
    discard(m_portrait);
    m_portrait = addPicture(m_frame, "Image/" + icon, {.scale = 0.8f});
    m_name->setString(name);
    m_name->setColor(color);
}

CCSprite* SpeakerPanel::addNextIndicator() {
    CCSprite* hand = addSpriteFrame(this, "QT012_4_01.png", {420, -15}, BottomMiddle, 2);
    hand->setScale(0.8f);
    hand->setVisible(false);
    hand->runAction(Do::forever(Do::sequence({Do::moveBy(0.3f, {-20, 15}), Do::moveBy(0.3f, {20, -15})})));
    return hand;
}

void SpeakerPanel::addTalkLabel(float left, float width, ccColor3B color) {
    m_talkLabel = addMultiLineLabel(this, "", {width, 0}, {left, 140}, color, AlignLeft, 16, TopLeft);
    reorderChild(m_talkLabel, 100);
}
void SpeakerPanel::say(const std::string& speech, float secondsPerStep, size_t bytesPerStep, Callback<> said) {
    m_speech = speech;
    m_typed = 0;
    m_bytesPerStep = bytesPerStep;
    m_said = std::move(said);
    schedule(&SpeakerPanel::talk, secondsPerStep);
    talk();
}
void SpeakerPanel::talk(float) {
    m_typed = std::min(m_typed + m_bytesPerStep, m_speech.size());
    while ((m_speech[m_typed] & 0xc0) == 0x80) ++m_typed;  // don't cut a character in half
    m_talkLabel->setString(m_speech.substr(0, m_typed));
    if (m_typed < m_speech.size()) return;
    unschedule(&SpeakerPanel::talk);
    m_said();
}
bool SpeakerPanel::cutShort() {
    if (!isScheduled(&SpeakerPanel::talk)) return false;
    m_typed = m_speech.size();
    talk();
    return true;
}

// Ends each touch on a highlight that becomes a drag. Otherwise the player could drag the map away from the highlight,
// or slide his finger to a button beside it.
class DragStopper : public CCLayer {
public:
    DragStopper() { setTouchEnabled(true); }
    void registerWithTouchDispatcher() override {
        TouchDispatcher::shared().addTargeted(this, Guides::TouchPriority + 1, false);
    }
    bool ccTouchBegan(CCTouch* touch) override {
        return static_cast<GuideLayer*>(getParent())->m_letThroughAt == touch->beganAt();
    }
    void ccTouchMoved(CCTouch* touch) override {
        if (touch->isDrag()) TouchDispatcher::shared().cancelled(touch->id());
    }
    // The button below the highlight gets the touch after this layer, so wait until the next frame.
    void ccTouchEnded(CCTouch*) override { static_cast<GuideLayer*>(getParent())->scheduleOnce(&GuideLayer::judgeTap); }
};

GuideLayer::GuideLayer() {
    setTouchEnabled(true);
    addChild(make<DragStopper>());
    Notifications::shared().add(this, Notifications::TapTaken, [this] {
        if (m_letThroughAt != touchedAt()) return;
        m_letThroughAt = m_firstTryAt = -1;
        highlightPressed();
    });
}
void GuideLayer::registerWithTouchDispatcher() {
    TouchDispatcher::shared().addTargeted(this, Guides::TouchPriority, true);
}
void GuideLayer::letThrough(const CCTouch* touch) {
    m_letThroughAt = touch->beganAt();
    if (m_firstTryAt < 0) m_firstTryAt = m_letThroughAt;
}
void GuideLayer::judgeTap(float) {
    constexpr double patience = 8;
    if (m_letThroughAt - m_firstTryAt <= patience) return;
    m_letThroughAt = m_firstTryAt = -1;
    tappedInVain();
}

std::vector<CCXMLData> Guides::highlightsOf(const CCXMLData& step) {
    std::vector<CCXMLData> all = step.children("Rect");
    for (const CCXMLData& circle : step.children("Circle")) all.push_back(circle);
    return all;
}
CCPoint Guides::pointOf(const CCXMLData& node, const char* x, const char* y) {
    return {float(node.decimal(x)), float(node.decimal(y))};
}

CCSprite* Guides::addArrow(CCNode* guide, int z, float seconds) {
    CCSprite* arrow = addSpriteFrame(guide, "QT012_1_01.png", {400, 240}, BottomMiddle, z);
    arrow->setVisible(false);
    arrow->runAction(loopFrames("QT012_1_", 13, seconds));
    return arrow;
}

void Guides::askToSkip(Callback<> agreed) {
    addToScene(make<CCOKDialog>([agreed] { agreed(); }, false)->setStr(game_str("NewBieGuideLayer.ignore")), 1011);
}

bool Guides::isCovered(const CCNode* guide) {
    while (guide->getParent()->getParent()) guide = guide->getParent();
    const auto& all = guide->getParent()->getChildren();
    const auto covers = [](const CCNode* above) { return above->isVisible() && dynamic_cast<const Dialog*>(above); };
    return std::any_of(std::ranges::find(all, guide) + 1, all.end(), covers) ||
           Screen::find("CCCrossPlunderDialog").node;
}
