/*
 * Lets the player look at the lords of the war and, if a scene is given, join one. The scrolling
 * list fills m_choosable with the lords that can be picked, and select is the single way to set
 * m_lordId, after which updateInfo redraws the details. Confirming asks the player, sends the
 * choice and leaves the result to chosen, which closes the layer on success or asks for the map's
 * state again on refusal. Without a scene the layer just informs: it has no buttons to confirm or
 * pick at random, and its back button removes the layer instead of leaving for the main city.
 */
#include "features/war_fight/WarFightMasterChooseLayer.h"

#include "config/CCDataTools.h"
#include "config/gameStrings.h"
#include "config/lookups/worldMap.h"
#include "engine/Clock.h"
#include "features/newbie_guides/CCNewBieGuide.h"
#include "net/messages/character.h"
#include "state/war_fight.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"

using namespace WarFight;

WarFightMasterChooseLayer::WarFightMasterChooseLayer(CCScene* scene) : m_scene(scene) {
    addSized(this, "UI/a/a546_3.png", {800, 480}, {}, BottomLeft);
    CCSprite* plate = addSized(this, "UI/a/a546_2.png", {258, 49}, {380, 425});
    addSpriteFrame(plate, scene ? "d887.png" : "d953.png", middle(plate) - CCPoint{scene ? 40.f : 0, 0});
    addSized(this, "UI/a/a546.png", {237, 366}, {160, 215});
    addSpriteFrame(addSized(this, "UI/a/a546_1.png", {496, 308}, {560, 248}), "d887_1.png", {248, 253});
    // Must exist before the list is filled, since addLords selects a lord and that redraws m_info.
    m_info = add(this, make<CCNode>());
    ScrollList::addTo(this, {60, 100, 200, 260}, [this](ScrollList& list, CCNode* top) { return addLords(list, top); });

    // New power figures may arrive while the layer is open, so each such message redraws the
    // details of the selected lord.
    await({S_2_C_WORLD_CITY_UPDATE_MASTER_POWER}, &WarFightMasterChooseLayer::updateInfo, EachTime);

    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c48", "worldfight.label.text1", {665, 60}, White},
               [this] { m_scene ? backToMainCity() : removeFromParent(); });
    if (scene) {
        addTextBtn(menu, {0, "c47", "worldfight.label.text3", {445, 60}, White},
                   {this, &WarFightMasterChooseLayer::confirm});
        addTextBtn(menu, {0, "c47", "worldfight.label.text2", {160, 70}, White},
                   {this, &WarFightMasterChooseLayer::chooseAtRandom});
    }

    // Without a scene the first visit isn't even asked for, so viewing the lords can't use up the
    // guide.
    if (!scene || !CCNewBieGuide::takeFirstVisit("75", 1)) return;
    auto* guide = make<CCNewBieGuide>(false);
    guide->loadStep("75", 0, 1, {520, 240});
    guide->showRect({158, 230}, 2.5f, 3.5f, false);
    for (int step : {2, 3, 4}) guide->loadStep("75", 0, step);
    add(this, guide, {}, 50)->beginShow();
}

