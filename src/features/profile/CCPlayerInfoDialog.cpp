/*
 * Shows the player's profile: stocks, clock, lord and titles. The constructor draws what is
 * already known and sends two requests; addLord and addTitles add their parts when the replies
 * arrive, so neither part exists before that. Most figures read global state through small
 * functions given to keepText and so stay current without further calls. Choosing a title sends
 * the choice and asks for the titles again, and the ticks follow the server's answer.
 */
#include "features/profile/CCPlayerInfoDialog.h"

#include <ctime>

#include "config/numberedKey.h"
#include "engine/Clock.h"
#include "features/profile/Portraits.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/shops/gift_code/CCGiftDrawDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/general_growth.h"
#include "net/messages/recruiting.h"
#include "state/CCDataUitls.h"
#include "state/fightForce.h"
#include "state/general_growth.h"
#include "state/generals.h"
#include "state/profile.h"
#include "ui/CCDialogBase1.h"
#include "ui/CheckBox.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "ui/withIcon.h"

using namespace Protocol;

static const Opens<CCPlayerInfoDialog> NAMELESS;
namespace ProfileButton {
// The tag of a title's button is 520 plus the kind of the title.
enum { Close, Recharge, GiftCode, Skills, Portrait, Title = 520 };
}  // namespace ProfileButton

static CCLabelBMFont* addFigure(CCNode* parent, CCPoint at, const std::string& text, ccColor3B color) {
    CCLabelBMFont* label = addNumber(parent, at, Middle, color);
    label->setScale(1.1f);
    label->setString(text);
    return label;
}
// Adds a bar with a number, and keeps the number up to date.
static void addFigureBar(CCNode* parent, const char* bar, CCPoint at, std::string (*text)(),
                         ccColor3B color = Parchment) {
    addSprite(parent, bar, at);
    // The text comes from a plain function pointer, so lambdas passed here can't capture anything
    // and must read global state.
    keepText(addFigure(parent, at, "", color), text);
}

CCPlayerInfoDialog::CCPlayerInfoDialog() : m_menu(add(this, make<MyMenuNotPass>(), {}, 10000)) {
    addPicture(this, "UI/a/a679.png", {.at = CCPoint{400, 230}, .placeholder = ""});
    addTextBtn(m_menu, {ProfileButton::Recharge, "c223", "public.layer.charge", {550, 360}, Cream, 15});
    addTextBtn(m_menu, {ProfileButton::Close, "c52", "", {760, 380}});
    addSprite(this, "UI/a/a123.png", {160, 300});
    keepText(addLabel(this, "", {95, 360}, Straw, 20), [] {
        // The season completes the key: season 2 looks up "playerinfo.year.season2".
        return to_str(G::gameTime.year) + game_str(numberedKey("playerinfo.year.season%d", G::gameTime.season));
    });
    addSprite(this, "UI/a/a115.png", {95, 290});
    CCSprite* badge = addSpriteFrame(this, "d372.png", {60, 255});
    addFigure(badge, middle(badge), to_str(G::mainLevel()), Straw);
    m_clock = addFigure(this, {95, 225}, "", Straw);
    addSpriteFrame(this, "d423.png", {215, 360});
    addLabel(this, G::accinfo.roleName.str(), {335, 360}, Straw, 20);
    addStocks();
    static constexpr const char* flags[] = {"d371.png", "d370.png", "d374.png", "d373.png"};
    // A country outside 0 to 3 gets no flag instead of reading past the array.
    if (G::charInfo.country < std::size(flags)) addSpriteFrame(this, flags[G::charInfo.country], {690, 280});
    withIcon(addTextBtn(add(this, make<MyMenuNotPass>()), {ProfileButton::GiftCode, "c56", "", {650, 360}}),
             "f127.png");
    // The schedule first fires after a second, so this call keeps the clock from starting empty.
    updateTime();
    schedule(&CCPlayerInfoDialog::updateTime, 1);

    request(Packet_C2S_MasterLoadAllInfo(), {S_2_C_MASTER_LOAD_ALL_INFO}, &CCPlayerInfoDialog::addLord, Quietly);
    request(Packet_C2S_MasterTitleInfo(), {S_2_C_MASTER_TITLE_INFO}, &CCPlayerInfoDialog::addTitles, Quietly);
    // The dialog for portraits needs the list of generals that the player can hire.
    if (!G::isloadRecruitGenerals) send(Packet_C2S_GetRecruitGeneral_Ids());
}

