#include "features/formations/BosmFriendFormation.h"

#include "app/GlobelValue.h"
#include "features/formations/FormationArrangement.h"
#include "net/messages/character.h"
#include "state/bosom_formations.h"
#include "ui/CCOKDialog.h"
#include "ui/liesOn.h"
#include "ui/MyMenu.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr int MostRows = 5, MostBought = 2, Buy = 1040;
static constexpr float RowHeight = 95;

BosmFriendFormationList::BosmFriendFormationList() {
    setInitInfo(true, {}, {150, 92}, {503, 315});
    InitUi();
}
CCSize BosmFriendFormationList::OnInit() {
    auto* menu = add(m_content, make<MyMenu>());
    const auto placeOf = [](size_t row) { return CCPoint{-12, -55 - RowHeight * float(row)}; };
    const auto& bindings = GlobelValue::s_bosomFriendBindGeneral.rows;
    const size_t count = std::min<size_t>(bindings.size(), MostRows);
    for (size_t i = 0; i < count; ++i) {
        auto* row = make<CCMenuItemSprite>(makeSprite("UI/a/a828_1.png"), makeSprite("UI/a/a828_1.png"),
                                           Callback<CCObject*>(this, &BosmFriendFormationList::menuBtnCallback));
        row->setTag(int(i));
        row->setAnchorPoint(BottomLeft);
        m_rowItems.push_back(add(menu, row, placeOf(i)));
        m_marks.push_back(addSprite(row, "UI/a/a591.png", middle(row)));
        const auto addPortrait = [&](float x, uint32_t id, bool isFriend) {
            const CCPoint at{x, middle(row).y};
            addSprite(row, "UI/a/a659.png", at);
            const std::string icon = "Image/" + FormationArrangement::rowOf(id, isFriend).text("icon");
            if (id != 0) add(row, CCReourceManager::spriteWithFile(icon, "d756.png"), at)->setScale(0.75f);
        };
        addPortrait(70, bindings[i].womanId, true);
        addPortrait(row->getContentSize().width - 70, bindings[i].generalId, false);
    }
    if (GlobelValue::s_bosomFriendBindGeneralNum.boughtRows >= MostBought) return {0, RowHeight * float(count)};

    CCSprite* offer = addSprite(m_content, "UI/a/a828_2.png", placeOf(count), BottomLeft);
    const CCPoint at{70, middle(offer).y};
    addSprite(offer, "UI/a/a659.png", at);
    addTextBtn(add(offer, make<MyMenu>()), {Buy, {"c354.png", "c354.png"}, "", at});
    add(offer, make<CCLabel>(game_str("bosm.friend.formation.list.text01"), 20.f), middle(offer))
        ->setColor({251, 251, 142});
    return {0, RowHeight * float(count + 1)};
}

int BosmFriendFormationList::rowAt(CCPoint onScreen) const {
    for (const CCMenuItem* row : m_rowItems)
        if (liesOn(row, onScreen)) return row->getTag();
    return -1;
}

void BosmFriendFormationList::OnClick(int row) {
    if (row != Buy) return menuTagCallback(row);
    const uint32_t price = GlobelValue::s_bosomFriendBindGeneralNum.boughtRows == 0 ? 200 : 400;
    const auto agreed = [list = Weak<BosmFriendFormationList>(this), price] {
        if (GlobelValue::charInfo.gold < price) return toast(game_str("horse.error.text01"), Red);
        if (list) list->buy();
    };
    addToScene(make<CCOKDialog>(agreed, "", game_str("comfirm"), game_str("cancel")), 1005)
        ->setStr2(game_str("bosm.friend.formation.list.text03", price));
}
void BosmFriendFormationList::buy() {
    request(Packet_C2S_BosomFriendBindNumAdd(), {S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM});
}
void BosmFriendFormationList::menuTagCallback(int row) {
    for (CCNode* mark : m_marks) mark->setScale(mark == m_marks[size_t(row)] ? 1.25f : 1.f);
    if (GlobelValue::s_bosomFriendBindGeneral.rows[size_t(row)].generalId == 0) return;
    if (m_taps.isSecond(row))
        send(Packet_C2S_BosomFriendBindGeneral{0, 0, uint32_t(row)});
    else
        toast(game_str("bosm.friend.formation.list.text07"), Red);
}

BosmFriendFormation::BosmFriendFormation() : m_back(addSprite(this, "UI/a/a827.png", {}, BottomLeft)) {
    addLabel(m_back, game_str("bosm.friend.formation.list.text05"), {middle(m_back).x, 64}, {216, 216, 200}, 18);
    await({S_2_C_BOSOM_FRIEND_BIND_GENERAL}, &BosmFriendFormation::updateBosmInfo, EachTime);
    // The server tells bought rows only when it is asked for them.
    await({S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM}, &BosmFriendFormation::load, EachTime);
    load();
}
void BosmFriendFormation::load() { send(Packet_C2S_BosomFriendBindNumInfo()); }
void BosmFriendFormation::updateBosmInfo() {
    if (m_rowList) m_rowList->removeFromParent();
    m_rowList = make<BosmFriendFormationList>();
    addChild(m_rowList);
}
void BosmFriendFormation::bind(int row, uint32_t id, bool isFriend) {
    const auto& bindings = GlobelValue::s_bosomFriendBindGeneral.rows;
    if (row < 0 || size_t(row) >= bindings.size()) return;
    // The one whom the player has just dropped there may not have arrived yet.
    const bool isUnderWay = isAsking(S_2_C_BOSOM_FRIEND_BIND_GENERAL) && m_asked.row == uint32_t(row);
    if (!isUnderWay) m_asked = {bindings[size_t(row)].generalId, bindings[size_t(row)].womanId, uint32_t(row)};
    if (isFriend && m_asked.generalId == 0) return toast(game_str("bosm.friend.formation.list.text06"), Red);
    (isFriend ? m_asked.womanId : m_asked.generalId) = id;
    request(m_asked, {S_2_C_BOSOM_FRIEND_BIND_GENERAL});
}
