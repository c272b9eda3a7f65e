// The base class of dialogs in which the player enters an account. It adds the text fields, checks what was typed,
// sends it to the account service, and offers the logins of outside platforms.
#pragma once
#include <optional>

#include "app/GameUserData.h"
#include "ui/PanelDialog.h"

class TextFieldTTFDefaultTest;

class AccountDialog : public PanelDialog {
public:
    ~AccountDialog() override { keepOldAccount(); }

    // Starts the Java side's login for an outside platform: 1 for the messenger, 2 for the microblog, 3 for the app
    // store, 4 for the second messenger. The app store's login only works if `LoginRoad::hasStoreLogin` is true.
    void menuOtherLoginCallback(int platform);

    // For buttons of other editions. One opens the terms of use, the other is a check box that accepts them.
    static void menuAgree2WebCallback();
    static void menuConfirmCallback(CCObject* tick);
    static inline bool s_isSelectAgreeLaw = true;

protected:
    struct Place {
        CCPoint caption, frame, text, touch, captionAnchor = Middle;
    };
    enum Kind { Name, Password, Digits };
    // Adds a text field with a caption and a frame. In `place`, `caption` and `frame` are positions on the panel, but
    // `text` and `touch` are positions on the dialog.
    TextFieldTTFDefaultTest* addField(const char* key, const Place& place, int most, Kind kind = Name);
    TextFieldTTFDefaultTest* addInput(CCPoint text, CCPoint touch, int most, Kind kind);  // without caption and frame
    static void clear(TextFieldTTFDefaultTest* field);

    // Return the typed texts without blanks. The name is also changed to lower case, and shown like that in its field.
    std::string typedName();
    static std::string typed(const TextFieldTTFDefaultTest* password);
    // True if this name or password can't be used. Also tells the player why.
    bool refusesName(const std::string& name);
    bool refusesPassword(const std::string& password, const std::string& repeated, Callback<> readMismatch = nullptr);

    // Send the typed account to the account service, and open the wait indicator. `answer` must close it.
    // `registerAccount` first checks the account, and does nothing else if it can't be used.
    using Answer = Callback<bool, int32_t>;
    void logIn(Answer answer);
    void registerAccount(Answer answer);
    // `use` makes this the current account while the service checks it. Call `acceptAccount` if the service accepts it,
    // and `keepOldAccount` if not. Without `acceptAccount`, the destructor also restores the old account, because a
    // lost connection can close the dialog before the answer.
    void use(const std::string& name, const std::string& password, int32_t loginType = 1);
    void keepOldAccount();
    void acceptAccount() { m_replaced.reset(); }
    void tellLoginFault(int32_t code, Callback<> read = nullptr);
    void tellRegisterFault(int32_t code);
    // Shows the reason that the account service has sent or, if there is none, the text with the key `otherwise`.
    void tellReason(const char* otherwise, Callback<> read = nullptr);

    // Called when the platform's account has become the current one. The wait indicator is open.
    virtual void otherLoginEnded() {}

    TextFieldTTFDefaultTest *m_name = nullptr, *m_password = nullptr, *m_repeated = nullptr;
    int m_boxOrder = 60;  // z-order of the boxes that tell what is wrong

private:
    void waitOtherLogin(float);
    void waitGetOtherLoginNameRes(bool succeeded, int32_t code);

    const struct Platform* m_platform = nullptr;
    struct Account {
        std::string name, password;
        int32_t loginType;
    };
    std::optional<Account> m_replaced;  // the old account, while the service checks a new one
};
