/*
 * Fills the dialog from two sources: `m_city`, the copy made when the player touched the city, and
 * `G::areaZoneInfo`, the server's reply. The constructor builds the fixed rows and hidden buttons,
 * then requests that reply. `loadInfo` runs when it arrives and again for later ones. It removes
 * the nodes in `m_shown` and has `showPortrait`, `showNames`, `showButtons` and `showProtection`
 * rebuild or update the rest. Taps on the buttons end in `OnClick`, whose cases are the values of
 * `Action`.
 */
#include "features/area/CAreaDialog.h"

#include <cstdio>

#include "config/CCDataTools.h"
#include "config/lookups/skills.h"
#include "config/lookups/worldMap.h"
#include "engine/CCLabelBMFont.h"
#include "features/area/CAreaBusinessDialog.h"
#include "features/area/CAreaFeudatoryDialog.h"
#include "features/area/CAreaFlagInputDialog.h"
#include "features/area/CAreaLeaveMsgInputDialog.h"
#include "features/area/CCCityShapeChange.h"
#include "features/city/CFeudatoryInfoDialog.h"
#include "features/mail/CCMailAllDialog.h"
#include "net/messages/character.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/area.h"
#include "state/isPlayer.h"
#include "state/legion.h"
#include "state/world.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/disableUntilAnswered.h"
#include "ui/NumberTexts.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static constexpr ccColor3B Ivory{240, 242, 194}, Sky{102, 255, 255};

// Returns a copy, so that the dialog keeps its city even if the map loads another page. The cast
// to `size_t` turns a negative index into a huge number, so -1 gives an empty city just like an
// index beyond the end.
static AreaInfo_S2C touchedCity() {
    const auto& cities = G::areaPartInfo.cities;
    return size_t(G::areaIndex) < cities.size() ? cities[size_t(G::areaIndex)] : AreaInfo_S2C();
}

// `m_city` is declared before `m_place` and so is initialized first, which lets `m_place` read
// `m_city.slot`. The rows and buttons must exist before the requests, because the callbacks fill
// them.
CAreaDialog::CAreaDialog()
    : m_city(touchedCity()), m_place{uint32_t(G::currWorldId), uint32_t(G::areaPage), m_city.slot} {
    const CCPoint corner = middle(addSprite(this, "UI/a/a158.png", {400, 240}));
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10), {0, "c52", "", CCPoint{385, 225} + corner},
               {this, &CAreaDialog::menuCloseCallback});
    add(this, CCReourceManager::spriteWithFile("UI/a/a831.png"), {101, 398}, 1)->setAnchorPoint(TopLeft);
    m_portraitFrame = addSprite(this, "UI/a/a168.png", {174, 321}, Middle, 66);
    m_vassalPanel = add(this, CCReourceManager::spriteWithFile("UI/a/a831_1.png"), {394, 111}, 33);
    addLabel(m_vassalPanel, game_str("area.feudatory2"), {158, 85}, Ivory, 18);
    buildRows();
    buildButtons();
    m_notices = add(this, make<CCNoticeLayer>(), {}, 50);
    // If the player has just touched another city, the reply about that city may still arrive, but only before the
    // reply to this request. So call `await` only when this request has been answered. Otherwise the dialog could show
    // the other city's data.
    const auto answered = [this] {
        loadInfo();
        await({S_2_C_AREA_ZONE_INFO}, &CAreaDialog::loadInfo, EachTime);
    };
    request(Packet_C2S_AreaCityInfo{m_place, m_city.owner}, {S_2_C_AREA_ZONE_INFO}, answered, Quietly);
    // The kick button depends on the legion that holds this area. Load the area's record if `worldAreaInfo` still
    // describes another area.
    if (!leadsLegion() || G::worldAreaInfo.worldId == G::currWorldId) return;
    // This reply may overtake the one about the city. `m_shown` is then still empty, and
    // `loadInfo` calls `showButtons` later anyway. After `loadInfo` it holds at least the title.
    const auto told = [this] {
        if (!m_shown.empty()) showButtons();
    };
    request(Packet_C2S_WorldAreaInfo{uint32_t(G::currWorldId)}, {S_2_C_WORLD_AREA_INFO}, told, Quietly);
}

