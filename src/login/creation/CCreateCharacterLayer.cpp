/*
 * Creates a character in two steps, each on a layer of its own. The first layer asks for a name,
 * and its `named` opens the second with that name instead of creating the character at once. The
 * second shows nine heroes: `choose` sets `m_choice` and redraws the details, and the next button
 * sends name and choice through `create`. Both keep that button in `m_next`, so the base class can
 * disable it while an answer is due.
 */
#include "login/creation/CCreateCharacterLayer.h"

#include "engine/CCDirector.h"
#include "login/creation/CCreateCharacterScene.h"
#include "login/road/LoginRoad.h"
#include "ui/BackKey.h"
#include "ui/CCProgress.h"
#include "ui/FrameAnimation.h"

static const Opens<CCreateCharacterLayer> NAMELESS;
static const Opens<CCreateCharacterLayer1> NAMELESS{[] { addToScene(make<CCreateCharacterLayer1>("Zhao")); }};
static constexpr const char* Sheet = "Image/createCharacter.plist";

static CCMenuItem* addNext(Widgets* page, CCMenu* menu, CCPoint at, Callback<CCObject*> go) {
    auto* button = page->addTextBtn(menu, {0, {"c72", 3}, "button.next", at, Straw, 22}, std::move(go));
    button->setAnchorPoint(TopLeft);
    return button;
}
static auto* quitKey() {
    return make<BackKey>([] { askToQuit("newlogin.kepexit"); });
}

CCreateCharacterLayer::CCreateCharacterLayer() {
    SpriteFrameCache::shared().addSheet(Sheet);
    addChild(quitKey());
    addSpriteFrame(this, "g_01.png", {}, BottomLeft);
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
    m_next = addNext(this, menu, {330, 130}, [this] { enterGameCallBack(); });
    addTextBtn(menu, {0, "c211", "", {547, 179}}, [this] { menuRandomCallBack(); });
    m_name =
        addTextField(this, {.at = {378, 178}, .touchArea = {230, 157, 281, 46}, .size = 24, .most = 8}, nullptr, 5);
    addLabel(this, game_str("createAccount.notice.namelength"), {378, 140}, Red, 18);
    menuRandomCallBack();
}
void CCreateCharacterLayer::named(const std::string& name) {
    // `waitInfo` leaves the wait indicator open when the name is accepted, so it is closed here
    // before the layers change.
    CCProgress::closeProgress();
    addToScene(make<CCreateCharacterLayer1>(name), 0);
    removeFromParent();
}

// The heroes from left to right. The server identifies a hero by 510 plus the number of his picture.
static constexpr struct {
    int picture;
    CCPoint at;
} heroes[] = {{8, {16, 270}},  {6, {103, 255}}, {4, {190, 240}}, {2, {277, 225}}, {1, {364, 210}},
              {3, {451, 225}}, {5, {538, 240}}, {7, {625, 255}}, {9, {712, 270}}};
// A `kind` of "gtxx_0" and hero 8 give `gtxx_08.png`. The zero is part of `kind`, so this fits
// numbers of one digit.
static std::string pictureOf(const char* kind, int hero) { return kind + to_str(hero) + ".png"; }

CCreateCharacterLayer1::CCreateCharacterLayer1(const std::string& name) {
    SpriteFrameCache::shared().addSheet(Sheet);
    addChild(quitKey());
    addSpriteFrame(this, "g_02.png", {}, BottomLeft);
    auto* menu = add(this, make<MyMenu>(), {}, 2);
    for (int place = 0; place < int(std::size(heroes)); ++place) {
        const std::string picture = pictureOf("gtxx_0", heroes[place].picture);
        auto* head =
            makeButton({picture.c_str(), picture.c_str()}, "", Straw, 18, {}, [this, place] { choose(place); });
        add(menu, head, heroes[place].at, 10 + place)->setAnchorPoint(BottomLeft);
    }
    // The name is captured by value, because the parameter is a reference that may no longer be
    // valid when the button is pressed.
    m_next = addNext(this, menu, {620, 125}, [this, name] {
        setWaiting(true);
        create(name);
    });
    auto* back = addTextBtn(menu, {0, "c210", "button.pre1", {-2, 125}, Straw, 18, {0, -10}},
                            [] { CCDirector::shared().replaceScene(CCreateCharacterScene::node()); });
    back->setAnchorPoint(TopLeft);
    addSpriteFrame(back, "d675.png", middle(back) + CCPoint{-5, 10});
    choose(4);
}
CCreateCharacterLayer1::~CCreateCharacterLayer1() { SpriteFrameCache::shared().removeSheet(Sheet); }

// `place` counts from the left. The texts go by place, but the picture and `m_choice` go by the
// picture number. Place 0 has picture 8: it sets 518 but shows the texts ending in 1. The marker,
// picture and texts hang on `m_hero`, so discarding that node clears the previous hero.
void CCreateCharacterLayer1::choose(int place) {
    const auto& hero = heroes[place];
    m_choice = uint32_t(510 + hero.picture);
    discard(m_hero);
    m_hero = add(this, make<CCNode>(), {}, 3);
    auto* marker = add(m_hero, make<CCSprite>(), hero.at - CCPoint{8, 32});
    marker->setAnchorPoint(BottomLeft);
    marker->runAction(loopFrames("WJXQ_", 8, 1));
    addSpriteFrame(m_hero, pictureOf("gtxd_0", hero.picture), {67, 34}, BottomLeft);

    const auto addText = [&](const char* stem, CCPoint at, float size = 22) {
        addLabel(m_hero, game_str("createAccount." + (stem + to_str(place + 1))), at, Straw, size);
    };
    addText("name", {290, 155}, 25);
    addText("tongshuai", {340, 115});
    addText("wuli", {340, 81});
    addText("zhili", {340, 48});
    addText("skill", {510, 117});
    addText("position", {510, 83});
    addText("soldier", {510, 50});
}

// Replaces the base version, so neither its half-second delay nor its `sendCreatRoleInfo` report
// takes place here.
void CCreateCharacterLayer1::enterCity() {
    CCProgress::closeProgress();
    LoginRoad::showCity();
}
