// What the buttons and icons of the overlay do. Most functions get the overlay, and can use it for requests:
// `hud.request(message, {S_2_C_INVESTMENT_INFO}, [] { … }, Quietly)`.
#pragma once

class CCGamePublicWidget;
class CCMenuItem;

namespace Openers {
using Opener = void(CCGamePublicWidget& hud);

// `startListeners` runs when an overlay is created, `startEntryTasks` each time its scene has appeared.
Opener startListeners, startEntryTasks;

// The portrait, the top bar and single buttons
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

// Enter a battle. In most cases, `CCGamePublicWidget::pose` has asked the player before.
Opener enterCityBattle, enterWorldFight, enterWorldBossBattle;

// Request the discounts of the current event, and ask whether there is a questionnaire.
Opener sendGetDiscountActivityInfoPackage, askForQuestionnaire;

// The list of open battles, the entry for the arena ring in it, and dialogs that open when the player returns to a map.
Opener menuOpenedActivityCallback, menuLTCallback, popResStorageDialog;
void openBattleGuide(int type);

// In this edition, the game doesn't call these functions.
Opener shardLoad, waitPeltoEnd, kr_rank_info, menuRIBENCallback;
void menuJpSpecialRewardCallback(CCGamePublicWidget& hud, CCMenuItem* button);
void jpSpecialRewardListener(CCGamePublicWidget& hud, CCMenuItem* button);
}  // namespace Openers
