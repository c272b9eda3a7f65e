/*
 * Shows one elite map with its card and material counts, and lets the player turn to other maps,
 * enter a battle or run a series of automatic attacks. The server's replies land in globals such
 * as `G::s_eliteInstanceInfo`, from which the labels and buttons are set, and a timer repeats
 * unanswered requests and picks up changed counts. The quantity dialog starts a series through
 * `buy`. After that `attack` and `attacked` call each other, one request per attack, until the
 * count runs out and `load` fetches fresh data.
 */
#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"

#include "config/lookups/campaigns.h"
#include "config/numberedKey.h"
#include "features/battle_activities/elite_campaign/CCCardDialog.h"
#include "features/battle_activities/elite_campaign/EliteMaps.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "scenes/CCGameCampainSence.h"
#include "state/elite_campaign.h"
#include "state/items.h"
#include "state/newDay.h"
#include "state/Reward.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"
#include "ui/withIcon.h"

using namespace Protocol;

class CCSuperCampaignIntroDialog : public Dialog {
public:
    CCSuperCampaignIntroDialog() {
        addPicture(this, "UI/a/a495.png", {.at = CCPoint{400, 240}, .placeholder = ""});
        addPicture(this, "UI/a/a494.png", {.size = {316, 32}, .at = CCPoint{400, 400}, .placeholder = ""});
        addLabel(this, game_str("dialog.supercampaign.text5"), {400, 400}, Straw, 18);
        for (int i = 0; i < 6; ++i)
            addLabel(this, game_str(numberedKey("dialog.supercampaign.text%d", 6 + i)), {180, 360 - 30 * float(i)},
                     White, AlignLeft);
        addTextBtn(add(this, make<MyMenuNotPass>()), {0, "c48", "dialog.supercampaign.text12", {400, 130}});
    }
    void OnClick(int) override { removeFromParent(); }
};

static const Opens<CCSuperCampaignDialog> NAMELESS{[] { addToScene(make<CCSuperCampaignDialog>(0), 56); }};
static const Until NAMELESS(AnotherRole, CCSuperCampaignDialog::s_mapId);

// Returns "" for a map without an entry. This includes map 0, because `size_t(0 - 1)` wraps to the
// largest value and fails the comparison.
static std::string eliteMapName(int map) {
    const std::vector<CCXMLData> layers = CCDataTools::getSuperCampaigns();
    return size_t(map - 1) < layers.size() ? std::string(layers[size_t(map - 1)].text("name")) : "";
}

// An id outside the accepted range, such as 0, leaves `s_mapId` as it was. The level limits are in
// rising order, so the last one passed decides: level 180 exceeds 174 and 179 but not 184, which
// sets `s_mapMaxId` to 3.
CCSuperCampaignDialog::CCSuperCampaignDialog(int requestedId) {
    if (requestedId >= s_mapMinId && requestedId <= s_mapMaxId) s_mapId = requestedId;
    // The maps 4 and 5 open at the same level.
    for (const auto& [above, maps] : {std::pair{174, 2}, {179, 3}, {184, 5}, {209, 6}})
        if (G::mainLevel() > above) s_mapMaxId = maps;

    addPicture(this, "UI/a/a521.png", {.at = CCPoint{400, 240}, .placeholder = ""});
    addPicture(this, "UI/a/a524.png", {.at = CCPoint{400, 90}, .placeholder = ""});
    m_menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(m_menu, {Leave, "c52", "", {760, 440}});
    m_enterButton = addTextBtn(m_menu, {Enter, "c48", "dialog.supercampaign.text1", {175, 90}});
    m_automaticButton = addTextBtn(m_menu, {Automatic, "c48", "dialog.supercampaign.text2", {325, 90}});
    addTextBtn(m_menu, {Rules, "c48", "dialog.supercampaign.text3", {475, 90}});
    addTextBtn(m_menu, {Leave, "c48", "dialog.supercampaign.text4", {625, 90}});
    // Both labels share an x taken from the first map's card button, so they keep their place when
    // the map changes.
    const float x = 530 + makeSprite("c274_1.png")->getContentSize().width;
    m_cardLabel = addLabel(this, "", {x, 390}, Straw, AlignLeft, 18);
    m_materialLabel = addLabel(this, "", {x, 350}, Straw, AlignLeft, 18);
    // `setSuperCampaignState` adds a new background for each map, later than these labels. They
    // need the higher z to stay in front of it.
    for (CCNode* label : {m_cardLabel, m_materialLabel}) reorderChild(label, 1);
    m_titleLabel = addLabel(this, "", {400, 440}, Straw, 18);
    m_leftArrow = withIcon(addTextBtn(m_menu, {Previous, "c261", "", {90, 260}}), "d358_1.png");
    m_rightArrow = withIcon(addTextBtn(m_menu, {Next, "c261", "", {700, 260}}), "d359_1.png");
    setSuperCampaignState();

    load();
    eachChange(this, countedDay, [this] { load(); });
    schedule(&CCSuperCampaignDialog::updateCardNums, 1);
}
// Hides both attack buttons until both replies are there. The hidden Enter button also serves as
// the sign that `updateCardNums` must ask again, so showing it elsewhere would end the retries
// early.
void CCSuperCampaignDialog::load() {
    show(m_enterButton, false);
    show(m_automaticButton, false);
    await({S_2_C_ELITE_INSTANCE_INFO, S_2_C_ELITE_CARDS_INFO}, [this] {
        show(m_enterButton, true);
        showUnlocked();
    });
    askForMap();
}
// Runs every second until the replies have arrived. `request` doesn't repeat a message while it waits for the answer.
void CCSuperCampaignDialog::askForMap() {
    request(Packet_C2S_EliteInstanceInfo{uint32_t(s_mapId)}, {S_2_C_ELITE_INSTANCE_INFO});
    request(Packet_C2S_EliteInstanceCardInfo(), {S_2_C_ELITE_CARDS_INFO});
}

