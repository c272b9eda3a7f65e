// Sets the status of each opponent and portal from the player's progress, and shows it on the map.
#include <algorithm>

#include "app/DebugLog.h"
#include "engine/CCAction.h"
#include "features/campaign_battles/npc_team/CCArmyGroupFightDialog.h"
#include "net/messages/events.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/CCGameCampainSence.h"
#include "state/campaign.h"
#include "state/chat.h"
#include "state/event_states.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"
#include "web/CCReourceManager.h"

using Scene = CCGameCampainSence;

static constexpr int BadgeTag = 886;

static bool isGate(const CCXMLData& object) { return object.number("type") == GameCampaginMapInfo::Gate; }
static int statusOf(const CCXMLData& object) { return object.number("passStatus"); }
static void setStatus(const CCXMLData& object, int status) {
    if (object) object.overwrite("passStatus", std::to_string(status));
}

void CCGameCampainLayer::getShowArmyItems() {
    const auto objects = m_info.objects();
    for (const CCXMLData& object : objects) setStatus(object, Locked);
    if (m_mode == Scene::Elite) {
        for (size_t i = 0; i < std::min<size_t>(G::s_eliteInstacenProcess.passed, objects.size()); ++i)
            setStatus(objects[i], Passed);
    } else {
        const std::vector<uint32_t>& passed =
            m_mode == Scene::Event ? static_cast<const std::vector<uint32_t>&>(G::activity_cam_info.passed)
                                   : G::instanceinfo.passed;
        for (const uint32_t id : passed) setStatus(m_info.object(int(id)), Passed);
    }
    // First open the objects that follow a beaten one, and those that follow no other. Then mark those that will open
    // after them.
    const auto follow = [&](int before, int status) {
        for (const CCXMLData& object : objects) {
            const int premise = object.number("premiseObjectId");
            const bool follows = premise ? statusOf(m_info.object(premise)) == before : status == Open;
            if (statusOf(object) == Locked && follows) setStatus(object, status);
        }
    };
    follow(Passed, Open);
    follow(Open, Next);
}

void CCGameCampainLayer::updateCampagin() {
    m_markers->removeAllChildren();
    getShowArmyItems();
    const CCNode* focus = nullptr;
    const CCNode* last = nullptr;
    for (const CCXMLData& object : m_info.objects()) {
        CCNode* button = m_armies->getChildByTag(object.number("ident"));
        if (!button) continue;
        debugLog("NPC %s passStatus=%d", object.text("name").c_str(), statusOf(object));
        showObject(button, object);
        if (!last || isGate(object) || !isGate(m_info.object(last->getTag()))) last = button;
        if (statusOf(object) != Open || isPortal(object)) continue;
        if (!focus) focus = button;
        CCAnimation* animation = numberedFrames("slt_ts_", 8);
        auto* marker = add(m_markers, make<CCSprite>(), button->getPosition() + CCPoint{-3, 70});
        marker->setScale(1.05f);
        marker->runAction(Do::forever(Do::animate(animation, 0.5f)));
    }
    if (!last) return;
    if (std::exchange(m_isFocusPending, false)) centreOn((focus ? focus : last)->getPosition());
}

// On elite maps, no object is a portal, whatever its type.
bool CCGameCampainLayer::isPortal(const CCXMLData& object) const {
    return m_mode != Scene::Elite && object.number("type") == GameCampaginMapInfo::Portal;
}
void CCGameCampainLayer::showObject(CCNode* button, const CCXMLData& object) {
    const int status = statusOf(object);
    button->setVisible(m_mode == Scene::Elite || (status != Locked && !(status == Next && isPortal(object))));
    if (status == Locked) return;
    if (!isPortal(object) || (m_mode == Scene::Event && status == Passed)) showPictures(button, object, status);
    // Put beaten opponents behind the other buttons. Otherwise they could take taps on these buttons.
    m_armies->reorderChild(button, status == Passed && !isPortal(object) ? 0 : 1);
    if (isPortal(object)) return;
    const std::string badge = badgeOf(object, status);
    if (badge.empty()) return;
    button->removeChildByTag(BadgeTag);
    addSpriteFrame(button, badge, middle(button) + CCPoint{-10, 0}, BottomLeft)->setTag(BadgeTag);
}

std::string CCGameCampainLayer::badgeOf(const CCXMLData& object, int status) const {
    constexpr int eventWithBadges = 65;
    const bool isUsual = m_mode == Scene::Normal || m_mode == Scene::Hard;
    if (!isUsual && (m_campaignId != eventWithBadges || m_mode != Scene::Event || status == Next)) return "";
    if (status != Passed) return "FBicon_06.png";
    const bool joinsTavern = !isGate(object) && m_info.troop(object.number("troops")).number("inTavern") != 0;
    return joinsTavern ? "FBicon_08.png" : "FBicon_07.png";
}

// At sea, an opponent's picture shows his status. A boss gets a new picture when the player can attack him, and on
// elite maps another one when he is beaten.
void CCGameCampainLayer::showPictures(CCNode* button, const CCXMLData& object, int status) {
    const auto* item = static_cast<CCMenuItemSprite*>(button);
    auto* normal = static_cast<CCSprite*>(item->getLook(item->Normal));
    auto* selected = static_cast<CCSprite*>(item->getLook(item->Selected));
    if (m_mode == Scene::Harbour) {
        static constexpr Frames passed[] = {{"FBbd10_1.png", "FBbd10_2.png"},
                                            {"FBbd14_1.png", "FBbd14_2.png"},
                                            {"FBbd12_1.png", "FBbd12_2.png"},
                                            {"FBbd18_1.png", "FBbd18_2.png"}};
        static constexpr Frames next{"FBbd09_1.png", "FBbd09_2.png"}, nextGate{"FBbd16_1.png", "FBbd16_2.png"};
        const int type = object.number("type");
        // Set the pictures for `Open`, too. Otherwise a button that was `Next` before would keep its old pictures.
        const Frames frames = status == Passed ? passed[type - 1]
                              : status == Open ? framesOf(type, true)
                              : isGate(object) ? nextGate
                                               : next;
        normal->setDisplayFrame(CCReourceManager::spriteFrameByName(frames.normal));
        selected->setDisplayFrame(CCReourceManager::spriteFrameByName(frames.selected));
    }
    if (status == Next) return;
    const int look = lookOf(object);
    if (look != Boss && look != GreatBoss) return;
    const bool isBeaten = m_mode == Scene::Elite && status == Passed;
    const std::string file =
        std::string(look == Boss ? "Image/MapBg/slt_bb" : "Image/MapBg/slt_boss") + (isBeaten ? "_sw.png" : ".png");
    for (CCSprite* picture : {normal, selected}) CCReourceManager::spriteChangeFile(picture, file);
}

// Opens the dialog with the teams if the player has followed an invitation in the chat.
void CCGameCampainLayer::joinTeam() {
    if (!G::keepInvitation(InvitationTo::CampaignTeam)) return;
    const std::vector<std::string>& link = G::m_chatAutoJoinTeamStr;
    // Drop an invitation to another campaign. The player may have left it before he could join the team there.
    G::m_chatAutoJoinTeam = link.size() >= 5 && std::atoi(link[1].c_str()) == m_campaignId;
    if (!G::m_chatAutoJoinTeam) return;
    G::army = m_info.object(std::atoi(link[4].c_str()));
    addToScene(make<CCArmyGroupFightDialog>(std::atoi(link[1].c_str())));
}
