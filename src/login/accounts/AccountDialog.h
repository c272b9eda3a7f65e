// What the dialogs share that ask for an account: their fields, what may stand in them, what the account services
// answer, and the logins of outside platforms.
#pragma once
#include <optional>

#include "app/GameUserData.h"
#include "ui/PanelDialog.h"

class TextFieldTTFDefaultTest;

class AccountDialog : public PanelDialog {
public:
    ~AccountDialog() override { keepOldAccount(); }

    // Begins an outside platform's login on the Java side: 1 the messenger, 2 the microblog, 3 the app-store firm,
    // where the channel is one of its own, and 4 the second messenger.
    void menuOtherLoginCallback(int platform);

    // The terms of use: their page, and the player's tick that he agrees.
    static void menuAgree2WebCallback();
    static void menuConfirmCallback(CCObject* tick);
    static inline bool s_isSelectAgreeLaw = true;

protected:
    struct Place {
        CCPoint caption, frame, text, touch, captionAnchor = Middle;
    };
    enum Kind { Name, Password, Digits };
    // The caption and the frame lie on the panel.
    TextFieldTTFDefaultTest* addField(const char* key, const Place& place, int most, Kind kind = Name);
    TextFieldTTFDefaultTest* addInput(CCPoint text, CCPoint touch, int most, Kind kind);  // without the two
    static void clear(TextFieldTTFDefaultTest* field);

    // As they are meant: without blanks, and the name in small letters. The field then shows it like this.
    std::string typedName();
    static std::string typed(const TextFieldTTFDefaultTest* password);
    // Tells what is wrong with a new account or its password. False where nothing is.
    bool refusesName(const std::string& name);
    bool refusesPassword(const std::string& password, const std::string& repeated, Callback<> readMismatch = nullptr);

    // Ask the account services about what stands in the fields, behind a wait indicator.
    using Answer = Callback<bool, int32_t>;
    void logIn(Answer answer);
    void registerAccount(Answer answer);
    // The account that they are asked about. The player keeps the one that he had when they refuse it, and when the
    // dialog goes before the new one is accepted: the line to the game may break meanwhile.
    void use(const std::string& name, const std::string& password, int32_t loginType = 1);
    void keepOldAccount();
    void acceptAccount() { m_replaced.reset(); }
    void tellLoginFault(int32_t code, Callback<> read = nullptr);
    void tellRegisterFault(int32_t code);
    // In the words of the account service, where it has some.
    void tellReason(const char* otherwise, Callback<> read = nullptr);

    // The platform's account is the current one, behind a wait indicator.
    virtual void otherLoginEnded() {}

    TextFieldTTFDefaultTest *m_name = nullptr, *m_password = nullptr, *m_repeated = nullptr;
    int m_boxOrder = 60;  // the z of the boxes that tell what is wrong

private:
    void waitOtherLogin(float);
    void waitGetOtherLoginNameRes(bool succeeded, int32_t code);

    const struct Platform* m_platform = nullptr;
    struct Account {
        std::string name, password;
        int32_t loginType;
    };
    std::optional<Account> m_replaced;  // while another one is in question
};
