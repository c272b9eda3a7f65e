// The dialog for ship technologies.

#include "config/lookups/entries.h"
#include "features/economy/TechPanel.h"
#include "net/messages/character.h"
#include "state/economy.h"
#include "state/sea_trade.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/IconGrid.h"
#include "ui/ScreenMedia.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

// Choosing a cell in the grid sets `m_techId` and fills the panel; the button then checks the
// panel's requirements and asks the server for the next level.
class CCSeaTechDialog : public CCDialogBase1 {
public:
    CCSeaTechDialog() {
        addSprite(this, "UI/a/a200.png", {13, 58}, BottomLeft);
        m_panel = add(this, make<TechPanel>(15.f), {632, 58});
        addTextBtn(add(this, make<MyMenuNotPass>()), {1, "c47", "lk.tech.sj", {400, 34}, {255, 255, 156}});
        // The list is requested only while the flag is unset. When the flag is already set,
        // reopening the dialog builds the grid without another request.
        if (!G::bLoadShipTech) send(Packet_C2S_ShipTechLoadInfo());
        when([] { return G::bLoadShipTech != 0; }, &CCSeaTechDialog::loadSeaTechs);
    }

private:
    static std::string iconOf(uint32_t id) { return "Image/" + CCDataTools::getGameTech(int(id)).text("icon"); }
    void loadSeaTechs() {
        // Ids without a configuration row get no cell, so a grid index can differ from the
        // position in `G::shipTechIdList`. That is why `choose` asks the grid for the id.
        const auto fill = [](IconGrid& grid) {
            for (const uint32_t id : G::shipTechIdList) {
                const auto icon = [id] { return CCReourceManager::spriteWithFile(iconOf(id), "d756.png"); };
                if (CCDataTools::getGameTech(int(id))) grid.addCell(icon(), icon(), id);
            }
        };
        m_grid = IconGrid::replace(nullptr, this,
                                   {.view = {{13, 58}, {600, 339}},
                                    .columns = 5,
                                    .cell = {120, 113},
                                    .iconScale = 1,
                                    .frameScale = 1.2f,
                                    .anchor = BottomLeft,
                                    .first = CCPoint{15, -81}},
                                   fill, {this, &CCSeaTechDialog::choose});
        // The last index outlives the dialog in `G::techIndex`; if the grid has fewer cells now,
        // the first one is tried. Without a selection, no level-up handler is registered.
        if (!m_grid->choose(G::techIndex < m_grid->size() ? G::techIndex : 0)) return;
        // Show each new level, even if the player requested it before he closed and reopened the dialog.
        const auto show = [this] { choose(m_chosen); };
        await({S_2_C_SHIP_TECH_LEVELUP}, show, EachTime);
    }
    void choose(int index) {
        G::techIndex = m_chosen = index;
        m_techId = m_grid->idAt(index);
        m_panel->updateInfo(int(m_techId), uint16_t(levelOf(m_techId)), iconOf(m_techId));
    }
    static uint32_t levelOf(uint32_t techId) { return G::shipTechMap[ShipTech::keyOf(techId)].level; }
    void OnClick(int) override {
        // The id stays 0 until a cell is chosen. A second tap is ignored while an answer is
        // pending.
        if (!m_techId || isAsking(S_2_C_SHIP_TECH_LEVELUP)) return;
        if (G::buildingLevel(Building::Academy) < m_panel->neededBuildingLevel())
            return toast(game_str("lk.tech.error1"), Red, {400, 80});
        if (G::charInfo.merit < m_panel->cost()) return toast(game_str("lk.tech.error2"), Red, {400, 80});
        // The id and the old level are captured now, because the player can select another
        // technology before the answer comes. If the level was 3 and is still 3, nothing is
        // announced; at 4, the sound and the notice follow.
        request(Packet_C2S_ShipTechLevelUp{uint16_t(m_techId)}, {S_2_C_SHIP_TECH_LEVELUP},
                [this, id = m_techId, before = levelOf(m_techId)] {
                    if (levelOf(id) <= before) return;  // the server has refused
                    m_levelUp.play();
                    CCNoticeLayer::sharedNoticeLayer()->showRoundMsg(
                        "lk.tech.text4", "lk.tech.text5", "[" + CCDataTools::getGameTech(int(id)).text("name") + "]",
                        "0x33cc00", "0xffff99", {400, 80});
                });
    }

    TechPanel* m_panel;
    IconGrid* m_grid = nullptr;
    int m_chosen = 0;  // the index of the selected technology in the grid
    uint32_t m_techId = 0;
    const SoundInUse m_levelUp{"Sound/11-Levelup2.mp3"};
};

static const DialogTab<CCSeaTechDialog> NAMELESS{Tab::ShipTechnology};
