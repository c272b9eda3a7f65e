// Openers of scenes, campaigns and the challenge cup.
#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"
#include "features/challenge_cup/CCChallengeCupDialog.h"
#include "features/harem/SeraglioSence.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Openers.h"
#include "hud/openers/Pictures.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "scenes/campaign/CampaginDialog.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/CCMainCtiyScene.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CResourceScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/events.h"
#include "state/general_growth.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

// The overlay is a child of the map's scene, so the type of its parent tells where the player is.
// The cast gives null for another scene, or if there is no parent, and null becomes false. A class
// derived from `Scene` also counts.
template <class Scene>
static bool isAt(Hud hud) {
    return dynamic_cast<Scene*>(hud.getParent());
}

void menuMainCityCallback(Hud hud) {
    // Entering the city again from within it would build a new scene and throw away the present
    // one.
    if (!isAt<CCMainCtiyScene>(hud)) enterScene(make<CCMainCtiyScene>());
}
// Opens the player's own area, even if he last looked at another one. Does nothing if he is on an area map already.
void menuAreaCallback(Hud hud) {
    if (isAt<CAreaScene>(hud)) return;
    CAreaScene::enter(G::charInfo.worldId, G::charInfo.areaPage);
}
void menuWorldCallback(Hud hud) {
    if (isAt<CWorldScene>(hud)) return;
    CWorldScene::enter();
}
void menuResourceCallBack(Hud hud) {
    if (!isAt<CResourceScene>(hud)) CResourceScene::enter(G::charInfo.worldId);
}

void menuHomeCallback(Hud hud) { enterHome(hud); }
void enterHome(Widgets& screen, int page) {
    // Sent before the download and without waiting for the reply, so the data can arrive while the
    // pictures load. The scene may also appear first.
    send(Packet_C2S_MasterLoadAllInfo());
    withPictures(
        screen,
        {"UI/a/a{472_1,472_2,473-475,475_1,475_2,476-481,482_1,482_2,483-485,512,513,536,537}.png",
         "UI/a/a{618,787,804}.png", "UI/a/xtmj.png",
         "Image/ChildTrain/{ax,jyt,childAwake1,childAwake2,tqsb,xlcg,xlsb,zdcg}.plist", "Image/Tech/beautyEnjoy.plist",
         "Image/Horses/xiaoma.plist"},
        [page] {
            // The scene's constructor takes no page, so the page travels through this global
            // variable. It must be set before `make`, in case the scene reads it while being
            // built. The default 0 also overwrites a page left by an earlier visit.
            G::upForceFlag = page;
            enterScene(make<SeraglioSence>());
        },
        SayIt);
}

// Campaigns
static void enterEvent(int32_t campaignId) {
    // Does nothing while the player is already in an activity. `enterTravelBoard` clears this flag
    // before it leaves for its own scene.
    if (!CCGameCampainSence::isInActivity) CCGameCampainSence::enter(campaignId, CCGameCampainSence::Event);
}
// Here `status` serves as the id of the campaign to enter.
void menuCamActivityCallback(Hud) { enterEvent(int32_t(G::camActivity.status)); }
void enterSkillBookCampaign(Hud) { enterEvent(int32_t(G::skillBookCamActivity.status)); }

void superCampaginCallback(Hud hud) { enterSuperCampaign(hud); }
void enterSuperCampaign(Widgets& screen) {
    const auto* campaign = dynamic_cast<CCGameCampainSence*>(CCDirector::shared().getRunningScene());
    // Only an elite campaign refuses. From other kinds of campaign, and from the maps, the dialog
    // opens.
    if (campaign && campaign->m_kind == CCGameCampainSence::Elite)
        screen.tell(game_str("dialog.supercampaign.text36"), OneLine, 55);
    else
        addToScene(make<CCSuperCampaignDialog>(0), 56);
}

// Downloads the pictures for the dialogs of campaigns.
static void withCampaignPictures(Hud hud, Callback<> open, IfMissing ifMissing) {
    withPictures(
        hud, {"UI/a/share_{11,a845,bar,bg,glBg,gonglue,menu1,menu2}.png", "UI/a/share_111.jpg", "UI/a/share{0,1}.png"},
        open, ifMissing);
}
static void openCampaigns() { addToScene(make<CampaginDialog>()); }
void menuFBCallback(Hud hud) { withCampaignPictures(hud, openCampaigns, OpenAnyway); }
// Within a campaign, opens the list of campaigns; elsewhere, goes straight to the current one.
// Without the pictures it does neither, whereas `menuFBCallback` opens the list anyway.
void menuFBDialogCallback(Hud hud) {
    const auto open = [&hud] {
        if (isAt<CCGameCampainSence>(hud)) return openCampaigns();
        CCGameCampainSence::enterCurrent();
    };
    withCampaignPictures(hud, open, StayClosed);
}

// The challenge cup
static void openCup(Hud hud, int mode, int level, const char* refusal) {
    // `level` is the lowest level that may enter: for the throne, 74 is refused and 75 opens the
    // dialog.
    if (G::mainLevel() < level)
        hud.tell(game_str(refusal), OneLine, 60);
    else
        addToScene(make<CCChallengeCupDialog>(mode));
}
void menuGuoWangzhanCallback(Hud hud) { openCup(hud, CCChallengeCupDialog::Throne, 75, "dialog.challenge.error5"); }
void menuLTCallback(Hud hud) { openCup(hud, CCChallengeCupDialog::Ring, 60, "dialog.challenge.error4"); }
}  // namespace Openers