// Fills the list in two columns and returns the size of its content. Lords that can't be picked
// stay visible but disabled, and are left out of m_choosable.
CCSize WarFightMasterChooseLayer::addLords(ScrollList& list, CCNode* top) {
    auto* menu = add(top, make<MyMenu>());
    const std::vector<CCXMLData> types = CCDataTools::getTypes("WorldFightType");
    for (size_t i = 0; i + 1 < types.size(); ++i) {  // the first entry means "no lord"
        const CCXMLData& lord = types[i + 1];
        const auto id = uint32_t(lord.number("ident"));
        const auto look = [&](uint8_t opacity) {
            CCSprite* portrait = makeSized("Image/" + lord.text("icon"), {96, 96});
            portrait->setOpacity(opacity);
            return portrait;
        };
        // The faded third portrait is the one for the disabled state.
        auto* item = make<CCMenuItemSprite>(look(255), look(255), look(100), list.inView([this, id] { select(id); }));
        item->setAnchorPoint(TopLeft);
        item->setScale(0.75f);
        add(menu, item, {17 + 90 * float(i % 2), -2 - 90 * float(i / 2)});

        const bool isAlive = std::ranges::count(G::s_worldCityAliveMater.chooseIds, id);
        if (!isAlive) addSpriteFrame(item, "d887_2.png", middle(item));
        // Tells the player that the lord stored as warType is no longer alive. The dialog goes on
        // the scene, so it needs one.
        if (!isAlive && m_scene && id == G::s_worldCityPrepare.warType)
            m_scene->addChild(make<CCComfirmDialog>()->setStr2(game_str("worldfight.label.text341", lordName(id))), 50);
        // A living lord is still barred if he is the one whom the player has left.
        item->setEnabled(isAlive && id != G::s_worldCityBetrayalMaster.leftLord);
        if (item->isEnabled()) m_choosable[id] = item;
        // select ignores lords that aren't in m_choosable, so this ends up on the first one that
        // can be picked. If there is none, m_lordId stays 0, and updateInfo and confirm do
        // nothing.
        if (!m_lordId) select(id);
    }
    // The row count, rounded up. Four entries are three lords, and 4 / 2 gives the two rows they
    // need.
    return {200, 90 * float(types.size() / 2)};
}
void WarFightMasterChooseLayer::select(uint32_t lordId) {
    const auto item = m_choosable.find(lordId);
    if (item == m_choosable.end()) return;
    discard(m_mark);
    m_mark = addSpriteFrame(item->second, "d385.png", middle(item->second), Middle, 1);
    m_mark->setScale(1.4f);
    m_lordId = lordId;
    updateInfo();
}
// Builds the details anew from m_lordId, so it can run at any time, also before a lord is
// selected.
void WarFightMasterChooseLayer::updateInfo() {
    m_info->removeAllChildren();
    if (!m_lordId) return;
    const std::string name = lordName(m_lordId);
    CCSprite* frame = addSpriteFrame(m_info, "d783.png", {420, 270});
    addSized(frame, "Image/" + CCDataTools::getWorldFightType(int(m_lordId)).text("icon"), {96, 96}, middle(frame));
    addLabel(addSized(m_info, "UI/a/a535.png", {130, 25}, {420, 190}), name, {65, 12.5f}, White, 18);

    const std::vector<std::string> stories = CCDataTools::getGameStrings("worldFight.explain.");  // one for each lord
    // Lord ids start at 1 here, so lord 1 has the story at index 0. A lord without a story gets an
    // empty text.
    const std::string story = m_lordId - 1 < stories.size() ? stories[m_lordId - 1] : "";
    ScrollList::addTo(m_info, {495, 105, 275, 225}, [story](ScrollList& list, CCNode* top) {
        return CCSize{275, list.addMultiLineLabel(top, story, {270, 0}, {5, 0}, Cream, AlignLeft, 18, TopLeft)
                                   ->getContentSize()
                                   .height +
                               5};
    });

    const Power power(m_lordId);
    const std::pair<std::string, float> lines[] = {
        {game_str("worldfight.label.text233", name, power.followers), 330},
        {power.standing(), 160},
        {game_str("worldfight.label.text234", Power::percent(power.strength)), 140},
        {game_str("worldfight.label.text235", Power::percent(power.yield)), 120}};
    for (const auto& [text, y] : lines) addLabel(m_info, text, {350, y}, Red)->setAnchorPoint(BottomLeft);
}

// Moves the selection to another lord that can be picked, leaving out the current one so that the
// tap has a visible effect. With no other lord the selection stays, but the message appears all
// the same. Nothing is sent until the player confirms.
void WarFightMasterChooseLayer::chooseAtRandom() {
    std::vector<uint32_t> others;
    for (const auto& [id, item] : m_choosable)
        if (id != m_lordId) others.push_back(id);
    if (!others.empty()) select(others[size_t(Chance::below(int(others.size())))]);
    toast(game_str("worldfight.label.text4"), Yellow, {400, 350});
}
void WarFightMasterChooseLayer::confirm() {
    if (!m_lordId) return;
    const std::string name = lordName(m_lordId);
    const Power power(m_lordId);
    // Keeps the id that the question was about, so a later change of the selection can't alter
    // what is sent.
    const auto choose = [this, lordId = m_lordId] {
        request(Protocol::Packet_C2S_WorldCityMasterChoose{lordId}, {S_2_C_WORLD_CITY_MASTER_CHOOSE},
                [this, lordId] { chosen(lordId); });
        // If the answer gets lost, a new lord in the player's record still shows that the server has accepted the
        // choice.
        when([this, before = ownLord()] { return ownLord() != before && !isAsking(S_2_C_WORLD_CITY_MASTER_CHOOSE); },
             [this] { removeFromParent(); }, Quietly);
    };
    // At a yield of exactly 1 a short question will do. Otherwise the player also sees the lord's
    // standing, strength and yield before he agrees.
    ask(choose, 50)
        ->setStr(power.yield == 1 ? game_str("worldfight.label.text5", name)
                                  : game_str("worldfight.label.text238", name, power.standing(),
                                             Power::percent(power.strength), Power::percent(power.yield), name));
}
// Handles the server's answer, where any result but 0 is a refusal. The layer then stays open for
// another choice.
void WarFightMasterChooseLayer::chosen(uint32_t lordId) {
    const auto& answer = G::s_worldCityMasterChoose;
    if (answer.result != 0) {
        // The refused lord is the player's previous one. Storing him as leftLord makes addLords
        // disable him whenever a list is built after this.
        if (lordId == G::s_worldCityAliveMater.preMasterId) {
            G::s_worldCityBetrayalMaster.leftLord = lordId;
            const std::string lord = lordName(lordId);
            tell(game_str("worldfight.label.text283", G::accinfo.roleName.str(), lord, lord), Wrapped, 50);
        }
        // The lord may have fallen meanwhile. Enter the map again to get the current state.
        return send(Protocol::Packet_C2S_WorldMapEnter{});
    }
    const std::string lord = lordName(answer.lordId), city = cityName(answer.cityId);
    // The names come from the ids in the answer, not from the selection. If either is unknown, the
    // message is left out but the layer still closes.
    if (!lord.empty() && !city.empty()) toast(game_str("worldfight.label.text239", lord, city));
    removeFromParent();
}
