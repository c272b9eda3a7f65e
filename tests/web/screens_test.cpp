// Tests what screens show when a web service answers badly, and that the player can try again.
#include "config/game_str.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/recharge/PayChannel.h"
#include "features/recharge/PayMobile.h"
#include "net/MyThread.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/battles.h"
#include "state/GameUserData.h"
#include "state/recharge.h"
#include "support/BadWeb.h"
#include "support/PlayerTest.h"
#include "ui/CCProgress.h"

namespace {

// Opens each screen that depends on a web service and enters what it needs to send its request.
// The methods take no arguments, so that the test can keep them in a table as member pointers.
struct Screens : VeteranTest {
    // The number of attempts. Each attempt uses a new card number, because the service accepts a card only once. It
    // also uses a new kind of card, because the game doesn't load the amounts for a known kind again.
    int attempts = 0;

    Screens() {
        GameUserData::s_vornId = GameUserData::s_loginname = MyThread::username = "veteran";
        GameUserData::s_vornPw = "welcome";
        GameUserData::s_serverInfo = {{"1"}};
        MyThread::SERVER_ID = "1";
        GlobelValue::reportId = "12ab34567890123";
    }
    // PayMobile keeps the typed card number and password in static members, which would otherwise
    // fill the fields in later tests.
    ~Screens() override { PayMobile::szcardid = PayMobile::szcardpw = ""; }
    void fill(CCPoint field, const std::string& text) {
        stage.tap(field);
        stage.type(text);
    }

    void payByCard() {
        addToScene(make<PayMobile>(0, "[30,300]"));
        // The number grows with each attempt: the fourth one types "1234".
        fill({430, 265}, "123" + std::to_string(attempts));
        fill({430, 215}, "secret");
        stage.tap(CCPoint{400, 55});
    }
    void chooseCard() {
        stage.device.answers["getChanelPlatFormPay"] = "Card,0,1,szf" + std::to_string(attempts);
        addToScene(make<PayChannel>(Purchase::OfGold));
        tap("Card");
    }
    void showAccount() { open("CCAccountManagerDialog"); }
    void watchBattle() { CCDirector::shared().replaceScene(make<CCPersonerBattleScene>()); }
    void proveName() {
        open("CCertificationName");
        fill({180, 80}, "Zhao");
        fill({510, 80}, "123456789012345678");
        tap("Submit");
    }
    void reportMistake() {
        open("BugSubmit");
        fill({303, 329}, "Stuck");
        fill({303, 185}, "In the gate");
        tap("d660.png");
    }
};

// Six services meet six kinds of bad answer, except for one pair. Every pair takes two attempts:
// one with the fault and one after it has gone, which shows that a failure leaves nothing behind
// that blocks the screen.
TEST_F(Screens, ShowAnErrorAndAllowAnotherAttemptIfAWebServiceFails) {
    const std::string noAnswer = game_str("newlogin.linkerror");
    const struct {
        const char* url;
        void (Screens::*attempt)();
        std::string fault, success;
    } cases[] = {{"/mobilepay/order", &Screens::payByCard, noAnswer, "Bought"},
                 {"/mobilepay/amountlist", &Screens::chooseCard, noAnswer, "PayMobile"},
                 {"/restnew/server?", &Screens::showAccount, noAnswer, "Level 200"},
                 {"/BattleReport/", &Screens::watchBattle, "The report cannot be had", "Bandits"},
                 {"/mobileapi/idcard", &Screens::proveName, "Server not responding", "You are certified."},
                 {"/SendFeedBack", &Screens::reportMistake, game_str("user.alert20"), game_str("user.alert19")}};
    for (const auto& [url, attempt, fault, success] : cases)
        for (const auto kind :
             {BadWeb::Silence, BadWeb::Error, BadWeb::Empty, BadWeb::Half, BadWeb::HotelPage, BadWeb::Late}) {
            if (url == std::string("/restnew/server?") && kind == BadWeb::Empty) continue;  // means "no roles"
            SCOPED_TRACE(url + std::to_string(kind));
            // The copy in the capture list is there because a structured binding can't be captured
            // like a normal variable before C++20.
            const auto isToldAfter = [&, attempt = attempt](const std::string& text) {
                // An empty scene removes the previous screen. Its text could otherwise satisfy the
                // check, for instance the success message of the round before.
                CCDirector::shared().replaceScene(make<CCScene>());
                stage.frame();
                ++attempts;
                (this->*attempt)();
                stage.run(0.4f);
                // The progress display must close after a failure too, or the player couldn't try
                // again.
                EXPECT_FALSE(CCProgress::isOpen());
                return stage.shows(text);
            };
            {
                // The fault lasts as long as this object, so the inner block must end before the
                // second attempt.
                const BadWeb service(url, kind);
                // Feedback needs only a reply, whatever it contains, so an empty, cut or foreign
                // page counts as success there. Silence and an error still count as failures. A
                // late answer is fine for every service.
                const bool needsNoData = url == std::string("/SendFeedBack");
                const bool isFine =
                    kind == BadWeb::Late || (needsNoData && kind != BadWeb::Silence && kind != BadWeb::Error);
                EXPECT_TRUE(isToldAfter(isFine ? success : fault));
            }
            EXPECT_TRUE(isToldAfter(success));
        }
}

}  // namespace
