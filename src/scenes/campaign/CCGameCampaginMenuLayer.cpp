/*
 * Lets the player go from a campaign's map to its neighbours and to its hard or normal twin. Each
 * button carries the target campaign as its tag, and `enter` reads the tag when the button is
 * pressed. The arrows start hidden and without a target, and a check that runs every second fills
 * them in from the tables and the player's unlocked campaigns. The switch to the twin is set up
 * once, in the constructor.
 */
#include "scenes/campaign/CCGameCampaginMenuLayer.h"

#include <algorithm>

#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "scenes/campaign/CCGameCampainLayer.h"
#include "scenes/campaign/CCNextCampaginDialog.h"
#include "scenes/CCGameCampainSence.h"
#include "state/campaign.h"
#include "ui/CDialogButtonWidget.h"

using Scene = CCGameCampainSence;

CCGameCampaginMenuLayer::CCGameCampaginMenuLayer(const CCGameCampainLayer* map) : m_map(map) {
    auto* menu = add(this, make<MyMenuNotPass>());
    const auto addArrow = [&](const char* picture, float y, void (CCGameCampaginMenuLayer::*pressed)(CCObject*)) {
        CCMenuItemSprite* button = addTextBtn(menu, {0, "c73", "", {10, y}}, {this, pressed});
        button->setAnchorPoint(TopLeft);
        addSpriteFrame(button, picture, middle(button));
        show(button, false);
        return button;
    };
    m_previous = addArrow("d360.png", 260, &CCGameCampaginMenuLayer::menuPreCallback);
    m_next = addArrow("d361.png", 195, &CCGameCampaginMenuLayer::menuNextCallback);
    addHardSwitch(menu);
    schedule(&CCGameCampaginMenuLayer::checkCampagin, 1);
    scaleToScreen(this);
}

void CCGameCampaginMenuLayer::addHardSwitch(CCMenu* menu) {
    const int campaign = m_map->m_campaignId;
    // 0 means that there is no twin, and then no button is added. A hard campaign names its normal
    // one as `parentId`. The other way round, the hard one is looked up, but not before
    // `isPassInstance` is true for the normal one. Other modes have no twin.
    int twin = 0;
    if (m_map->m_mode == Scene::Hard) twin = CCDataTools::getCampaginCfg(campaign).number("parentId");
    if (m_map->m_mode == Scene::Normal && G::isPassInstance(campaign))
        twin = CCDataTools::getHardCampagin(campaign).number("ident");
    if (!twin) return;
    const char* caption = m_map->m_mode == Scene::Hard ? "dialog.campass.text9" : "dialog.campass.text10";
    CCMenuItemSprite* button = CDialogButtonWidget::getSCButtonItem({"c235", 3}, game_str(caption), 18, Gold);
    button->setCallback({this, &CCGameCampaginMenuLayer::gotoHardCampaginCallback});
    button->setScale(0.9f);
    button->setTag(twin);
    add(menu, button, {128, 225}, 1);
}

// Runs once a second, because the server may unlock another campaign while the player is on this map.
void CCGameCampaginMenuLayer::checkCampagin(float) {
    // The map sets this in `loadArmy`, after the player's progress has arrived.
    if (!m_map->m_isReady) return;
    const auto& character = G::charInfo;
    // At sea, the current campaign comes from the character's data, not from the number the map
    // was opened with.
    const int campaign = m_map->m_mode == Scene::Harbour ? int(character.seaCampaignId) : m_map->m_campaignId;
    const CCXMLData previous = CCDataTools::getPreCampagins(campaign);
    m_previous->setTag(previous.number("ident"));
    show(m_previous, bool(previous));

    // Start from an empty list on each run. Otherwise the same campaign would be added every
    // second, and the arrow would open the dialog for a choice of one.
    m_nextCampaigns.clear();
    const bool isHard = m_map->m_mode == Scene::Hard;
    for (const CCXMLData& next :
         isHard ? CCDataTools::getNextHardCampagins(campaign) : CCDataTools::getNextCampagins(campaign)) {
        const int id = next.number("ident");
        // Skip campaigns with a `bindObjectId`: the player enters them through a portal.
        if (next.number("bindObjectId") == 0 && std::ranges::find(character.campaigns, id) != character.campaigns.end())
            m_nextCampaigns.push_back(id);
    }
    // The tag matters only when the list has a single entry. With more, `menuNextCallback` opens a
    // dialog instead and ignores it.
    if (!m_nextCampaigns.empty()) m_next->setTag(m_nextCampaigns.back());
    show(m_next, !m_nextCampaigns.empty());
}

static void enter(CCObject* sender, int mode) {
    auto* button = static_cast<CCMenuItem*>(sender);
    // A second tap must not enter the campaign again while the scene changes.
    button->setEnabled(false);
    CCGameCampainSence::enter(button->getTag(), mode);
}
void CCGameCampaginMenuLayer::menuPreCallback(CCObject* button) { enter(button, m_map->m_mode); }
void CCGameCampaginMenuLayer::menuNextCallback(CCObject* button) {
    if (m_nextCampaigns.size() > 1)
        addToScene(make<CCNextCampaginDialog>(m_nextCampaigns, m_map->m_mode));
    else
        enter(button, m_map->m_mode);
}
void CCGameCampaginMenuLayer::gotoHardCampaginCallback(CCObject* button) {
    // The tag already holds the twin, so just the mode has to be flipped.
    enter(button, m_map->m_mode == Scene::Hard ? Scene::Normal : Scene::Hard);
}
