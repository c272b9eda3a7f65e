// The people who walk through the city, and the purses on the map.
#include <algorithm>
#include <cmath>
#include <span>

#include "app/DebugLog.h"
#include "config/lookups/city.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/assistant/CCAssistantDialog.h"
#include "features/auctions/CPariteBusinessDialogNew.h"
#include "features/city/CCMoveNpcDialog.h"
#include "features/shops/CCSuperBusinessDialog.h"
#include "net/Mark.h"
#include "net/messages/activities.h"
#include "net/messages/auctions.h"
#include "net/messages/generals.h"
#include "scenes/CCGameMapBackLayer.h"
#include "state/campaign.h"
#include "state/CCDataUitls.h"
#include "state/character.h"
#include "state/city_life.h"
#include "state/event_details.h"
#include "state/presentation.h"
#include "ui/CCLayerPanZoom.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/FrameAnimation.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

namespace {

// The tags of three special walkers. The tag of any other walker is his index in G::patrolNpcInfos.
enum Walker { JadeMerchant = 50, Auctioneer = 222, Assistant = 333 };
// MostWalkers counts the special walkers too, because they stand in the same menu. MostWallets is
// also the size of the table in walletPlace(): an index from wallets() has a place there only as
// long as the table lists that many.
constexpr size_t MostWalkers = 10, MostWallets = 8;
constexpr int CampaignOfJade = 18, LevelOfAssistant = 110;

std::string sheetOf(const std::string& look) { return "Image/Anim/npc_anim/npc" + look + ".plist"; }
// Returns empty data for an index beyond the list, which callers can test like a missing entry in
// the table.
CCXMLData npcAt(size_t index) {
    const auto& npcs = G::patrolNpcInfos;
    return index < npcs.size() ? CCDataTools::getMoveNpcInfo(int(npcs[index].npcId)) : CCXMLData();
}
bool isAuctionOn() { return G::s_activitycrossServerShopAuctionInfo.endTime > CCDataUitls::serverTime(); }

// The map shows at most the first eight purses of the server's list.
std::span<const Wallet> wallets() {
    // The span points into the server's list and copies nothing. Call this again each time instead
    // of keeping the result, because a new message can replace the list.
    const auto& all = G::s_loadWalletInfo.wallets;
    return {all.data(), std::min(all.size(), MostWallets)};
}
// The positions are shuffled once, when the first purse is placed. They stay the same until the game is closed.
CCPoint walletPlace(size_t index) {
    static const auto places = [] {
        std::array<CCPoint, MostWallets> all{
            {{810, 300}, {570, 405}, {760, 525}, {375, 575}, {565, 731}, {628, 897}, {844, 948}, {1251, 740}}};
        // Shuffles from the last place down: with i = 7 the partner is one of the places 0 to 7,
        // with i = 1 one of 0 and 1. Swapping only reorders the places, so two purses never get
        // the same one.
        for (size_t i = all.size() - 1; i > 0; --i) std::swap(all[i], all[size_t(Chance::below(int(i) + 1))]);
        return all;
    }();
    return places[index];
}

}  // namespace

CCGameMapBackLayer::~CCGameMapBackLayer() {
    // The set holds each sheet once, and addNpcRun() loaded each once, so loads and removals
    // match.
    for (const std::string& sheet : m_npcSheets) CCReourceManager::removeSpriteFramesFromFile(sheet);
}

// Places everybody who is known when the map opens, without toasts, and then hands over to
// showNewNpcs(). The two special walkers go first, so that the list can't use up the places before
// them.
void CCGameMapBackLayer::npcListener(float) {
    if (G::isPassInstance(CampaignOfJade)) addNpcRun("_smsr", {{1130, 700}, {1380, 900}}, JadeMerchant);
    if (G::mainLevel() >= LevelOfAssistant) addNpcRun("_nwg", {{670, 425}, {944, 612}}, Assistant);
    for (; m_npcCount < G::patrolNpcInfos.size(); ++m_npcCount) addMovingNPC(m_npcCount);
    // These people have just been placed. A mark left over from them would make showNewNpcs()
    // announce the next arrivals, even if those came with a whole list.
    G::s2c_msg[S_2_C_PATROL_NPC_ADD] = false;
    schedule(&CCGameMapBackLayer::showNewNpcs, 0.1f);
}
// False if the table has no entry for this person.
bool CCGameMapBackLayer::addMovingNPC(size_t index) {
    const CCXMLData npc = npcAt(index);
    if (!npc) return false;
    std::vector<CCPoint> path;
    // The path is written as points between bars: "100,200|300,400" gives two points. A piece that
    // doesn't consist of two numbers is dropped.
    for (const std::string& point : CCDataTools::mySplit(npc.text("path"), '|')) {
        const auto numbers = CCDataTools::splitNumbers(point, ',');
        if (numbers.size() == 2) path.push_back({float(numbers[0]), float(numbers[1])});
    }
    // Without a single valid point nobody appears on the map, but the result is still true, so the
    // person can be announced. addNpcRun() must not get an empty path, because it reads the first
    // point and steps back from the last.
    if (!path.empty()) addNpcRun(npc.text("iconClass"), path, int(index));
    return true;
}

