/*
 * Builds a dialog from its data and rebuilds it on demand. `open` stores the model, calls `build`
 * and shows the result. Afterwards one timer runs the triggers and `OnTick` once a second, and
 * another offers arrived replies every 0.1 s. `Refresh` and `RefreshView` only note what is stale,
 * and `delayRefresh` does the work later, when the dialog isn't paused and no finger is down. A
 * complete rebuild runs `takeDown`, `OnUninit` and `build` in this order, then the triggers that
 * waited for it.
 */
#include "ui/CCDialogUiExt.h"

#include <json/value.h>

#include <algorithm>

#include "app/DebugLog.h"
#include "engine/CCTextField.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/CCNoticeLayer.h"
#include "ui/eachChange.h"

static constexpr int ListOrder = 1000, NoticeOrder = 1001;

struct CCDialogUiExtBase::Model {
    struct Trigger {
        int id;
        Json::Value payload;
    };
    Json::Value current, opening;
    std::vector<Trigger> atTick, afterRefresh;
    Weak<CCTouch> touch;  // null after the finger has lifted
};

const Json::Value& CCDialogUiExtBase::noModel() { return Json::Value::nullSingleton(); }

CCDialogUiExtBase::CCDialogUiExtBase()
    : Dialog(700, 5),
      m_model(std::make_unique<Model>()),
      m_json(m_model->current),
      m_initJson(m_model->opening),
      m_notices(add(this, make<CCNoticeLayer>(), {}, NoticeOrder)) {
    schedule(&CCDialogUiExtBase::tickTime, 1);
    schedule(&CCDialogUiExtBase::waitOnCmdIdObserverNotifyProcess, 0.1f);
}
CCDialogUiExtBase::~CCDialogUiExtBase() {
    if (m_pausesOpener && m_opener) m_opener->ResumeRefresh();
}

void CCDialogUiExtBase::open(CCDialogUiExtTools* opener, const Json::Value& model, int z) {
    m_opener = opener;
    m_model->opening = m_json = model;
    build();
    // `OnInit` or a trigger may already have called `Close`. Such a dialog must not appear.
    if (!m_closed) addToScene(this, z);
}

void CCDialogUiExtBase::Close() {
    debugLog("CCDialogUiExt Closing...");
    m_closed = true;
    RemoveAllObserver();
    removeFromParent();
}

void CCDialogUiExtBase::build() {
    if (!m_backdrop) m_backdrop = add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 125}, 800.f, 480.f), {}, -1);
    if (isDebugOn()) debugLog("CCDialogUiExt OnInit() m_json = %s", m_json.toStyledString().c_str());
    // On the first build, and after `takeDown` has cleared `m_views`, the lists don't exist until
    // `buildViews` runs. Until then, `viewOf` returns null in `OnInit`, `OnTrigger` and `OnTick`.
    OnInit();
    fireTriggers(false);
    OnTick();
    buildViews(nullptr);
}

// Removes the widgets, unless `Refresh(false)` keeps them. Toasts, and replies that the dialog hasn't handled yet,
// always stay.
void CCDialogUiExtBase::takeDown() {
    stopObserving();
    stopAllActions();
    if (!m_clearChildren) return;
    // Loops over a copy, because `removeChild` changes the list of children.
    for (CCNode* child : std::vector(getChildren()))
        if (child != m_notices) removeChild(child);
    m_backdrop = nullptr;
    m_views.clear();
}

void CCDialogUiExtBase::buildViews(const std::vector<int>* ids) {
    std::vector<InitViewStu> declared;
    OnInitScrollView(declared);
    for (const InitViewStu& next : declared) {
        if (ids && !std::ranges::count(*ids, next.id)) continue;
        const auto old = std::ranges::find(m_views, next.id, &InitViewStu::id);
        // Ids must differ within a dialog: of two lists with the default id 0, the second would
        // remove the first here.
        if (old != m_views.end()) {
            old->view->OnUninit();
            removeChild(old->view);
            m_views.erase(old);
        }
        next.view->setInitInfo(next.fromTop, next.offset, next.at, next.size, CCScrollView::Direction(next.direction));
        next.view->InitUi();
        addChild(next.view, ListOrder);
        m_views.push_back(next);
    }
}

void CCDialogUiExtBase::Refresh(bool clearChildren) {
    debugLog("CCDialogUiExt Refresh bClearChildren = %s", clearChildren ? "true" : "false");
    // If several calls come before the rebuild, the last one decides: `Refresh()` and then
    // `Refresh(false)` keeps the widgets.
    m_clearChildren = clearChildren;
    m_stale = true;
    if (!m_paused) scheduleOnce(&CCDialogUiExtBase::delayRefresh);
}
void CCDialogUiExtBase::RefreshView(int id) {
    m_staleViews.push_back(id);
    if (!m_paused) scheduleOnce(&CCDialogUiExtBase::delayRefresh);
}
void CCDialogUiExtBase::ResumeRefresh() {
    m_paused = false;
    if (m_stale || !m_staleViews.empty()) scheduleOnce(&CCDialogUiExtBase::delayRefresh);
}
void CCDialogUiExtBase::PauseOpener() {
    if (!m_opener) return;
    m_pausesOpener = true;
    m_opener->PauseRefresh();
}

