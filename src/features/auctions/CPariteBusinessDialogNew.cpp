/*
 * Runs a dialog in which the player bids on lots that are sold between servers. The dialog loads
 * its pictures, builds its frame and then a scroll list, in which each lot refreshes itself once a
 * second from the shared auction state. A bid travels from the lot's button through a confirmation
 * to the server. Its reply reaches the dialog, which requests the player's own bids, and that
 * answer updates the lots in place. The list is rebuilt only when the day or the lots' end times
 * change, so a bid being typed survives ordinary news.
 */
#include "features/auctions/CPariteBusinessDialogNew.h"

#include <algorithm>

#include "net/messages/activities.h"
#include "net/messages/auctions.h"
#include "net/messages/character.h"
#include "net/messages/city_life.h"
#include "net/messages/events.h"
#include "state/auctions.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/newDay.h"
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/eachChange.h"
#include "ui/TextFieldTTFDefaultTest.h"

using namespace Protocol;

// Serves both as the frame of the scroll list and, scaled, as the view area of each lot's menu.
// Keep one constant for both, or the buttons would react to a different area from the one that
// shows them.
static constexpr CCRect LotsView{265, 65, 500, 260};

// One lot in the list, with its reward, price, state and bid field. It reads the player's bid and
// the best bid from shared state at each update and keeps neither, so calling updateTime is enough
// to show news.
class CPariteBusinessDialogListItem : public CCNode, public Widgets {
public:
    explicit CPariteBusinessDialogListItem(int id);
    void updateTime(float = 0);

private:
    void showState(const std::string& text, ccColor3B color, bool takesBid);
    void showWinner();
    void showPrice(int64_t gold);
    void OnClick(int) override;
    void sendBid(int64_t bid);
    // True while the player may already have bid on this lot, although the dialog doesn't show his bid yet.
    bool isBidding() const {
        // A bid passes through two waits: this lot's wait for the reply to the bid, then the
        // dialog's wait for the player's own bids. Without the second check, a tap between the two
        // could send another bid.
        return isAsking(S_2_C_CROSS_SERVER_SHOP_AUCTION) ||
               CPariteBusinessDialogNew::pThis->isAsking(S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO);
    }

    const int m_id;
    // A copy, so the lot keeps its times and cost even if the shared map changes; new values
    // appear when the list is rebuilt. It must stay declared after m_id and before m_reward,
    // because members are initialised in this order and each one reads the one before.
    const G::activitycrossServerShopAuctionBase m_lot;
    const Reward m_reward;
    CCMenu* m_menu;
    CCLabel *m_priceCaption, *m_price, *m_state, *m_result;
    CCSprite* m_inputFrame;
    TextFieldTTFDefaultTest* m_input;
    // True from building until the end of the lot has been handled. It limits the request for the
    // winner to one per lot, and a lot that was already over when built sends none.
    bool m_isOpen = false;
};

CPariteBusinessDialogListItem::CPariteBusinessDialogListItem(int id)
    : Widgets(700, 5),
      m_id(id),
      m_lot(G::s_activitycrossServerShopAuctionRwardInfo.at(id)),
      m_reward(Reward::read(m_lot.reward, Reward::Never).value_or(Reward())) {
    constexpr ccColor3B pale{255, 255, 188};
    CCSprite* back = addSprite(this, "UI/a/a825.png", {});
    if (!m_reward.icon.empty()) addPicture(back, m_reward.icon, {.scale = 0.7f, .at = CCPoint{43, 85}});
    addLabel(back, to_str(m_reward.count), {43, 40});
    addLabel(back, game_str("parite.business.dialogNew.item.text01"), {114, 111});
    addLabel(back, m_reward.name, {204, 111}, pale);
    addLabel(back, game_str("parite.business.dialogNew.item.text02"), {114, 79});
    m_state = addLabel(back, "", {204, 79});
    m_priceCaption = addLabel(back, game_str("parite.business.dialogNew.item.text03"), {114, 47});
    m_price = addLabel(back, "", {204, 47}, {248, 246, 0});
    m_result = addLabel(back, "", {middle(back).x, 15}, pale, 14);
    m_menu = add(back, make<MyMenuNotPass>());
    // The view area is given in scaled units, unlike the positions of the labels and sprites here.
    m_menu->setViewPosition({LotsView.origin.x * G::scaleX, LotsView.origin.y * G::scaleY});
    m_menu->setViewContent({LotsView.size.width * G::scaleX, LotsView.size.height * G::scaleY});
    addTextBtn(m_menu, {0, "c350", "parite.business.dialogNew.item.text04", {200, 15}, White, 16});
    m_inputFrame = addSprite(back, "UI/a/a824_1.png", {80, 17});
    const CCPoint centre = middle(m_inputFrame);
    m_input = addTextField(m_inputFrame,
                           {.at = centre, .touchArea = {centre.x - 70, centre.y - 15, 140, 30}, .digitsOnly = true},
                           [this](int typed) {
                               // Limits the bid to what is left after the lot's cost: with 1000
                               // gold and a cost of 300, typing 900 turns into 700. The outer max
                               // keeps the limit at 0 or above, because std::clamp needs an upper
                               // bound that is not below the lower one.
                               const int64_t most = std::max<int64_t>(int64_t(G::charInfo.gold) - m_lot.cost, 0);
                               m_input->setText(to_str(std::clamp<int64_t>(typed, 0, most)));
                           });
    showPrice(m_lot.cost);
    // Gives a defined state without a bid field first, since updateTime changes nothing in the
    // exact second of the start or the end.
    showState("", White, false);
    schedule(&CPariteBusinessDialogListItem::updateTime, 1);
    updateTime();
    m_isOpen = CCDataUitls::serverTime() <= m_lot.endTime;
}

