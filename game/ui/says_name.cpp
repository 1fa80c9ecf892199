#include "game/ui/says_name.h"

#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/controls.h"
#include "game/items/lookups.h"
#include "game/ui/base_panel.h"
#include "game/ui/goods_tip.h"

DESCRIBE_TYPE(SaysName, fields(tellsCount))

void SaysName::onCreated() {
    auto touch = getOrAdd<Touch>();
    touch->press.add(this, &SaysName::say);
    touch->release.add(this, &SaysName::stop);
}

// All of a panel share one tip, which lies over its lists.
void SaysName::say() {
    auto panel = object()->above<AnyPanel>();
    if (!panel) return;
    ObjectRef shared = panel->child("GoodsTip");
    if (!shared) shared = makeFromText("<GoodsTip name=\"GoodsTip\"/>", {.parent = panel->object()});
    tip = shared->get<GoodsTip>();
    const std::string name = Lookups::GetItmeName(goods);
    tip->show(object(), tellsCount ? fillIn("{0}*{1}", name, count) : name);
}
void SaysName::stop() {
    if (tip) tip->object()->hide();
    tip = {};
}