// Builds only the frames and captions. The values follow in `loadInfo`, once the reply is there.
void CAreaDialog::buildRows() {
    static constexpr const char* captions[] = {"area.mastername", "area.citylvl", "area.personStatus",
                                               "area.protectTime", "area.owner"};
    for (int i = 0; i < Rows; ++i) {
        m_rows[i].setSprite("UI/a/a830_1.png", 18, 100, 50);
        m_rows[i].setPropertyName(game_str(captions[i]));
        m_rows[i].getPropertyName()->setColor(Ivory);
        // The rows are 45 apart: `Owner` is at y = 386, and `Protection`, row 3, at 386 - 135 =
        // 251.
        add(this, m_rows[i].getSprite(), {236, 386 - 45 * float(i)}, 20 + i);
    }
    CCSprite* protection = m_rows[Protection].getSprite();
    const CCPoint at = middle(protection) + CCPoint{45, 0};
    // The countdown and the "can attack" label share one spot. `showProtection` shows one and
    // hides the other.
    m_countdownLabel = add(protection, make<CCLabelBMFont>("", "fonts/arial16.fnt"), at, 10);
    m_countdownLabel->setScale(1.2f);
    m_countdownLabel->setColor(Sky);
    m_canAttackLabel = addLabel(protection, game_str("area.canAttack"), at, Sky, 20);
    protection->reorderChild(m_canAttackLabel, 11);
    m_canAttackLabel->setVisible(false);
}

// Creates a button for each `Action`, all hidden. `showButtons` decides which of them appear.
void CAreaDialog::buildButtons() {
    static constexpr Frames plain("c47", 3), green{"c48_1.png", "c48_2.png", "c47_3.png"},
        small{"c72_1.png", "c72_2.png", "c47_3.png"};
    // Keep these entries in the order of `Action`, since their index becomes both the tag and the
    // place in `m_buttons`. Some share a height: Mail, Enter and Attack are all at y = 258. That
    // works because `showButtons` shows them for another's city, the player's own and an enemy's,
    // which exclude each other.
    static constexpr struct {
        const char* key;
        Frames frames;
        float y;
    } buttons[] = {
        {"area.mail", plain, 258},        {"area.trade", plain, 118},     {"area.conquer", plain, 188},
        {"area.enter", plain, 258},       {"area.feudatory", plain, 118}, {"area.changeMsg", plain, 188},
        {"area.changeFlag", green, 328},  {"area.attack", plain, 258},    {"area.kickPlayer", small, 398},
        {"area.changeShape", green, 398},
    };
    m_menu = add(this, make<MyMenuNotPass>(), {}, 100);
    for (const auto& [key, frames, y] : buttons) {
        CCMenuItemSprite* button = CDialogButtonWidget::getButtonItem(frames, game_str(key), 0, 0, 22);
        // The size before the push is the index of this button, so the tags run from `Mail` = 0 to
        // `ChangeShape` = 9.
        button->setTag(int(m_buttons.size()));
        button->setCallback({this, &CAreaDialog::menuBtnCallback});
        button->setVisible(false);
        m_buttons.push_back(add(m_menu, button, {583, y}));
    }
}

// Attack and Conquer first go through the checks in CAreaDialogBattle.cpp. Mail closes this
// dialog, while most other actions open something above it.
void CAreaDialog::OnClick(int action) {
    switch (action) {
        case Mail: return menuMailCallBack();
        case Trade:
            addToScene(make<CAreaBusinessDialog>(), 220);
            return send(Packet_C2S_WorkShopSale2Player{m_city.owner});
        case Conquer: return menuConquerCallBack();
        case Enter: return enterScene(make<CCMainCtiyScene>());
        case Vassals: return CCDialogBase1::openTab(Tab::Vassals, 60);
        case ChangeMessage: addToScene(make<CAreaLeaveMsgInputDialog>(m_place), 200); return;
        case ChangeFlag: addToScene(make<CAreaFlagInputDialog>(m_place, m_city.flag.str()), 210); return;
        case Attack: return menuAttackCallBack();
        case Kick: return menuKickPlayerCallBack();
        case ChangeShape: addToScene(make<CCCityShapeChange>(), 200); return;
        default: return;
    }
}

