// The technologies of the legion, which its members raise with their donations.
#include "config/lookups/entries.h"
#include "config/numberedKey.h"
#include "features/legion/Donations.h"
#include "features/legion/Legion.h"
#include "net/messages/character.h"
#include "state/legion.h"
#include "ui/FetchedPictures.h"

using namespace Protocol;

// Shows the legion's technologies as icons, with details of the chosen one and two ways to donate
// to it. The list is requested when the page opens; showTechnologies draws the icons and selects
// one through OnClick, which fills the details and sets the buttons. A donation box passes its
// amount to donate or donateGold, and donated refreshes the details after the reply. The methods
// share G::cropsTech and look a technology up by its id each time, so they cope with one that is
// no longer there.
class CropTechInfo : public CCNode, public Widgets {
public:
    CropTechInfo();
    void updataInfo(const CropsTechnology& tech);

private:
    CCSprite* m_frame;
    // Name, level, the text about the next level, and the progress towards it.
    std::array<CCLabel*, 4> m_values;
    CCLabel* m_description;
};

class CCCropTechDialog : public LegionPage {
public:
    CCCropTechDialog();

private:
    void showTechnologies();
    void OnClick(int techId) override;
    void donate(int techId, int amount);
    void donateGold(int techId, int gold);
    void donated();

    CCMenu* m_icons;
    CropTechInfo* m_details;
    CCMenuItem *m_default, *m_donate, *m_gold;
    // Set by OnClick; -1 until an icon has been selected.
    int m_chosen = -1;
};

static const DialogTab<CCCropTechDialog> NAMELESS{Tab::LegionTechnology};

// Returns null for an unknown id. The pointer leads into the global list, so look it up again
// after a reply instead of keeping it.
static const CropsTechnology* technology(int techId) {
    const auto& all = G::cropsTech.technologies;
    const auto found = std::ranges::find(all, uint32_t(techId), &CropsTechnology::id);
    return found == all.end() ? nullptr : &*found;
}

CCCropTechDialog::CCCropTechDialog() {
    using Self = CCCropTechDialog;
    CCNode* grid = add(this, make<CCNode>(), {13, 60});
    Legion::addTitled(this, grid, "UI/a/a200.png", "lk.croptech.list");
    m_icons = add(grid, make<MyMenu>());
    m_details = add(this, make<CropTechInfo>(), {632, 60});
    auto* menu = add(this, make<MyMenu>());
    // Drawing the page again runs OnClick, which compares the technology with the new default and
    // hides this button if they match.
    m_default = addTextBtn(menu, {1, "c47", "lk.croptech.default", {560, 32}}, [this] {
        request(Packet_C2S_DefaultContribute{uint32_t(m_chosen)}, {S_2_C_DEFAULT_CONTRIBUTE}, &Self::showTechnologies,
                Quietly);
    });
    m_donate = addTextBtn(menu, {2, "c48", "lk.croptech.develop", {690, 32}}, [this] {
        // The id is copied when the box opens, so the donation goes to that technology even if the
        // selection changes.
        openBox(make<CCCropsDonationDialog>([this, id = m_chosen](int amount) { donate(id, amount); }));
    });
    m_gold = addTextBtn(menu, {3, "c48", "lk.croptech.goldDevelop", {430, 32}}, [this] {
        openBox(make<CCGoldCropsDonationDialog>(m_chosen, [this, id = m_chosen](int gold) { donateGold(id, gold); }));
    });
    for (CCMenuItem* button : {m_default, m_donate, m_gold}) show(button, false);

    request(Packet_C2S_LoadCropsTechnology{G::charInfo.legionId}, {S_2_C_LOAD_CROPS_TECHNOLOGY},
            &Self::showTechnologies, Quietly);
}

