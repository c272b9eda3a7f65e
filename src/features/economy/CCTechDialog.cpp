/*
 * Shows the technologies of the academy in a grid and upgrades the selected one, or goes through
 * the grid and upgrades one after another. The grid is built when both the technologies and the
 * formations have arrived. Each selection goes through `choose`, which fills the panel, and
 * `obstacle` reads cost and building level from that panel, so a technology must be selected
 * before it is checked. In a run, each reply leads through `upgraded` and a change of the merit
 * back to `upgrade`, until an obstacle other than a low building level ends the run.
 */
#include "features/economy/CCTechDialog.h"

#include "config/lookups/entries.h"
#include "features/economy/TechPanel.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/economy.h"
#include "state/formations.h"
#include "state/rewards.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"
#include "ui/IconGrid.h"
#include "ui/tellForceChange.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CCTechDialog> NAMELESS{Tab::Technology};

// `upgrade` compares this pointer, not the text. `obstacle` must therefore return this constant
// and not a literal with the same words.
static constexpr const char* BuildingTooLow = "lk.tech.error1";

CCTechDialog::CCTechDialog() {
    addSprite(this, "UI/a/a200.png", {13, 58}, BottomLeft);
    m_panel = add(this, make<TechPanel>(), {632, 60});
    auto* menu = add(this, make<MyMenuNotPass>());
    m_upgradeButton = addTextBtn(menu, {Upgrade, "c47", "lk.tech.sj", {400, 34}, {255, 255, 156}});
    m_upgradeAllButton = addTextBtn(menu, {UpgradeAll, "c47", "lk.tech.sjExt", {520, 34}, {255, 255, 156}});
    show(m_upgradeAllButton, G::mainLevel() >= 100 || G::charInfo.vipLevel >= 4);
    m_notices = add(this, make<CCNoticeLayer>(), {}, 2);  // draws notices above the grid

    if (!G::isloadTech) send(Packet_C2S_TechnologyLoad());
    if (!G::isloadFormationInfo) send(Packet_C2S_AllFormationInfo());
    when([] { return G::isloadTech && G::isloadFormationInfo; }, &CCTechDialog::loadTechs);
}

void CCTechDialog::loadTechs() {
    const auto fill = [](IconGrid& grid) {
        for (const uint32_t id : G::techIdList) {
            // Ids without an entry in the tables get no cell. A position in the grid can thus
            // differ from the position in `techIdList`, and the id must be read with `idAt`.
            if (!CCDataTools::getGameTech(int(id))) continue;
            const auto icon = [&] { return CCReourceManager::spriteWithFile(techPicture(int(id)), "d756.png"); };
            grid.addCell(icon(), icon(), id);
        }
        // The gap below the last row only changes how far the list scrolls. The list gets a height of 120 points for
        // each row, although the rows are 113 points apart. If the last row is full, the list gets another 120 points,
        // except with 10, 15 or 20 technologies.
        const int count = grid.size(), rows = (count + 4) / 5;
        // For example, 7 technologies fill 2 rows and count as 2 scrolled rows, which gives a gap
        // of 240 - 226 = 14 points. With 5 technologies, 1 row counts as 2, and the gap is 240 -
        // 113 = 127 points.
        const int scrolledRows = count / 5 + (count == 10 || count == 15 || count == 20 ? 0 : 1);
        grid.addGap(float(120 * scrolledRows - 113 * rows));
    };
    m_grid = IconGrid::replace(m_grid, this,
                               {.view = {{13, 64}, {600, 339}},
                                .columns = 5,
                                .cell = {119, 113},
                                .iconScale = 1,
                                .frameScale = 1.2f,
                                .anchor = BottomLeft,
                                .first = CCPoint{15, -75}},
                               fill, {this, &CCTechDialog::choose});
    // `techIndex` outlives the dialog, so the last selection returns when the dialog is opened
    // again. An index beyond the end of the grid falls back to the first cell.
    if (!m_grid->choose(G::techIndex < m_grid->size() ? G::techIndex : 0)) return;
    // This also shows upgrades that were requested before the dialog was closed and opened again.
    const auto show = [this] { choose(m_chosen); };
    await({S_2_C_TECHNOLOGY_INTERSIFY}, show, EachTime);
}
void CCTechDialog::choose(int index) {
    G::techIndex = m_chosen = index;
    m_panel->updateLocalInfos(int(m_grid->idAt(index)));
}