// Runs once a second and also whenever the dialog receives news. After the end the timer stops,
// but a later call from showNews still comes here and fills in the winner once the reply has
// arrived.
void CPariteBusinessDialogListItem::updateTime(float) {
    constexpr ccColor3B closed{233, 56, 55};
    const int64_t now = CCDataUitls::serverTime();
    if (now > m_lot.endTime) {
        showState(game_str("parite.business.dialogNew.item.text08"), closed, false);
        showWinner();
        unschedule(&CPariteBusinessDialogListItem::updateTime);
        if (std::exchange(m_isOpen, false)) send(Packet_C2S_CrossServerShopAuctionInfo());  // requests the winner
    } else if (now < m_lot.startTime) {
        showState(CCDataUitls::getTimeHourStr(int32_t(m_lot.startTime - now)) +
                      game_str("parite.business.dialogNew.item.text12"),
                  closed, false);
    } else if (now > m_lot.startTime && now < m_lot.endTime) {
        // Null means that the player has not bid on this lot, and only then are the button and the
        // field shown.
        const AuctionSelfInfo* own = CCDataTools::getAuctionSelfInfoById(m_id);
        showState(CCDataUitls::getTimeHourStr(int32_t(m_lot.endTime - now)), {0, 255, 70}, !own);
        m_result->setString(own ? game_str("parite.business.dialogNew.item.text05", own->gold) : "");
    }
}
void CPariteBusinessDialogListItem::showState(const std::string& text, ccColor3B color, bool takesBid) {
    m_state->setString(text);
    m_state->setColor(color);
    m_menu->setVisible(takesBid);
    m_inputFrame->setVisible(takesBid);
}
void CPariteBusinessDialogListItem::showWinner() {
    const AuctionOtherInfo* best = CCDataTools::getAuctionOtherInfoById(m_id);
    m_result->setString(
        game_str("parite.business.dialogNew.item.text06", best ? "[" + best->server.str() + "]" + best->name.str()
                                                               : game_str("parite.business.dialogNew.item.text11")));
    m_priceCaption->setString(game_str("parite.business.dialogNew.item.text13"));
    showPrice(best ? best->gold : 0);
}
// Keeps only the part before the first space. If the text has no space, find returns npos and
// substr keeps the whole text.
void CPariteBusinessDialogListItem::showPrice(int64_t gold) {
    const std::string text = to_str(gold) + game_str("parite.business.dialogNew.item.text09");
    m_price->setString(text.substr(0, text.find(' ')));
}

void CPariteBusinessDialogListItem::OnClick(int) {
    if (G::charInfo.vipLevel <= 1) return refuse("parite.business.dialogNew.item.text15");
    // An empty field gives 0 and is refused below. The cap protects the later cast to 32 bits,
    // where 4294967296 would otherwise turn into 0.
    const int64_t bid = std::min<int64_t>(std::strtoll(m_input->getText().c_str(), nullptr, 10), UINT32_MAX);
    if (bid < 1) return refuse("parite.business.dialogNew.item.text14");
    if (isBidding()) return;
    ask([this, bid] { sendBid(bid); }, 50)
        ->setStr1(game_str("parite.business.dialogNew.item.text10", m_input->getText(), m_lot.cost, m_reward.name));
}
// Checks gold and waiting bids again, because both can change while the question is open. The bid
// comes on top of the cost: with 1000 gold and a cost of 300, 700 passes and 701 is refused.
void CPariteBusinessDialogListItem::sendBid(int64_t bid) {
    if (bid + m_lot.cost > G::charInfo.gold) return refuse("error.train.error3");
    if (isBidding()) return;
    request(Packet_C2S_CrossServerShopAuction{uint32_t(m_id), uint32_t(bid)}, {S_2_C_CROSS_SERVER_SHOP_AUCTION});
}

