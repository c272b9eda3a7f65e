#include "features/recharge/platform/PeltoPanels.h"

#include "app/CCGameSysTools.h"
#include "engine/CCAction.h"
#include "engine/CCProgressBar.h"
#include "ui/Captions.h"
#include "ui/CCOKDialog.h"
#include "ui/Numbers.h"
#include "web/CCGameHttp.h"
#include "web/CCReourceManager.h"

using User = GameUserData;

CCSprite* peltoPicture(const char* file) {
    CCSprite* picture = CCSprite::fromFile(file);
    return picture ? picture : make<CCSprite>();
}
CCProgressBar* addPeltoBar(CCNode* frame, const char* file, float x) {
    auto* bar = add(frame, make<CCProgressBar>(peltoPicture(file)), {x, middle(frame).y});
    bar->setAnchorPoint(LeftMiddle);
    return bar;
}
void movePeltoBar(CCProgressBar* bar, float percent) {
    bar->stopAllActions();
    bar->runAction(Do::between(0.2f, bar->getPercentage(), std::clamp(percent, 0.f, 100.f),
                               [bar](float now) { bar->setPercentage(now); }));
}

static void addAvatar(CCSprite* row, const User::Friends& friends, const std::string& userId, float x) {
    std::string address;
    if (const auto known = friends.find(userId); known != friends.end() && known->second.contains("profile_image_url"))
        address = known->second.at("profile_image_url");
    const std::vector<std::string> pieces = CCDataTools::mySplit(address, '/');
    const bool hasName = !pieces.empty() && pieces.back().find_first_not_of('.') != std::string::npos;
    CCSprite* avatar = CCReourceManager::spriteWithFilePelto(hasName ? "Image/Pelto/" + pieces.back() : "avatar.jpg",
                                                             {110, 110}, hasName ? address : "", "avatar.jpg");
    add(row, avatar, {x, middle(row).y})->setScale(0.45f);
}
static CCMenuItem* makeFriendButton(CCSprite* disabled = nullptr) {
    return make<CCMenuItemSprite>(peltoPicture("c263_1.png"), peltoPicture("c263_2.png"), disabled, nullptr);
}

void PeltoPanel::awaitEnd(const std::string& end, Callback<> then) {
    when([&end] { return !end.empty(); }, std::move(then));
}

PeltoPeoplePanel::PeltoPeoplePanel(const char* headingKey, float headingY, CCPoint barAt, float counterX,
                                   CCPoint noteAt) {
    addSprite(this, "UI/a/a486.png", {38, 42}, BottomLeft);
    addLabel(this, game_str(headingKey), {220, headingY}, PeltoHeading);
    m_dayBar = addPeltoBar(addSpriteFrame(this, "b11.png", barAt), "b32.png", 6);
    m_dayCounter = addNumber(this, {counterX, barAt.y});
    m_dayCounter->setString("0/30");
    addLabel(this, game_str("pelto.dialog.text3"), noteAt);
}
void PeltoPeoplePanel::updateInvitedNum() {
    const int64_t count = User::s_invited_count_today;
    m_dayCounter->setString(outOf(count, 30));
    movePeltoBar(m_dayBar, float(10 * count / 3));
}
void PeltoPeoplePanel::showRows(PeltoRows::Fill fill, Callback<int> pressed) {
    m_list = PeltoRows::replace(m_list, this, {{38, 130, 368, 230}, "UI/a/a488.png"}, m_records.size(), std::move(fill),
                                std::move(pressed));
    updateInvitedNum();
}
void PeltoPeoplePanel::message(const char* method, const std::string& text, const char* refusal, Callback<> sent) {
    static constexpr const char* outcome = "getIsSendPeltoMsgSuc";
    CCGameSysTools::setInfo(method, text);
    when([] { return !CCGameSysTools::getInfo(outcome).empty(); },
         [=, this] { CCGameSysTools::isTrue(outcome) ? sent() : tell(refusal, OneLine, 55); });
}

// The ranking of the friends. The value "message_blocked" in each record decides what the button of the row does:
// 1: The row is the player's own. The button stops gifts from friends.
// 2: In the player's own row, the button allows these gifts again. In a friend's row, it is disabled, because the
//    friend accepts no gifts.
// 3: The button sends the friend a gift.
// 4: The button is disabled, because the friend has already got a gift.

CCPeltoFriendsList::CCPeltoFriendsList() : PeltoPeoplePanel("pelto.dialog.text6", 378, {150, 100}, 260, {168, 70}) {}