// Expects entries of the form "map,count" separated by semicolons. With `s_mapId` 2, the text
// "1,4;2,7" gives "7". An entry without a comma is skipped, and the result is "0" if the map isn't
// listed.
std::string CCSuperCampaignDialog::getLeftNumStr(const std::string& cardInfo) {
    std::string count = "0";
    for (const std::string& entry : CCDataTools::mySplitStr(cardInfo, ";"))
        if (const auto fields = CCDataTools::mySplitStr(entry, ",");
            fields.size() > 1 && atoi(fields[0].c_str()) == s_mapId)
            count = fields[1];
    return count;
}

void CCSuperCampaignDialog::setSuperCampaignState() {
    // If the stored data belongs to another map, show this map as locked until the server answers.
    if (int(G::s_eliteInstanceInfo.eliteId) != s_mapId) G::s_eliteInstanceInfo = {.eliteId = uint32_t(s_mapId)};
    // The right arrow needs a further map in both `EliteMaps::Count` and the configuration, and a
    // player level that reaches its `needLevel`.
    const CCXMLData next = CCDataTools::getEliteCfg(s_mapId + 1);
    show(m_leftArrow, s_mapId > 1);
    show(m_rightArrow, s_mapId < EliteMaps::Count && next && G::mainLevel() >= next.number("needLevel"));

    discard(m_background);
    discard(m_mapButton);
    discard(m_materialPicture);
    const EliteMaps::Looks& looks = EliteMaps::looksOf(s_mapId);
    m_background = addPicture(this, looks.background, {.at = CCPoint{400, 270}, .placeholder = ""});
    m_mapButton = addTextBtn(m_menu, {Cards, looks.button, "", {550, 390}});
    m_materialPicture =
        addPicture(this, looks.materialPicture, {.scale = 0.25f, .at = CCPoint{550, 350}, .z = 1, .placeholder = ""});
    showMaterial();
    m_titleLabel->setString(eliteMapName(s_mapId));
}
// Changes the display at once, before the server answers. `setSuperCampaignState` has by then
// emptied the data of the previous map, so the new one first appears locked with 0 cards, and the
// reply runs `showUnlocked` again.
void CCSuperCampaignDialog::turnBy(int step) {
    s_mapId += step;
    setSuperCampaignState();
    showUnlocked();
    request(Packet_C2S_EliteInstanceInfo{uint32_t(s_mapId)}, {S_2_C_ELITE_INSTANCE_INFO},
            &CCSuperCampaignDialog::showUnlocked);
}

