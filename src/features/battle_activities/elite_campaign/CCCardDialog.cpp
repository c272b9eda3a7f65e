/*
 * Lets the player draw one of three cards for an elite campaign map, by hand or in an automatic
 * series, and buy more cards. A draw sends a request, turns the chosen card when the reply comes,
 * then turns the others and offers another round. Each new round is a new dialog that takes over
 * the mode and the number of draws left. The reply about the stock also drives the series: it
 * starts the next automatic draw or ends the series.
 */
#include "features/battle_activities/elite_campaign/CCCardDialog.h"

#include <climits>

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/battle_activities/elite_campaign/CCSuperCampaignDialog.h"
#include "features/battle_activities/elite_campaign/EliteMaps.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/login.h"
#include "state/elite_campaign.h"
#include "state/rewards.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;
using EliteMaps::toldMap;

// The map id is stored before the dialog is made, because the constructor already builds texts and
// sends a request. A count of -1 goes with drawing by hand.
static const Opens<CCCardDialog> NAMELESS{[] {
    G::s_eliteInstanceInfo.eliteId = uint32_t(CCSuperCampaignDialog::s_mapId);
    addToScene(make<CCCardDialog>(false, -1), 60);
}};

CCCardDialog::CCCardDialog(bool automatic, int drawsLeft) : m_isAutomatic(automatic), m_drawsLeft(drawsLeft) {
    addPicture(this, "UI/a/a521.png", {.at = CCPoint{400, 240}, .placeholder = ""});
    addPicture(this, "UI/a/a522.png", {.size = {750, 36}, .at = CCPoint{400, 155}, .placeholder = ""});
    addLabel(this, EliteMaps::text(EliteMaps::Title, toldMap()), {400, 438}, Straw, 18);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    addTextBtn(menu, {Leave, "c52", "", {760, 440}});
    const Frames& back = EliteMaps::looksOf(CCSuperCampaignDialog::s_mapId).card;
    for (size_t i = 0; i < m_cards.size(); ++i) {
        // The three cards stand at x = 200, 400 and 600.
        const CCPoint at{200 * float(i + 1), 280};
        m_cards[i] = addTextBtn(menu, {FirstCard + int(i), back, "", at});
        // In automatic mode the cards take no taps. If the series ends, showStock enables those
        // that are still visible.
        m_cards[i]->setEnabled(!automatic);
        // The picture is separate from the button, so the button can be hidden at once while the
        // picture stays and turns.
        m_pictures[i] = addSpriteFrame(this, back.disabled, at);
    }
    CCMenuItem* buyButton = addTextBtn(menu, {Buy, "c47", "dialog.supercampaign.text14", {300, 105}, White});
    const char* caption = automatic ? "dialog.supercampaign.text30" : "dialog.supercampaign.text15";
    m_automaticButton = addTextBtn(menu, {Automatic, "c47", caption, {500, 105}, White});
    for (CCMenuItem* button : {buyButton, m_automaticButton}) show(button, G::accinfo.vipLevel > 4);
    // Takes the place of the middle card, so it stays hidden until waitFPEnd has removed the
    // pictures.
    m_againButton = addTextBtn(menu, {Again, "c48", caption, {400, 280}, White});
    show(m_againButton, false);
    CCNode* skip = addTextBtn(menu, {Skip, "c206", "", {100, 105}});
    addLabel(skip, game_str("politics.skipAnimal"), middle(skip) + CCPoint{60, 0});
    m_skipTick = addSpriteFrame(skip, "d471.png", middle(skip));
    m_skipTick->setVisible(G::s_SuperCampaignSkipState);
    m_stockLabel = addLabel(this, "", {400, 155}, Straw, 18);
    askForStock(WithIndicator);
}

void CCCardDialog::askForStock(Waiting how) {
    request(Packet_C2S_EliteInstanceCardInfo(), {S_2_C_ELITE_CARDS_INFO}, &CCCardDialog::showStock, how);
}
// Runs after each stock reply, and drawCard requests the stock too, so this closes the loop of the
// series. With 2 draws left, the first reply starts a draw, the second finds 1 and starts another,
// and the third finds 0 and ends automatic mode.
void CCCardDialog::showStock() {
    const int stock = EliteMaps::cardStock();
    m_stockLabel->setString(EliteMaps::text(EliteMaps::StockLine, toldMap(), stock));
    // An empty stock ends the series, whatever number of draws was still planned.
    if (stock <= 0) m_drawsLeft = -1;
    m_isAutomatic = m_isAutomatic && m_drawsLeft > 0;
    if (m_isAutomatic)
        scheduleOnce(&CCCardDialog::waitAutoDo, 0.5f);
    else
        for (CCMenuItem* card : m_cards) card->setEnabled(card->isVisible());
    getTextBtnLabel(m_automaticButton)
        ->setString(game_str(m_isAutomatic ? "dialog.supercampaign.text30" : "dialog.supercampaign.text26"));
    getTextBtnLabel(m_againButton)
        ->setString(game_str(m_isAutomatic ? "dialog.supercampaign.text30" : "dialog.supercampaign.text15"));
}
bool CCCardDialog::refusesWithoutCards() {
    if (EliteMaps::cardStock() > 0) return false;
    toast(EliteMaps::text(EliteMaps::NoCards, toldMap()), Red);
    return true;
}
// The new dialog is added first and takes over the wait for a draw that is still unanswered, so
// its rewards are still announced. It only announces them, because none of its own cards was
// chosen for that draw. Removal comes last, since this object may not outlive it.
void CCCardDialog::replace(bool automatic, int drawsLeft) {
    CCCardDialog* next = addToScene(make<CCCardDialog>(automatic, drawsLeft), 60);
    if (isAsking(S_2_S_ELITE_CARD_USE)) next->await({S_2_S_ELITE_CARD_USE}, &CCCardDialog::announce, Quietly);
    removeFromParent();
}

