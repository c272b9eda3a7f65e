/*
 * Defines which event icons exist and under what conditions they appear. Each row of the table in
 * `eventIcons` joins a picture, an opener and a required level with small functions that test the
 * state in `G`. The table itself is constant; changes show up because `EventIcons::refresh` calls
 * these functions again each time. Before that it calls `endEvents`, which turns off some events
 * whose time has run out, so that the tests see the new state.
 */
#include "config/lookups/entries.h"
#include "engine/Json.h"
#include "features/activities/allActivityDialog.h"
#include "features/cup_tournament/Competition.h"
#include "features/recharge/CCRechargeManage.h"
#include "hud/CCOpenedActivityDialog.h"
#include "hud/EventIcons.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/activities.h"
#include "state/Activity.h"
#include "state/arena.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/income_finder.h"
#include "state/lucky_draws.h"
#include "state/mail.h"
#include "state/nation.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/team_battle.h"
#include "state/war_fight.h"
#include "state/web.h"

using namespace Openers;
using namespace Protocol;

namespace {

// For icons that depend on nothing but the level of the main building.
bool always() { return true; }
// For icons that are always hidden.
bool never() { return false; }

// The parameter is the address of a flag, not its value. So each use in the table is a plain
// function without arguments, and it reads the flag anew at every call.
template <auto Flag>
bool isSet() {
    return bool(*Flag);
}
template <auto Event>
bool runs() {
    // An end time of 0 counts as over, and so does one that equals the present second.
    return Event->endTime > CCDataUitls::serverTime();
}
// Some events are open while their status is positive.
template <auto Event>
bool isPositive() {
    // The cast makes an unsigned 4294967295 count as -1, and so as closed.
    return int32_t(Event->status) > 0;
}
template <auto Reward>
bool waits() {
    // A reward id of 0 means that there is nothing to collect.
    return Reward->rewardId != 0;
}
template <auto Reward>
bool isWon() {
    // Here -1 stands for no reward, so a kind of 0 still shows the icon.
    return Reward->kind != -1;
}

bool mayCheckIn() { return G::isHasNewMail || G::vitalityInfo.canCheckIn == 1; }
// Each call flips the light, so the mark blinks at the pace of the refreshes. Only one row may use
// this function: two visible rows would flip it twice per refresh, and each would then always get
// the same value.
bool blink() {
    static bool isLit = false;
    return isLit = !isLit;
}
bool isUsualEdition() { return !G::s_isSpecialVersion; }
bool countriesFight() { return int32_t(G::s_activityCountriesJudegeBattleInfo.endTime) > 0; }
bool kingsFight() { return G::kingCupStatus <= 1; }
bool teamsFight() { return !G::mutiBattleMsgs.empty(); }
bool kingGives() { return G::kingLargess.amount > 0; }
bool campaignIsOpen() {
    // The status is also the id of the campaign. Without an entry in the configuration for it, the
    // icon stays away.
    return isPositive<&G::camActivity>() && CCDataTools::getCampaginCfg(int(G::camActivity.status));
}
bool skillBooksAreOpen() {
    // The type is checked as well as the time, so another kind of event in the same record doesn't
    // show this icon.
    return G::skillBookCamActivity.type == Activity::SkillBooks && runs<&G::skillBookCamActivity>();
}
bool cityRewardWaits() { return G::charInfo.battleReward == 1; }
// The icon stays until the level of the gift has caught up with the VIP level.
bool vipGiftWaits() { return G::charInfo.vipLevel > G::charInfo.levelGift; }
bool armiesAreLeft() { return G::m_mutiNpcAttackInfo.allowed > G::m_mutiNpcAttackInfo.used; }
// Both are needed: a status of -1 hides the icon even if the end time lies ahead.
bool rechargeGoesOn() { return int32_t(G::g_activityContunityPay.status) != -1 && runs<&G::g_activityContunityPay>(); }
// After the sale of month cards has ended, their icon stays as long as the player has a valid card.
bool monthCardsGoOn() {
    return runs<&G::g_activityMonthCard>() || CCRechargeManage::monthCardLeft(1) > 0 ||
           CCRechargeManage::monthCardLeft(2) > 0;
}
bool playerIsBack() { return G::s_backActivityEventInfo.endTime > CCDataUitls::serverTime(); }
bool compensationWaits() { return G::s_globalCompensationInfo.until > CCDataUitls::serverTime(); }
// Either unopened boxes or the separate reward flag is enough to mark the wheel.
bool hasBoxes() { return G::spinRotaryDrawLoad.unopened > 0 || G::isHaveRewardSpinBox; }
bool hasSevenDayBoxes() { return G::g_activityRotaryDrawThirdLoad.unopened > 0; }

bool countriesPlunder() {
    // A war counts from its preparation on, not only while it is fought. One such war is enough.
    return std::ranges::any_of(G::plunderWars, [](const Packet_S2C_PlunderWarStart& war) {
        return war.preparation.left() || war.duration.left();
    });
}
bool arenaIsOpen() {
    // An arena is open while its flag is 0, so one arena without the flag shows the icon.
    return std::ranges::any_of(G::s_athleticsStatus, [](const auto& arena) { return !arena.flag; });
}
bool corpsFight() {
    const auto& battle = G::s_crossServerCorpsOpenStu;
    return battle.type == Activity::TeamBattle && int32_t(battle.status) > 0 && runs<&G::s_crossServerCorpsOpenStu>();
}
// Unlike in most of the tests here, 0 is the value that shows the icon.
bool corpsRewardWaits() { return G::s_crossServerCorpsBattleReward.state == 0; }
bool serversPlunder() { return G::s_crossServerPlunderWarState.isOpen == 1; }
bool plunderRewardWaits() { return G::s_crossServerPlunderWarSendWeekReward.reward != 0; }

// True if the game's calendar has reached the date of the next gift.
bool onceRewardIsDue() {
    const CCXMLData reward = CCDataTools::getOnceReward(int(G::onceReward.rewardId));
    // The pairs compare the year first and the season only within the same year. A gift for season
    // 2 of the year 190 is due in 190/2 and in 191/1, but not in 190/1.
    return G::onceReward.rewardId && reward &&
           std::pair(int(G::gameTime.year), int(G::gameTime.season)) >=
               std::pair(reward.number("year"), reward.number("season"));
}

// The same function feeds the countdown and, through `onlineRewardIsDue`, the mark. So the light
// appears just when the countdown has run out.
int64_t onlineRewardLeft() { return G::onlineReward.wait().left(); }
bool onlineRewardIsDue() { return onlineRewardLeft() == 0; }
int64_t onlineRewardExtLeft() { return G::onlineRewardStatus.left(); }
bool onlineRewardExtIsDue() { return onlineRewardExtLeft() == 0; }
int64_t plunderLeft() {
    const int64_t left = G::s_crossServerPlunderWarGetServerTimer.endTime - CCDataUitls::serverTime();
    // A status other than 0 gives 0, which empties the countdown. `left` may also turn negative
    // after the end; `EventIcons::refresh` treats that like 0.
    return G::s_crossServerPlunderWarStatus.status ? 0 : left;
}
std::string inMinutes(int64_t seconds) { return CCDataUitls::getTimeMiniteStr(int32_t(seconds)); }
std::string inHours(int64_t seconds) { return CCDataUitls::getTimeHourStr(int32_t(seconds)); }

// A timer names the function for the seconds left and the one that writes them as text. The
// countdown for the plunder war also replaces the default font, scale and height.
constexpr EventIcon::Timer untilGift{onlineRewardLeft, inMinutes}, untilExt{onlineRewardExtLeft, inMinutes},
    untilPlunder{plunderLeft, inHours, "fonts/Arial_Yellow.fnt", 0.2f, -7};

// States 0 and 1 are still going on. `endEvents` sets the state to 2 to end a cup.
bool goesOn(const Packet_S2C_CompetitionStatus& cup) { return cup.state <= 1; }
using Competition::isAcrossServers;
bool competitionGoesOn() { return std::ranges::any_of(G::s_competitionStatus, goesOn); }

using Look = EventIcon::Look;
constexpr Frames giftFrames{"96_1.png", "96_2.png"};
// The number after a title's picture is its x position on the button; a second number, where
// given, is its scale.
constexpr Look campaign{"f145", {"f146.png", 28}}, wheel{"f161", "f162.png"}, competition{"f216", "f216.png"};
Look campaignLook() {
    // The picture follows the campaign that is running. A status without its own case gets the
    // same look as the table's row, so a new campaign still has an icon.
    switch (G::camActivity.status) {
        case 65: return {"f149", {"f146.png", 28}};
        case 67: return {"f155", {"f146.png", 28}};
        case 71: return {"f156", {"f146.png", 28}};
        case 73: return {"f163", {"f165.png", 28}};
        case 75: return {"f163", {"f166.png", 28}};
        case 88: return {"f203", {"f203.png", 28}};
        default: return campaign;
    }
}
Look wheelLook() {
    // The same icon serves two kinds of wheel, and the type of the event decides between the
    // pictures. The second kind uses one picture for both states of the button.
    return G::g_activitySpinWin.type == Activity::LuckyWheel ? wheel : Look{{"f201_1.png", "f201_1.png"}, "f201.png"};
}
Look competitionLook() { return isAcrossServers() ? Look{{"f216_3.png", "f216_4.png"}, "f218.png"} : competition; }

template <int Kind>
void takeWarReward(CCGamePublicWidget& hud) {
    menuWarFightReward(hud, Kind);
}

}  // namespace

