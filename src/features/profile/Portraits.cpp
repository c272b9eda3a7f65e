/*
 * Builds two dialogs: one where the lord puts on a portrait, and a shop where he buys more. Both
 * fill the frame from `PortraitDialog` with a `PortraitList`, which lays out the heads and
 * remembers the marked one; the button below then acts on that choice. The first dialog leads to
 * the shop, and a purchase leads back. Both learn which portraits are owned from
 * `G::s_maseterheadportraitbought`, so its arrival decides what they can show.
 */
#include "features/profile/Portraits.h"

#include <map>

#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "engine/CCLabelBMFont.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/profile.h"
#include "state/recruiting.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCOKDialog.h"
#include "ui/FetchedPictures.h"
#include "ui/Lists.h"

using namespace Protocol;

static const Opens<CCMasterHeadDialog> NAMELESS;
static const Opens<CCVipHeadDialog> NAMELESS;

// Types of portraits, and sections of `CCMasterHeadList`. Type 5 is in section 0, and type 4 is in section 3. Any other
// type is in the section of the same number.
enum PortraitType { BoughtSection, OwnGeneral, GreatGeneral, SpecialPortrait, SecondSpecialPortrait, BoughtPortrait };

// Differs from `CCDataTools::getMasterHead` and `PlayerCard::showPortrait` on purpose, so don't unify them.
CCXMLData portraitEntry(int type, int id) {
    // Generals and lords have separate tables whose ids overlap, so the type must choose the
    // table. Id 28 is a lord's portrait with type `OwnGeneral`, but a general with type
    // `GreatGeneral`.
    const bool isLord = type > GreatGeneral || (type == OwnGeneral && id >= 27 && id <= 29);
    return isLord ? CCDataTools::getMasterHeadById(id) : CCDataTools::getGeneralInfo(id);
}
static bool isPortraitOwned(int id) { return std::ranges::count(G::s_maseterheadportraitbought.ids, uint32_t(id)); }

// A list in which the player selects a portrait. Each section has a title, and rows of six portraits.
class PortraitList : public CCDialogViewUiExt {
public:
    explicit PortraitList(Callback<int> chosen = nullptr) : m_chosen(std::move(chosen)) {}

protected:
    // Creates the menu first, because `addHead` puts its buttons there. The final `m_y` becomes
    // the height of the scrolled content, so `addSections` must move it past the last row.
    CCSize OnInit() override {
        m_menu = add(m_content, make<MyMenu>(), {}, 50);
        addSections();
        return {0, m_y};
    }
    virtual void addSections() = 0;

    CCSprite* addTitle() {
        CCSprite* title = addSprite(m_content, "UI/a/a641.png", {350, -m_y});
        m_y += std::trunc(title->getContentSize().height);
        return title;
    }
    // Places the head by its index but doesn't move `m_y`; the caller does that after the whole
    // section. With a pitch of 105, index 7 is in column 1 of row 1, at x = 195 and 105 below the
    // first row. The tag carries the id to `mark`.
    CCMenuItem* addHead(const CCXMLData& entry, int id, size_t index, float pitch, float drop, int section = 0) {
        // Makes a new sprite on each call, because the button needs one for each of its two states
        // and a node can have just one parent.
        const auto picture = [&] { return CCReourceManager::stretch(makeIcon(entry), {80, 80}); };
        auto* button = make<CCMenuItemSprite>(picture(), picture(), [this, section](CCObject* sender) {
            // Clipping hides a button that is scrolled out of the list but doesn't stop its
            // touches, so test the position here.
            if (isTouchInView()) mark(static_cast<CCNode*>(sender), section);
        });
        button->setTag(id);
        return add(m_menu, button, {90 + 105 * float(index % 6), -(m_y + pitch * float(index / 6) + drop)}, 1);
    }
    // Rounds up in whole numbers before the conversion: 7 portraits need 2 rows, and 0 need none.
    static float rowsOf(size_t portraits) { return float((portraits + 5) / 6); }

