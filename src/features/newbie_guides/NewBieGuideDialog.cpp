#include "features/newbie_guides/NewBieGuideDialog.h"

#include <algorithm>
#include <set>

#include "app/CCGameSysTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/progress.h"
#include "features/newbie_guides/GuideProgress.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/News.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/CCSeaCityScene.h"
#include "scenes/CCSeaTradeSence.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/campaign.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/newbie_guides.h"
#include "ui/CCProgress.h"
#include "ui/Dialog.h"

namespace Guides {
namespace {

constexpr float EveryFrame = 0, Slowly = 0.5f;
// Names of the timers that `poll` starts. A timer for a level of the main building has the level as its name.
enum { OfStart = 1000, OfScene, OfSeaTrade };

// The guides for the levels of the main building. After each, the game waits for the level `next`, unless that is 0.
constexpr struct LevelGuide {
    int level, guide, next;
    bool handsOver;  // true: if the player is already above `level`, wait for `next` instead
    float periodAfterGuide = Slowly, periodWhenPast = Slowly;
} levelGuides[] = {
    {3, 26, 4, true, Slowly, EveryFrame},
    {4, 33, 9, true, Slowly, EveryFrame},
    {9, 12, 10, true},
    {10, 44, 11, false},
    {11, 13, 14, true},
    {14, 14, 16, true, EveryFrame, EveryFrame},
    {16, 27, 20, true},
    {20, 45, 25, false},
    {25, 16, 35, true},
    {35, 19, 40, true},
    {40, 20, 45, true},
    {45, 21, 55, true},
    {55, 22, 60, true},
    {60, 23, 110, true},
    {110, 46, 0, false},
    {120, 17, 0, false},
    {130, Harbour, 0, false},
};

enum RecruitNotice { Stays, Off, On };
constexpr struct ArmyGuide {
    int army, campaign, guide;
    RecruitNotice notice;
    bool opensMenu = false;
} armyGuides[] = {{73, 1, 32, Stays}, {75, 1, 28, Off, true},        {77, 1, 68, On},  {79, 1, 25, Stays},
                  {82, 1, 43, Off},   {83, 1, ToTheWorld, On, true}, {547, 19, 72, On}};

class Poller : public CCNode {
public:
    void start(float period, std::function<bool()> isDone) {
        m_isDone = std::move(isDone);
        m_isRestarted = true;
        schedule(&Poller::tick, period);
    }

private:
    void tick(float) {
        // Only open guides while this scene is running.
        if (getParent()->getParent() != CCDirector::shared().getRunningScene()) return;
        m_isRestarted = false;
        const auto isDone = m_isDone;
        if (isDone() && !m_isRestarted) unschedule(&Poller::tick);
    }

