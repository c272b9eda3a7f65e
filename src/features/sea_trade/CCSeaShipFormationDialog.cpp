// The player arranges his fleet: the positions of his generals, and the ship of each.
#include <algorithm>
#include <cmath>

#include "config/lookups/entries.h"
#include "config/lookups/sea_trade.h"
#include "features/general_panels/CCGeneralInfoPanel.h"
#include "net/messages/generals.h"
#include "state/ownGeneral.h"
#include "state/sea_trade.h"
#include "ui/CCDialogBase1.h"
#include "ui/CheckBox.h"
#include "ui/Dialog.h"
#include "ui/FetchedPictures.h"
#include "ui/ScreenMedia.h"

using namespace Protocol;

namespace {
// Shows the fleet as cards on a grid of nine positions, where the player drags generals to swap
// them and picks a ship for each. Opening runs in a fixed order: the generals are loaded, then the
// ships and the formation, then putBack corrects ships that a general's level does not allow, and
// only then do the cards appear. The fleet lives in G::shipFormationItemInfos; answers to the
// player's changes are written into it, and showCards draws it anew. maySail holds the level rule
// for both putBack and the list of ships, and lets a general pass who is not found.
bool maySail(uint32_t generalId, uint32_t shipId) {
    auto* general = ownGeneral(generalId);
    return !general || general->level >= CCDataTools::getShipNavyLevel(int(shipId));
}
void addShipName(Widgets& screen, CCNode* parent, uint32_t id, CCPoint at, float size) {
    // Red marks a ship with no durability left. A ship that is not in the list keeps the normal
    // colour.
    const auto ship = std::ranges::find(G::shipInfos, id, &ShipInfo::shipId);
    screen.addLabel(parent, CCDataTools::getSeaShipName(CCDataTools::getSeaShipIdent(int(id))), at,
                    ship != G::shipInfos.end() && ship->durability == 0 ? Red : Cream, size);
}

class ShipChooseDialog : public Dialog {
public:
    ShipChooseDialog(uint32_t generalId, Callback<uint32_t> chosen) {
        auto* menu = add(addSprite(this, "UI/a/a457.png", {400, 240}), make<MyMenuNotPass>());
        addTextBtn(menu, {0, "c52", "", {420, 430}}, [this] { menuCloseCallback(); });
        // Counts only the ships shown, so the ones left out leave no gap in the rows of three. The
        // fifth ship shown has place 4 and stands at {215, 210}.
        int place = 0;
        for (const ShipInfo& ship : G::shipInfos) {
            const uint32_t id = ship.shipId;
            if (!maySail(generalId, id)) continue;
            const CCPoint at{90 + 125 * float(place % 3), 340 - 130 * float(place / 3)};
            ++place;
            CCMenuItem* item = addTextBtn(menu, {1, "c205", "", at}, [=, this] {
                chosen(id);
                menuCloseCallback();
            });
            item->setScaleY(0.9f);
            addPicture(item, CCDataTools::getShipsPath(int(id)) + ".png", {.at = CCPoint{58, 85}})
                ->setScale(0.8f, 0.9f);
            addShipName(*this, item, id, {58, 25}, 16);
        }
    }
};
}  // namespace

