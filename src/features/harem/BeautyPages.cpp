/*
 * Builds the harem's tabs: two pages of confidants and a catalogue, each with a scrolling list on
 * the left and a replaceable layer on the right. A page of confidants requests its list first and
 * builds itself when the reply arrives; the base build() fills the left side before the derived
 * ones add their own buttons and the first layer on the right. The lists are drawn from the global
 * harem state, so after a change the state has to be updated first and the list rebuilt
 * afterwards. The chosen beauty's id survives such a rebuild.
 */
#include "features/harem/BeautyPages.h"

#include <algorithm>

#include "features/harem/BeatyTalkLayer.h"
#include "features/harem/OneKeyFindLayer.h"
#include "features/harem/TalkFindLayer.h"
#include "features/school/NewChildBornLayer.h"
#include "net/messages/character.h"
#include "net/messages/overlay.h"
#include "state/family.h"
#include "state/harem.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"
#include "ui/tellForceChange.h"
#include "ui/Tips.h"

using namespace Protocol;

static const DialogTab<IntimateDialog> NAMELESS{Tab::Friends};
static const DialogTab<AttributeDialog> NAMELESS{Tab::BeautyTalents};
static const DialogTab<BeautyListDialog> NAMELESS{Tab::Beauties};
// Both the button and its callback test this level. AttributeDialog hides the button below it,
// while IntimateDialog shows the button to everyone and leaves it to the callback to name the
// required level.
static constexpr int OneKeyVip = 8;

// Load the beauties' levels again. If the previous page has closed before the reply to a talk arrived, the stored
// levels are outdated.
BeautyPage::BeautyPage() : m_menu(add(this, make<MyMenu>(), {}, 10)) { send(Packet_C2S_BosomFriendNpcInfo()); }
// Creates m_listPanel, so it has to run before addListTitle() and before a list is placed relative
// to that panel. The back button closes the page only when the reply to its request has arrived.
void BeautyPage::addFooter(float backX, float helpX) {
    m_listPanel = addSprite(this, "UI/a/a474.png", {130, 250}, Middle, 2);
    addTextBtn(m_menu, Harem::button("c48", "wifeandson.goback", {backX, 35}), [this] {
        request(
            Packet_C2S_BosomFriendSysInfo(), {S_2_C_BOSOM_FRIEND_SYS_INFO}, [this] { removeFromParent(); }, Quietly);
    });
    CCNode* help = add(this, make<CCNode>(), {}, 10);
    addLabel(help, game_str("wifeandson.shuoming11"), {helpX, 40}, White, 14)->setAnchorPoint(BottomLeft);
    addLabel(help, game_str("wifeandson.shuoming22"), {helpX, 25}, White, 14)->setAnchorPoint(BottomLeft);
}
void BeautyPage::addListTitle(const char* key) {
    addLabel(m_listPanel, game_str(key), {middle(m_listPanel).x, m_listPanel->getContentSize().height - 10}, White, 14);
}

// Confidants

