/*
 * Builds the scene of one campaign in its constructor: the map first, then the overlay, the menu
 * that works on the map, and the layers for connection errors and chat. The kind decides whether
 * the campaign becomes the player's current one, on land or at sea. The static methods choose a
 * number and a kind, and then go through enter(), which creates the scene and makes it the running
 * one.
 */
#include "scenes/CCGameCampainSence.h"

#include <utility>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "engine/CCDirector.h"
#include "engine/CCSprite.h"
#include "features/chat/CCPublicChatLayer.h"
#include "hud/CCGamePublicWidget.h"
#include "login/road/CCSocketErrorLayer.h"
#include "net/messages/character.h"
#include "scenes/campaign/CCGameCampaginMenuLayer.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/CCSeaCityScene.h"

static const Opens<CCGameCampainSence> NAMELESS{[] { CCGameCampainSence::enter(1, CCGameCampainSence::Normal); }};

CCGameCampainSence::CCGameCampainSence(int campaignId, int kind, int openedArmy)
    : m_campaignId(campaignId), m_kind(kind) {
    SpriteFrameCache::shared().addSheet("Image/Campaign/slt.plist");
    isInActivity = kind == Event;
    // Set the current campaign before the map's overlay is built, because the overlay reads its number.
    auto& character = G::charInfo;
    const uint32_t onLand = character.campaignId;
    // Events and elite campaigns leave the current campaign alone. An elite number such as 3 would
    // otherwise be taken for the ordinary campaign 3.
    if (kind != Event && kind != Elite) character.campaignId = uint32_t(campaignId);
    auto* map = make<CCGameCampainLayer>(campaignId, kind, openedArmy, this);
    addChild(map, 0, MapLayer::Tag);
    addChild(make<CCGamePublicWidget>(false), 2, CCGamePublicWidget::Tag);
    // The number of a harbour campaign stands in `campaignId` only while the map and the overlay
    // are built. If the player is in campaign 7 on land and enters 203 at sea, this line stores
    // 203 in `seaCampaignId` and puts 7 back.
    if (kind == Harbour) character.seaCampaignId = std::exchange(character.campaignId, onLand);
    if (kind == Normal || kind == Harbour || kind == Hard) addChild(make<CCGameCampaginMenuLayer>(map));
    addChild(make<CCSocketErrorLayer>());
    addChild(make<CCPublicChatLayer>(false, false), 48, 30);
}
// Resets the flag if this was the campaign of an event. Otherwise leaves it alone: the next scene already exists, and
// may have set it.
CCGameCampainSence::~CCGameCampainSence() {
    if (m_kind == Event) isInActivity = false;
}

void CCGameCampainSence::enter(int campaignId, int kind, int openedArmy) {
    enterScene(make<CCGameCampainSence>(campaignId, kind, openedArmy));
}
void CCGameCampainSence::enterCurrent() {
    const int last = int(G::charInfo.campaignId);
    // A number without an entry in the table falls back to campaign 1.
    const int campaign = CCDataTools::getCampaginCfg(last) ? last : 1;
    enter(campaign, CCDataTools::getCampaginCfg(campaign).number("type") == CampaignType::Hard ? Hard : Normal);
}
// Elite and Event never come out of here, because the number alone doesn't tell them: elite
// campaigns share the numbers 1 to 6 with ordinary ones. A caller who wants those must pass the
// kind himself.
int CCGameCampainSence::kindOf(int campaignId) {
    const int type = CCDataTools::getCampaginCfg(campaignId).number("type");
    return type == CampaignType::AtSea ? Harbour : type == CampaignType::Hard ? Hard : Normal;
}
bool CCGameCampainSence::isAtSea() {
    const CCScene* scene = CCDirector::shared().getRunningScene();
    // A dynamic_cast of null gives null, so the answer is false while no scene is running.
    const auto* campaign = dynamic_cast<const CCGameCampainSence*>(scene);
    return dynamic_cast<const CCSeaCityScene*>(scene) || (campaign && campaign->m_kind == Harbour);
}
