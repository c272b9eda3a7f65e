#include "features/recharge/PayMobile.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "engine/Files.h"
#include "features/recharge/OrderLink.h"
#include "features/recharge/PayList1.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "web/UserHttp.h"

static const Opens<PayMobile> NAMELESS{[] { addToScene(make<PayMobile>(0, R"(["30","300","50","500"])")); }};
static const Until forgetCard(AnotherRole, PayMobile::szcardid, PayMobile::szcardpw, PayMobile::szcardamount);

namespace {
constexpr int LastPhoneCard = 2;
struct CardKind {
    const char *nameKey = "", *payType = "";
};
CardKind cardKindOf(int kind) {
    static constexpr CardKind kinds[] = {{"pay.text3"},
                                         {"pay.text5"},
                                         {"pay.text7"},
                                         {"pay.text1", "alimobile"},
                                         {"pay.text2", "brelmobile"},
                                         {"pay.text4", "sdomobile"}};
    return size_t(kind) < std::size(kinds) ? kinds[kind] : CardKind{};
}
}  // namespace

PayMobile::PayMobile(int cardKind, const std::string& amounts) : m_cardKind(cardKind) {
    debugLog("_cardtype=%d,JsonData=%s", cardKind, amounts.c_str());
    readAmounts(amounts);

    const float left = addSprite(m_panel, "UI/a/a362.png", below(0, 100))->boundingBox().origin.x;
    const Pieces kindLine{{game_str("pay.text9"), TextColor},
                          {game_str(cardKindOf(cardKind).nameKey), White},
                          {game_str("pay.text10"), TextColor}};
    const CCNode* head = addRow(m_panel, kindLine, below(0, 100), 21).front();
    addSpriteFrame(m_panel, "d603.png", at(head->boundingBox().origin.x - 30, 100));
    addLabel(m_panel, game_str("pay.text11"), at(left, 160), TextColor, AlignLeft, 21);
    if (cardKind <= LastPhoneCard) addCardFields(left);
    addLabel(m_panel, game_str("pay.text14"), at(left, 295), TextColor, AlignLeft, 21);
    addLabel(m_panel, game_str("pay.text15"), at(left, 325), TextColor, AlignLeft, 21);
    addLabel(m_panel, game_str("pay.text16"), at(left, 355), Leaf, AlignLeft, 21);

    const auto dropDown = [this](CCObject* sender) {
        CCRect box = static_cast<CCNode*>(sender)->boundingBox();
        box.origin = box.origin + m_panel->boundingBox().origin;
        add(getParent(), make<PayList1>(box, m_amountTexts, Callback<int>(this, &PayMobile::choose)), {}, getZOrder());
    };
    m_amountLabel = getTextBtnLabel(
        addTextBtn(m_menu, {0, {"UI/a/a351.png", "UI/a/a351.png"}, "", below(30, 160), TextColor, 21}, dropDown));
    addSpriteFrame(m_panel, "d361.png", below(230, 160), Middle, 51);
    // If the form shows the last phone card again, it also shows its amount.
    const auto last = std::ranges::find(m_amounts, cardKind <= LastPhoneCard ? szcardamount : "");
    if (!m_amounts.empty()) choose(last == m_amounts.end() ? 0 : int(last - m_amounts.begin()));

    const float centre = middle(m_panel).x;
    addChoice(game_str("pay.text8"), {centre, 50}, [this] { submit(); });
    addAlert({centre, 80});
}

// The reply lists each amount with the gold for it, like ["30","300"] or [{"rmb":"30","gold":"300"}]. In both forms,
// the gold follows the amount. So keep only the numbers and commas.
void PayMobile::readAmounts(const std::string& reply) {
    std::string list = reply.substr(std::min(reply.find('['), reply.size()));
    std::erase_if(list, [](char one) { return std::string_view("[]\" :{}rmbgold").find(one) != std::string::npos; });
    debugLog("t=%s", list.c_str());
    const auto tokens = CCDataTools::mySplit(list, ',');
    for (const std::string& token : tokens) debugLog("p=%s", token.c_str());
    for (size_t i = 0; i + 1 < tokens.size(); i += 2) {
        m_amounts.push_back(tokens[i]);
        m_amountTexts.push_back(tokens[i] + game_str("pay.text17") + " : " + tokens[i + 1] + game_str("pay.text18"));
    }
}