    std::function<bool()> m_isDone;
    bool m_isRestarted = false;
};

void openMenu() {
    if (auto* overlay = CCGamePublicWidget::ofRunningScene()) overlay->openMenu();
}
void switchRecruitNotice(bool on) {
    if (auto* overlay = CCGamePublicWidget::ofRunningScene())
        for (CCNode* part : overlay->getChildren())
            if (auto* news = dynamic_cast<News*>(part)) news->switchRecruitNotice(on);
}
// Records the guide as shown, and opens it. If the table doesn't contain the guide, it is still recorded, and the
// result is false.
bool recordAndOpen(int guide, int stage = 1, int lesson = 0, int step = 0) {
    setStage(guide, stage);
    return NewBieGuideLayer::open(guide, lesson, step);
}
bool isHarbourReady() {
    const MapLayer* harbour = mapOf<CCSeaCityScene>();
    return harbour && harbour->m_isReady;
}

// A lesson may highlight buttons of the map, so it must wait until the player has closed all dialogs. Otherwise its
// highlights would lie on the buttons of a dialog.
bool isMapCovered() {
    return std::ranges::any_of(CCDirector::shared().getRunningScene()->getChildren(), [](const CCNode* child) {
        return child->isVisible() && (dynamic_cast<const Dialog*>(child) || dynamic_cast<const CCProgress*>(child));
    });
}

// False if the player hasn't won the battles that this guide speaks of. Only a campaign's map knows his victories, so
// the result is always true elsewhere.
bool hasWon(int guide) {
    return !mapOf<CCGameCampainSence>() ||
           G::instanceinfo.passed.size() >= size_t(CCDataTools::getGameGuide(guide).number("victories"));
}
// False if the player lacks what the guides before this one should have given him. The device records a lesson before
// the server has answered. So if the connection broke at that moment, the server may never have received the request.
bool isPrepared(int guide) {
    const CCXMLData row = CCDataTools::getGameGuide(guide);
    const auto* army = CCDataTools::getFormationInUse();
    return G::generalList.size() >= size_t(row.number("generals")) &&
           (army ? army->places.size() : 0) >= size_t(row.number("fighters")) && hasWon(guide);
}

const Until NAMELESS(AnotherRole, G::g_vGroupsInfo);
std::set<int> s_repeated;  // the guides to which the main chain has gone back since the last login
const Until NAMELESS(EachLogin, s_repeated);

// `poll` calls the functions whose names end with `Schedule`. They open a guide when it is due, and return true if
// their timer can stop. This one continues the main chain of guides.
bool initSchedule() {
    CCGameSysTools::jniInitValue(MyThread::username, MyThread::SERVER_ID);
    if (G::mainLevel() == 0) return false;                                      // the buildings haven't arrived yet
    if (G::mainLevel() == 1 && chainPlace().guide == 0) setChainPlace({1, 0});  // the first guide of a new player
    // The chain continues after a restart, but only below the level of the next guide. Otherwise an advanced player who
    // never finished the chain would suddenly get the rest of it.
    if (G::mainLevel() < levelGuides[0].level) G::g_vGroupsInfo = CCDataTools::getGroupsInfo("groups1");
    auto [guide, lesson] = chainPlace();
    if (stageOf(guide) != 0 || !isOfChain(guide)) return true;
    const MapLayer* campaign = mapOf<CCGameCampainSence>();
    const bool isLoaded = G::isloadGenerals && G::isloadFormationInfo && (!campaign || campaign->m_isReady);
    if (!isLoaded || isMapCovered() || findOverlay<CCNode>(Tag)) return false;
    if (lesson == 0 && !isPrepared(guide)) {
        // Go back to the guide that should have given the player what he lacks. If he still lacks it after that, go on.
        // Otherwise a server that refuses his requests would bring the same guides again and again.
        int earlier = guide;
        while (!isPrepared(earlier)) --earlier;
        if (s_repeated.insert(earlier).second) {
            while (guide > earlier) setStage(--guide, 0);
            setChainPlace({guide, 0});
        } else if (!hasWon(guide)) {
            return true;
        }
    }
    if (!NewBieGuideLayer::belongsHere(guide, lesson)) return true;
    TouchDispatcher::shared().cancelAll();  // a finger that is still down must not open a dialog under the guide
    openMenu();
    NewBieGuideLayer::open(guide, lesson);
    return true;
}

bool seaMapSchedule() {
    constexpr int afterVoyage = 62;
    if (!isHarbourReady()) return false;
    if (stageOf(Harbour) == 1 && G::mainLevel() > 129)
        recordAndOpen(Harbour, 2, 1);
    else if (stageOf(afterVoyage) == 0 && stageOf(Harbour) == 3)
        recordAndOpen(afterVoyage);
    else
        return false;
    return true;
}
bool seaTradeSchedule() {
    if (stageOf(Harbour) != 2 || !findOverlay<CCNode>(CCSeaTradeSence::MapTag)) return false;
    recordAndOpen(Harbour, 3, 1, 4);
    return true;
}

bool openAtFirstVisit(int guide) {
    if (stageOf(guide) != 0) return false;
    recordAndOpen(guide);
    return true;
}
bool areaSchedule() { return G::mainLevel() <= 3 && openAtFirstVisit(9); }
bool resourceSchedule() { return openAtFirstVisit(29); }
bool worldSchedule() {
    if (G::mainLevel() <= 4 && openAtFirstVisit(11)) return true;
    if (stageOf(ToTheWorld) != 3 || stageOf(ToTheWorldStage) != 1) return false;
    openMenu();
    setStage(ToTheWorldStage, 2);
    NewBieGuideLayer::open(ToTheWorld, 2);
    return true;
}

}  // namespace
}  // namespace Guides