// Returns an empty text while the player lacks the building; otherwise the amount with the maximum
// that `cap` derives from the building's level.
static std::string capped(uint32_t amount, uint32_t building, int32_t (*cap)(int32_t)) {
    return G::buildings[building] ? outOf(amount, cap(G::buildingLevel(building))) : "";
}
void CCPlayerInfoDialog::addStocks() {
    const std::pair<const char*, std::string (*)()> stocks[] = {
        {"d424.png",
         [] { return outOf(G::charInfo.silver, CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury))); }},
        {"d422.png", [] { return capped(G::charInfo.food, Building::Granary, CCDataUitls::getMaxFood); }},
        {"d418.png", [] { return capped(G::charInfo.soldiers, Building::Barracks, CCDataUitls::getMaxArmyCount); }},
        {"d420.png", [] { return to_str(G::charInfo.gold); }},
        {"d421.png", [] { return to_str(G::charInfo.merit); }},
        {"d419.png", [] { return to_str(G::charInfo.prestige); }}};
    for (int i = 0; i < 6; ++i) {
        // Fills the left column from top to bottom, then the right one. Entry 4 is in the second
        // row of the right column, at y = 285.
        const float y = 325 - 40 * float(i % 3);
        addSpriteFrame(this, stocks[i].first, {215 + 240 * float(i / 3), y});
        addFigureBar(this, i < 3 ? "UI/a/a121.png" : "UI/a/a122.png", {i < 3 ? 335.f : 550.f, y}, stocks[i].second,
                     i == 3 ? Yellow : Parchment);
    }
}

static int lordCapacity(int value) {
    // A value of 45 gives 20 * 46 + 50 * 4 = 1120. The integer division adds 50 at every full ten.
    // From 100 to 800 the result stays at 2500, and above that it rises by 8 per point: 801 gives
    // 2508.
    return value > 800 ? 8 * value - 3900 : std::min(2500, 20 * (value + 1) + 50 * (value / 10));
}

void CCPlayerInfoDialog::addLord() {
    // A static reference can be used in the lambdas below without capturing it, which keeps them
    // convertible to function pointers.
    static const auto& lord = G::s_loadMasterInfo;
    const std::pair<const char*, std::string (*)()> values[] = {
        {"d941_1.png", [] { return to_str(int16_t(lord.unknown1)); }},
        {"d941_2.png", [] { return to_str(int16_t(lord.unknown2)); }},
        {"d941_3.png", [] { return outOf(lord.unknown3, lordCapacity(int16_t(lord.unknown2))); }},
        {"d941_4.png", [] { return to_str(CCDataTools::resetFormationPower()); }}};
    for (int i = 0; i < 4; ++i) {
        const float y = 180 - 40 * float(i % 2);
        addSpriteFrame(this, values[i].first, {240 + 200 * float(i / 2), y});
        addFigureBar(this, i < 2 ? "UI/a/a680.png" : "UI/a/a122.png", {i < 2 ? 340.f : 550.f, y}, values[i].second);
    }
    addTextBtn(m_menu, {ProfileButton::Skills, "c232", "playerinfo.masterAtt", {98, 110}, Parchment, 15});
    // If the configuration has no entry for this portrait, the picture is left out and only its
    // frame appears.
    if (const CCXMLData head = portraitEntry(G::s_sendMasterImg.kind, G::s_sendMasterImg.id))
        addPicture(this, "Image/" + head.text("icon"), {.scale = 0.57f, .at = CCPoint{95, 295}, .z = 1});
    addSpriteFrame(this, "f214_1.png", {95, 296}, Middle, 5);
    // The button is always created, but shown only from level 100.
    show(addTextBtn(m_menu, {ProfileButton::Portrait, "c232", "playerinfo.changeMasterHead", {98, 158}, Parchment, 15}),
         G::mainLevel() > 99);
}

