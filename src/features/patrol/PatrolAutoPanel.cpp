#include "features/patrol/PatrolAutoPanel.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "net/messages/character.h"
#include "state/GameConfig.h"
#include "state/patrol.h"
#include "ui/AmountInput.h"
#include "ui/CCOKDialog.h"
#include "ui/eachChange.h"

static constexpr ccColor3B TargetColor{2, 238, 3};
static constexpr const char* SettingKeys[] = {"area", "location", "person"};

class PatrolAutoChooseDialog : public Dialog {
public:
    PatrolAutoChooseDialog(const std::vector<std::string>& names, std::function<void(int)> chosen)
        : m_chosen(std::move(chosen)) {
        auto* menu = add(this, make<MyMenuNotPass>(), {}, 10);
        const CCPoint half = middle(addSprite(this, "UI/a/a145.png", {400, 240}));
        addTextBtn(menu, {-1, "c52", "", {400 + half.x, 240 + half.y}});
        for (int i = 0; i < int(names.size()); ++i) {
            auto* button = addTextBtn(menu, {i, "c53", "", {220 + 114 * float(i % 4), 320 - 35 * float(i / 4)}});
            addLabel(button, names[size_t(i)], middle(button), TargetColor);
        }
    }
    void OnClick(int tag) override {
        if (tag >= 0) m_chosen(tag);
        menuCloseCallback();
    }

private:
    const std::function<void(int)> m_chosen;
};

// Returns the saved target or, if nothing is saved, that of the last automatic patrol. The target 0 accepts anything.
static int earlierChoice(int position) {
    const auto& choices = Patrol::choices(position);
    const auto& lastRun = G::g_patrolAutoTypes;
    int64_t choice = 0;
    if (!G::s_autoPatrolConfig.empty())
        choice = G::s_autoPatrolConfig[SettingKeys[position]];
    else if (size_t(position) < lastRun.size())
        choice = std::ranges::find(choices, lastRun[size_t(position)]) - choices.begin();
    return choice >= 0 && choice < std::ssize(choices) ? int(choice) : 0;
}
static int32_t mostPatrols() { return int32_t(std::min<int64_t>(Patrol::left(), INT32_MAX)); }

PatrolAutoPanel::PatrolAutoPanel(Confirmed confirmed) : m_confirmed(std::move(confirmed)) {
    constexpr const char* headers[] = {"dialog.patrol.combination.text2", "dialog.patrol.combination.text3",
                                       "dialog.patrol.combination.text4"};
    debugLog("count: %d", int(Patrol::left()));
    addSprite(this, "UI/a/a145.png", {400, 240});
    addLabel(this, game_str("dialog.patrol.autopatrol"), {400, 362}, {241, 242, 146}, 13);
    addLabel(this, game_str("dialog.patrol.autopatrol.text1"), {185, 220}, Cream, 18);
    addSprite(this, "UI/a/a318.png", {365, 220});
    m_count = addAmountInput(this, {.most = mostPatrols()});
    m_count->addField(this, {.at = {243, 205}, .touchArea = {243, 205, 250, 35}, .anchor = BottomLeft, .size = 26},
                      Khaki, 2);
    auto* menu = add(this, make<MyMenuNotPass>());
    for (int i = 0; i < Patrol::Positions; ++i) {
        const float x = 230 + 170 * float(i);
        addLabel(this, game_str(headers[i]), {x, 330}, Cream, 18);
        auto* button = addTextBtn(menu, {FirstTarget + i, "c203", "", {x, 295}});
        m_targets[size_t(i)].label = addLabel(button, "", middle(button), TargetColor);
        setTarget(i, earlierChoice(i));
    }
    m_count->addSteps(menu, {539, 220}, {617, 220});
    addTextBtn(menu, {Confirm, "c48", "seatrade.sure", {288, 145}, Khaki});
    addTextBtn(menu, {Cancel, "c47", "seatrade.nosure", {518, 145}, Khaki});
    m_count->set(std::max(G::patrolInfo.freeLeft, 1));
    eachChange(this, mostPatrols, [this] { m_count->setMost(mostPatrols()); });
}

void PatrolAutoPanel::setTarget(int position, int choice) {
    m_targets[size_t(position)].choice = choice;
    m_targets[size_t(position)].label->setString(Patrol::choices(position)[size_t(choice)]);
}

void PatrolAutoPanel::OnClick(int tag) {
    if (tag == Confirm) return confirm();
    if (tag == Cancel) return menuCloseCallback();
    const int position = tag - FirstTarget;
    const auto chosen = [panel = Weak<PatrolAutoPanel>(this), position](int choice) {
        if (panel) panel->setTarget(position, choice);
    };
    addToScene(make<PatrolAutoChooseDialog>(Patrol::choices(position), chosen), 500);
}

void PatrolAutoPanel::confirm() {
    const auto price = [this] {
        return Patrol::prices().total(std::max(0, m_count->value() - G::patrolInfo.freeLeft));
    };
    if (m_count->value() <= G::patrolInfo.freeLeft) return responseAuto();
    ask([this] { responseAuto(); }, 200)
        ->setStr1(game_str("dialog.patrol.autopatrol.text3") + to_str(price()) +
                  game_str("dialog.patrol.autopatrol.text4"))
        ->whilePriced(price, {this, &PatrolAutoPanel::confirm})
        ->setOnCancel([this] { menuCloseCallback(); });
    setVisible(false);
}
void PatrolAutoPanel::responseAuto() {
    std::vector<std::string> names;
    for (int i = 0; i < Patrol::Positions; ++i) {
        const int choice = m_targets[size_t(i)].choice;
        G::s_autoPatrolConfig[SettingKeys[i]] = choice;
        names.push_back(Patrol::choices(i)[size_t(choice)]);
    }
    G::s_autoPatrolConfig["count"] = m_count->value();
    G::sendGameConfig();
    m_confirmed(names, m_count->value());
    menuCloseCallback();
}
