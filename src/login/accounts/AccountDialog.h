// The base class of dialogs for accounts, like the login and the registration.
#pragma once
#include "state/Identity.h"
#include "ui/PanelDialog.h"

class TextFieldTTFDefaultTest;

class AccountDialog : public PanelDialog {
public:
    ~AccountDialog() override { keepOldAccount(); }

    // Starts the login of an outside platform: 1 is the messenger, 2 the microblog, 3 the app store, 4 the second
    // messenger.
    void menuOtherLoginCallback(int platform);

    // For editions in which the player can read and accept the terms of use.
    static void menuAgree2WebCallback();
    static void menuConfirmCallback(CCObject* tick);
    static inline bool s_isSelectAgreeLaw = true;

protected:
    struct Place {
        CCPoint caption, frame, text, touch, captionAnchor = Middle;
    };
    enum Kind { Name, Password, Digits };
    // Adds a text field with a caption and a frame. `caption` and `frame` in `place` are positions on the panel. `text`
    // and `touch` are positions on the dialog.
    TextFieldTTFDefaultTest* addField(const char* key, const Place& place, int most, Kind kind = Name);
    TextFieldTTFDefaultTest* addInput(CCPoint text, CCPoint touch, int most, Kind kind);  // without caption and frame
    static void clear(TextFieldTTFDefaultTest* field);

    // Return the typed texts without blanks. `normaliseTypedName` also changes the name to lower case, and replaces the
    // text in its field with the result.
    std::string normaliseTypedName();
    static std::string typed(const TextFieldTTFDefaultTest* password);
    // True if this name or password can't be used. Also tells the player why.
    bool refusesName(const std::string& name);
    bool refusesPassword(const std::string& password, const std::string& repeated, Callback<> readMismatch = nullptr);

    // Open the wait indicator, and send the typed account to the account service. `answer` must close the indicator.
    // `registerAccount` sends nothing if the account can't be used.
    using Answer = Callback<bool, int32_t>;
    void logIn(Answer answer);
    void registerAccount(Answer answer);
    // `use` makes the given account the current one. Call `acceptAccount` when the service has accepted the account. It
    // stores the account on the device. Otherwise the dialog restores the old one, at the latest when it closes.
    void use(const std::string& name, const std::string& password, int32_t loginType = GameUserData::OwnAccount);
    void keepOldAccount();
    void acceptAccount() { m_isTried = false, Identity::keep(); }
    // These functions also restore the old account.
    void tellLoginFault(int32_t code, Callback<> read = nullptr);
    void tellRegisterFault(int32_t code);
    // Shows the reason for which the account service has refused to bind a role. Without a reason, shows the text with
    // the key `otherwise`.
    void tellReason(const char* otherwise, Callback<> read = nullptr);

    // Called when the account of an outside platform has become the current one.
    virtual void otherLoginEnded() {}

    TextFieldTTFDefaultTest *m_name = nullptr, *m_password = nullptr, *m_repeated = nullptr;
    int m_boxOrder = 60;  // z-order of the boxes that tell what is wrong

private:
    void waitOtherLogin(float);
    void waitGetOtherLoginNameRes(bool succeeded, int32_t code);

    const struct Platform* m_platform = nullptr;
    bool m_isTried = false;  // true while the service checks a new account
};
