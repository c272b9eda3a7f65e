// What the newer dialogs and their lists hear of: server replies by their ids, and notices by name.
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
    // Everyone who observes the name has heard it when this returns.
    static void PostObserver(const std::string& name, int value);

    virtual void OnObserver(const std::string&, int) {}
    // A reply comes here first, as soon as it is read; true keeps it from `OnCmdIdObserver`.
    virtual bool OnCmdIdObserverImmediately(int) { return false; }
    // For dialogs, not for lists. False leaves the reply waiting: it is offered again every 0.1 s.
    virtual bool OnCmdIdObserver(int) { return true; }

    // Between the two, a dialog puts off what would rebuild it.
    virtual void PauseRefresh() {}
    virtual void ResumeRefresh() {}

protected:
    void offerReplies();
    void stopObserving();  // replies that have arrived are still offered

private:
    void notified(CCObject* notice);

    CCObject* m_self = nullptr;  // once it observes anything
    std::vector<int> m_ids, m_arrived;
};
