#include "app/GlobelValue.h"
#include "state/mail.h"
#include "support/PlayerTest.h"

using CheckIn = PlayerTest;

TEST_F(CheckIn, TheMailBoxIsOpenedWhereItsIconGlows) {
    GlobelValue::isHasNewMail = true;
    open("CCCheckInDialog");
    tap("Letters");
    expect({"CCMailAllDialog", "Reports"});
    EXPECT_FALSE(GlobelValue::isHasNewMail);
}
