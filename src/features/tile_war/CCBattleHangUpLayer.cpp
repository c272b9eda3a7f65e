/*
 * Lets the player choose the options of the automatic play and switch it on or off, for a lobby, a
 * city battle or a battle between servers. The scrolling list writes a tap straight into globals
 * and then sets the ticks anew from them, so the choices outlast the layer. The start button flips
 * the global switch that `switchOf` picks for the layer's kind, and reports the new state through
 * `m_switched`. Closing the layer can also clear the automatic entry.
 */
#include "features/tile_war/CCBattleHangUpLayer.h"

#include "net/messages/character.h"
#include "state/city_battle.h"
#include "state/cross_server.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CheckBox.h"
#include "ui/Lists.h"

namespace {

// Lower numbers get touches first. The buttons of a question box have the priority -256, so they work above this layer.
constexpr int HangUpPriority = -130;
CCMenu* makeMenu() { return make<CCMenu>(std::initializer_list<CCMenuItem*>{}, HangUpPriority); }
constexpr CCRect OptionsView{62, 74, 680, 340};

class CCHangUpScrollLayer : public CCDialogViewUiExt {
public:
    explicit CCHangUpScrollLayer(bool isOfCity)
        : CCDialogViewUiExt(0, 0), m_isOfCity(isOfCity), m_keys(isOfCity ? "citybattle" : "csbattle") {}
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, HangUpPriority, true); }

private:
    // A tag holds both the group and the option: `tag % 10` is the option's number within its
    // group, so tag 14 is option 4 of the first group. A group can therefore have at most ten
    // options.
    enum Group { First = 10, Second = 20, Skills = 30 };  // each group's first option has this tag

    CCSize OnInit() override {
        const float height = m_isOfCity ? 480 : 570;
        m_board = add(m_content, make<CCNode>(), OptionsView.origin - CCPoint{20, 40 + height});
        m_menu = add(m_board, makeMenu(), {}, 100);
        // Options that are scrolled out of view must not take the touches of the buttons below the list.
        keptInView(m_menu, this);
        // The options need `m_board` and `m_menu`, so both are made before this. `showChoices` has
        // to follow, because it ticks only the boxes that are already in the menu.
        m_isOfCity ? addCityOptions() : addCrossServerOptions();
        showChoices();
        return {OptionsView.size.width, height};
    }
    void addCityOptions() {
        const auto addTitle = [this](CCSprite* bar, int text) { addTitleTo(bar, text, {50, 22}); };
        addTitle(addBar({335, 475}, TopMiddle), 2);
        for (int i = 0; i < 7; ++i) addOption(First + i, 3 + i, float(368 - i / 3 * 80), float(369 - i / 3 * 80));
        addTitle(addBar({336, 137}), 10);
        for (int i = 0; i < 3; ++i) addOption(Second + i, 11 + i, 65, 65);
    }
    void addCrossServerOptions() {
        // The title goes on the board and not on the bar, so the bar's horizontal scale of 0.92
        // doesn't narrow it. Its height comes from the bar's box, because the middle of a bar that
        // hangs from its top edge is lower than the point given to `addBar`.
        const auto addTitle = [this](CCSprite* bar, int text) {
            const CCRect box = bar->boundingBox();
            addTitleTo(m_board, text, {50, box.origin.y + box.size.height / 2});
        };
        // The position of the player's own country among the three options. That option gets text
        // 3, and the others keep 4 + i. Country 1 gives position 1, so the captions are 4, 3 and
        // 6.
        const int own = G::charInfo.country == 3 ? 0 : G::charInfo.country == 1 ? 1 : 2;
        addTitle(addBar({336, 565}, TopMiddle), 2);
        for (int i = 0; i < 3; ++i) addOption(First + i, i == own ? 3 : 4 + i, 470, 470);
        addTitle(addBar({336, 392}), 7);
        for (int i = 0; i < 4; ++i) addOption(Second + i, 8 + i, float(320 - i / 3 * 80), float(320 - i / 3 * 80));
        addTitle(addBar({336, 167}), 12);
        // Leaves out number 2, so the third column stays empty and number 3 starts the second row.
        // The same numbers are the indexes into `s_selectBuySkill`.
        for (int i : {0, 1, 3, 4}) addOption(Skills + i, 13 + i, float(97 - i / 3 * 75), float(97 - i / 3 * 80));
        // With -1, no option of the group would match and none would be ticked. The first option
        // is therefore chosen here, before `OnInit` calls `showChoices`.
        for (int32_t* choice : {&G::s_selectCountry, &G::s_selectMidCountry})
            if (*choice == -1) *choice = 0;
    }
    std::string caption(int text) const { return game_str(m_keys + ".hangup.text" + to_str(text)); }
    CCSprite* addBar(CCPoint at, CCPoint anchor = Middle) {
        CCSprite* bar = addSprite(m_board, "UI/a/a520.png", at, anchor);
        bar->setScaleX(0.92f);
        return bar;
    }
    void addTitleTo(CCNode* parent, int text, CCPoint at) {
        addLabel(parent, caption(text), at, {240, 240, 0}, AlignLeft, 24);
    }
    // Takes the column from the tag, three options to a row: tag 14 gives 4 % 3 = 1, so x is 77 +
    // 231 = 308. The caller works out the row and passes it as `y` and `labelY`.
    void addOption(int tag, int text, float y, float labelY) {
        const float x = float(77 + tag % 10 % 3 * 231);
        addCheckBox(*this, m_menu, {tag, "c206", "", {x, y}}, {this, &CCHangUpScrollLayer::choose});
        addLabel(m_board, caption(text), {x + 30, labelY}, White, AlignLeft, 24);
    }

    // Returns the global itself, so that `choose` can assign to it. Valid only for tags below
    // `Skills`, because each skill has a flag of its own.
    int32_t& choiceOf(int tag) const {
        if (tag < Second) return m_isOfCity ? G::s_firstBuy : G::s_selectCountry;
        return m_isOfCity ? G::s_selectWay : G::s_selectMidCountry;
    }
    // Skills are switched one by one, independently of each other. In the other groups the new
    // number replaces the old one, so a second tap on the same option changes nothing.
    void choose(CCObject* sender) {
        const int tag = static_cast<CCNode*>(sender)->getTag();
        if (tag >= Skills)
            G::s_selectBuySkill[tag - Skills] ^= true;
        else
            choiceOf(tag) = tag % 10;
        showChoices();
    }
    void showChoices() {
        for (const CCNode* box : m_menu->getChildren()) {
            const int tag = box->getTag();
            tick(box, tag >= Skills ? G::s_selectBuySkill[tag - Skills] : choiceOf(tag) == tag % 10);
        }
    }

    const bool m_isOfCity;
    const std::string m_keys;
    CCNode* m_board = nullptr;
    CCMenu* m_menu = nullptr;
};

