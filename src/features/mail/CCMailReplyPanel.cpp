#include "features/mail/CCMailReplyPanel.h"

#include "features/mail/CCMailInfoPanel.h"
#include "net/messages/mail.h"
#include "ui/TextFieldTTFDefaultTest.h"

enum { Send = 1, Close };
static constexpr int NameLength = 10, TitleLength = 15, BodyLength = 200;

CCMailReplyPanel::CCMailReplyPanel(CCMailInfoPanel* infoPanel) : m_infoPanel(infoPanel) {
    CCSprite* background = addSprite(this, "UI/a/a235.png", {}, BottomLeft);
    const float middle = background->getContentSize().width / 2;
    CCSprite* header = addSprite(this, "UI/a/a230.png", {middle, 365});
    const float headerMiddle = header->getContentSize().width / 2;
    const auto addLine = [&](const char* key, float y, ccColor3B color) {
        CCSprite* frame = addSprite(header, "UI/a/a232.png", {headerMiddle, y});
        addLabel(frame, game_str(key), {37, frame->getContentSize().height / 2}, color);
    };
    addLine("dialog.mail.recPlayer", 42, Yellow);
    addLine("dialog.mail.title1", 18, White);
    CCSprite* body = addSprite(this, "UI/a/a231.png", {middle, 170});
    addSprite(body, "UI/a/a233.png", {body->getContentSize().width / 2, 183});

    CCMenu* menu = add(this, make<MyMenuNotPass>());
    addTextBtn(menu, {Send, "c47", "dialog.mail.text3", {middle - 65, 40}, Cream});
    addTextBtn(menu, {Close, "c47", "dialog.mail.text4", {middle + 65, 40}, Cream});

    const TextField line{.at = {93, 368}, .touchArea = {93, 370, 202, 18}, .anchor = BottomLeft, .size = 16};
    m_recipientInput = addTextField(this, line);
    m_titleInput = addTextField(this, line);
    m_titleInput->place({93, 343}, BottomLeft, {93, 345, 202, 18});
    m_bodyInput = add(this, make<TextFieldTTFDefaultTest>(CCSize{273, 0}, AlignLeft, 16.f));
    m_bodyInput->place({21, 320}, TopLeft, {21, 71, 273, 248});
    m_recipientInput->setTextCount(NameLength);
    m_titleInput->setTextCount(TitleLength);
    m_bodyInput->setTextCount(BodyLength);
    setVisible(false);
}

void CCMailReplyPanel::open() {
    for (auto* input : {m_recipientInput, m_titleInput, m_bodyInput}) input->setText("");
    m_infoPanel->setVisible(false);
    setVisible(true);
}
void CCMailReplyPanel::close() {
    for (auto* input : {m_recipientInput, m_titleInput, m_bodyInput}) input->getField()->detachFromKeyboard();
    setVisible(false);
    m_infoPanel->setVisible(true);
}
void CCMailReplyPanel::reply(const std::string& recipient, const std::string& title) {
    m_recipientInput->setText(recipient);
    if (!title.empty()) m_titleInput->setText(game_str("dialog.mail.text8") + title);
}

void CCMailReplyPanel::OnClick(int tag) {
    if (tag == Send)
        send();
    else
        close();
}
void CCMailReplyPanel::send() {
    std::string texts[3];
    const struct {
        TextFieldTTFDefaultTest* input;
        int most;
        const char* missing;
    } parts[] = {{m_recipientInput, NameLength, "dialog.mail.error1"},
                 {m_titleInput, TitleLength, "dialog.mail.error2"},
                 {m_bodyInput, BodyLength, "dialog.mail.error3"}};
    for (int i = 0; i < 3; ++i) {
        texts[i] = CCDataTools::substr(parts[i].input->getText(), 0, parts[i].most);
        // The title may be empty, but a title of one space is refused. The recipient and the text must contain more
        // than spaces.
        if (i == 1 ? texts[i] == " " : CCDataTools::trim(texts[i]).empty())
            return tell(game_str(parts[i].missing), OneLine, 60);
    }
    Protocol::send(Protocol::Packet_C2S_SendMail{PlayerName(texts[0]), texts[1], texts[2]});
    for (const auto& part : parts) part.input->setText("");
    tell(game_str("dialog.mail.text7"), OneLine, 60);
}
