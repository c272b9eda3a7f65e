/*
 * Shows one world city and enables the actions that its state and the player's allow. The
 * constructor builds all rows and buttons hidden, then asks the server; showInfo and showBenefits
 * reveal what fits. Cities with a yield get the gain and abandon buttons, the others get enter,
 * move in and develop. Answers land in globals, and showInfo copies the city's data to m_info,
 * which the later checks read. Because cool-downs run out without a message, followCoolDowns
 * checks the buttons again every tenth of a second.
 */
#include "features/nation/CWorldInfoDialog.h"

#include "app/wholePercent.h"
#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "engine/liesOn.h"
#include "features/legion/Legion.h"
#include "features/nation/CSelectCountryDialog.h"
#include "features/nation/CWorldDevDialog.h"
#include "features/nation/Nation.h"
#include "net/messages/character.h"
#include "scenes/maps/CAreaScene.h"
#include "state/campaign.h"
#include "state/legion.h"
#include "state/PlayerQueries.h"
#include "state/world.h"
#include "ui/CCNoticeLayer.h"
#include "ui/disableUntilAnswered.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

// Opens the dialog on the player's own city. The index must be set first, because the dialog
// copies it to m_cityId while it is being constructed.
static const Opens<CWorldInfoDialog> NAMELESS{[] {
    G::worldIndex = G::charInfo.worldId;
    addToScene(make<CWorldInfoDialog>());
}};

// Both ids have rules of their own in allowMoving. The first can't be developed either, and moving
// into the second without a country leads to the country choice.
static constexpr int FirstWorld = 6, WorldOfChoice = 7;
static int64_t secondsToMove() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::CityMove].left(); }
static int64_t secondsToInvest() { return G::charTimeInfo[Packet_S2C_CharTimeInfo::Investment].left(); }
// Converting a double that doesn't fit into an int is undefined, so values of a billion or more in
// size become 0. NaN fails the comparison and becomes 0 as well. Otherwise the fraction is cut
// off: 99.9 gives 99.
static int wholeOf(double value) { return std::abs(value) < 1e9 ? int(value) : 0; }
static std::string printed(const char* format, double value) {
    char text[64];
    std::snprintf(text, sizeof text, format, value);
    return text;
}

CWorldInfoDialog::CWorldInfoDialog() {
    using Self = CWorldInfoDialog;
    // The position here is the row number that showValues, showYield and tipOfRow rely on. For a
    // city with a yield, showYield renames rows 1 to 3.
    constexpr const char* names[] = {"world.SubordinateForces", "world.cityFeature",     "world.maxLevel",
                                     "world.cityfeature",       "world.moveInCondition", "world.doorStatus",
                                     "world.dev.business",      "world.dev.produce",     "world.dev.military",
                                     "world.dev.prosperity"};
    setTitle(CCDataTools::getWorldName(m_cityId));
    addSprite(this, "UI/a/a165.png", {85, 410}, TopLeft, 1);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        CDialogProPertyWidget& row = m_rows[i];
        row.setSprite("UI/a/a334.png", 20, 140, 50);
        row.setPropertyName(game_str(names[i]));
        row.getPropertyValue()->setColor(i == 0 ? Red : Straw);
        for (CCLabel* label : {row.getPropertyName(), row.getPropertyValue()}) label->setScale(0.8f);
        add(this, row.getSprite(), {125, 388 - 30 * float(i)}, 20 + int(i))->setVisible(false);
    }
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 2);
    const auto addHidden = [&](const char* key, float y, Callback<CCObject*> pressed) {
        CCMenuItem* button = Nation::addCornerButton(menu, {"c47", 3}, key, {583, y}, std::move(pressed));
        show(button, false);
        return button;
    };
    m_enter = addHidden("world.enter", 388, [this] { CAreaScene::enter(m_cityId, 1); });
    m_moveIn = addHidden("world.moveIn", 328, {this, &Self::moveIn});
    m_develop = addHidden("world.develop", 268, [this] { addToScene(make<CWorldDevDialog>(this), 100); });
    m_attack = addHidden("world.attack", 208, {this, &Self::attack});
    // Shares its place with the enter button, as abandon does with move in. They don't collide,
    // because a city shows one set or the other, depending on hasYield.
    m_gain = addHidden("world.resGains", 388, {this, &Self::gain});
    m_abandon = addHidden("world.resAbandon", 328, {this, &Self::abandon});
    m_door = addHidden("world.closeTheDoor", 148, {this, &Self::turnDoor});
    add(this, make<CoolDownLine>("world.dev.coolTime", 70.f, secondsToInvest), {}, 5);
    add(this, make<CoolDownLine>("world.moveIn.coolTime", 50.f, secondsToMove), {}, 7);
    m_notices = add(this, make<CCNoticeLayer>(), {}, 50);
    m_tip = addPicture(this, "UI/a/a406.png", {.at = {{400, 240}}, .z = 100, .placeholder = ""});
    m_tip->setVisible(false);
    m_tipText = addMultiLineLabel(m_tip, "", {400, 0}, {227, 21}, White, AlignCentre, 18);

    await({S_2_C_WORLD_AREA_INFO}, &Self::showInfo, EachTime);
    // For a city without a yield, ignore this message: it is a late answer about a city that the player looked at
    // before.
    if (CCDataTools::hasYield(m_cityId)) await({S_2_C_LOAD_RES_BENEFIT_INFO}, &Self::showBenefits, EachTime);
    // Comes after the callbacks for both answers are in place.
    askForAll();
    await({S_2_C_INVEST_RES}, &Self::developed, EachTime);
    schedule(&Self::followCoolDowns, 0.1f);
}