    // The distance from the top of the content down to the next free place. Nodes are placed at
    // `-m_y`, since y grows upwards.
    float m_y = 0;
    CCNode* m_marker = nullptr;  // has the same tag as the selected portrait
    // Kept beside the id, because the same id can appear in two sections.
    int m_markedSection = 0;

private:
    // Moves the single marker to the clicked head. The callback comes last, so that it finds the
    // new selection in place.
    void mark(CCNode* button, int section) {
        discard(m_marker);
        m_marker = addSpriteFrame(button, "d473.png", middle(button) - CCPoint{10, 10});
        m_marker->setTag(button->getTag());
        m_markedSection = section;
        m_chosen(button->getTag());
    }

    const Callback<int> m_chosen;
    CCMenu* m_menu = nullptr;
};

// `build` runs once the frame and the menu exist, and may use both. It is captured by value, so it
// stays valid if the pictures are ready only after this method has returned.
void PortraitDialog::buildFrame(Callback<> build) {
    buildWith({"UI/a/a641.png", "UI/a/a704.png"}, [this, build] {
        m_frame = addSprite(this, "UI/a/a704.png", {400, 240});
        m_menu = add(m_frame, make<MyMenuNotPass>(), {}, 10);
        const CCSize size = m_frame->getContentSize();
        addTextBtn(m_menu, {0, "c52", "", {size.width - 16, size.height - 16}},
                   {this, &PortraitDialog::menuCloseCallback});
        build();
    });
}
void PortraitDialog::addPortraits(PortraitList* list) { addListTo(m_frame, list, {32, 98}, {735, 340}, 6); }

// Portraits that the lord can wear

class CCMasterHeadList : public PortraitList {
public:
    // Returns the section and the id of the selected portrait. The lord's own general can also appear among the great
    // generals. If the player selects him there, the section is still `OwnGeneral`.
    std::optional<std::pair<int, int>> getSelectItemInfo() const {
        if (!m_marker) return {};
        const int id = m_marker->getTag();
        const bool isOwn = m_markedSection == GreatGeneral && id == int(G::charInfo.generalId);
        return {{isOwn ? int(OwnGeneral) : m_markedSection, id}};
    }

private:
    void collect();
    void addSections() override;

    std::map<int, std::vector<int>> m_sections;
};

// The map sorts by section number, and that is the order on the screen. The first three sections
// are created even if they stay empty; the special one appears just when a matching head is found.
void CCMasterHeadList::collect() {
    const auto& bought = G::s_maseterheadportraitbought.ids;
    m_sections[BoughtSection].assign(bought.begin(), bought.end());
    m_sections[OwnGeneral] = {int(G::charInfo.generalId)};
    auto& great = m_sections[GreatGeneral];
    great.assign(G::recruitGeneralList.begin(), G::recruitGeneralList.end());
    for (const SGeneralInfo* general : G::generalList) great.push_back(int(general->generalId));
    // Runs after both sources are joined, so the minimum quality of 3 applies to recruits and to
    // the lord's generals alike.
    std::erase_if(great, [](int id) { return CCDataTools::getGeneralInfo(id).number("qualityType") < 3; });
    // Types 3 and 4 share one section. Their difference is lost here, and `wear` reads it from the
    // table again.
    for (const int type : G::s_loadMasterHeadPortrait.specialTypes)
        if (const CCXMLData head = CCDataTools::getMasterHeadByType(type);
            head && (type == SpecialPortrait || type == SecondSpecialPortrait))
            m_sections[SpecialPortrait].push_back(head.number("ident"));
}