class CCSeaShipFormationDialog : public CCDialogBase1 {
public:
    CCSeaShipFormationDialog() {
        m_general = add(this, make<CCGeneralInfoPanel>(true), {612, 10}, 5);
        CCSprite* back = addSprite(this, "UI/a/a454.png", {12, 10}, BottomLeft);
        addSprite(back, "UI/a/a456.png", {}, BottomLeft);
        addLabel(back, game_str("seatrade.shipmaker"), {320, 415}, Straw, 14);
        addLabel(back, game_str("seatrade.shipformation.sync"), {108, 105}, White, 18);
        auto* menu = add(this, make<MyMenu>(), {}, 1);
        addTextBtn(menu, {int(Tab::Equipment), "c47", "dialog.intensify.text5", {85, 280}, Yellow});
        addTextBtn(menu, {int(Tab::Formations), "c47", "dialog.formation.formationlist.title", {85, 195}, Yellow});
        m_sync = addCheckBox(*this, menu, {1, "c206", "", {40, 113}}, [this] {
            tick(m_sync, !isTicked(m_sync));
            // The message carries the opposite of the tick, matching isSyncOff in the loaded
            // formation: a box that has just been ticked sends false.
            send(Packet_C2S_ShipFormationSync{!isTicked(m_sync)});
        });
        for (int position = 1; position <= 9; ++position) addSpriteFrame(this, "d826.png", placeOf(position));
        m_cards = add(this, make<MyMenu>(), {}, 2);
        if (!G::isloadGenerals) send(Packet_C2S_AllGeneralInfo());
        // The levels must be known before putBack runs. maySail accepts a general it can't find,
        // so an earlier check would let unsuitable ships through.
        when([] { return G::isloadGenerals; }, [this] { load([this] { putBack(0, false); }); });
    }
    bool ccTouchBegan(CCTouch* touch) override {
        m_downAt = touch->getLocation();
        return true;
    }
    void ccTouchMoved(CCTouch* touch) override {
        // Both points are converted first, so the threshold of 16 is measured in the dialog's own
        // units and not in those of the screen.
        const CCPoint way = convertToNodeSpace(touch->getLocation()) - convertToNodeSpace(m_downAt);
        // A smaller movement starts no drag. The general is looked up at the point where the touch
        // began, because the finger may already have left his cell. Position 0 is excluded since
        // positionAt also returns 0 for a point outside the cells.
        if (std::abs(way.x) >= 16 || std::abs(way.y) >= 16)
            for (const ShipFormationPosInfo& one : G::shipFormationItemInfos)
                if (!m_dragged && one.position && one.position == positionAt(m_downAt)) {
                    m_from = one.position;
                    m_dragged = add(this, portraitOf(one), {}, 100);
                    m_dragged->setOpacity(100);
                }
        if (m_dragged) m_dragged->setPosition(convertToNodeSpace(touch->getLocation()));
    }
    // ccTouchMoved begins a drag only while m_dragged is null, so the portrait has to be cleared
    // at the end of each touch.
    void ccTouchCancelled(CCTouch*) override { discard(m_dragged); }
    void ccTouchEnded(CCTouch* touch) override {
        // Both values are read before the portrait is discarded, because m_dragged tells whether
        // there was a drag at all. A plain tap, or a drop outside the cells, gives 0 and sends
        // nothing.
        const uint8_t from = m_from, to = m_dragged ? positionAt(touch->getLocation()) : 0;
        ccTouchCancelled(touch);
        if (!to || to == from) return;
        // Remember the generals instead of their positions, because the server may send the fleet again before the
        // answer.
        const uint32_t moved = generalAt(from), other = generalAt(to);
        request(Packet_C2S_ShipFormationExchangeGeneral{from, to}, {S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL}, [=, this] {
            if (G::shipExchangeGeneral.result != 0) return;
            // Moving a general from 2 to 5 sets him to 5 and the one who was at 5 to 2. If the
            // list already holds the new positions, the same values are written again and nothing
            // is swapped back.
            for (ShipFormationPosInfo& one : G::shipFormationItemInfos)
                one.position = one.generalId == moved ? to : one.generalId == other ? from : one.position;
            m_sound.play();
            showCards();
        });
    }

private:
    static CCPoint placeOf(int position) {
        // Positions run from 1 to 9, left to right and then downwards. Position 6 has column 2 and
        // row 1, which gives {520, 220}.
        return {240 + 140 * float((position - 1) % 3), 350 - 130 * float((position - 1) / 3)};
    }
    static CCSprite* portraitOf(const ShipFormationPosInfo& one) {
        return makeIcon(CCDataTools::getGeneralInfo(int(one.generalId)));
    }
    static uint32_t generalAt(uint8_t position) {
        const auto one = std::ranges::find(G::shipFormationItemInfos, position, &ShipFormationPosInfo::position);
        return one == G::shipFormationItemInfos.end() ? 0 : one->generalId;
    }
    uint8_t positionAt(CCPoint onScreen) const {
        // Each cell is a square of 98 around its centre. As the centres are 140 and 130 apart,
        // there are gaps between the cells, and a point in a gap gives 0.
        for (uint8_t position = 1; position <= 9; ++position)
            if (CCRect{placeOf(position) - CCPoint{49, 49}, CCSize{98, 98}}.contains(convertToNodeSpace(onScreen)))
                return position;
        return 0;
    }
    void OnClick(int tab) override {
        openTab(Tab(tab));
        menuCloseCallback();
    }
    void load(Callback<> then) {
        // The wait is set up before the two messages are sent, so that an answer can't come too
        // early for it.
        await({S_2_C_SHIP_LOAD_INFO, S_2_C_SHIP_FORMATION_LOAD_INFO}, std::move(then));
        send(Packet_C2S_ShipLoadInfo());
        send(Packet_C2S_ShipFormationLoadInfo());
    }
    // Gives ship 1 to each general whose level is too low for his ship. Each request waits for the previous answer.
    void putBack(size_t first, bool hasChanged) {
        const auto& all = G::shipFormationItemInfos;
        // Each call goes on behind the entry it has just handled, so an entry is tried once even
        // if its ship stays the same. With entries 1 and 3 unsuitable, the calls continue at 2 and
        // then at 4.
        for (size_t i = first; i < all.size(); ++i)
            if (!maySail(all[i].generalId, all[i].shipId))
                return request(Packet_C2S_ShipFormationChooseShip{all[i].position, 1},
                               {S_2_C_SHIP_FORMATION_CHOOSE_SHIP}, [this, i] { putBack(i + 1, true); });
        // The answers are not applied one by one, so the fleet is loaded again after a change.
        // SIZE_MAX skips the loop and false skips this line, so the second pass goes straight to
        // drawing and can't repeat without end.
        if (hasChanged) return load([this] { putBack(SIZE_MAX, false); });
        tick(m_sync, !G::shipFormationLoadinfo.isSyncOff);
        showCards();
    }
    void showCards() {
        m_cards->removeAllChildren();
        for (const ShipFormationPosInfo& one : G::shipFormationItemInfos) {
            // placeOf has cells only for 1 to 9, so a general with another position gets no card.
            if (one.position < 1 || one.position > 9) continue;
            auto* card = make<CCMenuItemSprite>(portraitOf(one), nullptr, Callback<CCObject*>([this, one] {
                                                    m_general->updateGeneralInfo(one.generalId);
                                                }));
            // The order falls from 11 to 3, which draws a card in front of those at later
            // positions.
            add(m_cards, card, placeOf(one.position), 12 - one.position)->setScale(0.8f);
            CCMenuItem* button =
                addTextBtn(add(card, make<MyMenu>(), {}, 200), {0, "c204", "", {45, -30}}, [this, one] {
                    // The callback keeps the general's id and not his position, which may change
                    // while the list of ships is open.
                    addToScene(make<ShipChooseDialog>(
                                   one.generalId, [this, one](uint32_t ship) { chooseOtherShip(one.generalId, ship); }),
                               100);
                });
            addShipName(*this, button, one.shipId, middle(button) - CCPoint{10, 0}, 18);
            addSpriteFrame(button, "d361.png", middle(button) + CCPoint{35, 0});
        }
    }
    void chooseOtherShip(uint32_t generalId, uint32_t shipId) {
        // The general may have moved since the player opened the list of ships.
        const auto sailor = std::ranges::find(G::shipFormationItemInfos, generalId, &ShipFormationPosInfo::generalId);
        // The general may have left the fleet in the meantime, and then there is no position to
        // send.
        if (sailor == G::shipFormationItemInfos.end()) return;
        const Packet_C2S_ShipFormationChooseShip choice{sailor->position, shipId};
        request(choice, {S_2_C_SHIP_FORMATION_CHOOSE_SHIP}, [this] {
            // Position and ship are taken from the answer, not from the request, so the cards show
            // what the server reports.
            for (ShipFormationPosInfo& one : G::shipFormationItemInfos)
                if (one.position == G::shipFormationChooseShip.position) one.shipId = G::shipFormationChooseShip.shipId;
            showCards();
        });
    }

    CCGeneralInfoPanel* m_general;
    CCNode *m_sync, *m_cards, *m_dragged = nullptr;
    CCPoint m_downAt;
    // Set when a drag begins and meaningful only while m_dragged is not null.
    uint8_t m_from = 0;
    const SoundInUse m_sound{"Sound/22-Pitch.mp3"};
};

static const DialogTab<CCSeaShipFormationDialog> NAMELESS{Tab::Fleet};
