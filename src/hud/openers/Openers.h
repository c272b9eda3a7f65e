// What the overlay's buttons and icons do: one function for each, with the overlay that it was pressed on. Requests and
// waits are the overlay's: `hud.request(message, {S_2_C_INVESTMENT_INFO}, [] { … }, Quietly)`.
#pragma once

class CCGamePublicWidget;
class CCMenuItem;

namespace Openers {
using Opener = void(CCGamePublicWidget& hud);

// Called when an overlay is built, and when its scene is wholly there: for what it listens to.
Opener startListeners, startEntryTasks;

// The top bar
Opener menuFBDialogCallback, menuPlayerInfoCallback, menuFightForceCallback, menuBuildingDialogCallback,
    menuPlayerOrdersCallback, targetCallBack, menuTestCallback, menuChargeCallback, showMasterInfo, menuHaveRedEnvelope;

// The main menu
Opener menuMainCityCallback, menuFBCallback, menuTaskCallback, menuGeneralCallback, menuEqCallback, menuTechCallback,
    menuChatCallback, menuCropsCallback, menuPoliticsCallback, menuAccCallback, menuAreaCallback, menuWorldCallback,
    menuResourceCallBack, menuHomeCallback;

// The event icons
Opener menuCheckInCallback, menuHaveDailyActivityIcon, menuCJCallback, menuZaguanCallback, menuKjhdCallback,
    menuCityBattleEnter, menuGZCallback, menuFirstPayRewardCallback, menuCamActivityCallback, menuGuoWangzhanCallback,
    menuTuanZhanCallback, menuFengshangCallback, menuOfflineRewardCallback, menuOnlineRewardCallback,
    menuOnceRewardCallback, menuPlunderWarCallback, menuLoginRewardCallback, spinWinCallback, menuCityBattleReward,
    allActivityCallback, superCampaginCallback, menuWarFight, loadTravelRes, loadRiderRes, loadAncientCityRes,
    menuSupperFirstPayRewardCallback, menuFindSysCallback, loadCompetitionRes, loadInvestmentRes, loadEveryStepRes,
    loadSilverInvestmentRes, sevenSpinWinCallback, signInCallback, sevenLoginCallback, everyDayRechargeCallback,
    vipLvlGiftCallback, vipLvlGiftShowCallback, loadTavernRes, loadArenaRes, newSevenSpinWinCallback,
    loadMultiBattleRes, menuMultiBattleRewardCallback, loadCrossPlunderRes, menuCrossPlunderBattleRewardCallback,
    loadCropsBattleGiftRes, enterSkillBookCampaign, newSevenSpinWinCallback1, loadNewEveryStepRes, menuRedEnvelope,
    loadAncientBattleRes, menuGolbaleRewardCallback, menuMonthCardCallback, menuOnlineRewardExtCallback,
    loadPlayerBackRes, loadContinuityPayRes, menuDiscountShopCallback, enterHandBookDialog, gotoQuestionnare;
void menuWarFightReward(CCGamePublicWidget& hud, int kind);

// What the player has agreed to in one of the overlay's boxes
Opener enterCityBattle, enterWorldFight, enterWorldBossBattle;

// The event icons ask for what their rules need.
Opener sendGetDiscountActivityInfoPackage, askForQuestionnaire;

// Others lead there as well.
Opener menuOpenedActivityCallback, menuLTCallback, popResStorageDialog;
void openBattleGuide(int type);

// Buttons and timers of single editions call these.
Opener shardLoad, waitPeltoEnd, kr_rank_info, menuRIBENCallback;
void menuJpSpecialRewardCallback(CCGamePublicWidget& hud, CCMenuItem* button);
void jpSpecialRewardListener(CCGamePublicWidget& hud, CCMenuItem* button);
}  // namespace Openers
