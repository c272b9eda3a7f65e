// The part of CCMainCtiyDialog that raises a building, moves the city, and locks it.
#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/city.h"
#include "config/lookups/worldMap.h"
#include "engine/Clock.h"
#include "features/area/CCCityMoveGuideDialog.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/city/CoolDownFee.h"
#include "net/messages/city_life.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/city.h"
#include "state/world.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

// From level 100 on, each upgrade of the main building requires a completed campaign. Returns the key of the text that
// refuses the upgrade, or "" if it is allowed.
static std::string missingCampaign(int level) {
    // The rows are sorted by `below`, and the first row whose bound lies above the level decides.
    // At level 109 the player needs campaign 32, at level 110 campaign 37, and at level 152
    // campaign 60. New rows must keep this order, or an earlier row would hide them.
    static constexpr struct {
        int below, campaign;
        const char* refusal;
    } steps[] = {
        {110, 32, "maincity.dialog.error8"},  {120, 37, "maincity.dialog.error9"},
        {130, 40, "maincity.dialog.error10"}, {140, 46, "maincity.dialog.error11"},
        {150, 52, "maincity.dialog.error12"}, {155, 60, "maincity.dialog.error13"},
        {160, 62, "maincity.dialog.error14"}, {165, 66, "maincity.dialog.error15"},
        {170, 70, "maincity.dialog.error16"}, {175, 74, "maincity.dialog.error17"},
        {180, 79, "maincity.dialog.error18"}, {185, 83, "maincity.dialog.error19"},
        {190, 86, "maincity.dialog.error20"}, {195, 90, "maincity.dialog.error21"},
    };
    for (const auto& [below, campaign, refusal] : steps)
        if (level < below) return G::isPassInstance(campaign) ? "" : refusal;
    // From level 195 on, the configuration names the campaign. A level without an entry there
    // can't be passed, and "error3" tells `menuLvlupCallback` that the main building is at the
    // top.
    const CCXMLData limit = CCDataTools::getLevelLimitInfo(level);
    if (!limit) return "maincity.dialog.error3";
    return G::isPassInstance(limit.number("campaignId")) ? "" : "maincity.dialog." + ("error" + limit.text("level"));
}

// Returns the key of the first reason that applies, or "" if the level may rise. The order decides
// which text the player sees: the city lock comes before the price, and the price before campaigns
// and level limits.
std::string CCMainCtiyDialog::whyNotHigher() const {
    const int level = G::buildingLevel(m_building);
    if (m_building == Building::Main && updateCityLock()) return "maincity.lock.error.text01";
    if (int64_t(G::charInfo.silver) < levelUpCost()) return "maincity.dialog.error5";
    if (m_building == Building::Main) return level < 100 ? "" : missingCampaign(level);
    // A `maxLevel` of 0 means that the building has no limit of its own.
    const int highest = CCDataTools::getGameBuilding(m_building).number("maxLevel");
    // Other buildings can't overtake the main building. With a main level of 20, a building at
    // level 19 may rise, but one at level 20 may not. The main building has returned above,
    // because it would be compared with itself.
    if (level >= G::mainLevel()) return "maincity.dialog.error1";
    return highest != 0 && level >= highest ? "maincity.dialog.error3" : "";
}
bool CCMainCtiyDialog::hasFreeBuilder() const {
    // Only the first `count` entries of the array are in use.
    const auto& [count, builders] = G::buildTime;
    for (size_t i = 0; i < count; ++i)
        if (builders[i].allowed() || builders[i].left() == 0) return true;
    return false;
}

