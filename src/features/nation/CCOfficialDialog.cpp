// Shows the rank that the player's prestige gives him, its salary, and the next rank.
#include <cmath>

#include "config/lookups/entries.h"
#include "config/lookups/progress.h"
#include "config/numberedKey.h"
#include "net/messages/nation.h"
#include "state/nation_politics.h"
#include "state/PlayerQueries.h"
#include "ui/CCDialogBase1.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "ui/ScreenMedia.h"

using namespace Protocol;

// The constructor builds labels without values and a disabled button, then asks the server for the
// salary state. After the answer, a watch compares shownNow() with m_shown and calls showAll on a
// difference. Nothing else refills the labels, so a change of prestige or of isDrawn shows itself
// without further calls.
class CCOfficialDialog : public CCDialogBase1 {
public:
    CCOfficialDialog();

private:
    static constexpr ccColor3B Leek{204, 255, 153};

    void addCurrent(CCNode* panel);
    void addNext(CCNode* panel);
    // When one of these values changes, the dialog is filled again.
    static std::pair<uint32_t, int> shownNow() { return {G::charInfo.prestige, G::officialPosition.isDrawn}; }
    void showAll();
    void showCurrent();
    void showNext();
    void drawSalary();
    void salaryDrawn();

    CCLabel *m_name, *m_attack, *m_defence, *m_salary, *m_jade, *m_nextName, *m_function;
    CCLabelBMFont *m_nextAttack, *m_nextPrestige, *m_nextDefence;
    CCMenuItem* m_draw;
    // The -1 matches neither an isDrawn of 0 nor one of 1, so the first comparison finds a
    // difference even when the prestige is 0, and the labels get filled.
    std::pair<uint32_t, int> m_shown{0, -1};
    const SoundInUse m_coins{"Sound/5-Collect.mp3"};
};

static const DialogTab<CCOfficialDialog> NAMELESS{Tab::Office};

// Looks the rank up anew at each call, so it follows the current prestige. The result can be empty
// when no rank fits, which showCurrent tests.
static CCXMLData ownRank() { return CCDataTools::getPrestigeInfo(int(G::charInfo.prestige)); }
static std::string rateOf(const CCXMLData& rank, const char* attribute) {
    return to_str(int(std::nearbyint(rank.decimal(attribute) * 100))) + "%";
}
// Gives an empty string for a rank without jade, so callers can drop that part of their text.
static std::string jadeOf(const CCXMLData& rank) {
    return rank.number("jade") > 0 ? game_str("gz.text02") + rank.text("jade") : "";
}

CCOfficialDialog::CCOfficialDialog() {
    buildWith({"UI/a/a834.png", "UI/a/a833.png", "UI/a/a193_1.png", "UI/a/a836.png", "UI/a/a837.png", "UI/a/a832.png",
               "UI/a/a841_1.png", "UI/a/a841.png"},
              [this] {
                  addSprite(this, "UI/a/a833.png", {400, 220});
                  addCurrent(add(this, make<CCNode>(), {25, 240}));
                  addNext(add(this, make<CCNode>(), {12, 11}));
                  // The watch starts only after the answer, so the salary button can't be enabled
                  // before the server has told whether the salary is drawn. A later answer that
                  // changes isDrawn is noticed by the same watch.
                  request(
                      Packet_C2S_LoadOfficialPosition(), {S_2_C_LOAD_OFFICIALPOSITION},
                      [this] { when([this] { return m_shown != shownNow(); }, &CCOfficialDialog::showAll, EachTime); },
                      Quietly);
              });
}
void CCOfficialDialog::addCurrent(CCNode* panel) {
    constexpr ccColor3B Grey{240, 240, 240};
    CCSprite* back = addSprite(panel, "UI/a/a834.png", {}, BottomLeft);
    addLabel(back, game_str("gz"), {middle(back).x, back->getContentSize().height - 16}, {253, 253, 219});
    std::array<CCSprite*, 5> rows;
    for (size_t i = 0; i < rows.size(); ++i) {
        // Two columns, filled row by row: i = 3 lands at {400, 60}, and i = 4 at {100, 20} with
        // its own picture.
        rows[i] = addSprite(back, i < 4 ? "UI/a/a193_1.png" : "UI/a/a836.png",
                            {100 + 300 * float(i % 2), 100 - 40 * float(i / 2)}, BottomLeft);
        addLabel(rows[i], game_str(numberedKey("offPos%d", int(i))), {40, middle(rows[i]).y}, Leek, 17);
    }
    // Makes an empty label, moved sideways from the row's middle by dx to leave room for the
    // caption on the left. It holds rows by reference, so it must not outlive this method.
    const auto addIn = [&](size_t row, float dx, ccColor3B color, float size = 18) {
        return addLabel(rows[row], "", middle(rows[row]) + CCPoint{dx, 0}, color, size);
    };
    m_name = addIn(0, 35, {51, 255, 255}, 17);
    // This label renews its own text, so it needs no member and showCurrent leaves it out.
    keepText(addIn(1, 40, Grey), [] { return to_str(G::charInfo.prestige); });
    m_attack = addIn(2, 40, Grey);
    m_defence = addIn(3, 40, Grey);
    // Salary and jade share the last row, one to the left of its middle and one to the right.
    m_salary = addIn(4, -40, White);
    m_jade = addIn(4, 130, {255, 197, 59});
    m_draw = addTextBtn(add(panel, make<MyMenu>()), {0, {"c47", 3}, "lqfl", {400, -200}, Leek},
                        {this, &CCOfficialDialog::drawSalary});
    // Stays disabled until showCurrent knows both the rank and the salary state.
    m_draw->setEnabled(false);
}
void CCOfficialDialog::addNext(CCNode* panel) {
    CCSprite* frame = addSpriteFrame(panel, "d1026.png", {400, 200});
    addLabel(frame, game_str("sgxx"), {middle(frame).x, frame->getContentSize().height - 11}, Straw, 14);
    std::array<CCSprite*, 4> rows;
    for (size_t i = 0; i < rows.size(); ++i) {
        // The captions official0 to official3 follow the same order as the rows, and the labels
        // below are tied to them by index: name, attack, prestige, defence. Changing one order
        // means changing the other.
        rows[i] = addSprite(panel, "UI/a/a193_1.png", {270 + 275 * float(i % 2), 165 - 40 * float(i / 2)});
        addLabel(rows[i], game_str(numberedKey("official%d", int(i))), {38, middle(rows[i]).y}, Leek, 17);
    }
    const CCPoint at{150, middle(rows[0]).y};
    m_nextName = addLabel(rows[0], "", at, White, 17);
    m_nextAttack = addNumber(rows[1], at);
    m_nextPrestige = addNumber(rows[2], at);
    m_nextDefence = addNumber(rows[3], at);
    CCSprite* plate = addSprite(panel, "UI/a/a837.png", {415, 87});
    // The width of 500 wraps the text and the height of 0 leaves it unlimited. The TopLeft anchor
    // keeps the first line in place however many lines follow.
    m_function =
        addMultiLineLabel(plate, "", {500, 0}, {12, plate->getContentSize().height - 5}, Cream, AlignLeft, 17, TopLeft);
}