void CAreaDialog::loadInfo() {
    // `std::exchange` empties `m_shown` before the nodes go, so no pointer to a removed node is
    // left for the next reply.
    for (CCNode* old : std::exchange(m_shown, {})) old->removeFromParent();
    const auto showLabel = [this](const char* key, CCPoint at, ccColor3B color, int z) {
        m_shown.push_back(addLabel(this, game_str(key), at, color, 18));
        reorderChild(m_shown.back(), z);
    };
    showLabel("area.title", {400, 420}, Cream, 100);
    showPortrait();
    // The country selects the flag picture: country 2 gives "d1039_2.png".
    m_shown.push_back(addSpriteFrame(this, "d1039_" + std::to_string(m_city.country) + ".png", {174, 221}, Middle, 30));
    if (m_city.country != G::charInfo.country) showLabel("area.enemy", {174, 150}, {221, 27, 50}, 30);

    m_rows[Level].setPropertyValue(std::to_string(G::areaZoneInfo.level));
    m_rows[Level].getPropertyValue()->setColor({244, 244, 233});
    const CCXMLData status = CCDataTools::getAttackCount(int(m_city.attacks));
    m_rows[Status].setPropertyValue(status.text("name"));
    m_rows[Status].getPropertyValue()->setColor(CCDataTools::getColorCCC3(status.text("color"), White));
    showNames();
    showButtons();
    // Schedule first, then show. `showProtection` unschedules itself if no protection is left, and
    // in the opposite order the timer would still start. The direct call fills the row without
    // waiting a second for the first tick.
    schedule(&CAreaDialog::showProtection, 1);
    showProtection();
}
// If the table has no such portrait, the frame stays empty, because `loadInfo` has already removed
// the old picture.
void CAreaDialog::showPortrait() {
    const auto& city = G::areaZoneInfo;
    const CCXMLData head = CCDataTools::getMasterHead(city.portraitKind, int(city.portraitId));
    if (!head) return;
    CCSprite* portrait = addPicture(m_portraitFrame, "Image/" + head.text("icon"), 70);
    portrait->setPosition(middle(portrait));
    m_shown.push_back(portrait);
}

// True if the area has the same level limit as the player's own. Otherwise he can't attack its cities.
static bool isOfEqualRank(int worldId) {
    return CCDataTools::getCountryMaxLvl(worldId) == CCDataTools::getCountryMaxLvl(G::charInfo.worldId);
}
// Runs once a second while the city is protected. When the time is up, it swaps the two labels,
// enables the attack if the rank allows it, and stops its own timer. Whether the attack button is
// visible at all is up to `showButtons`.
void CAreaDialog::showProtection(float) {
    const int64_t left = m_city.protection.left();
    m_countdownLabel->setVisible(left > 0);
    m_canAttackLabel->setVisible(left <= 0);
    m_countdownLabel->setString(clockText(left));
    m_buttons[Attack]->setEnabled(left <= 0 && isOfEqualRank(G::currWorldId));
    if (left <= 0) unschedule(&CAreaDialog::showProtection);
}