void CCCardDialog::OnClick(int tag) {
    switch (tag) {
        case Leave: return removeFromParent();
        case Buy: {
            if (m_isAutomatic) return;
            const int64_t price = EliteMaps::cardPrice();
            // The most the player can afford: 1000 gold at a price of 300 gives 3. A price of 0
            // gives 0 and avoids a division by zero, and the cap keeps the result within an int.
            const int most = price > 0 ? int(std::min<int64_t>(G::charInfo.gold / price, INT_MAX)) : 0;
            // Both quantity dialogs report back to this object, so buy needs this to know whether
            // to purchase cards or start a series.
            m_pending = Buy;
            addToScene(make<CCMaxDailog>(most, "dialog.supercampaign.text18", this, CCMaxDailog::BuyingCards), 60);
            return;
        }
        case Automatic:
            if (refusesWithoutCards()) return;
            // During a series this button stops it, by opening a fresh dialog for drawing by hand.
            if (m_isAutomatic) return replace(false, -1);
            m_pending = Automatic;
            addToScene(make<CCMaxDailog>(EliteMaps::cardStock(), "", this, CCMaxDailog::UsingCards), 60);
            return;
        case Again:
            // waitFPEnd uses this path too, so the mode and the remaining draws must be passed on
            // for a series to continue.
            if (!refusesWithoutCards()) replace(m_isAutomatic, m_drawsLeft);
            return;
        case Skip:
            G::s_SuperCampaignSkipState = !G::s_SuperCampaignSkipState;
            return m_skipTick->setVisible(G::s_SuperCampaignSkipState);
        default:
            // Card tags follow FirstCard, so FirstCard + 2 gives index 2. A new button needs its
            // own case, or its tag would be taken for a card.
            if (!refusesWithoutCards()) drawCard(size_t(tag - FirstCard));
    }
}

// Takes the chosen quantity and asks for confirmation. For a purchase, the price callback calls
// buy again, which builds the question anew with the current price.
void CCCardDialog::buy(int quantity) {
    using namespace EliteMaps;
    if (quantity <= 0) return;
    if (m_pending == Buy)
        ask([this, quantity] { buyCards(quantity); }, 60)
            ->setStr(text(BuyQuestion, toldMap(), cardPrice() * quantity, quantity))
            ->whilePriced(cardPrice, [this, quantity] { buy(quantity); });
    else
        ask([this, quantity] { replace(true, quantity); }, 60)->setStr(text(DrawQuestion, toldMap(), quantity));
}
void CCCardDialog::buyCards(int quantity) {
    // Checked again because gold or the price may have changed since the quantity was chosen.
    if (G::charInfo.gold < EliteMaps::cardPrice() * quantity) return;
    request(
        Packet_C2S_EliteCardBuy{uint32_t(toldMap()), uint32_t(quantity)}, {S_2_S_ELITE_CARD_BUY},
        [] { toast(game_str("dialog.supercampaign.text22")); }, Quietly);
    askForStock(WithIndicator);
}

// Drawing a card

