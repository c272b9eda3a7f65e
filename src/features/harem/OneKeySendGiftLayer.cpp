/*
 * Lets the player choose one kind of gift and a number, and passes both to
 * `SendGiftLayer::oneKeySend` after a confirmation. `ChooseGiftLayer` reports the chosen kind to
 * `updateSelectGift`, and the number field reports to `acceptCount`. Both ways lead to the limit
 * from `getGiftMaxCount`, so the number always fits the current kind. This dialog sends nothing
 * itself and holds the gift layer only weakly.
 */
#include "features/harem/OneKeySendGiftLayer.h"

#include <algorithm>

#include "features/harem/SendGiftLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/TextFieldTTFDefaultTest.h"

static constexpr ccColor3B GiftNameColor{2, 238, 3};
static std::string giftName(int giftId) { return CCDataTools::getFamousProperty(giftId).text("name"); }

class ChooseGiftLayer : public Dialog {
public:
    explicit ChooseGiftLayer(OneKeySendGiftLayer* opener) : m_opener(opener) {
        // The centre of the picture plus half its size is its upper right corner, where the close
        // button belongs.
        const CCPoint corner = CCPoint{400, 240} + middle(addSprite(this, "UI/a/a145.png", {400, 240}));
        CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10);
        addTextBtn(menu, {0, "c52", "", corner}, {this, &ChooseGiftLayer::menuCloseCallback});
        int place = 0;
        for (const auto& gift : Harem::heldGifts()) {
            // Four gifts stand in a row. The sixth one has `place` 5, so it is at x = 220 + 114 =
            // 334 and y = 320 - 35 = 285.
            const CCPoint at{220 + 114 * float(place % 4), 320 - 35 * float(place / 4)};
            getTextBtnLabel(addTextBtn(menu, {int(gift.giftId), "c53", "", at, GiftNameColor, 16}))
                ->setString(giftName(int(gift.giftId)));
            ++place;
        }
    }

private:
    // The gift buttons have no callback of their own. Their tag is the id of the gift, and it
    // arrives here.
    void OnClick(int giftId) override {
        if (m_opener) m_opener->updateSelectGift(giftId);
        menuCloseCallback();
    }

    const Weak<OneKeySendGiftLayer> m_opener;
};

OneKeySendGiftLayer::OneKeySendGiftLayer(SendGiftLayer* giftLayer)
    : m_giftLayer(giftLayer), m_beautyId(giftLayer->beautyId()) {
    constexpr ccColor3B captions{233, 231, 107};
    addSprite(this, "UI/a/a331.png", {400, 240});
    addLabel(this, game_str("wifeandson.onekeysendgift.text1"), {400, 360}, Sand, 18);
    addLabel(this, game_str("wifeandson.onekeysendgift.text2"), {280, 330}, captions, AlignLeft, 18);
    addLabel(this, game_str("wifeandson.onekeysendgift.text3"), {280, 260}, captions, AlignLeft, 18);
    addSprite(this, "UI/a/a222.png", {400, 220})->setScale(1.2f);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 1);
    m_nameLabel = getTextBtnLabel(addTextBtn(menu, {0, "c53", "", {400, 300}, GiftNameColor, 16}, [this] {
        if (m_gift != -1) addToScene(make<ChooseGiftLayer>(this), 101);
    }));
    addTextBtn(menu, {0, "c47", "wifeandson.onekeysendgift.text4", {300, 150}}, [this] { confirm(); });
    addTextBtn(menu, {0, "c47", "wifeandson.onekeysendgift.text5", {500, 150}}, [this] { menuCloseCallback(); });
    m_countField = addTextField(
        this,
        {.at = {400, 220},
         .touchArea = {{365, 210}, {100, 30}},
         .placeholder = game_str("area.input.prompt"),
         .size = 24,
         .most = 10,
         .digitsOnly = true},
        [this](int) { acceptCount(); }, 2);
    m_countField->getField()->setColor({198, 195, 117});
    // This needs the label and the number field, so it must come after both. Without gifts,
    // `m_gift` stays -1: the name button does nothing, and `confirm` refuses.
    if (const auto held = Harem::heldGifts(); !held.empty()) updateSelectGift(int(held[0].giftId));
    // The gift layer closes when the reply to an earlier gift arrives. Close this dialog, too, because it sends its
    // gifts through that layer.
    when([this] { return !m_giftLayer; }, [this] { menuCloseCallback(); }, Quietly);
}

void OneKeySendGiftLayer::updateSelectGift(int giftId) {
    m_gift = giftId;
    m_nameLabel->setString(giftName(giftId));
    if (m_count != -1) acceptCount();  // the player may have fewer gifts of the new kind
}
// Returns how many gifts the player can give at most. It depends on his stock, and on the experience that the beauty
// needs to reach the top level.
int OneKeySendGiftLayer::getGiftMaxCount() const {
    const Harem::Woman beauty(m_beautyId);
    const int effect = Harem::giftEffect(m_gift);
    // The experience she already has counts against the sum of the levels. At level 118 with 30
    // experience, and with 100 and 120 needed for the last two levels, `need` is -30 + 100 + 120 =
    // 190.
    int64_t need = -beauty.exp();
    for (int level = std::max(0, beauty.level()); level < Harem::TopLevel; ++level) need += beauty.needed(level);
    // This also prevents a division by zero. At the top level the loop adds nothing, so the result
    // is 0.
    if (effect <= 0 || need <= 0) return 0;
    // The division rounds up, because the last gift may exceed the need. For a need of 190 and an
    // effect of 50, it is 239 / 50 = 4 gifts, or fewer if the stock is smaller.
    for (const auto& gift : Harem::heldGifts())
        if (int(gift.giftId) == m_gift) return int(std::min<int64_t>((need + effect - 1) / effect, gift.count));
    return 0;
}
void OneKeySendGiftLayer::acceptCount() {
    if (m_gift == -1) return m_countField->setText("0");
    // The number is limited as a 64-bit value before it becomes an `int`, because ten digits can
    // exceed the range of `int`. Empty text counts as 0. The field then shows the limited number.
    m_count = int(std::clamp<int64_t>(std::atoll(m_countField->getText().c_str()), 0, getGiftMaxCount()));
    m_countField->setText(to_str(m_count));
}
void OneKeySendGiftLayer::confirm() {
    if (m_gift == -1) return refuse("dialog.patrol.autopatrol.text5");
    if (m_count == -1) return refuse("dialog.patrol.autopatrol.text7");
    // This dialog closes before the player answers the confirmation. So the callback keeps copies
    // of the gift and the count, and checks that the gift layer still exists.
    const auto give = [layer = m_giftLayer, gift = m_gift, count = m_count](bool) {
        if (layer) layer->oneKeySend(gift, count);
    };
    const int64_t gain = int64_t(m_count) * Harem::giftEffect(m_gift);
    addToScene(make<CCOKDialog>(give, false), 200)
        ->setStr1(game_str("dialog.patrol.autopatrol.text6", m_count, giftName(m_gift), gain));
    menuCloseCallback();
}
