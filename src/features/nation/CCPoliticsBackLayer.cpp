/*
 * Builds the court once its pictures are ready and turns taps on the seats into acts of office.
 * One index links everything: seats[i] shows officers[i], the seat's tag is i, and the post that
 * belongs to it is i + 1. OnClick compares that post with the player's own, asks for confirmation
 * and then gives largess or issues an order. Results appear as notices on this layer.
 */
#include "features/nation/CCPoliticsBackLayer.h"

#include "config/lookups/progress.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/nation/CCPoliticsDialog.h"
#include "net/messages/nation.h"
#include "state/isPlayer.h"
#include "state/nation.h"
#include "state/nation_politics.h"
#include "ui/FrameAnimation.h"

using namespace Protocol;

static const Opens<CCPoliticsBackLayer> NAMELESS;

CCPoliticsBackLayer::CCPoliticsBackLayer() {
    buildWith({"UI/a/a392.png", "Image/Anim/gztx.plist"}, {this, &CCPoliticsBackLayer::build}, [this] { giveUp(100); });
}
void CCPoliticsBackLayer::build() {
    constexpr struct {
        const char* frame;
        CCPoint at;
        // Gap between the top of the seat's picture and the officer's name; the title stands 20
        // higher still.
        float nameAbove;
    } seats[] = {{"d766_1.png", {434, 332}, 20}, {"d766_2.png", {535, 259}, 30}, {"d766_5.png", {340, 259}, 25},
                 {"d766_3.png", {585, 189}, 30}, {"d766_6.png", {290, 189}, 25}, {"d766_4.png", {635, 119}, 30},
                 {"d766_7.png", {240, 119}, 25}};
    // Kept in a member so that the sheet stays in use while the looping animation below plays.
    m_sheet.emplace("Image/Anim/gztx.plist");
    addSprite(this, "UI/a/a392.png", {400, 240});
    addSpriteFrame(this, "d763.png", {85, 320});
    auto* menu = add(this, make<MyMenuNotPass>());
    const auto& officers = G::loadmainInfo.officers;
    CCNode* own = nullptr;
    // First the top seat, then the right side and then the left, each from top to bottom. Where
    // pictures overlap, the lower seat is drawn over the one above it.
    for (const size_t i : {0, 1, 3, 5, 2, 4, 6}) {
        CCMenuItem* seat = addTextBtn(menu, {int(i), {seats[i].frame, seats[i].frame}, "", seats[i].at});
        // A seat without an officer in the list is still drawn, just without title and name.
        if (i >= officers.size()) continue;
        const CCPoint at{middle(seat).x, seat->getContentSize().height + seats[i].nameAbove};
        const int post = int(officers[i].officer);
        addLabel(seat, CCDataTools::getOfficerName(post), at + CCPoint{0, 20}, Nation::colorOfPost(post), 18);
        addLabel(seat, officers[i].name.str(), at, Straw, 18);
        if (isPlayer(officers[i].name)) own = seat;
    }
    // Marks the player's own seat, if he has one, with an animation. Its height above the seat's
    // middle is 110 for the top seat and 150 for the others.
    if (own)
        addSpriteFrame(own, "GZTX_01.png", middle(own) + CCPoint{0, own->getTag() == 0 ? 110.f : 150.f}, Middle, 1)
            ->runAction(loopFrames("GZTX_", 20, 1));
    addTextBtn(menu, {0, "c47", "politics.exit", {430, 25}}, {this, &Dialog::menuCloseCallback});
    for (int tab = 0; tab < CCPoliticsDialog::Tabs; ++tab)
        addTextBtn(menu, {tab, "c235", numberedKey("politics.%d", tab).c_str(), {82, 420 - 68 * float(tab)}, Straw, 17},
                   [tab] { CCPoliticsDialog::open(CCPoliticsDialog::Tab(tab)); });
    m_notices = add(this, make<CCNoticeLayer>());
}

void CCPoliticsBackLayer::OnClick(int index) {
    // Seat 0 belongs to post 1. Posts above 3 match no case below, so their holders' taps do
    // nothing.
    const int post = index + 1;
    if (post != Nation::ownPost()) return m_notices->showMsg("politics.nothisofficer", "0xff0000", {400, 240});
    switch (post) {
        case 1:
            return ask(
                game_str("politics.iscangivemoney"), [this] { Nation::giveLargess(this, m_notices); }, 50);
        case 2:
            return ask(
                game_str("politics.iscangivepolitics"), [this] { issueOrder(1); }, 50);
        case 3:
            return ask(
                game_str("politics.iscangivewar"), [this] { issueOrder(2); }, 50);
    }
}
// The order is also the index of the officer who gives it: order 1 belongs to officers[1], who
// holds post 2, and order 2 to officers[2], who holds post 3.
void CCPoliticsBackLayer::issueOrder(uint8_t order) {
    const bool isWar = order == 2;
    const auto& officers = G::loadmainInfo.officers;
    // A set hasRights means here that the order was already given, so it is refused without asking
    // the server.
    if (order < officers.size() && officers[order].hasRights)
        return m_notices->showMsg(isWar ? "politics.havegivenwar" : "politics.havegivenpolitcs", "0xff0000",
                                  {400, 240});
    request(
        Packet_C2S_OfficerIssueOrder{order}, {S_2_C_OFFICER_ISSUE_ORDER},
        [this, isWar] {
            if (G::officerIssueRet == 0)
                m_notices->showMsg(isWar ? "politics.givewarsuccess" : "politics.givepoliticssuccess", "0xffff99",
                                   {400, 240});
            else
                m_notices->showMsg(isWar ? "politics.givewarfail" : "politics.givepoliticfail", "0xff0000", {400, 240});
        },
        Quietly);
}
