// A dialog for coupon codes. The platform redeems them, not the game's server.
#include "app/CCGameSysTools.h"
#include "features/shops/gift_code/CodeDialog.h"

class CCActivationCodeDialog : public CodeDialog {
public:
    CCActivationCodeDialog() : CodeDialog("쿠폰 번호를 입력해 주세요", 300, "") {}

private:
    static std::string answer() { return CCGameSysTools::getInfo("getActivationCodeJson"); }
    void redeem(const std::string& code) override {
        CCGameSysTools::setInfo("peLtoGetActivationCode", code);
        when([] { return !answer().empty(); }, [this] { tell(answer(), OneLine, 60); }, Quietly);
    }
};
static const Opens<CCActivationCodeDialog> NAMELESS;
