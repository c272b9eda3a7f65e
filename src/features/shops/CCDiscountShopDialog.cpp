/*
 * Shows the packs of a sale in a scrolling grid of three columns and orders them. The constructor
 * copies the packs, `build` sets up the frame and requests the sales figures, and `showPacks` then
 * creates the buttons. Later replies change the figures in `m_packs`, from which the labels and
 * the state of the buttons follow. A timer closes the dialog when its sale is over. Touches scroll
 * the grid and show the contents of a pack while it is held.
 */
#include "features/shops/CCDiscountShopDialog.h"

#include <algorithm>

#include "engine/CCNinePart.h"
#include "engine/liesOn.h"
#include "net/messages/character.h"
#include "state/CCDataUitls.h"
#include "state/events.h"
#include "state/presentation.h"
#include "state/Reward.h"
#include "state/shops.h"
#include "ui/keepText.h"
#include "ui/NumberTexts.h"

using namespace Protocol;

static const Opens<CCDiscountShopDialog> NAMELESS;

CCDiscountShopDialog::CCDiscountShopDialog() : m_sale(G::s_activityDiscountShopInfo.text.str()) {
    // The position in `m_packs` is also the button's id and the index in the order. The vector
    // isn't changed in size after this loop, so the references to its elements in the labels and
    // the question remain valid.
    for (const auto& item : G::s_activityDiscountShopItems) m_packs.push_back({item});
    buildWith(
        {"UI/a/a{23,863,863_0,863_1,863_2}.png", "Image/Item/LB00{3-8}.png"}, [this] { build(); },
        [this] { giveUp(100); });
}

// The time is held at 0, because the clock of the server may already have passed the end before
// the dialog closes.
static std::string discountTimeLeft() {
    return clockText(std::max<int64_t>(G::s_activityDiscountShop.endTime - CCDataUitls::serverTime(), 0));
}