void CCMainCtiyDialog::menuLvlupCallback(CCObject*) {
    constexpr int highestThatMoves = 80;
    if (isAsking(S_2_C_CITY_LVLUP, S_2_C_MOVEIN_RES)) return;  // both requests may change the level or its limit
    if (const std::string reason = whyNotHigher(); !reason.empty()) {
        const bool isAtTheTop = m_building == Building::Main && reason == "maincity.dialog.error3";
        return isAtTheTop ? toast(game_str(reason), Red) : refuse(reason);
    }
    // Below level 100, the area where the city lies limits the main building. From level 100 on,
    // the campaigns in `missingCampaign` take over.
    if (m_building == Building::Main && G::mainLevel() < 100) {
        const int highest = CCDataTools::getCountryMaxLvl(G::charInfo.worldId);
        // At the area's limit, a city up to level 80 gets the offer to move, while a higher one is
        // only refused. With a limit of 80, level 80 leads to the offer. With a limit of 90, level
        // 90 leads to the refusal.
        if (G::mainLevel() >= highest && G::mainLevel() > highestThatMoves) return refuse("maincity.dialog.error2");
        if (G::mainLevel() >= highest) return offerMove(highest);
    }
    // A payment that is still unanswered counts as a free builder. So a second click sends the
    // upgrade after it and doesn't pay again.
    const bool isOnePaidFor = isAsking(S_2_C_DELETE_CD_TIME);
    hasFreeBuilder() || isOnePaidFor ? raise() : freeBuilder();
}
// Returns the number of the busy builder who is free soonest. It costs the least gold to free him.
static uint8_t soonestBuilder() {
    // Among equal times the lowest index wins. With a `count` of 0 the result is 0.
    const auto& [count, builders] = G::buildTime;
    const auto end = builders.begin() + count;
    return uint8_t(std::ranges::min_element(builders.begin(), end, {}, &MarkedCoolDown::left) - builders.begin());
}
// Fixes the builder when the question opens, but works out the price and the need to pay anew
// whenever `payCoolDown` calls the two functions below.
void CCMainCtiyDialog::freeBuilder() {
    const uint8_t builder = soonestBuilder();
    const auto price = [this, builder] {
        if (hasFreeBuilder()) return int64_t(0);  // a builder has become free since the player was asked
        const int64_t gold = CCDataUitls::killCDGold(0, int32_t(G::buildTime.builders[builder].left()));
        // The discount applies to every building except the main one.
        return m_building == Building::Main ? gold : int64_t(G::s_getDiscountedValue(Discount::BuildingCoolDown, gold));
    };
    const auto pay = [this, builder] {
        // If a builder has become free while the box was open, the price is 0 and no request may
        // go out, since there is no waiting time left to end.
        if (!hasFreeBuilder())
            request(Packet_C2S_DeleteCDTime{Packet_C2S_DeleteCDTime::Building, builder}, {S_2_C_DELETE_CD_TIME});
    };
    payCoolDown(this,
                {.notice = CostNotice::BuildingCoolDown,
                 .price = price,
                 .question = "maincity.dialog.error4",
                 .z = 60,
                 .paid = "sysset.notice.text10",
                 .paidAt = {400, 200},
                 .pay = pay,
                 .tooPoor = [this] { refuse("build.panel.error1"); }},
                {this, &CCMainCtiyDialog::raise});
}
void CCMainCtiyDialog::raise() { request(Packet_C2S_CityLvlUp{uint32_t(m_building)}, {S_2_C_CITY_LVLUP}); }

// Offers to move the city to an area that allows a higher level. If the player can't move there yet, opens a guide
// instead.
void CCMainCtiyDialog::offerMove(int tier) {
    // `getNextCityInfos` may return no city. Then the random choice is skipped and the empty entry
    // leads to the guide below.
    const auto cities = CCDataTools::getNextCityInfos(tier);
    const CCXMLData city = cities.empty() ? CCXMLData() : cities[size_t(Chance::below(int(cities.size())))];
    if (!city || !G::isPassInstance(city.number("premiseCampaignId"))) {
        addToScene(make<CCCityMoveGuideDialog>(G::mainLevel()), 60);
        return;
    }
    // Captures only the id by value, because `city` is gone when the player answers.
    offer(game_str("battelfailed.dialog.text45", city.text("name")), "battelfailed.dialog.text46",
          "wifeandson.onekeysendgift.text5", [this, cityId = city.number("ident")] { moveCity(cityId); });
}
// Asks a question in a box without a title.
void CCMainCtiyDialog::offer(const std::string& text, const char* ok, const char* cancel, Callback<> agreed) {
    // The box hangs in the scene and not in this dialog, so it can outlive it. The callbacks
    // passed as `agreed` use `this`, and the weak pointer keeps them from running on a destroyed
    // dialog.
    const CCOKDialog::Agreed whileOpen([popup = Weak<CCNode>(this), agreed] {
        if (popup) agreed();
    });
    addToScene(make<CCOKDialog>(whileOpen, "", game_str(ok), game_str(cancel))->setStr(text), 60);
}
void CCMainCtiyDialog::moveCity(int cityId) {
    const auto moved = [this] {
        // A reply with world 0 means that the move has failed.
        const bool hasMoved = G::moveInRes.worldId != 0;
        m_noticeLayer->showMsg(hasMoved ? "battelfailed.dialog.text47" : "politics.failth",
                               hasMoved ? "0x00ff00" : "0xff0000", {400, 240});
    };
    request(Packet_C2S_AreaMoveCity{G::charInfo.worldId, uint32_t(cityId)}, {S_2_C_MOVEIN_RES}, moved, Quietly);
}