void CWorldInfoDialog::askForAll() {
    request(Packet_C2S_WorldAreaInfo{uint32_t(m_cityId)}, {S_2_C_WORLD_AREA_INFO});
    if (CCDataTools::hasYield(m_cityId))
        request(Packet_C2S_LoadResBenefitInfo{uint32_t(m_cityId)}, {S_2_C_LOAD_RES_BENEFIT_INFO});
}
// The test for being in a legion matters: a city that nobody holds has legion id 0, which could
// otherwise match a player without a legion.
bool CWorldInfoDialog::isHeldByOwnLegion() const { return isInLegion() && m_info.legionId == G::charInfo.legionId; }
// Shows the server's data about the city. Ignores a late answer about a city that the player looked at before.
void CWorldInfoDialog::showInfo() {
    if (G::worldAreaInfo.worldId != m_cityId) return;
    // Keeps a copy, because the global may be overwritten by an answer about another city.
    m_info = G::worldAreaInfo;
    const CCXMLData city = CCDataTools::getWorldItem(m_cityId);
    // A city with a yield shows three rows here; showBenefits decides about the fourth, row 3.
    for (size_t i = 0; i < m_rows.size(); ++i)
        m_rows[i].getSprite()->setVisible(i < 3 || !CCDataTools::hasYield(m_cityId));
    // Without a holder's name, falls back to the country type that the configuration gives the
    // city at the start.
    m_rows[0].setPropertyValue(m_info.name.length ? m_info.name.str()
                                                  : CCDataTools::getCountryType(city.number("initCountryType")));
    // Battle and door are for legion officers, in cities that belong to no country and whose
    // country maximum level is above 20. A legion can't attack a city that it already holds, but
    // it can turn that city's door if the city has no yield.
    if (Legion::isOfficer() && CCDataTools::getCountryId(m_cityId) == 0 &&
        CCDataTools::getCountryMaxLvl(m_cityId) > 20) {
        m_attack->setVisible(true);
        m_attack->setEnabled(!isHeldByOwnLegion());
        show(m_door, isHeldByOwnLegion() && !CCDataTools::hasYield(m_cityId));
    }
    if (CCDataTools::hasYield(m_cityId)) {
        showYield(city);
        // The two answers may come in either order. If the benefits came first, they were shown
        // without this city's holder, and row 3 has just been hidden again, so show them once
        // more.
        if (m_gain->isVisible()) showBenefits();
        return;
    }
    allowMoving();
    showValues(city);
    for (CCMenuItem* button : {m_enter, m_moveIn, m_develop}) button->setVisible(true);
    // Must be set before allowDeveloping, which tests it. It stays false for a city with a yield,
    // so followCoolDowns leaves the moving rules alone there.
    m_isLoaded = true;
    allowDeveloping();
}
void CWorldInfoDialog::showYield(const CCXMLData& city) {
    const uint32_t rate = uint32_t(city.number("resourceRate")), level = m_info.yieldLevel;
    const int type = city.number("type");
    // For types 2 and 3 the yield grows with the level; for other types it is the plain rate. With
    // rate 1000 and level 2, type 2 gives 1000 + (1000 + 60) * 2 / 2 = 2060 and type 3 gives 1000
    // + (1000 + 200) * 2 / 2 = 2200. The division comes last, so an odd product loses its half
    // there and not earlier.
    const uint32_t yield = rate + (type == 2 || type == 3 ? (rate + (type == 3 ? 100 : 30) * level) * level / 2 : 0);
    m_rows[1].setPropertyName(game_str("world.resYield"));
    m_rows[1].setPropertyValue(to_str(yield) + (m_info.legionId ? "" : game_str("world.resYieldExt")));
    m_rows[2].setPropertyName(game_str("world.openCondition"));
    m_rows[2].setPropertyValue(city.text("moveCondition"));
    m_rows[3].setPropertyName(game_str("world.gainCounts"));
}
void CWorldInfoDialog::showValues(const CCXMLData& city) {
    const Packet_S2C_WorldAreaInfo& info = m_info;
    m_rows[1].setPropertyValue(CCDataTools::getWorldFeature(city.number("featureType")));
    m_rows[2].setPropertyValue(city.text("maxLevel"));
    m_rows[3].setPropertyValue(CCDataTools::getCityFeature(city.text("cityFeature")));
    m_rows[4].setPropertyValue(city.text("moveCondition"));
    m_rows[5].setPropertyValue(game_str(info.isOpen ? "world.doorOpen" : "world.doorClose"));
    m_rows[5].getPropertyValue()->setColor(info.isOpen ? Straw : Red);
    // The caption names the action, so it is the opposite of the state in row 5.
    static_cast<CCLabel*>(m_door->getChildByTag(CDialogButtonWidget::CaptionTag))
        ->setString(game_str(info.isOpen ? "world.closeTheDoor" : "world.openTheDoor"));
    m_rows[6].setPropertyValue(outOf(wholeOf(info.business), 10000));
    m_rows[7].setPropertyValue(outOf(wholeOf(info.production), 10000));
    m_rows[8].setPropertyValue(outOf(wholeOf(info.military), 10000));
    // %g keeps a fraction if there is one and prints at most six significant digits: 8500.5
    // becomes "8500.5/12000".
    m_rows[9].setPropertyValue(printed("%g/12000", info.prosperity));
}
void CWorldInfoDialog::allowMoving() {
    const CCXMLData city = CCDataTools::getWorldItem(m_cityId);
    const auto entry = std::ranges::find(G::worldInfos.areas, uint32_t(m_cityId), &WorldData::worldId);
    // Without an entry in the world list the owner is unknown, so the buttons keep their present
    // state.
    if (entry == G::worldInfos.areas.end()) return;
    const int level = G::mainLevel(), most = city.number("maxLevel"), campaign = city.number("premiseCampaignId");
    const bool isOwn = entry->country == G::charInfo.country, isOpen = m_info.isOpen;
    const bool isPassed = G::isPassInstance(campaign), isReady = isPassed && secondsToMove() == 0;
    // There are three ways in. The player's own country's city needs the level limit, the passed
    // campaign, no cool-down and an open door; a limit of 100 lets higher levels in too.
    // FirstWorld takes players up to level 10 with no other condition. WorldOfChoice, or an open
    // city of feature type 7, needs no matching country, but here a limit of 100 gets no
    // exception: level 101 is too high.
    m_moveIn->setEnabled(
        (isOwn && (most == 100 || level <= most) && isReady && isOpen) || (m_cityId == FirstWorld && level <= 10) ||
        (level <= most && isReady && (m_cityId == WorldOfChoice || (city.number("featureType") == 7 && isOpen))));
    // The constructor made this value red, which therefore remains the colour for cities of other
    // countries.
    if (isOwn) m_rows[0].getPropertyValue()->setColor(Straw);
    // Campaign 0 means that entering has no condition.
    m_enter->setEnabled(isPassed || campaign == 0);
}
void CWorldInfoDialog::allowDeveloping() {
    // The cool-down alone isn't enough: between sending an investment and its answer it may still
    // read 0, so a pending request also blocks the button. The player can invest only in the city
    // where he lives.
    m_develop->setEnabled(secondsToInvest() == 0 && !isAsking(S_2_C_INVEST_RES) && m_isLoaded &&
                          G::charInfo.worldId == m_cityId && m_cityId != FirstWorld);
}
void CWorldInfoDialog::followCoolDowns(float) {
    allowDeveloping();
    if (m_isLoaded) allowMoving();
}
void CWorldInfoDialog::showBenefits() {
    // The limit comes from the player's post, not from the city.
    const int taken = G::loadResBenefitInfo.taken,
              limit = CCDataTools::getPositionHarvestCount(G::loadCropsPersonInfo.post);
    for (CCMenuItem* button : {m_gain, m_abandon}) button->setVisible(true);
    m_gain->setEnabled(isHeldByOwnLegion() && taken < limit);
    m_abandon->setEnabled(isHeldByOwnLegion() && Legion::isOfficer());
    m_rows[3].getSprite()->setVisible(isHeldByOwnLegion());
    // With a limit of 5 and 2 taken, 3 of 5 are left. If the limit has dropped below the number
    // taken, the result stops at 0.
    m_rows[3].setPropertyValue(outOf(std::max(0, limit - taken), limit));
}
void CWorldInfoDialog::developed() {
    const Packet_S2C_InvestRes& gains = G::investRes;
    std::string text = game_str("world.dev.success") + "\n" + game_str("world.dev.getPrestige") +
                       to_str(gains.prestige) + "\n" + game_str("world.dev.getSoul") + to_str(gains.soul) + "\n";
    // The texts are numbered from 1, so rewards[0] uses the key ending in 1. Rewards of zero get
    // no line.
    for (size_t i = 0; i < gains.rewards.size(); ++i)
        if (gains.rewards[i] > 0)
            text += game_str(numberedKey("world.dev.getReawrd%d", int(i) + 1)) + to_str(gains.rewards[i]) + "\n";
    m_notices->showMsgCont(text, "0x00ff00", {400, 280});
    m_sound.play();
    allowDeveloping();
    askForAll();  // the answer to an investment doesn't contain the city's new values
}

