#include "features/newbie_guides/NewBieGuideLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/CCAction.h"
#include "features/newbie_guides/GuideProgress.h"
#include "features/newbie_guides/NewBieGuideDialog.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/CCSeaCityScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/newbie_guides.h"
#include "ui/CDialogButtonWidget.h"

static const Opens<NewBieGuideLayer> NAMELESS{[] { NewBieGuideLayer::open(1); }};

static Weak<CCNode> s_newest;
bool NewBieGuideLayer::open(int guideId, int lessonNo, int startStep) {
    std::vector<CCXMLData> steps = CCDataTools::getStepXmlInfo(std::to_string(guideId), lessonNo);
    if (size_t(startStep) >= steps.size() || !steps[0]) return false;
    s_newest = addToScene(make<NewBieGuideLayer>(std::move(steps), guideId, lessonNo, startStep), 1010);
    s_newest->setTag(Guides::Tag);
    return true;
}
// A guide that has just closed still exists until the end of the frame, and counts as open. Otherwise a dialog could
// open on a map that the guide's last tap is leaving.
bool NewBieGuideLayer::isAnyOpen() { return s_newest && (s_newest->isRunning() || !s_newest->getParent()); }

// Returns the map that a step moves, or null if its scene isn't running. Returns `nullopt` if the step moves no map.
static std::optional<MapLayer*> mapOfType(int type) {
    enum { MainCity = 1, Campaign, World = 4, SeaCity };
    switch (type) {
        case MainCity: return Guides::mapOf<CCMainCtiyScene>();
        case Campaign: return Guides::mapOf<CCGameCampainSence>();
        case World: return Guides::mapOf<CWorldScene>(CWorldScene::MapTag);
        case SeaCity: return Guides::mapOf<CCSeaCityScene>();
    }
    return std::nullopt;
}
bool NewBieGuideLayer::belongsHere(int guideId, int lessonNo) {
    const std::vector<CCXMLData> steps = CCDataTools::getStepXmlInfo(std::to_string(guideId), lessonNo);
    const std::optional<MapLayer*> map = mapOfType(steps.empty() ? 0 : steps[0].number("movetype"));
    return !map || *map;
}

NewBieGuideLayer::NewBieGuideLayer(std::vector<CCXMLData> steps, int guideId, int lessonNo, int startStep)
    : m_steps(std::move(steps)),
      m_guideId(guideId),
      m_lessonNo(lessonNo),
      m_startStep(startStep),
      m_lessonCount(G::lessonSize),
      m_currentStep(startStep) {
    constexpr int adviser = 519;
    scaleToScreen(this);
    m_panel = make<SpeakerPanel>(adviser, Callback<CCObject*>(this, &NewBieGuideLayer::ignoreCallback));
    addChild(m_panel, 1);
    m_nextIndicator = m_panel->addNextIndicator();
    m_panel->addTalkLabel();
    m_arrow = Guides::addArrow(this, 2);
    m_highlights = add(this, make<CCNode>(), {}, 100);
    parseStep();
}

void NewBieGuideLayer::parseStep() {
    if (m_guideId == 7 && m_lessonNo == 2 && m_currentStep == 3) runAnimations();
    const CCXMLData step = m_steps[size_t(m_currentStep)];
    panMap(step);
    if (const CCPoint at = Guides::pointOf(step, "panelmovex", "panelmovey"); at.x != 0 || at.y != 0)
        m_panel->setPosition(at);

    m_highlights->removeAllChildren();
    m_tappable.clear();
    m_arrow->setVisible(false);
    const std::vector<CCXMLData> records = Guides::highlightsOf(step);
    m_tapAnywhere = std::ranges::all_of(records, [](const CCXMLData& record) { return record.text("click").empty(); });
    m_nextIndicator->setVisible(m_tapAnywhere);
    for (const CCXMLData& record : records) drawHighlight(record, !m_tapAnywhere);

    const CCXMLData talk = step.child("Talk");
    if (!talk.text("icon").empty()) m_panel->setSpeaker(talk.text("icon"), talk.text("name"));
    m_panel->say(talk.text("TextValue"), 0.1f);
}

void NewBieGuideLayer::panMap(const CCXMLData& step) {
    MapLayer* map = mapOfType(step.number("movetype")).value_or(nullptr);
    if (!map) return;
    map->stopCentring();
    const float zoom = G::g_GuideScale;
    const CCPoint wanted = Guides::pointOf(step, "movedx", "movedy") * zoom;
    if (Guides::mapOf<CWorldScene>(CWorldScene::MapTag)) return map->moveCampagin(wanted);

    const auto* campaign = dynamic_cast<CCGameCampainLayer*>(map);
    const CCPoint size =
        campaign ? campaign->getLayerSize() * zoom : CCPoint{std::trunc(1920 * zoom), std::trunc(1208 * zoom)};
    const CCSize window = CCDirector::shared().getWinSize();
    const CCPoint to{std::max(wanted.x, window.width - size.x), std::max(wanted.y, window.height - size.y)};
    m_overshoot = to - wanted;
    map->moveCampagin(to);
}