void CCTechDialog::OnClick(int tag) {
    // The grid is null until `loadTechs` has run, so earlier clicks do nothing.
    if (!m_grid || m_grid->size() == 0) return;
    if (tag == Upgrade) return upgrade();
    ask(
        [this] {
            // The flag must be set before `upgrade` runs, because only then does `upgrade` skip
            // technologies whose building level is too low. The run starts from the first cell,
            // whatever was selected.
            setUpgradingAll(true);
            m_grid->choose(0);
            upgrade();
        },
        2048)
        ->setStr(game_str("lk.tech.text7"))
        ->OkNoticeExt1("lk.tech.text8");
}
void CCTechDialog::setUpgradingAll(bool on) {
    m_isUpgradingAll = on;
    m_upgradeButton->setEnabled(!on);
    m_upgradeAllButton->setEnabled(!on);
    if (on)
        CCProgress::openProgress();
    else
        CCProgress::closeProgress();
}
// Returns the text key of the first obstacle, or null if the upgrade can be requested. The order
// matters in a run: missing merit is found before a low building level, so it ends the run instead
// of moving on to the next technology.
const char* CCTechDialog::obstacle() const {
    if (CCDataTools::getCostValueByCostType(Reward::Merit) < m_panel->cost()) return "lk.tech.error2";
    if (G::buildingLevel(Building::Academy) < m_panel->neededBuildingLevel()) return BuildingTooLow;
    return G::charTimeInfo[Packet_S2C_CharTimeInfo::Technology].left() > 0 ? "lk.tech.error4" : nullptr;
}
void CCTechDialog::upgrade() {
    const char* error = obstacle();
    // Selecting the next cell also updates `m_chosen` and the panel, which `obstacle` reads. With
    // 3 cells and the last one (index 2) blocked, `next` is 3, the error becomes "lk.tech.error5",
    // and the loop ends.
    while (m_isUpgradingAll && error == BuildingTooLow) {
        const int next = m_chosen + 1;
        if (next < m_grid->size()) m_grid->choose(next);
        error = next < m_grid->size() ? obstacle() : "lk.tech.error5";
    }
    if (error) {
        // A run must end here, or the buttons would stay disabled and the progress display open.
        if (m_isUpgradingAll) setUpgradingAll(false);
        return m_notices->showMsg(error, "0xff0000", {400, 80});
    }
    if (isAsking(S_2_C_TECHNOLOGY_INTERSIFY)) return;
    const TechnologyInfo& tech = G::techMap.at(m_grid->idAt(m_chosen));
    // The merit is captured before the request is sent, so that `upgraded` can tell whether the
    // new amount has arrived.
    request(
        Packet_C2S_TechnologyIntersify{tech.techId, tech.techLevel}, {S_2_C_TECHNOLOGY_INTERSIFY},
        [this, merit = G::charInfo.merit] { upgraded(merit); }, Quietly);
    // Without a reply nothing would call `upgradeNext`, so a lost reply has to end the run and
    // enable the buttons again.
    whenLost(S_2_C_TECHNOLOGY_INTERSIFY, &CCTechDialog::endStalledRun);
    tellForceChange();
}
// The name in the message comes from the reply in `techLvlUp` and not from the selected cell,
// because the player can select another cell while the request is under way.
void CCTechDialog::upgraded(uint32_t meritBefore) {
    m_levelUp.play();
    m_notices->showRoundMsg("lk.tech.text4", "lk.tech.text5",
                            "[" + CCDataTools::getGameTech(G::techLvlUp.techId).text("name") + "]", "0x33cc00",
                            "0xffff99", {400, 80});
    if (!m_isUpgradingAll) return;
    // The new amount of merit may arrive after this reply. The next upgrade must be checked against the new amount.
    whenChanged([] { return G::charInfo.merit; }, meritBefore, {this, &CCTechDialog::upgradeNext});
}