// Keeps the text that the player is typing while the dialog is rebuilt. If he was typing in the third field, the third
// field of the rebuilt dialog gets the text and the keyboard.
class Typing {
public:
    explicit Typing(CCNode* dialog) : m_dialog(dialog) {
        const CCTextField* typed = Keyboard::shared().field();
        const auto fields = fieldsOf(dialog);
        m_place = size_t(std::ranges::find(fields, typed) - fields.begin());
        if (m_place < fields.size()) m_text = typed->getString();
    }
    ~Typing() {
        const auto fields = fieldsOf(m_dialog);
        // Gives up if a field already has the keyboard, nobody was typing in this dialog, the
        // rebuilt dialog has too few fields, or it was closed meanwhile. For text from the third
        // field, `m_place` is 2, so at least three fields are needed.
        if (Keyboard::shared().field() || !m_text || m_place >= fields.size() || !m_dialog->isRunning()) return;
        fields[m_place]->setString(*m_text);
        fields[m_place]->attachToKeyboard();
    }

private:
    static std::vector<CCTextField*> fieldsOf(CCNode* node) {
        std::vector<CCTextField*> fields;
        if (auto* field = dynamic_cast<CCTextField*>(node)) fields.push_back(field);
        for (CCNode* child : node->getChildren())
            for (CCTextField* field : fieldsOf(child)) fields.push_back(field);
        return fields;
    }

    const Ref<CCNode> m_dialog;
    size_t m_place = 0;
    std::optional<std::string> m_text;
};

void CCDialogUiExtBase::delayRefresh(float) {
    if (m_paused) return;  // the dialog has been paused meanwhile
    // Wait until the finger lifts. Otherwise the rebuild could remove the touched button, and the press would be lost.
    // `touch` isn't set for touches that a menu swallows, so also check the menus.
    if (m_model->touch || isPressed(this)) return scheduleOnce(&CCDialogUiExtBase::delayRefresh);
    // Must exist before `takeDown` removes the fields. Its destructor runs when this function
    // returns, after the new fields have been created.
    const Typing typing(this);
    // Emptied first, so that a `RefreshView` during the rebuild counts for the next one. If the
    // whole dialog is stale, these ids are dropped, because `build` creates all lists anyway.
    const auto views = std::exchange(m_staleViews, {});
    if (!std::exchange(m_stale, false)) return buildViews(&views);
    takeDown();
    OnUninit();
    build();
    fireTriggers(true);
}

void CCDialogUiExtBase::AddTrigger(int id, bool afterRefresh, const Json::Value& payload) {
    (afterRefresh ? m_model->afterRefresh : m_model->atTick).push_back({id, payload});
}
// Calls all triggers of one kind, even those that are added while the loop is running.
void CCDialogUiExtBase::fireTriggers(bool afterRefresh) {
    auto& triggers = afterRefresh ? m_model->afterRefresh : m_model->atTick;
    for (size_t i = 0; i < triggers.size(); ++i) {
        // A copy, because `OnTrigger` may call `AddTrigger`, which can move the elements of the
        // vector. A trigger must not add one of its own kind unconditionally, or this loop
        // wouldn't end.
        const Model::Trigger trigger = triggers[i];
        OnTrigger(trigger.id, trigger.payload);
    }
    triggers.clear();
}
void CCDialogUiExtBase::tickTime(float) {
    fireTriggers(false);
    OnTick();
}

bool CCDialogUiExtBase::ccTouchBegan(CCTouch* touch) {
    if (!isVisible()) return false;
    // Set even if the touch is then passed on, so a rebuild waits for this finger too.
    m_model->touch = touch;
    m_drag = OnDragBegin(touch->getLocation());
    return OnSwallowsTouches(touch->getLocation());
}

CCOKDialog* CCDialogUiExtBase::openOkBox(CCDialogUiExtBase* dialog, int box, const std::string& text, bool checkBox) {
    const auto agreed = [dialog, box](bool ticked) { dialog->OnOKDialog(box, ticked, false); };
    const auto cancelled = [dialog, box] { dialog->OnOKDialog(box, false, true); };
    auto* question = make<CCOKDialog>(agreed, checkBox)->setAsker(dialog)->setOnCancel(cancelled);
    return addToScene(question->setStr2(text), 100);
}
CCComfirmDialog* CCDialogUiExtBase::openConfirmBox(CCDialogUiExtBase* dialog, int box, const std::string& text,
                                                   float size) {
    // The box may outlive the dialog. Then the answer is dropped.
    const auto answer = [asker = Weak<CCDialogUiExtBase>(dialog), box] {
        if (asker) asker->OnConfirmDialog(box);
    };
    return addToScene(make<CCComfirmDialog>(answer)->setStr3(text, size), 100);
}
