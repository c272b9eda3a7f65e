/*
 * Flattens the node trees of the running scene and the overlay into one list in drawing order, on
 * which the searches and the text dumps work. `collect` walks a tree and hands down the transform,
 * the depth and the visibility. `topmost` reads the list from its end, so it meets first what is
 * drawn last. Each call builds a new list, whose plain pointers are valid only while the nodes
 * exist.
 */
#include "engine/Screen.h"

#include <cxxabi.h>
#include <json/writer.h>

#include <cmath>
#include <cstdlib>

#include "engine/CCDirector.h"

static void collect(CCNode* node, const Transform& outer, int depth, bool shown, std::vector<Screen::Item>& all) {
    const Transform t = outer * node->toParent();
    const CCSize size = node->getContentSize();
    const bool visible = shown && node->isVisible();
    // The lengths of the transform's two axes are the scales, so turning a node doesn't change its
    // size. With a = 0 and b = 2, a width of 50 still gives 100.
    const Screen::Item item{node,
                            depth,
                            visible,
                            t * node->anchorInPoints(),
                            {size.width * std::hypot(t.a, t.b), size.height * std::hypot(t.c, t.d)},
                            t * CCPoint{size.width / 2, size.height / 2}};
    bool listed = false;
    for (CCNode* child : node->getChildren()) {
        // Children with a negative z order lie behind their parent. This relies on children sorted
        // by z order: with -1, 0 and 2, the parent is listed between -1 and 0.
        if (!listed && child->getZOrder() >= 0) all.push_back(item), listed = true;
        collect(child, t, depth + 1, visible, all);
    }
    if (!listed) all.push_back(item);
}

std::vector<Screen::Item> Screen::items() {
    std::vector<Item> all;
    CCDirector& director = CCDirector::shared();
    if (CCScene* scene = director.getRunningScene()) collect(scene, {}, 0, true, all);
    // The overlay comes after the scene, so its nodes count as lying above it. Their depth starts
    // at 0 again.
    for (CCNode* box : director.getOverlay()->getChildren()) collect(box, {}, 0, true, all);
    return all;
}

template <class Fits>
static Screen::Item topmost(Fits fits) {
    const CCRect window{CCPointZero, CCDirector::shared().getWinSize()};
    const std::vector<Screen::Item> all = Screen::items();
    for (auto item = all.rbegin(); item != all.rend(); ++item)
        if (item->visible && window.contains(item->middle) && fits(*item->node)) return *item;
    return {};
}
Screen::Item Screen::findText(const std::string& text) {
    return topmost([&](const CCNode& node) { return node.shownText() == text; });
}
Screen::Item Screen::find(const std::string& name) {
    // The three kinds of name rank equally: the topmost node that fits any of them wins, even if a
    // lower one has the name as its text.
    return topmost([&](const CCNode& node) {
        return node.shownText() == name || node.pictureName() == name || className(typeid(node)) == name;
    });
}

std::string Screen::className(const std::type_info& type) {
    // The result is allocated with malloc and must be freed. It is null on failure; then the raw
    // name is used, and freeing null does nothing.
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string name = readable ? readable : type.name();
    std::free(readable);
    static const std::string unnamed = "(anonymous namespace)::";
    if (name.starts_with(unnamed)) name.erase(0, unnamed.size());
    return name;
}

std::string Screen::summary() {
    const CCRect window{CCPointZero, CCDirector::shared().getWinSize()};
    std::string layers, inside, outside;
    for (const Item& item : items()) {
        if (!item.visible) continue;
        if (item.depth <= 1) layers += " " + className(typeid(*item.node));
        if (const std::string text = item.node->shownText(); !text.empty())
            (window.contains(item.middle) ? inside : outside) += " \"" + text + "\"";
    }
    const auto line = [](const std::string& title, const std::string& texts) {
        constexpr size_t most = 400;
        if (texts.empty()) return texts;
        if (texts.size() <= most) return "\n  " + title + ":" + texts;
        // Keeps the end of the list, where the topmost texts are, and starts at an opening quote.
        // With 1000 bytes, the search goes back from 600, so at least 400 remain. It finds a place
        // in any case, because the list itself begins with this pattern.
        return "\n  " + title + ", only the topmost:" + texts.substr(texts.rfind(" \"", texts.size() - most));
    };
    return "\n  shown:" + layers + line("texts", inside) + line("texts outside the screen", outside);
}

std::string Screen::tree(CCPoint scale) {
    Json::StreamWriterBuilder format;
    format["indentation"] = "";
    format["emitUTF8"] = true;
    // Escapes quotes and line breaks, so that a text can't end its JSON string early or spread a
    // node over two lines.
    const auto quoted = [&](const std::string& text) { return Json::writeString(format, text); };
    std::string lines;
    char part[200];
    for (const Item& item : items()) {
        const CCNode& node = *item.node;
        const ccColor3B color = node.getColor();
        lines += "{\"depth\":" + std::to_string(item.depth) + ",\"class\":" + quoted(className(typeid(node)));
        std::snprintf(part, sizeof part, R"(,"x":%.1f,"y":%.1f,"w":%.1f,"h":%.1f,"picture":)", item.anchor.x / scale.x,
                      item.anchor.y / scale.y, item.size.width / scale.x, item.size.height / scale.y);
        lines += part + quoted(node.pictureName()) + ",\"text\":" + quoted(node.shownText());
        std::snprintf(part, sizeof part, R"(,"colour":"#%02x%02x%02x","tag":%d,"z":%d,"visible":%s,"enabled":%s})",
                      color.r, color.g, color.b, node.getTag(), node.getZOrder(), item.visible ? "true" : "false",
                      node.isEnabled() ? "true" : "false");
        lines += part + std::string("\n");
    }
    return lines;
}