void CCMainCtiyDialog::setMainCityLockUi() {
    // The buttons belong to `m_buttonMenu` and not to the background, so their place is worked out
    // from the background's position. Both share one spot, and `updateMainCityLockTime` shows just
    // one of them.
    const CCPoint at = m_background->getPosition() - middle(m_background) + CCPoint{70, 330};
    const auto addState = [&](const char* stem) {
        auto* item = addTextBtn(m_buttonMenu, {-1, stem, "", at}, {this, &CCMainCtiyDialog::mainCityLockCallback});
        item->setScale(0.7f);
        return item;
    };
    m_lockedStateItem = addState("c351");
    m_unlockedStateItem = addState("c352");
    m_lockLabel = addMultiLineLabel(m_background, "", {200, 20}, {510, 322}, White, AlignLeft, 18);
    // Without this call, both buttons would be visible and the label empty until the timer first
    // fires.
    updateMainCityLockTime();
    schedule(&CCMainCtiyDialog::updateMainCityLockTime, 1);
}
// Carries out a due change locally, without waiting for a message. A `switchTime` of 0 means that
// nothing is pending, and resetting it makes the change happen once. If an unlocked city has a
// `switchTime` of 1000, the first call at server time 1000 or later locks it. `whyNotHigher` calls
// this too, so it needn't wait for the timer.
bool CCMainCtiyDialog::updateCityLock() {
    auto& [isLocked, switchTime] = G::s_mainCityLock;
    if (switchTime && switchTime <= CCDataUitls::serverTime()) {
        isLocked = !isLocked;
        switchTime = 0;
    }
    return isLocked;
}
void CCMainCtiyDialog::updateMainCityLockTime(float) {
    const bool isLocked = updateCityLock();
    // Read this after `updateCityLock`, which may have set it to 0. What remains is a change still
    // to come, so the countdown below starts from a future time.
    const uint32_t switchTime = G::s_mainCityLock.switchTime;
    show(m_lockedStateItem, isLocked);
    show(m_unlockedStateItem, !isLocked);
    if (switchTime) {
        m_lockLabel->setString(game_str(isLocked ? "maincity.lock.text04" : "maincity.lock.text03") + " " +
                               CCDataUitls::getTimeHourStr(int32_t(switchTime - CCDataUitls::serverTime())));
        m_lockLabel->setColor({222, 186, 63});
    } else {
        m_lockLabel->setString(game_str(isLocked ? "maincity.lock.text02" : "maincity.lock.text01"));
        m_lockLabel->setColor(White);
    }
}
// Asks the server to lock the city, or to unlock it. If such a change is already pending, offers to cancel it.
void CCMainCtiyDialog::mainCityLockCallback() {
    // These names refer to the live global state. That is why `callOff` keeps its own copy of the
    // time in `due` and compares it with the state when the player agrees.
    const auto& [isLocked, switchTime] = G::s_mainCityLock;
    if (!switchTime) return switchLock();
    // The pending change may take effect while the box is open. Then there is nothing to cancel.
    const auto callOff = [this, due = switchTime] {
        if (G::s_mainCityLock.switchTime == due) switchLock();
    };
    offer(game_str(isLocked ? "maincity.lock.text05" : "maincity.lock.text06"), "comfirm", "cancel", callOff);
}
// The same message, without any parameter, locks, unlocks or calls off a pending change. What it
// does depends on the current state, so callers must check that first. The reply refreshes the
// display at once instead of at the next tick.
void CCMainCtiyDialog::switchLock() {
    request(
        Packet_C2S_MainCityLock(), {S_2_C_MAIN_CITY_LOCK}, [this] { updateMainCityLockTime(); }, Quietly);
}