void CCDiscountShopDialog::build() {
    addBackground();
    const auto [width, height] = m_panel->getContentSize();
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 3), {0, "c52", "", {390 + width / 2, 220 + height / 2}},
               {this, &CCDiscountShopDialog::menuCloseCallback});
    m_menu = add(m_gifts, make<MyMenu>(), {}, 1000);
    // The view is 40 above the lower edge of the panel and 80 below the upper one, in screen
    // coordinates. The menu scrolls with `m_gifts`, but this area stays where it is.
    // `ccTouchBegan` compares unconverted touches with it.
    const CCPoint low = m_panel->convertToScreen({0, 40}), high = m_panel->convertToScreen({width, height - 80});
    m_view = {low, {high.x - low.x, high.y - low.y}};
    m_menu->setViewPosition(m_view.origin);
    m_menu->setViewContent(m_view.size);
    auto* texts = add(m_panel, make<CCNode>(), {}, 10);
    addLabel(texts, game_str("discountshop.text01"), {width / 2, height - 20}, Sand, 18);
    addLabel(texts, game_str("discountshop.text02"), {width / 2 - 40, height - 60}, Sand);
    m_countdown = addLabel(texts, discountTimeLeft(), {width / 2 + 60, height - 60}, {0, 255, 48});
    CCNode* purse = addSpriteFrame(m_panel, "d906.png", {575, height - 60}, Middle, 100);
    keepText(addLabel(purse, "", {35, 8}, Yellow, AlignLeft), [] { return to_str(G::charInfo.gold); });
    schedule(&CCDiscountShopDialog::countLeftime, 1);
    // Both replies are named because `readSales` needs both: one has the player's own purchases,
    // the other those of all players.
    request(Packet_C2S_DiscountShopInfo(), {S_2_C_DISCOUNT_SHOP_INFO, S_2_C_DISCOUNT_SHOP_GIFT_BUY_NUM},
            &CCDiscountShopDialog::showPacks, Quietly);
}
// Adds the background. Strips of its pictures cover the upper and lower edge of the list, so that the packs seem to
// scroll behind the frame.
void CCDiscountShopDialog::addBackground() {
    // Cuts a strip from the top or bottom of a picture. Texture coordinates count from the top, so
    // the lowest 40 of a picture 400 high begin at 360.
    const auto addStrip = [](CCNode* parent, const char* file, bool isTop, float high, CCPoint at, int z) {
        CCSprite* strip = addSprite(parent, file, at, Middle, z);
        const CCSize whole = strip->getContentSize();
        strip->setTextureRect({0, isTop ? 0 : whole.height - high, whole.width, high});
    };
    addSprite(this, "UI/a/a863_0.png", {400, 240});
    m_panel = addSprite(this, "UI/a/a413.png", {400, 240});
    addSprite(this, "UI/a/a863_1.png", {-50, 0}, BottomLeft, 2);
    const CCPoint centre = middle(m_panel);
    m_gifts = add(m_panel, make<CCNode>());
    const float half = middle(addSprite(m_gifts, "UI/a/a863.png", centre, Middle, 100)).y;
    // The first picture is enough for two rows. Each further row gets a lower half beneath it,
    // with a smaller z, so that the upper piece covers the seam. Four rows need two such halves.
    for (int k = 1; k <= rows() - 2; ++k)
        addStrip(m_gifts, "UI/a/a863.png", false, half, centre - CCPoint{0, float(k) * (half - 30) + 80}, 100 - k);
    addStrip(m_panel, "UI/a/a863_0.png", true, 42, {346, 442}, 10);
    addStrip(m_panel, "UI/a/a413.png", true, 40, {centre.x, 2 * centre.y - 20}, 10);
    addStrip(m_panel, "UI/a/a863.png", true, 40, {centre.x, 2 * centre.y - 60}, 10);
    addStrip(m_panel, "UI/a/a413.png", false, 40, {centre.x, 20}, 10);
    addStrip(m_panel, "UI/a/a863_0.png", false, 30, {centre.x, -5}, 10);
    // The arrow exists only if there is something to scroll. `ccTouchMoved` uses it as the sign
    // for that.
    if (rows() > 2) m_arrow = addSpriteFrame(m_panel, "c344_2.png", {400, 30}, Middle, 1000);
}
// Runs once a second. An empty text doesn't count as another sale. At the exact end the dialog
// still shows 0, and it closes on the first tick after that.
void CCDiscountShopDialog::countLeftime(float) {
    const std::string sale = G::s_activityDiscountShopInfo.text.str();
    // Close the dialog not only at the end of the sale, but also when the next one begins. Otherwise the player could
    // buy a pack of the new sale by mistake, because an order contains only the pack's index.
    const bool isNextSale = !sale.empty() && sale != m_sale;
    if (isNextSale || G::s_activityDiscountShop.endTime < CCDataUitls::serverTime()) return removeFromParent();
    m_countdown->setString(discountTimeLeft());
}

