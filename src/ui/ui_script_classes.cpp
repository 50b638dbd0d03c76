// What the scripts see of this room.

#include "engine/classes/class.h"
#include "engine/ui/widgets/widget.h"
#include "engine/values/value_forms.h"
#include "ui/drawing/render_order.h"
#include "ui/lists/arc_scroll_view.h"
#include "ui/lists/ui_drag_drop_item_ex.h"
#include "ui/windows/main_win_util.h"
#include "ui/windows/module_config.h"
#include "ui/windows/popup_util.h"

namespace client {
namespace {

// What both have in common. The scripts leave out what they don't need.
template <class Order>
void describeOrder(Class<Order>& c) {
  // The parameter is a reference, so what is added here lands in the caller's own `c`. `template`
  // must follow each dot because the type of `c` depends on `Order`; without it the `<` would be
  // read as a comparison. `GetTopUIPanel` at the end takes an `Order&` that it leaves unused,
  // since the answer comes from the static function of `RenderOrder`.
  c.template field<&Order::clipShader>("clipShader")
      .template method<&Order::SetRenderQueueAboveWidget,
                       [](Order& order, Node& go, Widget& widget) {
                         // A member pointer carries no default arguments, so the pointer above
                         // stands for the full list only. This form with two arguments and the
                         // next with three leave it to the C++ call to fill in the rest. A change
                         // of the defaults in `Order` therefore reaches the scripts without an
                         // edit here.
                         return order.SetRenderQueueAboveWidget(go, widget);
                       },
                       [](Order& order, Node& go, Widget& widget, int aboveValue) {
                         // `aboveValue` is given by the script here, and only the parameters after
                         // it keep their defaults.
                         return order.SetRenderQueueAboveWidget(go, widget, aboveValue);
                       }>("SetRenderQueueAboveWidget")
      .template method<[](Order& order, Node& go, Panel& panel) { order.SetRenderQueueAbovePanel(go, panel); },
                       [](Order& order, Node& go, Panel& panel, int above) {
                         // None of the three forms for panels returns anything, unlike those for
                         // widgets above, so a script gets no value back from them.
                         order.SetRenderQueueAbovePanel(go, panel, above);
                       },
                       [](Order& order, Node& go, Panel& panel, int above, bool clipFX) {
                         // Arguments go by position: a script that wants to set `clipFX` must give
                         // `above` too.
                         order.SetRenderQueueAbovePanel(go, panel, above, clipFX);
                       }>("SetRenderQueueAbovePanel")
      .template method<[](Order& order, Node& go, int queue) { order.SetRenderQueue(go, queue); },
                       [](Order& order, Node& go, int queue, int sorting) { order.SetRenderQueue(go, queue, sorting); },
                       [](Order& order, Node& go, int queue, int sorting, bool clipFX) {
                         // The same holds here: `clipFX` can only be given together with
                         // `sorting`. A call with just a node and a queue uses the first form and
                         // takes both defaults.
                         order.SetRenderQueue(go, queue, sorting, clipFX);
                       }>("SetRenderQueue")
      .template method<&Order::NormalizePanelDepths,
                       [](Order& order, Node& go, int depth) { order.NormalizePanelDepths(go, depth); }>(
          "NormalizePanelDepths")
      .template method<[](Order&, Node& go) { return RenderOrder::GetTopUIPanel(go); }>("GetTopUIPanel");
}

}  // namespace

// The strings are the names by which scripts reach these members, so renaming a C++ member is
// harmless only while its string stays. `lastGayZ` has no member behind it: it ignores the object
// and answers 0 each time.
void describe(Class<PopupUtil> c) {
  c.method<&PopupUtil::getWindowDepth>("getWindowDepth")
      .method<&PopupUtil::removeWindow>("removeWindow")
      .method<&PopupUtil::CanGuide>("CanGuide")
      .method<&PopupUtil::show>("show")
      .method<&PopupUtil::getPanel>("getPanel")
      .method<&PopupUtil::close>("close")
      .method<[](PopupUtil&) { return 0; }>("lastGayZ")
      .method<&PopupUtil::getNewDepth>("getNewDepth")
      .method<&PopupUtil::closeAllWin>("closeAllWin")
      .method<&PopupUtil::reset>("reset")
      .field<&PopupUtil::zDepthOffset>("zDepthOffset")
      .field<&PopupUtil::openNum>("openNum")
      .field<&PopupUtil::openWinNameList>("openWinNameList")
      .field<&PopupUtil::isOpeningWin>("isOpeningWin");
}

// `getInstance` is bound to the class itself, so a script can call it before it has an object; the
// other methods are then called on what it returns.
void describe(Class<ModuleConfig> c) {
  // `getModule` has two forms. The one with a trailing bool drops it, so `getModule(name, true)`
  // and `getModule(name, false)` both give what `getModule(name)` gives: the built window, or null
  // if there is none by that name.
  c.classMethod<&ModuleConfig::getInstance>("getInstance")
      .method<[](ModuleConfig& windows, const std::string& name, bool) { return windows.getModule(name); },
              &ModuleConfig::getModule>("getModule")
      .method<&ModuleConfig::isOpenModule>("isOpenModule")
      .method<&ModuleConfig::removeModule>("removeModule")
      .method<&ModuleConfig::reset>("reset")
      .method<&ModuleConfig::isShowing>("isShowing")
      .method<&ModuleConfig::OpenOrCloseLuaWin>("OpenOrCloseLuaWin")
      .field<&ModuleConfig::moduleDic>("moduleDic");
}

// The constants are passed on by value under their C++ names, so a script that reads
// `NORMAL_WINDOW_LAYER` gets the 3500 of the header, and a change there reaches the scripts with
// the next build.
void describe(Class<MainWinUtil> c) {
  // `IsOpenedFunction` also accepts a second argument, a bool, and ignores it. Both forms end in
  // the same lookup, so the flag can't alter the answer.
  c.method<&MainWinUtil::Init>("Init")
      .method<&MainWinUtil::canSelected>("canSelected")
      .method<&MainWinUtil::openAllModule>("openAllModule")
      .method<&MainWinUtil::OpenFunction>("OpenFunction")
      .method<[](MainWinUtil& windows, const std::string& funName, bool) { return windows.IsOpenedFunction(funName); },
              &MainWinUtil::IsOpenedFunction>("IsOpenedFunction")
      .field<&MainWinUtil::functionOpenDic>("functionOpenDic")
      .constant("NORMAL_READERQ", MainWinUtil::NORMAL_READERQ)
      .constant("POPUP_READERQ", MainWinUtil::POPUP_READERQ)
      .constant("TOP_WIN_READERQ", MainWinUtil::TOP_WIN_READERQ)
      .constant("TOP_EFFECT_READERQ", MainWinUtil::TOP_EFFECT_READERQ)
      .constant("MAIN_WINDOW_LAYER", MainWinUtil::MAIN_WINDOW_LAYER)
      .constant("NORMAL_WINDOW_LAYER", MainWinUtil::NORMAL_WINDOW_LAYER)
      .constant("TIPS_WINDOW_LAYER", MainWinUtil::TIPS_WINDOW_LAYER)
      .constant("GUIDE_WINDOW_LAYER", MainWinUtil::GUIDE_WINDOW_LAYER)
      .constant("LOADING_WINDOW_LAYER", MainWinUtil::LOADING_WINDOW_LAYER)
      .constant("MAX_TOP_WINDOW_LAYER", MainWinUtil::MAX_TOP_WINDOW_LAYER);
}

// `SetRenderQueueToTop` is added here and not in `describeOrder` because its short forms differ
// between the two classes: this one can be called with `aboveValue`, while `RenderUtility` can be
// called with the node alone.
void describe(Class<RenderUtil> c) {
  describeOrder(c);
  // `go` is a reference and must be a node, while `model` is a pointer, so its type allows null.
  // The shortest form here still needs both.
  c.method<&RenderUtil::SetRenderQueueToTop,
           [](RenderUtil& order, Node& go, Node* model) { return order.SetRenderQueueToTop(go, model); },
           [](RenderUtil& order, Node& go, Node* model, int aboveValue) {
             // The result is returned in this form as in the shorter one, so adding `aboveValue`
             // to a call in a script doesn't change what comes back.
             return order.SetRenderQueueToTop(go, model, aboveValue);
           }>("SetRenderQueueToTop");
}

// The shared part is instantiated a second time, for `RenderUtility`. Whatever `describeOrder`
// names must therefore exist in both classes, or one of these two functions won't compile.
void describe(Class<RenderUtility> c) {
  describeOrder(c);
  // The form with only a node leaves `model` to its default in C++; a script that has a model
  // passes it as the second argument.
  c.method<&RenderUtility::SetRenderQueueToTop,
           [](RenderUtility& order, Node& go) { return order.SetRenderQueueToTop(go); },
           [](RenderUtility& order, Node& go, Node* model) { return order.SetRenderQueueToTop(go, model); }>(
      "SetRenderQueueToTop");
}

// The base ties the class to `Component`, and the names below are added on top of that.
void describe(Class<ArcScrollView> c) {
  // `selectedIndex` is a property and not a field: an assignment in a script runs
  // `setSelectedIndex`, where the plain fields such as `speed` and `radius` have no setter named
  // here. Keep it so, or a script could change the index without the work of the setter.
  c.base<Component>()
      .field<&ArcScrollView::speed>("speed")
      .field<&ArcScrollView::centerAngle>("centerAngle")
      .field<&ArcScrollView::cellAngleOffset>("cellAngleOffset")
      .field<&ArcScrollView::radius>("radius")
      .field<&ArcScrollView::sortType>("sortType")
      .field<&ArcScrollView::scale>("scale")
      .field<&ArcScrollView::onSelect>("onSelect")
      .property<&ArcScrollView::selectedIndex, &ArcScrollView::setSelectedIndex>("selectedIndex")
      .method<&ArcScrollView::Reposition>("Reposition")
      .method<&ArcScrollView::UpdatePosition>("UpdatePosition");
}

// The handlers don't belong to a single item. They sit in the one `Handlers` object that `the`
// returns, so they are described as properties of the class.
void describe(Class<UIDragDropItemEx> c) {
  using Handlers = UIDragDropItemEx::Handlers;
  // An assignment replaces the handler that was there before; it doesn't add a second one. The two
  // differ in form: `onDragStart` is called with one node and `onDragRelease` with two. The
  // handler arrives by value and is moved into its place, which spares a copy.
  c.base<DragItem>()
      .classProperty<[] { return the<Handlers>().onDragStart; },
                     [](Callback<void(Node*)> handler) { the<Handlers>().onDragStart = std::move(handler); }>(
          "onDragStart")
      .classProperty<[] { return the<Handlers>().onDragRelease; },
                     [](Callback<void(Node*, Node*)> handler) { the<Handlers>().onDragRelease = std::move(handler); }>(
          "onDragRelease");
}

}  // namespace client
