/*
 * Shows the player's generals as a grid of buttons in pages, with the portrait, level and power of
 * the selected one beside it. Each button carries the general's id as its tag, and `OnClick` uses
 * this id to mark the button and fill the details. Turning a page rebuilds the grid and selects
 * its first entry. Confirming hands the selected id and power to the callback, in some cases after
 * a question about the formation.
 */
#include "features/arena/CCAthleticsChooseDialog.h"

#include "config/lookups/entries.h"
#include "features/arena/Arena.h"
#include "net/messages/generals.h"
#include "state/generals.h"
#include "state/ownGeneral.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/colorOfQuality.h"

static const Opens<CCAthleticsChooseDialog> NAMELESS{
    [] { addToScene(make<CCAthleticsChooseDialog>(CCAthleticsChooseDialog::Once, nullptr)); }};

CCAthleticsChooseDialog::CCAthleticsChooseDialog(Use use, Callback<int, int> chosen)
    : PanelDialog(300, 5), m_use(use), m_chosen(std::move(chosen)) {
    // The list already starts with id 0, the entry for nobody. So it is never empty, and page 1
    // has something to select even if the player has no generals.
    for (const Protocol::SGeneralInfo* general : G::generalList) m_generalIds.push_back(int(general->generalId));
    buildWith({"UI/a/a654.png", "UI/a/a653.png", "UI/a/a660.png", "UI/a/a505.png"},
              {this, &CCAthleticsChooseDialog::InitUi});
}

void CCAthleticsChooseDialog::InitUi() {
    addPanel("UI/a/a654.png");
    const CCSize size = m_panel->getContentSize();
    addLabel(m_panel, game_str("athletics.choose.text1"), {size.width / 2, size.height - 13}, Sand, 18);
    addSprite(m_panel, "UI/a/a653.png", {15, 75}, BottomLeft);
    m_generals = add(m_panel, make<MyMenuNotPass>());
    m_pager = add(m_panel, make<Pager>(CCPoint{160, 42}, CCPoint{425, 42}, CCPoint{295, 42},
                                       Callback<int>(this, &CCAthleticsChooseDialog::refreshPage)));

    m_portraitFrame = addSpriteFrame(m_panel, "d783.png", {655, 280});
    addSprite(m_portraitFrame, "UI/a/a660.png", {50, -25});
    addSprite(m_portraitFrame, "UI/a/a660.png", {50, -65});
    addLabel(m_portraitFrame, game_str("athletics.choose.text2"), {0, -25}, White, 14);
    addLabel(m_portraitFrame, game_str("athletics.choose.text3"), {0, -65}, White, 14);
    m_nameLabel = addLabel(m_portraitFrame, "", {-75, -25}, White, AlignRight, 14);
    m_levelLabel = addLabel(m_portraitFrame, "", {230, -25}, White, AlignLeft, 14);
    m_powerLabel = addLabel(m_portraitFrame, "", {75, -65}, Lime, 14);
    addTextBtn(m_menu, {0, "c235", "athletics.choose.text4", {653, 105}, Sand, 20},
               {this, &CCAthleticsChooseDialog::confirm});
    // Has to come last, because it fills the pager, the grid and the labels created above.
    refreshPage(1);
}

void CCAthleticsChooseDialog::refreshPage(int page) {
    // Pages count from 1. With 20 generals the list has 21 entries, which gives (21 + 15) / 16 = 2
    // pages. Page 2 starts at index 16 and shows the remaining 5.
    const int count = int(m_generalIds.size()), first = (page - 1) * PerPage;
    m_pager->show(page, (count + PerPage - 1) / PerPage);
    m_generals->removeAllChildren();
    // The row comes from an integer division: i = 5 is column 1 of row 1, at {222, 240}.
    for (int i = 0; i < PerPage && first + i < count; ++i)
        addGeneral(m_generalIds[size_t(first + i)], {80 + 142 * float(i % PerRow), 300 - 60 * float(i / PerRow)});
    // The selection always lies on the visible page. `OnClick` relies on this when it looks up the
    // button, so turning a page drops the earlier choice.
    OnClick(m_generalIds[size_t(first)]);
}

void CCAthleticsChooseDialog::addGeneral(int id, CCPoint at) {
    const CCXMLData general = CCDataTools::getGeneralInfo(id);
    const std::string name = id ? general.text("name") : game_str("athletics.choose.text5");
    auto* button = makeButton({"UI/a/a505.png", "UI/a/a505.png"}, name, colorOfQuality(general), 14, {},
                              {this, &CCAthleticsChooseDialog::menuBtnCallback});
    button->setTag(id);
    add(m_generals, button, at);

    const int items = id ? CCDataTools::getEquipmenNumByGeneralId(id) : 0;
    // More than 5 pieces of equipment give the third badge, 3 to 5 the second, 1 or 2 the first.
    // With none, no badge is added.
    const char* badge = items > 5 ? "d1061_3.png" : items > 2 ? "d1061_2.png" : "d1061_1.png";
    if (items) addSpriteFrame(button, badge, {button->getContentSize().width - 15, middle(button).y}, Middle, 11);
}

void CCAthleticsChooseDialog::OnClick(int generalId) {
    // The button selected before may have been on another page and no longer exist, hence the
    // check. Clicking the same general again turns his button white and then marks it again.
    if (CCNode* before = m_generals->getChildByTag(m_selectedId)) before->setColor(White);
    m_generals->getChildByTag(generalId)->setColor({156, 136, 38});
    m_selectedId = generalId;
    m_selectedPower = Arena::powerOf(uint32_t(generalId));

    auto* record = ownGeneral(uint32_t(generalId));
    const CCXMLData general = CCDataTools::getGeneralInfo(generalId);
    m_nameLabel->setString(general.text("name"));
    m_nameLabel->setColor(colorOfQuality(general));
    m_levelLabel->setString(record ? game_str("athletics.rank.text3", record->level) : "");
    m_powerLabel->setString(record ? to_str(m_selectedPower) : "");
    // Comes before the early return, so that choosing nobody also removes the portrait of the
    // previous general.
    discard(m_portrait);
    if (!record) return;
    m_portrait = addPicture(m_portraitFrame, "Image/" + general.text("icon"), 90);
    CDialogButtonWidget::addGeneralTag(m_portrait, general.number("qualityType"));
}

// A defender who stands in a formation has to leave it first, so the player is asked. Unless he
// agrees, the callback isn't called and nothing changes.
void CCAthleticsChooseDialog::confirm() {
    if (m_use == Defence && CCDataTools::isGeneralIdOnFormation(uint32_t(m_selectedId))) {
        return ask(game_str("athletics.choose.text6"), {this, &CCAthleticsChooseDialog::takeOffFormation});
    }
    m_chosen(m_selectedId, m_selectedPower);
    // The dialog goes only after the callback, which still needs its members.
    if (m_use == Once) removeFromParent();
}
// Reached only for `Defence`, so the dialog stays open. The choice is reported at once, without
// waiting for the server's reply to the removal.
void CCAthleticsChooseDialog::takeOffFormation() {
    Protocol::send(Protocol::Packet_C2S_FormationRemoveGenaral{G::allFormationInfo.activeId, uint32_t(m_selectedId)});
    m_chosen(m_selectedId, m_selectedPower);
}