void NewBieGuideLayer::drawHighlight(const CCXMLData& record, bool awaitsTap) {
    const bool isCircle = record.name() == "Circle";
    CCPoint at = Guides::pointOf(record);
    if (!record.text("isscale").empty()) {
        at = at * G::g_GuideScale + (isCircle ? m_overshoot : CCPointZero);
        at = inDesignPoints(at);
    }
    CCSprite* sprite = addSprite(m_highlights, isCircle ? "UI/QT012_2.png" : "UI/QT012_3.png", at);
    if (!isCircle) {
        const CCPoint size = Guides::pointOf(record, "width", "height");
        const CCSize picture = sprite->getContentSize();
        sprite->setScale(size.x / std::max(picture.width, 1.f), size.y / std::max(picture.height, 1.f));
    }
    if (!awaitsTap) return;
    const bool isFromBelow = !record.text("flipy").empty();
    m_arrow->setFlipY(isFromBelow);
    if (record.text("click") != "true") return;
    m_arrow->setPosition(at.x, isFromBelow ? at.y - 150 : at.y);
    m_arrow->setVisible(true);
    m_tappable.push_back(sprite);
}

// Plays a story on the map of a campaign. The map is fitted to the screen, and three armies light up one after the
// other.
void NewBieGuideLayer::runAnimations() {
    m_storySheet.emplace("Image/Anim/xszy_jt.plist");
    if (auto* map = dynamic_cast<CCGameCampainLayer*>(Guides::mapOf<CCGameCampainSence>())) {
        const CCSize window = CCDirector::shared().getWinSize();
        map->stopCentring();
        map->scaleCampagin(std::max(window.width / 1290, window.height / 770));
    }
    CDialogButtonWidget::playAnimal(this, {400, 200}, 19, "XSZY_", 19 * 0.2f, 200);
    float delay = 0;
    for (const auto& [frame, at] :
         {std::pair{"FZ3.png", CCPoint{590, 130}}, {"FZ4.png", {720, 230}}, {"FZ5.png", {720, 400}}}) {
        CCSprite* army = addSpriteFrame(this, frame, at, Middle, 200);
        army->setOpacity(0);
        army->runAction(Do::sequence({Do::wait(delay++), Do::fadeIn(0.5f), Do::fadeOut(0.5f)}));
    }
}

bool NewBieGuideLayer::ccTouchBegan(CCTouch* touch) {
    if (Guides::isCovered(this)) return false;
    if (m_panel->cutShort()) return true;
    const bool isHit = std::ranges::any_of(m_tappable, [touch](const CCSprite* highlight) {
        constexpr float rim = 30;
        const CCPoint at = highlight->convertToNodeSpace(touch->getLocation());
        const CCSize size = highlight->getContentSize();
        return at.x >= 0 && at.y >= 0 && at.x <= size.width - rim && at.y <= size.height - rim;
    });
    if (isHit) {
        panMap(m_steps[size_t(m_currentStep)]);  // the map may have moved since the step began
        letThrough(touch);
    }
    if (m_tapAnywhere) nextStepCallback(false);
    return !isHit;
}

// Ends a whole lesson of the main chain, not only the step: the next step could take the player's general out of the
// formation. The chain continues when the player is back on the map.
void NewBieGuideLayer::tappedInVain() {
    if (!Guides::isOfChain(m_guideId)) return highlightPressed();
    recordLesson();
    addToScene(make<NewBieGuideDialog>(), 1010);
    removeFromParent();
}

void NewBieGuideLayer::nextStepCallback(bool byHighlight) {
    if (size_t(m_currentStep) + 1 >= m_steps.size()) return endLesson(byHighlight);
    ++m_currentStep;
    // The lesson goes on with step 4 when the player is at sea. `seaTradeSchedule` opens it there.
    if (m_guideId == Guides::Harbour && m_lessonNo == 1 && m_startStep == 0 && m_currentStep == 3)
        return removeFromParent();
    parseStep();
    // If the last tap of a lesson only closes a page, record the lesson before this tap. Otherwise the player would
    // have to repeat the lesson after an interruption, and for example hire a second general.
    if (size_t(m_currentStep) + 1 == m_steps.size() && !m_tapAnywhere && !waitsForLoad()) recordLesson();
}

void NewBieGuideLayer::endLesson(bool byHighlight) {
    using namespace Guides;
    const Ref<NewBieGuideLayer> alive = this;
    removeFromParent();
    if (!isLastLesson() && waitsForLoad() && byHighlight) {
        const int stage = stageOf(ToTheWorld);
        if (stage == 1) setStage(ToTheWorldStage, 1);
        if (stage == 1 || stage == 2) setStage(ToTheWorld, stage + 1);
    }
    recordLesson();
    if (!isOfChain(m_guideId) || waitsForLoad()) return;
    const auto [guide, lesson] = chainPlace();
    NewBieGuideDialog::groups1Step(guide, lesson);
}

// Guides outside the main chain were already recorded as shown when they were opened.
void NewBieGuideLayer::recordLesson() {
    using namespace Guides;
    if (!isOfChain(m_guideId) || chainPlace() != Place{m_guideId, m_lessonNo}) return;
    if (isLastLesson()) setStage(m_guideId, 1);
    setChainPlace(isLastLesson() ? Place{m_guideId + 1, 0} : Place{m_guideId, m_lessonNo + 1});
}

void NewBieGuideLayer::ignoreCallback() { Guides::askToSkip({this, &NewBieGuideLayer::onOk}); }
void NewBieGuideLayer::onOk() {
    Guides::skipChain();
    // Mark this guide as finished. Otherwise its second lesson would open again at each visit to a campaign, although
    // the player has skipped it.
    if (m_guideId == Guides::ToTheWorld) {
        Guides::setStage(Guides::ToTheWorld, 3);
        Guides::setStage(Guides::ToTheWorldStage, 2);
    }
    removeFromParent();
}
