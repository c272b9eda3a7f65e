/*
 * Connects the buttons of the main display to what they open. Most of the functions pass the name
 * of a dialog to `open`, which falls back to the notice if nothing opens under that name. The
 * others have no dialog to name and show the notice directly. None of them uses the display it is
 * given, and apart from what `Openable` does, they keep no state, so they can be called in any
 * order.
 */
#include "hud/openers/Openers.h"

#include "pending/StillToCome.h"
#include "ui/Openable.h"

// Whoever builds one of them takes its line away.
namespace Openers {
using Hud = CCGamePublicWidget&;
// Dialogs are found by name, so this file needs none of their headers. The price is that the
// compiler can't check the names: when one is changed, change it here too, or the button may only
// show the notice.
static void open(const char* dialog) {
    // The result decides about the notice. Ignoring it would leave a tap without any answer when
    // nothing opens.
    if (!Openable::open(dialog)) sayStillToCome();
}

// These three do nothing and say nothing. A notice would be out of place here, as their names
// point to background work and not to a tap by the player.
void startListeners(Hud) {}
void startEntryTasks(Hud) {}
void sendGetDiscountActivityInfoPackage(Hud) {}

// Opens the same dialog as `menuFBCallback` below, so a change to one probably concerns the other.
void menuFBDialogCallback(Hud) { open("CampaginDialog"); }
void menuPlayerInfoCallback(Hud) { open("CCPlayerInfoDialog"); }
void menuFightForceCallback(Hud) { open("CCFightForceDialog"); }
void menuBuildingDialogCallback(Hud) { open("CCBuildingTeamDialog"); }
void menuPlayerOrdersCallback(Hud) { open("CCPlayerOrdersInfoDialog"); }
void targetCallBack(Hud) { open("TargetTaskDialog"); }
void menuTestCallback(Hud) { open("CVIPPay"); }
// Shows the notice directly, as `recharge` does, while `menuTestCallback` does try to open a
// dialog.
void menuChargeCallback(Hud) { sayStillToCome(); }
// The dialog is the one that is registered for tab 71, so it can be reached both by its name and
// by its tab.
void showMasterInfo(Hud) { open("CCMasterStrategyDialog"); }
void menuHaveRedEnvelope(Hud) { open("RedEnvelopeLayer"); }

void menuMainCityCallback(Hud) { sayStillToCome(); }
void menuFBCallback(Hud) { open("CampaginDialog"); }
void menuTaskCallback(Hud) { open("CCMainTaskDialog"); }
void menuGeneralCallback(Hud) { open("CCGeneralDialog"); }
// The dialog behind this name currently shows the notice itself. The player therefore sees the
// notice whether or not the name is found.
void menuEqCallback(Hud) { open("CCIntensifyDialog"); }
void menuTechCallback(Hud) { open("CCTechDialog"); }
void menuChatCallback(Hud) { open("CCChatDialog"); }
void menuCropsCallback(Hud) { open("CCCropsGroupWorldDialog"); }
void menuPoliticsCallback(Hud) { open("CCPoliticsBackLayer"); }
void menuAccCallback(Hud) { open("CCSysDialog"); }
void menuAreaCallback(Hud) { sayStillToCome(); }
void menuWorldCallback(Hud) { sayStillToCome(); }
void menuResourceCallBack(Hud) { sayStillToCome(); }
void menuHomeCallback(Hud) { sayStillToCome(); }

void menuCheckInCallback(Hud) { open("CCCheckInDialog"); }
void menuHaveDailyActivityIcon(Hud) { open("CCDailyMissionIcon"); }
void menuCJCallback(Hud) { open("CCAchievementDialog"); }
void menuZaguanCallback(Hud) { open("CCPlayJarDialog"); }
void menuKjhdCallback(Hud) { sayStillToCome(); }
void menuCityBattleEnter(Hud) { sayStillToCome(); }
void menuGZCallback(Hud) { sayStillToCome(); }
void menuFirstPayRewardCallback(Hud) { open("FirstRechargeDialog"); }
void menuCamActivityCallback(Hud) { sayStillToCome(); }
void menuGuoWangzhanCallback(Hud) { sayStillToCome(); }
void menuTuanZhanCallback(Hud) { open("CCPVPBattleDialog"); }
void menuFengshangCallback(Hud) { sayStillToCome(); }
// This and the next two open the same dialog. Only its name is passed on, so the dialog can't tell
// from this call which of the three buttons was tapped.
void menuOfflineRewardCallback(Hud) { open("CCRewardDialog"); }
void menuOnlineRewardCallback(Hud) { open("CCRewardDialog"); }
void menuOnceRewardCallback(Hud) { open("CCRewardDialog"); }
void menuPlunderWarCallback(Hud) { open("CCPlunderWarDialog"); }
void menuLoginRewardCallback(Hud) { open("CCLoginRewardDialog"); }
void spinWinCallback(Hud) { open("LucyDialDialog"); }
void menuCityBattleReward(Hud) { sayStillToCome(); }
void allActivityCallback(Hud) { open("allActivityDialog"); }
void superCampaginCallback(Hud) { sayStillToCome(); }
void menuWarFight(Hud) { sayStillToCome(); }
void loadTravelRes(Hud) { sayStillToCome(); }
void loadRiderRes(Hud) { open("CRiderLayer"); }
// The number is ignored, so the notice is the same for every reward.
void menuWarFightReward(Hud, int) { sayStillToCome(); }
void loadAncientCityRes(Hud) { open("CCAncientCityDialog"); }
void menuSupperFirstPayRewardCallback(Hud) { open("CSupperFirstRechargeDialog"); }
void menuFindSysCallback(Hud) { open("CCFindSysDialog"); }
void loadCompetitionRes(Hud) { open("CCCompetitionDialog"); }
// Shares its dialog with `loadSilverInvestmentRes`. The call doesn't say which of the two
// investments is meant.
void loadInvestmentRes(Hud) { open("CCInvestmentDialog"); }
void loadEveryStepRes(Hud) { open("CCEveryStep"); }
void loadSilverInvestmentRes(Hud) { open("CCInvestmentDialog"); }
void sevenSpinWinCallback(Hud) { open("SevenSpinWinDialog"); }
void signInCallback(Hud) { open("CCSignInDialog"); }
void sevenLoginCallback(Hud) { open("CCSevenLoginDialog"); }
void everyDayRechargeCallback(Hud) { open("CCEveryDayRecharge"); }
void vipLvlGiftCallback(Hud) { sayStillToCome(); }
void vipLvlGiftShowCallback(Hud) { open("CCVipUpLvlInfoDlg"); }
void loadTavernRes(Hud) { open("CCTarvernDialog"); }
void loadArenaRes(Hud) { open("CCAthleticsDialog"); }
void newSevenSpinWinCallback(Hud) { open("NewSevenSpinWinDialog"); }
void loadMultiBattleRes(Hud) { open("CCMultiBattleDialog"); }
// Opens a dialog that closes itself while it is being set up, so the player is left with its
// notice.
void menuMultiBattleRewardCallback(Hud) { open("CCMultiBattleRewardDialog"); }
void loadCrossPlunderRes(Hud) { open("CCCrossPlunderDialog"); }
void menuCrossPlunderBattleRewardCallback(Hud) { sayStillToCome(); }
void loadCropsBattleGiftRes(Hud) { open("CCCorpsBattlesGiftDialog"); }
void enterSkillBookCampaign(Hud) { sayStillToCome(); }
// Despite its name, it doesn't open the dialog of `newSevenSpinWinCallback` but a different one.
// Keep the two apart when renaming.
void newSevenSpinWinCallback1(Hud) { open("CCSpecialBattleActivityDialog"); }
void loadNewEveryStepRes(Hud) { open("CCNewEveryStep"); }
void menuRedEnvelope(Hud) { open("RedEnvelope"); }
void loadAncientBattleRes(Hud) { open("CCAncientBattleDialog"); }
void menuGolbaleRewardCallback(Hud) { sayStillToCome(); }
void menuMonthCardCallback(Hud) { open("CCMonthCardDialog"); }
// Has a dialog of its own, unlike `menuOnlineRewardCallback`, which opens the shared
// `CCRewardDialog`.
void menuOnlineRewardExtCallback(Hud) { open("CCOnlineRewardDialog"); }
void loadPlayerBackRes(Hud) { open("CCPlayerBackDialog"); }
void loadContinuityPayRes(Hud) { open("CCCumulativeChargeDialog"); }
void menuDiscountShopCallback(Hud) { open("CCDiscountShopDialog"); }
void enterHandBookDialog(Hud) { open("CCHandBookDialogExt"); }
void gotoQuestionnare(Hud) { sayStillToCome(); }

// These four lead to whole areas of the game. They name no dialog, so registering one wouldn't
// change them: each needs a new body.
void recharge(Hud) { sayStillToCome(); }
void enterCityBattle(Hud) { sayStillToCome(); }
void enterWorldFight(Hud) { sayStillToCome(); }
void enterWorldBossBattle(Hud) { sayStillToCome(); }
}  // namespace Openers