BosomFriendsPage::BosomFriendsPage() {
    // build() is virtual and has to run from the reply. Called directly in this constructor, it
    // would be the base version, because the derived part of the object doesn't exist yet.
    request(Packet_C2S_BosomFriendInfo(), {S_2_C_BOSOM_FRIEND_INFO}, [this] { build(); });
}
void BosomFriendsPage::build() {
    addFooter(740, 230);
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.saybaybay", {60, 35}), [this] { byeCallback(false); });
    addTextBtn(m_menu, Harem::button("c47", "wifeandson.saybaybayExt", {170, 35}), [this] { byeCallback(true); });
    addSprite(Harem::addSidePanel(this), "UI/a/a473.png", {265, 32});
    m_numLabel = addLabel(m_listPanel, "", {120, 10}, White, 18);
    refreshWoman();
}
CCMenuItem* BosomFriendsPage::addOneKeyFind() {
    return addTextBtn(m_menu, {0, "c47", "wifeandson.onekeyfind", {625, 35}, White, 16},
                      [this] { oneKeyFindCallback(); });
}
// Rebuilds the list from the global state. Three faces fit in a row, so 7 friends need (7 + 2) / 3
// = 3 rows and a height of 65 * 3 + 170 = 365. The space of 170 is for the summary below the
// faces.
void BosomFriendsPage::refreshWoman() {
    const auto& friends = G::bosomFriendInfo.friends;
    const int count = int(friends.size()), rows = (count + 2) / 3;
    discard(m_list);
    m_list = Harem::addList(this, {{40, 90}, {200, 320}}, 65 * float(rows) + 170, 2);
    const CCPoint first = m_listPanel->getPosition() - middle(m_listPanel) + CCPoint{60, 305};
    for (int i = 0; i < count; ++i) {
        const Harem::Woman woman(int(friends[size_t(i)].womanId));
        // The place depends on the index, so a beauty missing from the table leaves a gap. She
        // still counts in the number below the list.
        if (!woman.record) continue;
        CCMenuItem* face = m_list->addFace(woman.icon(), first + CCPoint{60 * float(i % 3), -65 * float(i / 3)}, 0.6f,
                                           [this, id = woman.id] { chooseWoman(id); });
        if (woman.id == m_chosenWomanId) m_list->choose(face);
    }
    // With no friends there are no rows, and the maximum keeps the summary where it would be below
    // a single row.
    addSummary(first + CCPoint{60, -125 - 65 * float(std::max(0, rows - 1))});
    m_numLabel->setString(outOf(count, Harem::friendLimit()));
}
void BosomFriendsPage::chooseWoman(int id) {
    m_chosenWomanId = id;
    const Harem::Woman woman(id);
    BeatyTalkLayer::open(this, {id, woman.level(), woman.exp(), BeatyTalkLayer::AsFriend});
}

// The id is copied at the start, so the answer and the question concern this beauty even if the
// player selects another one in the meantime. A farewellState of -1 in her fresh record rules out
// the farewell.
void BosomFriendsPage::byeCallback(bool withGold) {
    const int id = m_chosenWomanId;
    if (!id) return toast(game_str("wifeandson.nonoitce5"));
    Harem::askAbout(*this, id, [this, id, withGold] {
        if (G::s_idBosomFriendPersonalInfo[id].farewellState == -1) return refuse("wifeandson.saybyebye.error1");
        const char* question = withGold ? "wifeandson.saygoodbayNewExt" : "wifeandson.saygoodbayNew";
        ask([this, id, withGold] { sayGoodbye(id, withGold); })->setStr1(game_str(question, Harem::Woman(id).name()));
    });
}
void BosomFriendsPage::sayGoodbye(int id, bool withGold) {
    using Request = Packet_C2S_BosomFriendDearWith;
    if (withGold && G::charInfo.gold < 100) return refuse("cities.battle.text120");
    const auto parted = [this, id, withGold] {
        const Harem::Woman woman(int(G::bosomFriendDearWith.womanId));
        // Without gold the farewell costs one level, because !withGold counts as 1: level 5
        // becomes 4, and level 0 stays 0. With gold the level is kept. Experience is kept too,
        // except at the top level, where it is stored as 0.
        const int level = std::max(0, woman.level() - !withGold);
        if (woman.record) woman.setProgress(level, level == Harem::TopLevel ? 0 : woman.exp());
        // The reply may arrive late. Maybe the player has selected another beauty meanwhile.
        const bool isChosen = m_chosenWomanId == id;
        if (isChosen) m_chosenWomanId = 0;
        // The list is redrawn only after the server has sent the new friends, otherwise the parted
        // beauty would still be in it.
        request(Packet_C2S_BosomFriendInfo(), {S_2_C_BOSOM_FRIEND_INFO}, [this, isChosen] {
            refreshWoman();
            if (isChosen) TalkFindLayer::open(this);
        });
        tellForceChange();
    };
    request(Request{uint32_t(id), withGold ? Request::GoodbyeWithGold : Request::Goodbye},
            {S_2_C_BOSOM_FRIEND_FAMOUS_DEAL_WITH}, parted);
}
void BosomFriendsPage::oneKeyFindCallback() {
    if (G::charInfo.vipLevel < OneKeyVip) return CCDataTools::showVipLvlRequire(OneKeyVip);
    askOnce(CostNotice::OneKeyFind, [this] {
        addToScene(make<OneKeyFindLayer>(this), 100);
    })->setStr1(game_str("wifeandson.onekeyfindNotice"));
}

