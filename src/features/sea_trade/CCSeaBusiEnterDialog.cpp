// The map of the five ports. The player taps a port to enter it.

#include "scenes/CCSeaTradeSence.h"
#include "state/sea_trade.h"
#include "ui/Dialog.h"
#include "ui/FrameAnimation.h"
#include "ui/ScreenMedia.h"
#include "web/fetchCounted.h"
#include "web/GetFile.h"

using namespace Protocol;

// Shows a map with five port buttons and takes the player into the scene of the chosen port. The
// constructor draws the frame and the close button and fetches the pictures. Once they are there,
// it asks the server, and showPorts builds the buttons when the answer comes. The other callback
// shows a message and closes the dialog. The tag of a tapped button reaches OnClick as the port
// number, and the scene opens only after the server has answered a second request.
class CCSeaBusiEnterDialog : public Dialog {
public:
    CCSeaBusiEnterDialog() {
        addSprite(this, "UI/a/a151.png", {400, 240});
        m_menu = add(this, make<MyMenuNotPass>(), {}, 10000);
        addTextBtn(m_menu, {-1, "c52", "", {720, 415}}, [this] { menuCloseCallback(); });
        addLabel(this, game_str("dialog.seacity.text4"), {400, 418}, Straw, 20);
        const std::string sheet = "Image/Anim/haiganghy.plist";
        fetchCounted(
            this,
            {"UI/a/a448.png", "UI/a/a449.png", "UI/a/a450.png", "UI/a/a451.png", sheet, GetFile::textureOf(sheet)},
            "dialog.seacity.text5",
            [this] { request(Packet_C2S_SeaTradeEnter(), {S_2_C_SEA_TRADE_ENTER}, &CCSeaBusiEnterDialog::showPorts); },
            [this] { tell(game_str("dialog.dynamic.text5"), [this] { menuCloseCallback(); }); });
    }

private:
    void showPorts() {
        static constexpr Button ports[] = {{0, "c253", "", {210, 340}},
                                           {1, "c254", "", {200, 200}},
                                           {2, "c255", "", {320, 260}},
                                           {3, "c256", "", {470, 235}},
                                           {4, "c252", "", {580, 330}}};
        static constexpr const char* names[] = {"dialog.seacity.text6", "dialog.seacity.text7", "dialog.seacity.text8",
                                                "dialog.seacity.text9", "dialog.seacity.text10"};
        addSprite(this, "UI/a/a449.png", {400, 230});
        for (const Button& port : ports) {
            CCMenuItem* button = addTextBtn(m_menu, port);
            // The tag picks the name and is also the number sent to the server, so it must stay
            // within 0 to 4. Port 3, for example, takes names[3], "dialog.seacity.text9".
            addLabel(button, game_str(names[port.tag]), {100, 20}, Cream, 18);
            if (port.tag == G::s_tradeEnter.port)
                add(button, make<CCSprite>(), {middle(button).x - 10, button->getContentSize().height + 5})
                    ->runAction(loopFrames("GZTX_", 20, 1));
        }
    }
    void OnClick(int port) override {
        G::portId = int16_t(port);
        request(Packet_C2S_SeaTradeEnterPort{uint16_t(port)}, {S_2_C_SEA_TRADE_ENTER_PORT}, [] {
            // This goes out only after the answer to the port request, and before the scene is
            // entered.
            send(Packet_C2S_SeaTradeLoadSelfInfo{uint16_t(G::portId)});
            CCSeaTradeSence::enter();
        });
    }

    const SheetInUse m_marker{"Image/Anim/gztx.plist"};
    CCMenu* m_menu;
};

static const Opens<CCSeaBusiEnterDialog> NAMELESS;
