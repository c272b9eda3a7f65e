/*
 * Shows a campaign's map and starts the fights on it. The constructor prepares the pictures,
 * `build` then creates a button for each usable object and asks the server for the player's
 * progress, and `loadArmy` brings the map to life when a fitting answer arrives. The request, the
 * expected reply and the check of the reply all depend on the mode, so they must be changed
 * together. Buttons are linked to their table rows by tag, which is the row's `ident`.
 */
#include "scenes/campaign/CCGameCampainLayer.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "features/campaign_battles/CCArmyDialog.h"
#include "net/Mark.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "scenes/CCGameCampainSence.h"
#include "scenes/MapPicture.h"
#include "state/campaign.h"
#include "state/event_states.h"
#include "state/events.h"
#include "ui/CCLayerPanZoom.h"
#include "web/CCReourceManager.h"

using namespace Protocol;
using Scene = CCGameCampainSence;

static constexpr int SkillBookCampaign = 147;

static CCSize sizeOf(int campaignId, int mode) {
    // Elite maps and campaigns that belong to a portal use the small size.
    const bool isSmall = mode == Scene::Elite || CCDataTools::getCampaginCfg(campaignId).number("bindObjectId") != 0;
    return isSmall ? CCSize{960, 640} : CCSize{1290, 770};
}
// Tables write "MapBg/border_fort.jpg", but MapPicture needs the name without the folder and the ending.
static std::string pictureOf(const std::string& background) {
    // "MapBg/border_fort.jpg" becomes "MapBg/border_fort" and "jpg", and then "border_fort". A
    // name without an ending, or without exactly one folder, is returned unchanged.
    const auto parts = CCDataTools::mySplitStr(background, ".");
    const auto path = CCDataTools::mySplitStr(parts.empty() ? "" : parts[0], "/");
    return parts.size() > 1 && path.size() == 2 ? path[1] : background;
}

static std::vector<std::string> sheetsOf(int mode) {
    if (mode == Scene::Harbour) return {"Image/Campaign/haizhanFB.plist"};
    if (mode == Scene::Elite) return {"Image/TowerPicture.plist"};
    return {};
}
// The message that says which opponents the player has beaten.
static uint32_t progressReply(int mode) {
    if (mode == Scene::Event) return S_2_C_ACTIVITY_INSTANCE_INFO;
    return mode == Scene::Elite ? S_2_C_ELITE_INSTANCE_PROCESS : S_2_C_INSTANCE_INFO;
}
// True if the progress that has arrived belongs to this map, not to the previous one. Progress in events isn't checked.
// At sea, the progress of any campaign at sea is accepted.
static bool isProgressOn(int campaignId, int mode) {
    if (mode == Scene::Event) return true;
    if (mode == Scene::Elite) return int(G::s_eliteInstacenProcess.layerId) == campaignId;
    return G::instanceinfo.campaignId == (mode == Scene::Harbour ? G::charInfo.seaCampaignId : uint32_t(campaignId));
}

CCGameCampainLayer::CCGameCampainLayer(int campaignId, int mode, int openedArmy, CCScene* scene)
    : MapLayer("Sound/fuben.mp3"),
      m_campaignId(campaignId),
      m_mode(mode),
      m_openedArmy(openedArmy),
      m_size(sizeOf(campaignId, mode)),
      m_info(mode == Scene::Elite ? CCGameEntityManager::getEliteMap(campaignId)
                                  : CCGameEntityManager::getCampaignMap(campaignId)) {
    debugLog("进入副本%d", campaignId);
    m_picture = add(m_map, make<MapPicture>("Image/MapBg", pictureOf(m_info.background()), m_size));
    m_armies = add(m_map, make<MyMenu>(), {}, 2);
    m_markers = add(m_map, make<CCNode>(), {}, 10);

    const bool isDelivered = mode != Scene::Elite && (campaignId == 1 || campaignId == 2);
    m_picture->prepare(isDelivered, scene, sheetsOf(mode), {this, &CCGameCampainLayer::build});
}
void CCGameCampainLayer::build(bool hasPictures) {
    // Without pictures there are no buttons, no request for progress, and the map never becomes
    // ready.
    if (!hasPictures) return;
    m_picture->improve(true);
    // The sheets must be loaded before the buttons are built, since these ask for frames by name.
    for (const std::string& sheet : sheetsOf(m_mode)) CCReourceManager::addSpriteFramesWithFile(sheet);
    for (const CCXMLData& object : m_info.objects()) buildObject(object);

    unfold(m_size, 1.2f);
    G::g_GuideScale = m_map->maxScale();
    m_map->setScale(G::g_GuideScale);
    // Except on elite maps, the objects stay hidden until the server has sent the player's progress.
    const uint32_t reply = progressReply(m_mode);
    // Clear the mark of an earlier reply before waiting and asking. Otherwise an answer meant for
    // another map could end the wait.
    G::s2c_msg[reply] = false;
    when([=, this] { return takeMark(reply) && isProgressOn(m_campaignId, m_mode); }, &CCGameCampainLayer::loadArmy,
         Quietly);
    askForProgress();
    // Ask again if no answer comes. Until then, most maps are empty.
    schedule(&CCGameCampainLayer::askForProgress, 30);
}
void CCGameCampainLayer::scaleCampagin(float scale) {
    m_map->setScale(scale);
    m_map->setPosition(0, 0);
}