void CCPeltoFriendsList::updateInfos() {
    m_records = User::s_rank_data;
    m_records.resize(std::min(m_records.size(), size_t(std::max(0, User::s_rank_count))));
    showRows(std::bind_front(&CCPeltoFriendsList::addFriend, this), {this, &CCPeltoFriendsList::pressed});
}
void CCPeltoFriendsList::addFriend(PeltoRows& list, CCSprite* row, size_t index) {
    Record& one = m_records[index];
    const std::string& state = one["message_blocked"];
    const bool isLit = state == "1" || state == "3";
    const float y = middle(row).y;
    CCMenuItem* button = list.addButton(row, index, makeFriendButton(), 304);
    button->setEnabled(isLit || (state == "2" && one["loginname"] == User::s_pelto_userid));
    CCSprite* sign = addSprite(button, isLit ? "d858.png" : "d858_1.png", middle(button));
    if (state == "1" || state == "2") addLabel(sign, isLit ? "ON" : "OFF", {35, 5}, Yellow, 15);
    addLabel(row, one["rank"], {20, y}, Cream, 22);
    addAvatar(row, User::s_pelto_app_friends, one["loginname"], 62);
    addLabel(row, shortened(one["nickname"], 17, 6), {180, y}, White, AlignLeft, 15);
    addLabel(row, shortened(one["pelto_nick"], 9, 3), {100, y + 5}, White, AlignLeft, 18);
    addLabel(row, one["fighting_power"], {100, y - 15}, White, AlignLeft, 14);
}
void CCPeltoFriendsList::pressed(int index) {
    Record& one = m_records[size_t(index)];
    if (one["message_blocked"] == "2") return receiveGifts(true);
    if (one["message_blocked"] == "1")
        return void(
            ask([this] { receiveGifts(false); }, 50)->setStr("친구로부터 선물을 받지 않도록 설정하시겠습니까?"));
    const auto give = [this, id = one["loginname"]] {
        message("sendGiftoFriend", id + "," + User::s_gift_message, "상대방에게 선물을 보낼 수 없습니다", [this, id] {
            CCGameHttp::sharedGameHttp()->sendGift(id);
            reloadAfter(CCGameHttp::sendGiftEnd);
        });
    };
    ask(give, 50)->setStr1("[" + one["pelto_nick"] + "]님께 선물을 보내고, Pelto으로 메시지를 보내겠습니까?");
}
void CCPeltoFriendsList::receiveGifts(bool receives) {
    CCGameHttp::sharedGameHttp()->messageBlock(receives);
    reloadAfter(CCGameHttp::getMsgBlockEnd);
}
void CCPeltoFriendsList::reloadAfter(const std::string& end) {
    awaitEnd(end, [this, &end] {
        if (end == "true") updateInfos();
    });
}

// Invitations

CCPeltoFriendsAddList::CCPeltoFriendsAddList()
    : PeltoPeoplePanel("pelto.dialog.text8", 377, {190, 105}, 310, {220, 75}) {
    updateInvitedNum();
}

void CCPeltoFriendsAddList::updateInfos() {
    m_records.clear();
    for (const auto& [id, one] : User::s_pelto_friends) m_records.push_back(one);
    if (m_records.empty()) addLabel(this, "초대 가능한 친구가 없습니다", {220, 275}, Straw, 18);
    const auto addFriend = [this](PeltoRows& list, CCSprite* row, size_t index) {
        Record& one = m_records[index];
        CCMenuItem* button = list.addButton(row, index, makeFriendButton(peltoPicture("c263_3.png")), 304);
        button->setEnabled(one["hasinvited"] != "true");
        addLabel(button, game_str("pelto.dialog.text15"), middle(button));
        addAvatar(row, User::s_pelto_friends, one["user_id"], 62);
        addLabel(row, shortened(one["nickname"], 9, 3), {100, middle(row).y}, White, AlignLeft, 18);
    };
    showRows(addFriend, {this, &CCPeltoFriendsAddList::invite});
}
void CCPeltoFriendsAddList::invite(int index) {
    Record& one = m_records[size_t(index)];
    const auto agreed = [this, id = one["user_id"]] {
        message("invitedFriend", id + "," + User::s_invite_message, "이미 초대한 친구 입니다", [this, id] {
            CCGameHttp::sharedGameHttp()->invitedFriend(id);
            awaitEnd(CCGameHttp::invitedEnd, {this, &CCPeltoFriendsAddList::invited});
        });
    };
    ask(agreed, 50)->setStr1("[" + one["nickname"] + "]님께 Pelto으로 메시지를 보내겠습니까?");
}
void CCPeltoFriendsAddList::invited() {
    if (CCGameHttp::invitedEnd == "false") return tell("Server not responding", OneLine, 55);
    tell(CCGameHttp::invitedEnd, OneLine, 55);
    updateInfos();
}

// Gifts

CCPeltoGiftsList::CCPeltoGiftsList(Callback<> listed) : m_listed(std::move(listed)) {
    addSprite(this, "UI/a/a487.png", {410, 157}, BottomLeft);
    addLabel(this, game_str("pelto.dialog.text7"), {580, 344}, PeltoHeading);
}

void CCPeltoGiftsList::updateInfos() {
    m_records = User::s_gift_data;
    const auto addGift = [this](PeltoRows& list, CCSprite* row, size_t index) {
        Record& gift = m_records[index];
        list.addButton(row, index, makeButton("c63", game_str("pelto.dialog.text16"), White, 18), 290);
        addMultiLineLabel(row, gift["gift_title"], {180, 60}, {73, middle(row).y}, White, AlignLeft, 16, LeftMiddle);
        addAvatar(row, User::s_pelto_app_friends, gift["user_id"], 36);
    };
    m_list = PeltoRows::replace(m_list, this, {{410, 167, 348, 160}, "UI/a/a489.png"}, m_records.size(), addGift,
                                {this, &CCPeltoGiftsList::receive});
    m_listed();
}
void CCPeltoGiftsList::receive(int index) {
    CCGameHttp::sharedGameHttp()->reciveGift(m_records[size_t(index)]["gift_sid"]);
    awaitEnd(CCGameHttp::getGiftRevEnd, [this] {
        if (CCGameHttp::getGiftRevEnd != "false")
            tell(CCGameHttp::getGiftRevEnd, OneLine, 55, {this, &CCPeltoGiftsList::updateInfos});
    });
}
