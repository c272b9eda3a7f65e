/*
 * Builds the dialog around a list of floors that writes the selection straight into m_floor, where
 * the button handlers read it. Entering takes three steps: OnClick asks for confirmation,
 * sendEnter picks the kind of orders to pay with and sends the request, and entered pushes the
 * tower scene over the running one. When G::isTowerNextLayer becomes true, closeAndOpen replaces
 * the dialog with a new one.
 */
#include "features/trials_tower/CCTowerFightDialog.h"

#include "config/lookups/city.h"
#include "features/towers/CTowerScene.h"
#include "features/trials_tower/CAutoEnterTowerDialog.h"
#include "features/trials_tower/CTowerFightScrollList.h"
#include "features/walkthroughs/CCTowerGLDialog.h"
#include "net/messages/character.h"
#include "net/messages/trials_tower_entry.h"
#include "state/trials_tower_entry.h"
#include "state/walkthroughs.h"
#include "ui/keepText.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CCTowerFightDialog> NAMELESS{Tab::TrialsTower};
static constexpr uint32_t OrdersToEnter = 3;

// The dialog preloads this sound, which stays loaded after the dialog has closed.
static std::string rushSound() { return G::game_resource_root_path + "Sound/27-Rush_tower.mp3"; }

CCTowerFightDialog::CCTowerFightDialog() {
    constexpr ccColor3B lemon{255, 255, 102};
    // Clear isTowerNextLayer before `when` below starts to watch it. closeAndOpen runs because
    // that flag is true, so without this reset the new dialog would close and reopen itself again.
    G::isFromTowerScene = G::isTowerNextLayer = false;
    Sound::preloadEffect(rushSound());
    const auto addTitle = [&](CCNode* panel, const char* key, float below, float size) {
        addLabel(panel, game_str(key), {middle(panel).x, panel->getContentSize().height - below}, lemon, size);
    };
    const auto addText = [&](const std::string& text, CCPoint at, ccColor3B color, int z) {
        auto* label = add(this, make<CCLabel>(text, 18.f), at, z);
        label->setAnchorPoint(BottomLeft);
        label->setColor(color);
        return label;
    };
    addTitle(addSprite(this, "UI/a/a108.png", {75, 222}, Middle, 1), "tower.title", 10, 16);
    addTitle(addSprite(this, "UI/a/a375.png", {671, 251}, Middle, 2), "tower.title1", 18, 18);
    addSprite(this, "UI/a/a374.png", {346, 222}, Middle, 3);
    // Must exist before the list below, which gets this pointer and changes the picture when a
    // floor is selected.
    m_floorPicture = add(this, CCReourceManager::spriteWithFile("UI/a/a377_1.png"), {346, 285}, 4);
    addText(game_str("tower.str3"), {160, 120}, lemon, 5);
    addText(game_str("tower.str4"), {160, 95}, Straw, 6);
    addText(game_str("tower.str5"), {160, 75}, Straw, 7);
    keepText(addText("", {290, 120}, lemon, 8), [] { return to_str(G::charInfo.towerOrders); });
    // The list keeps a reference to m_floor, so it must not outlive this dialog.
    add(this, make<CTowerFightScrollPanel>(this, m_floorPicture, m_floor), {}, 20);

    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 30);
    constexpr Frames green{"c48_1.png", "c48_2.png", "c47_3.png"};
    for (const Button& button :
         {Button{Enter, {"c47", 3}, "tower.enterTower", {560, 63}},
          Button{AutoRush, green, "tower.autoEnterTower", {680, 63}}, Button{Walkthrough, green, "lk.gl", {230, 63}}})
        addTextBtn(menu, button)->setAnchorPoint(TopLeft);
    // When the player has passed a floor, open the dialog again, because it may list a new floor. Wait for the server's
    // message, which may arrive after he has left the tower.
    when([] { return G::isTowerNextLayer; }, &CCTowerFightDialog::closeAndOpen, Quietly);
}

void CCTowerFightDialog::OnClick(int tag) {
    switch (tag) {
        case Enter: {
            // m_floor can still be -1, because the list selects a floor only once the server has
            // sent the tower's data.
            if (m_floor == -1) return refuse("tower.enter.notice");
            const bool hasOwn = G::charInfo.towerOrders >= OrdersToEnter;
            return ask(game_str(hasOwn ? "tower.enter.notice1" : "tower.enter.notice3"),
                       {this, &CCTowerFightDialog::sendEnter}, 500);
        }
        case AutoRush: add(this, make<CAutoEnterTowerDialog>(m_floor), {}, 600)->setScale(1); return;
        case Walkthrough:
            if (m_floor == -1) return refuse("tower.enter.notice");
            addToScene(make<CCTowerGLDialog>(m_floor, 1));
            return;
    }
}

// Counts the orders again, as they may have changed while the question was open. With 2
// towerOrders and 5 orders it pays with orders; with 2 of each it refuses.
void CCTowerFightDialog::sendEnter() {
    using Request = Packet_C2S_EnterTrialsTower;
    const bool hasOwn = G::charInfo.towerOrders >= OrdersToEnter;
    if (!hasOwn && G::charInfo.orders < OrdersToEnter) return refuse("tower.enter.notice2");
    if (isAsking(S_2_C_ENTER_TRIALS_TOWER)) return;
    request(Request{hasOwn ? Request::TowerOrders : Request::Orders, uint32_t(m_floor)}, {S_2_C_ENTER_TRIALS_TOWER},
            &CCTowerFightDialog::entered, Quietly);
    // Disable the close button during the request. Otherwise the player could pay, and close this dialog
    // before it opens the tower.
    m_closeMenu->setTouchEnabled(false);
    // Waits for the end of the request and ignores its result, so the close button also works
    // again after the server has refused.
    when([this] { return !isAsking(S_2_C_ENTER_TRIALS_TOWER); }, [this] { m_closeMenu->setTouchEnabled(true); },
         Quietly);
}
void CCTowerFightDialog::entered() {
    if (G::enterTrialsTower.result != 0) return;
    Sound::playEffect(rushSound());
    // Take the floor from the server's answer, because the player may have selected another row
    // during the request.
    auto* tower = make<CTowerScene>(G::enterTrialsTower.floor);
    G::isFromTowerScene = true;
    CCDirector::shared().pushScene(tower);
}

void CCTowerFightDialog::closeAndOpen() {
    // This call may destroy the dialog, so the rest of the method reads none of its fields.
    removeFromParent();
    std::vector<Tab> row;
    for (const CCXMLData& item : CCDataTools::getMainCityDialogInfo(Building::Tower).children("Item"))
        if (item.number("lvlLimit") <= G::mainLevel() && !item.text("default").empty())
            row.push_back(Tab(item.number("default")));
    // The new dialog starts with G::curTowerLayerId, where the list has stored the last selection.
    auto* fresh = make<CCTowerFightDialog>();
    fresh->setTag(Building::Tower);
    fresh->setDialogTopTag(row, Tab::Generals);
    addToScene(fresh);
}
