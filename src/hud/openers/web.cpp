// Functions of the overlay (see Openers.h) that use web services, and one that opens the channel's application.
#include "state/web.h"

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "features/newbie_guides/SpeakerPanel.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/Until.h"
#include "state/GameUserData.h"
#include "web/CCGameHttp.h"

using User = GameUserData;

namespace Openers {
using Hud = CCGamePublicWidget&;

static CCGameHttp& http() { return *CCGameHttp::sharedGameHttp(); }

// Asks again whether the questionnaire is still open. If so, opens its web page. If not, its icon disappears.
void gotoQuestionnare(Hud hud) {
    G::s_isGetQuestionnareOpen = 0;
    http().getQuolta_Questionnare(User::s_quoltaId);
    const auto open = [] {
        G::s_isGetQuestionnareOpen = 0;
        if (G::s_isQuestionnareOpen) CCGameSysTools::toPay(Settings::get("questionnaire_page") + User::s_quoltaId);
    };
    hud.when([] { return G::s_isGetQuestionnareOpen == 1; }, open, Quietly);
}
static bool s_isQuestionnaireAsked = false;
static const Until NAMELESS(AnotherRole, s_isQuestionnaireAsked, G::s_isQuestionnareOpen);
static const Until NAMELESS(EachLogin, G::isFirstLoadShareNode);

// Asks a web service whether there is a questionnaire. Does nothing if the player has no account at a publisher's
// service.
void askForQuestionnaire(Hud hud) {
    if (s_isQuestionnaireAsked || User::s_quoltaId.empty()) return;
    hud.when(
        [] {
            return s_isQuestionnaireAsked = s_isQuestionnaireAsked || http().getQuolta_Questionnare(User::s_quoltaId);
        },
        nullptr, Quietly);
}

void shardLoad(Hud hud) {
    if (!G::isFirstLoadShareNode) return;
    const auto ask = [] { return http().shareNode(0); };
    hud.when(
        ask, [] { G::isFirstLoadShareNode = false; }, Quietly);
}

void waitPeltoEnd(Hud hud) {
    const auto isFree = [&hud] { return hud.getParent() && !hud.getParent()->getChildByTag(Guides::Tag); };
    hud.when(
        isFree, [] { http().hanguoRankInfo(); }, Quietly);
}
void kr_rank_info(Hud) { http().getPeltoRank(); }

void menuJpSpecialRewardCallback(Hud hud, CCMenuItem* button) {
    if (button) show(button, false);
    http().getReward();
    const auto tell = [] {
        CCGameHttp::s_getRewardEnd.clear();
        if (CCGameHttp::s_getRewardRequestStatus == 0) toast("獲得：辰星の符");
    };
    hud.when([] { return CCGameHttp::s_getRewardEnd == "true"; }, tell);
}
void jpSpecialRewardListener(Hud, CCMenuItem* button) {
    if (!User::s_isLogined || CCGameHttp::s_requestRewardStatusEnd != "true") return;
    CCGameHttp::s_requestRewardStatusEnd.clear();
    const int status = CCGameHttp::s_rewardStatus;
    if (button) show(button, status == 4 || status == 8);
}
void menuRIBENCallback(Hud) { CCGameSysTools::setInfo("openTralboApp", "__"); }
}  // namespace Openers