NewBieGuideDialog::NewBieGuideDialog(CCScene* scene) {
    using namespace Guides;
    poll(OfStart, 0.1f, initSchedule);
    CCScene* running = CCDirector::shared().getRunningScene();
    // When the player returns to a map, for example from a battle, the map gets another NewBieGuideDialog. Remove the
    // old one. Otherwise both would open the same lesson.
    if (running && !scene)
        for (CCNode* other : std::vector(running->getChildren()))
            if (dynamic_cast<NewBieGuideDialog*>(other)) other->removeFromParent();
    if (dynamic_cast<CCMainCtiyScene*>(running)) {
        for (const int level : {3, 11, 120, 130}) watchLevel(level, Slowly);
    } else if (dynamic_cast<CCGameCampainSence*>(running)) {
        watchCampaign(Slowly);
    } else if (dynamic_cast<CAreaScene*>(running)) {
        poll(OfScene, Slowly, areaSchedule);
    } else if (dynamic_cast<CWorldScene*>(running)) {
        poll(OfScene, Slowly, worldSchedule);
    } else if (dynamic_cast<CResourceScene*>(running)) {
        poll(OfScene, Slowly, resourceSchedule);
    } else if (dynamic_cast<CCSeaCityScene*>(running) && scene) {
        poll(OfScene, Slowly, seaTradeSchedule);
    } else if (dynamic_cast<CCSeaCityScene*>(running)) {
        constexpr int ofHarbour[] = {Building::NavalSchool, Building::TradingHouse, Building::Shipyard,
                                     Building::SeaAcademy};
        if (std::ranges::all_of(ofHarbour, [](int type) { return G::buildingLevel(type) == 1; }))
            poll(OfScene, Slowly, seaMapSchedule);
        watchSeaTradeLevel(20, Slowly);
    }
}

void NewBieGuideDialog::groups1Step(int guide, int lesson) {
    if (Guides::isOfChain(guide) && NewBieGuideLayer::belongsHere(guide, lesson)) NewBieGuideLayer::open(guide, lesson);
}

void NewBieGuideDialog::poll(int name, float period, std::function<bool()> isDone) {
    if (!getChildByTag(name)) addChild(make<Guides::Poller>(), 0, name);
    static_cast<Guides::Poller*>(getChildByTag(name))->start(period, std::move(isDone));
}
void NewBieGuideDialog::watchLevel(int level, float period) {
    if (level) poll(level, period, [this, level] { return openDueLevelGuide(level); });
}
void NewBieGuideDialog::watchSeaTradeLevel(int level, float period) {
    if (level <= 140) poll(Guides::OfSeaTrade, period, [this, level] { return openDueTradeGuide(level); });
}
void NewBieGuideDialog::watchCampaign(float period) {
    poll(Guides::OfScene, period, [this] { return campainSchedule(); });
}

bool NewBieGuideDialog::openDueLevelGuide(int level) {
    using namespace Guides;
    const LevelGuide& row = *std::ranges::find(levelGuides, level, &LevelGuide::level);
    if (G::mainLevel() > level) {
        if (row.handsOver) watchLevel(row.next, row.periodWhenPast);
        return true;
    }
    if (G::mainLevel() < level || findOverlay<CCNode>(Tag) || stageOf(row.guide) != 0) return false;
    if (!NewBieGuideLayer::open(row.guide)) return false;
    if (level != 4) openMenu();
    setStage(row.guide, 1);
    watchLevel(row.next, row.periodAfterGuide);
    return true;
}

// The trading house has a guide for every 20 levels up to 140. Their ids are 54 to 60.
bool NewBieGuideDialog::openDueTradeGuide(int level) {
    using namespace Guides;
    const int guide = 53 + level / 20, reached = G::buildingLevel(Building::TradingHouse);
    if (reached < level || (reached == level && (stageOf(guide) != 0 || !isHarbourReady()))) return false;
    if (reached > level || recordAndOpen(guide)) watchSeaTradeLevel(level + 20, EveryFrame);
    return true;
}

bool NewBieGuideDialog::campainSchedule() {
    using namespace Guides;
    for (const ArmyGuide& row : armyGuides) {
        if (row.army != G::passNPCId || row.campaign != G::instanceId || stageOf(row.guide) != 0) continue;
        if (row.guide == ToTheWorld && isMapCovered()) return false;
        if (row.notice != Stays) switchRecruitNotice(row.notice == On);
        if (row.opensMenu) openMenu();
        if (recordAndOpen(row.guide)) watchCampaign(EveryFrame);
        return true;
    }
    // Open the first lesson again if the app has ended during it, unless the player has also passed the next campaign.
    // The second one highlights the way to the world map, which opens at level 4.
    const int lesson = stageOf(ToTheWorldStage);
    const bool isDue = lesson == 1 ? G::mainLevel() >= 4 : lesson == 0 && !G::isPassInstance(2);
    if (!isDue || stageOf(ToTheWorld) != lesson + 1 || findOverlay<CCNode>(Tag) || isMapCovered()) return false;
    openMenu();
    NewBieGuideLayer::open(ToTheWorld, lesson);
    return lesson == 1;  // the second lesson follows the first
}
