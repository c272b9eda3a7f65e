// The recharge screen of the edition for the Pelto platform, and a dialog with the ways to pay. Neither starts a
// payment.
#include "config/lookups/progress.h"
#include "config/numberedKey.h"
#include "features/recharge/platform/PeltoRows.h"
#include "features/shops/vip/CVIPPay.h"
#include "net/messages/character.h"
#include "ui/keepText.h"

static std::string chargeText(size_t number) { return game_str(numberedKey("pelto.charge.text%d", int(number))); }

static std::string wayToNextVip() {
    const auto& account = G::accinfo;
    const int level = account.vipLevel;
    const CCXMLData next = CCDataTools::getVipConfig(level + 1);
    if (level == 10 || !next) return chargeText(23);
    return chargeText(24) + to_str(level) + chargeText(25) +
           to_str(next.number("pay") - int64_t(account.rechargeTotal)) + chargeText(26) + to_str(level + 1) +
           chargeText(27);
}

static void addProduct(PeltoRows& list, CCSprite* row, size_t index) {
    static constexpr const char* icons[] = {"d836.png", "d838.png", "d625.png", "d626.png", "d627.png", "d837.png"};
    const auto [x, y] = middle(row);
    const bool isFrame = index >= 2 && index <= 4;
    CCSprite* icon = isFrame ? addSpriteFrame(row, icons[index], {90, y}) : addSprite(row, icons[index], {90, y});
    addSprite(row, "UI/a/a157.png", {x + 20, y});
    list.addTextBtn(add(row, make<MyMenuHighProperty>()), {int(index), "c48", "pelto.charge.text3", {630, y - 10}});
    list.addLabel(row, chargeText(index + 4), {x + 20, y + 25}, PeltoHeading, 20);
    if (index == 0) return icon->setScale(0.7f);
    if (index == 5) addSprite(row, "d842.png", {22, 88});
    addSprite(row, "d841.png", {200, y});
    keepText(list.addLabel(row, "", {x + 20, y - 25}, PeltoHeading, 20),
             [index] { return chargeText(index + (G::accinfo.rechargeTotal ? 10 : 16)); });
}

class CCChargeHanguo : public Dialog {
public:
    CCChargeHanguo() {
        addSprite(this, "UI/a/a114.png", {400, 240});
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 1000);
        addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &CCChargeHanguo::menuCloseCallback});
        addLabel(this, game_str("pelto.charge.text1"), {400, 440}, Straw, 24);
        keepText(addPlate(this, "UI/a/a406.png", {330, 380}, "", Yellow, 16), wayToNextVip);
        addTextBtn(menu, {0, "c47", "pelto.charge.text2", {670, 380}, Cream, 16}, [this](CCObject*) {
            addToScene(make<CVIPPay>());
            removeFromParent();
        });
        PeltoRows::replace(nullptr, this, {{40, 23, 720, 330}, "UI/a/a332.png", 120}, 6, addProduct);
    }
};
static const Opens<CCChargeHanguo> NAMELESS;

class CCChoicePayTypeLayer : public Dialog {
public:
    CCChoicePayTypeLayer() {
        CCSprite* back = addSprite(this, "UI/a/a158.png", {400, 240});
        addLabel(back, game_str("pay.text8"), {253, 380}, White, AlignLeft, 20);
        auto* menu = add(back, make<CCMenu>());
        const bool hasBoth = G::mainLevel() > 9;
        show(addTextBtn(menu, {1, "c222", "", {454, 203}}), hasBoth);
        addTextBtn(menu, {2, "c222", "", {hasBoth ? 159.f : 324.f, 203}});
        const auto [width, height] = back->getContentSize();
        addTextBtn(menu, {0, "c52", "", {width - 20, height - 20}}, {this, &CCChoicePayTypeLayer::menuCloseCallback});
    }
};
static const Opens<CCChoicePayTypeLayer> NAMELESS;