void CCPlayerInfoDialog::addTitles() {
    addSpriteFrame(this, "d941_5.png", {240, 100});
    const auto addTitle = [&](int kind, uint32_t level, uint32_t highest, const std::string& icon) {
        // Level 0 means that the title isn't held, and a level above the highest has no icon.
        // Skipped titles leave no gap, because the position depends on how many buttons were added
        // before.
        if (level < 1 || level > highest) return;
        CCMenuItem* button = addCheckBox(
            *this, m_menu, {ProfileButton::Title + kind, "c73", "", {340 + 90 * float(m_titles.size()), 100}});
        addSpriteFrame(button, icon, middle(button));
        CCNode* mark = button->getChildByTag(TickTag);
        mark->setPosition(middle(button) - CCPoint{0, 15});
        // The icon was added after the tick and would cover it at the same depth.
        button->reorderChild(mark, 1);
        m_titles.push_back(button);
    };
    const auto& held = G::s_masterTitleInfo;
    addTitle(2, held.level2, 3, "d1030_" + to_str(held.level2) + ".png");
    // Both kinds share one series of icons: levels 1 to 3 of kind 2 use numbers 1 to 3, those of
    // kind 1 use 4 to 6. Level 2 of kind 1 is therefore "d1030_5.png".
    addTitle(1, held.level1, 3, "d1030_" + to_str(held.level1 + 3) + ".png");
    addTitle(3, held.grade3, 10, "d1080.png");
    // Starts equal to the server's choice, so tapping the selected title sends nothing.
    m_wantedTitle = held.selected;
    updateSelectTitle();
    await({S_2_C_MASTER_TITLE_INFO}, &CCPlayerInfoDialog::updateSelectTitle, EachTime);
}
void CCPlayerInfoDialog::selectTitle(uint32_t kind) {
    // Both comparisons are needed. If title 1 is selected and the player has just asked for 2, a
    // tap on 1 must still be sent to take the request back.
    if (kind == G::s_masterTitleInfo.selected && kind == m_wantedTitle) return;
    m_wantedTitle = kind;
    send(Packet_C2S_MasterTitleSelect{kind});
    // Asks for the new state after the choice; the reply triggers updateSelectTitle, as this
    // method moves no ticks itself.
    send(Packet_C2S_MasterTitleInfo());
}
void CCPlayerInfoDialog::updateSelectTitle() {
    // Compares with the server's selection, not with m_wantedTitle, so a choice that the server
    // didn't accept isn't left ticked. Kinds differ between buttons, so at most one has a tick.
    for (CCMenuItem* button : m_titles)
        tick(button, uint32_t(button->getTag() - ProfileButton::Title) == G::s_masterTitleInfo.selected);
}

void CCPlayerInfoDialog::updateTime(float) {
    const time_t now = time_t(Clock::ofDevice());
    tm local{};
    // "23:59" needs six bytes with its terminating zero, so a longer format may need a larger
    // buffer.
    char text[8];
    strftime(text, sizeof text, "%H:%M", localtime_r(&now, &local));
    m_clock->setString(text);
}

void CCPlayerInfoDialog::OnClick(int tag) {
    switch (tag) {
        case ProfileButton::Close: return menuCloseCallback();
        case ProfileButton::Recharge: return CCRechargeManage::recharge({.asksWebForAccount = true});
        case ProfileButton::GiftCode: return void(addToScene(make<CCGiftDrawDialog>(), 51));
        case ProfileButton::Skills: return CCDialogBase1::openTab(Tab::LordAttack);
        // The new dialog goes into the scene, not into this one, and so outlives its removal.
        // Nothing may use this object afterwards.
        case ProfileButton::Portrait: addToScene(make<CCMasterHeadDialog>(), 51); return removeFromParent();
        // Every tag without a case above is taken as a title: 522 selects kind 2. A new button
        // therefore needs its own case.
        default: selectTitle(uint32_t(tag - ProfileButton::Title));
    }
}