bool superFirstPayIsOpen() {
    const uint32_t status = G::s_supperFirstPay.status;
    // The status packs two values: the low byte must be 2, and the bit with the value 2 must be
    // set in the byte above. So 0x0202 means taken, but 0x0102 doesn't.
    const bool isTaken = (status & 0xff) == 2 && status >> 8 & 2;
    // The level limit is an upper one and comes from the JSON text of the event: the offer
    // disappears once the main building has grown beyond it.
    return G::s_supperFirstPay.type == Activity::SuperFirstRecharge && !isTaken &&
           G::mainLevel() <= jsonNumber(jsonField(readJson(G::s_supperFirstPayInfo.text.str()), "lvllimit"));
}

// Changes the shared state, not the icons. It must run before the icons are tested, or an event
// that has just ended would stay for one more refresh.
void endEvents() {
    auto& [own, across] = G::s_competitionStatus;
    // Only the end time of the cup that counts at present is checked, but both states are set,
    // because `competitionGoesOn` is true if either cup goes on.
    if ((isAcrossServers() ? across : own).endTime < Competition::now()) own.state = across.state = 2;
    // A negative status ends the shop. With an end time of 0, `runs` is false and its icon
    // disappears.
    if (int32_t(G::s_activityDiscountShop.status) < 0) G::s_activityDiscountShop.endTime = 0;
    // An end time of 0 means that the details haven't arrived yet.
    if (G::mainLevel() > 10 && G::s_travelActivityInfo.endTime && !runs<&G::s_travelActivityInfo>())
        G::g_tavernActivityState = false;
}

