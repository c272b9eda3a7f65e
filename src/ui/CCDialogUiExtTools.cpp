/*
 * Passes posted notices on to the virtual functions of a screen. Replies of the server arrive as
 * notices with a common name and their id as the value. Those in `m_ids` that
 * `OnCmdIdObserverImmediately` doesn't settle wait in `m_arrived` until `OnCmdIdObserver` returns
 * true to `offerReplies`.
 */
#include "ui/CCDialogUiExtTools.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "engine/Notifications.h"
#include "net/CCCmdManager.h"

static constexpr char replyNotice[] = "__CMD_ID__";

void CCDialogUiExtTools::AddCmdIdObserver(std::initializer_list<int> ids) {
    m_ids.insert(m_ids.end(), ids);
    AddObserver(replyNotice);
}
void CCDialogUiExtTools::AddObserver(const std::string& name) {
    // Remembered for the destructor, where a cast could no longer reach the `CCObject` of the
    // derived class.
    m_self = dynamic_cast<CCObject*>(this);
    Notifications::shared().add(m_self, name, Callback<CCObject*>(this, &CCDialogUiExtTools::notified));
}
void CCDialogUiExtTools::RemoveObserver(const std::string& name) { Notifications::shared().remove(m_self, name); }
void CCDialogUiExtTools::RemoveAllObserver() {
    m_arrived.clear();
    stopObserving();
}
void CCDialogUiExtTools::stopObserving() {
    m_ids.clear();
    if (m_self) Notifications::shared().removeAll(m_self);
}
void CCDialogUiExtTools::PostObserver(const std::string& name, int value) {
    Notifications::shared().post(name, make<ObserverParamStu>(name, value));
}

void CCDialogUiExtTools::notified(CCObject* object) {
    const Ref<ObserverParamStu> notice = static_cast<ObserverParamStu*>(object);
    const int id = notice->value;
    if (notice->name != replyNotice) {
        debugLog("CCDialogUiExt OnObserver name=%s,tag=%d", notice->name.c_str(), id);
        OnObserver(notice->name, id);
    } else if (std::ranges::count(m_ids, id) && !OnCmdIdObserverImmediately(id) && !std::ranges::count(m_arrived, id)) {
        // An id waits only once, even if its reply arrives again meanwhile.
        m_arrived.push_back(id);
    }
}

void CCDialogUiExtTools::offerReplies() {
    // `i` advances only past replies to be retried. With {7, 9}, if 7 is done, 9 moves to place 0
    // and is next.
    for (size_t i = 0; i < m_arrived.size();) {
        const int id = m_arrived[i];
        const bool done = OnCmdIdObserver(id);
        if (m_arrived.empty()) return;  // `OnCmdIdObserver` has closed the dialog
        debugLog("CCDialogUiExt OnCmdIdObserver tag=%d %s", id, done ? "has been processed" : "will be retried");
        if (done)
            m_arrived.erase(m_arrived.begin() + long(i));
        else
            ++i;
    }
}