void CCDiscountShopDialog::showPacks() {
    // The figures must be read first, since they decide whether a pack is shown as sold out. The
    // replies are awaited only after the loop, because `updatePacks` uses every button without
    // checking for null.
    readSales();
    for (size_t i = 0; i < m_packs.size(); ++i) showPack(i);
    await({S_2_C_DISCOUNT_SHOP_GIFT_BUY}, &CCDiscountShopDialog::bought, EachTime);
    await({S_2_C_DISCOUNT_SHOP_GIFT_BUY_TOTAL_NUM}, &CCDiscountShopDialog::updatePacks, EachTime);
}
// The replies contain totals, which replace the old values, so reading the same reply twice does
// no harm. Entries beyond the known packs are ignored.
void CCDiscountShopDialog::readSales() {
    for (const auto& [index, count] : G::s_discountshopinfo.gifts)
        if (index < m_packs.size()) m_packs[index].boughtByPlayer = count;
    for (const auto& [index, count] : G::s_discountshopgiftbuynum.gifts)
        if (index < m_packs.size()) m_packs[index].boughtByAll = count;
}
// Creates the button of a pack, or replaces it if there is one already. Index 4 is in column 1 of
// row 1, at x = 405, y = 80.
void CCDiscountShopDialog::showPack(size_t index) {
    Pack& pack = m_packs[index];
    discard(pack.button);
    CCMenuItem* button = pack.button =
        addTextBtn(m_menu, {int(index), "c68", "", {220 + 185 * float(index % 3), 230 - 150 * float(index / 3)}});
    addSpriteFrame(button, "d906.png", {30, 30});
    // Works out the price before the discount, which is given in tenths: a price of 80 at a
    // discount of 8 gives 100. Without a discount it shows 0 instead of dividing by zero. The
    // dashes in the next label strike the number out.
    addLabel(button, to_str(pack.discount > 0 ? 10 * int64_t(pack.price / pack.discount) : 0), {70, 30}, Sand, 14);
    addLabel(button, "----", {70, 30}, Sand, 14);
    addLabel(button, to_str(pack.price), {105, 30}, Yellow);
    char file[40];
    // The pictures are numbered from 3: bag 0 has "LB003.png".
    snprintf(file, sizeof file, "Image/Item/LB%03d.png", pack.bag + 3);
    pack.picture = addPicture(button, file, {.scale = 0.85f, .at = CCPoint{75, 115}});
    CCSprite* badge = addSpriteFrame(button, "d1051.png", {18, 125}, Middle, 10);
    addLabel(badge, to_str(pack.discount), {15, 40}, Yellow, 18);
    addLabel(badge, game_str("discountshop.text04"), {15, 20}, Yellow, 18);

    if (pack.isLeft()) {
        CCSprite* board = addSpriteFrame(button, "d1063.png", {73, 75}, Middle, 1);
        // `most` and `bought` are references to members of the pack, because the label reads them
        // again later. So it follows `readSales` without a new button. A temporary value must not
        // be passed here.
        const auto addLeft = [&](const char* key, float y, const int32_t& most, const int32_t& bought) {
            keepText(addLabel(board, "", middle(board) + CCPoint{0, y}, {255, 255, 51}, 14),
                     [key, &most, &bought] { return game_str(key, int64_t(most) - bought, most); });
        };
        addLeft("discountshop.text09", 10, pack.limitNum, pack.boughtByPlayer);
        addLeft("discountshop.text10", -10, pack.count, pack.boughtByAll);
        return;
    }
    // Darkens the centre of a node with a half-transparent layer. For a node 100 wide and a factor
    // of 0.88, the layer is 88 wide and begins at 6.
    const auto veil = [](CCNode* node, float wide, float high) {
        const CCPoint half{middle(node).x * wide, middle(node).y * high};
        add(node, make<CCLayerColor>(ccColor4B{0, 0, 0, 150}, 2 * half.x, 2 * half.y), middle(node) - half, 10000);
    };
    veil(button, 0.88f, 0.73f);
    veil(pack.picture, 1, 1);
    veil(badge, 0.95f, 0.95f);
    addSpriteFrame(button, "d1050.png", {75, 90});
    // `updatePacks` compares this state with `isLeft` to see whether the button is out of date.
    button->setEnabled(false);
}

// Other players buy all the time. So replace only the buttons that must be enabled or disabled. Otherwise the player
// could lose the button under his finger.
void CCDiscountShopDialog::updatePacks() {
    readSales();
    for (size_t i = 0; i < m_packs.size(); ++i)
        if (m_packs[i].button->isEnabled() != m_packs[i].isLeft()) showPack(i);
}

