// Lets a screen react to replies of the server, and to named notices that `PostObserver` sends.
#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/CCObject.h"

class CCDialogUiExtTools {
public:
    CCDialogUiExtTools() = default;
    CCDialogUiExtTools(const CCDialogUiExtTools&) = delete;
    virtual ~CCDialogUiExtTools() { RemoveAllObserver(); }

    void AddCmdIdObserver(std::initializer_list<int> ids);
    void AddObserver(const std::string& name);
    void RemoveObserver(const std::string& name);
    void RemoveAllObserver();
    // Calls `OnObserver` of all observers of this name before it returns.
    static void PostObserver(const std::string& name, int value);

    virtual void OnObserver(const std::string&, int) {}
    // Called as soon as a reply has been handled. If it returns true, `OnCmdIdObserver` isn't called for this reply.
    virtual bool OnCmdIdObserverImmediately(int) { return false; }
    // Only dialogs based on `CCDialogUiExt` get this call. If it returns false, it is called again for the same reply
    // after 0.1 s.
    virtual bool OnCmdIdObserver(int) { return true; }

    // Between these two calls, a dialog doesn't rebuild itself. It does so afterwards if necessary.
    virtual void PauseRefresh() {}
    virtual void ResumeRefresh() {}

protected:
    void offerReplies();
    void stopObserving();  // replies that have already arrived are still passed on

private:
    void notified(CCObject* notice);

    CCObject* m_self = nullptr;  // null until the first observer is added
    std::vector<int> m_ids, m_arrived;
};