void AttributeDialog::build() {
    BosomFriendsPage::build();
    if (G::charInfo.vipLevel >= OneKeyVip) addOneKeyFind();
    TalkFindLayer::open(this);
}
// The sums hang on the list's sheet, so they scroll with the faces and vanish when refreshWoman()
// discards the list. Each rebuild therefore has to create m_sums again before showSums() uses it.
void AttributeDialog::addSummary(CCPoint at) {
    m_sums = addSprite(m_list->sheet(), "UI/a/a481.png", at);
    showSums();
}
// Adds up the bonuses by the name of their effect. Two beauties with the same effect and bonuses
// of 30 and 45 share one line with +75. The map sorts the lines by name.
void AttributeDialog::showSums() {
    m_sums->removeAllChildren();
    struct Sum {
        int love = 0, happiness = 0;
    };
    std::map<std::string, Sum> sums;
    for (const BosomFriendInfo& record : G::bosomFriendInfo.friends) {
        const Harem::Woman woman(int(record.womanId));
        if (!woman.record) continue;
        Sum& sum = sums[CCDataTools::getEffectById(woman.record.text("attrType"))];
        sum.love += woman.bonus("effectValue", int(record.level));
        sum.happiness += woman.bonus("effectValue2", woman.happiness());
    }
    CCPoint place{middle(m_sums).x - 25, 140};
    for (const auto& [name, sum] : sums) {
        const CCLabel* love = addLabel(m_sums, name + " +" + to_str(sum.love), place);
        addLabel(m_sums, " (+" + to_str(sum.happiness) + ")", place + CCPoint{middle(love).x, 0}, Red, AlignLeft);
        place.y -= 27;
    }
}

void IntimateDialog::build() {
    BosomFriendsPage::build();
    addOneKeyFind();
    addListTitle("wifeandson.getedwife");
    setTag(Tag);
    // A new child takes precedence, and the search layer isn't opened then.
    if (G::isHasNewChild == 1)
        addChild(make<NewChildBornLayer>(), 10);
    else
        TalkFindLayer::open(this);
}

// The catalogue

BeautyListDialog::BeautyListDialog() {
    addFooter(700, 60);
    addListTitle("wifeandson.meinvminglu");
    TalkFindLayer::open(this);
    refreshBeauties();
}
void BeautyListDialog::refreshBeauties() {
    // The defaulted comparison goes through the members in the order of their declaration, so
    // reordering them changes the list. Sorted with greater, golden beauties come first, then
    // those with more experience, and the higher id decides a tie.
    struct Rank {
        bool isGolden;
        int64_t experience;
        int id;
        auto operator<=>(const Rank&) const = default;
    };
    std::vector<Rank> ranks;
    for (const auto& [key, level] : G::g_idAndLel) {
        const Harem::Woman woman(std::atoi(key.c_str()));
        // Experience within a level starts again from a low value, so the total for the level is
        // added. A total of 300 and 40 within the level rank as 340.
        const int64_t earlier = std::atoll(CCDataTools::getTotalExpByLvl(level, woman.levelType()).c_str());
        if (woman.record) ranks.push_back({woman.levelType() == 1, earlier + woman.exp(), woman.id});
    }
    std::ranges::sort(ranks, std::greater());
    discard(m_list);
    // Two faces share a row, and an odd one gets its own: 5 beauties need 3 rows and a height of
    // 240.
    m_list = Harem::addList(this, {{30, 90}, {195, 320}}, 80 * float((ranks.size() + 1) / 2), 100);
    for (size_t i = 0; i < ranks.size(); ++i) {
        const Harem::Woman woman(ranks[i].id);
        m_list->addFace(woman.icon(), {90 + 85 * float(i % 2), 370 - 80 * float(i / 2)}, 0.8f, [this, woman] {
            BeatyTalkLayer::open(this, {woman.id, woman.level(), woman.exp(), BeatyTalkLayer::InCatalogue});
        });
    }
}
