// Shows the four affairs of the country, to which the player contributes silver.
#include "config/numberedKey.h"
#include "features/nation/CCPoliticsDialog.h"
#include "net/messages/nation.h"
#include "state/nation_politics.h"
#include "ui/Slider.h"
#include "ui/withIcon.h"

using namespace Protocol;

class CCCountryPolitics : public CCPoliticsDialog {
public:
    CCCountryPolitics();

private:
    struct Affair {
        CCMenuItem* button;
        CCLabel* name;
        CCLabelBMFont* value;
    };
    void OnClick(int affair) override;
    void updataInfo();
    void setAmount(int64_t silver);
    void contribute();
    void contributed(int64_t given);

    std::array<Affair, 4> m_affairs;
    CCLabel *m_name, *m_prompt;
    CCLabelBMFont* m_amountLabel;
    Slider* m_slider;
    int m_affair = 0;
    int64_t m_amount = 0;
};

static int64_t silver() { return G::charInfo.silver; }

static const Opens<CCCountryPolitics> NAMELESS;
CCPoliticsDialog* makeCountryPolitics() { return make<CCCountryPolitics>(); }

CCCountryPolitics::CCCountryPolitics() : CCPoliticsDialog(Affairs) {
    addSprite(this, "UI/a/a391.png", {400, 222});
    m_name = addLabel(this, "", {30, 152}, Straw, 18);
    m_name->setAnchorPoint(BottomLeft);
    m_prompt = addMultiLineLabel(this, "", {650, 0}, {80, 123}, White, AlignLeft, 18, BottomLeft);
    auto* menu = add(this, make<MyMenu>(), {}, 1);
    for (int i = 0; i < int(m_affairs.size()); ++i) {
        CCMenuItem* button =
            addTextBtn(menu, {i, {"c234_1.png", "c234_1.png", "c234_2.png"}, "", {112 + 190 * float(i), 285}});
        addSpriteFrame(button, numberedKey("d762_%d.png", i + 1), middle(button) + CCPoint{0, 13});
        m_affairs[size_t(i)] = {button,
                                addLabel(button, game_str(numberedKey("politics.typename%d", i)), {54, 30}, Straw, 17),
                                addNumber(button, {130, 30})};
        m_affairs[size_t(i)].value->setString("0");
    }
    const auto addRound = [&](const char* sign, CCPoint at, Callback<CCObject*> pressed) {
        return withIcon(addTextBtn(menu, {-1, "c63", "", at}, std::move(pressed)), sign);
    };
    const CCSize round =
        addRound("d386.png", {55, 60}, [this] { setAmount(m_amount - silver() / 10); })->getContentSize();
    addRound("d388.png", {442, 60}, [this] { setAmount(m_amount + silver() / 10); });
    CCSprite* bar = addSpriteFrame(this, "b09.png", {248, round.height});
    CCSprite* fill = addSpriteFrame(this, "b10.png", bar->getPosition() - middle(bar), BottomLeft);
    const float from = 55 + round.width - 11, to = 442 - round.width + 11;
    m_slider = addSlider(this,
                         {.knob = addRound("d387.png", {from, round.height}, [] {}),
                          .fill = fill,
                          .from = from,
                          .to = to,
                          .cutOff = 371,
                          .grip = Slider::WhereGrabbed},
                         [this](float share) { setAmount(int64_t(double(share) * double(silver()))); });
    CCSprite* plate = addSprite(this, "UI/a/a202.png", {575, 60});
    addLabel(plate, game_str("politics.contribution"), middle(plate) - CCPoint{55, 0}, White, 18);
    m_amountLabel = addNumber(plate, {125, middle(plate).y});
    addTextBtn(menu, {6, "c58", "politics.devote", {730, 60}}, {this, &CCCountryPolitics::contribute});

    OnClick(0);
    setAmount(0);
    request(Packet_C2S_LoadAffairs(), {S_2_C_LOAD_AFFAIRS}, &CCCountryPolitics::updataInfo, Quietly);
}

void CCCountryPolitics::OnClick(int affair) {
    m_affair = affair;
    for (const Affair& one : m_affairs) one.button->setEnabled(one.button->getTag() != affair);
    m_name->setString(game_str(numberedKey("politics.typename%d", affair)));
    m_prompt->setString(game_str(numberedKey("politics.prompt%d", affair)));
}
void CCCountryPolitics::updataInfo() {
    const std::array values{G::politicsSecurity, G::politicsWater, G::politicsCast, G::politicsFete};
    for (size_t i = 0; i < values.size(); ++i) m_affairs[i].value->setString(to_str(values[i]));
    if (G::politicsDoubleId < m_affairs.size()) m_affairs[G::politicsDoubleId].name->setColor(Red);
}
void CCCountryPolitics::setAmount(int64_t amount) {
    m_amount = std::clamp<int64_t>(amount, 0, silver());
    m_amountLabel->setString(to_str(m_amount));
    m_slider->setShare(silver() > 0 ? float(m_amount) / float(silver()) : 0);
}

void CCCountryPolitics::contribute() {
    const int least = 1000 * G::mainLevel();
    if (m_amount < least)
        return m_notices->showMsgCont(game_str("politics.lackdevote") + to_str(least), "0xff0000", {400, 240});
    request(Packet_C2S_ContributeAffairs{uint8_t(m_affair), uint32_t(m_amount)}, {S_2_C_CONTRIBUTE_AFFAIRS},
            [this, given = m_amount] { contributed(given); });
}
void CCCountryPolitics::contributed(int64_t given) {
    updataInfo();
    if (m_amount == given) setAmount(0);  // otherwise the player has already chosen another amount
    if (G::politicsDevoteRet != 0) return m_notices->showMsg("politics.failth", "0xff0000", {400, 240});
    m_notices->showMsgCont(game_str("politics.devotegainfeat") + to_str(G::politicsGainFeat), "0x00ff00", {400, 240});
}
