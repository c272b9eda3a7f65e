// Openers of dialogs, and the actions of buttons that only claim a reward.
#include <json/value.h>

#include "features/activities/allActivityDialog.h"
#include "features/activities/CCEveryDayRecharge.h"
#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/chat/CCChatDialog.h"
#include "features/check_in/CCCheckInDialog.h"
#include "features/city/CCBuildingTeamDialog.h"
#include "features/city/CCFindSysDialog.h"
#include "features/handbook/CCHandBookDialogExt.h"
#include "features/lucky_draws/LucyDialDialog.h"
#include "features/lucky_draws/SevenSpinWinDialog.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "features/nation/CCPlunderWarDialog.h"
#include "features/nation/CCPVPBattleDialog.h"
#include "features/profile/CCPlayerInfoDialog.h"
#include "features/profile/CCPlayerOrdersInfoDialog.h"
#include "features/profile/CCSysDialog.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/recharge/month_card/CCMonthCardDialog.h"
#include "features/red_envelopes/RedEnvelope.h"
#include "features/rewards/CCOnlineRewardDialog.h"
#include "features/rewards/CCRewardDialog.h"
#include "features/rewards/CCSevenLoginDialog.h"
#include "features/rewards/CCSignInDialog.h"
#include "features/rewards/CCVipUpLvlInfoDlg.h"
#include "features/shops/vip/CSupperFirstRechargeDialog.h"
#include "features/shops/vip/CVIPPay.h"
#include "features/shops/vip/FirstRechargeDialog.h"
#include "features/target_tasks/TargetTaskDialog.h"
#include "features/team_battle/CCMultiBattleRewardDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/CCOpenedActivityDialog.h"
#include "hud/openers/Openers.h"
#include "net/messages/nation.h"
#include "state/activities.h"
#include "state/overlay.h"
#include "state/plunder.h"
#include "state/team_battle.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

// Many openers ignore the overlay and leave the parameter unnamed, but keep it so that they match
// the type `Opener` and can be used wherever one is expected.
void menuPlayerInfoCallback(Hud) { addToScene(make<CCPlayerInfoDialog>()); }
void menuPlayerOrdersCallback(Hud) { addToScene(make<CCPlayerOrdersInfoDialog>()); }
void menuBuildingDialogCallback(Hud) { addToScene(make<CCBuildingTeamDialog>()); }
void targetCallBack(Hud) { TargetTaskDialog::open(); }
void menuTestCallback(Hud) { addToScene(make<CVIPPay>()); }
void menuChargeCallback(Hud) { CCRechargeManage::recharge({.asksWebForAccount = true}); }
void menuAccCallback(Hud) { addToScene(make<CCSysDialog>()); }
void menuChatCallback(Hud) { addToScene(make<CCChatDialog>(false), 55); }
// Adds the dialog beside the overlay, as a child of the same parent, instead of using
// `addToScene`. The overlay must have a parent at this point, and 50 is the order among the
// parent's children.
void menuFindSysCallback(Hud hud) { hud.getParent()->addChild(make<CCFindSysDialog>(), 50); }
void menuCheckInCallback(Hud) { addToScene(make<CCCheckInDialog>()); }
void menuZaguanCallback(Hud) { addToScene(make<CCPlayJarDialog>()); }
void menuPlunderWarCallback(Hud) { addToScene(make<CCPlunderWarDialog>()); }
void menuTuanZhanCallback(Hud) { addToScene(make<CCPVPBattleDialog>()); }
void menuOpenedActivityCallback(Hud) { addToScene(make<CCOpenedActivityDialog>()); }
void menuMonthCardCallback(Hud) { CCMonthCardDialog::addDialogToScene(); }
void enterHandBookDialog(Hud) { CCHandBookDialogExt::addDialogToScene(); }