void CCMasterHeadList::addSections() {
    // Indexed by section number, so keep the order of `PortraitType`.
    static constexpr const char* titles[] = {"master.system.text14", "master.system.text6", "master.system.text7",
                                             "master.system.text11"};
    const auto addHint = [&](const char* key, float x, ccColor3B color) {
        addMultiLineLabel(m_content, game_str(key), {400, 40}, {x, -m_y}, color, AlignCentre, 15);
    };
    collect();
    for (const auto& [section, ids] : m_sections) {
        CCSprite* title = addTitle();
        addLabel(title, game_str(titles[section]), middle(title), Sand, 15);
        if (section == BoughtSection) {
            addHint("master.system.text16", 210, Leaf);
            addHint("master.system.text17", 260, {255, 216, 0});
            addHint("master.system.text18", 400, Leaf);
        }
        if (section == GreatGeneral) addHint("master.system.text15", 350, Leaf);
        // Makes room for the hints, which were placed at the old `m_y`.
        if (section == BoughtSection || section == GreatGeneral) m_y += 15;
        // Section 0 must be looked up as `BoughtPortrait`, because `portraitEntry` would search
        // for type 0 among the generals. An id without an entry is skipped but still uses up its
        // index, so its place stays blank.
        for (size_t i = 0; i < ids.size(); ++i)
            if (const CCXMLData entry = portraitEntry(section == BoughtSection ? BoughtPortrait : section, ids[i]))
                addHead(entry, ids[i], i, 105, 30, section);
        // An empty section of bought portraits takes 15; any other empty section takes a blank row
        // of 105. Seven heads take 210.
        m_y += section == BoughtSection && ids.empty() ? 15 : 105 * std::max(1.f, rowsOf(ids.size()));
    }
}

CCMasterHeadDialog::CCMasterHeadDialog() { buildFrame({this, &CCMasterHeadDialog::build}); }

void CCMasterHeadDialog::build() {
    const float width = m_frame->getContentSize().width;
    addTextBtn(m_menu, {0, "c69", "playerinfo.sure", {width / 3, 30}, Parchment, 15},
               {this, &CCMasterHeadDialog::wear});
    addTextBtn(m_menu, {0, "c68", "master.system.text14", {2 * width / 3, 30}, Sand, 15}, [this](CCObject*) {
        addToScene(make<CCVipHeadDialog>(), 52);
        removeFromParent();
    });
    // The list is made in the callback, because it reads the portraits from `G` when it is built.
    // Until then there is no list, and `wear` answers as if nothing were selected.
    request(
        Packet_C2S_MasterLoadHeadPortrait(), {S_2_C_MASTER_LOAD_HEAD_PORTRAIT, S_2_C_MASTER_IMG_BUY_LIST},
        [this] { addPortraits(m_list = make<CCMasterHeadList>()); }, Quietly);
}

void CCMasterHeadDialog::wear() {
    const auto chosen = m_list ? m_list->getSelectItemInfo() : std::nullopt;
    if (!chosen) return refuse("master.system.text8");
    const auto [section, id] = *chosen;
    // Turns the section back into the type that the server expects: 0 becomes 5, and 3 becomes the
    // 3 or 4 found in the table. The other two are equal to their type.
    const int type = section == BoughtSection     ? int(BoughtPortrait)
                     : section == SpecialPortrait ? CCDataTools::getMasterHeadById(id).number("type")
                                                  : section;
    // Compare the tables' entries, too: a general and a lord's portrait can have the same id.
    const auto& worn = G::s_sendMasterImg;
    if (id == worn.id && portraitEntry(type, id) == portraitEntry(worn.kind, worn.id))
        return refuse("master.system.text9");
    request(Packet_C2S_SetMasterHeadPortrait{uint16_t(type), uint16_t(id)}, {S_2_C_MASTER_SEND_IMG},
            [this] { removeFromParent(); });
}

// The shop for portraits

class CCVipHeadList : public PortraitList {
public:
    using PortraitList::PortraitList;
    void showPrices();

private:
    void addSections() override;
    void addPrice(CCNode* price, const CCXMLData& head);

    // Pairs an empty node on each button with the portrait's table entry. Prices can be drawn
    // again inside that node without touching the button or its marker.
    std::vector<std::pair<CCNode*, CCXMLData>> m_prices;
};

