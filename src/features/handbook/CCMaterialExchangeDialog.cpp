/*
 * Shows the offers for exchanging one material for another and opens a further dialog for the
 * selected one. The list reports each selection through `chooseOffer`, which stores it in
 * `m_json`, and the exchange button hands that same object on. When new resource data arrives, the
 * list is rebuilt and takes its selection and scroll position from before.
 */
#include "features/handbook/CCMaterialExchangeDialog.h"

#include <map>

#include "config/lookups/activities.h"
#include "engine/Json.h"
#include "features/handbook/CCMaterialSingleExchangeDialog.h"
#include "features/handbook/materials.h"
#include "features/shops/CCSuperBusinessDialog.h"
#include "ui/CCDialogViewUiExt.h"

class CCMaterialExchangeView : public CCDialogViewUiExt {
public:
    explicit CCMaterialExchangeView(int chosen) : m_chosen(chosen) {}

private:
    CCSize OnInit() override;
    void OnClick(int ident) override;
    void addOffer(CCMenu* menu, const CCXMLData& offer, CCPoint at);

    // The tag of the highlight inside each offer's button, by which `OnClick` finds it.
    static constexpr int Highlight = 666;
    std::map<int, CCMenuItem*> m_materialItems;  // the key is the offer's `ident`
    CCMenuItem* m_selectedItem = nullptr;
    const int m_chosen;  // the offer that was selected before the list was rebuilt
};

static const Opens<CCMaterialExchangeDialog> NAMELESS{[] { CCMaterialExchangeDialog::addDialogToScene(); }};
enum { CloseTag = 1, EquipmentTab, MaterialTab, ExchangeTag };

void CCMaterialExchangeDialog::OnInit() {
    // `EachTime` keeps the handler for later messages, so the list is rebuilt whenever resource
    // data arrives.
    await(
        {S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO}, [this] { RefreshView(0); }, EachTime);
    buildWith({"UI/a/a641.png"}, {this, &CCMaterialExchangeDialog::OnInitUI});
}
void CCMaterialExchangeDialog::OnInitUI() {
    m_backdrop->setVisible(false);
    CCSprite* frame = addSprite(this, "UI/a/a811.png", {400, 240});
    const CCSize size = frame->getContentSize();
    const float centre = size.width / 2;
    addSprite(frame, "UI/a/a811_1.png", {centre, 35});
    addPlate(frame, "UI/a/a641.png", {centre, 390}, game_str("material.exchange.text1"), {244, 255, 146}, 16);
    CCMenu* menu = add(frame, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(menu, {CloseTag, "c52", "", {size.width - 11, size.height - 18}});
    addTextBtn(menu, {EquipmentTab, "c200", "superbusiness.equipExchange", {70, 423}, Wheat, 20});
    addTextBtn(menu, {MaterialTab, "c201", "superbusiness.materialExchange", {175, 423}, Wheat, 20});
    addTextBtn(menu, {ExchangeTag, "c281", "material.exchange.text2", {centre, 35}, Wheat, 20});
}
void CCMaterialExchangeDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    // The stored selection goes into the new list. At the first opening nothing is stored yet, and
    // the list selects its first offer.
    InitViewStu view{make<CCMaterialExchangeView>(jsonNumber(m_json["clickIndex"])), {28, 83}, {740, 300}};
    if (const CCDialogViewUiExt* before = viewOf(view.id)) {
        // The saved offset replaces the usual start at the top, so a rebuild doesn't move the list
        // under the player's finger.
        view.fromTop = false;
        view.offset = before->getContentOffset();
    }
    views.push_back(view);
}

void CCMaterialExchangeDialog::chooseOffer(int ident) { m_json["clickIndex"] = ident; }
void CCMaterialExchangeDialog::OnClick(int tag) {
    if (tag == CloseTag) return Close();
    if (tag == EquipmentTab) {
        Close();
        addToScene(make<CCSuperBusinessDialog>());
    }
    // `MaterialTab` has no case, because this dialog already is that page.
    if (tag == ExchangeTag) CCMaterialSingleExchangeDialog::addDialogToScene(nullptr, m_json);
}

// The list of offers, with two offers in each row

CCSize CCMaterialExchangeView::OnInit() {
    const std::vector<CCXMLData> offers = CCDataTools::getMaterialExchangeInfo();
    CCMenu* menu = add(m_content, make<MyMenu>(), {}, 50);
    // Offer 3 goes to the right column of the second row, at x = 563 and y = -160.
    for (size_t i = 0; i < offers.size(); ++i)
        addOffer(menu, offers[i], {193 + 370 * float(i % 2), -25 - 135 * float(i / 2)});
    const int first = offers.empty() ? 0 : offers[0].number("ident");
    // Runs after all offers are added, since it looks them up in the map. An offer that no longer
    // exists is replaced by the first one. With no offers this stores 0 and highlights nothing.
    OnClick(m_materialItems.contains(m_chosen) ? m_chosen : first);
    // Rounds up to whole rows: 5 offers need 3 rows, which are 405 high.
    return {0, 135 * float((offers.size() + 1) / 2)};
}
void CCMaterialExchangeView::addOffer(CCMenu* menu, const CCXMLData& offer, CCPoint at) {
    const int ident = offer.number("ident");
    // The button's tag is the offer's `ident`, which `OnClick` receives and looks up.
    CCMenuItem* button = addTextBtn(menu, {ident, {"UI/a/a812.png", "UI/a/a812.png"}, "", at});
    const CCPoint centre = middle(button);
    CCSprite* highlight = addSprite(button, "UI/a/a812_1.png", centre);
    highlight->setVisible(false);
    highlight->setScaleY(0.88f);
    highlight->setTag(Highlight);
    addPlate(button, "UI/a/a813.png", {centre.x, 80}, game_str("material.exchange.text3") + offer.text("scale") + ":1",
             Green, 16);
    addSpriteFrame(button, "d1025.png", {centre.x, 50});
    addMaterial(*this, button, {70, 75}, offer.number("displace"));
    addMaterial(*this, button, {300, 75}, offer.number("replace"));
    m_materialItems.emplace(ident, button);
}
void CCMaterialExchangeView::OnClick(int ident) {
    // The old highlight is hidden before the new one is shown. In the opposite order, a tap on the
    // selected offer would leave it without a highlight.
    if (m_selectedItem) m_selectedItem->getChildByTag(Highlight)->setVisible(false);
    if (const auto found = m_materialItems.find(ident); found != m_materialItems.end()) {
        m_selectedItem = found->second;
        m_selectedItem->getChildByTag(Highlight)->setVisible(true);
    }
    CCMaterialExchangeDialog::pThis->chooseOffer(ident);
}