// Returns a reference, so that the caller can flip the switch in place. The lobby has its own
// switch, apart from the one of a running city battle.
bool& switchOf(CCBattleHangUpLayer::Kind kind) {
    if (kind == CCBattleHangUpLayer::CityLobby) return G::s_isAutoStartCityBattleHangUp;
    return kind == CCBattleHangUpLayer::CityBattle ? G::s_isStartCityBattleHangUp : G::s_isStartCSBattleHangUp;
}
const char* switchCaption(bool isOn) { return isOn ? "citybattle.hangup.text18" : "citybattle.hangup.text17"; }

}  // namespace

static const Opens<CCBattleHangUpLayer> NAMELESS{
    [] { addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CityLobby)); }};

CCBattleHangUpLayer::CCBattleHangUpLayer(Kind kind, Callback<bool> switched)
    : Dialog(0, 0, HangUpPriority), m_kind(kind), m_switched(std::move(switched)) {
    setTag(Tag);
    addSprite(this, "UI/a/a136.png", {400, 240});
    auto* menu = add(this, makeMenu(), {}, 1000);
    addTextBtn(menu, {0, "c52", "", {759, 449}}, {this, &CCBattleHangUpLayer::menuCloseCallback});
    addLabel(this, game_str(kind == CrossServer ? "csbattle.hangup.text1" : "citybattle.hangup.text1"), {400, 440},
             Straw, 24);
    if (kind == CityLobby) {
        addLabel(this, game_str("citybattle.hangup.text20"), {670, 52}, Straw, 15);
        auto* box = addTextBtn(menu, {0, "c206", "", {596, 52}},
                               {this, &CCBattleHangUpLayer::menuSelectAutoEnterBattleCallback});
        // Stays null for the other kinds. Only the button made here calls
        // `menuSelectAutoEnterBattleCallback`, so that method can use the tick without a check.
        m_autoEnterTick = addSpriteFrame(box, "d603.png", {27, 28}, Middle, 1);
        m_autoEnterTick->setVisible(G::s_isAutoEnterCityBattle);
    }
    addLabel(this, game_str("citybattle.hangup.text16"), {260, 50}, Straw, 15);
    m_startStopLabel = getTextBtnLabel(addTextBtn(menu, {0, "c47", switchCaption(switchOf(kind)), {480, 52}, Straw, 20},
                                                  {this, &CCBattleHangUpLayer::menuStartAndStopCallback}));
    addList(make<CCHangUpScrollLayer>(kind != CrossServer), OptionsView.origin, OptionsView.size);
}

void CCBattleHangUpLayer::menuStartAndStopCallback() {
    // Flips the switch before `m_switched` runs, so the callback already finds the new state in
    // the global.
    const bool isOn = switchOf(m_kind) ^= true;
    m_startStopLabel->setString(game_str(switchCaption(isOn)));
    m_switched(isOn);
}
void CCBattleHangUpLayer::menuSelectAutoEnterBattleCallback() {
    m_autoEnterTick->setVisible(G::s_isAutoEnterCityBattle ^= true);
}
void CCBattleHangUpLayer::menuCloseCallback(CCObject*) {
    Dialog::menuCloseCallback();
    // The automatic entry survives the closing only while the lobby's automatic start is on. After
    // the call of the base class this touches nothing but globals, so it doesn't depend on the
    // dialog still being there.
    if (!G::s_isAutoStartCityBattleHangUp) G::s_isAutoEnterCityBattle = false;
}