// Sorts the city into one of three cases: the player's own, another one of his country, or an
// enemy's. For example, at level 100 he can mail the owner of another city in his home area, but
// conquest appears only from level 120.
void CAreaDialog::showButtons() {
    const int world = G::currWorldId, level = G::mainLevel();
    const bool isHome = world == G::charInfo.worldId, isFriend = m_city.country == G::charInfo.country;
    const bool isOwn = isFriend && isHome && isPlayer(m_city.owner);
    const bool isOther = isFriend && !isOwn;
    const auto shows = [this](Action action, bool on) { m_buttons[size_t(action)]->setVisible(on); };
    // `legionId` counts only if the record describes this area. Otherwise the button stays hidden
    // until the constructor's second request is answered.
    shows(Kick, !isOwn && leadsLegion() && G::worldAreaInfo.worldId == world &&
                    G::worldAreaInfo.legionId == G::charInfo.legionId);
    for (const Action action : {Enter, Vassals, ChangeShape}) shows(action, isOwn);
    shows(ChangeFlag, isOwn && !G::s_isSpecialVersion);
    shows(Mail, isOther && level >= 80);
    shows(Conquer, isOther && isHome && level >= 120);
    // The player can't conquer again if he already is the lord of this city's owner, so the button
    // is visible but disabled.
    m_buttons[Conquer]->setEnabled(!isPlayer(G::areaZoneInfo.lord));
    // Only visibility is set here. `showProtection` enables the button.
    shows(Attack, !isFriend && CCDataTools::getCountryMaxLvl(world) >= 40);
}

// A tap on a name opens a card with details about that player.
void CAreaDialog::showNames() {
    // A name stands 205 to the right of its row's position and 20 below it: for `Owner` at {236,
    // 386}, that is {441, 366}.
    const auto beside = [this](Row row) { return m_rows[row].getSprite()->getPosition() + CCPoint{205, -20}; };
    addName(m_city.owner, beside(Owner), 100);
    addName(G::areaZoneInfo.lord, beside(Lord), 100);
    const CCPoint at = m_vassalPanel->getPosition();
    const int width = int(m_vassalPanel->getContentSize().width);
    const auto place = [&](int i) { return at + CCPoint{float(-width / 4 + width / 2 * (i & 1)), -30 * float(i / 2)}; };
    const auto& vassals = G::areaZoneInfo.vassals;
    for (int i = 0; i < 3; ++i) addName(vassals[size_t(i)], place(i), 101);
    // The panel has room for only three vassals. The button "..." opens the whole list.
    if (vassals[3].length == 0 && vassals[4].length == 0) return;
    CCMenuItemLabel* more = addLabelBtn(m_menu, 0, "...", place(3), White, 18);
    more->setCallback([](CCObject*) { addToScene(make<CAreaFeudatoryDialog>(), 100); });
    m_shown.push_back(more);
}
// Adds nothing for an empty name, so a city without a lord or with few vassals needs no special
// case.
void CAreaDialog::addName(const PlayerName& name, CCPoint at, int cardZ) {
    if (name.length == 0) return;
    CCMenuItemLabel* label = addLabelBtn(m_menu, 0, name.str(), at, White, 18);
    m_menu->reorderChild(label, 100);
    // Captures a copy of the name, because `name` may refer to `G::areaZoneInfo`, which the next
    // reply overwrites.
    label->setCallback([name, cardZ](CCObject*) { addToScene(make<CFeudatoryInfoDialog>(name), cardZ); });
    m_shown.push_back(label);
}

// Remove the dialog last: `m_city.owner` is still needed for the mail.
void CAreaDialog::menuMailCallBack() {
    addToScene(make<CCMailAllDialog>(m_city.owner), 55);
    removeFromParent();
}
void CAreaDialog::menuKickPlayerCallBack() {
    request(Packet_C2S_KickPlayer{uint32_t(G::currWorldId), m_city.owner}, {S_2_C_KICK_PLAYER}, &CAreaDialog::kicked,
            Quietly);
    disableUntilAnswered(m_buttons[Kick], S_2_C_KICK_PLAYER);
}
// Result 0 closes the dialog. With another result it stays open.
void CAreaDialog::kicked() {
    if (G::kickPlayer.result == 0) return removeFromParent();
    m_buttons[Kick]->setEnabled(false);
}