// A locked map shows 0 cards, whatever stock the server has reported for it.
void CCSuperCampaignDialog::showUnlocked() {
    const auto& map = G::s_eliteInstanceInfo;
    show(m_automaticButton, map.unlocked && map.attackLeft > 0);
    showCards(map.unlocked ? EliteMaps::cardStock() : 0);
}
void CCSuperCampaignDialog::showCards(int count) {
    m_shownCards = count;
    m_cardLabel->setString("*" + to_str(count));
}
void CCSuperCampaignDialog::showMaterial() {
    const auto stock = G::shipMaterialMap.find(EliteMaps::looksOf(s_mapId).material);
    m_materialLabel->setString("*" + to_str(stock == G::shipMaterialMap.end() ? 0 : stock->second));
}
void CCSuperCampaignDialog::updateCardNums(float) {
    if (!m_enterButton->isVisible()) askForMap();
    // Writes the label only when the server's stock changes. If the stock is 4 and an automatic
    // attack has raised the label to 5, the stock still equals `m_lastStock` and the 5 stays.
    // Comparing with `m_shownCards` instead would undo the won card within a second.
    if (const int stock = EliteMaps::cardStock(); stock != m_lastStock) showCards(m_lastStock = stock);
    showMaterial();
}

// True if no attacks are left. If the player only lacks military orders, shows a message, but returns false.
bool CCSuperCampaignDialog::refusesAttack() {
    const bool isOver = G::s_eliteInstanceInfo.attackLeft <= 0;
    if (isOver)
        refuse("dialog.supercampaign.text32");
    else if (int32_t(G::charInfo.orders) <= 0)
        refuse("dialog.supercampaign.text31");
    return isOver;
}

void CCSuperCampaignDialog::OnClick(int tag) {
    const int attacks = G::s_eliteInstanceInfo.attackLeft;
    switch (tag) {
        case Leave: return removeFromParent();
        case Previous: return turnBy(-1);
        case Next: return turnBy(1);
        case Enter:
            if (refusesAttack()) return;
            ask([] { enterScene(make<CCGameCampainSence>(s_mapId, CCGameCampainSence::Elite)); }, 60)
                ->setStr1(game_str("dialog.supercampaign.text13", eliteMapName(s_mapId), attacks));
            return;
        case Automatic:
            // A series sends its next request as soon as a result arrives, so a pending request
            // means that a series is running. A second one would overwrite its counter and map.
            if (isAsking(S_2_C_ELITE_INSTANCE_AUTO_ATTACK) || refusesAttack()) return;
            // An attack needs both an order and a remaining attempt, so the smaller number is the
            // limit: 3 orders and 5 attempts allow 3.
            addToScene(make<CCMaxDailog>(std::min(int32_t(G::charInfo.orders), attacks), "dialog.supercampaign.text34",
                                         this, CCMaxDailog::Plain),
                       60);
            return;
        case Rules: addToScene(make<CCSuperCampaignIntroDialog>(), 60); return;
        case Cards:
            if (G::s_eliteInstanceInfo.unlocked) addToScene(make<CCCardDialog>(false, -1), 60);
    }
}

// Starts `quantity` automatic attacks.
void CCSuperCampaignDialog::buy(int quantity) {
    // The quantity dialog can be given a maximum of 0, so a quantity that starts nothing has to be
    // caught here.
    if (quantity <= 0) return;
    m_attacksLeft = quantity;
    // The player can turn to another map during the series, so the attacks keep their own map
    // instead of reading `s_mapId`.
    m_attackMap = s_mapId;
    attack();
}
void CCSuperCampaignDialog::attack() {
    request(Packet_C2S_EliteInstanceAutoAttack{uint32_t(m_attackMap)}, {S_2_C_ELITE_INSTANCE_AUTO_ATTACK},
            &CCSuperCampaignDialog::attacked, Quietly);
}
void CCSuperCampaignDialog::attacked() {
    toast(game_str("dialog.supercampaign.text24") + to_str(G::s_eliteAutoAttack.gainValue), White);
    for (const EliteReward& reward : G::s_eliteAutoAttack.rewards)
        if (reward.type == Reward::RareMaterial) EliteMaps::announce(reward);
    // Each attack also wins a card, which the server does not mention.
    toast(EliteMaps::text(EliteMaps::CardWon, m_attackMap) + "1", White);
    // The label belongs to the displayed map, so a card won on another map must not raise it.
    if (m_attackMap == s_mapId) showCards(m_shownCards + 1);
    // For a quantity of 3, the first two results leave 2 and 1 and send another attack. The third
    // leaves 0 and goes on to `load`, which replaces the locally counted values with the server's.
    if (--m_attacksLeft > 0) return attack();
    load();
}