void PayMobile::addCardFields(float left) {
    const auto addField = [&](const char* key, float down, MyText::Kind kind, const std::string& text) {
        addLabel(m_panel, game_str(key), at(left, down), TextColor, AlignLeft, 21);
        MyText* field = addText("UI/a/a351.png", below(30, down), kind);
        field->getField()->setFontSize(21);
        field->fill(text);
        return field;
    };
    m_number = addField("pay.text12", 210, MyText::Line, szcardid);
    m_password = addField("pay.text13", 260, MyText::Password, szcardpw);
}

void PayMobile::choose(int amount) {
    m_amount = m_amounts[amount];
    m_amountLabel->setString(m_amountTexts[amount]);
}

void PayMobile::submit() {
    if (m_amount.empty()) return setAlert("pay.text20");
    if (m_cardKind <= LastPhoneCard) return submitCard();
    // Ignore the second tap of a double tap. Otherwise it would order again before the payment page appears.
    if (m_orders.noteHastyTap(0)) return;
    CCGameSysTools::toPay(OrderLink::ofAmount(m_amount, cardKindOf(m_cardKind).payType));
    m_orders.mark(0);  // the call may take seconds; the game handles the taps of this time only now
}

// The file lists the phone cards that this device has submitted, except refused ones. If the game never got the answer,
// the payment service may have used the card, and refuses it the next time. Each line is only a part of the hash of the
// card's number, from which nobody can find out the number.
static std::string fileOfCards() { return Files::storage() + "sentcards"; }
static bool saveCards(const std::string& cards) {
    return Files::storage().empty() || Files::write(fileOfCards(), cards);
}
static std::string lineOf(const std::string& cardNumber) {
    return CCGameSysTools::getMD5String(cardNumber).substr(0, 8) + "\n";
}

// If the package doesn't have the text about used cards yet, this returns the text about a lost answer.
static const char* keyOfUsedCard() { return game_str("pay.cardused").empty() ? "newlogin.linkerror" : "pay.cardused"; }

void PayMobile::submitCard() {
    if (s_isSubmitting) return;
    szcardid = m_number->typed();
    szcardpw = m_password->typed();
    szcardamount = m_amount;
    if (szcardid.empty()) return setAlert("pay.text21");
    if (szcardpw.empty()) return setAlert("pay.text22");
    if (m_orders.noteHastyTap(0)) return;  // the player may not have read the last reply yet
    s_isSubmitting = true;
    when([] { return !s_isSubmitting; }, nullptr);
    const std::string before = Files::readAt(fileOfCards()).value_or(""), card = lineOf(szcardid);
    // Save the card before the order, because the game may be closed at any time. If the disk is full, the game can't
    // know later whether the card is new, so it never calls the card refused.
    const bool isNew = before.find(card) == std::string::npos && saveCards(before + card);
    UserHttp::payMobile(MyThread::SERVER_ID, MyThread::username, MyThread::username, m_amount, m_cardKind, szcardid,
                        szcardpw, [form = Weak<PayMobile>(this), before, isNew](int32_t code) {
                            s_isSubmitting = false;
                            const bool isTaken = code == UserHttp::Done, isRefused = code == UserHttp::Failed;
                            if (isRefused && isNew) saveCards(before);
                            const char* outcome = isTaken      ? "pay.text19"
                                                  : !isRefused ? "newlogin.linkerror"
                                                  : isNew      ? "pay.text20"
                                                               : keyOfUsedCard();
                            if (!form || !form->isRunning()) return toast(game_str(outcome), isTaken ? Green : Red);
                            form->setAlert(outcome);
                            form->m_orders.mark(0);
                        });
}