void CCCropTechDialog::showTechnologies() {
    m_icons->removeAllChildren();
    int place = 0;
    for (const CropsTechnology& tech : G::cropsTech.technologies) {
        const CCPoint at{63 + 150 * float(place % 4), 300 - 120 * float(place / 4)};
        // Counted before the check below, so a technology without a row in the table leaves its
        // place empty.
        ++place;
        const CCXMLData row = CCDataTools::getGameTech(int(tech.id));
        if (!row) continue;
        // Builds a new sprite on each call, because the item needs two pictures and a node can
        // have just one parent.
        const auto icon = [&] { return makeIcon(row); };
        add(m_icons,
            make<CCMenuItemSprite>(icon(), icon(), Callback<CCObject*>(this, &CCCropTechDialog::menuBtnCallback)), at,
            place)
            ->setTag(int(tech.id));
    }
    // Keeps the player's choice if it is still in the list, and otherwise takes the legion's
    // default.
    const int shown = technology(m_chosen) ? m_chosen : int(G::cropsTech.defaultId);
    // OnClick needs an existing icon, and a technology without a row in the table has none.
    if (m_icons->getChildByTag(shown)) OnClick(shown);
}
void CCCropTechDialog::OnClick(int techId) {
    constexpr int highlight = 669;
    // The old frame may be on any icon, so it is removed from all of them before the new one is
    // added.
    for (CCNode* icon : m_icons->getChildren()) icon->removeChildByTag(highlight);
    CCNode* icon = m_icons->getChildByTag(techId);
    CCSprite* frame = addSpriteFrame(icon, "d473.png", middle(icon));
    frame->setScale(1.2f);
    frame->setTag(highlight);
    m_chosen = techId;
    const CropsTechnology* tech = technology(techId);
    if (!tech) return;
    m_details->updataInfo(*tech);
    show(m_default, tech->id != G::cropsTech.defaultId);
    // No more donations from level 100 on.
    for (CCMenuItem* button : {m_donate, m_gold}) show(button, tech->level < 100);
}

void CCCropTechDialog::donate(int techId, int amount) {
    if (amount < 1) return say("dialog.collection.levydevotemoney4");
    // The packet contains the level as it is now, so the technology is looked up when the amount
    // is confirmed.
    if (const CropsTechnology* tech = technology(techId))
        request(Packet_C2S_Contribute{tech->id, tech->level, uint32_t(amount)}, {S_2_C_CONTRIBUTE},
                &CCCropTechDialog::donated, Quietly);
}
void CCCropTechDialog::donateGold(int techId, int gold) {
    if (gold < 1) return say("dialog.collection.levydevotemoney4");
    // The reply is the same message as for an ordinary donation, but the packet has no level.
    if (const CropsTechnology* tech = technology(techId))
        request(Packet_C2S_GoldContribute{tech->id, uint32_t(gold)}, {S_2_C_CONTRIBUTE}, &CCCropTechDialog::donated,
                Quietly);
}
void CCCropTechDialog::donated() {
    // Refreshes the technology that is selected now, which needn't be the one that got the
    // donation.
    if (const CropsTechnology* tech = technology(m_chosen)) m_details->updataInfo(*tech);
    say("lk.croptech.text1");
}

CropTechInfo::CropTechInfo() {
    CCSprite* back = Legion::addTitled(this, this, "UI/a/a109.png", "lk.croptech.details");
    // The frame and the rows are measured down from the middle of the upper edge, whatever the
    // height of the picture.
    const CCPoint top{middle(back).x, back->getContentSize().height};
    m_frame = addSprite(back, "UI/a/a113.png", top - CCPoint{0, 100});
    CCNode* rows = add(back, make<CCNode>(), top - CCPoint{0, 140});
    // Counts from 1 because the text keys do; the array index is one less.
    for (int i = 1; i <= 4; ++i) {
        const float y = -27 * float(i);
        addSprite(rows, "UI/a/a111.png", {0, y});
        addLabel(rows, game_str(numberedKey("lk.croptech.name%d", i)), {-55, y}, Cream, 14);
        m_values[size_t(i - 1)] = addLabel(rows, "", {i < 4 ? 15.f : 20.f, y}, White, 14);
    }
    addSprite(back, "UI/a/a207.png", {2, 18}, BottomLeft);
    m_description = addMultiLineLabel(back, "", {150, 100}, {85, 80}, White, AlignLeft, 14);
}
void CropTechInfo::updataInfo(const CropsTechnology& tech) {
    const CCXMLData row = CCDataTools::getGameTech(int(tech.id));
    // The picture is a child of the frame, so the previous one has to go first.
    m_frame->removeAllChildren();
    addPicture(m_frame, "Image/" + row.text("icon"), {.scale = 0.8f});
    m_values[0]->setString(row.text("name"));
    m_values[1]->setString(to_str(tech.level));
    m_values[2]->setString(game_str("dialog.cg.text17") + to_str(tech.level + 1) + game_str("dialog.cg.text18"));
    // The goal is the level times the increase, without its fraction: level 3 with an increase of
    // 100.5 needs 301.
    m_values[3]->setString(outOf(tech.progress, int64_t(tech.level * double(row.child("Cost").decimal("increase")))));
    m_description->setString(row.text("desc"));
}