// The explanation of a value, which is visible while the player touches its row.
std::string CWorldInfoDialog::tipOfRow(size_t row) const {
    const Packet_S2C_WorldAreaInfo& info = m_info;
    const int business = wholeOf(info.business);
    // The last tip derives its four figures from this share. A yield of 900 gives 30, and so 5,
    // 30, 15 and 20.
    const float share = float(wholeOf(info.yield)) / 30;
    switch (row) {
        case 6:
            // These are factors, with 1 meaning no bonus. At the full 10000, business gives 1.5
            // and 5, production 2.5 and military 2.
            return game_str("world.dev.tooltip1", wholePercent(business * 0.00005 + 1),
                            wholePercent(business * 0.0004 + 1));
        case 7: return game_str("world.dev.tooltip2", wholePercent(wholeOf(info.production) * 0.00015 + 1));
        case 8: return game_str("world.dev.tooltip3", wholePercent(wholeOf(info.military) * 0.0001 + 1));
        default:
            return game_str("world.dev.tooltip4", withDecimals(share / 6, 2), withDecimals(share, 2),
                            withDecimals(share * 0.5f, 2), withDecimals((share + share) / 3, 2));
    }
}
bool CWorldInfoDialog::ccTouchBegan(CCTouch* touch) {
    // Rows before 6 have no tip. Hidden rows are skipped, so a city with a yield shows no tips at
    // all.
    for (size_t row = 6; row < m_rows.size(); ++row) {
        const CCSprite* strip = m_rows[row].getSprite();
        if (!strip->isVisible() || !liesOn(strip, touch->getLocation())) continue;
        m_tipText->setString(tipOfRow(row));
        m_tip->setVisible(true);
        break;
    }
    return true;
}