void CCOfficialDialog::showAll() {
    // Stored before filling. Without it the watch would see a difference at each check and fill
    // the dialog again and again.
    m_shown = shownNow();
    showCurrent();
    showNext();
}
void CCOfficialDialog::showCurrent() {
    const CCXMLData rank = ownRank();
    // Without a rank, only a substitute name is shown and the button is disabled. The return below
    // keeps the empty rank from being read for the other labels.
    m_name->setString(rank ? rank.text("name") : game_str("dialog.official.temp1"));
    m_draw->setEnabled(rank && G::officialPosition.isDrawn != 1);
    if (!rank) return;
    m_salary->setString(game_str("dialog.official.text2") + rank.text("salary"));
    m_jade->setString(jadeOf(rank));
    m_attack->setString(rateOf(rank, "atkDamageRate"));
    m_defence->setString(rateOf(rank, "defDamageRate"));
}
// Describes what the rank brings. A Function entry wins; only without one are the recruits
// searched for the player's country, and then just the first three. A funcType of 2 with value 5
// gives the rank's name, the text of dialog.official.func2 and "5". A type outside 1 to 4 leaves
// out the middle text, and a rank with neither entry gives an empty string.
static std::string functionOf(const CCXMLData& rank) {
    if (const CCXMLData function = rank.child("Function")) {
        const int kind = function.number("funcType");
        return rank.text("name") +
               (kind >= 1 && kind <= 4 ? game_str(numberedKey("dialog.official.func%d", kind)) : "") +
               to_str(function.number("value"));
    }
    const std::vector<CCXMLData> recruits = rank.children("Recruit");
    for (const CCXMLData& recruit : pageOf(recruits, 1, 3))
        if (recruit.number("countryType") == G::charInfo.country)
            return rank.text("name") + game_str("dialog.official.func5") + ":" +
                   CCDataTools::getGeneralInfo(recruit.number("generalId")).text("name");
    return "";
}
void CCOfficialDialog::showNext() {
    const CCXMLData next = CCDataTools::getNextPrestigeInfo(int(G::charInfo.prestige));
    m_nextName->setString(next.text("name"));
    m_nextPrestige->setString(next.text("prestige"));
    m_nextAttack->setString(rateOf(next, "atkDamageRate"));
    m_nextDefence->setString(rateOf(next, "defDamageRate"));
    m_function->setString(functionOf(next));
}

void CCOfficialDialog::drawSalary() {
    // Checked before asking the server. A salary that exactly equals the room passes; one more
    // silver is refused.
    if (ownRank().number("salary") > silverRoom()) return toast(game_str("dialog.official.error2"), Red, {265, 340});
    request(Packet_C2S_DrawSalary(), {S_2_C_DRAW_SALARY}, &CCOfficialDialog::salaryDrawn, Quietly);
}
void CCOfficialDialog::salaryDrawn() {
    // The salary may be drawn already, if the answer to an earlier tap was lost. Load the state again.
    if (G::drawSalaryRet != 0) return send(Packet_C2S_LoadOfficialPosition());
    m_coins.play();
    const CCXMLData rank = ownRank();
    const std::string jade = jadeOf(rank);
    // The jade part and the two spaces before it are left out when the rank gives no jade.
    toast(game_str("dialog.official.text1") + rank.text("salary") + game_str("dialog.official.text2") +
              (jade.empty() ? "" : "  " + jade),
          Leaf);
}