// The order of the rows is the order on the screen. Each row holds the look, the opener, the
// required level and the test for showing; after that may follow the test for the light, a timer
// and a function that replaces the look. The first row, for example, appears from level 40 on and
// lights up while `mayCheckIn` is true. `EventIcons` keeps its buttons by index, so rows must not
// move at run time.
std::span<const EventIcon> eventIcons() {
    static constexpr EventIcon icons[] = {
        {{"f101", "f102.png"}, menuCheckInCallback, 40, always, mayCheckIn},
        {{"f230", "f230.png"}, menuHaveDailyActivityIcon, 60, always, blink},
        {{"f135", "f136.png"}, menuCJCallback, 0, always},
        {{"f137", "f138.png"}, menuZaguanCallback, 21, isUsualEdition},
        {{"f159", "f160.png"}, menuKjhdCallback, 160, isUsualEdition},
        {{{"94_1.png", "94_2.png"}, "f173.png"}, menuCityBattleEnter, 81, never},
        {{"f200", "f99.png"}, menuGZCallback, 170, countriesFight},
        {{"f143", "f144.png"}, menuFirstPayRewardCallback, 0, isPositive<&G::s_firstPay>},
        {campaign, menuCamActivityCallback, 20, campaignIsOpen, nullptr, {}, campaignLook},
        {{"f131", "f132.png"}, menuGuoWangzhanCallback, 130, kingsFight},
        {{"f105", "f110.png"}, menuTuanZhanCallback, 20, teamsFight},
        {{"f129", "f130.png"}, menuFengshangCallback, 0, kingGives, always},
        {{giftFrames, "f123.png"}, menuOfflineRewardCallback, 0, waits<&G::offlineReward>, always},
        {{giftFrames, "f122.png"}, menuOnlineRewardCallback, 0, waits<&G::onlineReward>, onlineRewardIsDue, untilGift},
        {{"f121", "f124.png"}, menuOnceRewardCallback, 0, onceRewardIsDue, always},
        {{"f133", "f134.png"}, menuPlunderWarCallback, 20, countriesPlunder},
        {{"f133", "f100.png"}, menuOpenedActivityCallback, 60, CCOpenedActivityDialog::isAnyOpen},
        {{"f139", "f140.png"}, menuLoginRewardCallback, 20, isSet<&G::g_NewLoginActivityState>, always},
        {wheel, spinWinCallback, 20, isSet<&G::spinWinState>, hasBoxes, {}, wheelLook},
        {{"f172", "f173.png"}, menuCityBattleReward, 20, cityRewardWaits, always},
        {{"f176", "f142.png"}, allActivityCallback, 20, allActivityDialog::isAnyOpen, isSet<&G::activityIsCanGet>},
        {{"f177", "f178.png"}, superCampaginCallback, 20, never},
        {{"f184", {"f185.png", 28, 0.9f}}, menuWarFight, 20, never},
        {{"f179", "f180.png"}, loadTravelRes, 60, always},
        {{"f181", "f182.png"}, loadRiderRes, 20, isSet<&G::s_RiderState>, always},
        {{"f193", {"f196.png", 27, 0.9f}}, takeWarReward<1>, 20, isWon<&G::s_worldCityTYReward>, always},
        {{"f193", {"f194.png", 27, 0.9f}}, takeWarReward<0>, 20, isWon<&G::s_worldCityLHReward>, always},
        {{"f193", {"f195.png", 27, 0.9f}}, takeWarReward<2>, 20, isWon<&G::s_worldCitySLReward>, always},
        {{"f199", "f199.png"}, loadAncientCityRes, 20, never},
        {{"f143", "f144.png"}, menuSupperFirstPayRewardCallback, 0, superFirstPayIsOpen},
        {{"f202", "f202.png"}, menuFindSysCallback, 20, G::getInComeFindNeedShow},
        {competition, loadCompetitionRes, 20, competitionGoesOn, nullptr, {}, competitionLook},
        {{"f141", "f141.png"}, loadInvestmentRes, 20, isSet<&G::s_investmentState>, always},
        {{"f204", "f204.png"}, loadEveryStepRes, 20, isSet<&G::s_everyStepState>, always},
        {{"f205", "f205.png"}, loadSilverInvestmentRes, 20, isSet<&G::s_silverInvestmentState>, always},
        {{"f206", "f206.png"}, sevenSpinWinCallback, 20, isSet<&G::g_sevenSpinWinState>, hasSevenDayBoxes},
        {{"f208", "f208.png"}, signInCallback, 20, isSet<&G::g_signInActivityState>},
        {{"f207", "f207.png"}, sevenLoginCallback, 20, never},
        {{"f209", "f209.png"}, everyDayRechargeCallback, 20, isSet<&G::g_everyDayRechargeState>},
        {{"f212", "f212.png"}, vipLvlGiftCallback, 20, vipGiftWaits},
        {{"f211", "f211.png"}, vipLvlGiftShowCallback, 20, isSet<&G::s_isShowVipUPLvl>},
        {{"f210", "f210.png"}, loadTavernRes, 11, always, isSet<&G::g_tavernActivityState>},
        {{"f213", "f213.png"}, loadArenaRes, 50, arenaIsOpen},
        {{"f201", "f217.png"}, newSevenSpinWinCallback, 20, isSet<&G::g_newSevenSpinWinState>, hasSevenDayBoxes},
        {{"f215", "f215.png"}, loadMultiBattleRes, 130, corpsFight},
        {{giftFrames, "f219.png"}, menuMultiBattleRewardCallback, 20, corpsRewardWaits, always},
        {{{"f222_3.png", "f222_4.png"}, "f222.png"}, loadCrossPlunderRes, 80, serversPlunder, nullptr, untilPlunder},
        {{"f172", "f222.png"}, menuCrossPlunderBattleRewardCallback, 20, plunderRewardWaits, always},
        {{"f223", "f223.png"}, loadCropsBattleGiftRes, 40, always, armiesAreLeft},
        {{"f149", "f146.png"}, enterSkillBookCampaign, 20, skillBooksAreOpen},
        {{"f224", "f224.png"}, newSevenSpinWinCallback1, 20, isSet<&G::g_newSevenSpinWinState1>, hasSevenDayBoxes},
        {{"f225", "f225.png"}, loadNewEveryStepRes, 20, isSet<&G::s_newEveryStepState>, always},
        {{"f227", "f227.png"}, menuRedEnvelope, 20, runs<&G::s_activityRedEnvelopeInfo>},
        {{"f226", "f226.png"}, loadAncientBattleRes, 20, never},
        {{"f228", "f228.png"}, menuGolbaleRewardCallback, 20, compensationWaits},
        {{"f229", "f229.png"}, menuMonthCardCallback, 20, monthCardsGoOn},
        {{giftFrames, "f122.png"},
         menuOnlineRewardExtCallback,
         20,
         isSet<&G::s_bOnlineRewardStatus>,
         onlineRewardExtIsDue,
         untilExt},
        {{"f232", "f232.png"}, loadPlayerBackRes, 130, playerIsBack},
        {{"f231", "f231.png"}, loadContinuityPayRes, 20, rechargeGoesOn},
        {{"f233", "f233.png"}, menuDiscountShopCallback, 40, runs<&G::s_activityDiscountShop>},
        {{"f236", "f236.png"}, enterHandBookDialog, 20, always},
        {{"f237", "f237.png"}, gotoQuestionnare, 0, isSet<&G::s_isQuestionnareOpen>},
    };
    // The span only points to the rows, so the array has to be static to outlive this call.
    return icons;
}