void CCDiscountShopDialog::OnClick(int index) {
    Pack& pack = m_packs[size_t(index)];
    // Only a second order of the same pack is held back, and only while a reply is pending. A mark
    // left by a lost reply therefore doesn't block the pack for good.
    if (pack.isOrdered && isAsking(S_2_C_DISCOUNT_SHOP_GIFT_BUY))
        return toast(game_str("dialog.workshop.error2"), Yellow, {400, 160});
    if (G::mainLevel() < pack.level) return toast(game_str("discountshop.text07", pack.level), Red, {400, 160});
    if (G::charInfo.vipLevel < pack.viplevel)
        return toast(game_str("discountshop.text06", pack.viplevel), Red, {400, 160});
    ask(game_str("discountshop.text05", pack.price), [this, index, &pack] {
        // Check the gold here, because the server's answer can't express a refusal.
        if (int64_t(G::charInfo.gold) < pack.price)
            return toast(game_str("rider.label.goldNotEnough"), Red, {400, 160});
        pack.isOrdered = true;
        request(Packet_C2S_DiscountShopGiftBuy{uint32_t(index)}, {S_2_C_DISCOUNT_SHOP_GIFT_BUY});
    });
}
void CCDiscountShopDialog::bought() {
    updatePacks();
    // The reply names its pack, so it can be matched even if several packs have been ordered.
    const uint32_t index = G::s_discountshopgiftbuy.gift.index;
    if (index >= m_packs.size()) return;
    Pack& pack = m_packs[index];
    pack.isOrdered = false;
    if (!pack.reward.empty()) toast(game_str("discountshop.text08"), Green, {400, 140});
    for (const std::string& text : pack.reward)
        if (const auto reward = Reward::read(text, Reward::Never))
            toast(game_str("dialog.appoint.text15") + reward->caption(), Green, {400, 140});
}

void CCDiscountShopDialog::showContents(const Pack& pack, CCPoint at) {
    std::vector<std::string> lines;
    for (const std::string& text : pack.reward)
        if (const auto reward = Reward::read(text, Reward::Never))
            lines.push_back(
                CCDataTools::getRewardIconPathAndNameAndCount1(reward->type, reward->value, int(reward->count))
                    .caption());
    // Without a readable reward there is nothing to show, so no empty box appears.
    if (lines.empty()) return;
    CCSprite* picture = makeSprite("UI/a/a23.png");
    // Each line takes 22, and 20 are left for the margins. Three lines make the box 86 high, with
    // the texts at 65, 43 and 21.
    const CCSize size{picture->getContentSize().width, 22 * float(lines.size()) + 20};
    m_contents = add(this, make<CCNinePart>(picture->displayFrame(), 3.f), at - CCPoint{90, 40}, 2000);
    m_contents->setContentSize(size);
    float y = size.height + 1;
    for (const std::string& line : lines) addLabel(m_contents, line, {size.width / 2, y -= 22}, White, 14);
}
bool CCDiscountShopDialog::ccTouchBegan(CCTouch* touch) {
    // Remove a box that is still open, since `m_contents` can hold only one.
    ccTouchEnded(touch);
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    m_touchY = at.y;
    // Packs behind the frame must not react. The touch is still accepted, so that it can scroll
    // the grid.
    if (!m_view.contains(touch->getLocation())) return true;
    const auto touched = std::ranges::find_if(
        m_packs, [&](const Pack& pack) { return pack.picture && liesOn(pack.picture, touch->getLocation()); });
    if (touched != m_packs.end()) showContents(*touched, at);
    return true;
}
void CCDiscountShopDialog::ccTouchMoved(CCTouch* touch) {
    if (!m_arrow) return;
    // A row is 150 high and two fit into the view. So four rows can be scrolled by 4 * 150 - 300 =
    // 300.
    const float y = convertToNodeSpace(touch->getLocation()).y, end = float(rows()) * 150 - 300;
    const float wanted = m_gifts->getPosition().y + y - m_touchY;
    m_touchY = y;
    m_gifts->setPosition(0, std::clamp(wanted, 0.f, end));
    // The arrow disappears only while the player pulls beyond the end.
    m_arrow->setVisible(wanted <= end);
}
void CCDiscountShopDialog::ccTouchEnded(CCTouch*) { discard(m_contents); }