void CCVipHeadList::addSections() {
    // Sorts the groups by rising level; within a level, the order of the table is kept.
    std::map<int, std::vector<CCXMLData>> byLevel;
    for (const CCXMLData& head :
         CCDataTools::getXMLRootData(XML_NAME::MajestyHead).children("Head", "type", int(BoughtPortrait)))
        byLevel[head.number("level")].push_back(head);
    for (const auto& [level, heads] : byLevel) {
        CCSprite* title = addTitle();
        addLabel(title, game_str("master.system.text20", level), middle(title) - CCPoint{90, 0}, {255, 216, 0});
        addLabel(title, game_str("master.system.text21"), middle(title) + CCPoint{20, 0}, Sand);
        for (size_t i = 0; i < heads.size(); ++i) {
            CCMenuItem* button = addHead(heads[i], heads[i].number("ident"), i, 110, 20);
            m_prices.emplace_back(add(button, make<CCNode>(), {}, 1), heads[i]);
        }
        // Rows are 110 apart but count as 115 here, so two rows leave 10 more before the next
        // title.
        m_y += 115 * rowsOf(heads.size());
    }
    showPrices();
}
void CCVipHeadList::showPrices() {
    for (const auto& [price, head] : m_prices) {
        // Remove the old price first, or it would remain under the text that marks an owned
        // portrait.
        price->removeAllChildren();
        addPrice(price, head);
    }
}
void CCVipHeadList::addPrice(CCNode* price, const CCXMLData& head) {
    if (isPortraitOwned(head.number("ident")))
        return void(addLabel(price, game_str("master.system.text23"), {40, -15}, White, 15));
    addSpriteFrame(price, "d1037.png", {40, -15});
    addSpriteFrame(price, "d906.png", {15, -16})->setScale(0.9f);
    auto* cost = add(price, make<CCLabelBMFont>(head.text("cost"), "fonts/Arial_Yellow.fnt"), {45, -16});
    cost->setScale(0.3f);
    cost->setColor(Yellow);
}

CCVipHeadDialog::CCVipHeadDialog() { buildFrame({this, &CCVipHeadDialog::build}); }

void CCVipHeadDialog::build() {
    m_buyButton = addTextBtn(m_menu, {0, {"c232", 3}, "master.system.text19", {middle(m_frame).x, 30}, Parchment, 15},
                             {this, &CCVipHeadDialog::buy});
    auto* list = make<CCVipHeadList>(Callback<int>(this, &CCVipHeadDialog::choose));
    addPortraits(list);
    // The list of bought portraits may arrive late, even after the player has selected a portrait.
    const auto told = [this, list] {
        // The news can change both the price tags and the right to buy. Choosing the same id again
        // decides the state of the button anew.
        list->showPrices();
        if (m_chosen) choose(m_chosen.number("ident"));
    };
    await({S_2_C_MASTER_IMG_BUY_LIST}, told, EachTime);
}
void CCVipHeadDialog::choose(int id) {
    m_chosen = CCDataTools::getMasterHeadById(id);
    // The button works if the portrait isn't owned yet and the VIP level reaches the one in the
    // table; an equal level is enough.
    m_buyButton->setEnabled(!isPortraitOwned(id) && G::charInfo.vipLevel >= m_chosen.number("level"));
}
void CCVipHeadDialog::buy() {
    if (!m_chosen) return refuse("master.system.text8");
    // Copies the choice, so that the portrait bought is the one whose price was shown, even if
    // `m_chosen` changes while the question is open.
    const auto agreed = [this, head = m_chosen] {
        // The list of bought portraits may have arrived since the question was asked, so don't pay
        // for one that is already owned.
        if (isPortraitOwned(head.number("ident"))) return;
        if (G::charInfo.gold < uint32_t(head.number("cost"))) return refuse("rich.label.goldNotEnough");
        request(Packet_C2S_MasterBuyHeadPortrait{uint32_t(head.number("ident"))}, {S_2_C_MASTER_IMG_BUY}, [this] {
            // Add the next dialog before the removal, which can destroy this one.
            addToScene(make<CCMasterHeadDialog>(), 51);
            removeFromParent();
        });
    };
    ask(game_str("master.system.text22", m_chosen.text("cost")), agreed, 60);
}