void menuFirstPayRewardCallback(Hud) { addToScene(make<FirstRechargeDialog>()); }
void menuSupperFirstPayRewardCallback(Hud) { addToScene(make<CSupperFirstRechargeDialog>()); }
void everyDayRechargeCallback(Hud) { addToScene(make<CCEveryDayRecharge>()); }
void sevenLoginCallback(Hud) { addToScene(make<CCSevenLoginDialog>()); }
void signInCallback(Hud) { addToScene(make<CCSignInDialog>()); }
void menuOnlineRewardExtCallback(Hud) { CCOnlineRewardDialog::addDialogToScene(); }
// The same dialog class serves three kinds of reward, and the argument chooses between them.
// `menuOnlineRewardExtCallback` uses a separate class.
void menuOnceRewardCallback(Hud) { addToScene(make<CCRewardDialog>(CCRewardDialog::Once)); }
void menuOnlineRewardCallback(Hud) { addToScene(make<CCRewardDialog>(CCRewardDialog::Online)); }
void menuOfflineRewardCallback(Hud) { addToScene(make<CCRewardDialog>(CCRewardDialog::Offline)); }

void spinWinCallback(Hud) { addToScene(make<LucyDialDialog>(), 56); }
void sevenSpinWinCallback(Hud) { addToScene(make<SevenSpinWinDialog>(), 56); }
void newSevenSpinWinCallback(Hud) { addToScene(make<NewSevenSpinWinDialog>(), 56); }
// Despite the similar name, this opens a different dialog from `newSevenSpinWinCallback`, though
// at the same height of 56.
void newSevenSpinWinCallback1(Hud) { CCSpecialBattleActivityDialog::addDialogToScene(nullptr, {}, 56); }

void allActivityCallback(Hud) {
    // The flag is cleared when the dialog opens, whether or not the player then claims anything in
    // it.
    G::activityIsCanGet = false;
    allActivityDialog::open();
}
void vipLvlGiftShowCallback(Hud) {
    // Tells the server that the prompt has been seen and clears the local flag without waiting for
    // a reply. The dialog then opens at once.
    send(Packet_C2S_ViewPrompt());
    G::s_isShowVipUPLvl = false;
    addToScene(make<CCVipUpLvlInfoDlg>());
}
// `News` shows the reward when it arrives.
void menuFengshangCallback(Hud hud) { hud.request(Packet_C2S_DrawLargessReward(), {S_2_C_LARGESS_BENIFIT}); }

void menuCrossPlunderBattleRewardCallback(Hud hud) {
    // A reference, so that the reset below reaches the stored reward and not a local copy.
    auto& reward = G::s_crossServerPlunderWarSendWeekReward.reward;
    // The text must be made before the reset. With a stored reward of 500, the message shows 500
    // and the state then holds 0; in the opposite order, the player would read 0.
    hud.tell(game_str("crossplunder.text11", reward), WrappedInBox, 55);
    reward = 0;
    // The claim is sent without waiting for an answer, so the message above shows the amount that
    // the server announced earlier.
    send(Packet_C2S_CrossServerPlunderWarTakeReward());
}
void menuMultiBattleRewardCallback(Hud) {
    // Takes the reward and empties the stored one in a single step. The dialog and the model below
    // work on the local copy, so the reset can't change what they show.
    const auto reward = std::exchange(G::s_crossServerCorpsBattleReward, {});
    Json::Value model;
    // The dialog gets a real boolean: 1 becomes true, and every other value becomes false.
    model["is_leader"] = reward.isLeader == 1;
    model["rank"] = reward.rank;
    model["score"] = reward.score;
    make<CCMultiBattleRewardDialog>()->open(nullptr, model);
    // The reward is claimed as soon as the dialog has been opened, without waiting until the
    // player closes it.
    send(Packet_C2S_CrossServerCorpsBattleReward{Packet_C2S_CrossServerCorpsBattleReward::Take});
}

void menuHaveRedEnvelope(Hud hud) {
    // The layer gets the value that `round` holds after the state has been checked, so the check
    // must come before the layer is made. The -1 is only the value before that.
    int round = -1;
    if (CCDataTools::getRedEnvelopeState(round) == CCDataTools::RedEnvelopeState::Open)
        addToScene(make<RedEnvelopeLayer>(round), 52);
    else
        refuse("redEnvelopeList:text12");
    // Hides the button in both cases. After a refusal, it would otherwise go on offering an
    // envelope that can't be opened.
    show(hud.m_redEnvelopeNoticeButton, false);
}
}  // namespace Openers
