// The part of CTravelLayer for inns. The player buys normal inns, and fights for black inns.

#include "features/city/BeforeBattle.h"
#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelLayer.h"
#include "net/Mark.h"
#include "net/messages/character.h"
#include "state/travel_board.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

static constexpr int OwnerFlagTag = 999;

CCNode* CTravelLayer::houseButton(uint32_t squareId) const {
    const CCXMLData house = Board::houseOf(squareId);
    return house ? m_squareMenu->getChildByTag(house.number("id")) : nullptr;
}
void CTravelLayer::showFlag(const TravelHotelInfo& hotel) {
    CCNode* house = houseButton(hotel.squareId);
    if (!house) return;
    house->removeChildByTag(OwnerFlagTag);
    if (Board::ownerOf(hotel).empty()) return;  // nobody owns this inn any more
    CCSprite* flag = addSpriteFrame(house, "d384.png", {30, 52}, Middle, 1);
    flag->setTag(OwnerFlagTag);
    addLabel(flag, CCDataTools::substr(Board::ownerOf(hotel), 0, 1), middle(flag) + CCPoint{0, 10}, Board::TextColor,
             20);
}
void CTravelLayer::changeHotelOwner() {
    for (const TravelHotelInfo& hotel : G::s_enterTravelWorld.hotelList) showFlag(hotel);
    if (m_actionButtonMenu && Board::isOwnInn(uint32_t(square().squareId))) removeRandomButton();
    if (m_popup) sieveCallback(m_popupHouse);
}

void CTravelLayer::ProcessInn() {
    constexpr int tollFree = 3, doubleToll = 4;  // types of buffs
    // The player may already own this inn. After an interrupted turn, he can buy it before this reply arrives.
    if (Board::isOwnInn(uint32_t(square().squareId))) return;
    removeRandomButton();
    const Packet_S2C_PayTaxes& taxes = G::s_payTaxes;
    const bool isBlack = square().squareKind == CCPathInfo::BlackInn;
    const int buff = m_hero.buffType();
    if (const TravelHotelInfo* hotel = Board::findHotel(uint32_t(square().squareId)); hotel && taxes.buyTimes > 0) {
        const char* key = isBlack              ? "rich.label.BackInnNotice"
                          : buff == tollFree   ? "rich.buff.3"
                          : buff == doubleToll ? "rich.buff.4"
                                               : "rich.label.InnNotice";
        const int64_t toll = std::abs(int64_t(taxes.taxMoney)) * (buff == doubleToll ? 2 : 1);
        Board::showResultGreenMsg(game_str(key, hotel->ownerName.str(), toll));
    }
    if (taxes.taxKind == (isBlack ? 1 : 0) && taxes.buyTimes <= (isBlack ? 9 : 10)) addButton(taxes.squareId);
}

void CTravelLayer::addButton(uint32_t squareId) {
    const CCXMLData house = Board::houseOf(squareId);
    const std::optional<CCPoint> position = Board::positionOf(house);
    if (!position || Board::isOwnInn(squareId)) return;
    removeRandomButton();
    const bool isForSale = house.number("btype") == CCPathInfo::Inn;
    m_actionButtonMenu = add(m_mapLayer, make<MyMenuNotPass>(), Board::SquareOffset, 400);
    m_actionButtonMenu->setVisible(!m_isThrowing);
    addTextBtn(m_actionButtonMenu,
               {0, Board::ButtonFrames, isForSale ? "rich.label.buy" : "rich.label.occpy", *position, Board::TextColor},
               {this, isForSale ? &CTravelLayer::buyInn : &CTravelLayer::ClickBattleScrupulous});
}
void CTravelLayer::setThrowing(bool isThrowing) {
    m_isThrowing = isThrowing;
    if (m_actionButtonMenu) m_actionButtonMenu->setVisible(!isThrowing);
    if (!isThrowing) return;
    // Also close the details about a square. A tap on the board would close them, but a tap on the throw button doesn't
    // reach the board.
    for (const Weak<CCNode>& told : {m_popup, m_tip})
        if (told) told->removeFromParent();
}
void CTravelLayer::removeRandomButton() { discard(m_actionButtonMenu); }

int64_t CTravelLayer::priceHere() const {
    const TravelHotelInfo* hotel = Board::findHotel(uint32_t(square().squareId));
    // `s_payTaxes` may still describe another inn, where the traveller stopped before.
    const bool isTollFromHere = G::s_payTaxes.squareId == uint32_t(square().squareId);
    return Board::innPrice(hotel ? hotel->buyTimes : isTollFromHere ? G::s_payTaxes.buyTimes : 0);
}
void CTravelLayer::buyInn() {
    // Refuse while the game waits for the reply to the last purchase. Otherwise `request` wouldn't send this purchase,
    // but the button would disappear.
    if (isAsking(S_2_C_BUY_HOTEL)) return refuse("notice.socket.error3");
    const int64_t price = priceHere();
    // The player needs more silver than the price. The exact amount isn't enough.
    if (G::charInfo.silver <= price) return refuse("error.train.error2");
    const auto answered = [] {
        if (G::s_buyHotel.buyResult != 1) refuse("rich.label.priceover");
    };
    ask([this, answered] {
        if (Board::isOwnInn(uint32_t(square().squareId))) return;
        removeRandomButton();
        request(Packet_C2S_BuyHotel(), {S_2_C_BUY_HOTEL}, answered, Quietly);
    })
        ->costNotice1("rich.alert.buy", price, 2)
        ->whilePriced([this] { return priceHere(); }, {this, &CTravelLayer::buyInn});  // others may buy it meanwhile
}

void CTravelLayer::ClickBattleScrupulous() {
    const bool holdsOne = std::ranges::any_of(Board::table().children("BlackInn"), [](CCXMLData blackInn) {
        return Board::isOwnInn(uint32_t(blackInn.number("id")));
    });
    if (!holdsOne) return battleScrupulous();
    ask(game_str("rich.label.attackblackinn"), {this, &CTravelLayer::battleScrupulous});
}
void CTravelLayer::battleScrupulous() {
    removeRandomButton();
    G::s2c_msg[S_2_C_BATTLE_RES] = G::s2c_msg[S_2_C_BATTLE_FAILED] = G::s2c_msg[S_2_C_DRAFT_RES] = false;
    send(Packet_C2S_TravelBattle{CCPathInfo::BlackInn});
    // If the server ignores this attack, the timer keeps waiting for the result. So `askBattle` stops the timer before
    // the next battle. Otherwise the timer would handle the result of that battle as the result of this attack.
    schedule(&CTravelLayer::battleScrupulousCallback);
}
void CTravelLayer::battleScrupulousCallback(float) {
    const bool isRefused = takeMark(S_2_C_BATTLE_FAILED);
    if (!isRefused && !takeMark(S_2_C_BATTLE_RES)) return;
    unschedule(&CTravelLayer::battleScrupulousCallback);
    if (!isRefused) return Board::beginBattle();
    BeforeBattle::tellRefusal(this);
    if (panel().panelEnabled && square().squareKind == CCPathInfo::BlackInn) addButton(uint32_t(square().squareId));
}