static CCPoint placeOf(const CCXMLData& object, int mode, int layer) {
    const auto x = float(object.decimal("x")), y = float(object.decimal("y"));
    // Tables count y downwards from the top, the map upwards from the bottom. For example, x = 100
    // and y = 60 give 149 - 100 = 49 and 770 - 89 = 681.
    if (mode != Scene::Elite) return {x * 1.49f - 100, 770 - y * (89 / 60.f)};
    // Elite maps have their own coordinates for each layer: the first is doubled, the second and
    // third are used as they are, and from the fourth on y is counted from the top.
    if (layer == 1) return {x * 2, y * 2};
    return layer >= 4 ? CCPoint{x + 10, 570 - y} : CCPoint{x, y};
}
// `strength` is 1 to 3 for an ordinary army, and 4 for a gate.
Frames CCGameCampainLayer::framesOf(int strength, bool isAtSea) {
    static constexpr Frames onLand[] = {{"FBicon_03.png", "FBicon_03_2.png"},
                                        {"FBicon_02.png", "FBicon_02_2.png"},
                                        {"FBicon_01.png", "FBicon_01_2.png"},
                                        {"FBicon_04.png", "FBicon_04_2.png"}};
    static constexpr Frames atSea[] = {{"FBbd15_1.png", "FBbd15_2.png"},
                                       {"FBbd13_1.png", "FBbd13_2.png"},
                                       {"FBbd11_1.png", "FBbd11_2.png"},
                                       {"FBbd17_1.png", "FBbd17_2.png"}};
    // `strength` must be 1 to 4, as it picks the row directly. `buildObject` drops other values
    // before it calls this.
    return (isAtSea ? atSea : onLand)[strength - 1];
}
// Turns the icon number into a `Look`. On an event map, icon 7034 gives 4, a `Guard`. In modes
// other than event and elite the result is 0, which is no `Look`.
int CCGameCampainLayer::lookOf(const CCXMLData& object) const {
    if (m_mode == Scene::Event) return object.number("iconId") - 7030;
    return m_mode == Scene::Elite ? object.number("dieIconId") - 9000 : 0;
}

void CCGameCampainLayer::buildObject(const CCXMLData& object) {
    std::string picture, pressedPicture;  // empty if the object uses the picture for its strength
    int strength = object.number("type");
    if (m_mode == Scene::Event || m_mode == Scene::Elite) {
        const int look = lookOf(object);
        if (look == Boss) picture = pressedPicture = "Image/MapBg/slt_bb_2.png";
        if (look == GreatBoss) picture = pressedPicture = "Image/MapBg/slt_boss_2.png";
        // On event maps, a `Guard` (4) gets the pictures for strength 2 and a `Captain` (5) those
        // for 3. Other opponents here count as 1, whatever their type in the table.
        strength = m_mode == Scene::Event && (look == Guard || look == Captain) ? look - 2 : 1;
    } else if (strength == 0) {
        const std::string folder = "Image/MapBg/CamEnter/";
        picture = folder + object.text("icon");
        pressedPicture = folder + object.text("iconclick");
    }
    // An object with neither its own picture nor a known strength gets no button. Code that looks
    // for a button by its tag must expect to find none.
    if (picture.empty() && (strength < 1 || strength > 4)) return;

    const Callback<CCObject*> pressed(this, &CCGameCampainLayer::menuArmyCallback);
    CCMenuItemSprite* button =
        picture.empty()
            ? addTextBtn(m_armies, {0, framesOf(strength, m_mode == Scene::Harbour), "", {}}, pressed)
            : add(m_armies, make<CCMenuItemSprite>(CCReourceManager::spriteWithFile(picture),
                                                   CCReourceManager::spriteWithFile(pressedPicture), pressed));
    button->setTag(object.number("ident"));
    button->setPosition(placeOf(object, m_mode, m_campaignId));
    button->setScale(0.95f);
    button->setVisible(m_mode == Scene::Elite);
}