void CWorldInfoDialog::moveIn() {
    // Comes before the check for the present city, so a player without a country is sent to the
    // choice first. That dialog later reads the target from G::worldIndex.
    if (m_cityId == WorldOfChoice && G::charInfo.country == 0) {
        addToScene(make<CSelectCountryDialog>(), 100);
        return menuCloseCallback();
    }
    if (G::charInfo.worldId == m_cityId) return m_notices->showMsg("world.alrealyInTheCity", "0x00ff00", {400, 240});
    Nation::moveCity(this);
}
void CWorldInfoDialog::attack() {
    request(
        Packet_C2S_RequestMutiBattle_PVP{uint32_t(m_cityId)}, {S_2_C_MUTI_BATTLE_APPLY_RES},
        [this] {
            switch (G::battleApplyRes.result) {
                case Packet_S2C_BattleApplyRes::Applied:
                    return m_notices->showMsg("world.battle.sucess", "0x00ff00", {400, 240});
                case Packet_S2C_BattleApplyRes::LegionTooLow:
                    return tell(game_str("world.battle.cropsLevelLimit2"), WrappedInBox, 100);
                case Packet_S2C_BattleApplyRes::AppliedBefore:
                    return m_notices->showMsg("world.battle.alreadyExist", "0x00ff00", {400, 240});
            }
        },
        Quietly);
}
void CWorldInfoDialog::gain() {
    const bool isSilver = m_cityId <= 29;
    // Checks for storage room before asking, so that a full store doesn't use up one of the
    // limited gains. Cities up to id 29 yield silver, the others food.
    if ((isSilver ? silverRoom() : foodRoom()) <= 0)
        return m_notices->showMsg(isSilver ? "dialog.collection.error1" : "world.reachFoodMax", "0xff0000", {400, 240});
    request(
        Packet_C2S_GainWorldResBenefit{uint32_t(m_cityId)}, {S_2_C_GAIN_WORLD_RES_BENEFIT},
        [this] {
            if (G::gainWorldResBenefit.result != 0) {
                m_notices->showMsg("politics.failth", "0xff0000", {400, 240});
                return askForAll();  // others may have conquered the city
            }
            // Counts the gain here instead of loading the data again. If this was the last one,
            // showBenefits disables the button.
            ++G::loadResBenefitInfo.taken;
            showBenefits();
        },
        Quietly);
}
void CWorldInfoDialog::abandon() {
    // Nothing is sent until the player confirms. The answer leads to a reload, so the buttons
    // follow the city's new holder.
    ask(game_str("resource.notice.text4"), [this] {
        request(Packet_C2S_GiveupWorldRes{uint32_t(m_cityId)}, {S_2_C_GIVEUP_WORLD_RES}, &CWorldInfoDialog::askForAll,
                Quietly);
    });
}
void CWorldInfoDialog::turnDoor() {
    request(
        Packet_C2S_CityDoor{uint32_t(m_cityId), m_info.isOpen != 0}, {S_2_C_CITY_DOOR},
        [this] {
            // On failure the dialog stays open and the button can be used again once the answer is
            // in.
            if (G::cityDoor.result == 0) menuCloseCallback();
        },
        Quietly);
    disableUntilAnswered(m_door, S_2_C_CITY_DOOR);
}
