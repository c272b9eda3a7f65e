#include "hud/KjhdLayer.h"

#include "state/sea_trade.h"

using namespace Protocol;

static constexpr CCPoint Options[] = {{260, 280}, {260, 240}, {260, 200}};

KjhdLayer::KjhdLayer() {
    addSprite(this, "UI/a/a141.png", {400, 240});
    addLabel(this, game_str("kjhd.text2"), {400, 320}, Straw, 20);
    auto* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {0, "c57", "kjhd.text28", {400, 155}, Straw, 20}, {this, &KjhdLayer::menuCloseCallback});
    const char* const captions[] = {"kjhd.text29", "kjhd.text30", "kjhd.text31"};
    for (int i = 0; i < 3; ++i) {
        auto* button = addTextBtn(menu, {i + 1, "c206", "", Options[i]});
        addLabel(button, game_str(captions[i]), {button->getContentSize().width + 5, middle(button).y}, Cream,
                 AlignLeft, 20);
    }
    m_checkMark = addSpriteFrame(this, "d603.png", {}, Middle, 2);

    using Info = Packet_S2C_SeaAggressionHangUpInfo;
    const uint8_t state = G::hangUpInfo.pirate_aggression_state;
    const bool runs = (state & (Info::IsOver | Info::RunsByItself)) == Info::RunsByItself;
    const int mark = runs && G::seaAggressionState.state == 2 ? state >> 4 : 0;
    choose(mark == 2 ? 1 : mark == 4 ? 2 : mark == 8 ? 3 : 0);
}

void KjhdLayer::choose(int option) {
    m_chosenIndex = option;
    m_checkMark->setVisible(option > 0);
    if (option > 0) m_checkMark->setPosition(Options[option - 1]);
}
void KjhdLayer::OnClick(int option) {
    choose(option == m_chosenIndex ? 0 : option);
    Protocol::send(Packet_C2S_SeaAggressionHangUp{uint32_t(m_chosenIndex)});
}

static const Opens<KjhdLayer> NAMELESS;
