// A small form that asks for an account name.
#pragma once
#include "ui/Widgets.h"

class TextFieldTTFDefaultTest;

class OnDebugLoginOk {
public:
    virtual ~OnDebugLoginOk() = default;
    virtual void onLoginOk(const std::string&) {}
};

class DebugLogin : public CCLayer, Widgets {
public:
    explicit DebugLogin(OnDebugLoginOk* target, const std::string& button = "确 认");

private:
    void menuOkCallback();

    Weak<OnDebugLoginOk> m_target;
    TextFieldTTFDefaultTest* m_account;
};
