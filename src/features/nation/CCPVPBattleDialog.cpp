/*
 * Shows up to six cities with battles as buttons, and opens a second dialog for the city that is
 * tapped. Both dialogs read G::mutiBattleMsgs and draw again whenever S_2_C_MUTIL_BATTLE_MSG
 * arrives, so they follow the list while they are open. The second dialog finds its city by id at
 * each use. From there the player can ask to join the city's first battle, and the battle scene
 * opens once the server has answered.
 */
#include "features/nation/CCPVPBattleDialog.h"

#include "config/lookups/worldMap.h"
#include "config/numberedKey.h"
#include "features/campaign_battles/multi_battle_room/CCPVPBattleSence.h"
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "state/event_states.h"
#include "state/multi_battle_room.h"
#include "state/nation_politics.h"
#include "ui/Numbers.h"

using namespace Protocol;

// Shows the first two battles for a city. Stores the city's id, because its place in the list can change.
class CCPVPBattleInfo : public Dialog {
public:
    explicit CCPVPBattleInfo(uint32_t worldId);

private:
    const Packet_S2C_MutiBattleMsg* city() const;
    void showBattles();
    void enter();

    const uint32_t m_worldId;
    std::array<CCLabel*, 2> m_sides, m_times;
};

static const Opens<CCPVPBattleDialog> NAMELESS;

CCPVPBattleDialog::CCPVPBattleDialog() {
    addSprite(this, "UI/a/a136.png", {400, 240});
    addLabel(this, game_str("dialog.pvp.title"), {400, 439}, Straw, 20);
    // The cities have a menu of their own, apart from the close button, so showCities can empty it
    // and leave the close button alone.
    m_cities = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {749, 449}},
               {this, &Dialog::menuCloseCallback});
    showCities();
    await({S_2_C_MUTIL_BATTLE_MSG}, &CCPVPBattleDialog::showCities, EachTime);
}
void CCPVPBattleDialog::showCities() {
    m_cities->removeAllChildren();
    int place = 0;
    for (const Packet_S2C_MutiBattleMsg& city : pageOf(G::mutiBattleMsgs, 1, 6)) {
        // The tag is the city's id, which OnClick receives, not its place in the list. Three
        // buttons make a row: place 4 lands at {400, 150}.
        CCMenuItem* button = addTextBtn(
            m_cities, {int(city.worldId), "c55", "", {200 * float(place % 3 + 1), 300 - 150 * float(place / 3)}});
        addSpriteFrame(button, "d640_1.png", middle(button))->setScale(0.8f);
        addLabel(button, CCDataTools::getWorldName(int(city.worldId)), middle(button) - CCPoint{0, 25}, Straw, 20);
        ++place;
    }
}
void CCPVPBattleDialog::OnClick(int worldId) { addToScene(make<CCPVPBattleInfo>(uint32_t(worldId)), 51); }

CCPVPBattleInfo::CCPVPBattleInfo(uint32_t worldId) : m_worldId(worldId) {
    // Half the picture's height above its centre is its top edge: a height of 200 gives 340. The
    // title hangs from there.
    const float top = 240 + middle(addSprite(this, "UI/a/a317.png", {400, 240})).y;
    addLabel(this, game_str("dialog.pvp.title1"), {400, top - 12}, Straw, 14);
    for (const size_t i : {0, 1}) {
        m_sides[i] = addLabel(this, "", {400, 300 - 50 * float(i)}, Cream, 18);
        m_times[i] = addLabel(this, "", {400, 280 - 50 * float(i)}, Cream, 18);
    }
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {629, 339}}, {this, &Dialog::menuCloseCallback});
    addTextBtn(menu, {0, "c47", "dialog.pvp.text4", {400, 190}, Cream}, {this, &CCPVPBattleInfo::enter});
    showBattles();
    await({S_2_C_MUTIL_BATTLE_MSG}, &CCPVPBattleInfo::showBattles, EachTime);
}
// Returns null once the city has left the list. The pointer leads into the shared list, which
// messages can change, so look the city up again instead of keeping it.
const Packet_S2C_MutiBattleMsg* CCPVPBattleInfo::city() const {
    const auto found = std::ranges::find(G::mutiBattleMsgs, m_worldId, &Packet_S2C_MutiBattleMsg::worldId);
    return found == G::mutiBattleMsgs.end() ? nullptr : &*found;
}
void CCPVPBattleInfo::showBattles() {
    for (const size_t i : {0, 1}) {
        // Covers both a city that has left the list and one with fewer than two battles. The
        // labels are hidden, not removed, so a later message can show them again.
        const bool isThere = city() && i < city()->battles.size();
        for (CCLabel* label : {m_sides[i], m_times[i]}) label->setVisible(isThere);
        if (!isThere) continue;
        const CropsBattle &first = city()->battles[0], &battle = city()->battles[i];
        // With a defenderId of 0 nobody holds the city, and its own name stands in for the
        // defender.
        std::string defender = first.defenderId ? first.defender.str() : CCDataTools::getWorldName(int(m_worldId));
        // The second battle is against whoever comes out of the first, so its defender names both
        // sides: attacker A and defender B give "A.VS.B " and the text after it.
        if (i == 1) defender = first.attacker.str() + ".VS." + defender + " " + game_str("dialog.pvp.text2");
        m_sides[i]->setString("[" + battle.attacker.str() + "]" + game_str("dialog.pvp.text1") + "[" + defender + "]");
        // Hour 9 and minute 5 become " 09:05".
        m_times[i]->setString(game_str("dialog.pvp.text3") + " " + to_str(battle.year) +
                              game_str(numberedKey("playerinfo.year.season%d", battle.season)) +
                              numberedKey(" %02d", battle.hour) + numberedKey(":%02d", battle.minute));
    }
}
void CCPVPBattleInfo::enter() {
    // The city can vanish while the dialog is open, so this is checked at the tap.
    if (!city()) return toast(game_str("dialog.pvp.text18"), Red, {400, 320});
    if (city()->battles.empty()) return;
    const uint32_t battleId = city()->battles[0].battleId;
    if (battleId == 0) return toast(game_str("dialog.pvp.text5"), Yellow, {400, 320});
    // The team lists are shared, so they are emptied before the request. Otherwise teams from an
    // earlier battle would still be in them when the new one opens.
    G::attackTeams.clear();
    G::defenseTeams.clear();
    G::multiBattleId = int32_t(battleId);
    request(Packet_C2S_RequestMutiBattleAdd{battleId}, {S_2_C_MUTIL_BATTLER_PVP_ADD_REP}, [this] {
        // The scene takes m_worldId from this dialog, so it is made before the dialog closes.
        CCDirector::shared().pushScene(make<CCPVPBattleSence>(m_worldId));
        menuCloseCallback();
    });
    whenLost(S_2_C_MUTIL_BATTLER_PVP_ADD_REP, [this] {
        menuCloseCallback();
        toast(game_str("notice.socket.error3"), Red, {400, 320});
    });
}
