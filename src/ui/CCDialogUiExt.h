// The newer dialogs. A class derives from the template over itself and is built in `OnInit`, at first and after every
// `Refresh`. At most one dialog of a class is open: `pThis`.
//
//     class CCMonthCardDialog : public CCDialogUiExt<CCMonthCardDialog> {
//         void OnInit() override;           // lays out, and names the replies to listen to
//         void OnClick(int tag) override;   // every button
//         bool OnCmdIdObserver(int id) override;
//     };
//     CCMonthCardDialog::addDialogToScene();
//
// `m_json` is the dialog's model. Who reads or fills it includes <json/value.h>.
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

// A list of the dialog, made anew whenever it is drawn:
//     views.push_back({make<CropTechView>(), {28, 83}, {740, 300}});
struct InitViewStu {
    CCDialogViewUiExt* view;
    CCPoint at;  // its lower left corner
    CCSize size;
    int id = 0;
    int direction = 1;  // as CCScrollView::Direction
    bool fromTop = true;
    CCPoint offset{};  // where it begins when it does not show its top
};

class CCDialogUiExtBase : public Dialog, public CCDialogUiExtTools {
public:
    ~CCDialogUiExtBase() override;

    // Builds the dialog anew in the next frame, or one of its lists. What is asked while it is paused waits for the end
    // of the pause.
    void Refresh(bool clearChildren = true);
    void RefreshView(int id);
    void PauseRefresh() override { m_paused = true; }
    void ResumeRefresh() override;
    // Keeps the dialog that opened this one from rebuilding itself until this one has gone.
    void PauseOpener();
    // Calls `OnTrigger` at the next tick, or after the next complete rebuild.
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
    // Before a complete rebuild.
    virtual void OnUninit() {}
    virtual void OnTick() {}  // once a second, and at the end of `OnInit`
    virtual void OnTrigger(int, const Json::Value&) {}

    // Answers of the boxes that the dialog opened, by their numbers.
    virtual void OnOKDialog(int, bool /*ticked*/, bool /*cancelled*/) {}
    virtual void OnConfirmDialog(int) {}

    // Points are on the screen. What `OnDragBegin` answers comes back with the rest of the touch; a touch that the
    // dialog lets pass has no rest.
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
    const Json::Value& m_initJson;  // as the dialog was opened with
    CCNode* m_backdrop = nullptr;   // dims the screen behind
    CCNoticeLayer* m_notices;       // the dialog's own toasts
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

    // Where one is open already, it is the answer, and nothing changes.
    static T* addDialogToScene(CCDialogUiExtTools* opener = nullptr, const Json::Value& model = noModel(), int z = 50) {
        if (pThis && pThis->getParent()) return pThis;
        return make<T>()->open(opener, model, z);
    }
    // For dialogs that are made with arguments: make<CCHorseShowDialog>(horseId)->open();
    T* open(CCDialogUiExtTools* opener = nullptr, const Json::Value& model = noModel(), int z = 50) {
        pThis = static_cast<T*>(this);
        CCDialogUiExtBase::open(opener, model, z);
        return pThis;
    }
    // Questions to the player, whose answers come to `OnOKDialog` and `OnConfirmDialog`.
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