// Two lots share a row only if their ids are consecutive.
class CPariteBusinessDialogList : public CCDialogViewUiExt {
public:
    // Updates the existing lots without rebuilding them, which keeps the text in their bid fields.
    void showNews() {
        for (auto* lot : m_lots) lot->updateTime();
    }

private:
    CCSize OnInit() override {
        const auto& lots = G::s_activitycrossServerShopAuctionRwardInfo;
        // Ids are expected to run from 1 to the number of lots. The contains check comes before
        // at, which would throw for a gap.
        const auto isShown = [&](int id) {
            return id <= int(lots.size()) && lots.contains(id) &&
                   CCDataTools::getStateIsHaveOneDay(lots.at(id).endTime);
        };
        // Each row lowers y before it places its lots, so rows stand at -42, -177, -312 and so on.
        float y = 93, height = 0;
        const auto addLot = [&](int id, float x) {
            m_lots.push_back(add(m_content, make<CPariteBusinessDialogListItem>(id), {x, y}));
            height += 135;
        };
        for (int id = 1; id <= int(lots.size()); ++id) {
            if (!isShown(id)) continue;
            y -= 135;
            addLot(id, 370);
            // Raising id here makes the loop skip the partner just placed. With lots 1, 2 and 4
            // shown, 1 and 2 share a row and 4 starts the next one on the left.
            if (isShown(id + 1)) addLot(++id, 625);
        }
        return {0, height};
    }

    std::vector<CPariteBusinessDialogListItem*> m_lots;
};

static const Opens<CPariteBusinessDialogNew> NAMELESS{[] {
    send(Packet_C2S_CrossServerShopAuctionInfo());
    CPariteBusinessDialogNew::addDialogToScene();
}};

void CPariteBusinessDialogNew::OnInit() {
    // The pictures include those of the lots, so the list can't be built before this callback. If
    // the scroll view was set up earlier, it was left empty, and the refresh now fills it.
    buildWith({"UI/a/a{114,824,825,824_1}.png"}, [this] {
        setUI();
        if (m_listWaits) RefreshView(0);
    });
}
void CPariteBusinessDialogNew::OnInitScrollView(std::vector<InitViewStu>& views) {
    // m_countdown is created in setUI, so null means that the pictures are not ready yet.
    m_listWaits = !m_countdown;
    if (!m_listWaits) views.push_back({make<CPariteBusinessDialogList>(), LotsView.origin, LotsView.size});
}
void CPariteBusinessDialogNew::setUI() {
    constexpr ccColor3B orange{255, 172, 41};
    CCSprite* back = addSprite(this, "UI/a/a114.png", {400, 240});
    const auto [w, h] = back->getContentSize();
    addLabel(back, game_str("parite.business.dialogNew.text01"), {w / 2, h - 25}, Cream, 20);
    addSprite(back, "UI/a/a824.png", middle(back));
    addMultiLineLabel(back, game_str("parite.business.dialogNew.text04"), {170, 200}, {60, 240}, orange, AlignCentre,
                      16, TopLeft);
    addLabel(back, game_str("parite.business.dialogNew.text02"), {w / 2 + 40, h - 70}, orange);
    m_countdown = addLabel(back, game_str("parite.business.dialogNew.text05"), {w / 2 + 200, h - 70}, {0, 255, 70}, 18);
    addLabel(back, game_str("parite.business.dialogNew.text03"), {w / 2 + 120, h - 110}, {255, 255, 188});
    addTextBtn(add(this, make<MyMenu>()), {520, "c52", "", {w - 10, h - 10}});
    AddCmdIdObserver({S_2_C_CROSS_SERVER_SHOP_AUCTION, S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER,
                      S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO, S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO});
    // The lots change when a new day begins, and sometimes also within a day.
    const auto lots = [] {
        // The day and the end times form the value that is watched. Bids are left out on purpose
        // of this comparison, so a new bid never rebuilds the list.
        std::vector<int64_t> ends{countedDay()};
        for (const auto& [id, lot] : G::s_activitycrossServerShopAuctionRwardInfo) ends.push_back(lot.endTime);
        return ends;
    };
    eachChange(this, lots, [this] { RefreshView(0); });
}
// Does nothing until setUI has made the countdown, then closes the dialog once the whole auction
// is over.
void CPariteBusinessDialogNew::OnTick() {
    if (!m_countdown) return;
    const int64_t end = G::s_activitycrossServerShopAuctionInfo.endTime;
    if (end <= CCDataUitls::serverTime()) return Close();
    m_countdown->setString(CCDataUitls::getTimeDayStr(int32_t(std::max<int64_t>(end - CCDataUitls::serverTime(), 0))));
}
// The reply to a bid leads to a request for the player's own bids, and news of another bid to a
// plain request for the auction's data. The remaining two replies carry that data, so they only
// redraw the lots, provided the list exists.
bool CPariteBusinessDialogNew::OnCmdIdObserver(int id) {
    if (id == S_2_C_CROSS_SERVER_SHOP_AUCTION)
        request(Packet_C2S_CrossServerShopAuctionInfo(), {S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO});
    else if (id == S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER)
        send(Packet_C2S_CrossServerShopAuctionInfo());
    else if (auto* lots = viewOf<CPariteBusinessDialogList>(0))
        lots->showNews();  // updates the lots in place, because the player may be typing a bid
    return true;
}