void CCGameMapBackLayer::addNpcRun(const std::string& look, const std::vector<CCPoint>& path, int tag) {
    constexpr float pointsPerSecond = 30;
    // A person from the list who finds the map full is not tried again, because `m_npcCount` moves
    // past him all the same. The auctioneer is tried again at each run of showAuctioneer().
    if (m_npcMenu->getChildren().size() >= MostWalkers) return;
    // `second` is true only the first time a look is used, so two walkers with the same look load
    // their sheet once.
    if (m_npcSheets.insert(sheetOf(look)).second) CCReourceManager::addSpriteFramesWithFile(sheetOf(look));
    const std::string picture = "npc" + look + "_up_0001.png";
    if (!SpriteFrameCache::shared().find(picture)) return;  // faceTowards() needs the picture
    auto* walker = make<CCMenuItemSprite>(CCReourceManager::spriteWithSpriteFrameName(picture), nullptr,
                                          Callback<CCObject*>(this, &CCGameMapBackLayer::npcCallBack));
    add(m_npcMenu, walker, path.front())->setTag(tag);

    std::vector<CCPoint> round = path;
    // Adds the way back without repeating the turning point: A, B, C becomes A, B, C, B, A. The
    // round ends where it began, so it can repeat without a jump. A path of one point gives no
    // steps, and the walker stands still.
    round.insert(round.end(), path.rbegin() + 1, path.rend());
    std::vector<CCAction*> steps;
    for (size_t i = 1; i < round.size(); ++i) {
        const CCPoint distance = round[i] - round[i - 1];
        // The lambda keeps its own copies of the look and the distance, because it runs long after
        // this method has returned.
        steps.push_back(Do::call([=, this] { faceTowards(walker, look, distance); }));
        // The time follows from the length of the leg, so the speed is the same everywhere. The
        // jade merchant's leg from (1130, 700) to (1380, 900) is about 320 points long and takes
        // about 10.7 seconds.
        steps.push_back(Do::moveTo(std::hypot(distance.x, distance.y) / pointsPerSecond, round[i]));
    }
    if (!steps.empty()) walker->runAction(Do::forever(Do::sequence(std::move(steps))));
}
// The names of the pictures stand for diagonals. For example, "up" is somebody who walks up and to the right.
void CCGameMapBackLayer::faceTowards(CCMenuItemSprite* walker, const std::string& look, CCPoint distance) {
    // A distance of zero counts as negative. So somebody who walks straight up gets "_left", and
    // somebody who walks straight to the right gets "_right".
    const char* const side =
        distance.x > 0 ? (distance.y > 0 ? "_up" : "_right") : (distance.y > 0 ? "_left" : "_down");
    auto* steps = make<CCAnimation>();
    for (int i = 1; i <= 4; ++i)
        steps->add(CCReourceManager::spriteFrameByName("npc" + look + side + "_000" + to_str(i) + ".png"));
    CCNode* picture = walker->getLook(CCMenuItemSprite::Normal);
    // Ends the loop of the previous direction, which would otherwise go on changing the same
    // picture. The walk itself goes on, because it is an action of the walker and not of his
    // picture.
    picture->stopAllActions();
    picture->runAction(Do::forever(Do::animate(steps, 1)));
}

// The first list of people may arrive after the map has opened, and needs no toast. So show a toast only after the
// message that adds a single person.
void CCGameMapBackLayer::showNewNpcs(float) {
    const bool isAnnounced = takeMark(S_2_C_PATROL_NPC_ADD);
    // addMovingNPC() must stand first in the condition. With the order reversed, people who come
    // without an announcement would never be added.
    for (; m_npcCount < G::patrolNpcInfos.size(); ++m_npcCount)
        if (addMovingNPC(m_npcCount) && isAnnounced)
            toast(game_str("dialog.patrol.text10") + npcAt(m_npcCount).text("name"), Leaf, {480, 380});
    // The auction begins and ends by the clock and not only by a message, so look at it in each
    // run.
    showAuctioneer();
}
void CCGameMapBackLayer::showAuctioneer() {
    CCNode* auctioneer = m_npcMenu->getChildByTag(Auctioneer);
    // If the map is full, addNpcRun() adds nobody and the next run tries again, so he appears once
    // there is room.
    if (isAuctionOn() && !auctioneer)
        addNpcRun("_hd", {{508, 349}, {788, 209}, {888, 329}, {1188, 219}}, Auctioneer);
    else if (!isAuctionOn() && auctioneer)
        auctioneer->removeFromParent();
}