void CCCardDialog::waitAutoDo(float) {
    // Counts down before the draw, because drawCard requests the stock and showStock then decides
    // by this number whether another draw follows.
    --m_drawsLeft;
    drawCard(size_t(Chance::below(3)));
}
// Hides all three buttons so that no second card can be tapped during a draw. The choice is stored
// before the request, since drawn reads it to know which card to turn.
void CCCardDialog::drawCard(size_t card) {
    for (CCMenuItem* button : m_cards) show(button, false);
    m_chosen = card;
    request(Packet_C2S_EliteCardUse{uint32_t(toldMap())}, {S_2_S_ELITE_CARD_USE}, &CCCardDialog::drawn, Quietly);
    schedule(&CCCardDialog::waitUseRes, 0.5f);
    askForStock(Quietly);
}
// If no answer comes, lets the player tap the cards again.
void CCCardDialog::waitUseRes(float) {
    // The timer repeats every half second and does nothing while the reply is awaited. A normal
    // reply stops it in drawn, so only a wait that ended without one gets past this line.
    if (m_isAutomatic || isAsking(S_2_S_ELITE_CARD_USE)) return;
    unschedule(&CCCardDialog::waitUseRes);
    for (CCMenuItem* button : m_cards) show(button, true);
}
void CCCardDialog::announce() {
    for (const EliteReward& reward : G::s_eliteCardUse.rewards) EliteMaps::announce(reward);
}
void CCCardDialog::drawn() {
    unschedule(&CCCardDialog::waitUseRes);
    for (CCMenuItem* button : m_cards) show(button, false);
    turnOver(m_chosen);
    announce();
    // The chosen card turns at once, the others after 1.5 seconds and the round ends after 5. With
    // animations skipped, the times are 1 and 2 seconds. The end must come after the other cards
    // have turned, because it hides all pictures.
    scheduleOnce(&CCCardDialog::waitFP, G::s_SuperCampaignSkipState ? 1 : 1.5f);
    scheduleOnce(&CCCardDialog::waitFPEnd, G::s_SuperCampaignSkipState ? 2 : 5);
}
void CCCardDialog::waitFP(float) {
    for (size_t card = 0; card < m_pictures.size(); ++card)
        if (card != m_chosen) turnOver(card);
}
// The next automatic draw may already be under way. Wait for its reply before a new dialog replaces this one.
void CCCardDialog::waitFPEnd(float) {
    if (isAsking(S_2_S_ELITE_CARD_USE)) return scheduleOnce(&CCCardDialog::waitFPEnd, 0.1f);
    for (CCNode* picture : m_pictures) picture->setVisible(false);
    show(m_againButton, true);
    // Starts the next round as if the player had tapped the button.
    if (m_isAutomatic) OnClick(Again);
}

// Turns the card in two halves and changes its face in between, at 90 degrees, when it is edge-on
// and the swap can't be seen. The second half adds another 90 and ends at 180. A full turn takes
// 0.4 seconds, or 0.02 when skipping.
void CCCardDialog::turnOver(size_t card) {
    const float half = G::s_SuperCampaignSkipState ? 0.01f : 0.2f;
    m_pictures[card]->runAction(
        Do::sequence({Do::orbit(half, 0, 90), Do::call([this, card] { objectReset(card); }), Do::orbit(half, 90, 90)}));
}
// A turned card is drawn mirrored, so its texts are mirrored back. Only the chosen card shows the real rewards.
void CCCardDialog::objectReset(size_t card) {
    CCSprite* picture = m_pictures[card];
    const bool isChosen = card == m_chosen;
    const EliteMaps::Looks& looks = EliteMaps::looksOf(CCSuperCampaignDialog::s_mapId);
    picture->setDisplayFrame(makeSprite(isChosen ? looks.chosenFace : looks.otherFace)->displayFrame());

    const int map = toldMap();
    const float x = middle(picture).x - 10;
    const auto addAmount = [&](int tag, const char* key, int amount, float y) {
        // Removes the amount of an earlier draw first, since a series can turn the same picture
        // again before the dialog is replaced.
        picture->removeChildByTag(tag);
        CCLabel* label = addLabel(picture, game_str(key) + to_str(amount), {x, y}, {255, 255, 51});
        label->setScaleX(-1);
        label->setTag(tag);
    };
    for (const EliteReward& reward : G::s_eliteCardUse.rewards) {
        if (reward.type == Reward::Silver) {
            // The other cards show the same kinds of reward with random amounts. At level 10 their
            // silver is a multiple of 10 from 0 to 2990.
            const int silver = isChosen ? reward.amount : G::mainLevel() * Chance::below(300);
            addAmount(1001, "dialog.gift.text6", silver, map == 3 ? 75 : 85);
        } else if (reward.type == Reward::Merit) {
            const int merit = isChosen ? reward.amount : Chance::below(10000);
            addAmount(1002, "dialog.gift.text7", CCDataTools::getBuildRewardValue(reward.type, merit),
                      map == 3 ? 45 : 48);
        } else if (reward.type == Reward::RareMaterial) {
            // On maps 1 to 3 the other cards show the map's own material, always with an amount of
            // 3. On other maps they show the material that was really won.
            const int id = !isChosen && map >= 1 && map <= 3 ? EliteMaps::looksOf(map).material : reward.id;
            const CCXMLData material = CCDataTools::getMaterialInfo(id);
            picture->removeChildByTag(1003);
            // A material without data gets no icon, and the old icon is already gone by then, so
            // none from an earlier draw remains.
            if (!material) continue;
            CCNode* icon = add(picture, make<CCNode>(), map == 3 ? CCPoint{x + 5, 148} : CCPoint{x, 157});
            icon->setScale(0.75f);
            icon->setTag(1003);
            addPicture(icon, "Image/" + material.text("icon"), {.size = {96, 96}, .placeholder = ""});
            addLabel(icon, EliteMaps::materialCaption(id, isChosen ? reward.amount : 3), {0, -63}, White, 20)
                ->setScaleX(-1);
        }
    }
}
