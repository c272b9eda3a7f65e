#include "hud/PlayerCard.h"

#include <utility>

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "engine/CCProgressBar.h"
#include "hud/CCGamePublicWidget.h"
#include "state/character.h"
#include "state/fightForce.h"
#include "state/general_growth.h"
#include "state/profile.h"
#include "ui/FetchedPictures.h"

PlayerCard::PlayerCard(CCGamePublicWidget& hud) : m_hud(hud) {
    auto* head =
        hud.addButton(hud.m_topMenu, {0, {"f214_1.png", "f214_1.png"}, "", {9, 478}}, Openers::menuPlayerInfoCallback);
    m_experience = add(head, make<CCProgressBar>(makeSprite("UI/f214_2.png"), CCProgressBar::Clockwise), middle(head));
    m_level = addLabel(head, "", middle(head) - CCPoint{0, 15}, {51, 204, 255}, 14);

    auto* force = hud.addButton(hud.m_topMenu, {0, "c308", "", {15, 409}}, Openers::menuFightForceCallback);
    hud.m_topMenu->reorderChild(force, 2);  // draw it above its neighbours
    addSpriteFrame(force, "d924.png", middle(force));
    m_fightForce = addLabel(force, "", middle(force) - CCPoint{0, 11}, Yellow, 20);

    showPortrait();
    showLevel();
}

void PlayerCard::refresh() {
    if (std::exchange(G::s_changeMasterHead, false)) showPortrait();
    if (m_hud.isRunning() && std::exchange(G::s_isNeedShowTip, false)) {
        toast(game_str("playerinfo.masterAttNotice"));
        show(m_hud.m_masterInfoButton, true);
        showLevel();
    }
    if (std::exchange(G::s_isNeedUpdateExp, false)) showLevel();
    m_fightForce->setString(std::to_string(CCDataTools::resetFormationPower()));
}

void PlayerCard::showPortrait() {
    const auto [kind, id] = G::s_sendMasterImg;
    // The lords' portraits 27 to 29 count here for each kind. `portraitEntry` and `CCDataTools::getMasterHead` have
    // other rules on purpose, so don't unify the three.
    const bool isLord = kind > 2 || (id >= 27 && id <= 29);
    const CCXMLData portrait = isLord ? CCDataTools::getMasterHeadById(id) : CCDataTools::getGeneralInfo(id);
    if (!portrait) return;
    discard(m_headSprite);
    m_headSprite = add(this, makeIcon(portrait), {46, 440});
    m_headSprite->setScale(0.57f);
}

void PlayerCard::showLevel() {
    const auto [level, experience] = G::s_loadMasterExp;
    m_level->setString(game_str("playerinfo.accname") + ":" + std::to_string(level));
    const int needed = std::min(2500, 25 * level + 20);
    m_experience->setPercentage(std::min(100.f, float(experience) * 100 / float(needed)));
}