void CCGameMapBackLayer::npcCallBack(CCObject* walker) {
    const int tag = static_cast<CCNode*>(walker)->getTag();
    switch (tag) {
        case JadeMerchant: addToScene(make<CCSuperBusinessDialog>()); return;
        case Assistant:
            if (G::mainLevel() >= LevelOfAssistant) addToScene(make<CCAssistantDialog>());
            return;
        case Auctioneer: return openAuction();
        default:
            // Any other tag is an index in the list of people. A negative one turns into a huge
            // number here, for which npcAt() returns empty data, so nothing opens.
            if (npcAt(size_t(tag))) addToScene(make<CCMoveNpcDialog>(size_t(tag)));
    }
}

// One of the two replies is enough to open the auction.
void CCGameMapBackLayer::openAuction() {
    auto& arrived = G::s2c_msg;
    // Clear both marks before asking. Otherwise a reply from an earlier visit would open the
    // dialog at once, with old data.
    arrived[S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO] = arrived[S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO] = false;
    // The condition runs after this method has returned. Its reference stays valid because it
    // refers to the global marks and not to a local copy.
    when(
        [&arrived] {
            return arrived[S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO] ||
                   arrived[S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO];
        },
        [] { CPariteBusinessDialogNew::addDialogToScene(); });
    send(Packet_C2S_CrossServerShopAuctionInfo());
}

void CCGameMapBackLayer::walletListener(float) {
    // Load both sheets before laying the purses: QT117 is the purse on the map, QT118 the effect
    // when it is opened.
    SpriteFrameCache::shared().addSheet("maincity/QT117.plist");
    SpriteFrameCache::shared().addSheet("maincity/QT118.plist");
    await({S_2_C_LOAD_WALLET_INFO}, &CCGameMapBackLayer::layWallets, EachTime);
    await({S_2_C_GET_WALLET_REWARD}, &CCGameMapBackLayer::waitWalletReward, EachTime);
    // The list may have arrived before the map opened, and then no message would trigger this.
    layWallets();
    schedule(&CCGameMapBackLayer::walletShowTimeUpRepeat, 1);
}
void CCGameMapBackLayer::layWallets() {
    // Start from an empty menu, so that a second list doesn't put new purses on top of the old
    // ones.
    m_walletMenu->removeAllChildren();
    for (size_t i = 0; i < wallets().size(); ++i) {
        // A purse already taken still uses up its index. So when the first one is gone, the second
        // stays at its own place and doesn't move up.
        if (wallets()[i].isTaken) continue;
        CCSprite* picture = makeSprite("QT117_0001.png");
        picture->runAction(loopFrames("QT117_00", 12, 0.9f));
        auto* wallet =
            make<CCMenuItemSprite>(picture, nullptr, Callback<CCObject*>(this, &CCGameMapBackLayer::walletCallBack));
        // The server identifies a purse by the time at which it appears.
        add(m_walletMenu, wallet, walletPlace(i), 10)->setTag(int(wallets()[i].time));
    }
    // Purses whose time is still to come have been laid too. Hide them now, and not only when the
    // timer first runs a second later.
    walletShowTimeUpRepeat(0);
}
// Runs once a second, so a purse appears at most about a second after its time. The tag connects
// an entry of the list with its item; entries without an item are passed over.
void CCGameMapBackLayer::walletShowTimeUpRepeat(float) {
    for (const Wallet& one : wallets())
        if (CCNode* wallet = m_walletMenu->getChildByTag(int(one.time)))
            show(static_cast<CCMenuItem*>(wallet), !one.isTaken && one.time <= CCDataUitls::serverTime());
}
void CCGameMapBackLayer::walletCallBack(CCObject* wallet) {
    const int time = static_cast<CCNode*>(wallet)->getTag();
    debugLog("walletCallBack msg.index=%d", time);
    // The tag is the purse's time, so it goes back to the server as the purse's identifier.
    request(Packet_C2S_GetWalletReward{uint32_t(time)}, {S_2_C_GET_WALLET_REWARD});
}
void CCGameMapBackLayer::waitWalletReward() {
    const auto& [time, type, value, unknown] = G::s_getWalletReward;
    // The purse may no longer be on the map, for example after a new list. The player still gets
    // the toast about his reward.
    if (CCNode* wallet = m_walletMenu->getChildByTag(int(time))) {
        // The effect belongs to the map and not to the purse, because the purse is removed in the
        // next line.
        CDialogButtonWidget::playAnimal(m_map, wallet->getPosition(), 12, "QT118_00", 0.6f, 50);
        wallet->removeFromParent();
    }
    walletShowTimeUpRepeat(0);
    const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(int(type), int(value));
    toast(game_str("maincity.wallet.tip", reward.name, reward.count), Leaf);
}
