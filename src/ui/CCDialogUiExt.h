// The base class of many existing dialogs. Don't use it for new ones. `OnInit` creates the widgets, and runs again
// whenever `Refresh` rebuilds the dialog. Open only one dialog of each class at a time, because `pThis` points to it.
//
//     class CCOnlineRewardDialog : public CCDialogUiExt<CCOnlineRewardDialog> {
//         void OnInit() override;           // creates the widgets, and names the expected replies
//         void OnClick(int tag) override;   // called for buttons without a callback of their own
//         bool OnCmdIdObserver(int id) override;
//     };
//     CCOnlineRewardDialog::addDialogToScene();
//
// `m_json` holds the dialog's data. To use it, include <json/value.h>.
#pragma once
#include <memory>

#include "ui/CCComfirmDialog.h"
#include "ui/CCDialogUiExtTools.h"
#include "ui/CCOKDialog.h"
#include "ui/Dialog.h"

namespace Json {
class Value;
}
class CCDialogViewUiExt;
class CCNoticeLayer;

// A list in the dialog. `OnInitScrollView` adds it like this:
//     views.push_back({make<CReportView>(), {0, 20}, {800, 360}});
struct InitViewStu {
    CCDialogViewUiExt* view;
    CCPoint at;  // the list's lower left corner
    CCSize size;
    int id = 0;
    int direction = 1;  // a `CCScrollView::Direction`
    bool fromTop = true;
    CCPoint offset{};  // the scroll position at the beginning, if the list is horizontal or `fromTop` is false
};

class CCDialogUiExtBase : public Dialog, public CCDialogUiExtTools {
public:
    ~CCDialogUiExtBase() override;

    // Rebuilds the dialog, or the list with this id, in the next frame in which no finger touches the dialog. While the
    // dialog is paused, both wait for `ResumeRefresh`.
    void Refresh(bool clearChildren = true);
    void RefreshView(int id);
    void PauseRefresh() override { m_paused = true; }
    void ResumeRefresh() override;
    // Calls `PauseRefresh` of the screen that has opened this dialog, and `ResumeRefresh` when this dialog is deleted.
    void PauseOpener();
    // Calls `OnTrigger` later: after the next complete rebuild if `afterRefresh` is true, otherwise at the next tick.
    // The dialog ticks once a second, and whenever it is built.
    void AddTrigger(int id, bool afterRefresh, const Json::Value& payload = noModel());
    void Close();
    void menuCloseCallback(CCObject* = nullptr) override { Close(); }

    static const Json::Value& noModel();

protected:
    CCDialogUiExtBase();
    void open(CCDialogUiExtTools* opener, const Json::Value& model, int z);
    static CCOKDialog* openOkBox(CCDialogUiExtBase* dialog, int box, const std::string& text, bool checkBox);
    static CCComfirmDialog* openConfirmBox(CCDialogUiExtBase* dialog, int box, const std::string& text, float size);

    virtual void OnInit() = 0;
    virtual void OnInitScrollView(std::vector<InitViewStu>&) {}
    // Called just before `OnInit` when the whole dialog is rebuilt. The old widgets are normally removed by then.
    virtual void OnUninit() {}
    virtual void OnTick() {}  // called once a second, and after `OnInit`
    virtual void OnTrigger(int, const Json::Value&) {}

    // Called when the player answers a box that `addOkDialogToScene` or `addConfirmDialogToScene` has opened. The first
    // argument is the number `box` with which the box was opened.
    virtual void OnOKDialog(int, bool /*ticked*/, bool /*cancelled*/) {}
    virtual void OnConfirmDialog(int) {}

    // Positions are in pixels of the screen. The value that `OnDragBegin` returns is passed to `OnDraging` and
    // `OnDragEnd`. If `OnSwallowsTouches` returns false, only `OnDragBegin` is called for this touch.
    virtual int OnDragBegin(CCPoint) { return 0; }
    virtual void OnDraging(int, CCPoint) {}
    virtual void OnDragEnd(int, CCPoint) {}
    virtual bool OnSwallowsTouches(CCPoint) { return true; }

    template <class View = CCDialogViewUiExt>
    View* viewOf(int id) const {
        for (const InitViewStu& view : m_views)
            if (view.id == id) return static_cast<View*>(view.view);
        return nullptr;
    }

private:
    struct Model;  // keeps the JSON library out of this header
    const std::unique_ptr<Model> m_model;

protected:
    Json::Value& m_json;
    const Json::Value& m_initJson;  // the data with which the dialog was opened
    CCNode* m_backdrop = nullptr;   // dims the screen behind the dialog
    CCNoticeLayer* m_notices;       // for toasts that disappear with this dialog
    Weak<CCDialogUiExtTools> m_opener;

private:
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override { OnDraging(m_drag, touch->getLocation()); }
    void ccTouchEnded(CCTouch* touch) override { OnDragEnd(m_drag, touch->getLocation()); }
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }

    void build();
    void takeDown();
    void buildViews(const std::vector<int>* ids);
    void fireTriggers(bool afterRefresh);
    void tickTime(float);
    void waitOnCmdIdObserverNotifyProcess(float) { offerReplies(); }
    void delayRefresh(float);

    std::vector<InitViewStu> m_views;
    std::vector<int> m_staleViews;
    bool m_paused = false, m_stale = false, m_clearChildren = true, m_pausesOpener = false, m_closed = false;
    int m_drag = 0;
};

template <class T>
class CCDialogUiExt : public CCDialogUiExtBase {
public:
    static inline T* pThis = nullptr;

    // If a dialog of this class is already open, returns it and ignores the arguments.
    static T* addDialogToScene(CCDialogUiExtTools* opener = nullptr, const Json::Value& model = noModel(), int z = 50) {
        if (pThis && pThis->getParent()) return pThis;
        return make<T>()->open(opener, model, z);
    }
    // For dialogs whose constructor has parameters: make<CCMultiBattleRankDialog>(teams)->open();
    T* open(CCDialogUiExtTools* opener = nullptr, const Json::Value& model = noModel(), int z = 50) {
        pThis = static_cast<T*>(this);
        CCDialogUiExtBase::open(opener, model, z);
        return pThis;
    }
    // These functions open message boxes. `OnOKDialog` and `OnConfirmDialog` receive the player's answers.
    static CCOKDialog* addOkDialogToScene(int box, const std::string& text = "", bool checkBox = false) {
        return openOkBox(pThis, box, text, checkBox);
    }
    static CCComfirmDialog* addConfirmDialogToScene(int box, const std::string& text, float fontSize = 20) {
        return openConfirmBox(pThis, box, text, fontSize);
    }

protected:
    ~CCDialogUiExt() override {
        if (pThis == this) pThis = nullptr;
    }
};