// Called by the timer, and directly when an answer is wanted at once. The packet for each mode
// must be the one that `progressReply` names the answer to.
void CCGameCampainLayer::askForProgress(float) {
    const auto& event = m_campaignId == SkillBookCampaign ? G::skillBookCamActivity : G::camActivity;
    if (m_mode == Scene::Event)
        send(Packet_C2S_ActivityInstanceInfo{event.type});
    else if (m_mode == Scene::Elite)
        send(Packet_C2S_EliteInstanceEnter{uint32_t(m_campaignId)});
    else
        send(Packet_C2S_EnterInstance{m_mode == Scene::Harbour, uint32_t(m_campaignId)});
}
// Runs once, when the first fitting progress has arrived. `updateCampagin` has to come before the
// loop at the end, because `menuArmyCallback` reads the status that it writes.
void CCGameCampainLayer::loadArmy() {
    unschedule(&CCGameCampainLayer::askForProgress);
    updateCampagin();
    m_isReady = true;
    showEntering();
    joinTeam();
    const auto refresh = [this] {
        // Replies keep coming while the map is open, and one may be about another campaign, so
        // each is checked again.
        if (isProgressOn(m_campaignId, m_mode)) updateCampagin();
    };
    await({progressReply(m_mode)}, refresh, EachTime);
    await({S_2_C_ELITE_INSTANCE_ATTACK}, &CCGameCampainLayer::eliteFought, EachTime);
    await({S_2_C_ADD_PASS_NPCID}, &CCGameCampainLayer::stagePassed, EachTime);
    // Opens the requested army as if the player had tapped it. -1 means that none was requested.
    for (CCNode* button : m_armies->getChildren())
        if (m_openedArmy != -1 && button->getTag() == m_openedArmy) return menuArmyCallback(button);
}

void CCGameCampainLayer::menuArmyCallback(CCObject* button) {
    const CCXMLData object = m_info.object(static_cast<CCNode*>(button)->getTag());
    // The dialog isn't given the opponent, so he must be stored here before it is created. This
    // also happens for taps that open no dialog.
    G::army = object;
    if (isPortal(object)) return Scene::enter(object.number("camId"), Scene::Normal);
    // On elite maps, beaten opponents and those still to come don't react. In the other modes the
    // status isn't checked here.
    if (m_mode == Scene::Elite && object.number("passStatus") != Open) return;

    // On event maps, the dialog needs the campaign number from the server's event data, not the
    // map's own number.
    int campaign = m_campaignId, mode = CCArmyDialog::Normal;
    if (m_mode == Scene::Event) {
        campaign = int(G::activity_cam_info.campaignId);
        if (m_campaignId == SkillBookCampaign) mode = CCArmyDialog::Hard;
    }
    if (m_mode == Scene::Harbour) mode = CCArmyDialog::Harbour;
    if (m_mode == Scene::Hard) mode = CCArmyDialog::Hard;
    if (m_mode == Scene::Elite) mode = CCArmyDialog::Elite;
    // In normal mode, only campaigns 148 to 999 pass on the troop's row. Campaign 147, for
    // example, passes an empty one, while in any other mode the row is looked up whatever the
    // number.
    const bool hasSouls = m_mode != Scene::Normal || (m_campaignId >= 148 && m_campaignId <= 999);
    addToScene(make<CCArmyDialog>(campaign, mode, hasSouls ? m_info.troop(object.number("troops")) : CCXMLData()));
}
